#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "game/activities/maps/map_view.h"
#include "game/events/specials/war_camp/war_camp.h"
#include "game/events/specials/war_camp/war_camp_tables.h"
#include "game/events/specials/war_camp/war_fights.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/hero.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/event.h"

namespace vyn {
namespace {

const char* const folder = "windows/war_camp/";

const char* flagOf(int camp) {
  return camp == WarCampSelectType::LEFT ? "windows/war_camp/flag_suns.png"
                                         : "windows/war_camp/flag_moons.png";
}

// A record without hit points counts as unhurt.
double lifeOf(const Value& record) {
  const double max = record["max_hp"].number();
  return max > 0 ? record["hp"].number() / max : 1;
}
double lifeOfHero(const Value& wounds) {
  const int health = wounds["health"].toInt();
  return health == warCamp::Fallen ? 0 : health == warCamp::Fresh ? 1 : lifeOf(wounds);
}

// "war_camp_map": the cities in the colours of their camps, and below them the player's teams. The
// chosen one goes where the player taps.
class WarCampMapWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(
        *this,
        {.rule = "WAR_CAMP_RULE",
         .ruleTitle = "WAR_CAMP_TITLE",
         .money = {{.money = "war_camp_coin", .amount = [this] { return war_.coins(); }},
                   {.type = tables::misc->campWarReviveItem, .hasAddButton = true, .add = [this] {
                      offerHorns();
                    }}}});
    onTap("btn_new", [] { editWarTeam(); });
    onTap("btn_edit", [this] { editWarTeam(team()); });
    onTap("btn_revive", [this] { revive(); });
    onTap("btn_chat", [this] { openWindow("war_camp_chat"); });
    // A city has been taken.
    listen(event::ACTIVITY_BROADCAST, *this, [this](const Event& event) {
      if (event.params()["msg"]["activity_id"].toInt() == war_.activity) war_.getInfos();
    });
    follow(war_);
  }
  void loadState(Done loaded) override { war_.getInfos(loaded); }

  void showState() override {
    if (!team() && !war_.teamInfos().empty()) chosen_ = war_.teamInfos()[0]["team_id"].integer();
    showCities();
    showTeams();
  }

  const Value& team() const { return war_.getTeamById(chosen_); }

  // -- The map

  void showCities() {
    Node& map = *node("map");
    map.removeAllChildren();
    for (int city : table_.ids()) {
      for (int next : table_.link(city)) {
        if (next > city) addRoad(map, {placeOf(city), placeOf(next)});
      }
    }
    for (int city : table_.ids()) showCity(map, city);
  }

  Point placeOf(int city) const {
    return {static_cast<float>(table_.x(city)), static_cast<float>(table_.y(city))};
  }

  void showCity(Node& map, int city) {
    const Value& record = war_.getMapInfoByMapID(city);
    const Ref<BaseNode> point = make<BaseNode>();
    point->setName("city" + std::to_string(city));
    point->loadRes(folder + std::string("city"));
    point->setAnchor(0.5f, 0.5f);
    point->setPosition(placeOf(city));
    map.addChild(point);
    point->picture("picture")->setPicture(table_.icon(city));
    point->picture("flag")->setPicture(flagOf(record["camp"].toInt()));
    point->setTexts({{"name", table_.name(city)}, {"teams", war_.getTeamsByMapId(city).size()}});
    point->setShown({{"bar_back", lifeOf(record) < 1},
                     {"teams_back", !war_.getTeamsByMapId(city).empty()},
                     {"here", team()["map_id"].toInt() == city},
                     {"swords", isInReach(city) && war_.canAttack(city)}});
    fillBar(*point->node("bar"), lifeOf(record));
    bob(*point->node("here"));
    point->onTap("container", [this, city] {
      openWindow("war_camp_city", {{"map_id", city}, {"team_id", chosen_}});
    });
  }

  bool isInReach(int city) const {
    const std::vector<int>& roads = table_.link(team()["map_id"].integer());
    return isInTable(roads, city);
  }

