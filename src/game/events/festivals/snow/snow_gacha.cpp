#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/draws/draw_result.h"
#include "game/activities/draws/event_draw.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/events/festivals/snow/snowman.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"

// The globe machine: "snow_gacha".
namespace vyn {
namespace {

SnowActivity& snow() { return model<SnowActivity>(); }

// For players with too few coins.
void buyCoins() {
  const SnowGachaBuyTable& gears = *tables::snowGachaBuy;
  std::vector<BoardCell> cells;
  for (int gear : gears.ids()) {
    cells.push_back({.id = gear,
                     .reward = {snowman::coin(), gears.coin(gear)},
                     .note = tr("SNOW_GEAR_PRICE", gears.cost(gear))});
  }
  const auto buy = [&gears](const BoardCell& cell, Done done) {
    const int price = gears.cost(cell.id);
    offer(snow(),
          {.cost = {{CRYSTAL_ICON, price}},
           .brings = {cell.reward},
           .words = tr("SNOW_GEAR_ASK", price, gears.coin(cell.id))},
          [id = cell.id, done] { snow().gachaBuy(id, done); });
  };
  openBoard(snow(), {.title = "SNOW_GEARS", .note = [] { return tr("SNOW_NO_COIN"); }},
            {.cells = [cells] { return cells; }, .tap = buy});
}

void turn(int max) {
  const auto times = static_cast<int>(std::min<int64_t>(itemCount(snowman::coin()), max));
  if (times < 1) return buyCoins();
  snow().gacha(times, {snow(), [max, times](int, const Value& reply) {
                         DrawResult result{.items = reply["awards"]};
                         result.price = {snowman::coin(), times};
                         if (itemCount(snowman::coin()) >= times) {
                           result.again = [max] { turn(max); };
                         }
                         openDrawResult(snow(), result);
                       }});
}

// Some globes of the player's choice for a rare one.
void recycle() {
  const auto globes = [] {
    std::vector<BoardCell> cells;
    const SnowGachaCollectionTable& table = *tables::snowGachaCollection;
    for (int row : table.ids()) {
      const int globe = table.itemID(row);
      if (!snowman::isGlobe(globe) || itemCount(globe) < 1) continue;
      cells.push_back({.id = globe,
                       .reward = {globe, itemCount(globe)},
                       .max = static_cast<int>(itemCount(globe))});
    }
    return cells;
  };
  const int number = tables::misc->snowGachaExtraNum;
  openBoard(snow(),
            {.title = "SNOW_RECYCLE",
             .note = [number] { return tr("SNOW_RECYCLE_TIP", number); },
             .follows = &snow()},
            {.cells = globes,
             .min = number,
             .max = number,
             .choose = [](const std::vector<int>& ids,
                          Done done) { snow().gachaExtra(ids, std::move(done)); },
             .caption = "SNOW_RECYCLE"});
}

void openMachine(const Value&, const Value&) {
  const auto prizes = [] {
    const SnowGachaCollectionTable& table = *tables::snowGachaCollection;
    const PrizePool pool = snowman::globes();
    const std::vector<double> chances = pool.chances(snow().details()["gacha"]);
    std::vector<BoardCell> cells;
    for (size_t i = 0; i < chances.size(); ++i) {
      const int row = pool.prizes[i].id;
      cells.push_back({.id = row,
                       .reward = {table.itemID(row), table.itemNum(row)},
                       .note = chanceText(chances[i]),
                       .stars = table.rarity(row)});
    }
    return cells;
  };
  const auto coins = [] {
    return tr("DRAW_TICKETS", tables::item->name(snowman::coin()), itemCount(snowman::coin()));
  };
  const auto price = [](int max) { return [max] { return priceOfDraws(snowman::coin(), max); }; };
  openBoard(snow(),
            {.title = "SNOW_GO_GACHA",
             .note = coins,
             .buttons = {{.caption = "DRAW_ONE", .action = [] { turn(1); }, .price = price(1)},
                         {.caption = "DRAW_TEN",
                          .action = [] { turn(10); },
                          .style = "gold",
                          .price = price(10)},
                         {.caption = "SNOW_RECYCLE", .action = recycle, .style = "blue"}},
             .follows = &snow(),
             .window = "snow_gacha"},
            {.cells = prizes, .columns = 4});
}
const Registered<Feature> machine{{.name = "snow_gacha",
                                   .load = [](Done done) { snow().load(std::move(done)); },
                                   .open = openMachine}};

}  // namespace
}  // namespace vyn
