#include "game/arenas/arena/challenge.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/arenas/arena/arena_mode.h"
#include "game/ui/window.h"
#include "names/ArenaModeType.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/mid.h"

namespace vyn {

bool challengeTimeDeal() {
  const int second = serverTime().getSecondsOfDay();
  if (second <= tables::misc->arenaTime1 || second >= tables::misc->arenaTime2) return true;
  toast(tr("ARENA_BATTLE_LIMIT"));
  return false;
}

bool mayChallenge(int tickets, bool isCoolingDown) {
  if (tickets > 0 && !isCoolingDown) return true;
  toast(tickets <= 0 ? tr("TRIAL_LEFT_TIMES", 0) : tr("TIME_TOO_EARLY"));
  return false;
}

void prepareChallenge(BaseWindow& asker, int modeType, const Value& request, OpponentTeam enemy,
                      Value params) {
  const Arena& arena = model<Arena>();
  if (modeType == ArenaModeType::PHANTOM && !enemy.heroes.empty()) {
    enemy.heroes.assign(MAX_TEAM_MEMBER_NUM, Ref<Hero>(enemy.heroes.back()));
  }
  if (modeType) addModeRules(params, modeType, arena.subMode);
  params.set("showEnemy", true)
      .set("type", modeType ? SelectTeamType::ARENA_MODE : SelectTeamType::ARENA)
      .set("campaignType", modeType ? CampaignType::ARENA_MODE : CampaignType::ARENA)
      .set("enemyHeroes", enemy.heroes)
      .set("oldBestRank", arena.getBestRank());
  if (enemy.pet) params.set("enemyPets", enemy.pet);
  params.edit("fighterInfo").set("my_id", selfPlayer().playerID);
  Ask(asker, modeType ? mid::ARENA_MODE_FIGHT_PRE : mid::ARENA_PRE_FIGHT, request)
      .onOk([&asker, params](const Value&) {
        asker.openWindow(selectionWindow(params["type"].toInt()), params);
      });
}

std::string_view selectionWindow(int type) {
  const std::vector<int> newer = tables::misc->getValue("arena_newer_selections").integers();
  return isInTable(newer, type) ? "arena_select_team_new" : "arena_select_team";
}

}  // namespace vyn
