#include "game/ui/rewards/item_tips.h"

#include "base/tables/item.h"
#include "base/widgets/tips.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/reward.h"

namespace vyn {

void addRewardTips(Node& icon, const Reward& reward, Value more) {
  // Spirit equipment has tips of its own, and the money of treasure hunts other numbers.
  const bool isOtherMoney = reward.id < 0 && !reward.picture.empty();
  if (reward.id == 0 || reward.spirit || isOtherMoney || reward.name().empty()) return;
  addTips(icon, more.set("id", reward.id));
}

static Node& addIcon(Node& container, int itemId, const ItemIcon& options) {
  Node& square = container.add(make<Node>());
  const float side = container.contentSize().height;
  square.setContentSize({side, side});
  setItemBorder(square, itemId, options);
  return square;
}

void setItemAndAddTips(Node& container, int itemId, int64_t count) {
  addTips(addIcon(container, itemId, {.num = count}), {{"id", itemId}});
}

void setItemWithoutBg(Node& container, int itemId, int64_t count) {
  addIcon(container, itemId, {.num = count, .hideBg = true});
}

Value itemHeroList(int itemId) {
  Value heroes = Value::list();
  for (const Ref<Hero>& hero : selfPlayer().getHeros()) {
    if (!hero->getItemHeroHasNotEquip(itemId)) continue;
    heroes.add(
        {{"plusType", tables::item->level(itemId) > hero->getLevel() ? 0 : 1}, {"hero", hero}});
  }
  return heroes;
}

}  // namespace vyn
