#include "server/fights.h"

#include "base/text/text.h"
#include "engine/core/random.h"
#include "game/battle/rules/report.h"
#include "game/battle/rules/stars.h"
#include "names/BattleType.h"
#include "server/deeds.h"
#include "server/formation.h"

namespace server {
namespace {

using vyn::BattleRules, vyn::FighterRecord;

constexpr size_t mostHeroes = 5;

bool areRulesOf(const BattleRules& rules, int campaignType) {
  auto fits = [&](int battleType) {
    const BattleRules own = BattleRules::of(campaignType, battleType);
    return rules.isArena == own.isArena && rules.timeLimit == own.timeLimit &&
           rules.stars == own.stars && rules.end == own.end && !rules.isStory;
  };
  return fits(vyn::BattleType::Normal) || fits(vyn::BattleType::CreateReport);
}

// No further than the player's own has come.
bool isOwn(const Value& player, const FighterRecord& fighter) {
  const bool isPet = fighter.summonType == vyn::summonMonsterType::Pet;
  return std::ranges::any_of(player[isPet ? "pets" : "heros"], [&](const Value& record) {
    if (record[isPet ? "pet_id" : "partner_id"].integer() != fighter.heroID) return false;
    const Ref<Unit> own = isPet ? Ref<Unit>(Pet::from(record)) : Ref<Unit>(Hero::from(record));
    return own->getTableID() == fighter.tableID && own->getLevel() >= fighter.level &&
           own->getStar() >= fighter.hero["star"].toInt() &&
           own->getColor() >= fighter.hero["color"].toInt();
  });
}

}  // namespace

void beginFight(Value& player, int campaignType, int64_t stage, Value kept) {
  player.edit("fights").set(std::to_string(campaignType), {{"stage", stage}, {"kept", kept}});
}

Value endFight(Value& player, int campaignType, int64_t stage) {
  const std::string type = std::to_string(campaignType);
  const Value fight = player["fights"][type];
  if (!fight || fight["stage"].integer() != stage) throw Refusal{notPossible};
  if (fight["ended"]) throw Refusal{vyn::battleConst::errorIdFightExist};
  player.edit("fights").set(type, {{"stage", stage}, {"ended", true}});
  return fight["kept"];
}

int checkedStar(Value& player, const Value& given, int campaignType, int guests) {
  const Value report = given.isText() ? engine::parseJson(given.view()).value_or(Value()) : given;
  std::optional<vyn::BattleSetup> setup = vyn::replayOf(report, campaignType);
  // One that doesn't tell how it was fought proves nothing.
  if (!setup || setup->teamA.empty() || setup->teamA[0].reportDieCount ||
      !areRulesOf(setup->rules, campaignType)) {
    throw Refusal{falseResult};
  }
  auto isGuest = [&](const FighterRecord& fighter) { return !isOwn(player, fighter); };
  if (std::ranges::count_if(setup->teamA, isGuest) > guests) throw Refusal{falseResult};

  setup->reportStar.reset();
  const int star = vyn::getBattleStar(vyn::playHidden(std::move(*setup)));
  // A player who has left a fight has lost it, however it would have gone on.
  const int told = claimedStar(report["star"]);
  if (told != 0 && told != star) throw Refusal{falseResult};
  return told;
}

int claimedStar(const Value& star) {
  if (star.toInt() < 0 || star.toInt() > 3) throw Refusal{falseResult};
  return star.toInt();
}

uint32_t newSeed() { return static_cast<uint32_t>(engine::dice().whole(1, 1'000'000)); }

Value fightOut(int campaignType, const std::vector<Ref<Unit>>& sideA,
               const std::vector<Ref<Unit>>& sideB, uint32_t seed, int* ticks) {
  vyn::BattleSetup setup;
  setup.rules = BattleRules::of(campaignType, vyn::BattleType::CreateReport);
  setup.seed = seed;
  setup.waves.resize(1);
  for (const Ref<Unit>& unit : sideA) setup.teamA.push_back(vyn::recordOf(*unit));
  for (const Ref<Unit>& unit : sideB) {
    (unit->isPet() ? setup.petsB : setup.waves[0]).push_back(vyn::recordOf(*unit));
  }
  if (setup.teamA.empty() || setup.waves[0].empty()) throw Refusal{notPossible};
  const vyn::Battle battle = vyn::playHidden(std::move(setup));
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
      {.most = mostHeroes, .allowsRent = true});
  std::vector<Ref<Unit>> team(own.heroes.begin(), own.heroes.end());
  if (own.pet) team.push_back(own.pet);
  return team;
}

// Settling doesn't know the time.
static const Registered<AfterAnswer> formationTimes{{[](Value& player, Game& game) {
  if (!player.has("just_fought")) return;
  for (const Value& id : player["just_fought"].items()) {
    heroOf(player, id).set("formation_time", game.now());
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
  countDeed(player, {deed::fought, result.campaignType, result.stage});
  if (result.star <= 0) return reply;
  countDeed(player, {deed::fightWon, result.campaignType, result.stage});
  if (result.heroExp <= 0) return reply;

  for (const Ref<Unit>& unit : team) {
    gainLevels(player, *unit, result.heroExp);
    keepGrowth(player, *unit);
    if (const Ref<Hero> hero = unit.as<Hero>()) {
      reply.edit("exps").add({{"partner_id", hero->getHeroID()}, {"exp", hero->getExp()}});
    } else {
      reply.edit("pet_exps").add({{"pet_id", result.petID}, {"exp", unit->getExp()}});
    }
  }
  return reply;
}

}  // namespace server
