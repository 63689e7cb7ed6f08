#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/add_layout.h"
#include "game/campus/dormitory/dorm.h"
#include "game/campus/dormitory/room_view/dorm_effect.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/AwakeTwiceStage.h"

// The ways to a room: by its door in the building, or from the list of all houses.
namespace vyn {
namespace {

// `illusion_skin_id` is 0 for its look before the awakening, 1 for that after it, or a model.
int modelOfResident(const Value& record) {
  if (!record.has("illusion_skin_id")) return record["current_skin_id"].toInt();
  const HeroTable& heroes = *tables::hero;
  const int id = record["table_id"].toInt(), illusion = record["illusion_skin_id"].toInt();
  const int first = heroes.beforeAwaken(id);
  if (illusion == 0) return heroes.modelID(first > 0 ? first : id);
  return illusion == 1 ? heroes.modelID(first > 0 ? id : heroes.afterAwaken(id)) : illusion;
}

void showFirstResident(Node& container, const HouseRecord& house) {
  const Value& first = house.partner_infos[0];
  if (first.isNothing()) return;
  setAvatarBorder(first["table_id"].toInt(), container,
                  {.color = first["color"].toInt(),
                   .star = first["star"].toInt(),
                   .awakeTwice = first["twice_awake_stage"].toInt() == AwakeTwiceStage::COMPLETE,
                   .modelId = modelOfResident(first),
                   .skipSuit = !model<Dorm>().isSelfDorm()});
}

std::vector<int> heldKeysOf(int kind) {
  std::vector<int> keys = tables::dormHouseKey->getAllKeysByType(kind);
  std::erase_if(keys, [](int key) { return itemCount(key) < 1; });
  return keys;
}

// The floors of the building `floorType`, from the top down.
class FloorViewWindow : public BaseWindow, public HouseListScreen {
 public:
  void willOpen(const Value& params) override {
    list("floor_list")->setBounce(false);
    onTap("btn_lounge", [this] { dorm_.toLoungeHouse(); });
    for (const DormBuilding& building : dormBuildings) {
      const std::string name = building.name;
      addDormEffect(*node(name + "_effect"), "dorm_guidepost", Looping::Yes);
      onTap("btn_" + name, [this, &building] {
        if (dorm_.checkDormOpen(building.function)) return show(building);
        toast(tr("DORM_LIMIT_1"));
      });
      if (building.kind == params["floorType"].toInt()) building_ = &building;
    }
    show(*building_);
  }

  void showState() override { updateListInfo(false); }

  void updateListInfo(bool showUnlock) override {
    const Floors floors = floorsOf(houses());
    if (showUnlock && floors.hasGrown) playUnlockEffect();
    floors_ = floors.count;
    list("floor_list")->showCount(static_cast<size_t>(floors_), [this](LayoutHost& cell, size_t i) {
      showFloor(cell, floors_ - static_cast<int>(i));
    });
  }

 private:
  const std::vector<HouseRecord>& houses() const { return dorm_.housesOf(building_->kind); }

  void show(const DormBuilding& shown) {
    building_ = &shown;
    for (const DormBuilding& building : dormBuildings) {
      const std::string name = building.name;
      showChosen(*button("btn_" + name), &building == &shown);
      button("btn_" + name)->touch().setEnabled(&building != &shown);
      setShown({{name + "_effect", &building == &shown}});
    }
    updateListInfo(false);
    CellList& floors = *list("floor_list");
    floors.scrollTo(dorm_.isSelfDorm() ? 0 : floors.lastPosition());
  }

  void showFloor(LayoutHost& cell, int floor) {
    cell.picture("bg")->setPicture(
        format("windows/dorm/floor_view/%s_floor_%d.png", building_->name, std::min(floor, 2)));
    for (int pos = 1; pos <= roomsOnFloor(floor); ++pos) {
      showSlot(*cell.node("slot_" + std::to_string(pos)), floor, pos);
    }
  }

  void showSlot(Node& slot, int floor, int pos) {
    const HouseRecord* house = houseAt(houses(), floor, pos);
    const bool isHidden = house && house->is_hide && !dorm_.isSelfDorm();
    const std::string look = !house                         ? "lock_room"
                             : isHidden                     ? "invisable_room"
                             : house->partner_infos.empty() ? "empty_room"
                                                            : "full_room";
    BaseNode& door = addLayout(slot, "windows/dorm/floor_view/" + look);
    door.setName(look + "_" + std::to_string(pos));
    auto tapped = [&](std::function<void()> action) {
      door.onTap(door, std::move(action), {.swallow = false, .scale = PressScale()});
    };
    if (!house) return tapped([this, floor, pos] { unlock(floor, pos); });
    if (isHidden) return tapped([] { toast(tr("DORM_ROOM_INVISABLE")); });

    door.setTexts({{"room_name", house->shownName()}});
    if (house->expansions() > 0) {
      addDormEffect(*door.background(), "kuojian_name", Looping::Yes,
                    door.node("room_name")->position());
    }
    if (const Ref<Node> face = door.nodeByName("hero_avatar")) showFirstResident(*face, *house);
    tapped([this, house = *house] { dorm_.toHouse(house); });
  }

