#pragma once

#include "game/battle/rules/battle_setup.h"
#include "server/growth.h"

// Fights as the server sees them. One that the client plays is begun, and then settled once:
//
//   ANSWER(mid::MARCH_FIGHT) {
//     beginFight(player, CampaignType::MARCH, stage, {{"drops", drops}});
//     ...
//   }
//   ANSWER(mid::MARCH_FIGHT_RESULT) {
//     const Value kept = endFight(player, CampaignType::MARCH, stage);
//     const int star = checkedStar(player, request["report"], CampaignType::MARCH);
//     return settleFight(player, {CampaignType::MARCH, stage, star, request["formation"],
//                                 request["pet_id"], 120});
//   }
namespace server {

// The result can't have come about as the client tells it.
constexpr int falseResult = 30'013;

// -- One result for one fight

// `kept` is what its result needs, such as the drops that were promised. A fight of the same type
// that was never ended is forgotten.
void beginFight(Value& player, int campaignType, int64_t stage, Value kept = Value::record());
// Answers what was kept. Refuses for a fight that wasn't begun, and with errorIdFightExist for the
// one that was ended last.
Value endFight(Value& player, int campaignType, int64_t stage);

// -- Reports

// Plays the report, or its text, once more by the rules of its mode, and answers its star. Refuses
// when it ends otherwise, or when side A has heroes who aren't as the player has them; `guests` of
// them may be hired or lent.
int checkedStar(Value& player, const Value& report, int campaignType, int guests = 0);
// For results that come without a report: refuses a star that no fight can have.
int claimedStar(const Value& star);

uint32_t newSeed();
// A fight that the server plays itself, for its report. Each side is a list of Hero and Pet.
// `ticks` is told how long it took.
Value fightOut(int campaignType, const std::vector<Ref<Unit>>& sideA,
               const std::vector<Ref<Unit>>& sideB, uint32_t seed, int* ticks = nullptr);
// The heroes of a formation ("5|9|12", or a list) who aren't hired, and the pet if there is an id.
// Refuses what checkFormation() does.
std::vector<Ref<Unit>> loadTeam(Value& player, const Value& formation, const Value& petID = {},
                                const Value& rentFormation = {});

// -- What it brings

struct FightResult {
  int campaignType = 0;
  int64_t stage = 0;
  int star = 0;
  Value formation = {}, petID = {};
  int64_t heroExp = 0;       // for each of them and the pet, when it is won
  Value rentFormation = {};  // the hired one among them, where the mode allows one
};
// Counts the deeds and gives the experience. Answers the reply's `exps` and `pet_exps`.
Value settleFight(Value& player, const FightResult& result);

}  // namespace server
