#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "game/activities/centre/activity.h"
#include "game/battle/team/select_team_window.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/treasure/treasure.h"
#include "game/modes/treasure/treasure_points.h"
#include "game/modes/treasure/treasure_tables.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"

namespace vyn {
namespace {

bool requireSearchPoints(int needed) {
  if (model<TreasurePoints>().treasureSP >= needed) return true;
  toast(tr("TREASURE_NO_SP", needed));
  return false;
}

// The player's teams, and beside them the raid.
class TreasureWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "TREASURE_RULE", .ruleTitle = "TREASURE_TITLE"});
    onTap("buy_sp", [this] { offerPoints(); });
    onTap("search", [this] { search(); });
    onTap("raid", [this] { raid(); });
    follow(treasure_);
    every(1, [this] { updateSPNumTxt(); });
  }

  void didOpen(const Value&) override { showFinds(); }

  void updateSPNumTxt() {
    const CoolTime wait = points_.getNextTreasureSPCoolTime();
    const int limit = tables::misc->treasureSPLimit;
    setTexts({{"sp", tr("TREASURE_SP", points_.treasureSP, limit)},
              {"sp_next", points_.treasureSP < limit ? tr("TREASURE_SP_NEXT", wait.next) : ""}});
  }

  int searchCost() const {
    return tables::refreshCost->treasureMatchMana(treasure_.matchTimes + 1);
  }

  void showState() override {
    updateSPNumTxt();
    list("teams")->show(treasure_.teams, [this](LayoutHost& cell, const auto& team) {
      showTeam(cell, team.first, team.second);
    });
    const Value& match = treasure_.matchInfo;
    setTexts({{"match", match.empty() ? tr("TREASURE_NO_MATCH")
                                      : tr("TREASURE_MATCH", match["player_name"].text(),
                                           tables::treasure->product(match["award_type"].toInt()))},
              {"search_cost", searchCost()},
              {"raid", tr("TREASURE_RAID", tables::misc->treasureRootCost)}});
    setShown({{"raid", !match.empty()}});
  }

  void showTeam(LayoutHost& cell, int id, const Value& team) {
    const bool isOut = team["start_time"].integer() > 0, isBack = Treasure::isBack(team);
    const int place = team["location"].toInt();
    cell.setTexts({{"name", tables::treasureName->name(id)},
                   {"state", !isOut   ? tr("TREASURE_RESTS")
                             : isBack ? tr("TREASURE_BACK")
                                      : tables::treasureLocation->name(place)}});
    cell.setShown({{"send", !isOut}, {"collect", isBack}, {"time", isOut && !isBack}});
    cell.onTap("send", [this, id] { openWindow("treasure_location", {{"team_id", id}}); });
    cell.onTap("collect",
               [this, id] { treasure_.finishOneTeam(id, ifOk([this] { showFinds(); })); });
    if (!isOut) return;
    float x = 0;
    for (const Ref<Hero>& hero : selfPlayer().getHerosByIDs(team["partners"].integers())) {
      Node& slot = cell.node("heroes")->add(make<Node>());
      slot.setContentSize({76, 76});
      slot.setPosition(std::exchange(x, x + 86), 0);
      setAvatarBorder(*hero, slot);
    }
    if (isBack) return;
    cell.countdown("time", int64_t{team["start_time"].toInt()} + team["need_time"].toInt() + 1,
                   {.style = DurationStyle::TwoUnits, .ended = [this] { showStateSoon(); }});
  }

  // They are the player's already.
  void showFinds() {
    Value finds = std::exchange(treasure_.currentAwards, {});
    for (const auto& [key, find] : std::exchange(treasure_.tempAwards, {})) finds.add(find);
    if (!finds.empty()) openWindow("alert_award", {{"awards", finds}});
  }

  void offerPoints() {
    const int price = tables::refreshCost->treasureBuySP(points_.buyTreasureSPTimes + 1);
    if (points_.buyTreasureSPTimes >= tables::vip->treasureNumSP(selfPlayer().vip)) {
      return tellSoldOut(tr("TREASURE_SOLD_OUT"));
    }
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("TREASURE_BUY_QUESTION", tables::misc->treasureBuySPNum, price)},
          [this] { treasure_.buySP(ifOk([this] { showState(); })); });
  }

  void search() {
    if (canPay({{MANA_ICON, searchCost()}})) treasure_.findMatch(ifOk([this] { showState(); }));
  }

  void raid() {
    if (!requireSearchPoints(tables::misc->treasureRootCost)) return;
    const Value& match = treasure_.matchInfo;
    openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::WOUNDED},
                                           {"campaignType", CampaignType::TREASURE},
                                           {"battleID", MapBattleID::TREASURE[1]},
                                           {"treasureAwardType", match["award_type"]},
                                           {"enemies", match["enymyStatus"]}});
  }

  Treasure& treasure_ = model<Treasure>();
  TreasurePoints& points_ = model<TreasurePoints>();
};
WINDOW(TreasureWindow)

