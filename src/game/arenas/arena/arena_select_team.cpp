#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/windows/loading_proxy.h"
#include "game/arenas/arena/opponent.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/modes/battle_params.h"
#include "game/battle/results/fight_figures.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/base_select_team.h"
#include "game/guild/members/self_guild.h"
#include "game/ui/window.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The team that attacks in the arena, or the one that defends. Beside the usual params it takes
// sealHeroID, is_avenge and fighterInfo {my_id, enemy_id, enemy_title_info}.
class ArenaSelectTeamWindow : public BaseSelectTeamWindow {
 public:
  explicit ArenaSelectTeamWindow(Look look = Look::Older) : BaseSelectTeamWindow(look) {}

 protected:
  bool isDefense() const { return type == SelectTeamType::ARENA_DEFENSE; }

 private:
  void readParams(const Value& params) override {
    BaseSelectTeamWindow::readParams(params);
    sealHeroID_ = params["sealHeroID"].toInt();
    isAvenge_ = params["is_avenge"].toInt();
    fighterInfo_ = params["fighterInfo"];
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
    BaseSelectTeamWindow::sortTables(heroes);
    std::stable_partition(heroes.begin(), heroes.end(),
                          [this](auto& hero) { return checkHeroIsSeal(*hero); });
  }
  bool checkClickAvatar(const Hero& hero) const override {
    return passesSeal(hero) && BaseSelectTeamWindow::checkClickAvatar(hero);
  }
  bool checkPresetTeamCanUse(const SavedTeams::Team& preset) const override {
    return std::ranges::all_of(preset.team, [this](auto& hero) { return passesSeal(*hero); }) &&
           BaseSelectTeamWindow::checkPresetTeamCanUse(preset);
  }
  bool checkCanLoadPreFormation() const override { return campaignType == CampaignType::ARENA; }
  void initPreHeros(bool hidden) override {
    const auto isSealed = [this](const Ref<Hero>& hero) { return checkHeroIsSeal(*hero); };
    if (campaignType == CampaignType::ARENA && std::ranges::any_of(preHeros_, isSealed)) {
      preHeros_.clear();
    }
    BaseSelectTeamWindow::initPreHeros(hidden);
  }

  // -- The button

  Ref<Button> getBattleBtn() override {
    if (!isDefense()) return BaseSelectTeamWindow::getBattleBtn();
    return useOkButton([this] {
      dispatchEvent(
          event::ARENA_DEFENSE_UPDATE,
          {{"params", {{"defenseHeroes", selectedHeros()}, {"pet_id", selectedPetID()}}}});
      close();
    });
  }

  void beforeStartBattle() override {
    if (challengeTimeDeal()) beginBattle();
  }

  void startBattle() override {
    if (enemyHeroes_.empty()) return;
    recordFormation();
    FRONT_ARENA_BATTLE ? startArenaFrontBattle() : startArenaBattle();
  }

  // -- The fight

  std::string formation() const {
    std::string text;
    for (const Ref<Hero>& hero : selectedHeros()) {
      text += (text.empty() ? "" : "|") + std::to_string(hero->getHeroID());
    }
    return text;
  }

  BattleParams battleParams() const {
    const auto pets = [](const Ref<Pet>& pet) { return pet ? Pets{pet} : Pets(); };
    return {{"herosA", selectedHeros()},      {"herosB", Value::list().add(enemyHeroes_)},
            {"petsA", pets(selectedPet())},   {"petsB", pets(enemyPets_)},
            {"campaignType", campaignType},   {"campaignID", campaignID},
            {"battleID", MapBattleID::ARENA}, {"fighterInfo", fighterInfo_},
            {"formation", formation()},       {"is_avenge", isAvenge_}};
  }

  void startArenaFrontBattle() {
    returnTo("arena");
    pushBattleScene(battleParams());
  }

  void startArenaBattle() {
    constexpr int sealChanged = 31005;
    Value request{{"campaign_id", campaignID},
                  {"campaign_type", campaignType},
                  {"formation", formation()},
                  {"enemy_id", fighterInfo_["enemy_id"]},
                  {"is_avenge", isAvenge_}};
    if (selectedPet()) request.set("pet_id", selectedPetID());
    const auto refused = [this](const Value& reply) {
      if (reply["error_code"].toInt() == sealChanged) toast(tr("CHANGE_SEAL_HERO_TIPS"));
      battleBegan = false;
    };
    Ask(*this, mid::START_FIGHT, request)
        .then(ifOk([this](const Value& reply) { onFought(reply); }, refused));
  }

