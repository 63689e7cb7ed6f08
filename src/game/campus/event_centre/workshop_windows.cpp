// The desk and the pet room, which make one thing at a time, and the recycling, which takes things
// apart.

#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "engine/widgets/gauge.h"
#include "game/campus/event_centre/building_window.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/preloaded.h"
#include "names/event.h"

namespace vyn {
namespace {

class MakingWindow : public BuildingWindow {
 protected:
  using Begin = void (EventCentre::*)(int item, Done done);
  MakingWindow(int type, Begin begin) : BuildingWindow({.type = type}), begin_(begin) {}

 private:
  void willOpen(const Value&) override {
    label("title")->setText(tables::eventCentreTable->name(type()));
    onTap("take_btn", [this] { centre_.confirmMakeItem(type(), thenShow()); });
    onTap("glue_btn", [this] { useGlue(); });
    onTap("stop_btn", [this] {
      confirm(tr("CENTRE_STOP_MAKING"), [this] { stop(); }, {{"until", making().work.end()}});
    });
    runUpgradeCycle();
    showTable();
    serverTime().every(1, *this, [this] { showTable(); });
  }

  EventCentre::Making making() const { return centre_.making(type()); }

  Done thenShow() {
    return ifOk([this] {
      showTable();
      showLevel();
    });
  }

  void showLevel() override {
    list("recipes")->show(itemsMadeIn(type(), lev()), [this](LayoutHost& cell, int item) {
      setItemAndAddTips(*cell.node("icon"), item, tables::eventCentreRecipeTable->count(item));
      const auto seconds = static_cast<double>(makingSeconds(type(), lev(), item));
      cell.setTexts({{"name", tables::item->name(item)}, {"time", secondsToString1(seconds)}});
      showCentreAmounts(*cell.node("cost"), makingCost(item), {.kind = AmountRow::Cost});
      cell.onTap("make_btn", [this, item] { begin(item); });
    });
  }

  void showTable() {
    const EventCentre::Making now = making();
    const bool runs = now.work.isRunning();
    const int item = runs ? now.item : now.makeItem;
    setShown({{"idle", !runs && item == 0}, {"working", runs}, {"finished", !runs && item != 0}});
    if (std::exchange(shownItem_, item) != item) {
      node("made_icon")->removeAllChildren();
      if (item)
        setItemBorder(*node("made_icon"), item,
                      {.num = tables::eventCentreRecipeTable->count(item)});
    }
    label("make_time")->setText(timeFormatAsHMS(static_cast<double>(secondsLeft())));
    node<Gauge>("make_bar")->setPercent(now.work.percentDone());
  }

  int64_t secondsLeft() const { return std::max<int64_t>(making().work.secondsLeft(), 0); }

  void begin(int item) {
    if (making().work.isRunning() || making().makeItem != 0) return toast(tr("CENTRE_TABLE_TAKEN"));
    if (!canAfford(makingCost(item))) return toast(tr("CENTRE_TOO_DEAR"));
    (centre_.*begin_)(item, thenShow());
  }

  void stop() {
    centre_.cancelMaking(type(), ifOk([this](const Value& reply) {
                           thenShow()();
                           showCentreRefund(reply);
                         }));
  }

  void useGlue() {
    const int glue = tables::misc->eventCentreAccelerateItem;
    if (itemCount(glue) == 0) return toast(tr("COST_NOT_ENOUGH", tables::item->name(glue)));
    const double each = std::max(tables::misc->eventCentreAccelerateTime, 1.0);
    const auto needed = static_cast<int64_t>(std::ceil(static_cast<double>(secondsLeft()) / each));
    askCount(
        *this,
        {.item = glue,
         .max = std::min(needed, itemCount(glue)),
         .note =
             [each](int count) { return tr("CENTRE_GLUE_SAVES", secondsToString1(count * each)); },
         .until = making().work.end()},
        [this](int count) { centre_.accelerateMakeItem(type(), count, thenShow()); });
  }

  Begin begin_;
  int shownItem_ = 0;
};

struct ProductionTableWindow : MakingWindow {
  ProductionTableWindow() : MakingWindow(EventCentreBuildingType::DESK, &EventCentre::makeItem) {}
};

struct PetRoomWindow : MakingWindow {
  PetRoomWindow() : MakingWindow(EventCentreBuildingType::PETROOM, &EventCentre::makePetItem) {}
};

// Its param recycleInfo may have the used_energy of the day. Without it only the server counts it.
class RecycleWindow : public Preloaded<BuildingWindow> {
 public:
  RecycleWindow() : Preloaded({.type = EventCentreBuildingType::TRASH}) {}

 private:
  void willOpen(const Value& params) override {
    label("title")->setText(tables::eventCentreTable->name(type()));
    applyEnergy(params["recycleInfo"]);
    runUpgradeCycle();
  }

  void reloadState(Done loaded) override {
    centre_.getRecycleInfo(ifOk([this, loaded](const Value& reply) {
      applyEnergy(reply);
      loaded();
    }));
  }
  void showState() override { showLevel(); }

  void applyEnergy(const Value& info) {
    if (info.has("used_energy")) usedEnergy_ = info["used_energy"].toInt();
  }

  int energyLeft() const {
    return std::max(levels_.energyLimit(lev()) - usedEnergy_.value_or(0), 0);
  }

  void showLevel() override {
    const int limit = levels_.energyLimit(lev());
    label("energy")->setText(usedEnergy_ ? tr("CENTRE_RECYCLE_ENERGY", energyLeft(), limit) : "");
    std::vector<int> items = levels_.recountItem(lev());
    std::erase_if(items, [](int item) { return itemCount(item) == 0; });
    list("scraps")->show(items, [this](LayoutHost& cell, int item) {
      const EventCentreResolveTable& table = *tables::eventCentreResolveTable;
      setItemAndAddTips(*cell.node("icon"), item, itemCount(item));
      cell.setTexts({{"name", tables::item->name(item)},
                     {"time", tr("CENTRE_RECYCLE_COST", recyclingEnergy(lev(), item))},
                     {"make_btn", tr("CENTRE_RECYCLE")}});
      showCentreAmounts(*cell.node("cost"),
                        centreAmounts({table.resource(item)}, {table.amount(item)}));
      cell.onTap("make_btn", [this, item] { offer(item); });
    });
  }

  void offer(int item) {
    const int each = recyclingEnergy(lev(), item);
    if (energyLeft() < each) return toast(tr("CENTRE_RECYCLE_TIRED"));
    askCount(*this,
             {.item = item,
              .max = std::min<int64_t>(energyLeft() / each, itemCount(item)),
              .note = [each](int count) { return tr("CENTRE_RECYCLE_COST", count * each); }},
             [this, item](int count) { recycle(item, count); });
  }

  void recycle(int item, int count) {
    const int used = recyclingEnergy(lev(), item) * count;
    centre_.recycleItems(item, count, ifOk([this, used](const Value& reply) {
                           if (usedEnergy_) *usedEnergy_ += used;
                           showLevel();
                           dispatchEvent(event::REFRESH_MAGIC_RES);
                           if (reply.has("resolve_types")) openWindow("recycle_award", reply);
                         }));
  }

  const EventCentreRecycleTable& levels_ = *tables::eventCentreRecycleTable;
  std::optional<int> usedEnergy_;
};

}  // namespace

WINDOW(ProductionTableWindow)
WINDOW(PetRoomWindow)
WINDOW(RecycleWindow)

}  // namespace vyn