// Where a team {team_id} can go, and for what.
class TreasureLocationWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    team_ = params["team_id"].toInt();
    std::vector<std::pair<int, int>> jobs;
    for (int place : places_.getAll()) {
      for (int type : places_.treasureType(place)) jobs.emplace_back(place, type);
    }
    list("places")->show(jobs,
                         [this](LayoutHost& cell, auto job) { show(cell, job.first, job.second); });
    follow(treasure_);
  }

  void showState() override {
    if (lookUp(treasure_.teams, team_)["start_time"].integer() > 0) close();  // it has left
  }

  void show(LayoutHost& cell, int place, int type) {
    const int level = tables::treasureType->req(type), cost = places_.baseIce(place);
    addPicture(*cell.node("isle"), places_.icon(place), {0.5f, 0.5f}, {});
    cell.setTexts({{"name", places_.name(place) + ": " + tables::treasureType->name(type)},
                   {"terms", tr("TREASURE_TERMS", places_.maxMember(place),
                                places_.baseTime(place) / 3600, cost)}});
    cell.onTap("go", [=, this] {
      if (selfPlayer().lev < level) return toast(tr("LEV_OPEN_TIPS", level));
      if (!requireSearchPoints(cost)) return;
      const Value job{
          {"team_id", team_}, {"location", place}, {"treasure_type", type}, {"sp_num", cost}};
      openWindow(WindowName::SelectTeamWnd,
                 {{"type", SelectTeamType::TREASURE_TEAM}, {"banPet", true}, {"job", job}});
    });
  }

  Treasure& treasure_ = model<Treasure>();
  const TreasureLocationTable& places_ = *tables::treasureLocation;
  int team_ = 0;
};
WINDOW(TreasureLocationWindow)

// Who goes on a `job`, of those who aren't out already. It begins with the team's last heroes.
class TreasureSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    const Value& last = lookUp(treasure_.MemeoryTeams, params["job"]["team_id"].toInt());
    preHeros_ = selfPlayer().getHerosByIDs(last.integers());
    preHeros_.resize(std::min(preHeros_.size(), mostMembers()));
  }

  size_t mostMembers() const {
    return static_cast<size_t>(
        tables::treasureLocation->maxMember(params_["job"]["location"].toInt()));
  }

  bool checkCanLoadPreFormation() const override { return false; }

  bool canHeroJoinBattle(const Hero& hero) const override {
    return std::ranges::none_of(treasure_.teams, [&](const auto& entry) {
      const Value& team = entry.second;
      return team["start_time"].integer() > 0 &&
             std::ranges::count(team["partners"].integers(), hero.getHeroID()) > 0;
    });
  }

  Ref<Button> getBattleBtn() override {
    return useOkButton([this] {
      if (team_.size() > mostMembers()) return toast(tr("TREASURE_TOO_MANY", mostMembers()));
      treasure_.setTreasurePartner(
          Value(params_["job"]).set("formation", getFormationStr(selectedHeros())),
          ifOk([this] { close(); }));
    });
  }

  Treasure& treasure_ = model<Treasure>();
};
SELECT_TEAM(TreasureSelectTeam, SelectTeamType::TREASURE_TEAM)

const Registered<Feature> wayToTreasure{
    {.name = "treasure_window", .function = FunctionID::ID_TREASURE, .load = [](Done done) {
       model<Treasure>().loadTreasureInfo(done);
     }}};
const Registered<HomeButton> treasureButton{{.id = "treasure",
                                             .text = "TREASURE_TITLE",
                                             .picture = "images/icon/function/treasure.png",
                                             .function = FunctionID::ID_TREASURE,
                                             .feature = "treasure_window",
                                             .hasNews = [] { return model<Treasure>().hasRed(); }}};
const Registered<ReopenAfterBattle> treasureAfterBattle{{.names = {"treasure_window"}, .order = 8}};

const Registered<Activity> twiceTheTreasure{
    {.id = Activities::DoubleTreasureAward,
     .entries = {{.text = "TREASURE_TITLE", .feature = "treasure_window"}}}};

}  // namespace
}  // namespace vyn
