#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/heroes/detail/awake_missions.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/awakening.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/progress/story_data.h"
#include "names/AwakeType.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The six things that the hero's colour asks for.
class EquipmentPage : public HeroPage {
 public:
  explicit EquipmentPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/equipment", HeroPart::Equipment) {}

 private:
  void build() override {
    for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) {
      const Ref<BaseNode>& cell = slots_.emplace_back(loadCell("windows/hero/equip"));
      cell->setName("equip_container" + std::to_string(slot));
      cell->setAnchor(0.5f, 0.5f);
      node("pos_node" + std::to_string(slot))->addChild(cell);
      onTap(*cell, [this, slot] { tapped(slot); },
            {.scale = PressScale::times(0.95f), .limit = {10, 10}});
    }
  }

  void refresh(unsigned) override {
    for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) showSlot(*slots_[slot - 1], slot);
  }

  bool mayAwaken() const {
    return !awakeMissions().isHasAwakeOpen(AwakeType::HERO) &&
           tables::hero->isCanAwaken(hero().getTableID()) == 1 &&
           hero().getLevel() >= tables::misc->awakenOpenLev;
  }
  bool mayAwakenAgain() const {
    return hero().canOpenAwakeTwiceMission() &&
           !awakeMissions().isHasAwakeOpen(AwakeType::HERO_TWICE);
  }

  void showSlot(BaseNode& cell, int slot) {
    const Ref<Item> item = hero().getEquipByIndexShow(slot);
    const int id = item->getTableID();
    const bool isWorn = item->isCollected(), awakens = tables::item->isAwakenItem(id) == 1;
    const bool isCovered = !isWorn && (id == 0 || awakens) && needsAwakeMission(hero());
    const bool isLacked = !isWorn && !isCovered && id != 0;
    const bool isHeld = isLacked && item->isInBackpack();
    const bool isAtHand = isHeld || (isLacked && item->isHasMaterial());
    const bool canWear = isAtHand && hero().getLevel() >= item->getLevel();
    const bool canEnhance = isWorn && enhancementsAtHand(hero(), slot) > 0;

    Node& icon = *cell.node("icon");
    icon.removeAllChildren();
    if (!isCovered && id != 0) {
      if (hero().hasSuperRules()) {
        setSpecialItemBorderNewUI(icon, id, {!isWorn, hero().getEquipLevel(slot)});
      } else {
        setItemBorder(icon, id, {.gray = !isWorn});
      }
    }
    cell.setShown({{"awake_equip_hide", isCovered},
                   {"green_plus", canWear},
                   {"white_plus", isAtHand && !canWear},
                   {"green_label", canWear || canEnhance},
                   {"gray_label", isLacked && !canWear},
                   {"arrow", canEnhance}});
    if (canEnhance || isLacked) {
      const char* status = canEnhance  ? "HERO_MAIN_TEXT_56"
                           : !isAtHand ? "HERO_MAIN_NO_ITEM"
                           : !isHeld   ? "HERO_MAIN_CAN_COMPOSE"
                           : canWear   ? "HERO_MAIN_HAVE_ITEM"
                                       : "HERO_MAIN_NO_EQUIP";
      cell.label(canWear || canEnhance ? "green_label" : "gray_label")->setText(tr(status));
    }
    const int enchanted = isCovered ? 0 : item->getFumoLev();
    for (int star = 1; star <= MAX_STAR_LEVEL; ++star) {
      cell.node("blue_star" + std::to_string(star))->setVisible(star <= enchanted);
    }
    showEffect(cell, HeroMainEffect::AwakenItem, isCovered ? mayAwaken() : canEnhance);
    showEffect(cell, HeroMainEffect::AwakeTwice, !isCovered && awakens && mayAwakenAgain());
  }

  void tapped(int slot) {
    constexpr int guidedSlot = 5;
    closeWindow("guide");
    if (slot == guidedSlot && guideStep() == GuideStoryType::GUIDE_EQUIP_TWO) {
      selfPlayer().sendOperationLog(StatID::ID_CLICK_HERO_ITEM);
    }
    const Ref<Item> item = hero().getEquipByIndexShow(slot);
    if (item->getTableID() <= 0 || tables::item->isAwakenItem(item->getTableID()) == 1) {
      if (needsAwakeMission(hero())) return openAwakeMission(screen_, *item);
      if (mayAwakenAgain()) return openAwakeTwiceMission(screen_);
    }
    showItemDetail(slot);
  }

  void showItemDetail(int slot) {
    const Ref<BaseWindow> window =
        openWindow(hero().hasSuperRules() ? "super_equip_confirm" : "equip_confirm",
                   {{"hero", &hero()}, {"item_index", slot}});
    if (!window) return;
    window->events().listen(event::HERO_EQUIP_CHANGED, *this,
                            [this, slot](const Event&) { worn(slot); });
  }

  void worn(int slot) {
    playEffect(*slots_[slot - 1], HeroMainEffect::AddItem);
    screen_.cheer(hero().getEquipByIndexShow(slot)->getAttrFloat(hero().getHeroType()));
    screen_.refresh(HeroPart::Growth);
    closeWindows({"equip_confirm", "super_equip_confirm", "item_compose"});
    screen_.updateCollectWindow();
    model<BottomMarks>().checkEquipableAndSummon();
    playSound("hero_equip");
  }

  std::vector<Ref<BaseNode>> slots_;
};

}  // namespace

Ref<HeroPage> makeEquipmentPage(HeroMainWindow& screen) { return make<EquipmentPage>(screen); }

}  // namespace vyn
