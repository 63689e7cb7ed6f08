#include "base/tables/hero.h"
#include "engine/core/random.h"
#include "game/battle/rules/battle_const.h"
#include "game/state/hero/standards/hero_standard.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/fights.h"

namespace server {
namespace {

// An id that this game doesn't have is replaced by one of the player's own heroes.
int testedHero(const Value& player, int tableID) {
  const Value& own = player["heros"];
  if (vyn::tables::hero->hasHero(tableID)) return tableID;
  if (own.empty()) throw Refusal{notPossible};
  return own[static_cast<unsigned>(tableID) % own.size()]["table_id"].toInt();
}

std::vector<Ref<Unit>> testedTeam(const Value& player, const Value& side) {
  if (side["formation"].size() > 5) throw Refusal{notPossible};
  auto growth = [&](const Value& entry) {
    return Value{{"star", std::clamp(entry["star"].toInt(), 1, 10)}, {"level", levelCap(player)}};
  };
  std::vector<Ref<Unit>> team;
  for (const Value& entry : side["formation"]) {
    team.push_back(Hero::fromTable(testedHero(player, entry["table_id"].toInt()), growth(entry)));
  }
  if (const Value& pet = side["pet"]) {
    if (!vyn::tables::hero->hasHero(pet["table_id"].toInt())) throw Refusal{notPossible};
    team.push_back(Pet::uncollected(pet["table_id"].toInt(), growth(pet)));
  }
  vyn::HeroStandard{}.applyToAll(team);  // with all their skills
  return team;
}

}  // namespace

ANSWER(vyn::mid::GET_TEST_REPORT) {
  int ticks = 0;
  const Value report =
      simulateFight(vyn::CampaignType::ARENA, testedTeam(player, request["formationA"]),
                    testedTeam(player, request["formationB"]),
                    static_cast<uint32_t>(engine::dice().whole(1, 2'000'000'000)), &ticks);
  return {{"report",
           {{"battle_report", toJson(report)}, {"cost_time", ticks / vyn::battleConst::frames}}}};
}

}  // namespace server
