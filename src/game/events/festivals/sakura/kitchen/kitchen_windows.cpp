#include "base/data/lists.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/award_list.h"
#include "game/events/common/daily_finds.h"
#include "game/events/common/goals.h"
#include "game/events/festivals/sakura/kitchen/sakura.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// Where the blossoms and the harvest are cooked.
namespace vyn {
namespace {

// -- The activities

const Registered<Activity> blossomKitchen{
    withGoals(withDailyFinds({.id = Activities::Sakura,
                              .entries = {{.text = "KITCHEN_GO", .feature = "sakura_main"},
                                          {.text = "SAKURA_ENJOY", .feature = "sakura_enjoy"},
                                          {.text = "SAKURA_BATTLE", .feature = "sakura_battle"}},
                              .status = [](const Value& details) {
                                return statusText("KITCHEN_KNOWN", countOf(details["used_items"]),
                                                  tables::activitySakura2Cook->ids().size());
                              }}))};

constexpr const char* harvestShop = "harvest_shop";

AwardSteps harvestShopRows(const ActivityFacts&) {
  const ActivitySakura3ShopTable& shop = *tables::activitySakura3Shop;
  AwardSteps steps;
  for (int row : shop.ids()) {
    steps.push_back({.id = row,
                     .shop = harvestShop,
                     .items = {{shop.itemId(row), shop.itemNum(row)}},
                     .points = {"base_info.thanks", shop.cost(row)},
                     .limit = shop.buyLimit(row),
                     .counter = "buy_times." + std::to_string(row)});
  }
  return steps;
}

const Registered<Activity> harvestKitchen{withGoals(
    withDailyFinds({.id = Activities::Sakura2018,
                    .steps = harvestShopRows,
                    .entries = {{.text = "KITCHEN_GO", .feature = "harvest_main"}},
                    .status = [](const Value& details) {
                      return statusText("HARVEST_STATUS", details["base_info"]["satisfaction"]);
                    }}))};

// -- The kitchen: ingredients, the pot, and the book of recipes

class KitchenWindow : public BaseWindow {
 public:
  KitchenWindow(Kitchen& kitchen, std::vector<int> materials)
      : kitchen_(kitchen), materials_(std::move(materials)) {}

 protected:
  void willOpen(const Value&) override {
    follow(kitchen_);
    addTopSidebar(*this, {.title = tables::activities->name(kitchen_.activity)});
    onTap("cook", [this] { cook(); });
    letSteam();
  }

  void showState() override {
    std::erase_if(chosen_, [](int item) { return itemCount(item) < 1; });
    list("materials")->show(materials_, [this](LayoutHost& cell, int item) {
      showMaterial(cell, item);
    });
    list("recipes")->show(kitchen_.dishes().ids(),
                          [this](LayoutHost& cell, int dish) { showRecipe(cell, dish); });
    std::vector<Reward> inPot;
    for (int item : chosen_) inPot.push_back({item, 1});
    showRewards(*node("in_pot"), inPot, {.gap = 6, .hasTips = false});
    setShown({{"in_pot_plate", !inPot.empty()}});
    const int dish = kitchen_.dishes().canCompose(chosen_);
    const std::string name =
        dish != 0 && kitchen_.isItemMaked(dish) ? tables::item->name(dish) : tr("KITCHEN_UNKNOWN");
    setTexts({{"preview", dish != 0         ? tr("KITCHEN_SMELLS", name)
                          : chosen_.empty() ? tr("KITCHEN_CHOOSE")
                                            : tr("KITCHEN_NOTHING")}});
    button("cook")->setEnabled(dish != 0);
  }

  virtual void cooked(const Value& /*reply*/) {}

 private:
  void showMaterial(LayoutHost& cell, int item) {
    const int64_t count = itemCount(item);
    cell.setShown({{"cover", count < 1}, {"chosen", isInTable(chosen_, item)}});
    showRewards(*cell.node("icon_container"), {{item, 0}}, {.hasTips = false});
    if (count < 1) GrayNode(*cell.node("icon_container"));
    cell.setTexts({{"name_txt", tables::item->name(item)},
                   {"own_text", tr("OWN_TEXT1")},
                   {"own_num_txt", count}});
    cell.onTap(cell, [this, item] { choose(item); }, {.scale = PressScale()});
  }

