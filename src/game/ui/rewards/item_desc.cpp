#include "game/ui/rewards/item_desc.h"

#include "base/names/constants.h"
#include "base/tables/attr.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "names/ItemType.h"

namespace vyn {
namespace {

std::string attributesOf(int itemID) {
  std::vector<std::string> lines;
  for (const auto& [attribute, value] : tables::item->attrs(itemID)) {
    lines.push_back(tables::attr->name(attribute) + "+" + engine::numberText(value));
  }
  return joinText(lines, "\n");
}

std::string callsHero(int heroID) {
  const std::string& name = tables::hero->name(heroID);
  if (isSuperHero(heroID)) return tr("BACKPACK_SUPER_STONE_DESC", name);
  const int pieces = TotalStarSuipian[tables::hero->initialStar(heroID)];
  return tr("BACKPACK_STONE_DESC", pieces, name, name);
}

}  // namespace

std::string getItemDesc(int itemID) {
  if (itemID < 0) return tables::ecoType->getGainDes(tables::asset->backendName(itemID));
  const ItemTable& items = *tables::item;
  for (const std::string& text : {items.desc1(itemID), items.desc2(itemID)}) {
    if (!text.empty()) return text;
  }
  return getItemUse(itemID);
}

std::string getItemUse(int itemID) {
  const ItemTable& items = *tables::item;
  switch (items.type(itemID)) {
    case ItemType::EQUIPMENT:
    case ItemType::PET_EQUIP:
      return attributesOf(itemID);
    case ItemType::STONE:
      return callsHero(items.heroID(itemID));
    case ItemType::EQUIPMENT_FRAGMENT:
    case ItemType::REEL_FRAGMENT:
    case ItemType::BOOK_FRAGMENT:
      return tr("FRAGMENT_DESC1", items.itemNum(itemID), items.name(items.composeItem(itemID)));
    case ItemType::BOOK:
      return tr("EFFECT_HERO") + tr("COLON");
    default:
      return "";
  }
}

}  // namespace vyn
