// The event centre's hub, the ways to it and into its buildings, and the offer that greets a player
// who has magic items.

#include "base/tables/item.h"
#include "game/campus/event_centre/building_window.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "names/ConsumeItemType.h"
#include "names/FunctionClick.h"
#include "names/FunctionID.h"
#include "names/RuleStyle.h"
#include "names/event.h"

namespace vyn {
namespace {

struct Entrance {
  const char* button;
  int type, click;
  const char* window;
  void (EventCentre::*load)(Done);
  const char* replyParam = nullptr;  // under which the window gets what was loaded

  void open(Value params, const Value& reply) const {
    if (replyParam) params.set(replyParam, reply);
    openWindow(window, params);
  }
};

const Entrance entrances[] = {
    {"storage_btn", EventCentreBuildingType::CABINET, FunctionClick::JUNKCHEST, "junk_chest",
     &EventCentre::getCabinetInfo},
    {"desk_btn", EventCentreBuildingType::DESK, FunctionClick::PRODUCT_TABLE, "production_table",
     &EventCentre::getDeskpInfo},
    {"trash_btn", EventCentreBuildingType::TRASH, FunctionClick::RECYCLE, "recycle",
     &EventCentre::getRecycleInfo, "recycleInfo"},
    {"admin_btn", EventCentreBuildingType::ADMIN, FunctionClick::ADMIN, "event_admin",
     &EventCentre::getAdminInfo, "adminInfo"},
    {"bookshelf_btn", EventCentreBuildingType::BOOKSHELF, FunctionClick::BOOKSHELF, "bookshelf",
     &EventCentre::getBuildingList},
    {"pet_room_btn", EventCentreBuildingType::PETROOM, FunctionClick::PET_ROOM, "pet_room",
     &EventCentre::getPetRoomInfo}};

EcoSlot magicSlot(int resource) {
  const CentreMoney* money = CentreMoney::of(resource);
  return {.money = money->field, .icon = money->icon};
}

class EventCentreMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "EVENT_CENTRE_RULE_TEXT",
                          .ruleTitle = "EVENT_CENTRE_RULE_TITLE",
                          .ruleStyle = RuleStyle::GREEN,
                          .money = {magicSlot(CentreMoney::Dust), magicSlot(CentreMoney::Liquid),
                                    magicSlot(CentreMoney::Energy)}});
    for (const Entrance& entrance : entrances) {
      onTap(entrance.button, [this, &entrance] { enter(entrance); });
    }
    onTap("board_btn", [this] { openWindow("board_main_window"); });
    for (int type : tables::eventCentreTable->ids()) {
      label(format("name%d", type))->setText(tables::eventCentreTable->name(type));
    }
    follow(centre_);
    listen(event::REFRESH_MAGIC_RES, *this, [this](const Event&) { updateTop(); });
  }

  void didOpen(const Value&) override {
    selfPlayer().loadBackpack(ifOk([this] { offerMagicItems(); }));
  }

  void willClose(const Value&) override { dispatchEvent(event::UPDATE_HERO_BOOK); }

  void updateTop() { node<CurrencyBar>("eco_sidebar")->update(); }

  void showState() override {
    for (int type : tables::eventCentreTable->ids()) {
      node(format("red_point%d", type))->setVisible(centre_.hasNews(type));
    }
  }

  void enter(const Entrance& entrance) {
    selfPlayer().sendFunctionClick(entrance.click);
    (centre_.*entrance.load)(ifOk([&entrance](const Value& reply) { entrance.open({}, reply); }));
  }

  void offerMagicItems() {
    Value items;
    for (const Backpack::Entry& entry : selfPlayer().getBackpack().getItems()) {
      if (tables::item->subType(entry.itemID) != ConsumeItemType::ACTIVITY_CENTER_ITEM) continue;
      items.add({{"item_id", entry.itemID}, {"item_num", entry.itemNum}});
    }
    if (!items.empty()) openWindow("event_centre_sell", {{"items", items}});
  }

  EventCentre& centre_ = model<EventCentre>();
};

class EventCentreSellWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    list("scroll")->show(params["items"].items(), [](LayoutHost& cell, const Value& entry) {
      const int item = entry["item_id"].toInt();
      setItemBorder(*cell.node("icon"), item);
      cell.setTexts({{"name", tables::item->name(item)},
                     {"count", format("x %d", entry["item_num"].integer())}});
    });
    showCentreAmounts(*node("totals"), totalsOf(params["items"]));
    onTap("btn_sell", [this, params] {
      selfPlayer().useMagicItems(params, ifOk([this] {
                                   close();
                                   dispatchEvent(event::REFRESH_MAGIC_RES);
                                 }));
    });
  }

  // An item counts for the first kind that it gives.
  static CentreAmounts totalsOf(const Value& items) {
    const ItemTable& table = *tables::item;
    const Column<int>* columns[] = {&table.magicEnergy, &table.magicDust, &table.magicLiquid};
    CentreAmounts totals =
        centreAmounts({CentreMoney::Energy, CentreMoney::Dust, CentreMoney::Liquid}, {});
    for (const Value& entry : items) {
      for (size_t kind = 0; kind < totals.size(); ++kind) {
        const int each = (*columns[kind])(entry["item_id"].integer());
        totals[kind].count += each * entry["item_num"].integer();
        if (each != 0) break;
      }
    }
    std::erase_if(totals, [](const CentreAmount& total) { return total.count == 0; });
    return totals;
  }
};

void loadBuildings(Done done) { model<EventCentre>().getBuildingList(done); }

// For links from elsewhere, which may not have loaded the buildings.
Feature wayInto(std::string_view window) {
  const Entrance& entrance = *std::ranges::find(entrances, window, &Entrance::window);
  const auto load = [&entrance](Done done) {
    EventCentre& centre = model<EventCentre>();
    loadBuildings(doneIfOk(
        centre, [&centre, &entrance, done] { (centre.*entrance.load)(done); }, done));
  };
  return {.name = entrance.window,
          .function = FunctionID::ID_ACT_CENTRE,
          .load = load,
          .open = [&entrance](const Value& params, const Value& reply) {
            entrance.open(params, reply);
          }};
}

const Registered<Feature> centreFeature{
    {.name = "event_centre", .function = FunctionID::ID_ACT_CENTRE, .load = loadBuildings}};
const Registered<Feature> cabinetFeature{wayInto("junk_chest")};
const Registered<Feature> deskFeature{wayInto("production_table")};
const Registered<Feature> recycleFeature{wayInto("recycle")};

const Registered<HomeButton> centreButton{
    {.id = "event_centre",
     .place = "garden",
     .text = "EVENT_CENTRE",
     .picture = "windows/event_centre/icon_2.png",
     .function = FunctionID::ID_ACT_CENTRE,
     .hasNews = [] { return model<EventCentre>().getRedPointInfo().red; }}};

const Registered<ReopenAfterBattle> boardAfterReplay{
    {.names = {"board_main_window"},
     .load = loadBuildings,
     .open = [](const SuspendedWindow&, const Value&) {
       openWindow("event_centre");
       openWindow("board_main_window");
     }}};

}  // namespace

WINDOW(EventCentreMainWindow)
WINDOW(EventCentreSellWindow)

}  // namespace vyn
