#include "game/activities/draws/girls_treasure.h"

#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/draws/pool_list.h"
#include "game/activities/exchanges/box_tables.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

constexpr int keyOfChests = 2;  // a row of the lucky bags

int chestKey() { return tables::AnniLuckybagTable->key(keyOfChests); }

std::vector<Reward> inChest(int chest) {
  const int box = tables::activityGirlsTreasure->dropboxID(chest);
  return rewardsOf(tables::dropbox->itemIDs(box), tables::dropbox->itemNums(box));
}

// Heroes whom the player lacks come first.
std::pair<std::vector<Reward>, std::vector<Reward>> newAndOwned(int chest,
                                                                const ActivityFacts& facts) {
  std::pair<std::vector<Reward>, std::vector<Reward>> heroes;
  for (const Reward& prize : inChest(chest)) {
    (facts.owned(heroOfPrize(prize.id)) > 0 ? heroes.second : heroes.first).push_back(prize);
  }
  return heroes;
}

Reward takeFromChest(int chest, const ActivityFacts& facts) {
  if (chest > lastHeroChest) return engine::dice().drawOne(inChest(chest));
  const auto [fresh, owned] = newAndOwned(chest, facts);
  const double chance = chanceOfNewHero(chest, facts);
  const bool isNew = engine::dice().weighted({1 - chance, chance}) == 1;
  return engine::dice().drawOne(isNew ? fresh : owned);
}

PrizePool chests(const ActivityFacts&) {
  const ActivityGirslTreasureTable& table = *tables::activityGirlsTreasure;
  PrizePool pool = poolByRate(table);
  for (Prize& chest : pool.prizes) chest.isRare = chest.id <= lastHeroChest;
  pool.guarantee = table.guaranteed(lastHeroChest);
  return pool;
}

const Registered<EventDraw> lockedChests{
    {.activity = Activities::GirlsTreasure,
     .pool = chests,
     .prize = [](int chest) { return nth(inChest(chest), 1); },
     .choose = takeFromChest,
     .look =
         [](BoardCell& chest) {
           const int worth = 4 - std::clamp(chest.id, 1, 3);
           chest.name = tables::activityGirlsTreasure->name(chest.id);
           chest.reward = {.picture = format("images/icon/item/chest_%d.png", worth)};
         },
     .ticket = chestKey,
     .result = "activity_girls_treasure_award_show",
     .sentence = "ACTIVITY_GIRLS_TREASURE_TEXT_15",
     .extraButton = {"ACTIVITY_GIRLS_TREASURE_TEXT_1", "activity_girls_treasure_record"}}};

const Registered<Activity> chestsPage{drawPage(
    {.id = Activities::GirlsTreasure,
     .steps =
         [](const ActivityFacts&) {
           return AwardSteps{ticketStep(tr("DRAW_ONE_MORE_KEY"), chestKey(), 20, 3)};
         },
     .entries = {
         drawEntry(),
         {.text = "DRAW_PRIZES", .feature = "activity_girls_treasure_browse", .isInfoOnly = true},
         {.feature = "activity_girls_treasure_rule",
          .isInfoOnly = true,
          .params = {{"title_name", "DRAW_RULES"}, {"rule", "ACTIVITY_GIRLS_TREASURE_RULE"}}}}})};

ActivityFacts factsOfChests() {
  return ActivityFacts::of(activityList().getActivityInfo(Activities::GirlsTreasure));
}

class ActivityGirslTreasureBrowseWindow : public PoolListWindow {
  void layout(const Value&) override {
    setTitle(tr("ACTIVITY_GIRLS_TREASURE_TEXT_2"));
    for (int chest : tables::activityGirlsTreasure->ids()) {
      const std::string& name = tables::activityGirlsTreasure->name(chest);
      if (chest > lastHeroChest) {
        addHeading(name);
        addPrizes(inChest(chest));
        continue;
      }
      auto [heroes, owned] = newAndOwned(chest, factsOfChests());
      heroes.insert(heroes.end(), owned.begin(), owned.end());
      // The heroes' faces don't show how many pieces come, so the heading does.
      const Reward first = nth(heroes, 1);
      addHeading(first.isHero() ? name : name + ": " + tr("NUM_STONE", first.count));
      addPrizes(heroes, true);
    }
  }
};
WINDOW(ActivityGirslTreasureBrowseWindow)

// The rules, with the player's own chances in the fourth and the fifth line.
class ActivityGirslTreasureTextRuleWindow : public RuleWindow {
  void layout(const Value& params) override {
    const std::string separator = params["split"].text();
    int number = 0;
    for (const std::string& line :
         splitText(tr(params["rule"].text()), separator.empty() ? '\n' : separator.front())) {
      const int chest = ++number - 3;
      const bool hasChance = chest >= 1 && chest <= lastHeroChest;
      addParagraph(
          hasChance ? format(line, static_cast<int>(chanceOfNewHero(chest, factsOfChests()) * 100))
                    : line);
    }
  }
};
WINDOW(ActivityGirslTreasureTextRuleWindow)

// What the player has drawn: a list of {award, time}.
class ActivityGirslTreasureRecordWindow : public BaseWindow {
  void willOpen(const Value&) override { follow(activityList()); }

  void showState() override {
    const EventDraw& draw = *EventDraw::of(Activities::GirlsTreasure);
    const Value& log = activityList().details(draw.activity)[draw.place()]["log"];
    list("list")->show(log.items(), [](LayoutHost& cell, const Value& entry) {
      const Value& award = entry["award"];
      const int id = award["table_id"].toInt();
      const int64_t time = entry["time"].integer();
      showRewards(*cell.node("icon"), {{id}});
      cell.setTexts({{"name", tables::item->name(id)},
                     {"num", countText(award["is_partner"] ? 1 : award["item_num"].integer())},
                     {"time_1", date("%Y.%m.%d", time)},
                     {"time_2", date("%H:%M:%S", time)}});
      if (heroOfPrize(id) != 0) return;
      for (const char* text : {"name", "num", "time_1", "time_2"}) {
        cell.label(text)->setTextColor({150, 83, 54});
      }
    });
  }
};
WINDOW(ActivityGirslTreasureRecordWindow)

}  // namespace

double chanceOfNewHero(int chest, const ActivityFacts& facts) {
  const auto [fresh, owned] = newAndOwned(chest, facts);
  if (fresh.empty()) return 0;
  const auto lacking = static_cast<double>(fresh.size());
  const double all = lacking + static_cast<double>(owned.size());
  return (lacking + all) / (2 * all);
}

}  // namespace vyn
