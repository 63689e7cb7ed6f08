#pragma once

#include "game/ui/window.h"

// The three pages of the window "region_arena", and what its dialogs share.
namespace vyn {

Ref<Node> makeRankedPage();
Ref<Node> makeCasualPage();    // of what the casual arena has loaded
Ref<Node> makePlayoffsPage();  // the same for the playoffs

// Shows the level of this many stars in the nodes "badge", "level_name" and "stars".
void showRegionLevel(LayoutHost& host, int stars);
// "77%"; "N/A" without fights.
std::string winRatio(int64_t wins, int64_t fights);
// "7/9"; "0" without fights.
std::string winCount(int64_t wins, int64_t fights);
// Fills the nodes SIDE_face, SIDE_name and SIDE_home.
void showContender(LayoutHost& host, const std::string& side, const Value& player);
// Takes players with their `point`, and the player's own {rank, point}.
void openPointRanking(const std::string& title, const Value& players, const Value& own);
// The params of "battle_scores" for a reply with partner_info and arena_info.
Value battleScoresParams(const Value& reply);
// The same for the player's own scores, with the fights' records. `done` gets them as its reply.
void loadBattleScores(Done done);

}  // namespace vyn
