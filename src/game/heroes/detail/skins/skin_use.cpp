#include "game/heroes/detail/skins/skin_use.h"

#include "game/state/hero/skins/skin_skill_red_mark.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {

void useSkin(const Ref<Hero>& hero, int item, Done done) {
  Ask(selfPlayer(), mid::SKIN_ON, {{"partner_id", hero->getHeroID()}, {"item_id", item}})
      .spend([item](const Value& reply) -> Value {
        return {{"item_id", item}, {"item_num", reply["remove_item"].toInt() == 1 ? 1 : 0}};
      })
      .onOk([=](const Value& reply) {
        hero->setSkinInfo(reply["current_skin_id"].toInt(hero->getSkinId()), reply["skin_ids"]);
        if (reply["remove_item"].toInt() != 1) return;
        if (tables::skinSkill->getSkillID(item) <= 0) return;
        db::record<SkinSkillRedMark>().updateSkinSkillRedMark(selfPlayer().playerID,
                                                              hero->getHeroID(), 1);
      })
      .then(std::move(done));
}

}  // namespace vyn