  void unlock(int floor, int pos) {
    if (!dorm_.isSelfDorm()) return;
    if (heldKeysOf(building_->kind).empty()) return toast(tr("DORM_HAS_NO_KEY"));
    auto turnKey = [this, floor, pos] {
      const auto cell = list("floor_list")->cell(static_cast<size_t>(floors_ - floor));
      if (!cell) return;
      Node& slot = *cell->node("slot_" + std::to_string(pos));
      addDormEffect(slot, "dorm_key", Looping::No, middleOf(slot) - Point{0, 10});
    };
    openWindow(
        "select_key",
        {{"keyType", building_->kind}, {"floor", floor}, {"pos", pos}, {"callback", turnKey}});
  }

  void playUnlockEffect() {
    node("floor_effect")->removeAllChildren();
    if (auto effect = addDormEffect(*node("floor_effect"), "dorm_floor", Looping::No)) {
      effect->run(sequence(delay(2.5), removeSelf()));
    }
  }

  Dorm& dorm_ = model<Dorm>();
  const DormBuilding* building_ = dormBuildings;
  int floors_ = 0;
};
WINDOW(FloorViewWindow)

// Asks which key to use for the door at `floor` and `pos` of the building `keyType`.
class SelectKeyWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    list("keys")->show(heldKeysOf(params["keyType"].toInt()), [=, this](LayoutHost& cell, int key) {
      setItemAndAddTips(*cell.node("icon"), key, itemCount(key));
      cell.setTexts({{"name", tables::item->name(key)}, {"desc", tables::item->desc1(key)}});
      cell.onTap("use_btn", [=, this] { use(key, params); });
    });
  }

 private:
  void use(int key, const Value& door) {
    model<Dorm>().openHouse(
        {{"item_id", key}, {"floor", door["floor"]}, {"pos", door["pos"]}}, ifOk([this, door] {
          withWindow<HouseListScreen>("floor_view",
                                      [](HouseListScreen& view) { view.updateListInfo(true); });
          door["callback"]();
          close();
        }));
  }
};
WINDOW(SelectKeyWindow)

// All houses of the dormitory on show, but those that are hidden from visitors. At home it also
// leads to the workshops.
class MyHouseWindow : public BaseWindow, public HouseListScreen {
 public:
  void willOpen(const Value&) override {
    setShown({{"btn_factory", dorm_.isSelfDorm()}, {"btn_exchange", dorm_.isSelfDorm()}});
    onTap("btn_factory", [this] { openWindow("furniture_factory"); });
    onTap("btn_exchange", [this] { openWindow("dorm_room_exchange"); });
  }

  void showState() override { updateListInfo(false); }

  void updateListInfo(bool) override {
    std::vector<HouseRecord> all;
    for (const auto& [kind, houses] : dorm_.dormBaseInfo) {
      all.insert(all.end(), houses.begin(), houses.end());
    }
    if (!dorm_.isSelfDorm()) {
      std::erase_if(all, [](const HouseRecord& house) { return house.is_hide; });
    }
    list("list")->show(all, [this](LayoutHost& cell, const HouseRecord& house) {
      showFirstResident(*cell.node("hero_avatar"), house);
      cell.setTexts(
          {{"room_name", house.shownName()},
           {"residents", tr("DORM_HOUSE_RESIDENTS", tables::dormHouseType->name(house.kind()),
                            house.partner_infos.size(), house.heroNumLimit())},
           {"praise", house.praise_num}});
      cell.onTap("enter_btn", [this, house] { dorm_.toHouse(house); });
    });
  }

 private:
  Dorm& dorm_ = model<Dorm>();
};
WINDOW(MyHouseWindow)

// A room may have been opened though the reply was lost.
void reloadHouses(Done done) { model<Dorm>().reloadHouses(std::move(done)); }
const Registered<Feature> floorsOnShow{{.name = "floor_view", .load = reloadHouses}};
const Registered<Feature> housesOnShow{{.name = "my_house", .load = reloadHouses}};

}  // namespace
}  // namespace vyn
