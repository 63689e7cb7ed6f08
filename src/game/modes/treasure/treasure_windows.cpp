#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/pictures/feedback.h"
#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/widgets/price_button.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/activity.h"
#include "game/battle/team/select_team_window.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/treasure/treasure.h"
#include "game/modes/treasure/treasure_item.h"
#include "game/modes/treasure/treasure_points.h"
#include "game/modes/treasure/treasure_tables.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/hero_model.h"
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

// Heroes who dig side by side, or stand beside what they have found.
void showDiggers(Node& ground, const std::vector<Ref<Hero>>& heroes, bool areDone) {
  constexpr size_t max = 3;
  constexpr float size = 0.42f;
  const float step = areDone ? 58 : 46;
  const size_t count = std::min(heroes.size(), max);
  for (size_t i = 0; i < count; ++i) {
    const Ref<HeroAnimation> figure = getHeroModel(*heroes[i]);
    figure->setScale(size);
    figure->setPosition(
        ground.contentSize().width / 2 + step * (i - static_cast<float>(count - 1) / 2), 0);
    if (areDone) {
      figure->win(true);
    } else {
      figure->treasure(true);
    }
    ground.addChild(figure);
  }
}

// The chart: each place with what lies there and who digs for it, the player's teams, and the raid.
// A tap on a place sends the chosen team there.
class TreasureWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "TREASURE_RULE", .ruleTitle = "TREASURE_TITLE"});
    for (int place : places_.getAll()) {
      BaseNode& spot = addLayout(*node("place_" + std::to_string(place)), "windows/treasure/place");
      addPicture(*spot.node("isle"), places_.icon(place), {0.5f, 0.5f}, {});
      getTreasureItem(tables::treasureType->productType(typeAt(place)), 1)
          .showPlainIcon(*spot.node("loot"));
      spot.onTap(spot, [this, place] { tapPlace(place); }, {.scale = PressScale()});
      spots_[place] = &spot;
    }
    onTap("buy_sp", [this] { treasure_.loadSP(ifOk([this] { offerPoints(); })); });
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
              {"sp_next", points_.treasureSP < limit ? tr("TREASURE_SP_NEXT", wait.next)
                                                     : tr("TREASURE_SP_FULL")}});
    node<PriceButton>("raid")->setPrice(tables::misc->treasureRootCost, points_.treasureSP);
    for (const auto& [place, spot] : spots_) {
      spot->label("cost")->setStyle(points_.treasureSP >= places_.baseIce(place) ? "bright"
                                                                                 : "too_dear");
    }
  }

  int searchCost() const {
    return tables::refreshCost->treasureMatchMana(treasure_.matchTimes + 1);
  }

  void showState() override {
    if (isOut(lookUp(treasure_.teams, chosen_))) chosen_ = 0;
    for (const auto& [id, team] : treasure_.teams) {
      if (chosen_ == 0 && !isOut(team)) chosen_ = id;
    }
    for (const auto& [place, spot] : spots_) showPlace(*spot, place);
    list("teams")->show(treasure_.teams, [this](LayoutHost& cell, const auto& team) {
      showTeam(cell, team.first, team.second);
    });
    const Value& match = treasure_.matchInfo;
    setTexts({{"match", match.empty() ? tr("TREASURE_NO_MATCH")
                                      : tr("TREASURE_MATCH", match["player_name"].text(),
                                           tables::treasure->product(match["award_type"].toInt()))},
              {"search_cost", searchCost()}});
    button("raid")->setEnabled(!match.empty());
    updateSPNumTxt();
  }

  // -- The places

  int typeAt(int place) const { return nth(places_.treasureType(place), 1); }

  static bool isOut(const Value& team) { return team["start_time"].integer() > 0; }
  static int64_t returnOf(const Value& team) {
    return team["start_time"].integer() + team["need_time"].toInt() + 1;
  }

  // Of those who are at this place, the one who returns first; 0 for none.
  int teamAt(int place) const {
    int first = 0;
    for (const auto& [id, team] : treasure_.teams) {
      if (!isOut(team) || team["location"].toInt() != place) continue;
      if (first == 0 || returnOf(team) < returnOf(treasure_.teams.at(first))) first = id;
    }
    return first;
  }

  void showPlace(LayoutHost& spot, int place) {
    const int level = tables::treasureType->req(typeAt(place)), id = teamAt(place);
    const Value& team = lookUp(treasure_.teams, id);
    const bool isOpen = selfPlayer().lev >= level, isBack = Treasure::isBack(team);
    const bool isSearched = id != 0 && !isBack;
    spot.setTexts({{"name", places_.name(place)},
                   {"cost", places_.baseIce(place)},
                   {"max", format("1-%d", places_.maxMember(place))},
                   {"terms", !isOpen  ? tr("TREASURE_OPENS", level)
                             : isBack ? tr("TREASURE_BACK")
                                      : tr("TREASURE_TERMS", places_.baseTime(place) / 3600,
                                           tables::treasureType->name(typeAt(place)))}});
    spot.setShown({{"find", isBack},
                   {"lock", !isOpen},
                   {"fee", isOpen && !isBack},
                   {"terms", !isSearched},
                   {"time", isSearched}});
    if (isOpen) {
      unGrayNode(*spot.node("isle"));
    } else {
      GrayNode(*spot.node("isle"));
    }
    spot.node("team")->removeAllChildren();
    spot.stopCountdown("time");
    if (id == 0) return;
    showDiggers(*spot.node("team"), selfPlayer().getHerosByIDs(team["partners"].integers()),
                isBack);
    if (isSearched) {
      spot.countdown("time", returnOf(team),
                     {.style = DurationStyle::TwoUnits, .ended = [this] { showStateSoon(); }});
    }
  }

  void tapPlace(int place) {
    const int level = tables::treasureType->req(typeAt(place)), cost = places_.baseIce(place);
    if (const int id = teamAt(place); Treasure::isBack(lookUp(treasure_.teams, id))) {
      return collect(id);
    }
    if (selfPlayer().lev < level) return toast(tr("LEV_OPEN_TIPS", level));
    if (chosen_ == 0) return toast(tr("TREASURE_ALL_OUT"));
    if (!requireSearchPoints(cost)) return;
    const Value job{{"team_id", chosen_},
                    {"location", place},
                    {"treasure_type", typeAt(place)},
                    {"sp_num", cost}};
    openWindow(WindowName::SelectTeamWnd,
               {{"type", SelectTeamType::TREASURE_TEAM}, {"banPet", true}, {"job", job}});
  }

  // -- The teams

  void showTeam(LayoutHost& cell, int id, const Value& team) {
    const bool rests = !isOut(team), isBack = Treasure::isBack(team), isDigging = !rests && !isBack;
    cell.setTexts({{"name", tables::treasureName->name(id)},
                   {"state", tr(id == chosen_ ? "TREASURE_CHOSEN" : "TREASURE_RESTS")}});
    cell.setShown({{"chosen", id == chosen_},
                   {"state", rests},
                   {"collect", isBack},
                   {"heroes", isDigging},
                   {"time", isDigging}});
    cell.onTap(cell, [this, id] { tapTeam(id); });
    cell.onTap("collect", [this, id] { collect(id); });
    cell.node("heroes")->removeAllChildren();
    cell.stopCountdown("time");
    if (!isDigging) return;
    float x = 0;
    for (const Ref<Hero>& hero : selfPlayer().getHerosByIDs(team["partners"].integers())) {
      Node& slot = cell.node("heroes")->add(make<Node>());
      slot.setContentSize({50, 50});
      slot.setPosition(std::exchange(x, x + 53), 0);
      setAvatarBorder(*hero, slot);
    }
    cell.countdown("time", returnOf(team),
                   {.style = DurationStyle::TwoUnits, .ended = [this] { showStateSoon(); }});
  }

  void tapTeam(int id) {
    const Value& team = lookUp(treasure_.teams, id);
    if (Treasure::isBack(team)) return collect(id);
    if (isOut(team)) return toast(tr("TREASURE_DIGS", places_.name(team["location"].toInt())));
    chosen_ = id;
    showState();
  }

  void collect(int id) {
    treasure_.finishOneTeam(id, ifOk([this] { showFinds(); }));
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
    if (checkFunds({{MANA_ICON, searchCost()}})) treasure_.findMatch(ifOk([this] { showState(); }));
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
  const TreasureLocationTable& places_ = *tables::treasureLocation;
  std::map<int, BaseNode*> spots_;
  int chosen_ = 0;  // the team that goes next; 0 while none is at home
};
WINDOW(TreasureWindow)

