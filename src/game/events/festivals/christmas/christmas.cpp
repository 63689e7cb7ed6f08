#include "game/events/festivals/christmas/christmas.h"

#include <algorithm>

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "base/tables/translation.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/draws/event_draw.h"
#include "game/events/festivals/christmas/christmas_gift_table.h"
#include "game/events/festivals/christmas/vip_box_draw_table.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "game/ui/rewards/item_rows.h"
#include "names/Activities.h"

namespace vyn {

bool christmas::isTreeComplete() {
  return std::ranges::all_of(onTree, [](int thing) { return itemCount(thing) > 0; });
}

namespace {

constexpr int ofFinds = 100;  // their ids come after those of the gifts

AwardSteps underTheFir(const ActivityFacts& facts) {
  AwardSteps steps;
  const ActivityChristmasGiftTable& gifts = *tables::christmasGift;
  for (int id : gifts.ids()) {
    const auto things = getFormatItemsByIdNums(gifts.items(id), gifts.itemsNum(id));
    if (const int fights = gifts.fights(id); fights > 0) {
      steps.push_back({.id = ofFinds + id,
                       .text = tr("CHRISTMAS_FIGHTS_WON", fights),
                       .items = things,
                       .progress = facts["fights_won"],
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
  for (AwardStep& step : steps) {
    if (step.id == christmas::starAward) {
      step.afterwards = [](Value& details) { addToField(details, "boxes", 1); };
    }
  }
  return steps;
}

const Registered<Activity> greatFir{
    {.id = Activities::Christmas,
     .details = {{"boxes", 0}},
     .counts = {{.place = "fights_won", .deed = deed::fightWon, .isDaily = true}},
     .steps = underTheFir,
     .entries = {
         {.text = "CHRISTMAS_ENTER",
          .feature = christmas::window,
          .hasNews = [](const ActivityFacts&) { return christmas::isTreeComplete(); }},
         {.text = "CHRISTMAS_BOXES",
          .feature = "event_draw",
          .hasNews = [](const ActivityFacts& facts) { return facts["boxes"].integer() > 0; }}}}};

// -- A box comes with each star. Some heroes are in it more often than others

constexpr int everybodys = 1, normal = 2, rare = 3;

int rarityOf(int hero) {
  const VipBoxDrawTable& heroes = *tables::vipBoxDraw;
  const auto isAmong = [hero](const std::vector<int>& ids) { return isInTable(ids, hero); };
  return isAmong(heroes.totalIds1()) ? everybodys : isAmong(heroes.normalIds()) ? normal : rare;
}

PrizePool heroesInBoxes(const ActivityFacts&) {
  constexpr double weights[] = {0, 6, 3, 1};  // by rarity
  PrizePool pool;
  for (int hero : tables::vipBoxDraw->ids()) {
    pool.prizes.push_back({.id = hero, .weight = weights[rarityOf(hero)]});
  }
  return pool;
}

const Registered<EventDraw> boxes{{.activity = Activities::Christmas,
                                   .pool = heroesInBoxes,
                                   .prize = [](int hero) -> Reward {
                                     return {tables::hero->stoneID(hero), 3};
                                   },
                                   .rarity = rarityOf,
                                   .tries = "boxes",
                                   .title = "CHRISTMAS_BOXES"}};

}  // namespace
}  // namespace vyn
