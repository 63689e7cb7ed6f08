#pragma once

#include "game/battle/rules/battle.h"

// What the client and the server both know of the occult's fights. A campaign's record is
//
//   {campaign_id, is_win: [1, 0], fights: [{player_id, monster_status}, ...], is_awarded}
//
// where a fight's player_id says who is fighting it now.
namespace vyn {

bool areAllFightsWon(const engine::Value& campaign);

// Those of a fight who still stand, as a list of Hero with the life that they have left. Their
// hero ids are their positions.
engine::Value occultMonsters(int campaignID, int subID, const engine::Value& monsterStatus);

// {hp, mp, is_reborn} by hero id, rounded up, for all of a side who weren't summoned.
engine::Value occultStatus(const Fighter& fighter);
engine::Value occultStatuses(const Battle& battle, int teamType);

void addChapterBuffs(BattleSetup& setup, int chapter);

}  // namespace vyn
