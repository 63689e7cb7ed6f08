#pragma once

#include "game/battle/modes/fight.h"

// The ends of fights in which the damage counts, used instead of finishBattle(). Each takes the
// reply to its result. The windows belong to the modes, and send BATTLE_END_BACK_TO_MAIN.
namespace vyn {

// -- With the player's rank, and the player ranked just above (pre_name, pre_avatar, ...)

void finishElement(Fight& fight, const Value& reply);
void finishNianBoss(Fight& fight, const Value& reply);
void finishThiefBoss(Fight& fight, const Value& reply);
void finishThirdAnniversaryBoss(Fight& fight, const Value& reply);
void finishIllusion(Fight& fight, const Value& reply);
void finishAllNightBoss(Fight& fight, const Value& reply);

// -- With the window of a win that has no stars

void finishRagnarok(Fight& fight);
void finishFifthAnniBoss(Fight& fight);

// -- Others

// Has no window: the scene closes after the player has seen the awards.
void finishAdventureIllusionSingle(Fight& fight);
void finishSingleDayBattle(Fight& fight, const Value& record);

}  // namespace vyn
