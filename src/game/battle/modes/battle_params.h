#pragma once

#include "engine/core/value.h"

namespace vyn {

// The one record that starts a battle. It travels through windows, so it is a Value; heroes, pets
// and items in it are objects.
//
//   setReturnWindow("arena");
//   pushBattleScene({{"campaignType", CampaignType::NORMAL}, {"campaignID", stage},
//                    {"battleID", battle}, {"herosA", heroes}, {"herosB", monstersOf(battle)}});
//
// Every key may be missing, and a mode may add its own: Fight::params keeps them all.
//
// Which fight
//   campaignType, campaignID, battleID
//   battleType          of BattleType; Normal
//   herosA, petsA, petsB  lists of Hero and of Pet
//   herosB              a list of waves, each a list of Hero. A mode that has rounds gives both
//                       sides as {team1..team3, pet1..pet3}
//   currentGroup        the wave to begin at, where the mode's traits allow it
//   seed                else one is drawn
// On a hero's or a pet's notes, which the battle uses up
//   healthStatus        {health, hp, mp, is_reborn}: what it brings from an earlier fight
//   isChallengeKillSteal_, isChallengeProtected_
// Rules
//   rentFlag            a hired hero fights: at most two stars
//   isAssist, assistID  a guest hero fights: a win has three stars
//   challengeType       of ChallengeType
//   xixueBuff, add_buff_ids, addBuffHeros   buffs for all, and for those with these table ids
//   main_role_a, main_role_b                a side loses when its main role falls
//   sceneFighter        the school, when it is stormed
//   isAwakeCampaign, awakeHero, awakeMissionID, awakeMissionGoalType, awakeStage
//   isPetAwakeCampaign, awakePet, petAwakeMissionID, petAwakeMissionGoalType
// What falls
//   drops               Items; drop_ says who carries each
//   dropMana            a list by wave of lists by slot
//   noResult            nothing is won, and no counters are shown
// Stories and introductions
//   stories             before the first wave, after a loss, after a win
//   isPartnerdrop       a win is followed by the battle's special story
//   isEscapeStory, preBattleShow, isGuide, guideMonsterID
// How it is shown
//   location            0 when the player is side B
//   cancleMusic         the music that is playing goes on
// A replay (battleType ReplayReport; see replayParams)
//   report              as a record or as its text; else battleContext().reportData
//   reports             the same by round
//   reportStar          else the report's; {team1..team3} by round
//   is_replay           rewards aren't given again
//   isWatchReplay       the player chose to watch it
// For the result alone
//   formation, fightParams, fighterInfo, rent_pet_id, ...
//   awards, award_crystal, award_glory, responseData (its items), favorDegreeUp
//                       what a fight that is over has brought already
using BattleParams = engine::Value;

// Downloads the figures, grounds and music that are missing, then puts the battle over the running
// scene. The battle removes itself when it ends.
void pushBattleScene(const BattleParams& params);

// Before pushBattleScene: after the battle the open windows come back, up to this one.
void setReturnWindow(std::string_view window, engine::Value status = {});

// The waves of a row of the battle table, as herosB takes them.
engine::Value monstersOf(int battleID);

// `params` with all that a replay of the report needs: battleType, report, reportStar and both
// sides, whose heroes have their parts of it. Nothing if the report, or its text, is too damaged.
std::optional<BattleParams> replayParams(const engine::Value& report, BattleParams params);
// The same for the rounds of a match, up to the first whose report can't be read. Nothing if that
// is the first round. An entry in `stars` overrides the stars in that round's report.
std::optional<BattleParams> matchReplayParams(const engine::Value& reports,
                                              const engine::Value& stars,
                                              const BattleParams& given);

}  // namespace vyn
