#include "base/names/constants.h"
#include "base/pictures/effect.h"
#include "base/pictures/star_row.h"
#include "base/tables/attr.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/tables/skill.h"
#include "base/windows/tied.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/growth/cost_tip.h"
#include "game/heroes/growth/fill_bar.h"
#include "game/heroes/pets/pet_care.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/pet_tables.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

namespace vyn {
namespace {

// "pet_main": one of the pets `heros`, at first the `current` one (from 1), with its food, gear
// and skills. Eggs are passed over.
class PetMainWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    for (int place = 1; const Value& entry : params["heros"]) {
      // The player's list may have been rebuilt since, as after a battle.
      const Ref<Pet> given = entry.as<Pet>();
      const Ref<Pet> pet = given ? selfPlayer().getPetByID(given->getPetID()) : given;
      if (place++ == params["current"].toInt()) current_ = pets_.size();
      if (pet && pet->isBorn()) pets_.push_back(pet);
    }
    if (pets_.empty()) return close();
    addTopSidebar(*this, {.rule = "PET_RULE", .ruleTitle = "PET_TITLE"});
    onTap("portrait", [this] { openWindow("cloud_pet_tips"); }, {.scale = PressScale()});
    setShown({{"previous", pets_.size() > 1}, {"next", pets_.size() > 1}});
    onTap("previous", [this] { turnTo(current_ + pets_.size() - 1); });
    onTap("next", [this] { turnTo(current_ + 1); });
    onTap("evolve", [this] { evolve(); });
    onTap("awaken", [this] { awaken(); });
    onTap("feed_all", [this] { feedToTheCap(); });
    onTap("wear_all", [this] { wearAll(); });
    onTap("advance", [this] { advance(); });
    tabs("pages")->setTabs({tr("PET_FOOD"), tr("PET_GEAR"), tr("PET_SKILLS")}, [this](size_t page) {
      setShown({{"food_page", page == 0}, {"gear_page", page == 1}, {"skill_page", page == 2}});
    });
    tabs("pages")->choose(0);
    current_ %= pets_.size();
    showFigure();
  }

  void showState() override { showPet(); }

  const Ref<Pet>& pet() const { return pets_[current_]; }

  void turnTo(size_t place) {
    current_ = place % pets_.size();
    showFigure();
    showPet();
  }

  // -- What is shown

  void showFigure() {
    const int home = pet()->getHomeSkinID();
    if (home > 0) picture("home")->setPicture(format("images/pet_homes/%d.png", home));
    setShown({{"home", home > 0}});
    node("figure")->removeAllChildren();
    node("figure")->addChild(figure_ = getHeroModel(*pet()));
  }

  void showPet() {
    const Pet& pet = *this->pet();
    const bool hasAllStars = pet.getStar() >= PET_TOTAL_STARS;
    node("stars")->removeAllChildren();
    addStars(*node("stars"), {.count = pet.getStar(), .picture = "windows/common/star_yellow.png"});
    picture("rank")->setPicture(format("windows/hero/quality_%d.png", pet.getColor()));
    fillBar(*node("bar"), pet.getExp() - pet.totalExp(pet.getLevel() - 1), pet.getAddExp());
    setTexts({{"name", pet.getName()},
              {"level", tr("UNIT_LEVEL_AND_POWER", pet.getLevel(), pet.getZhandouli())},
              {"exp", expText(pet)},
              {"evolve", tr("PET_EVOLVE", pet.getSuiPian(), piecesForStar())}});
    setShown({{"evolve", !hasAllStars}, {"awaken", petCare::isReadyToAwaken(pet)}});
    showRedPoint(*node("evolve"), petCare::isReadyToEvolve(pet));
    showRedPoint(*node("awaken"), petCare::isReadyToAwaken(pet));
    showFood();
    showGear();
    showSkills();
  }

  int piecesForStar() const { return StarLevelSuipian[pet()->getStar() + 1]; }

  // Shows what a step has made of the pet.
  Done grown(const char* sound) {
    return ifOk(
        [this, sound] {
          playSound(sound);
          figure_->win(false, [this] { figure_->idle(); });
          if (const auto light = createEffect("skeletons/ui_effect/effect_card/effect_card6")) {
            node("lights")->addChild(light);
            light->play([&light = *light] { light.run(removeSelf()); });
          }
          showPet();
        },
        [this] { showPet(); });
  }

  // -- Food

  void showFood() {
    list("foods")->show(tables::item->getPetUseItems(), [this](LayoutHost& cell, int item) {
      setItemBorder(*cell.node("icon"), item, {.num = itemCount(item), .forceNum = true});
      cell.setTexts({{"name", tables::item->name(item)},
                     {"about", tr("EXP_ITEM_DESC", tables::item->exp(item))}});
      cell.onTap("one", [this, item] { feed(item, 1); });
      cell.onTap("ten", [this, item] { feed(item, 10); });
    });
  }

  // No more is eaten than fits in.
  void feed(int item, int64_t max) {
    const int64_t room = pet()->totalExp(ownLevelCap()) - pet()->getExp();
    const int64_t each = std::max(tables::item->exp(item), 1);
    if (itemCount(item) < 1) return toast(tr("EXP_ITEM_ABSENCE"));
    if (room <= 0) return toast(tr("EXP_FULL"));
    petCare::feed(pet(), item, std::min({max, itemCount(item), (room + each - 1) / each}),
                  grown("train_exp_up"));
  }

  void feedToTheCap() {
    if (pet()->getLevel() >= ownLevelCap()) return toast(tr("ALREAY_MAX_LEV"));
    const ExpPotions food =
        expPotionsToReach(*pet(), ownLevelCap(), tables::item->getPetUseItems());
    if (food.exp <= 0) return toast(tr("EXP_ITEM_ABSENCE"));
    SelfDrinkTipWindow::open({{"items", food.costs()}, {"heroName", pet()->getName()}},
                             tied(*this, [this, food](const Value& agreed) {
                               if (agreed) petCare::feed(pet(), food, grown("train_lv_up"));
                             }));
  }