  // -- The teams

  void showTeams() {
    const Value& teams = war_.teamInfos();
    list("teams")->show(std::vector<Value>(teams.begin(), teams.end()),
                        [this](LayoutHost& cell, const Value& shown) { showTeam(cell, shown); });
    const bool isOver = war_.isOver();
    const bool isAnybodyFree = std::ranges::any_of(
        selfPlayer().getHeros(),
        [this](const Ref<Hero>& hero) { return !war_.checkHeroIsSelect(*hero, 0); });
    setTexts({{"no_team", tr(isOver ? "WAR_CAMP_OVER" : "WAR_CAMP_NO_TEAM")}});
    setShown({{"no_team", teams.empty()},
              {"btn_edit", !isOver && team()},
              {"btn_revive", !isOver && war_.fallenIn(chosen_) > 0},
              {"btn_new", !isOver && isAnybodyFree && teams.size() < warCamp::maxTeams}});
  }

  void showTeam(LayoutHost& cell, const Value& shown) {
    const int64_t id = shown["team_id"].integer();
    cell.setTexts({{"place", table_.name(shown["map_id"].integer())}});
    cell.setShown({{"chosen", id == chosen_}, {"dissolve", id == chosen_ && !war_.isOver()}});
    cell.onTap("dissolve",
               [this, id] { confirm(tr("WAR_CAMP_DISSOLVE"), [this, id] { war_.delTeam(id); }); });
    const Value& members = shown["partner_ids"];
    for (size_t place = 0; place < warCamp::maxHeroes; ++place) {
      const std::string number = std::to_string(place + 1);
      const Ref<Hero> hero = selfPlayer().getHeroByID(members[place].integer());
      const Value& wounds = war_.getHeroStatusByID(members[place].integer());
      cell.setShown({{"life_back" + number, static_cast<bool>(hero)}});
      if (!hero) continue;
      setAvatarBorderNewUI(*WarCamp::soldier(*hero), *cell.node("hero" + number),
                           {.gray = lifeOfHero(wounds) == 0});
      fillBar(*cell.node("life" + number), lifeOfHero(wounds));
    }
    cell.onTap(cell, [this, id] {
      chosen_ = id;
      showState();
    });
  }

  void revive() {
    const int64_t need = war_.fallenIn(chosen_);
    if (itemCount(tables::misc->campWarReviveItem) < need) {
      return offerHorns();
    }
    offer(*this,
          {.cost = {{tables::misc->campWarReviveItem, need}},
           .words = tr("WAR_CAMP_REVIVE_ASK", need)},
          [this] { war_.rebornTeam(chosen_); });
  }

  void offerHorns() {
    if (war_.isOver()) return toast(tr("WAR_CAMP_OVER"));
    const int price = tables::misc->getValue("camp_war_revive_price").toInt();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .brings = {{tables::misc->campWarReviveItem, 1}},
           .words = tr("WAR_CAMP_BUY_HORN", price)},
          [this] { war_.buyReviveItem(); });
  }

  const WarCampTable& table_ = *tables::warCamp;
  WarCamp& war_ = model<WarCamp>();
  int64_t chosen_ = 0;
};
WINDOW(WarCampMapWindow)

