#include "game/items/element/element_frame.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/windows/add_layout.h"
#include "game/items/common/item_texts.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ElementEquipType.h"

namespace vyn {
namespace {

void addActiveEffect(Node& mark, int element) {
  const Ref<SpineEffect> effect =
      createEffect(format("skeletons/ui_effect/element_equip/element_%dxiao", element));
  if (!effect) return;
  effect->setName("active_effect");
  effect->setPosition(middleOf(mark));
  mark.addChild(effect);
  effect->play({}, true);
}

void showPiece(LayoutHost& host, const ElementFrame& frame) {
  const ElementEquipTable& table = *tables::elementEquip;
  const bool isWorn = frame.source == ElementItemSource::Equipping;
  const bool isInBag = frame.source == ElementItemSource::InBackpack;
  showItemIcon(*host.node("icon"), frame.item, isInBag ? itemCount(frame.item) : 0);
  host.setTexts({{"txt_lv", frame.level}});
  host.setShown({{"bg_element_lv", frame.level != 0},
                 {"element_type1", frame.hasTag && frame.source == ElementItemSource::Binding},
                 {"element_type2", frame.hasTag && isWorn}});
  const bool isActive = isWorn && frame.wearer &&
                        (frame.wearer->getElementEquipActiveRate(frame.item) > 1 ||
                         table.equipType(frame.item) == ElementEquipType::SP_CORE);
  const Ref<Node> mark = host.find("element_icon");
  if (isActive && mark) addActiveEffect(*mark, table.element(frame.item));
}

}  // namespace

void setElementEquipBorder(Node& container, const ElementFrame& frame) {
  container.removeAllChildren();
  BaseNode& host = addLayout(container, "windows/hero/element_equip");
  host.setAnchor(0.5f, 0.5f);
  host.setPosition(middleOf(container));
  host.setScale(container.contentSize().width / host.contentSize().width);
  if (frame.item != 0) {
    showPiece(host, frame);
  } else {
    host.setShown({{"bg1", frame.slot == ElementCoreIndex},
                   {"bg2", frame.slot != ElementCoreIndex},
                   {"gray_label", frame.hasCandidate},
                   {"green_plus", frame.hasCandidate},
                   {"yellow_plus", !frame.hasCandidate}});
  }
  if (frame.tapped) host.onTap(host, frame.tapped, {.swallow = false, .limit = {unlimited, 20}});
}

}  // namespace vyn
