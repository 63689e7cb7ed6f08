#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/windows/tied.h"
#include "game/arenas/arena/challenge.h"
#include "game/arenas/common/pvp_select_team.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectSpType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

Value fiveTimes(const Value& hero) { return Value::List(MAX_TEAM_MEMBER_NUM, hero); }

// The team that attacks in the arena or its mode, or the one that defends. It also takes
// sealHeroID.
class ArenaSelectTeamWindow : public PvpSelectTeamWindow {
 public:
  explicit ArenaSelectTeamWindow(Look look = Look::Older) : PvpSelectTeamWindow(look) {}

 protected:
  bool isDefense() const {
    return type == SelectTeamType::ARENA_DEFENSE || type == SelectTeamType::ARENA_MODE_DEFENSE;
  }

 private:
  void readParams(const Value& params) override {
    PvpSelectTeamWindow::readParams(params);
    if (!isOfMode()) sealHeroID_ = params["sealHeroID"].toInt();
  }

  bool isOfMode() const {
    return type == SelectTeamType::ARENA_MODE || type == SelectTeamType::ARENA_MODE_DEFENSE;
  }

  // -- The sealed hero

  bool checkHeroIsSeal(const Hero& hero) const {
    return sealHeroID_ > 0 && hero.getFirstTableID() == sealHeroID_;
  }
  bool passesSeal(const Hero& hero) const {
    if (checkHeroIsSeal(hero)) toast(tr("HERO_IS_SEAL_TIPS_1"));
    return !checkHeroIsSeal(hero);
  }
  bool checkHeroIsNotUse(const Hero& hero) const override { return checkHeroIsSeal(hero); }
  void sortTables(Heroes& heroes) const override {
    PvpSelectTeamWindow::sortTables(heroes);
    std::stable_partition(heroes.begin(), heroes.end(),
                          [this](auto& hero) { return checkHeroIsSeal(*hero); });
  }
  bool checkPresetTeamCanUse(const SavedTeams::Team& preset) const override {
    return std::ranges::all_of(preset.team, [this](auto& hero) { return passesSeal(*hero); }) &&
           PvpSelectTeamWindow::checkPresetTeamCanUse(preset);
  }

  // -- The choice

  bool checkCanLoadPreFormation() const override { return campaignType == CampaignType::ARENA; }

  // If one of the last team's heroes is sealed now, none of the team is preselected.
  void initPreHeros(bool hidden) override {
    const auto isSealed = [this](const Ref<Hero>& hero) { return checkHeroIsSeal(*hero); };
    if (campaignType == CampaignType::ARENA && std::ranges::any_of(preHeros_, isSealed)) {
      preHeros_.clear();
    }
    PvpSelectTeamWindow::initPreHeros(hidden);
    addPhantoms(0);
  }

  bool checkClickAvatar(const Hero& hero) const override {
    if (!passesSeal(hero)) return false;
    if (!isPhantom() || team_.empty()) return PvpSelectTeamWindow::checkClickAvatar(hero);
    toast(tr("ARENA_MODE_MAX_HERO", 1));
    return false;
  }

  void clickAvatar(const Ref<Hero>& hero, bool noAnimation) override {
    PvpSelectTeamWindow::clickAvatar(hero, noAnimation);
    addPhantoms(0.4);
  }

  void clickBottomAvatar(const Ref<Hero>& hero) override {
    PvpSelectTeamWindow::clickBottomAvatar(hero);
    for (const Ref<Node>& copy : std::exchange(phantoms_, {})) {
      moveFadeOutAction(*copy, copy->position());
    }
  }

  // -- One hero as five

  bool isPhantom() const { return selectSpType == SelectSpType::PHANTOM; }

  void addPhantoms(double fadeSeconds) {
    if (!isPhantom() || team_.empty() || !phantoms_.empty()) return;
    for (size_t slot = 1; slot < MAX_TEAM_MEMBER_NUM; ++slot) {
      const Ref<LayoutHost> copy = initBottomCell(*selectedHeros().front());
      copy->setName(format("phantom%d", slot + 1));
      copy->setShown({{"hero_lock", true}});
      copy->setPosition(slotPlace(slot));
      node("slots")->addChild(copy);
      phantoms_.push_back(copy);
      if (fadeSeconds == 0) continue;
      copy->cascadeOpacityBelow();
      copy->setOpacity(0);
      copy->run(fadeIn(fadeSeconds));
    }
  }

  void updateScore() override {
    setTexts({{"zhandouli", teamForce() * (isPhantom() ? MAX_TEAM_MEMBER_NUM : 1)}});
  }

  // -- The button

  Ref<Button> getBattleBtn() override {
    if (!isDefense()) return PvpSelectTeamWindow::getBattleBtn();
    if (!isOfMode()) return useDefenseButton(event::ARENA_DEFENSE_UPDATE);
    return useOkButton([this] {
      withLeader(defenseRecord(), [this](const Value& record) { saveModeDefense(record); });
    });
  }

  // Under the LEAD rule the player first adds a leader_id.
  void withLeader(const Value& params, std::function<void(const Value&)> goOn) {
    if (selectSpType != SelectSpType::LEAD) return goOn(params);
    openWindow("arena_mode_select_lead",
               {{"params", params}, {"heros", selectedHeros()}, {"callback", tied(*this, goOn)}});
  }

