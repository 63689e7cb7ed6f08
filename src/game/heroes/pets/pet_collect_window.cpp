#include "base/names/constants.h"
#include "base/pictures/star_row.h"
#include "base/tables/hero.h"
#include "game/heroes/growth/fill_bar.h"
#include "game/heroes/pets/hatch_timer.h"
#include "game/heroes/pets/pet_care.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The player's own, and after them those that are still to be found.
std::vector<Ref<Pet>> allPets() {
  std::vector<Ref<Pet>> pets = selfPlayer().getPets();
  for (int id : tables::hero->getPetsIgnoreShow()) {
    const bool isListed = tables::hero->isShow(id) && tables::hero->beforeAwaken(id) == 0;
    if (isListed && !selfPlayer().getPetIgnoreAwaken(id)) pets.push_back(Pet::uncollected(id));
  }
  return pets;
}

bool canGrow(const Pet& pet) {
  return petCare::isReadyToEvolve(pet) || petCare::isReadyToAwaken(pet);
}

// "pet_collect": a nest for every pet, with the pet, its egg, or what it takes to get one.
class PetCollectWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "PET_RULE", .ruleTitle = "PET_TITLE"});
    onTap("grounds", [this] { openAnew("sub_dev"); });  // which a fight may have left below
    follow(model<GlobalTimer>());
    every(1, [this] { showHatching(); });
    model<GlobalTimer>().checkIsMakingChild();
  }

  void showState() override {
    pets_ = allPets();
    list("pets")->show(pets_, [this](LayoutHost& nest, const Ref<Pet>& pet) {
      nest.setTexts({{"name", pet->getName()}});
      if (pet->isBorn()) return showGrown(nest, pet);
      nest.picture("egg")->setPicture(tables::hero->getEggImg(pet->getTableID()));
      nest.picture("egg")->setVisible(true);
      if (pet->isCollected()) return showEgg(nest, pet);
      showMissing(nest, pet);
    });
  }

  void showGrown(LayoutHost& nest, const Ref<Pet>& pet) {
    nest.node("figure")->addChild(getHeroModel(*pet));
    addStars(*nest.node("stars"),
             {.count = pet->getStar(), .picture = "windows/common/star_yellow.png"});
    nest.setTexts({{"state", tr("UNIT_LEVEL_AND_POWER", pet->getLevel(), pet->getZhandouli())},
                   {"action", tr("PET_VISIT")}});
    showRedPoint(*nest.node("action"), canGrow(*pet));
    nest.onTap("action", [pet] { openPet(*pet); });
  }

  void showEgg(LayoutHost& nest, const Ref<Pet>& pet) {
    nest.node("egg")->run(
        forever(sequence(delay(1.2), rotateTo(0.1, -8), rotateTo(0.2, 8), rotateTo(0.1, 0))));
    nest.setTexts({{"action", tr("PET_HATCH_NOW")}});
    nest.button("action")->setStyle("gold");
    showTimeLeft(nest, *pet);
    nest.onTap("action", [this, pet] {
      const int64_t price = pet->getClearCDCost(serverTime().getServerTime());
      offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("PET_HATCH_COST", price)},
            [this, pet] {
              pet->clearCD(ifOk([this, pet] {
                playSound("gain_window_sound");
                showState();
                openPet(*pet);
              }));
            });
    });
  }

  static void showTimeLeft(LayoutHost& nest, const Pet& pet) {
    const int64_t left = std::max<int64_t>(pet.getHatchTimeLeft().value_or(0), 0);
    const double whole = tables::hero->getHatchTime(pet.getTableID());
    nest.setShown({{"track", true}});
    nest.setTexts(
        {{"state", tr("PET_HATCHING")}, {"count", formatDuration(left, DurationStyle::TwoUnits)}});
    fillBar(*nest.node("bar"), whole - left, whole);
  }

  void showHatching() {
    for (size_t i = 0; i < pets_.size(); ++i) {
      const Ref<LayoutHost> nest = list("pets")->cell(i);
      if (nest && pets_[i]->getHatchTimeLeft()) showTimeLeft(*nest, *pets_[i]);
    }
  }

  void showMissing(LayoutHost& nest, const Ref<Pet>& pet) {
    const int needed = TotalStarSuipian[pet->getStar()];
    const bool hasEgg = itemCount(pet->getEgg()) > 0;
    nest.setShown({{"track", !hasEgg}});
    fillBar(*nest.node("bar"), pet->getSuiPian(), needed);
    nest.setTexts({{"count", format("%'d / %'d", pet->getSuiPian(), needed)},
                   {"state", tr(hasEgg ? "PET_HAS_EGG" : "PET_NEEDS_PIECES")},
                   {"action", tr(pet->canSummon() ? "PET_HATCH" : "ITEM_DETAIL_GAIN_WAY")}});
    if (pet->canSummon()) {
      nest.button("action")->setStyle("green");
      showRedPoint(*nest.node("action"), true);
      return nest.onTap("action", [this, pet] {
        pet->stoneSummonHero(ifOk([this] {
          showState();
          dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY);
        }));
      });
    }
    GrayNode(*nest.node("egg"));
    nest.onTap("action", [this, pet] {
      openWindow("stone", {{"hero", pet}, {"itemComposeID", pet->getSuiPianID()}});
    });
  }

  std::vector<Ref<Pet>> pets_;
};
WINDOW(PetCollectWindow)

// "sub_dev": the ways to grow besides levels and gear, as far as the game has them.
class SubDevWindow : public BaseWindow {
  struct Place {
    const char *feature, *key, *picture;
    int function;
  };

  void willOpen(const Value&) override {
    std::vector<Place> places{{"pet_collect", "PETS", "pets", FunctionID::ID_PET},
                              {"pet_campaign", "TOWER", "cloud_city", FunctionID::ID_PET},
                              {"wash_hero", "PRACTICE", "practice", FunctionID::ID_PRACTICE},
                              {"hunqi_campaign", "SPIRITS", "equipment", FunctionID::ID_HUNQI}};
    std::erase_if(places, [](const Place& place) { return !hasFeature(place.feature); });
    list("places")->show(places, [](LayoutHost& cell, const Place& place) {
      const std::string key = std::string("SUB_DEV_") + place.key;
      cell.picture("sign")->setPicture(format("images/icon/function/%s.png", place.picture));
      cell.setTexts({{"name", tr(key)},
                     {"about", isFuncOpen(place.function) ? tr(key + "_ABOUT")
                                                          : functionOpenTip(place.function)}});
      cell.onTap("go", [place] {
        if (requireFunction(place.function)) openFeature(place.feature);
      });
    });
  }
};
WINDOW(SubDevWindow)

const Registered<Feature> petsFeature{{.name = "pet_collect", .function = FunctionID::ID_PET}};
const Registered<ReopenAfterBattle> petsAfterBattle{
    {.names = {"pet_collect", "pet_main", "pet_stone"}, .order = 16}};
const Registered<HomeButton> petsButton{
    {.id = "pets",
     .bar = HomeBar::Bottom,
     .order = 15,
     .text = "PET_TITLE",
     .picture = "images/icon/function/pets.png",
     .function = FunctionID::ID_PET,
     .feature = "pet_collect",
     .hasNews = [] {
       return std::ranges::any_of(allPets(), [](const Ref<Pet>& pet) {
         return pet->canSummon() || (pet->isBorn() && canGrow(*pet));
       });
     }}};

}  // namespace
}  // namespace vyn
