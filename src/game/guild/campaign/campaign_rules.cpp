#include "game/guild/campaign/campaign_rules.h"

#include "base/tables/misc.h"

namespace vyn {

int64_t holdSecondsLeft(const Value& hold, int64_t now) {
  const int stage = hold["stage"].toInt();
  if (holdSeconds(stage) == 0) return 0;
  const Value& since =
      hold[stage == GuildFightStage::Preparing ? "last_fight_time" : "start_fight_time"];
  constexpr int64_t latest = int64_t{1} << 53;
  return holdSeconds(stage) - (now - std::clamp<int64_t>(since.integer(), 0, latest));
}

bool isGuildRestTime(int secondOfDay) {
  const std::vector<double>& limits = tables::misc->guildCampaignTimeLimits;
  return limits.size() >= 2 && limits[0] <= secondOfDay && secondOfDay <= limits[1];
}

int bonusOfDamageRank(int rank) {
  for (int bracket = 1; int limit : tables::misc->teamDungeonRank) {
    if (rank <= limit) return nth(tables::misc->teamDungeonRankReward, bracket);
    ++bracket;
  }
  return 0;
}

}  // namespace vyn
