#include "game/battle/modes/battle_params.h"

#include "base/assets/preload.h"
#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/tables/hero.h"
#include "base/time/server_time.h"
#include "base/windows/scenes.h"
#include "base/windows/window_manager.h"
#include "game/battle/modes/battle_assets.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/modes/fight_setup.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/report.h"
#include "game/battle/view/ground.h"
#include "game/state/hero/activity_hero.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/skins/skin_tables.h"
#include "names/BattleType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Heroes whose skills show grounds of their own.
const std::pair<int, std::vector<std::string>> heroGrounds[] = {{10001069, {"yxt2", "yxt"}},
                                                                {11004, {"zqsj"}}};

bool isFormOf(const Hero& hero, int specialID) {
  auto isShown = [&](int skin) { return tables::skinSkill->getModelID(skin) == hero.getModelID(); };
  return hero.getModelID() == specialID || hero.beforeAwakenID() == specialID ||
         std::ranges::any_of(tables::hero->skinItem(specialID), isShown);
}

// Collects the units from lists of waves and of rounds.
void gatherUnits(const Value& from, std::vector<Ref<Unit>>& units) {
  if (Ref<Unit> unit = from.as<Unit>()) units.push_back(unit);
  for (const Value& entry : from) gatherUnits(entry, units);
  for (const auto& [round, entry] : from.fields()) gatherUnits(entry, units);
}

}  // namespace

std::vector<std::string> groundsOf(const BattleParams& params) {
  const BattleMode& mode = battleModeOf(params["campaignType"].toInt());
  std::vector<std::string> grounds;
  if (mode.maps) grounds = mode.maps(params);
  if (grounds.empty()) grounds = tables::battle->maps(params["battleID"].toInt());
  for (std::string& ground : grounds) ground = groundPicture(ground);
  return grounds;
}

BattleAssets assetsOf(const BattleParams& params) {
  BattleAssets assets{.images = groundsOf(params)};
  if (params.has("battleID")) assets.sounds = {tables::battle->sounds(params["battleID"].toInt())};

  std::vector<Ref<Unit>> units;
  for (const char* key : {"herosA", "herosB", "petsA", "petsB", "main_role_a", "main_role_b"}) {
    gatherUnits(params[key], units);
  }
  auto need = [&models = assets.modelIDs](int modelID) {
    if (!isInTable(models, modelID)) models.push_back(modelID);
  };
  for (const Ref<Unit>& unit : units) {
    need(unit->getModelID());
    if (Ref<Hero> hero = unit.as<Hero>()) need(hero->getOldModelID());
  }
  for (const auto& [specialID, grounds] : heroGrounds) {
    auto isSpecial = [id = specialID](const Ref<Unit>& unit) {
      return unit.as<Hero>() && isFormOf(*unit.as<Hero>(), id);
    };
    if (std::ranges::none_of(units, isSpecial)) continue;
    for (const std::string& ground : grounds) assets.images.push_back(groundPicture(ground));
  }
  return assets;
}

void pushBattleScene(const BattleParams& params) {
  for (const Value& fighter : params["herosA"]) {
    const Ref<Hero> hero = fighter.as<Hero>();
    if (hero) hero->setFormationTime(serverTime().getServerTime());
  }
  const BattleAssets assets = assetsOf(params);
  preloadBattleInfos(assets.sounds, assets.images, assets.modelIDs,
                     [params] { director().pushScene(makeScene("BattleCreate", params)); });
}

void setReturnWindow(std::string_view window, Value status) {
  dispatchEvent(event::MAIN_SCENE_RESTORE_WINDOW,
                {{"params", {{"window", window}, {"status", std::move(status)}}}});
  WindowManager::get().retainHistory();
}

Value monstersOf(int battleID) {
  Value waves = Value::list();
  for (const std::vector<int>& monsterIDs : tables::battle->monsters(battleID)) {
    Value wave = Value::list();
    for (int monsterID : monsterIDs) wave.add(Hero::fromTable(monsterID));
    if (!wave.empty()) waves.add(std::move(wave));
  }
  return waves;
}

std::optional<BattleParams> replayParams(const Value& given, BattleParams params) {
  const Value report = decodedReport(given);
  std::map<std::pair<int, int>, std::pair<int, Value>> bySlot;
  Value summons = Value::record();
  for (const auto& [text, entry] : report["fighter"].fields()) {
    const std::optional<FighterKey> key = readFighterKey(text);
    const int summonType = entry["summon_type"].toInt();
    const Ref<Unit> unit = unitOfReport(entry["hero"], summonType).as<Unit>();
    if (!key || !unit) continue;
    unit->setReportData(entry);
    if (unit.as<ActivityHero>()) {
      params.set(key->teamType == TeamType::A ? "main_role_a" : "main_role_b", unit);
    } else if (key->teamType == 0) {
      params.set("sceneFighter", unit);
    } else if (summonType == summonMonsterType::None || summonType == summonMonsterType::Pet) {
      bySlot[{key->teamType, key->slot}] = {summonType, unit};
    } else {
      summons.set(text, unit);
    }
  }
  auto side = [&](int teamType, int summonType) {
    Value units = Value::list();
    for (const auto& [key, entry] : bySlot) {
      if (key.first == teamType && entry.first == summonType) units.add(entry.second);
    }
    return units;
  };
  const Value herosA = side(TeamType::A, summonMonsterType::None);
  const Value herosB = side(TeamType::B, summonMonsterType::None);
  if (herosA.empty() || herosB.empty()) return {};
  params.set("herosA", herosA).set("herosB", Value::list({herosB}));
  params.set("petsA", side(TeamType::A, summonMonsterType::Pet));
  params.set("petsB", side(TeamType::B, summonMonsterType::Pet));
  params.set("summonMonsters", summons).set("battleType", BattleType::ReplayReport);
  return params.set("report", report).set("reportStar", report["star"].toInt());
}

std::optional<BattleParams> matchReplayParams(const Value& reports, const Value& stars,
                                              const BattleParams& given) {
  std::optional<BattleParams> match;
  for (size_t i = 0; i < reports.size(); ++i) {
    const std::optional<BattleParams> round = replayParams(reports[i], Value::record());
    if (!round) break;
    if (!match) {
      match = given;
      for (const char* key : {"herosA", "herosB", "summonMonsters", "reportStar", "reports"}) {
        match->remove(key);
      }
    }
    const Value& made = *round;
    const std::string team = "team" + std::to_string(i + 1), pet = "pet" + std::to_string(i + 1);
    match->set("battleType", made["battleType"]);
    match->set("petsA", made["petsA"]).set("petsB", made["petsB"]);
    match->edit("herosA").set(team, made["herosA"]).set(pet, made["petsA"]);
    match->edit("herosB").set(team, made["herosB"][0]).set(pet, made["petsB"]);
    match->edit("summonMonsters").set(team, made["summonMonsters"]);
    match->edit("reportStar").set(team, stars[i].toInt(made["reportStar"].toInt()));
    match->edit("reports").add(made["report"]);
  }
  return match;
}

}  // namespace vyn
