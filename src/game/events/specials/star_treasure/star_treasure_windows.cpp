#include "base/data/lists.h"
#include "game/activities/centre/activities_table.h"
#include "game/events/common/daily_finds.h"
#include "game/events/common/goals.h"
#include "game/events/specials/star_treasure/star_treasure.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/dimmed.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

const Registered<Activity> starsInTheShadow{
    withGoals(withDailyFinds({.id = Activities::StarTreasure,
                              .entries = {{.text = "STAR_TREASURE_GO", .feature = "star_treasure"}},
                              .status = [](const Value& details) {
                                return statusText("STAR_TREASURE_STATUS", details["current_floor"],
                                                  itemCount(starTreasure::lamp()));
                              }}))};

// -- "star_treasure": the floor

class StarTreasureWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(stars_);
    addTopSidebar(*this, {.title = tables::activities->name(Activities::StarTreasure)});
    onTap("shop", [this] { openTools(); });
    onTap("records", [this] { openRecords(); });
    onTap("restart",
          [this] { confirm(tr("STAR_TREASURE_RESTART_ASK"), [this] { stars_.reStart({}); }); });
    onTap("spade", [this] {
      if (!digs_ && itemCount(starTreasure::spade()) < 1) return openTools();
      digs_ = !digs_;
      showState();
    });
  }

  void loadState(Done loaded) override { stars_.loadInfo(std::move(loaded)); }

  void showState() override {
    const int floor = stars_.currentFloor();
    digs_ = digs_ && floor < starTreasure::lastFloor();
    setTexts({{"floor", tr("STAR_TREASURE_FLOOR", floor, starTreasure::lastFloor())},
              {"deepest", tr("STAR_TREASURE_DEEPEST", stars_.maxFloor())},
              {"lamps", itemCount(starTreasure::lamp())},
              {"spades", itemCount(starTreasure::spade())},
              {"tip", tr(tip())}});
    setShown({{"digging", digs_}, {"spade", floor < starTreasure::lastFloor()}});
    showSpecials(floor);
    const std::vector<int> now = stars_.shadowMap();
    list("cells")->show(now, [this](LayoutHost& cell, int value, size_t place) {
      showCell(cell, value, static_cast<int>(place) + 1);
    });
    shown_ = now;
  }

  const char* tip() const {
    if (digs_) return "STAR_TREASURE_TIP_DIG";
    if (stars_.hasHole()) return "STAR_TREASURE_TIP_HOLE";
    const bool isAllSeen = !isInTable(stars_.shadowMap(), starTreasure::shadow);
    return isAllSeen ? "STAR_TREASURE_TIP_END" : "STAR_TREASURE_TIP";
  }

  void showSpecials(int floor) {
    const StarTreasureExploreTable& table = *tables::starTreasureExplore;
    list("specials")->show(table.specialItem(floor), [this, floor](LayoutHost& cell, int item) {
      const Reward reward{item, starTreasure::specialCount(floor, item)};
      showRewards(*cell.node("icon"), {reward});
      cell.setShown({{"done", stars_.isFound(item)}});
      setDimmed(*cell.node("icon"), stars_.isFound(item));
    });
  }

  void showCell(LayoutHost& cell, int value, int place) {
    const bool isHole = value == starTreasure::hole, isDark = value == starTreasure::shadow;
    cell.setShown({{"shadow", isDark}, {"hole", isHole}});
    if (!isHole && !isDark) showRewards(*cell.node("found"), {whatIs(value)});
    // The shadow slides off what has just been lifted.
    if (!isDark && nth(shown_, place) == starTreasure::shadow && !shown_.empty()) {
      const Ref<Node> shade = cell.node("shadow");
      shade->setVisible(true);
      shade->run(sequence(together(moveBy(0.4, {50, 30}), fadeOut(0.4)), hide()));
    }
    cell.onTap(cell, [this, value, place] { tap(value, place); }, {.scale = PressScale()});
  }

  Reward whatIs(int value) const {
    if (starTreasure::isSpecial(value)) {
      return {value, starTreasure::specialCount(stars_.currentFloor(), value)};
    }
    const StarTreasureItemTable& table = *tables::starTreasureItem;
    if (table.type(value) == StarTreasureItemTable::Nothing) {
      return {.picture = "windows/star_treasure/dust.png"};
    }
    return {table.itemId(value), table.itemNum(value)};
  }

  void tap(int value, int place) {
    if (value == starTreasure::hole) {
      return confirm(tr("STAR_TREASURE_DOWN_ASK"),
                     [this, place] { stars_.entreNextFloor(place, {}); });
    }
    if (value != starTreasure::shadow) return;
    if (digs_) {
      // The hole hides what was found, so a toast names it.
      return stars_.dig(place, ifOk([this](const Value& reply) {
                          digs_ = false;
                          showState();
                          for (const Reward& found : rewardsOf(reply["awards"])) {
                            toast(tr("STAR_TREASURE_FOUND", found.text()));
                          }
                        }));
    }
    if (itemCount(starTreasure::lamp()) < 1) return openTools();
    stars_.lift(place, ifOk([] { playSound("star_found"); }));
  }

  void openTools() {
    const StarTreasureShopTable& table = *tables::starTreasureShop;
    openShop(*this,
             {.title = "STAR_TREASURE_SHOP",
              .note = [] { return tr("STAR_TREASURE_SHOP_NOTE"); },
              .follows = &stars_},
             {.goods =
                  [&table] {
                    std::vector<Goods> goods;
                    for (int id : table.ids()) {
                      goods.push_back({.id = id,
                                       .reward = {table.getItem(id), table.getItemNum(id)},
                                       .price = table.getSellPrice(id).value_or(0),
                                       .name = table.getName(id)});
                    }
                    return goods;
                  },
              .money = "crystal",
              .buy = [this](const Goods& goods, int,
                            Done done) { stars_.buyGameTool(goods.id, std::move(done)); },
              .caption = "ACTIVITY_BUY"});
  }

  void openRecords() {
    stars_.getAwardRecord(
        ifOk([this](const Value& reply) { openWindow("star_treasure_records", reply); }));
  }

  StarTreasure& stars_ = model<StarTreasure>();
  std::vector<int> shown_;
  bool digs_ = false;  // the next tap uses the spade
};
WINDOW(StarTreasureWindow)

// -- "star_treasure_records" {self_record, world_record}: what was found on which floor

class StarTreasureRecordsWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    for (const Value& record : params["self_record"]) {
      if (!record["awards"].empty()) own_.push_back(record);
    }
    std::ranges::stable_sort(own_, {}, [](const Value& one) { return one["floor"].integer(); });
    others_ = params["world_record"].items();
    tabs("pages")->setTabs({tr("STAR_TREASURE_OWN"), tr("STAR_TREASURE_OTHERS")},
                           [this](size_t page) { show(page == 0 ? own_ : others_); });
    tabs("pages")->choose(0);
  }

  void show(const Value::List& records) {
    list("records")->show(records, [](LayoutHost& cell, const Value& record) {
      cell.setTexts({{"floor", tr("STAR_TREASURE_ON_FLOOR", record["floor"].integer())},
                     {"name", record["player_name"].text()}});
      if (!record["player_name"])
        cell.node("floor")->setPosition(20, cell.contentSize().height / 2);
      showRewards(*cell.node("awards"), rewardsOf(record["awards"]), {.align = 0});
    });
  }

  Value::List own_, others_;
};
WINDOW(StarTreasureRecordsWindow)

}  // namespace
}  // namespace vyn
