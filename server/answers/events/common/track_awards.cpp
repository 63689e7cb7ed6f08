#include "server/answers/events/common/track_awards.h"

#include "server/belongings.h"
#include "server/mail.h"

namespace server {
namespace {

constexpr int nothingToTake = 79'801;

bool hasPass(const Value& player, const vyn::PointTrack& track) {
  return itemCount(player, track.unlockItem) > 0;
}

std::vector<Gift> dueGifts(const Value& place, const Value& player, const vyn::PointTrack& track) {
  std::vector<Gift> gifts;
  for (const auto& [item, count] :
       track.due(place["points"].toInt(), place["award_step_n"].toInt(),
                 place["award_step_s"].toInt(), hasPass(player, track))) {
    gifts.push_back({item, count});
  }
  return gifts;
}

}  // namespace

void buyPoints(Value& place, Value& player, const vyn::PointTrack& track, int points) {
  const int now = place["points"].toInt();
  if (points < 1 || points > track.pointsMissing(now)) throw Refusal{notPossible};
  pay(player, "crystal", track.price(points));
  place.set("points", now + points);
}

Value takeLevelGifts(Value& place, Value& player, const vyn::PointTrack& track) {
  const std::vector<Gift> due = dueGifts(place, player, track);
  if (due.empty()) throw Refusal{nothingToTake};
  const int level = track.levelAt(place["points"].toInt());
  place.set("award_step_n", level);
  if (hasPass(player, track)) place.set("award_step_s", level);
  Value awards = Value::list();
  for (const Gift& gift : due) awards.add(grantReward(player, gift));
  return awards;
}

void mailLevelGifts(const Value& place, Value& player, const vyn::PointTrack& track,
                    const std::string& event) {
  const std::vector<Gift> left = dueGifts(place, player, track);
  if (left.empty()) return;
  Mail rest{.title = event,
            .content = "The season is over. These rewards for your levels were still waiting."};
  for (const Gift& gift : left) rest.add(gift);
  sendMail(player, rest);
}

}  // namespace server