  void onFought(const Value& reply) {
    constexpr double askAgainIn = 3;
    const Value& sent = reply["battle_report"];
    if (sent.isNothing()) {
      battleBegan = false;
      return toast(tr("BATTLE_CANNOT_SHOW"));
    }
    if (sent.empty() && sent.view().empty()) {
      after(askAgainIn, [this] { startArenaBattle(); });
      return;
    }
    const Value& enemy = reply["enemy_formation"];
    if (enemy["is_robot"].number() == 0) {
      const OpponentTeam team(enemy, {.conquerLev = enemy["conquer_lev"].toInt()});
      enemyHeroes_ = team.heroes;
      if (team.pet) enemyPets_ = team.pet;
    }
    BattleParams battle = battleParams();
    if (!reply["formation"].empty()) {
      battle.set("herosA", ownHeroesOf(reply["formation"]));
    }
    battle.set("battleType", BattleType::CreateReport)
        .set("battle_report", sent.isList() ? sent[0]["content"] : sent)
        .set("isNewLoading", true);
    for (const char* key : {"partner_favor", "award_crystal", "is_win"})
      battle.set(key, reply[key]);
    for (const Value& item : reply["items"]) {
      battle.edit("awards").add({{"table_id", item["item_id"]}, {"item_num", item["item_num"]}});
    }
    addNames(battle, enemy);
    WindowManager::get().hideAllWindows();
    LoadingProxy::get().openBattleLoading(battle);
  }

  static Heroes ownHeroesOf(const Value& records) {
    Heroes heroes;
    for (const Value& record : records) {
      heroes.push_back(Hero::from(record));
      if (const int lev = selfPlayer().conquerLev; lev > 0) heroes.back()->setConquerSchoolLev(lev);
    }
    return heroes;
  }

  void addNames(BattleParams& battle, const Value& enemy) const {
    const SelfPlayer& self = selfPlayer();
    for (const char* key : {"enemy_id", "my_id", "enemy_title_info"}) {
      battle.set(key, fighterInfo_[key]);
    }
    battle.set("enemyRegionName", self.regionName).set("selfRegionName", self.regionName);
    battle.set("enemyRegion", self.region).set("selfRegion", self.region);
    battle.set("enemyName", enemy["player_name"]).set("myName", self.playerName);
    if (enemy["guild_id"].integer() != 0) battle.set("enemyGuild", enemy["guild_name"]);
    if (const std::string& own = model<SelfGuild>().guild_name; !own.empty()) {
      battle.set("myGuild", own);
    }
  }

  int sealHeroID_ = 0, isAvenge_ = 0;
  Value fighterInfo_;
};
WINDOW(ArenaSelectTeamWindow)

// In the newer look an attacker has only so long to choose.
class ArenaSelectTeamNewWindow : public ArenaSelectTeamWindow {
 public:
  ArenaSelectTeamNewWindow() : ArenaSelectTeamWindow(Look::Newer) {}

 private:
  void willOpen(const Value& params) override {
    ArenaSelectTeamWindow::willOpen(params);
    if (!isDefense()) tick();
  }

  void initTextOfList() override {
    if (isDefense()) return ArenaSelectTeamWindow::initTextOfList();
    showLine(tr("ARENA_PREPARATION_COUNTDOWN", secondsLeft()), 28);
  }

  int64_t secondsLeft() const { return end_ - serverTime().getServerTime(); }

  void tick() {
    // A fight that is paid for isn't given up.
    if (secondsLeft() < 0 && !battleBegan) return close();
    setTexts({{"lev_limit_txt",
               tr("ARENA_PREPARATION_COUNTDOWN", std::max<int64_t>(secondsLeft(), 0))}});
    after(1, [this] { tick(); });
  }

  const int64_t end_ =
      serverTime().getServerTime() + tables::misc->getValue("arena_preparation_time").integer();
};
WINDOW(ArenaSelectTeamNewWindow)

// What the server learns of a side: its table ids, rising, their kinds, and its pet.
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

// For a fight that the device has decided.
void sendArenaReport(Fight& fight) {
  const Value& params = fight.params;
  Value info = params["fighterInfo"];
  describeSide(info, "self", params["herosA"], params["petsA"]);
  describeSide(info, "enemy", params["herosB"][0], params["petsB"]);
  askResult(fight, mid::ARENA_FIGHT_RESULT,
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
    {.types = {CampaignType::ARENA, CampaignType::ARENA_MODE}, .hiddenResult = sendArenaReport}};

}  // namespace
}  // namespace vyn
