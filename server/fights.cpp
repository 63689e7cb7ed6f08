#include "server/fights.h"

#include <cmath>

#include "base/names/constants.h"
#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "names/BattleType.h"
#include "server/deeds.h"

namespace server {
namespace {

using vyn::BattleRules, vyn::FighterRecord;

bool areRulesOf(const BattleRules& rules, int campaignType) {
  auto fits = [&](int battleType) {
    const BattleRules own = BattleRules::of(campaignType, battleType);
    return rules.isArena == own.isArena && rules.timeLimit == own.timeLimit &&
           rules.stars == own.stars && rules.end == own.end && !rules.isStory;
  };
  return fits(vyn::BattleType::Normal) || fits(vyn::BattleType::CreateReport);
}

bool isNear(double told, double known) {
  return std::abs(told - known) <= std::abs(known) * 0.01 + 1;
}

// What was brought from an earlier fight may only make it harder.
bool isAsKnown(const FighterRecord& told, const FighterRecord& known, bool isOwn) {
  constexpr double full = 1e15;
  auto isEasier = [isOwn](double life, double knownLife) {
    return isOwn ? life > knownLife + 1 : life < knownLife - 1;
  };
  auto isSameSkill = [](const FighterRecord::SkillLevel& one,
                        const FighterRecord::SkillLevel& other) {
    return one.id == other.id && one.level == other.level;
  };
  return told.tableID == known.tableID && told.level == known.level &&
         told.isMainRole == known.isMainRole && told.summonType == known.summonType &&
         isNear(told.interval, known.interval) &&
         std::ranges::equal(told.attributes, known.attributes, isNear) &&
         std::ranges::equal(told.skills, known.skills, isSameSkill) &&
         told.energySkill == known.energySkill && told.circle == known.circle &&
         told.buffSkills == known.buffSkills && told.spiritSuit == known.spiritSuit &&
         !isEasier(told.hp.value_or(full), known.hp.value_or(full)) &&
         !isEasier(told.energy, known.energy);
}

bool areKnown(const std::vector<FighterRecord>& told, std::vector<FighterRecord> known, bool isOwn,
              int guests = 0) {
  for (const FighterRecord& fighter : told) {
    const auto found = std::ranges::find_if(
        known, [&](const FighterRecord& one) { return isAsKnown(fighter, one, isOwn); });
    if (found != known.end()) {
      known.erase(found);
    } else if (--guests < 0) {
      return false;
    }
  }
  return known.empty();
}

bool isSameFight(const vyn::BattleSetup& told, const vyn::BattleSetup& known, int guests) {
  return told.rules.deciding == known.rules.deciding &&
         areKnown(told.teamA, known.teamA, true, guests) &&
         areKnown(told.petsB, known.petsB, false) &&
         std::ranges::equal(told.waves, known.waves, [](const auto& wave, const auto& knownWave) {
           return areKnown(wave, knownWave, false);
         });
}

// Only what names the team, so that nothing else of a request is kept.
Value teamOfRequest(const Value& request) {
  Value team = Value::record();
  for (const char* field : {"formation", "pet_id", "rent_formation", "rent_pet_id"}) {
    if (request.has(field)) team.set(field, request[field]);
  }
  return team;
}

}  // namespace

// -- One result for one fight

Team beginFight(World& world, const FightPlan& plan) {
  Team team;
  if (plan.team) team = checkFormation(world.player, plan.team, plan.rules);
  world.player.edit("fights").set(std::to_string(plan.campaignType),
                                  {{"stage", plan.stage},
                                   {"time", world.now()},
                                   {"team", teamOfRequest(plan.team)},
                                   {"kept", plan.kept}});
  return team;
}

BegunFight endFight(Value& player, int campaignType, int64_t stage) {
  const std::string type = std::to_string(campaignType);
  const Value fight = player["fights"][type];
  if (!fight || fight["stage"].integer() != stage) throw Refusal{notPossible};
  if (fight["ended"]) throw Refusal{vyn::battleConst::errorIdFightExist};
  player.edit("fights").set(type, {{"stage", stage}, {"ended", true}});
  return {campaignType, stage, fight["time"].integer(), fight["team"], fight["kept"]};
}

void payForWin(Value& player, int64_t energy) {
  earn(player, "energy", -energy);
  countDeed(player, {.name = deed::spentEnergy, .count = energy});
}

int64_t dayOfFight(const World& world, const Value& result) {
  const int64_t today = dayOf(world.now()), day = dayOf(result["begun"].integer(world.now()));
  // A player who fell asleep in the fight may end it later that day.
  if (day < today - 1) throw Refusal{notPossible};
  return std::min(day, today);
}

BegunFight fightFromResult(Value& player, const FightPlan& plan) {
  Value team = teamOfRequest(plan.team);
  // Some results name the pet that fought, even if it was hired.
  if (team.has("rent_pet_id")) team.remove("pet_id");
  checkFormation(player, team, plan.rules);
  return {plan.campaignType, plan.stage, 0, team, plan.kept};
}

// -- Reports

vyn::BattleSetup setupOf(int campaignType, const std::vector<Ref<Unit>>& sideA,
                         const std::vector<Ref<Unit>>& sideB) {
  vyn::BattleSetup setup;
  setup.rules = BattleRules::of(campaignType, vyn::BattleType::CreateReport);
  setup.waves.resize(1);
  for (const Ref<Unit>& unit : sideA) setup.teamA.push_back(vyn::recordOf(*unit));
  for (const Ref<Unit>& unit : sideB) {
    (unit->isPet() ? setup.petsB : setup.waves[0]).push_back(vyn::recordOf(*unit));
  }
  return setup;
}

vyn::BattleSetup setupOf(int campaignType, const std::vector<Ref<Unit>>& sideA, int battle) {
  vyn::BattleSetup setup = setupOf(campaignType, sideA, std::vector<Ref<Unit>>());
  setup.waves = vyn::wavesOf(battle);
  setup.rules.addRulesOfBattle(battle);
  return setup;
}

static Value reportOf(const Value& given) {
  return given.isText() ? engine::parseJson(given.view()).value_or(Value()) : given;
}

Value teamInReport(const Value& report, int campaignType) {
  const std::optional<vyn::BattleSetup> setup = vyn::replayOf(reportOf(report), campaignType);
  if (!setup) throw Refusal{implausibleResult};
  Value team{{"formation", Value::list()}};
  for (const FighterRecord& fighter : setup->teamA) {
    const bool isPet = fighter.summonType == vyn::summonMonsterType::Pet;
    if (isPet) {
      team.set("pet_id", fighter.heroID);
    } else {
      team.edit("formation").add(fighter.heroID);
    }
  }
  return team;
}

int checkedStar(const Value& given, int campaignType, const vyn::BattleSetup& known, int guests) {
  const Value report = reportOf(given);
  std::optional<vyn::BattleSetup> setup = vyn::replayOf(report, campaignType);
  // One that doesn't say how it was fought proves nothing.
  if (!setup || setup->teamA.empty() || setup->teamA[0].reportDieCount ||
      !areRulesOf(setup->rules, campaignType) || !isSameFight(*setup, known, guests)) {
    throw Refusal{implausibleResult};
  }
  setup->reportStar.reset();
  const int star = vyn::getBattleStar(vyn::simulateBattle(std::move(*setup)));
  // A player who has left a fight has lost it, however it would have gone on.
  const int told = claimedStar(report["star"]);
  if (told != 0 && told != star) throw Refusal{implausibleResult};
  return told;
}

int claimedStar(const Value& star) {
  if (star.toInt() < 0 || star.toInt() > 3) throw Refusal{implausibleResult};
  return star.toInt();
}

uint32_t newSeed() { return static_cast<uint32_t>(engine::dice().whole(1, 1'000'000)); }

Value simulateFight(int campaignType, const std::vector<Ref<Unit>>& sideA,
                    const std::vector<Ref<Unit>>& sideB, uint32_t seed, int* ticks) {
  vyn::BattleSetup setup = setupOf(campaignType, sideA, sideB);
  setup.seed = seed;
  if (setup.teamA.empty() || setup.waves[0].empty()) throw Refusal{notPossible};
  const vyn::Battle battle = vyn::simulateBattle(std::move(setup));
  if (ticks) *ticks = battle.ticks();
  return vyn::writeReport(battle);
}

std::vector<Ref<Unit>> loadTeam(Value& player, const Value& formation, const Value& petID,
                                const Value& rentFormation) {
  const std::string text = formation.text();
  std::vector<int> ids = formation.isList()
                             ? formation.integers()
                             : vyn::splitToNumber(text.substr(0, text.find(',')), '|');
  std::erase_if(ids, [](int id) { return id <= 0; });
  if (ids.empty()) return {};
  const Team own = checkFormation(
      player, {{"formation", ids}, {"pet_id", petID}, {"rent_formation", rentFormation}},
      {.max = vyn::MAX_TEAM_MEMBER_NUM, .allowsRent = true});
  return unitsOf(own);
}

std::vector<Ref<Unit>> unitsOf(const Team& team) {
  std::vector<Ref<Unit>> units(team.heroes.begin(), team.heroes.end());
  if (team.pet) units.push_back(team.pet);
  return units;
}

// settleFight() doesn't know the time, so this notes it.
static const Registered<AfterAnswer> formationTimes{{[](Value& player, World& world) {
  if (!player.has("just_fought")) return;
  for (const Value& id : player["just_fought"].items()) {
    heroOf(player, id).set("formation_time", world.now());
  }
  player.remove("just_fought");
}}};

Value settleFight(Value& player, const FightResult& result) {
  const std::vector<Ref<Unit>> team =
      loadTeam(player, result.formation, result.petID, result.rentFormation);
  Value reply{{"exps", Value::list()}, {"pet_exps", Value::list()}};
  for (const Ref<Unit>& unit : team) {
    if (const Ref<Hero> hero = unit.as<Hero>()) player.edit("just_fought").add(hero->getHeroID());
  }
  countFights(player, result.campaignType, result.stage, 1, result.star > 0);
  if (result.star <= 0 || result.heroExp <= 0) return reply;

  for (const Ref<Unit>& unit : team) {
    gainUnitExp(player, *unit, result.heroExp);
    saveGrowth(player, *unit);
    if (const Ref<Hero> hero = unit.as<Hero>()) {
      reply.edit("exps").add({{"partner_id", hero->getHeroID()}, {"exp", hero->getExp()}});
    } else {
      reply.edit("pet_exps").add({{"pet_id", result.petID}, {"exp", unit->getExp()}});
    }
  }
  return reply;
}

Value settleFight(Value& player, const BegunFight& fight, int star, int64_t heroExp) {
  const Value& team = fight.team;
  return settleFight(player, {.campaignType = fight.campaignType,
                              .stage = fight.stage,
                              .star = star,
                              .formation = team["formation"],
                              .petID = team.has("rent_pet_id") ? Value() : team["pet_id"],
                              .heroExp = heroExp,
                              .rentFormation = team["rent_formation"]});
}

}  // namespace server
