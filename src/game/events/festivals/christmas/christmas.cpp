#include "game/events/festivals/christmas/christmas.h"

#include <algorithm>

#include "base/tables/translation.h"
#include "game/activities/centre/activity.h"
#include "game/events/festivals/christmas/christmas_gift_table.h"
#include "game/state/player/self_player.h"
#include "game/ui/rewards/item_rows.h"
#include "names/Activities.h"

namespace vyn {

bool christmas::isTreeComplete() {
  return std::ranges::all_of(
      onTree, [](int thing) { return selfPlayer().getBackpack().getItemNumByID(thing) > 0; });
}

namespace {

constexpr int ofFinds = 100;  // above the ids of what things are handed in for

AwardSteps underTheFir(const ActivityFacts& facts) {
  AwardSteps steps;
  const ActivityChristmasGiftTable& gifts = *tables::christmasGift;
  for (int id : gifts.ids()) {
    const auto things = getFormatItemsByIdNums(gifts.items(id), gifts.itemsNum(id));
    if (const int fights = gifts.fights(id); fights > 0) {
      steps.push_back({.id = ofFinds + id,
                       .text = tr("CHRISTMAS_FIGHTS_WON", fights),
                       .items = things,
                       .progress = facts["fights_won"].integer(),
                       .target = fights,
                       .isDaily = true,
                       .counter = "found." + std::to_string(id)});
    }
    steps.push_back({.id = id,
                     .shop = christmas::window,
                     .text = gifts.name(id),
                     .gifts = {gifts.gift(id)},
                     .cost = things,
                     .limit = 0});
  }
  return steps;
}

const Registered<Activity> greatFir{
    {.id = Activities::Christmas,
     .counts = {{.place = "fights_won", .deed = deed::fightWon, .isDaily = true}},
     .steps = underTheFir,
     .entries = {{.text = "CHRISTMAS_ENTER",
                  .feature = christmas::window,
                  .hasNews = [](const Value&) { return christmas::isTreeComplete(); }}}}};

}  // namespace
}  // namespace vyn
