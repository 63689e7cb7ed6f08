#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/maps/map_view.h"
#include "game/battle/results/fight_end.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/anniversaries/second/friends_road.h"
#include "game/events/anniversaries/second/two_years.h"
#include "game/events/common/loaded_ranking.h"
#include "game/modes/campaign/stage_view.h"
#include "game/social/friends/social_system.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

const std::string roadFolder = "windows/activities/1395/";

// How much of their life friends have left, 0 to 1.
double lifeShare(const Value& record) {
  const double max = friendsRoad::fullHp(record);
  return max > 0 ? record["hp"].number() / max : 0;
}

// "two_years_main": the road with its stages, and below it who walks along.
class TwoYearsMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "TWO_YEARS_RULE", .ruleTitle = "TWO_YEARS_RULE_TITLE"});
    onTap("btn_guests", [this] { road_.getAnniFightHeroList(ifOk([this] { openGuests(); })); });
    onTap("btn_friends", [this] { road_.getFriendLimit(ifOk([this] { openSwap(); })); });
    onTap("btn_stars", [this] { openStars(); });
    onTap("btn_rank", [this] { openRanks(); });
    onTap("btn_refresh", [this] { offerRefresh(); });
    follow(road_);
  }

  void showState() override {
    showRoad();
    setTexts({{"stars", road_.baseInfo()["stars"].integer()}});
    showNews(*this, road_.news());
    list("friends")->show(
        std::vector<Value>(road_.invitedList().begin(), road_.invitedList().end()),
        [](LayoutHost& cell, const Value& record) {
          const Ref<Hero> hero = friendsRoad::friendOf(record["table_id"].toInt());
          setAvatarBorderNewUI(*hero, *cell.node("avatar"),
                               {.gray = friendsRoad::hasFallen(record)});
          fillBar(*cell.node("bar"), lifeShare(record));
        });
  }

  // -- The road

  void showRoad() {
    Node& map = *node("map");
    map.removeAllChildren();
    const int open = road_.openCampaignID();
    for (int stage : stages_.ids()) {
      const int last = stages_.lastCampaignId(stage);
      if (last != 0) {
        addRoad(map,
                {placeOf(stages_, last), placeOf(stages_, stage), false,
                 road_.starsOf(last) > 0 ? "images/maps/road.png" : "images/maps/road_grey.png"});
      }
    }
    for (int stage : stages_.ids()) {
      BaseNode& point = addMapPoint(map, roadFolder + "point", stages_, stage);
      const int stars = road_.starsOf(stage);
      for (int star = 1; star <= 3; ++star) {
        point.node("star" + std::to_string(star))->setVisible(stars == star);
      }
      point.setShown({{"arrow", stage == open && stars == 0}});
      bob(*point.node("arrow"));
      if (stage > open) GrayNode(*point.node("start"));
      point.onTap("container", [this, stage, open] {
        if (stage > open) return toast(tr("TWO_YEARS_TOO_FAR"));
        openStage(stage);
      });
    }
  }

  void openStage(int stage) {
    if (road_.starsOf(stage) == 3) return toast(tr("TWO_YEARS_ALL_STARS"));
    road_.getPreFightDetails(stage, ifOk([this, stage] {
                               openWindow("two_years_stage", {{"campaign_id", stage}});
                             }));
  }

  // -- Who comes along

  // A guest who has got all that they have asked for joins.
  std::vector<Claim> guests() const {
    std::vector<Claim> rows;
    for (const Value& guest : road_.uninvitedList()) {
      const int mission = guest["mission_info"]["id"].toInt(), hero = guest["table_id"].toInt();
      const int item = missions_.item(mission), need = missions_.num(mission);
      const int64_t held = itemCount(item);
      rows.push_back({.id = hero,
                      .text = tables::hero->name(hero) + ": " + missions_.desc(mission),
                      .progress = std::min<int64_t>(held, need),
                      .target = need,
                      .rewards = {{hero, 1}, {item, need}}});
    }
    return rows;
  }

  void openGuests() {
    const auto give = [this](const Claim& row, Done done) {
      road_.giveAnniMissionItem(
          {{"table_id", row.id}, {"item_id", row.rewards[1].id}, {"item_num", row.target}}, done);
    };
    openClaims(*this,
               {.title = "TWO_YEARS_GUESTS", .follows = &road_, .window = "two_years_guests"},
               {.rows = [this] { return guests(); },
                .claim = give,
                .ready = "TWO_YEARS_GIVE",
                .notYetTip = "TWO_YEARS_NOT_YET",
                .readyFirst = true,
                .empty = road_.hasAllStars() ? "TWO_YEARS_ALL_STARS" : "TWO_YEARS_NO_GUESTS"});
  }

  void offerRefresh() {
    if (road_.hasAllStars()) return toast(tr("TWO_YEARS_ALL_STARS"));
    const int price = road_.priceOfRefresh();
    const auto refresh = [this] { road_.anniRefreshHeroes({}); };
    if (price == 0) {
      confirm(tr("TWO_YEARS_REFRESH_FREE"), refresh);
      return;
    }
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("TWO_YEARS_REFRESH", price)},
          refresh);
  }

  // -- Spare souvenirs, to be given to others

  void openSwap() {
    openPeople(*this,
               {.title = "TWO_YEARS_FRIENDS",
                .note = [] { return tr("TWO_YEARS_SWAP_TIP"); },
                .follows = &road_,
                .window = "two_years_friends"},
               {.people =
                    [](size_t) {
                      const Value& all = model<SocialSystem>().friendlist;
                      return std::vector<Value>(all.begin(), all.end());
                    },
                .act = [this](const Value& person,
                              const Done& done) { chooseSouvenir(person["player_id"], done); },
                .caption = "TWO_YEARS_SWAP",
                .refusal =
                    [this](const Value& person) {
                      return hasSwapped(person["player_id"]) ? swapped() : "";
                    }})
        ->follow(model<SocialSystem>());
  }

  // Whether the player has swapped with this friend as often as a day allows.
  bool hasSwapped(const Value& person) const {
    return road_.givenTo(person) >= tables::misc->twoYearsPresentLimitNum;
  }

  std::string swapped() const {
    return tr(road_.isPlayedTomorrow() ? "TWO_YEARS_SWAPPED" : "ACTIVITY_NO_MORE");
  }

  void chooseSouvenir(const Value& person, const Done& done) {
    const auto cells = [this, person] {
      std::vector<BoardCell> held;
      for (int item : tables::misc->twoYearspresentItem) {
        const int64_t count = itemCount(item);
        const std::string lock = hasSwapped(person) ? swapped()
                                 : count > 0        ? ""
                                                    : tr("TWO_YEARS_NONE");
        held.push_back({.id = item, .reward = {item, count}, .lock = lock});
      }
      return held;
    };
    openBoard(
        *this, {.title = "TWO_YEARS_SWAP_WHAT"},
        {.cells = cells, .tap = [this, person, done](const BoardCell& cell, const Done& chosen) {
           road_.giveAnniMissionItem({{"player_id", person}, {"item_id", cell.id}, {"item_num", 1}},
                                     ifOk([this, person, done, chosen](const Value& reply) {
                                       chosen(error::OK, reply);
                                       done(error::OK, reply);
                                       if (hasSwapped(person)) closeWindow("board");
                                     }));
         }});
  }

  // -- Stars and ranks

  void openStars() {
    openClaims(*this,
               {.title = "TWO_YEARS_STAR_GIFTS", .follows = &road_, .window = "two_years_stars"},
               {.rows = [this] { return claimsOf(road_.activity, "two_years_stars"); },
                .claim = [this](const Claim& row,
                                Done done) { road_.getAnniFightStarAward(row.id, done); }});
  }

  void openRanks() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "two_years_rank"},
        [this](Done done) { road_.getAnniFightRankList(std::move(done)); },
        [](const Value& reply) {
          Ranking ranking = rankingFromReply(reply, "score", tr("TWO_YEARS_SCORE"));
          return ranking;
        });
  }

  const TwoYearsCampaignTable& stages_ = *tables::twoYearsCampaign;
  const TwoYearsMissionTable& missions_ = *tables::twoYearsMission;
  TwoYears& road_ = model<TwoYears>();
};
WINDOW(TwoYearsMainWindow)

