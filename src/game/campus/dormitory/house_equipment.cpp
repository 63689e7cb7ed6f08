#include "game/campus/dormitory/house_equipment.h"

#include "base/data/lists.h"
#include "base/pictures/placing.h"
#include "base/tables/item.h"
#include "engine/graphics/material.h"
#include "game/campus/dormitory/dorm.h"
#include "game/items/equip/equip_windows.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {

bool mayUseDresser(const Hero& hero) {
  constexpr int minColor = 16;
  return hero.isSuper() || hero.getColor() >= minColor;
}

bool isCanEquip(const Ref<Hero>& hero) {
  const std::vector<int>& equips = hero->getHouseEquips();
  const int slots = std::min(hero->getStar(), static_cast<int>(equips.size()));
  for (int slot = 1; slot <= slots && mayUseDresser(*hero); ++slot) {
    if (nth(equips, slot) == 0 && itemCount(nth(hero->getDormItemList(), slot)) > 0) return true;
  }
  return false;
}

namespace {

bool hasInHouse(const Hero& hero, int item) {
  return item > 0 && isInTable(hero.getHouseEquips(), item);
}

// The slots of the resident `hero` of the house `house_id`. `callback` is called when it closes.
class DormEquipWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    params_ = params;
    hero_ = params["hero"].as<Hero>();
    setTexts({{"hint", tr("DORM_EQUIP_HINT", hero_->getName())}});
  }
  void willClose(const Value&) override { params_["callback"](); }
  void showState() override { layout(); }

 private:
  void layout() {
    for (int slot = 1; slot <= houseEquipSlots; ++slot) {
      Node& place = *node("pos" + std::to_string(slot));
      const int item = nth(hero_->getDormItemList(), slot);
      place.removeAllChildren();
      if (item <= 0) continue;
      showSlot(place, slot, item);
      onTap(place, [this, slot, item] {
        openWindow("dorm_equip_confirm", {{"house_id", params_["house_id"]},
                                          {"index", slot},
                                          {"hero", hero_},
                                          {"item_id", item},
                                          {"callback", [this] { layout(); }}});
      });
    }
  }

  void showSlot(Node& place, int slot, int item) {
    const std::string& bare = tables::item->transparentIcon(item);
    Sprite& icon = addPicture(place, bare.empty() ? tables::item->icon(item) : bare, centerAnchor,
                              middleOf(place));
    if (hasInHouse(*hero_, item)) return;
    icon.setMaterial(Material::gray(0.2f, 0.3f, 0.5f, 0.1f));
    const std::string color = itemCount(item) > 0 && slot <= hero_->getStar() ? "green" : "white";
    addPicture(place, "windows/dorm/room_equip/" + color + "_plus.png", centerAnchor,
               middleOf(place))
        .setName(color + "_plus");
  }

  Value params_;
  Ref<Hero> hero_;
};
WINDOW(DormEquipWindow)

// The card of the slot `index`. `callback` is called when its item was made or put on.
class DormEquipConfirmWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    params_ = params;
    hero_ = params["hero"].as<Hero>();
    slot_ = params["index"].toInt();
    item_ = hero_->getDormEquipItemByIndex(slot_);
    const int item = item_->getTableID();
    if (hasInHouse(*hero_, item)) item_->setCollected();
    showItemIcon(*node("icon"), item);
    setTexts({{"label_name", tables::item->name(item)}, {"label_desc", tables::item->desc2(item)}});
    setShown({{"btn_equipment_backpack", false}});
    node("button")->setPosition(background()->contentSize().width / 2,
                                node("button")->position().y);
    onTap("button", [this] { act(); });
  }
  void showState() override { update(); }

  void didOpen(const Value&) override {
    addBlockLayer({.touchEnded = [] { closeWindow("item_compose"); }});
  }

 private:
  enum class State { Quit, GainWay, Equip, Compose };

  State state() const {
    const bool isHeld = itemCount(item_->getTableID()) > 0;
    if (item_->isCollected()) return State::Quit;
    if (!isHeld && item_->getCompose(1) == 0) return State::GainWay;
    if (slot_ > hero_->getStar()) return State::Quit;
    return isHeld ? State::Equip : State::Compose;
  }

  std::string levelText() const { return tr("ITEM_EREQUIRED_LEVEL", item_->getLevel()); }

  void update() {
    showHeldCount(*this, "label_own_value", "label_own2", itemCount(item_->getTableID()));
    listEquipAttrs(*list("list"), *item_, *hero_);
    const bool isWorn = item_->isCollected(), lacksStar = slot_ > hero_->getStar();
    const bool isBarred = !isWorn && (lacksStar || hero_->getLevel() < item_->getLevel());
    setTexts({{"label_tips1", isWorn && item_->getLevel() > 0 ? levelText() : tr("ITEM_BIND_TIP")},
              {"label_tips2", lacksStar ? tr("EQUIP_STAR_CONDITiON_TIP", slot_) : levelText()}});
    setShown({{"label_tips1", !isBarred},
              {"label_tips2", isBarred},
              {"text_ok", state() == State::Quit},
              {"text_equip", state() == State::Equip},
              {"compose_formula", state() == State::Compose},
              {"gain_way", state() == State::GainWay}});
  }

  void act() {
    if (state() == State::Quit) return leave();
    if (state() == State::Equip) return equipItems();
    const Ref<BaseWindow> recipe = vyn::openWindow(
        "item_compose", {{"item", item_}, {"isCompose", state() == State::Compose}});
    if (!recipe) return;
    recipe->events().listen(event::ITEM_CHANGED, *this,
                            [this](const Event&) { params_["callback"](); });
  }

  void equipItems() {
    if (hero_->getLevel() < item_->getLevel()) return toast(levelText());
    const int item = item_->getTableID();
    const auto putOn = [hero = hero_, slot = slot_, item] { hero->setHouseEquip(slot, item); };
    const Done shown = ifOk([this] {
      params_["callback"]();
      leave();
    });
    model<Dorm>().houseEquip({{"house_id", params_["house_id"]}, {"index", slot_}}, item,
                             shown.after(selfPlayer(), putOn));
  }

  void leave() {
    closeWindow("item_compose");
    close();
  }

  Value params_;
  Ref<Hero> hero_;
  Ref<Item> item_;
  int slot_ = 0;
};
WINDOW(DormEquipConfirmWindow)

}  // namespace
}  // namespace vyn
