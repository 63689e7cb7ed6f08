#include "server/answers/events/festivals/grab_gifts/gifts.h"

#include <algorithm>
#include <numeric>

#include "game/events/festivals/grab_gifts/kite_tables.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/belongings.h"

namespace server {
namespace {

constexpr const char* greetings[] = {
    "Good luck to whoever is quick!", "One for you, one for you...",
    "Happy days to all of you!",      "Catch!",
    "May your summons shine.",        "For my guild, and for you."};

// One share of a random split: none is below `min`, and together they make `whole`.
int64_t shareOf(int64_t whole, int64_t min, int64_t count, int64_t place, uint64_t seed) {
  std::vector<int64_t> weights;
  for (int64_t i = 0; i < count; ++i) {
    weights.push_back(static_cast<int64_t>(20 + mixed(seed, static_cast<uint64_t>(i)) % 100));
  }
  const int64_t sum = std::accumulate(weights.begin(), weights.end(), int64_t{0});
  const int64_t free = std::max<int64_t>(0, whole - min * count);
  int64_t before = 0;
  for (int64_t i = 0; i < place; ++i) before += weights[static_cast<size_t>(i)];
  const int64_t after = before + weights[static_cast<size_t>(place)];
  return min + free * after / sum - free * before / sum;
}

const Value& roundOf(const GiftEvent& event, const World& world) {
  return keptRound(world.player, event.activity);
}

}  // namespace

ThrownGifts::ThrownGifts(const GiftEvent& event, const World& world)
    : event_(event),
      world_(world),
      own_(roundOf(event, world)["details"]["gifts"]),
      start_(startOfDay(roundOf(event, world)["first_day"].integer())),
      now_(world.now()) {}

Crowd ThrownGifts::senders() const { return {.seed = event_.info, .since = start_, .perHour = 12}; }

// They empty a gift in 9 to 45 minutes.
Crowd ThrownGifts::grabbers(const ThrownGift& gift) const {
  const double hours = 0.15 + static_cast<double>(mixed(gift.id, 9) % 60) / 100;
  return {.seed = gift.id * 1000 + event_.info,
          .since = gift.time,
          .perHour = static_cast<double>(shares(gift)) / hours};
}

ThrownGift ThrownGifts::thrown(const Crowd::Deed& deed) const {
  const int kinds = event_.kinds().getItemMaxNum();
  const int places = static_cast<int>(vyn::tables::activityKiteQuestion->size());
  return {.id = deed.index + 1,
          .kind = std::min(deed.number(1, kinds, 1), deed.number(1, kinds, 2)),
          .time = deed.time,
          .words = greetings[deed.number(0, static_cast<int>(std::size(greetings)) - 1, 3)],
          .answer = deed.number(1, places, 4)};
}

ThrownGift ThrownGifts::ownGift(size_t index) const {
  const Value& sent = own_["sent"][index];
  return {.id = ownIDs + static_cast<int64_t>(index) + 1,
          .kind = sent["id"].toInt(),
          .count = sent["num"].toInt(),
          .time = sent["time"].integer(),
          .words = sent["content"].text(),
          .answer = sent["ans_id"].toInt()};
}

Value ThrownGifts::sender(const ThrownGift& gift) const {
  return isOwn(gift) ? asOthersSee(world_.player) : senders().deed(gift.id - 1).person();
}

std::vector<ThrownGift> ThrownGifts::own() const {
  std::vector<ThrownGift> gifts;
  for (size_t i = own_["sent"].size(); i-- > 0;) gifts.push_back(ownGift(i));
  return gifts;
}

std::vector<ThrownGift> ThrownGifts::latest() const {
  const int64_t since = now_ - static_cast<int64_t>(event_.lasts());
  std::vector<ThrownGift> gifts;
  for (const Crowd::Deed& deed : senders().latest(since, now_, event_.maxShown())) {
    gifts.push_back(thrown(deed));
  }
  for (const ThrownGift& gift : own()) {
    if (gift.time > since) gifts.push_back(gift);
  }
  std::ranges::stable_sort(gifts, std::greater(), &ThrownGift::time);
  return gifts;
}

ThrownGift ThrownGifts::find(const Value& id) const {
  const int64_t number = id.integer(), own = number - ownIDs;
  if (own > 0 && own <= static_cast<int64_t>(own_["sent"].size())) {
    return ownGift(static_cast<size_t>(own - 1));
  }
  if (number < 1 || number > senders().count(now_)) throw Refusal{notPossible};
  return thrown(senders().deed(number - 1));
}

ThrownGift ThrownGifts::requireFree(const Value& id) const {
  const ThrownGift gift = find(id);
  const bool isSpent = own_["grabs_today"].integer() >= event_.grabsPerDay;
  if (isOwn(gift) || ownShare(gift) || isSpent) throw Refusal{notPossible};
  return gift;
}

const Value& ThrownGifts::ownShare(const ThrownGift& gift) const {
  return own_["grabbed"][std::to_string(gift.id)];
}

int64_t ThrownGifts::shares(const ThrownGift& gift) const {
  return event_.sharesIn(gift.kind, gift.count);
}

int64_t ThrownGifts::takenByOthers(const ThrownGift& gift) const {
  return std::min(grabbers(gift).count(now_), shares(gift) - (ownShare(gift) ? 1 : 0));
}

int64_t ThrownGifts::left(const ThrownGift& gift) const {
  return shares(gift) - takenByOthers(gift) - (ownShare(gift) ? 1 : 0);
}

bool ThrownGifts::isOnOffer(const ThrownGift& gift) const {
  return left(gift) > 0 && now_ < gift.time + static_cast<int64_t>(event_.lasts());
}

int64_t ThrownGifts::endOf(const ThrownGift& gift) const {
  return grabbers(gift).deed(shares(gift) - 1).time;
}

int64_t ThrownGifts::shareAt(const ThrownGift& gift, int64_t place) const {
  if (event_.crystals) {
    return shareOf(event_.crystalsIn(gift.kind, gift.count), event_.min(gift.kind), shares(gift),
                   place, static_cast<uint64_t>(gift.id));
  }
  const bool isRight = mixed(gift.id, place) % 3 != 0;
  const vyn::ActivityKiteTable& kites = *vyn::tables::kite;
  return isRight ? kites.pacMoneyRight(gift.kind) : kites.pacMoneyWrong(gift.kind);
}

Value ThrownGifts::nextShare(const ThrownGift& gift) const {
  const int64_t place = takenByOthers(gift);
  return {{"place", place}, {"money", shareAt(gift, place)}};
}

Value ThrownGifts::log(const ThrownGift& gift) const {
  const Value& share = ownShare(gift);
  const int64_t taken = takenByOthers(gift), ownPlace = share ? share["place"].integer() : -1;
  Value log = Value::list();
  const auto addOwn = [&] {
    log.add(asOthersSee(world_.player).set("grab_money", share["money"]));
  };
  for (int64_t other = 0; other < taken; ++other) {
    if (other == ownPlace) addOwn();
    const int64_t place = static_cast<int64_t>(log.size());
    log.add(grabbers(gift).deed(other).person().set("grab_money", shareAt(gift, place)));
  }
  if (ownPlace >= taken) addOwn();
  return log;
}

}  // namespace server