// "two_years_stage" {campaign_id}: the enemies of a stage, with the life that they have left.
class TwoYearsStageWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int stage = params["campaign_id"].toInt();
    const TwoYearsCampaignTable& stages = *tables::twoYearsCampaign;
    setTexts({{"title", stages.campaignName(stage)}, {"desc", stages.campaignDes(stage)}});
    showRewards(*node("rewards"), rewardsOfGift(stages.gift(stage)), {.align = 0});
    setShown({{"won", model<TwoYears>().starsOf(stage) > 0}});
    float x = 0;
    for (const Value& enemy : model<TwoYears>().monsterInfos) {
      BaseNode& cell = addLayout(*node("enemies"), roadFolder + "enemy");
      cell.setPosition(x, 0);
      x += 104;
      setAvatarBorderWithLevelAndHp(enemy["monster_id"].toInt(), *cell.node("avatar"));
      fillBar(*cell.node("bar"), lifeShare(enemy));
    }
    onTap("fight", [this, stage, &stages] {
      openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::TWO_YEARS},
                                             {"campaignType", CampaignType::TWO_YEARS},
                                             {"campaignID", stage},
                                             {"battleID", stages.fightId(stage)}});
      close();
    });
  }
};
WINDOW(TwoYearsStageWindow)

// Only the invited go along.
class TwoYearsSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    heroStatus_ = road_.getHeroStatus();
    Value standing = Value::list();
    for (const Value& enemy : road_.monsterInfos) {
      if (!friendsRoad::hasFallen(enemy)) standing.add(enemy);
    }
    const TwoYears::Enemies enemies = road_.initEnemies(standing);
    enemyHeroes_ = enemies.heroes;
    enemyPets_ = enemies.pet;
    showEnemy = noPreset = banPet = true;
  }
  Heroes getHeros() const override { return road_.getFightHeroes(); }
  Pets getPets() const override { return {}; }
  bool checkCanLoadPreFormation() const override { return false; }
  void sortTables(Heroes& heroes) const override { sortByAvailability(heroes); }

  // The server plays it.
  void requestFight(BattleParams battle) override {
    road_.anniStartFight({{"campaign_id", campaignID}, {"formation", battle["formation"]}},
                         ifStarted([battle](const Value& reply) { showFight(battle, reply); }));
  }

  static void showFight(const BattleParams& battle, const Value& reply) {
    const auto replay =
        replayParams(reply["report"], {{"campaignType", CampaignType::TWO_YEARS},
                                       {"campaignID", battle["campaignID"]},
                                       {"battleID", battle["battleID"]},
                                       {"twoYearsAwards", reply["twoYearsAwards"]}});
    closeWindow(WindowName::SelectTeamWnd, {.immediately = true});
    if (!replay) {
      model<TwoYears>().loadInfo({});  // as the way back from a fight does
      return selfPlayer().showRewards(reply["twoYearsAwards"]);
    }
    setReturnWindow("two_years_main");
    pushBattleScene(*replay);
  }

  TwoYears& road_ = model<TwoYears>();
};
SELECT_TEAM(TwoYearsSelectTeam, SelectTeamType::TWO_YEARS)

const Registered<BattleMode> roadFightsTogether{
    makeBattleMode({.types = {CampaignType::TWO_YEARS}, .endsReplays = true})};

}  // namespace
}  // namespace vyn
