#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "engine/scene/particles.h"
#include "game/campus/dormitory/dorm.h"
#include "game/campus/dormitory/room_view/dorm_effect.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/rewards/get_way.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"

// Making a villa larger.
namespace vyn {
namespace {

// What the next expansion of the house on show costs. `callback` is called once it has begun.
class DormRoomExpandWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    setTexts(
        {{"tip_txt1", tr("DORM_ROOM_EXPAND_TEXT1", costNum(2), tables::item->name(costItem(2))) +
                          tr("DORM_ROOM_EXPAND_TEXT2", DormExpandTable::levels + 1 - expandLev_)}});
    for (int row : costRows) {
      setItemAndAddTips(*node(format("icon_container%d", row)), costItem(row), costNum(row));
      label(format("cost_txt%d", row))->setText(num2ThousandsStr(costNum(row)));
    }
    showGetWays();
    onTap("sure_btn", [this, started = params["callback"]] { start(started); });
    follow(selfPlayer());
  }

  void showState() override { updateBtnState(); }

 private:
  static constexpr int costRows[] = {1, 2};
  int costItem(int row) const { return nth(tables::dormExpand->costItems(expandLev_), row); }
  int costNum(int row) const { return nth(tables::dormExpand->costNums(expandLev_), row); }

  void showGetWays() {
    constexpr int places = 4;
    for (int place = 1; place <= places; ++place) {
      const int way = nth(tables::misc->expandGetWay, place);
      if (way == 0) continue;
      BaseNode& entry =
          addLayout(*node(format("item_container%d", place)), "windows/dorm/expand/way");
      entry.setTexts({{"name_txt", tables::heroGetWayTable->getName(way)}});
      entry.picture("icon")->setPicture(tables::heroGetWayTable->getIcon(way));
      entry.onTap("way", [way] { navigateToHeroGetWay(way); });
    }
  }

  void updateBtnState() {
    bool isAffordable = true;
    for (int row : costRows) {
      const int64_t held = itemCount(costItem(row));
      Label& own = *label(format("own_txt%d", row));
      own.setText(num2ThousandsStr(held));
      own.setTextColor(held < costNum(row) ? Color{255, 0, 0, 255} : Color{255, 98, 102, 255});
      isAffordable = isAffordable && held >= costNum(row);
    }
    button("sure_btn")->setEnabled(isAffordable);
  }

  void start(const Value& started) {
    dorm_.startExpandHouse({{"house_id", dorm_.houseDetail.house_id}}, ifOk([this, started] {
                             started();
                             close();
                           }));
  }

  Dorm& dorm_ = model<Dorm>();
  const int expandLev_ = dorm_.houseInfo.expansions() + 1;
};
WINDOW(DormRoomExpandWindow)

// A curtain before the room while it is being expanded. When it opens, the room is larger.
class DormRoomExpandWatingWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    onTap("close", [this] {
      closeWindow("dorm_room");
      close();
    });
    onTap("sure_btn", [this] {
      dorm_.finishExpandHouse({{"house_id", house_.house_id}}, ifOk([this] { timeEnd(); }));
    });
    Node& stage = *node("effect_pos");
    curtain_ = addDormEffect(stage, "chuanglian", Looping::No);
    moveCurtain("close", [this] { setShown({{"tip_container", true}}); });
    stage.add(make<Particles>("skeletons/ui_effect/dorm/chuang_particle_texture.plist"));
    updateTimeText();
    ticks_ = every(1, [this] {
      if (secondsLeft() < 0) return timeEnd();
      updateTimeText();
    });
  }

  // The expansion may have ended though its reply was lost.
  void loadState(Done loaded) override {
    if (std::exchange(isShown_, true)) return dorm_.toHouse(house_, std::move(loaded));
    loaded();
  }
  void showState() override {
    if (ticks_.running() && dorm_.houseInfo.expand_start_time <= 0) timeEnd();
  }

 private:
  int64_t secondsLeft() const { return house_.expansionEnd() - serverTime().getServerTime(); }

  void updateTimeText() {
    const int64_t left = std::max<int64_t>(secondsLeft(), 0);
    setTexts({{"tip_txt", tr("DORM_ROOM_EXPAND_TEXT5", timeFormatAsHMS(static_cast<double>(left)),
                             skipExpansionPrice(left))}});
  }

  void timeEnd() {
    ticks_.cancel();
    dorm_.toHouse(house_, ifOk([this] {
                    setShown({{"tip_container", false}, {"close", false}});
                    moveCurtain("open", [this] { after(0.2, [this] { close(); }); });
                  }));
  }

  void moveCurtain(const char* way, std::function<void()> moved) {
    if (curtain_) return curtain_->play(std::move(moved), false, {}, way);
    moved();
  }

  Dorm& dorm_ = model<Dorm>();
  const HouseRecord house_ = dorm_.houseInfo;
  bool isShown_ = false;
  Ref<SpineEffect> curtain_;
  Timer ticks_;
};
WINDOW(DormRoomExpandWatingWindow)

// The keys that the player could give up for building material.
class DormRoomExchangeWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    list("scroll")->setBounce(false);
    follow(selfPlayer());
  }

  void showState() override {
    std::vector<int> keys = tables::misc->houseKeyBlueId;
    std::ranges::copy(tables::misc->housekeyGreenId, std::back_inserter(keys));
    std::erase_if(keys, [](int key) { return itemCount(key) < 1; });
    list("scroll")->show(keys, [this](LayoutHost& cell, int key) {
      setItemBorder(*cell.node("icon"), key, {.num = itemCount(key), .forceNum = true});
      cell.onTap("icon", [this, key] { openWindow("sell_detail", {{"itemID", key}}); });
    });
  }
};
WINDOW(DormRoomExchangeWindow)

const Registered<Feature> wayToKeyExchange{
    {.name = "dorm_room_exchange", .function = FunctionID::ID_DORM_NORMAL}};

}  // namespace
}  // namespace vyn
