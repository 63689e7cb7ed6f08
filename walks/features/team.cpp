#include "game/battle/team/team_sources.h"
#include "game/state/player/self_player.h"
#include "names/CampaignType.h"
#include "walks/walk.h"

namespace vyn {
namespace {

// "select_with_all WINDOW [HIDE_COUNTS]" opens a team selection with all that modes may add: an
// enemy, heroes to rent and a ban. The enemy and the lent heroes are copies of the player's.
void selectWithAllStep(Playthrough&, Words words) {
  Value records, enemies;
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    if (records.size() == 7) break;
    if (enemies.size() < 5) enemies.add(Hero::from(hero->toParams()));
    Value record = hero->toParams();
    record.set("player_name", "Marigold").set("player_id", 77).set("rent_need_mana", 12'000);
    records.add(record.set("can_rent", records.size() != 2));
  }
  openWindow(words[0], {{"campaignType", CampaignType::MARCH},
                        {"showEnemy", true},
                        {"hide_counts", words.size() > 1 ? std::stoi(words[1]) : 0},
                        {"enemyHeroes", enemies},
                        {"enemyPets", selfPlayer().getPets().at(0)},
                        {"isMercenary", true},
                        {"allTeamHeros", rentableHeros(records)},
                        {"bannedHeros", Value::list({10001009})},
                        {"selected", Value::list({8, 10})}});
}
const Registered<WalkStep> selectWithAll{{"select_with_all", selectWithAllStep, 1}};

}  // namespace
}  // namespace vyn
