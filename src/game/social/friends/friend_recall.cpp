#include "game/social/friends/friend_recall.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/social/friends/social_tables.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

// Ids come as numbers or as their texts.
static bool holdsNumber(const Value& list, int64_t number) {
  return std::ranges::any_of(list, [&](const Value& id) { return id.integer() == number; });
}

std::vector<Reward> FriendRecallTable::rewards(int id) const {
  std::vector<Reward> rewards = rewardsOfGift(gift(id));
  if (crystal(id) > 0) rewards.insert(rewards.begin(), {CRYSTAL_ICON, crystal(id)});
  return rewards;
}

bool FriendRecall::isInGotRecallList(int64_t playerID) const {
  return holdsNumber(info_["got_recall"], playerID);
}

bool FriendRecall::isOfflineOverTimeLimit(int64_t lastTime) const {
  return lastTime < now_ - int64_t{OneDaySec} * tables::misc->friendRecallDays;
}

bool FriendRecall::isCanRecall(const Value& record) const {
  return !isInGotRecallList(record["player_id"].integer()) &&
         isOfflineOverTimeLimit(record["last_time"].integer()) &&
         record["recalling_friend"].integer() == 0;
}

Value FriendRecall::getCanRecallList() const {
  Value away = Value::list();
  for (const Value& record : info_["friend_list"]) {
    if (isCanRecall(record)) away.add(record);
  }
  return away;
}

FriendRecall::Summary FriendRecall::summaryDoneFriendsInfo() const {
  Summary best;
  for (const Value& done : info_["done_recall"]) {
    auto gain = [&](const std::string& field) {
      return int64_t{done["cur_" + field].toInt()} - done[field].toInt();
    };
    const int levelThen = done["lev"].toInt();
    if (levelThen <= 90) best.level = std::max(best.level, done["cur_lev"].integer());
    if (levelThen > 50) best.heroGain = std::max(best.heroGain, gain("partner_num"));
    best.chargeGain = std::max(best.chargeGain, gain("charge"));
  }
  return best;
}

int64_t FriendRecall::progress(int type) const {
  const Summary best = summaryDoneFriendsInfo();
  switch (type) {
    case FriendRecallTable::Returned:
      return static_cast<int64_t>(getRecallFriendNum());
    case FriendRecallTable::Level:
      return best.level;
    case FriendRecallTable::HeroGain:
      return best.heroGain;
    default:
      return best.chargeGain;
  }
}

bool FriendRecall::isInAwardedList(int id) const {
  return holdsNumber(info_["recall_awarded"], id);
}

FriendRecall::Awards FriendRecall::getRecallAwardLists() const {
  const FriendRecallTable& table = *tables::friendRecall;
  Awards awards;
  for (int type = table.Returned; type <= table.ChargeGain; ++type) {
    const int64_t reached = progress(type);
    for (int id : table.getIdsByType(type)) {
      if (isInAwardedList(id)) continue;
      (table.condition(id) <= reached ? awards.canAward : awards.cannotAward).push_back(id);
    }
  }
  return awards;
}

FriendRecall::Lists FriendRecall::getRecallFriendLists() const {
  return {getRecallAwardLists(), getCanRecallList(), info_["doing_recall"], info_["done_recall"],
          info_["recall_awarded"]};
}

bool FriendRecall::isGetRecallRedPointShow() const {
  return info_["doing_recall"].size() < maxRunning && !getCanRecallList().empty();
}

bool FriendRecall::isRecallAwardRedPointShow() const {
  return info_ && !getRecallAwardLists().canAward.empty();
}

}  // namespace vyn
