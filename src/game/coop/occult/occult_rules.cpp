#include "game/coop/occult/occult_rules.h"

#include <cmath>

#include "base/data/lists.h"
#include "game/battle/modes/battle_params.h"
#include "game/coop/occult/occult_tables.h"
#include "game/modes/common/wounds.h"
#include "game/state/hero/hero.h"

namespace vyn {

bool areAllFightsWon(const Value& campaign) {
  const Value& wins = campaign["is_win"];
  return wins && !isInTable(wins.integers(), 0);
}

Value occultMonsters(int campaignID, int subID, const Value& monsterStatus) {
  const Value waves = monstersOf(tables::creatsCampaign->getFightId(campaignID, subID));
  Value standing = Value::list();
  for (int position = 0; const Value& monster : waves[0]) {
    monster.as<Hero>()->setHeroID(++position);
    if (!hasFallen(monsterStatus, position)) standing.add(monster);
  }
  applyWounds(standing, monsterStatus);
  return standing;
}

Value occultStatus(const Fighter& fighter) {
  return {{"hp", static_cast<int64_t>(std::ceil(fighter.getHp()))},
          {"mp", static_cast<int64_t>(std::ceil(fighter.getEnergy()))},
          {"is_reborn", fighter.hasReborned() ? 1 : 0}};
}

Value occultStatuses(const Battle& battle, int teamType) {
  Value statuses = Value::record();
  for (const Fighter* fighter : battle.team(teamType)) {
    if (!fighter->isHero()) continue;
    statuses.set(std::to_string(fighter->record().heroID), occultStatus(*fighter));
  }
  return statuses;
}

void addChapterBuffs(BattleSetup& setup, int chapter) {
  for (FighterRecord& fighter : setup.teamA) {
    std::ranges::copy(tables::creatsChapterSelect->chapterBuff(chapter),
                      std::back_inserter(fighter.buffs));
  }
}

}  // namespace vyn
