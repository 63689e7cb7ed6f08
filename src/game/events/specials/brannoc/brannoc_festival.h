#pragma once

#include "game/activities/centre/award_list.h"
#include "game/activities/centre/event_model.h"
#include "game/events/specials/brannoc/festival_team.h"
#include "game/events/specials/brannoc/stalls.h"
#include "names/mid.h"

namespace vyn {

// The Wandering Fair. First the player's wagon goes up a long road, with an event at each stop. At
// its end the fairground opens: matches against other players' teams, raffles and stalls.
class BrannocFestival : public EventModel {
 public:
  BrannocFestival();

  // -- The road

  Detail<int> campaignID{*this, "campaign_id", 1};  // the stop; -1 once the fair has arrived
  Detail<int> eventID{*this, "event_id"};
  Detail<int> walk{*this, "walk", 1};   // stops that can still be visited today
  Detail<int> status{*this, "status"};  // how often the player has failed at this one
  bool isInSecondStage() const { return campaignID() == -1; }

  // How the event at the stop has ended. A fight that was won comes with its proof.
  void goForward(Value params, Done done);
  Request<> buyWalk{*this, mid::BRANNOC_BUY_WALK, {}, keeps("walk")};
  // The hero who drives the wagon: the first of the team, until another one is chosen.
  int currentHero() const;
  Request<int> setCurrentHero{
      *this, mid::BRANNOC_SET_CURRENT_HERO, {"table_id"}, quietly, [this](Ask& ask, int hero) {
        ask.onOk([this, hero](const Value&) { set("current_hero", hero); });
      }};

  // An event's fight is computed first and then shown, while all windows are closed. Its result is
  // kept here, and the road continues from it.
  struct FightResult {
    int campaignID = 0, eventID = 0, star = 0;
    int story = 0, line = 0;  // the next line of the story in which it was fought
    Value proof;              // for the server: `battle_id` and `report`
  };
  std::optional<FightResult> result;
  int storyID = 0, playingIndex = 0;  // the same for the fight that is being played
  void fight(int battle, int story, int nextLine);

  // -- The team

  std::vector<int> teamIDs() const { return idsIn("partner_ids"); }
  std::vector<Ref<Hero>> teamHeros() const { return festivalTeam(teamIDs()); }
  std::vector<int> lastGroupIds() const { return idsIn("random_ids"); }  // still on offer
  std::vector<int> currentSelectedIds() const { return idsIn("cur_select"); }
  Detail<int> freeChangeTimes{*this, "free_change_times"};
  // Offers a new group, for crystals once the free changes are used up. A group that was offered
  // but not settled yet comes back instead.
  void playChangeTeam();
  Request<> getRandomTeam{
      *this, mid::BRANNOC_RANDOM_TEAM, {}, keeps("free_change_times"), offersGroup()};
  Request<std::vector<int>> setTeam{
      *this, mid::BRANNOC_SET_TEAM, {"partner_ids"}, keeps("partner_ids"), keepsGroup()};
  Request<std::vector<int>> keepChoice{
      *this, mid::BRANNOC_SET_TEAM, {"cur_select"}, keeps("partner_ids"), keepsGroup()};
  Request<> giveUp{*this, mid::BRANNOC_GIVE_UP_TEAM, {}, quietly, keepsGroup()};
  bool isHaveBrannoc() const;  // whose owner can visit one more stop each day

  // -- The matches

  Detail<int> points{*this, "points"};
  Request<> battle{
      *this, mid::BRANNOC_BATTLE, {}, payTicket, grantsToWindow, [this](const Value& match) {
        set("points", points() + match["point"].toInt());
      }};
  Request<> getRecordList{*this, mid::BRANNOC_GET_RECORD_LIST, {}, quietly};
  Request<int64_t> getBattleReport{*this, mid::BRANNOC_GET_BATTLE_REPORT, {"record_id"}, quietly};
  Request<> getRankInfo{*this, mid::BRANNOC_GET_RANK_INFO, {}};

  // -- The raffles

  enum Raffle { Normal = 1, Super };
  std::vector<int> drawnOn(Raffle board) const {
    return idsIn(board == Super ? "super" : "normal");
  }
  Detail<int> summonTimes{*this, "summon_times"}, freeSummonTimes{*this, "free_summon_times"};
  Detail<int> luckyStar{*this, "lucky_star"};
  Request<int, int> summon{
      *this,
      mid::BRANNOC_SUMMON,
      {"type", "times"},
      grantsToWindow,
      keeps("normal", "super", "summon_times", "lucky_star"),
      [this](const Value& reply) { set("free_summon_times", reply["free_summon_times"].toInt()); }};

  // -- The stalls

  Request<int> exchangeItems{
      *this, mid::BRANNOC_EXCHANGE_ITEMS, {"id"}, claimsRow(activity, stall::Goods)};
  Request<int> shopExchange{*this,
                            mid::BRANNOC_SHOP_EXCHANGE,
                            {"id"},
                            claimsRow(activity, stall::Stars),
                            keeps("lucky_star")};
  Request<int> brannocGetCard{*this,
                              mid::BRANNOC_GET_CARD,
                              {"id"},
                              claimsRow(activity, stall::Ostrel),
                              keeps("ostrel_times")};
  Request<int> exchangeBrannocsp{*this,
                                 mid::EXCHANGE_BRANNOCSP,
                                 {"id"},
                                 claimsRow(activity, stall::Brannocsp),
                                 keeps("brannocsp_times")};
  // Mends a torn ticket, which then wins something.
  Request<> repair{*this, mid::BRANNOC_REPAIR, {}, payTornTicket, grants};

 private:
  std::vector<int> idsIn(const char* detail) const;
  void set(const char* detail, Value value) const {
    activityList().setDetail(activity, detail, std::move(value));
  }
  std::function<void(const Value& reply)> offersGroup();
  std::function<void(const Value& reply)> keepsGroup();  // a group that the reply lacks is settled
  void selectLastTeam();
  void buyAndSelectTeam();
  static void quietly(Ask& ask) { ask.quiet(); }
  static void payTicket(Ask& ask);
  static void payTornTicket(Ask& ask);
  static void grantsToWindow(Ask& ask) { ask.grant("awards", Show::ByCaller); }
};

}  // namespace vyn