// Who goes on a `job`, of those who aren't out already. It begins with the team's last heroes.
class TreasureSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    const Value& last = lookUp(treasure_.MemeoryTeams, params["job"]["team_id"].toInt());
    preHeros_ = selfPlayer().getHerosByIDs(last.integers());
    preHeros_.resize(std::min(preHeros_.size(), maxMembers()));
  }

  size_t maxMembers() const {
    return static_cast<size_t>(
        tables::treasureLocation->maxMember(params_["job"]["location"].toInt()));
  }

  bool checkCanLoadPreFormation() const override { return false; }

  bool canHeroJoinBattle(const Hero& hero) const override {
    return std::ranges::none_of(treasure_.teams, [&](const auto& entry) {
      const Value& team = entry.second;
      return team["start_time"].integer() > 0 &&
             isInTable(team["partners"].integers(), hero.getHeroID());
    });
  }

  bool checkClickNewAvatar(const Hero& hero) const override {
    if (team_.size() < maxMembers()) return SelectTeamWindow::checkClickNewAvatar(hero);
    tellMaxMembers();
    return false;
  }
  void tellMaxMembers() const { toast(tr("TREASURE_TOO_MANY", maxMembers())); }

  Ref<Button> getBattleBtn() override {
    return useOkButton([this] {
      if (team_.size() > maxMembers()) return tellMaxMembers();  // a saved team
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
