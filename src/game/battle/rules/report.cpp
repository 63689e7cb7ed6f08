#include "game/battle/rules/report.h"

#include <charconv>
#include <cmath>

#include "base/tables/hero.h"
#include "game/battle/rules/stars.h"
#include "names/BattleType.h"

namespace vyn {
namespace {

using engine::Value;

// -- The fields of a setup, listed once for writing and for reading

template <class T, class Kind>
concept Is = std::same_as<std::remove_const_t<T>, Kind>;

void eachField(Is<Spot> auto& spot, auto field) {
  field("x", spot.x);
  field("y", spot.y);
}

void eachField(Is<FighterRecord::SkillLevel> auto& skill, auto field) {
  field("id", skill.id);
  field("level", skill.level);
}

void eachField(Is<FighterRecord> auto& record, auto field) {
  field("table_id", record.tableID);
  field("model_id", record.modelID);
  field("level", record.level);
  field("hero_id", record.heroID);
  field("hero_type", record.heroType);
  field("summon_type", record.summonType);
  field("boss", record.isBoss);
  field("distance", record.distance);
  field("interval", record.interval);
  field("speed", record.speed);
  field("delay_skill", record.delaySkill);
  field("attributes", record.attributes);
  field("skills", record.skills);
  field("energy_skill", record.energySkill);
  field("enter_skill", record.enterSkill);
  field("circle", record.circle);
  field("start_circle", record.startCircle);
  field("buff_skills", record.buffSkills);
  field("summons", record.summons);
  field("spirit_suit", record.spiritSuit);
  field("hp", record.hp);
  field("mp", record.energy);
  field("is_reborn", record.hasReborn);
  field("rises_again", record.risesAgain);
  field("buffs", record.buffs);
  field("main_role", record.isMainRole);
  field("kill_steal", record.isChallengeKillSteal);
  field("protected", record.isChallengeProtected);
  field("die_count", record.reportDieCount);
  field("hero", record.hero);
}

void eachField(Is<Spacing> auto& spacing, auto field) {
  field("dx", spacing.dx);
  field("dy", spacing.dy);
  field("floor", spacing.floorY);
  field("ceiling", spacing.ceilingY);
  field("scale", spacing.scale);
}

void eachField(Is<DecidingFall> auto& deciding, auto field) {
  field("wave", deciding.wave);
  field("monster", deciding.monster);
}

void eachField(Is<BattleRules> auto& rules, auto field) {
  field("story", rules.isStory);
  field("arena", rules.isArena);
  field("auto", rules.autoA);
  field("time_limit", rules.timeLimit);
  field("guild", rules.isGuild);
  field("reborn_at_timeout", rules.rebornAtTimeout);
  field("count_hurt", rules.isCountHurtNum);
  field("end", rules.end);
  field("deciding", rules.deciding);
  field("stars", rules.stars);
  field("assist", rules.isAssist);
  field("rent", rules.rentFlag);
  field("report_battle", rules.isReportBattle);
  field("stage", rules.stage);
  field("spacing", rules.spacing);
}

void eachField(Is<Challenge> auto& challenge, auto field) {
  field("type", challenge.type);
  field("join_counts", challenge.joinCounts);
  field("group_buffs", challenge.groupBuffs);
  field("time_limits", challenge.timeLimits);
  field("killing_number", challenge.killingNumber);
  field("max_distance", challenge.maxDistance);
}

void eachField(Is<SchoolFighter> auto& school, auto field) {
  field("record", school.record);
  field("inspire", school.inspireBuffLev);
  field("buff_type", school.buffType);
}

void eachField(Is<BattleInput> auto& input, auto field) {
  field("tick", input.tick);
  field("kind", input.kind);
  field("fighter", input.fighter);
  field("amount", input.amount);
  field("targets", input.aim.targets);
  field("position", input.aim.position);
  field("face_left", input.aim.faceLeft);
  field("direction", input.aim.isDirection);
}

void eachField(Is<BattleSetup> auto& setup, auto field) {
  field("rules", setup.rules);
  field("seed", setup.seed);
  field("team_a", setup.teamA);
  field("waves", setup.waves);
  field("pets_b", setup.petsB);
  field("first_wave", setup.firstWave);
  field("challenge", setup.challenge);
  field("school", setup.school);
  field("inputs", setup.inputs);
}

template <class T>
concept Optional = requires(T maybe) {
  maybe.has_value();
};

template <class T>
Value toValue(const T& plain) {
  if constexpr (std::is_same_v<T, Value> || std::is_scalar_v<T>) {
    return plain;
  } else if constexpr (Optional<T>) {
    return plain ? toValue(*plain) : Value();
  } else if constexpr (std::ranges::range<T>) {
    Value list = Value::list();
    for (const auto& item : plain) list.add(toValue(item));
    return list;
  } else {
    Value record = Value::record();
    eachField(plain,
              [&](const char* name, const auto& field) { record.set(name, toValue(field)); });
    return record;
  }
}

// False when something is missing, or isn't what a fight could have written.
template <class T>
bool fromValue(const Value& value, T& plain) {
  if constexpr (std::is_same_v<T, Value>) {
    plain = value;
    return true;
  } else if constexpr (std::is_same_v<T, bool>) {
    plain = value.integer() != 0;
    return !value.isNothing();
  } else if constexpr (std::is_scalar_v<T>) {
    constexpr double largest = sizeof(T) > 4 ? 1e15 : std::is_unsigned_v<T> ? 0xffffffff : 2e9;
    if (!value.isNumber() || !(std::abs(value.number()) <= largest)) return false;
    if constexpr (std::is_floating_point_v<T>) {
      plain = value.number();
    } else {
      plain = static_cast<T>(value.integer());
    }
    return true;
  } else if constexpr (Optional<T>) {
    return value.isNothing() || fromValue(value, plain.emplace());
  } else if constexpr (std::ranges::range<T>) {
    constexpr size_t longest = 2000;
    if (!value.isList() || value.size() > longest) return false;
    if constexpr (requires { plain.resize(0); }) plain.resize(value.size());
    size_t i = 0;
    return std::ranges::all_of(plain, [&](auto& item) { return fromValue(value[i++], item); });
  } else {
    bool isWhole = value.isRecord();
    eachField(plain, [&](const char* name, auto& field) {
      isWhole = isWhole && fromValue(value[name], field);
    });
    return isWhole;
  }
}

// -- Reports

Value fighterReport(const Fighter& fighter) {
  return {{"hero", fighter.record().hero},
          {"summon_type", fighter.getSummonType()},
          {"harms", fighter.harms},
          {"bear_harms", fighter.bearHarms},
          {"die_count", fighter.dieCount}};
}

void restoreUnits(std::vector<FighterRecord>& records) {
  for (FighterRecord& record : records) {
    record.unit = unitOfReport(record.hero, record.summonType);
    restoreUnits(record.summons);
  }
}

// It ends by itself, and nothing in it grows without bounds.
bool isPlayable(const BattleSetup& setup) {
  constexpr size_t maxFighters = 32, maxWaves = 16;
  auto isSmall = [](const std::vector<FighterRecord>& side) { return side.size() <= maxFighters; };
  const BattleRules& rules = setup.rules;
  return rules.end != EndRule::ByMode && rules.timeLimit > 0 &&
         rules.timeLimit <= 10 * battleConst::seconds && rules.spacing.scale > 0 &&
         rules.stage.x > 0 && rules.stage.x < 10000 && isSmall(setup.teamA) &&
         isSmall(setup.petsB) && setup.waves.size() <= maxWaves &&
         setup.challenge.joinCounts.size() <= maxWaves && std::ranges::all_of(setup.waves, isSmall);
}

std::optional<BattleSetup> recordedSetup(const Value& fighters) {
  for (const auto& [key, entry] : fighters.fields()) {
    BattleSetup setup;
    if (!fromValue(entry["replay"], setup) || !isPlayable(setup)) continue;
    restoreUnits(setup.teamA);
    restoreUnits(setup.petsB);
    for (std::vector<FighterRecord>& wave : setup.waves) restoreUnits(wave);
    return setup;
  }
  return {};
}

std::optional<BattleSetup> setupFromHeroes(const Value& fighters, int campaignType) {
  std::map<int, FighterRecord> sides[2];
  BattleSetup setup;
  setup.rules = BattleRules::of(campaignType, BattleType::ReplayReport);
  for (const auto& [text, entry] : fighters.fields()) {
    const std::optional<FighterKey> key = readFighterKey(text);
    const int summonType = entry["summon_type"].toInt();
    // Summoned fighters will be summoned again.
    const bool isBrought =
        summonType == summonMonsterType::None || summonType == summonMonsterType::Pet;
    if (!key || !isBrought) continue;
    std::optional<FighterRecord> record = recordOfReport(entry["hero"], summonType);
    if (!record) continue;
    record->reportDieCount = entry["die_count"].toInt();
    if (key->teamType == 0) {
      setup.school = SchoolFighter{std::move(*record)};
    } else {
      sides[key->teamType == TeamType::B][key->slot] = std::move(*record);
    }
  }
  setup.waves.resize(1);
  for (auto& [slot, record] : sides[0]) setup.teamA.push_back(std::move(record));
  for (auto& [slot, record] : sides[1]) setup.waves[0].push_back(std::move(record));
  if (setup.teamA.empty() || setup.waves[0].empty() || !isPlayable(setup)) return {};
  return setup;
}

}  // namespace

Value writeReport(const Battle& battle) {
  std::vector<const Fighter*> everybody = battle.team(TeamType::A);
  for (const Fighter* fighter : battle.team(TeamType::B)) everybody.push_back(fighter);
  if (battle.schoolSceneFighter()) everybody.push_back(battle.schoolSceneFighter());

  Value fighters = Value::record();
  for (const Fighter* fighter : everybody)
    fighters.set(fighter->fighterIndex, fighterReport(*fighter));
  if (!everybody.empty()) {
    Value replay = toValue(battle.setup());
    replay.set("inputs", toValue(battle.inputs()));
    fighters.edit(everybody[0]->fighterIndex).set("replay", std::move(replay));
  }
  return {{"fighter", std::move(fighters)}, {"star", getBattleStar(battle)}};
}

std::optional<BattleSetup> replayOf(const Value& report, int campaignType) {
  std::optional<BattleSetup> setup = recordedSetup(report["fighter"]);
  if (!setup) setup = setupFromHeroes(report["fighter"], campaignType);
  if (setup) setup->reportStar = std::clamp(report["star"].toInt(), 0, 3);
  return setup;
}

std::optional<FighterKey> readFighterKey(std::string_view text) {
  if (text.size() < 3 || text[0] < 'A' || text[0] > 'C' || text[1] != '|') return {};
  FighterKey key;
  if (text[0] != 'C') key.teamType = text[0] == 'A' ? TeamType::A : TeamType::B;
  std::from_chars(text.data() + 2, text.data() + text.size(), key.slot);
  return key.slot >= 1 ? std::optional(key) : std::nullopt;
}

std::string getKilledBySameHeroFormationStr(const Battle& battle, int teamType) {
  auto firstForm = [](const Fighter& fighter) {
    const int before = tables::hero->beforeAwaken(fighter.getTableID());
    return before > 0 ? before : fighter.getTableID();
  };
  const std::vector<const Fighter*> side = battle.team(teamType);
  std::string text;
  for (const Fighter* fighter : side) {
    if (!fighter->killer || firstForm(*fighter->killer) != firstForm(*fighter)) continue;
    text += std::to_string(fighter->killer->record().heroID);
    if (fighter != side.back()) text += '|';
  }
  return text;
}

}  // namespace vyn
