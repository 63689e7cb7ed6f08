#include "game/heroes/detail/gear/one_key_equip_tip_window.h"

#include "game/ui/window.h"

namespace vyn {

WINDOW(OneKeyEquipTipWindow)

void OneKeyEquipTipWindow::willOpen(const Value& params) {
  CostTipWindow::willOpen(params);
  setTexts({{"title", tr("HERO_MAIN_TEXT_9")},
            {"txt_sure", tr("ONE_KEY_EQUIP_QUESTION", params["heroName"])}});
}

}  // namespace vyn
