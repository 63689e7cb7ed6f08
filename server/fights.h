#pragma once

#include "game/battle/rules/battle_setup.h"
#include "server/formation.h"
#include "server/growth.h"

// Fights as the server sees them, for all modes and events. Who fights is settled when the fight
// begins, and a fight that began in time counts whenever it ends:
//
//   ANSWER(mid::FIFTH_ANNI_BOSS_START_FIGHT) {
//     activityDetails(world, Activities::FifthAnniversary);  // refuses once it is over
//     beginFight(world, {CampaignType::FIFTH_ANNIVERSARY_BOSS, stage, request});
//     return Value::record();
//   }
//   ANSWER(mid::FIFTH_ANNI_BOSS_FIGHT_RESULT) {
//     const BegunFight fight = endFight(player, CampaignType::FIFTH_ANNIVERSARY_BOSS, stage);
//     return settleFight(player, fight, claimedStar(request["star"]));
//   }
//
// A mode in which the client sends only the result gets its team by fightFromResult(). A result
// with a report goes through checkedStar() in place of claimedStar().
namespace server {

constexpr int implausibleResult = 30'013;

// -- One result for one fight

struct FightPlan {
  int campaignType = 0;
  int64_t stage = 0;
  // The request: formation, pet_id, rent_formation and rent_pet_id. Without one, as for an event
  // that lends its own heroes, the event checks by itself who fights.
  Value team = {};
  TeamRules rules = {};
  Value kept = {};  // what the result needs, such as the drops that were promised
};
struct BegunFight {
  int campaignType = 0;
  int64_t stage = 0, time = 0;  // when it began
  Value team = {};              // only these have fought, whatever the result says
  Value kept = {};
};
// Refuses what checkFormation() does. A fight of the same type that was never ended is forgotten.
Team beginFight(World& world, const FightPlan& plan);
// Refuses for a fight that wasn't begun, and with errorIdFightExist for the one that was ended
// last.
BegunFight endFight(Value& player, int campaignType, int64_t stage);
// What a win costs and its beginning hasn't taken. A player who has spent that meanwhile owes it.
void payForWin(Value& player, int64_t energy);
// For a mode that tells the server nothing at the start. Refuses what beginFight() does.
BegunFight fightFromResult(Value& player, const FightPlan& plan);
// Such a fight may have begun in time when its result comes no later than this after the end.
constexpr int64_t maxFightSeconds = 600;
// On which day it began, as its result says in `begun`: today, or yesterday if that can be.
int64_t dayOfFight(const World& world, const Value& result);

// -- Reports

// The fight as the server would set it up. A mode adds what is its own, such as wounds.
vyn::BattleSetup setupOf(int campaignType, const std::vector<Ref<Unit>>& sideA,
                         const std::vector<Ref<Unit>>& sideB);
vyn::BattleSetup setupOf(int campaignType, const std::vector<Ref<Unit>>& sideA, int battle);
// Plays the report, or its text, again by the rules of its mode, and returns its star. Refuses when
// it ends otherwise, and unless both sides are those of `known`; `guests` more on side A may be
// hired or lent.
int checkedStar(const Value& report, int campaignType, const vyn::BattleSetup& known,
                int guests = 0);
// Whom side A of a report names, as {formation, pet_id}. Refuses what isn't a report.
Value teamInReport(const Value& report, int campaignType);
// For results that come without a report: refuses a star that no fight can have.
int claimedStar(const Value& star);

uint32_t newSeed();
// A fight that the server plays itself, for its report. Each side is a list of Hero and Pet.
// `ticks` gets its length.
Value simulateFight(int campaignType, const std::vector<Ref<Unit>>& sideA,
                    const std::vector<Ref<Unit>>& sideB, uint32_t seed, int* ticks = nullptr);
// The heroes of a formation ("5|9|12", or a list) who aren't hired, and the pet if there is an id.
// Refuses what checkFormation() does.
std::vector<Ref<Unit>> loadTeam(Value& player, const Value& formation, const Value& petID = {},
                                const Value& rentFormation = {});
std::vector<Ref<Unit>> unitsOf(const Team& team);

// -- What it brings

struct FightResult {
  int campaignType = 0;
  int64_t stage = 0;
  int star = 0;
  Value formation = {}, petID = {};
  int64_t heroExp = 0;       // for each of them and the pet, when it is won
  Value rentFormation = {};  // the hired one among them, where the mode allows one
};
// Counts the actions and gives the experience. Returns the reply's `exps` and `pet_exps`.
Value settleFight(Value& player, const FightResult& result);
Value settleFight(Value& player, const BegunFight& fight, int star, int64_t heroExp = 0);

}  // namespace server