  // -- Gear

  void showGear() {
    list("gear")->show(std::array{1, 2, 3}, [this](LayoutHost& cell, int slot) {
      const Ref<Item> piece = pet()->getEquipByIndex(slot);
      const int id = piece->getTableID();
      cell.contentView()->setVisible(id > 0);
      if (id <= 0) return;
      const bool isWorn = piece->isCollected(), fits = piece->getLevel() <= pet()->getLevel();
      setItemBorder(*cell.node("icon"), id, {.gray = !isWorn});
      cell.onTap("icon", [this, slot] { showCard(slot); });
      cell.setTexts({{"name", piece->getName()},
                     {"state", isWorn  ? tr("PET_GEAR_WORN")
                               : !fits ? tr("PET_GEAR_LEVEL", piece->getLevel())
                                       : tr("PET_GEAR_HELD", itemCount(id))}});
      cell.setShown({{"wear", !isWorn && fits && itemCount(id) > 0}});
      cell.onTap("wear", [this, slot] { pet()->equipItems(slot, grown("hero_equip")); });
    });
    setShown({{"wear_all", !emptySlots(*pet()).empty()},
              {"advance", pet()->getColor() < tables::misc->maxPetColor}});
    for (int place = 1; int type : {AttributeType::HP, AttributeType::AD, AttributeType::AP,
                                    AttributeType::HUJIA}) {
      const std::string number = std::to_string(place++);
      setTexts({{"attr_" + number, tables::attr->name(type)},
                {"value_" + number, pet()->getShownAttr(type)}});
    }
  }

  // There the piece can be made, looked for and put on.
  void showCard(int slot) {
    const Ref<BaseWindow> card =
        vyn::openWindow("equip_confirm", {{"hero", pet()}, {"item_index", slot}, {"is_pet", true}});
    if (!card) return;
    card->events().listen(event::HERO_EQUIP_CHANGED, *this, [this](const Event&) {
      closeWindow("equip_confirm");
      grown("hero_equip")();
    });
  }

  void wearAll() {
    const EquipPlan plan = planOneKeyEquip(*pet(), playerBudget());
    if (plan.slots.empty()) return toast(tr("PET_GEAR_MISSING"));
    petCare::wear(pet(), plan, grown("hero_equip"));
  }

  void advance() {
    if (emptySlots(*pet()).empty()) return pet()->powerUp(grown("hero_upgrade"));
    const std::optional<EquipPlan> plan = planOneKeyPowerUp(*pet(), playerBudget());
    if (!plan) return toast(tr("PET_GEAR_MISSING"));
    AdvancedTipWindow::open(
        {{"items", plan->costs()}, {"heroName", pet()->getName()}, {"isPet", true}},
        tied(*this, [this, plan](const Value& agreed) {
          if (agreed) petCare::wearAndAdvance(pet(), *plan, grown("hero_upgrade"));
        }));
  }

  // -- Skills

  void showSkills() {
    std::vector<int> slots;
    for (int slot = 1; slot <= SKILL_INDEX::Awake; ++slot) {
      if (pet()->getSkillId(slot) != 0) slots.push_back(slot);
    }
    setTexts({{"books", tr("PET_BOOKS", selfPlayer().getBackpack().getSkillBookNum())}});
    list("skills")->show(slots, [this](LayoutHost& cell, int slot) {
      const int skill = pet()->getSkillId(slot), level = pet()->getSkillLevel(slot);
      setSkillBorder(*cell.node("icon"), skill);
      cell.setTexts({{"name", tables::skill->name(skill)},
                     {"desc", level > 0 ? skillText(skill, level) : tables::skill->desc(skill)},
                     {"level", level > 0 ? tr("PET_SKILL_LEVEL", level - PET_SKILL_EXTRA[slot])
                                         : tr("PET_SKILL_LOCKED")},
                     {"train", tr("PET_SKILL_TRAIN", tables::petSkillBook->getBookNum(level))}});
      cell.setShown({{"train", level > 0}});
      cell.onTap("train", [this, slot] { train(slot); });
    });
  }

  void train(int slot) {
    const int level = pet()->getSkillLevel(slot);
    if (level >= pet()->getSkillLimitLevel(slot)) return toast(tr("PET_SKILL_AT_LIMIT"));
    if (selfPlayer().getBackpack().getSkillBookNum() < tables::petSkillBook->getBookNum(level)) {
      return toast(tr("PET_BOOKS_MISSING"));
    }
    petCare::trainSkill(pet(), slot, grown("hero_upskill"));
  }

  // -- Stars and awakening

  void evolve() {
    if (pet()->getSuiPian() >= piecesForStar()) return pet()->evolution(grown("hero_upstar"));
    openWindow("stone", {{"hero", pet()}, {"itemComposeID", pet()->getSuiPianID()}});
  }

  void awaken() {
    const Value before{{"oldHeroID", pet()->getTableID()}, {"oldHeroForce", pet()->getZhandouli()}};
    petCare::awaken(pet(), ifOk([this, before] {
                      turnTo(current_);
                      openWindow("awake_complete", Value(before)
                                                       .set("newHeroID", pet()->getTableID())
                                                       .set("hero", pet())
                                                       .set("isPet", true));
                    }));
  }

  std::vector<Ref<Pet>> pets_;
  size_t current_ = 0;
  Ref<HeroAnimation> figure_;
};
WINDOW(PetMainWindow)

}  // namespace
}  // namespace vyn
