#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/exchanges/box_tables.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// Letters without a Name, and Lucky Bags.
namespace vyn {
namespace {

const Registered<EventDraw> letters{
    {.activity = Activities::LOVELETTER,
     .pool =
         [](const ActivityFacts& facts) {
           const ActivityLoveLetterTable& table = *tables::activityLoveLetter;
           return poolByRate(table, table.VIPLimit, facts.vip);
         },
     .prize = [](int row) -> Reward {
       return {tables::activityLoveLetter->itemID(row), tables::activityLoveLetter->itemNum(row)};
     },
     .rarity = [](int row) { return tables::activityLoveLetter->rarity(row); }}};
const Registered<Activity> lettersPage{drawPage(
    {.id = Activities::LOVELETTER, .counts = {{"times", deed::came}}, .entries = {drawEntry()}})};

// A row of the pool is a position in the list of items that the bag shows.
constexpr int luckyBag = 3;

const Registered<EventDraw> bags{
    {.activity = Activities::LUCKY_BAG,
     .pool =
         [](const ActivityFacts&) {
           PrizePool pool;
           for (int rarity : tables::AnniLuckybagTable->getItemRare(luckyBag)) {
             const int place = static_cast<int>(pool.prizes.size()) + 1;
             pool.prizes.push_back({.id = place, .weight = rarity > 1 ? 3.0 : 24.0});
           }
           return pool;
         },
     .prize = [](int place) -> Reward {
       const ActivityAnniLuckybagTable& table = *tables::AnniLuckybagTable;
       return {nth(table.getDisplayItemIds(luckyBag), place),
               nth(table.getDisplayItemCount(luckyBag), place)};
     },
     .rarity =
         [](int place) { return nth(tables::AnniLuckybagTable->getItemRare(luckyBag), place); },
     .ticket = [] { return tables::AnniLuckybagTable->key(luckyBag); }}};
const Registered<Activity> bagsPage{drawPage(
    {.id = Activities::LUCKY_BAG,
     .steps =
         [](const ActivityFacts&) {
           const int string = tables::AnniLuckybagTable->key(luckyBag);
           return AwardSteps{ticketStep(tr("DRAW_ONE_MORE_STRING"), string, 20, 1)};
         },
     .entries = {drawEntry()},
     // The push doesn't name the prize, since only the best one is announced.
     .broadcast =
         [](const std::string& sentence, const Value& msg) {
           const Value best = tables::misc->getValue("activity_anniversary_luckbag_item_id");
           return format(sentence, msg["region"], msg["player_name"],
                         tables::item->name(best.integer()));
         }})};

}  // namespace
}  // namespace vyn
