#pragma once

#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/event_model.h"
#include "names/mid.h"

namespace vyn {

// Round the Market Square: a board game. The server throws the dice and decides all that follows;
// the details hold the state.
class SuperRich : public EventModel {
 public:
  SuperRich();

  // -- The state

  Detail<int> pos{*this, "base_info.pos", 1};         // where the player stands, from 1
  Detail<int64_t> stamps{*this, "base_info.stamps"};  // the money of the square
  Detail<int> lastDice{*this, "base_info.last_dice"}, totalMove{*this, "base_info.total_move"};
  // 1 while something can be done at this place.
  Detail<int> canOperate{*this, "base_info.can_operate"};
  // The notice that was read last, and whether a passer-by may still avert it.
  Detail<int> eventType{*this, "base_info.event_type"};
  Detail<int> chooseSkip{*this, "base_info.choose_skip"};
  Detail<int> averted{*this, "base_info.averted"};  // the last one that was
  int level(int place) const { return entryAt(details()["grid_info"], place)["lev"].toInt(); }
  const Value& pipeInfo() const { return details()["pipe_info"]; }        // pipe_nums
  const Value& fightInfo() const { return details()["fight_info"]; }      // lev, and the times left
  const Value& missionInfo() const { return details()["mission_info"]; }  // reqs, counts, times
  std::vector<int> reqs() const { return flagsIn(missionInfo()["reqs"]).integers(); }
  std::vector<int> counts() const { return flagsIn(missionInfo()["counts"]).integers(); }
  bool canGetMisstionAward() const;  // each count is exactly what it has to be
  bool notFinishMisstion() const;

  // -- What the player does

  Request<> monoplyInfo{*this,
                        mid::MONOPLY_INFO,
                        {},
                        keeps("base_info", "grid_info", "pipe_info", "fight_info", "mission_info")};
  // A loaded die lands on `cheat_num`; with 0 an ordinary one is thrown.
  Request<int> monoplyDicing{*this, mid::MONOPLY_DICING, {"cheat_num"}, payDie, takesReply()};
  // What this place offers: opening a shop, a spin of the wheel, an errand. For a fight against the
  // Rent Collector it takes the team.
  void monoplyOperate(Value params, Done done);
  Request<int> monopolySkip{*this,       mid::MONOPOLY_SKIP, {"skip"},
                            payPasserBy, takesReply(),       noteSkip()};
  Request<> monopolyPipeLink{*this, mid::MONOPOLY_PIPE_LINK, {}, takesReply()};
  // At the wheel, the pipes and the Rent Collector: takes all at once what the place has to give.
  Request<int> monopolyUseCard{
      *this, mid::MONOPOLY_USE_CARD, {"grid_type"}, payGuestCard, takesReply()};
  Request<> monopolyMissionAward{*this, mid::MONOPOLY_MISSION_AWARD, {}, takesReply()};
  Request<int, int> monoplyShopBuy{
      *this, mid::MONOPOLY_SHOP_BUY, {"id", "num"}, takesReply(), countsPurchase()};
  Request<int> monoplyBuyDice{*this, mid::MONOPOLY_BUY_DICE, {"num"}, takesReply()};
  Request<> monopolyRankList{*this, mid::MONOPOLY_RANK_LIST, {}};
  void monopolyFightWin(Done done);  // its awards are for the end of the fight

 private:
  static void payDie(Ask& ask, int number);
  static void payPasserBy(Ask& ask, int skip);
  static void payGuestCard(Ask& ask, int type);
  std::function<void(Ask&)> takesReply();
  // The same without the awards: the new state, and the dice that a notice has brought or taken.
  void applyChanges(Ask& ask);
  void applySquare(const Value& reply);
  std::function<void(Ask&, int skip)> noteSkip();
  std::function<void(Ask&, int row, int count)> countsPurchase();
};

namespace rich {

// The types of places, as the map's table has them.
namespace Place {
enum : int { Gate = 1, Shop, Bank, Notice, Errands, Wheel, Pipes, Collector };
}
constexpr int largestShop = 3;  // its level
constexpr int letters = 10;     // the Rent Collector's; after the last one his level is 11

// At these places a guest card takes all at once.
constexpr bool takesGuestCard(int type) { return type >= Place::Wheel && type <= Place::Collector; }
// The item that a throw takes: a loaded die for a number that was chosen.
int dieFor(int number);
// All that was asked for is done, and not paid yet.
bool isErrandDone(const Value& mission);
// What the next step of a shop costs, and what it then earns.
int priceOfShop(int level);
int gainOfShop(int level);

}  // namespace rich
}  // namespace vyn
