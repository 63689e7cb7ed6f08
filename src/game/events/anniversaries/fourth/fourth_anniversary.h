#pragma once

#include "game/events/common/catch_game/catch_game.h"
#include "game/events/common/event_news.h"
#include "names/mid.h"

namespace vyn {

// The fourth anniversary: a gold mine, a claw machine and a map whose story branches. Its painting
// board has a model of its own.
class FourthAnniversary : public EventModel {
 public:
  FourthAnniversary();
  EventNews news() const;

  // The details hold `mine_info`, `act_catch` of the claw machine and `act_campaign` of the map;
  // the reply has the same, and `stage`.
  Request<> fourthAnniInfo{
      *this, mid::FOURTH_ANNI_GET_INFO, {}, [this](const Value& reply) { applyInfo(reply); }};
  int stage() const { return gold.stage(); }  // 1 while the games are open

  CatchGame gold;
  bool notFristIn = false;  // the mine's guide was shown since the program began

  // -- The map

  // Both load the current state before they open the window. The map begins with its prologue until
  // the first stage is won. `done` is called only on success.
  void enterMap(Done done = {});
  void enterMapShop(Done done = {});
  Request<> mapRestart{*this,
                       mid::FOURTH_ANNI_MAP_RESTART,
                       {},
                       takeRestartTicket,
                       keeps(Kept{"base_info", "act_campaign.base_info"},
                             Kept{"normal_campaigns", "act_campaign.campaigns.1"})};
  Request<int> mapChooseStory{
      *this,
      mid::FOURTH_ANNI_MAP_CHOOSE_STORY,
      {"campaign_id"},
      keeps(Kept{"base_info.story_type", "act_campaign.base_info.story_type"})};
  Request<int, int> getMapAward{*this,
                                mid::FOURTH_ANNI_MAP_GET_AWARD,
                                {"mode", "award_id"},
                                grants,
                                keeps(Kept{"awards_info", "act_campaign.awards_info"})};
  Request<int, int> mapShoppingBuy{*this,
                                   mid::FOURTH_ANNI_SHOP_BUY,
                                   {"slot_id", "num"},
                                   payWithMapCoins,
                                   grants,
                                   keeps(Kept{"shop_buy_info", "act_campaign.shop_buy_info"})};

  // What the map and its fights have to know about each other.
  enum MapMode { NormalMap = 1, HardMap = 2 };
  int mapMode = NormalMap;  // in which the map was left
  int mapState = 0;         // its page, 0 or 1
  bool onBattleEnd = false;

  // -- The claw machine, whose own window shows what was caught. `awards` has a list for each doll

  Request<> ufocatcherRefresh{
      *this, mid::FOURTH_ANNI_UFOCATCHER_REFRESH, {}, keeps(clawDolls, clawRefreshes)};
  Request<> ufocatcherStartCatch{*this,
                                 mid::FOURTH_ANNI_UFOCATCHER_START_CATCH,
                                 {},
                                 payWithClawCoin,
                                 keeps(clawGames, clawEnd),
                                 [this](const Value&) { setClawRunning(true); }};
  Request<> ufocatcherEndCatch{*this,
                               mid::FOURTH_ANNI_UFOCATCHER_END_CATCH,
                               {},
                               grantsToWindow,
                               keeps(clawDolls),
                               [this](const Value&) { setClawRunning(false); }};
  Request<> ufocatcherCatchList{
      *this, mid::FOURTH_ANNI_UFOCATCHER_CATCH_LIST, {}, [](Ask& ask) { ask.quiet(); }};
  Request<int, int> ufocatcherCatch{*this,
                                    mid::FOURTH_ANNI_UFOCATCHER_CATCH,
                                    {"idx", "sub_id"},
                                    grantsToWindow,
                                    keeps(clawDolls),
                                    [this](const Value& reply) {
                                      if (reply["is_success"].toInt() == 1) setClawRunning(false);
                                    }};
  Request<int, int> ufocatcherAutoCatch{*this,
                                        mid::FOURTH_ANNI_UFOCATCHER_AUTO_CATCH,
                                        {"times", "sub_id"},
                                        payWithClawTickets,
                                        grantsToWindow,
                                        keeps(clawDolls, clawGames)};
  Request<int> ufocatcherCatchGetExtra{
      *this, mid::FOURTH_ANNI_UFOCATCHER_CATCH_GET_EXTRA, {"sub_id"}, grants, keeps(clawGames)};
  static Value caughtIn(const Value& reply);  // all of `awards` in one list

 private:
  void applyInfo(const Value& reply);
  // Where the details keep the fields of the claw machine's replies.
  inline static const Kept clawDolls{"pos_info", "act_catch.pos_info"},
      clawGames{"award_times", "act_catch.award_times"}, clawEnd{"end_time", "act_catch.end_time"},
      clawRefreshes{"refresh_times", "act_catch.refresh_times"};
  void setClawRunning(bool isRunning);
  static void takeRestartTicket(Ask& ask);
  static void payWithMapCoins(Ask& ask, int row, int count);
  static void payWithClawCoin(Ask& ask);
  static void payWithClawTickets(Ask& ask, int times, int choice);
  static void grantsToWindow(Ask& ask) { ask.grant(caughtIn, Show::ByCaller); }
};

}  // namespace vyn
