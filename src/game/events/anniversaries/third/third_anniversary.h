#pragma once

#include "game/activities/centre/award_list.h"
#include "game/events/anniversaries/third/fair.h"
#include "game/events/common/catch_game/catch_game.h"
#include "game/events/common/event_news.h"
#include "names/mid.h"

namespace vyn {

// The Founders' Fair, the third anniversary: a guest whom all players wear down together, moles to
// be hit with a hammer, a pool for wishes, a bag of luck a day, missions, and a diary whose words
// the wind has taken.
class ThirdAnniversaryModel : public EventModel {
 public:
  ThirdAnniversaryModel();
  EventNews news() const;

  Request<> loadInfo{
      *this, mid::THIRD_ANNIVERSARY, {}, keeps("boss_info", "diglett_info", "collect_info")};

  // -- The guests of the day. Everybody's damage adds up, and as it grows, one guest after the
  // other steps in.

  Detail<int64_t> totalDamage{*this, "boss_info.total_damage"},  // today, by everybody
      selfDamage{*this, "boss_info.self_damage"},                // in the whole event
      bossHpLimit{*this, "boss_info.boss_hp"};
  Detail<int> totalRank{*this, "boss_info.rank"}, dayCount{*this, "boss_info.day_count", 1},
      challengeTimes{*this, "boss_info.challenge_times"};  // today
  int64_t bossHp() const { return std::max<int64_t>(bossHpLimit() - totalDamage(), 0); }
  int getBossStage() const;
  int getBossID() const;
  Request<> getBossRankList{*this, mid::THIRD_ANNIVERSARY_BOSS_RANK, {}};
  Request<int> thirdAnniPersonAward{*this,
                                    mid::THIRD_ANNIVERSARY_BOSS_PERSON_AWARD,
                                    {"award_id"},
                                    grants,
                                    [this](Ask& ask, int award) { ask.onOk(claims(award)); },
                                    [this](const Value& reply) { diglett.keep(reply); }};

  // -- The moles

  CatchGame diglett;

  // -- The pool. A wish takes a coin; at certain hours there are some to pick up.

  Detail<int> wishes{*this, "wish_info.times"};
  Request<std::string> getWishingpool{
      *this, mid::THIRD_ANNI_WISH, {"wish"}, payWithCoin, [this](const Value&) {
        set("wish_info.times", wishes() + 1);
      }};
  Request<> getWishingpoolList{*this, mid::THIRD_ANNI_WISH_LIST, {}, [](Ask& ask) { ask.quiet(); }};
  Request<int> getWishingpoolAwards{
      *this, mid::THIRD_ANNI_WISH_AWARD, {"award_id"}, claimsRow(activity)};
  Request<> getWishingCoin{*this, mid::THIRD_ANNI_WISHING_COIN, {}, grants, [this](const Value&) {
                             set("wish_info.coins", coinsToday());
                           }};
  static int64_t wishingCoins();
  int coinsByPool() const;  // that can be picked up now

  // -- Bags, missions and the diary

  Request<int> getLuckybagAward{
      *this, mid::LUCKYBAG_AWARD, {"bag"}, grants, [this](Ask& ask, int bag) {
        ask.onOk([this, bag](const Value&) { set("bag_info.opened", bag); });
      }};
  Detail<int> openedBag{*this, "bag_info.opened"};  // today; 0 for none
  Request<> loadMissionInfo{*this, mid::THIRD_ANNI_MISSION, {}, keeps("mission_list")};
  Request<int> getMissionReward{
      *this, mid::THIRD_ANNI_MISSION_REWARD, {"mission_id"}, claimsRow(activity, fair::missions)};
  Request<> getDiaryInfo{*this, mid::THIRD_ANNI_WORD_DIARY, {}, keeps(Kept{"", "collect_info"})};
  Request<> getCollectRank{*this, mid::THIRD_ANNI_WORD_RANK, {}};

 private:
  void set(const char* place, Value value) const {
    activityList().setDetail(activity, place, std::move(value));
  }
  static int coinsToday();  // that have appeared there
  static void payWithCoin(Ask& ask, const std::string& wish);
};

}  // namespace vyn
