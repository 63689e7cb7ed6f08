#include "base/tables/hero.h"
#include "game/state/progress/campaign_tables.h"
#include "names/mid.h"
#include "server/answers/modes/stages.h"

namespace server {
using vyn::mid;

// The story of a stage's first fight lets the player take one of its heroes along. It is told
// before the result is sent.
ANSWER(mid::GET_STORY_DROP_PARTNER) {
  const int stage = request["campaign_id"].toInt(), hero = request["story_drop_partner"].toInt();
  const Value fight = player["fights"][request["campaign_type"].text()];
  const bool isFought = fight["stage"].toInt() == stage && !fight["ended"];
  const bool isOffered = isInTable(vyn::tables::campaign->storyDropPartner(stage), hero);
  const std::string key = std::to_string(stage);
  if (!isFought || !isOffered || starOf(player, stage) > 0 || player["story_heroes"].has(key)) {
    throw Refusal{notPossible};
  }
  player.edit("story_heroes").set(key, hero);
  Value awards = Value::list();
  awards.add(grantHero(player, hero));
  return {{"story_drop_awards", awards}};
}

// A guest who has helped with a stage leaves some pieces of itself, once.
static void thankGuest(const BegunFight& fight, const Value& request, Value& player, Value& reply) {
  constexpr int pieces = 5;
  const int stage = static_cast<int>(fight.stage), guest = request["assist_partner"].toInt();
  const std::string key = std::to_string(stage);
  if (!isInTable(vyn::tables::campaign->assistPartner(stage), guest)) return;
  if (player["story_guests"].has(key)) return;
  player.edit("story_guests").set(key, guest);
  reply.set("assist_awards", grant(player, {{vyn::tables::hero->stoneID(guest), pieces}}));
}
static const Registered<AfterStageWin> guestsPieces{{thankGuest}};

}  // namespace server
