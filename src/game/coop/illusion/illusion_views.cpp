#include "game/coop/illusion/illusion_views.h"

#include "base/figures/hero_animation.h"
#include "game/battle/results/fight_figures.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

void showIllusionBoss(LayoutHost& host, int boss) {
  constexpr float gap = 10;
  const IllusionCampaignTable& table = *tables::illusionCampaign;
  host.setTexts({{"boss_name", table.heroName(boss)}, {"boss_text", table.campaignDes(boss)}});
  Node &ground = *host.node("figure"), &skills = *host.node("skills");
  ground.removeAllChildren();
  skills.removeAllChildren();
  if (!table.has(boss)) return;
  ground.add(make<HeroAnimation>(0, table.modelId(boss), 0.8f)).idle();

  const float side = skills.contentSize().height;
  for (int skill : table.skillId(boss)) {
    if (skill == 0) continue;
    const float x = static_cast<float>(skills.children().size()) * (side + gap);
    Node& icon = skills.add(make<Node>());
    icon.setContentSize({side, side});
    icon.setPosition(x, 0);
    setSkillBorder(icon, skill, {}, true);
    addTips(icon, "skill_tips", {{"has_jiantou", false}, {"id", skill}});
  }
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
