// The windows of one land: what to plant on it, what to do for its plant, and how that is doing.

#include "base/pictures/effect.h"
#include "base/tables/battle_config.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "game/campus/garden/flower_facts.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr int flowerFrameQuality = 5;

// {land_id}
class GardenPlantWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int land = params["land_id"].toInt();
    const std::vector<int> flowers = garden_.getCanPlantFlower();
    selected_ = nth(flowers, 1);
    label("title")->setText(tr("GARDEN_PLANT_SELECT_TEXT", land));
    list("seeds")->show(flowers, [this](LayoutHost& cell, int flower) { showSeed(cell, flower); });
    updateDetail();
    onTap("plant_btn", [this, land] { garden_.plant(selected_, land, ifOk([this] { close(); })); });
    onTap("onekey_btn", [this] {
      confirm(tr("ACT_FARM_ONEKEY_SEEDING_CONFIRM"), [this] {
        garden_.plantAllLands();
        close();
      });
    });
  }

  void showState() override { list("seeds")->refresh(); }

  void showSeed(LayoutHost& cell, int flower) {
    const int seed = tables::activityGardenFlower->seedId(flower);
    setItemBorder(*cell.node("seed"), seed, {.num = itemCount(seed), .forceNum = true});
    cell.onTap("seed", [this, flower] { select(flower); }, {.limit = {unlimited, 5}});
    if (flower != selected_) return;
    if (const auto mark =
            createEffect("skeletons/ui_effect/event_centre_select/event_centre_select_eff")) {
      cell.node("mark")->add(mark).play({}, true);
    }
  }

  void select(int flower) {
    if (std::exchange(selected_, flower) == flower) return;
    list("seeds")->refresh();
    updateDetail();
  }

  void updateDetail() {
    const Garden::FlowerInfo info = Garden::getFlowerInfos(selected_);
    label("name")->setText(tables::activityGardenFlower->name(selected_));
    showFlowerFacts(*this, info);
    node("icon_container")->removeAllChildren();
    setSpriteBorder(*node("icon_container"), info.iconPath, {.quality = flowerFrameQuality});
  }

  Garden& garden_ = model<Garden>();
  int selected_ = 0;
};

