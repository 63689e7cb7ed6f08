#include "game/arenas/arena/opponent.h"

#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/mid.h"

namespace vyn {

bool mayChallenge(int tickets, bool isCoolingDown) {
  if (tickets > 0 && !isCoolingDown) return true;
  toast(tickets <= 0 ? tr("TRIAL_LEFT_TIMES", 0) : tr("TIME_TOO_EARLY"));
  return false;
}

void prepareChallenge(BaseWindow& asker, const Value& request, const OpponentTeam& enemy,
                      Value params) {
  params.set("showEnemy", true)
      .set("type", SelectTeamType::ARENA)
      .set("campaignType", CampaignType::ARENA)
      .set("enemyHeroes", enemy.heroes)
      .set("oldBestRank", model<Arena>().getBestRank());
  if (enemy.pet) params.set("enemyPets", enemy.pet);
  params.edit("fighterInfo").set("my_id", selfPlayer().playerID);
  Ask(asker, mid::ARENA_PRE_FIGHT, request).onOk([&asker, params](const Value&) {
    asker.openWindow("arena_select_team", params);
  });
}

}  // namespace vyn
