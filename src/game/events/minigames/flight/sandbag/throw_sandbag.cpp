#include "game/events/minigames/flight/sandbag/throw_sandbag.h"

#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"

namespace vyn {

int ThrowSandbag::gamesADay() {
  return tables::misc->getValue("activity_sandbag_daily_times").toInt();
}

int ThrowSandbag::gamesLeft() const {
  return std::max(0, gamesADay() - baseInfo()["daily_count"].toInt());
}

void ThrowSandbag::loadInfo(Done done) {
  ask(mid::SANDBAG_INFO)
      .onOk(keeps("base_info", "friend_infos"))
      .onOk([this](const Value&) { inviteFriendID = 0; })
      .then(done.onlyOk());
}

void ThrowSandbag::beginGame(Done done) {
  ask(mid::SANDBAG_ENTER, {{"friend_id", inviteFriendID}})
      .onOk([this](const Value&) {
        gameFriendID = std::exchange(inviteFriendID, 0);
        game.begin({{"friend_id", gameFriendID}});
        change([this](Value& details) { countGame(details); });
      })
      .then(std::move(done));
}

void ThrowSandbag::countGame(Value& details) const {
  addToField(details, "base_info.daily_count", 1);
  Value& friends = details.edit("friend_infos");
  for (size_t place = 0; place < friends.size(); ++place) {
    if (friends[place]["player_info"]["player_id"].integer() != gameFriendID) continue;
    return addToField(friends.edit(place), "invited_time", 1);
  }
}

void ThrowSandbag::startGame(Done done) {
  ask(mid::SANDBAG_START).onOk(keeps(Kept{"gifts", "game.gifts"})).then(done.onlyOk());
}

void ThrowSandbag::tellResult(int score, const std::vector<int>& caught, Done done) {
  ask(mid::SANDBAG_RESULT, {{"score", score}, {"balls", caught}})
      .grant("awards")
      .onOk([this, score](const Value&) {
        game.finish();
        change([score](Value& details) {
          const Value best = fieldAt(details, "base_info.best_score");
          if (!best.isNothing() && best.integer() < score) {
            setField(details, "base_info.best_score", score);
          }
        });
      })
      .then(std::move(done));
}

void ThrowSandbag::sendResult(int score, const std::vector<int>& caught, Done done) {
  tellResult(score, caught, {*this, [this, done = done.onlyOk()](int code, const Value& reply) {
                               done(code, reply);
                               gameFriendID = 0;
                             }});
}

void ThrowSandbag::refreshFriendList(Done done) {
  ask(mid::SANDBAG_FRIEND_INFO).onOk(keeps(Kept{"", "friend_infos"})).then(done.onlyOk());
}

MODEL(ThrowSandbag)

static const Registered<Activity> pillowFight{
    {.id = Activities::Sandbag,
     .entries = {{.text = "SANDBAG_ENTER", .feature = "throw_sandbag"}},
     .status = [](const Value& details) {
       return statusText("SANDBAG_GAMES_LEFT",
                         leftOf(ThrowSandbag::gamesADay(), details["base_info"]["daily_count"]));
     }}};

}  // namespace vyn