  void saveModeDefense(const Value& record) {
    model<Arena>().saveModeDefenderData(record, ifOk([this] {
                                          dispatchEvent(event::ARENA_DEFENSE_UPDATE);
                                          close();
                                        }));
  }

  bool mayFightNow() const override { return challengeTimeDeal(); }

  void startBattle() override {
    if (enemyHeroes_.empty()) return;
    if (type == SelectTeamType::ARENA_MODE) {
      withLeader(request(), [this](const Value& params) { startArenaModeBattle(params); });
    } else if (type == SelectTeamType::ARENA) {
      recordFormation();
      if (FRONT_ARENA_BATTLE) {
        startArenaFrontBattle();
      } else {
        startArenaBattle();
      }
    }
  }

  // -- The fight

  Value request() const {
    return fightParams()
        .set("campaign_id", campaignID)
        .set("campaign_type", campaignType)
        .set("is_avenge", is_avenge);
  }

  // The ticket may be gone and the ranks may have changed.
  static void reloadStanding() { model<Arena>().loadArenaInfo({}); }

  void startArenaFrontBattle() {
    setReturnWindow("arena");
    pushBattleScene(battleParams());
  }

  void startArenaBattle() {
    startFight({.mid = mid::START_FIGHT,
                .request = request(),
                .battle = battleParams(),
                .mayFightOnDevice = true,
                .replayFailed = reloadStanding});
  }

  void startArenaModeBattle(const Value& params) {
    const auto finish = [isPhantom = isPhantom()](BattleParams& battle) {
      battle.remove("enemy_title_info");
      if (!isPhantom) return;
      battle.set("herosA", fiveTimes(battle["herosA"][0]));
      battle.set("herosB", Value::list().add(fiveTimes(battle["herosB"][0][0])));
    };
    startFight({.mid = mid::ARENA_MODE_FIGHT,
                .request = params,
                .battle = battleParams(),
                .hasAwards = false,
                .finish = finish,
                .replayFailed = reloadStanding});
  }

  int sealHeroID_ = 0;
  std::vector<Ref<Node>> phantoms_;
};
WINDOW(ArenaSelectTeamWindow)

// In the newer look an attacker's time to choose is limited.
class ArenaSelectTeamNewWindow : public ArenaSelectTeamWindow {
 public:
  ArenaSelectTeamNewWindow() : ArenaSelectTeamWindow(Look::Newer) {}

 private:
  void willOpen(const Value& params) override {
    ArenaSelectTeamWindow::willOpen(params);
    if (!isDefense()) every(1, [this] { tick(); });
  }

  void initTextOfList() override {
    if (isDefense()) return ArenaSelectTeamWindow::initTextOfList();
    showLine(tr("ARENA_PREPARATION_COUNTDOWN", secondsLeft()), 28);
  }

  int64_t secondsLeft() const { return end_ - serverTime().getServerTime(); }

  void tick() {
    if (secondsLeft() < 0) {
      closeWindow("arena_mode_select_lead");
      return close();
    }
    setTexts({{"lev_limit_txt", tr("ARENA_PREPARATION_COUNTDOWN", secondsLeft())}});
  }

  const int64_t end_ =
      serverTime().getServerTime() + tables::misc->getValue("arena_preparation_time").integer();
};
WINDOW(ArenaSelectTeamNewWindow)

// What the server is sent of a side: its table ids in ascending order, their kinds, and its pet.
void describeSide(Value& info, const std::string& side, const Value& heroes, const Value& pets) {
  std::vector<int> ids, kinds;
  for (const Value& hero : heroes) ids.push_back(hero.as<Hero>()->getTableID());
  std::ranges::sort(ids);
  for (int id : ids)
    kinds.push_back(tables::hero->heroType(id) * 10 + tables::hero->distanceType(id));
  const Ref<Pet> pet = pets[0].as<Pet>();
  info.set(side + "_formation", ids).set(side + "_hero_types", kinds);
  info.set(side + "_pet", pet ? pet->getPetID() : 0);
}

// For a fight that was played on the device.
void sendArenaReport(Fight& fight) {
  if (FRONT_ARENA_BATTLE) return fight.reportCreated({{"partner_favor", Value::record()}});
  const Value& params = fight.params;
  Value info = params["fighterInfo"];
  describeSide(info, "self", params["herosA"], params["petsA"]);
  describeSide(info, "enemy", params["herosB"][0], params["petsB"]);
  submitResult(fight, mid::ARENA_FIGHT_RESULT,
               {{"hero_data", heroData(fight)},
                {"formation", params["formation"]},
                {"campaign_type", params["campaignType"]},
                {"star", fight.getBattleStar()},
                {"fighter_info", info},
                {"report", fight.writeReport()},
                {"is_avenge", params["is_avenge"]},
                {"lib_mission_formations", fight.libraryFormations}},
               [&fight](const Value& reply) { fight.reportCreated(reply); });
}

const Registered<BattleMode> arenaFights{
    {.types = {CampaignType::ARENA}, .hiddenResult = sendArenaReport}};

}  // namespace
}  // namespace vyn
