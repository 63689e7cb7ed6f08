#include "game/ui/rewards/item_rows.h"

#include "base/tables/gift.h"
#include "base/tables/media.h"
#include "base/widgets/tips.h"
#include "engine/scene/label.h"
#include "game/state/player/self_player.h"

namespace vyn {

std::vector<Reward> getFormatItemsByIdNums(const std::vector<int>& ids,
                                           const std::vector<int>& counts) {
  std::vector<Reward> items;
  for (size_t i = 0; i < std::min(ids.size(), counts.size()); ++i) {
    if (ids[i] > 0 && counts[i] > 0) items.push_back({ids[i], counts[i]});
  }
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
  const int asset = tables::asset->getIdByBackendName(backendName).value_or(0);
  return {.count = count, .picture = tables::asset->transparentIcon(asset)};
}

Ref<Node> getItemWithNumBorder(const Reward& item, const ItemLook& look) {
  return setItemWithTextNode(item, item.count > 0 ? "x" + std::to_string(item.count) : "", look);
}

Ref<Node> setItemWithTextNode(const Reward& item, const std::string& text, const ItemLook& look) {
  Ref<Node> node = make<Node>();
  Node& icon = node->add(make<Node>());
  icon.setContentSize({look.size, look.size});
  item.showIcon(icon, false);
  if (!look.noTips && item.id > 0) {
    const int64_t owned = selfPlayer().getBackpack().getItemNumByID(item.id);
    addTips(icon, "new_item_tips", {{"id", item.id}, {"hasNum", owned}});
  }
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