// "war_camp_city" {map_id, team_id}: who holds the city, the teams in it, and what the chosen team
// can do.
class WarCampCityWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    city_ = params["map_id"].toInt();
    team_ = params["team_id"].integer();
    const WarCampCampaignTable& keepers = *tables::warCampCampaign;
    const int keeper = table_.bossId(city_);
    setTexts({{"title", table_.name(city_)},
              {"keeper", keepers.heroName(keeper)},
              {"desc", keepers.campaignDes(keeper)},
              {"buffs", joinText(table_.buffDesc(city_), "\n")}});
    node("figure")->add(makeMonsterFigure(keepers.monsterId(keeper), 1.1f));
    showSkills(*node("skills"), keepers.skillId(keeper));
    onTap("btn_move", [this] { war_.moveTeam(team_, city_, ifOk([this] { close(); })); });
    onTap("btn_attack", [this] {
      war_.fightBoss(team_, city_, ifOk([](const Value& reply) {
                       showWarFight(reply, CampaignType::WAR_CAMP, "war_camp_map");
                     }));
    });
    follow(war_);
  }
  void loadState(Done loaded) override {
    war_.getMapTeams(city_,
                     loaded.after(*this, [this](const Value& reply) { troops_ = reply["teams"]; }));
  }

  void showState() override {
    const Value& record = war_.getMapInfoByMapID(city_);
    const bool isOwn = war_.isMyCampCity(city_);
    const std::vector<int>& roads = table_.link(war_.getTeamById(team_)["map_id"].integer());
    const bool isInReach = isInTable(roads, city_);
    const bool canAttack = isInReach && war_.canAttack(city_);
    const bool canMove = isInReach && isOwn && !war_.isOver();
    setTexts({{"holder", tr("WAR_CAMP_HOLDER", warCamp::campName(record["camp"].toInt()))},
              {"life", tr("WAR_CAMP_LIFE", std::ceil(100 * lifeOf(record)))},
              {"why", canAttack || canMove ? "" : whyNot(isOwn, isInReach)}});
    picture("flag")->setPicture(flagOf(record["camp"].toInt()));
    fillBar(*node("bar"), lifeOf(record));
    setShown({{"btn_move", canMove}, {"btn_attack", canAttack}});
    const Value troops = isOwn ? Value::list() : troops_;
    setShown({{"no_troops", troops.empty()}});
    list("troops")->show(std::vector<Value>(troops.begin(), troops.end()),
                         [this, canAttack](LayoutHost& cell, const Value& troop) {
                           showTroop(cell, troop, canAttack);
                         });
  }

  std::string whyNot(bool isOwn, bool isInReach) const {
    if (war_.isOver()) return tr("WAR_CAMP_OVER");
    if (!war_.getTeamById(team_)) return tr("WAR_CAMP_WHY_TEAM");
    if (war_.getTeamById(team_)["map_id"].toInt() == city_) return tr("WAR_CAMP_WHY_HERE");
    if (!isInReach) return tr("WAR_CAMP_WHY_FAR");
    if (isOwn) return "";
    if (!war_.isWarDay()) return tr("WAR_CAMP_WHY_DAY");
    const int opens = table_.openTime(city_);
    if (opens == 0) return tr("WAR_CAMP_WHY_HOME");
    return war_.getDayCount() < opens ? tr("WAR_CAMP_WHY_OPENS", opens) : tr("WAR_CAMP_WHY_PEACE");
  }

  void showTroop(LayoutHost& cell, const Value& troop, bool canAttack) {
    const bool isBeaten = static_cast<bool>(troop["is_beaten"]);
    cell.setTexts(
        {{"name", troop["player_name"]}, {"state", isBeaten ? tr("WAR_CAMP_BEATEN") : ""}});
    for (size_t place = 0; place < warCamp::maxHeroes; ++place) {
      const Value& hero = troop["heroes"][place];
      if (!hero) continue;
      setAvatarBorderNewUI(
          hero["table_id"].toInt(), *cell.node("hero" + std::to_string(place + 1)),
          {.color = tables::misc->regionHeroColor, .star = hero["star"].toInt(), .gray = isBeaten});
    }
    cell.setShown({{"btn_fight", canAttack && !isBeaten}});
    cell.onTap("btn_fight", [this, enemy = troop["enemy_id"].toInt()] {
      war_.fightEnemy(team_, city_, enemy, ifOk([](const Value& reply) {
                        showWarFight(reply, CampaignType::WAR_CAMP_ENEMY, "war_camp_map");
                      }));
    });
  }

  const WarCampTable& table_ = *tables::warCamp;
  WarCamp& war_ = model<WarCamp>();
  int city_ = 0;
  int64_t team_ = 0;
  Value troops_ = Value::list();
};
WINDOW(WarCampCityWindow)

}  // namespace
}  // namespace vyn
