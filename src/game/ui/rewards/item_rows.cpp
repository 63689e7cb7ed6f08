#include "game/ui/rewards/item_rows.h"

#include "base/look_up.h"
#include "base/tables/gift.h"
#include "base/tables/media.h"
#include "base/text/localizer.h"
#include "engine/scene/label.h"
#include "game/ui/rewards/item_tips.h"

namespace vyn {

std::vector<Reward> getFormatItemsByIdNums(const std::vector<int>& ids,
                                           const std::vector<int>& counts) {
  std::vector<Reward> items = rewardsOf(ids, counts);
  std::erase_if(items, [](const Reward& item) { return item.id <= 0 || item.count <= 0; });
  return items;
}

std::vector<Reward> getFormatItemsByGiftId(int gift) {
  const GiftTable& gifts = *tables::gift;
  std::vector<Reward> items = getFormatItemsByIdNums(gifts.items(gift), gifts.itemNum(gift));
  for (const auto& [name, count] : {std::pair("crystal", gifts.crystal(gift)),
                                    {"mana", gifts.mana(gift)},
                                    {"guild_coin", gifts.badge(gift)},
                                    {"spirit_stone", gifts.spiritStone(gift)}}) {
    if (count > 0) items.push_back(moneyReward(name, count));
  }
  return items;
}

Reward moneyReward(const std::string& backendName, int64_t count) {
  return {tables::asset->getIdByBackendName(backendName).value_or(0), count};
}

Reward treasureReward(int id, int64_t count) {
  using Money = TreasureMoney;
  static const std::map<int, std::string> pictures{
      {Money::CRYSTALS, "images/icon/eco/yuanbao.png"},
      {Money::GOLD, "images/icon/eco/jinbi.png"},
      {Money::SEARCH_POINTS, "windows/treasure/sp_icon.png"},
      {Money::STONES, "images/icon/eco/stone.png"},
      {Money::DRINK, "windows/treasure/drink_mini.png"},
      {Money::MAGIC_DUST, "images/icon/eco/magic_dust_small.png"},
      {Money::MAGIC_LIQUID, "images/icon/eco/magic_liquid_small.png"},
      {Money::ERUDITION_STARS, "images/icon/eco/erudition_star.png"},
      {Money::MODEL_STARS, "images/icon/eco/model_star.png"},
      {Money::GREEN_STARS, "images/icon/eco/green_star.png"}};
  return {id, count, lookUp(pictures, id)};
}

static Ref<Node> itemWithText(const Reward& item, const std::string& text, const ItemLook& look) {
  Ref<Node> node = make<Node>();
  Node& icon = node->add(make<Node>());
  icon.setContentSize({look.size, look.size});
  item.showPlainIcon(icon);
  if (!look.noTips) addRewardTips(icon, item);
  float width = 2 * look.size;
  if (!text.empty()) {
    Label& label = node->add(make<Label>(text, look.fontSize));
    label.setTextColor(look.color);
    label.setAnchor(0, 0.5f);
    label.setPosition(look.size * 1.25f, look.size / 2);
    width += label.contentSize().width;
  }
  node->setContentSize({width, look.size});
  return node;
}

Ref<Node> getItemWithNumBorder(const Reward& item, const ItemLook& look) {
  return itemWithText(item, item.count > 0 ? countText(item.count) : "", look);
}

Ref<Node> setItemWithTextNode(int id, const std::string& text, const ItemLook& look) {
  const Reward item = treasureReward(id, 0);
  if (id < 0 && item.picture.empty()) return make<Node>();
  return itemWithText(item, text, look);
}

Ref<Node> getItemsWithNum(const std::vector<Reward>& items, float gap, const ItemLook& look) {
  Ref<Node> row = make<Node>();
  float x = 0, end = 0;
  for (const Reward& item : items) {
    Node& node = row->add(getItemWithNumBorder(item, look));
    node.setPosition(x, 0);
    end = x;
    const float width = node.contentSize().width;
    x += width > gap ? width + gap : gap;
  }
  row->setContentSize({end, look.size});
  return row;
}

}  // namespace vyn
