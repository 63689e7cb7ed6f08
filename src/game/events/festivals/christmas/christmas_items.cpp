#include "base/tables/item.h"
#include "game/activities/centre/activity_list.h"
#include "game/events/festivals/christmas/christmas_gift_table.h"
#include "game/items/backpack/item_action.h"
#include "game/items/common/item_texts.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// One piece of the Christmas set can be handed in from the bag, for a smaller gift.
namespace vyn {
namespace {

bool isChristmasAward(int item) { return item >= 50001025 && item <= 50001028; }

void handInAlone(BackpackWindow& bag, int item) {
  auto book = [item](const Value& reply) {
    Backpack& items = selfPlayer().getBackpack();
    items.removeItem(item, 1);
    for (const Value& award : reply["awards"]) {
      if (award["table_id"].toInt() <= 0 || award["item_num"].integer() <= 0) continue;
      items.addItemsByID(award["table_id"].toInt(), award["item_num"].integer());
    }
  };
  auto show = [&bag](const Value& reply) {
    bag.updateItems();
    if (!reply["awards"].empty()) bag.openWindow("alert_award", {{"awards", reply["awards"]}});
  };
  for (int row = 1; row <= tables::christmasGift->totalGiftCount(); ++row) {
    if (tables::christmasGift->items(row) != std::vector{item}) continue;
    return activityList().getActivityReward(Activities::Christmas, row,
                                            booking(book, bag.ifOk(show)));
  }
}

void getChristmasAward(BackpackWindow& bag, int item) {
  const auto& name = tables::item->name;
  askBeforeUse(bag,
               tr("EXCHANGE_CHRISTMAS_ITEM", name(item), name(50001026), name(50001028),
                  name(50001025), name(50001027)),
               [&bag, item] { handInAlone(bag, item); });
}

const Registered<ItemAction> christmasItems{
    {ItemAction::ChristmasAward, isChristmasAward, getChristmasAward, "BACKPACK_TEXT_3"}};

}  // namespace
}  // namespace vyn
