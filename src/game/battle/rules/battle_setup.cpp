#include "game/battle/rules/battle_setup.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/registered.h"
#include "base/tables/misc.h"
#include "game/battle/rules/battle_table.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"
#include "names/ChallengeType.h"

namespace vyn {

BattleRules BattleRules::of(int campaignType, int battleType) {
  using Type = CampaignType;
  auto isOneOf = [campaignType](std::initializer_list<int> types) {
    return isInTable(types, campaignType);
  };
  const bool isHidden = battleType == BattleType::CreateReport;
  const bool isDuel =
      isOneOf({Type::ARENA, Type::SUPER_ARENA, Type::REGION_ARENA, Type::GUILD_ARENA});
  const bool isMatch = isOneOf({Type::PLAYOFFS, Type::PLAYOFFS_RECORD, Type::FRIEND_FIGHT});

  BattleRules rules;
  rules.isReportBattle = isHidden;
  rules.isArena = isDuel || (!isHidden && (isMatch || campaignType == Type::ARENA_MODE));
  rules.autoA = isDuel || isMatch || isHidden || battleType == BattleType::ReplayReport;
  rules.isGuild = !isHidden && campaignType == Type::GUILD;
  rules.rebornAtTimeout = !isHidden && isOneOf({Type::GUILD, Type::OCCULT});

  if (isOneOf({Type::SUPER_ARENA, Type::GUILD_ARENA})) rules.stars = StarRule::TimeoutCounted;
  if (isHidden && campaignType == Type::REGION_ARENA) rules.stars = StarRule::TimeoutCounted;
  if (!isHidden && isOneOf({Type::MARCH, Type::TREASURE})) rules.stars = StarRule::TimeoutWins;

  if (campaignType == Type::STORY) {
    rules.isStory = true;
    rules.timeLimit = STORY_TIME_LIMIT;
    rules.spacing = {.dy = 70, .floorY = 160};
  } else if (campaignType == Type::INCUBUS) {
    rules.autoA = true;
    rules.timeLimit = 0;
    rules.end = EndRule::ByMode;
    rules.spacing = Spacing::endless();
    rules.stage = {rules.stage.x / rules.spacing.scale, rules.stage.y / rules.spacing.scale};
  }
  for (const OwnModeRules& own : Registered<OwnModeRules>::all()) {
    if (own.campaignType == campaignType) own.add(rules);
  }
  return rules;
}

void BattleRules::addRulesOfBattle(int battleID) {
  for (const OwnBattleRules& own : Registered<OwnBattleRules>::all()) {
    if (own.battleID == battleID) own.add(*this);
  }
}

bool Challenge::hasLeader() const { return type == ChallengeType::KillLeaderFirst; }

Challenge Challenge::of(int challengeType, int battleID) {
  const BattleTable& battles = *tables::battle;
  Challenge challenge;
  challenge.type = challengeType;
  challenge.timeLimits = battles.timeLimit(battleID);
  challenge.killingNumber = battles.killingNumber(battleID);
  challenge.maxDistance = tables::misc->maxChallengeDistance;
  if (challengeType == ChallengeType::SecondTeam ||
      challengeType == ChallengeType::BackwardSecondTeam) {
    challenge.joinCounts = battles.timingOfReinforcement(battleID);
    challenge.groupBuffs = battles.specialMonsterBuff(battleID);
    challenge.groupBuffs.resize(battles.specialMonsterWave(battleID).size());
  }
  return challenge;
}

}  // namespace vyn
