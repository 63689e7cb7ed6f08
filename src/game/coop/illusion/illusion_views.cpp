#include "game/coop/illusion/illusion_views.h"

#include "base/figures/hero_animation.h"
#include "game/battle/results/fight_stats.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

void showIllusionBoss(LayoutHost& host, int boss) {
  const IllusionCampaignTable& table = *tables::illusionCampaign;
  host.setTexts({{"boss_name", table.heroName(boss)}, {"boss_text", table.campaignDes(boss)}});
  Node& ground = *host.node("figure");
  ground.removeAllChildren();
  showSkills(*host.node("skills"), table.has(boss) ? table.skillId(boss) : std::vector<int>());
  if (!table.has(boss)) return;
  ground.add(make<HeroAnimation>(0, table.modelId(boss), 0.8f)).idle();
}

Value illusionFightRequest(const Fight& fight) {
  const BossDamage damage = bossDamage(fight);
  Value request{{"star", damage.isKilled ? 1 : 0},
                {"total_damage", damage.total()},
                {"formation", fight.params["fightParams"]["formation"]}};
  addRentHero(request, fight);
  addRentPet(request, fight);
  return request;
}

void IllusionEndWindow::willOpen(const Value& params) {
  setTexts({{"damage_num", params["damage"].integer()}});
  onTap("data_btn", [this, params] {
    openWindow(
        "battle_result_data",
        {{"herosA", params["fighterA"]}, {"herosB", params["fighterB"]}, {"petA", params["petA"]}});
  });
  onTap("continue_btn",
        [this] {
          events().send({event::BATTLE_END_BACK_TO_MAIN, {}});
        },
        {.sound = "ui_close_window"});
}

}  // namespace vyn
