#include "game/heroes/detail/portrait/live_card.h"

#include "base/tables/misc.h"
#include "base/windows/tied.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/skins/skin_tables.h"
#include "game/ui/window.h"

namespace vyn {

bool hasLiveSwitch(int modelID) { return tables::model->dynamicType(modelID) == 2; }

void toggleLiveCard(HeroMainWindow& screen, int modelID, std::function<void()> changed) {
  const Ref<Hero> hero = screen.hero();
  auto tell = [hero, changed = tied(screen, changed)] {
    ifShown(hero, [&](HeroMainWindow&) { changed(); });
  };
  if (hero->isUnlockDynamicCard(modelID)) {
    return hero->changeDynamicCardState(modelID, {screen, tell});
  }
  const SkinDynamicTable& table = *tables::skinDynamic;
  if (!table.cost(modelID) || !table.num(modelID)) return;
  const int crystals = *table.cost(modelID), count = *table.num(modelID);
  const std::string question = crystals == 0 ? tr("DYNAMIC_SENTENCE1", count)
                               : count == 0  ? tr("DYNAMIC_SENTENCE2", crystals)
                                             : tr("DYNAMIC_SENTENCE", crystals, count);
  const int item = tables::misc->getValue("dymisic_item").toInt();
  const auto hasAll = [=] {
    const bool lacksItems = itemCount(item) < count;
    if (!lacksItems && selfPlayer().crystal >= crystals) return true;
    toast(tr(lacksItems ? "DYNAMIC_ITEM_TIP" : "STICK_BLESS_NO_CRYSTAL"));
    return false;
  };
  offer(screen,
        {.cost = {{CRYSTAL_ICON, crystals}, {item, count}}, .words = question, .check = hasAll},
        [=] {
          hero->unlockDynamicCard(modelID, {selfPlayer(), tell});
        });
}

}  // namespace vyn