// The bubble over a growing plant: {selectLandId, landItem, position}: the land's cell, and where
// its corner is in the main window.
class GardenSelectWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    id_ = params["selectLandId"].toInt();
    cell_ = params["landItem"].as<LayoutHost>();
    if (!cell_) throw Error("garden_select: the param landItem is missing");
    corner_ = {static_cast<float>(params["position"]["x"].number()),
               static_cast<float>(params["position"]["y"].number())};
    node("container")->setPosition(corner_);
    addBlockLayer({.color = {0, 0, 0, 0}});
    for (const char* name : {"water_gray", "fertilize_gray"}) GrayNode(*node(name));
    const bool isOwn = garden_.isSelfGarden();
    setShown(
        {{"water_gray", land().thirstyTime >= now()}, {"feed_bg", isOwn}, {"delete_bg", isOwn}});
    onTap("water_btn", [this] { water(); });
    onTap("delete_btn", [this] { offerDigging(); });
    node("feed_btn")->touch().listen([this](Touch& touch) { feedTouched(touch); });
    serverTime().every(1, *this, [this] {
      if (count_ != 0 || !node("container")->visible()) return;
      updateLandTime(land().endTime);
      if (!land().isRipe(now())) return;
      WindowManager::get().closeAbove(*this);
      close();
    });
  }

  void showState() override { showFertiliser(0); }

  static int64_t now() { return serverTime().getServerTime(); }
  static int64_t held() { return itemCount(tables::misc->activityGardenFertilizeItem); }
  GardenLand land() const { return garden_.land(id_); }

  void water() {
    if (land().thirstyTime > now()) return toast(tr("GARDEN_PLANT_TIP6"));
    garden_.water(id_, ifOk([this] { finishWith("activity_garden3", {22, 176}); }));
  }

  void offerDigging() {
    confirm(tr("GARDEN_PLANT_TIP7", id_, tables::activityGardenFlower->name(land().flower)),
            [this] { garden_.dig(id_, ifOk([this] { close(); })); });
  }

  void finishWith(const std::string& name, Point offset) {
    const Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/garden/" + name);
    if (!effect) return close();
    node("container")->setVisible(false);
    add(effect).setPosition(corner_ + offset);
    effect->play([this, effect = effect.get()] {
      effect->setVisible(false);
      after(0.1, [this] { close(); });
    });
  }

  // -- Fertilising: the longer the finger stays, the more is used

  void feedTouched(const Touch& touch) {
    if (touch.phase == Touch::Phase::Moved) return;
    feeding_.cancel();
    if (touch.phase != Touch::Phase::Began) return fertilize(std::min(count_, held()));
    count_ = 1;
    feeding_ = every(0.2, [this, repetitions = 0]() mutable {
      if (++repetitions >= 2) addFertiliser();
    });
  }

  int64_t ripeTime() const { return land().endTime - fertiliserSeconds() * count_; }

  void addFertiliser() {
    if (ripeTime() <= now() || held() <= count_) {
      feeding_.cancel();
      if (held() < count_) return;
    } else {
      ++count_;
    }
    updateLandTime(ripeTime());
    playDecreaseTime();
    showFertiliser(count_);
  }

  void showFertiliser(int64_t chosen) {
    const int64_t left = std::max<int64_t>(held() - chosen, 0);
    label("fertilize_num_txt")->setText(countText(left, "X"));
    setShown({{"fertilize", left > 0}, {"fertilize_gray", left == 0}});
  }

  void updateLandTime(int64_t ripe) {
    if (!land().isPlanted) return;
    cell_->label("state_text")
        ->setText(secondsToString(static_cast<double>(std::max<int64_t>(ripe - now(), 0))));
  }

  void playDecreaseTime() {
    const double rise = tables::battleConfig->floatAnimationDuration,
                 stay = tables::battleConfig->floatFadeOutDelay;
    Label& text = node("feed_bg")->add(createLabel(24, {253, 255, 0, 255}));
    text.setText("-" + tr("GARDEN_TIME_DECREASE_TIP", fertiliserSeconds() / 60));
    text.setShadow();
    text.setPosition(10, 70);
    text.run(sequence(together(moveBy(rise, {0, 100}),
                               sequence(delay(stay), fadeOut(std::max(rise - stay, 0.0)))),
                      removeSelf()));
  }

  void fertilize(int64_t count) {
    if (count > 0) {
      return garden_.fertilize(id_, static_cast<int>(count),
                               ifOk(
                                   [this] {
                                     finishWith("activity_garden1", {202, 176});
                                   },
                                   [this] {
                                     count_ = 0;
                                     showFertiliser(0);
                                   }));
    }
    count_ = 0;
    confirm(tr("GARDEN_PLANT_TIP17"), [this] {
      vyn::openWindow("garden_flower_shop");
      close();
    });
  }

  Garden& garden_ = model<Garden>();
  Ref<LayoutHost> cell_;
  Point corner_;
  int id_ = 0;
  int64_t count_ = 0;  // of fertilisers, from the press until they are used
  Timer feeding_;
};

// {land_id}
class GardenTipWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int id = params["land_id"].toInt();
    const GardenLand land = model<Garden>().land(id);
    const Garden::FlowerInfo info = Garden::getFlowerInfos(land.flower, &land);
    setTexts({{"title_text", tr("GARDEN_TIP_TITLE_TEXT", id)}, {"state_text", info.stateText}});
    showFlowerFacts(*this, info);
    setSpriteBorder(*node("icon_container"), info.iconPath, {.quality = flowerFrameQuality});
    addBlockLayer({.color = {0, 0, 0, 0}});
  }
};

}  // namespace

WINDOW(GardenPlantWindow)
WINDOW(GardenSelectWindow)
WINDOW(GardenTipWindow)

}  // namespace vyn
