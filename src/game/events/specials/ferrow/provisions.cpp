#include "game/events/specials/ferrow/provisions.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/hero.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

int64_t roomInBag() {
  int64_t all = 0;
  for (int item : tables::ferrowShop->ids()) all += itemCount(item);
  return std::max<int64_t>(tables::misc->ferrowForestBagMaxNum - all, 0);
}

std::vector<Goods> provisions() {
  const Value& party = model<FerrowFestival>().getMemberInfos();
  std::vector<Goods> goods;
  for (int item : tables::ferrowShop->ids()) {
    goods.push_back(
        {.id = item, .reward = {item, 1}, .price = ferrow::priceOfProvision(party, item)});
  }
  return goods;
}

std::vector<BoardCell> inBag() {
  std::vector<BoardCell> cells;
  for (int item : tables::ferrowShop->ids()) {
    if (itemCount(item) > 0) cells.push_back({.id = item, .reward = {item, itemCount(item)}});
  }
  return cells;
}

// Why the item would be wasted on this member; empty if it helps.
std::string whyWasted(int item, const Value& member) {
  const auto isHurt = [](const Value& one) {
    return ferrow::isFighter(one) && one["health"].toInt() == ferrow::Hurt;
  };
  std::string reason;
  for (int type : tables::ferrowShop->types(item)) {
    if (type == FerrowShopTable::HealAll) {  // the member only pours it for all
      const bool isWanted = std::ranges::any_of(model<FerrowFestival>().getMemberInfos(), isHurt);
      if (isWanted && ferrow::isAlive(member)) return {};
      reason = tr(isWanted ? "FERROW_FALLEN" : "FERROW_NOBODY_HURT");
    } else if (ferrow::isAlive(member) == (type == FerrowShopTable::Rise)) {
      reason = tr(type == FerrowShopTable::Rise ? "FERROW_STANDING" : "FERROW_FALLEN");
    } else if (type == FerrowShopTable::Heal && !isHurt(member)) {
      reason = tr("FERROW_NOT_HURT");
    } else if (type == FerrowShopTable::Wake && member["mp"].number() >= ENERGY_DECIMAL_BASE) {
      reason = tr("FERROW_WIDE_AWAKE");
    } else {
      return {};
    }
  }
  return reason;
}

void use(BaseWindow& asker, int item) {
  FerrowFestival& road = model<FerrowFestival>();
  const auto cells = [&road, item] {
    std::vector<BoardCell> cells;
    for (const Ref<Hero>& hero : road.getMemberHeros()) {
      const Value& member = hero->notes["member"];
      const double life = member["hp"].number() / std::max(member["max_hp"].number(), 1.0);
      cells.push_back({.id = member["init_id"].toInt(),
                       .reward = {hero->getTableID(), 1},
                       .name = hero->getName(),
                       .note = tr("FERROW_LIFE", static_cast<int>(100 * life)),
                       .lock = whyWasted(item, member)});
    }
    return cells;
  };
  const bool isForAll = isInTable(tables::ferrowShop->types(item), FerrowShopTable::HealAll);
  openBoard(asker,
            {.title = isForAll ? "FERROW_WHO_POURS" : "FERROW_FOR_WHOM",
             .note = [item] { return tables::item->desc1(item); }},
            {.cells = cells,
             .choose = [&road, item](const std::vector<int>& members,
                                     Done done) { road.useItem(item, members.front(), done); },
             .closesAfter = true});
}

}  // namespace

void openStall(BaseWindow& asker) {
  FerrowFestival& road = model<FerrowFestival>();
  openShop(asker, {.title = "FERROW_TEA_CART", .follows = &road},
           {.goods = provisions,
            .money = "ferrow_shell",
            .balance = [&road] { return road.details()["base_info"]["shells"]; },
            .buy = [&road](const Goods& goods, int count,
                           Done done) { road.buyShopItems(goods.id, count, done); },
            .steps = {ExchangeShop::Affordable, ExchangeShop::Count},
            .tooExpensive = "FERROW_FEW_SHELLS",
            .adjustCount =
                [](CountDialog& dialog, const Goods&) {
                  dialog.max = [max = dialog.max.get] { return std::min(max(), roomInBag()); };
                  dialog.refusal = [](int) { return roomInBag() > 0 ? "" : tr("FERROW_BAG_FULL"); };
                }});
}

void openBag(BaseWindow& asker) {
  if (inBag().empty()) return toast(tr("FERROW_BAG_EMPTY"));
  openBoard(asker, {.title = "FERROW_BAG", .follows = &model<FerrowFestival>()},
            {.cells = inBag,
             .tap = [&asker](const BoardCell& cell, const Done&) { use(asker, cell.id); }});
}

}  // namespace vyn