  // What was cooked once is written down; for the others the book only shows how many ingredients
  // they take.
  void showRecipe(LayoutHost& cell, int dish) {
    const bool isKnown = kitchen_.isItemMaked(dish);
    const std::vector<int>& materials = kitchen_.dishes().material(dish);
    std::vector<Reward> needed;
    if (isKnown) {
      for (int item : materials) needed.push_back({item, 0});
    }
    showRewards(*cell.node("icon"), {{dish, itemCount(dish)}});
    cell.node("icon")->setOpacity(isKnown ? 255 : 90);
    showRewards(*cell.node("materials"), needed, {.gap = 4, .align = 0});
    cell.setTexts({{"name", isKnown ? tables::item->name(dish) : tr("KITCHEN_UNKNOWN")},
                   {"hint", isKnown ? "" : tr("KITCHEN_HINT", materials.size())}});
    cell.onTap(cell, [this, isKnown, materials] {
      if (!isKnown) return toast(tr("KITCHEN_TRY"));
      chosen_ = materials;
      showState();
      hasAll(materials);
    });
  }

  void choose(int item) {
    if (itemCount(item) < 1) return toast(tr("KITCHEN_NO_MATERIAL"));
    if (std::erase(chosen_, item) == 0) chosen_.push_back(item);
    showState();
  }

  // Tells the player what is missing.
  static bool hasAll(const std::vector<int>& materials) {
    std::vector<Reward> needed;
    for (int item : materials) needed.push_back({item, std::ranges::count(materials, item)});
    return checkFunds(needed);
  }

  void cook() {
    const int dish = kitchen_.dishes().canCompose(chosen_);
    if (!hasAll(kitchen_.dishes().material(dish))) return;
    playSound("kitchen_cook");
    kitchen_.composeItem(dish, ifOk([this](const Value& reply) {
                           hop();
                           cooked(reply);
                           showState();
                         }));
  }

  void hop() {
    node("pot")->run(
        sequence(scaleTo(0.12, 1.08f, 0.9f), scaleTo(0.12, 0.95f, 1.08f), scaleTo(0.12, 1)));
  }

  void letSteam() {
    for (const char* name : {"steam_1", "steam_2"}) {
      const Ref<Node> steam = node(name);
      const double wait = name[6] == '1' ? 0 : 1;
      steam->setOpacity(0);
      steam->run(sequence(
          delay(wait),
          forever(sequence(together(fadeTo(0.7, 170), moveBy(0.7, {0, 18})),
                           together(fadeTo(1.3, 0), moveBy(1.3, {8, 34})), moveBy(0, {-8, -52})))));
    }
  }

  Kitchen& kitchen_;
  const std::vector<int> materials_;
  std::vector<int> chosen_;
};

class SakuraMainWindow : public KitchenWindow {
 public:
  SakuraMainWindow() : KitchenWindow(model<Sakura>(), tables::misc->activitySakura2CookMaterial) {}

 private:
  void willOpen(const Value& params) override {
    KitchenWindow::willOpen(params);
    setTexts({{"first", tr("SAKURA_ENJOY")}, {"second", tr("SAKURA_BATTLE")}});
    onTap("first", [] { openFeature("sakura_enjoy"); });
    onTap("second", [] { openFeature("sakura_battle"); });
  }
};
WINDOW(SakuraMainWindow)

class HarvestMainWindow : public KitchenWindow {
 public:
  HarvestMainWindow()
      : KitchenWindow(model<Sakura2018>(),
                      tables::misc->getValue("activity_sakura3_cook_material").integers()) {}

 private:
  void willOpen(const Value& params) override {
    KitchenWindow::willOpen(params);
    setTexts({{"first", tr("HARVEST_SHOP")}, {"second", tr("HARVEST_GOALS")}});
    onTap("first", [this] { openThanksShop(); });
    onTap("second", [this] { openGoals(); });
  }

  void showState() override {
    KitchenWindow::showState();
    setTexts({{"happiness",
               statusText("HARVEST_STATUS", harvest_.details()["base_info"]["satisfaction"])}});
  }

  void cooked(const Value& reply) override {
    const int giver = reply["giver"].toInt();  // not every server says who it was
    if (giver != 0) toast(tr("HARVEST_THANKS", tables::activitySakura3Drops->name(giver)));
  }

  void openThanksShop() {
    openShop(*this, {.title = "HARVEST_SHOP", .follows = &harvest_, .window = harvestShop},
             shopOfSteps(harvest_.activity, harvestShop, "thanks"));
  }

  // Without the daily finds, which the event's page has too.
  static std::vector<Claim> goals() {
    std::vector<Claim> rows = claimsOf(Activities::Sakura2018, "");
    std::erase_if(rows, [](const Claim& row) { return !tables::eventGoal->has(row.id); });
    return rows;
  }

  void openGoals() {
    openClaims(*this,
               {.title = "HARVEST_GOALS",
                .note = [this] { return tr("HARVEST_STATUS", harvest_.satisfaction()); },
                .follows = &harvest_,
                .window = "harvest_goals"},
               {.rows = goals, .claim = [this](const Claim& row, Done done) {
                  harvest_.claim(row.id, std::move(done));
                }});
  }

  Sakura2018& harvest_ = model<Sakura2018>();
};
WINDOW(HarvestMainWindow)

}  // namespace
}  // namespace vyn
