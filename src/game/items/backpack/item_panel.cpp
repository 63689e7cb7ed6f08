#include "game/items/backpack/item_panel.h"

#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/campus/dormitory/house.h"
#include "game/items/common/item_texts.h"
#include "game/items/inscription/inscription.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

std::string stoneText(int hero) {
  const std::string& name = tables::hero->name(hero);
  if (isSuperHero(hero)) return tr("BACKPACK_SUPER_STONE_DESC", name);
  return tr("BACKPACK_STONE_DESC", TotalStarSuipian[tables::hero->initialStar(hero)], name, name);
}

std::string describingText(int item) {
  const ItemTable& items = *tables::item;
  if (items.type(item) == ItemType::STONE) return stoneText(items.heroID(item));
  if (!isFragmentItem(item)) return items.desc1(item);
  return tr("FRAGMENT_DESC1", items.itemNum(item), items.name(items.composeItem(item))) + "\n" +
         tr("FRAGMENT_DESC2", itemCount(item), items.itemNum(item));
}

// Attributes or a text in a box that is as high as they need, and the second text below it.
void describeItem(LayoutHost& host, int item) {
  constexpr float lineStep = 28, minBox = 110;
  const int type = tables::item->type(item);
  std::vector<AttrRow> rows;
  if (type == ItemType::INSCRIPTION) rows = inscriptionRows(item);
  if (type == ItemType::EQUIPMENT || type == ItemType::PET_EQUIP) {
    rows = attrRows(tables::item->attrs(item));
  }
  Node& area = *host.node("panel_attr");
  area.removeAllChildren();
  Label& text = *host.label("desc1_txt");
  text.setText(rows.empty() ? describingText(item) : "");
  float height = std::max(minBox, text.contentSize().height + 20);
  if (!rows.empty()) {
    height = lineStep;
    for (const AttrRow& row : rows) {
      area.add(makeAttrLine(row, area.contentSize().width)).setPosition(0, -height);
      height += lineStep;
    }
  }
  Node& box = *host.node("desc_bg");
  box.setContentSize({box.contentSize().width, height});
  Label& second = *host.label("desc2_txt");
  second.setText(tables::item->desc2(item));
  second.setPosition(second.position().x, box.bounds().y - 10);
}

}  // namespace

void showBackpackItem(LayoutHost& cell, const Backpack::Entry& entry) {
  showItemIcon(*cell.node("img_icon"), entry.itemID, entry.itemNum);
}

void showItemPanel(LayoutHost& host, int itemID, float slide) {
  Node& panel = *host.node("item_detail");
  const int64_t held = itemCount(itemID);
  if (!panel.visible() && held > 0) {
    panel.stopActions();
    panel.setPosition(slide, 0);
    panel.run(ease(Ease::QuadOut, moveTo(0.3, {0, 0})));
  }
  panel.setVisible(held > 0);
  if (itemID == 0) return;
  host.setTexts({{"name_txt", tables::item->name(itemID)}});
  showHeldCount(host, "num_txt", "jian_txt", held);
  showItemIcon(*panel.find("img_icon"), itemID);
  describeItem(host, itemID);
}

ItemPrice ItemPrice::of(int itemID) {
  const ItemTable& items = *tables::item;
  if (items.type(itemID) == ItemType::INSCRIPTION) {
    const int row = items.inscriptId(itemID);
    return {ResolveInscription, tables::inscription->resolveNum(row),
            Inscription::materialPicture(tables::inscription->resolveMaterial(row))};
  }
  if (const int material = materialForKey(itemID)) {
    const int item = tables::misc->expandCostItem;
    return {ResolveRoomKey, material, items.icon(item), item};
  }
  return {Sell, items.mana(itemID) ? items.mana(itemID) : items.crystal(itemID),
          items.crystal(itemID) ? "images/zuanshi.png" : "images/jinbi.png"};
}

void ItemPrice::showMoney(Node& container) const {
  container.removeAllChildren();
  if (!picture.empty()) displaySpriteOnContainer(make<Sprite>(picture), container);
}

}  // namespace vyn
