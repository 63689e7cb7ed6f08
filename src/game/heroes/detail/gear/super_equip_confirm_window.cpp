#include "base/names/constants.h"
#include "base/tables/attr.h"
#include "base/text/localizer.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/growth_tables.h"
#include "names/event.h"

namespace vyn {
namespace {

// The window "super_equip_confirm": the item in the slot `item_index` of a super `hero`. It is put
// on once, for which the window sends HERO_EQUIP_CHANGED on itself, and then enhanced with more of
// its kind.
class SuperEquipConfirmWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    slot_ = params["item_index"].toInt();
    onTap("equip", [this] { wear(); });
    onTap("enhance", [this] { enhance(1); });
    onTap("enhance_all", [this] { enhance(enhancementsAtHand(*hero_, slot_)); });
    onTap("get", [this] { openWindow("item_compose", {{"item", item()}}); });
  }

  void showState() override { showItem(); }

  Ref<Item> item() const { return hero_->getEquipByIndex(slot_); }

  static int copiesFor(int level) {
    return tables::superEquipEnhance->needNum(SuperEquipEnhanceTable::rowForLevel(level));
  }

  void showItem() {
    const Ref<Item> shown = item();
    const int level = hero_->getEquipLevel(slot_);
    const int limit = tables::superPartnerStar->equipLimit(hero_->getStar());
    const bool isWorn = level >= 0, goesOn = isWorn && level < limit;
    const bool hasAllStars = hero_->getStar() >= SUPER_HERO_TOTAL_STARS;
    const int possible = enhancementsAtHand(*hero_, slot_);

    node("icon")->removeAllChildren();
    setSpecialItemBorderNewUI(*node("icon"), shown->getTableID(), {.superLev = level});
    setTexts({{"name", shown->getName()},
              {"held", tr("SUPER_EQUIP_HELD", shown->getSelfNum())},
              {"level", isWorn ? tr("SUPER_EQUIP_LEVEL", level, limit) : ""},
              {"hint", !isWorn       ? tr("SUPER_EQUIP_NEEDS_LEVEL", shown->getLevel())
                       : goesOn      ? tr("SUPER_EQUIP_COST", copiesFor(level + 1))
                       : hasAllStars ? ""
                                     : tr("SUPER_EQUIP_LIMIT")},
              {"enhance_all", tr("SUPER_EQUIP_ENHANCE_TIMES", possible)}});
    setShown({{"equip", !isWorn},
              {"enhance", isWorn},
              {"enhance_all", possible > 1},
              {"get", possible <= 1}});
    button("equip")->setEnabled(shown->isInBackpack() && hero_->getLevel() >= shown->getLevel());
    button("enhance")->setEnabled(possible > 0);

    list("attributes")->show(shown->getAttr(), [=](LayoutHost& cell, const auto& attribute) {
      const auto [type, plain] = attribute;
      auto at = [&, type = type, plain = plain](int enhanced) {
        const double value =
            enhanced > 0 ? shown->getEnhanceEquipAttrByLevel(type, enhanced) : plain;
        return amountText(std::round(value * 10) / 10) + tables::attr->suffix(type);
      };
      cell.setTexts(
          {{"name", tables::attr->name(type)}, {"old", at(level)}, {"new", at(level + 1)}});
      cell.setShown({{"arrow", goesOn}, {"new", goesOn}});
    });
  }

  void wear() {
    hero_->equipItems(slot_, ifOk([this] {
                        events().send({event::HERO_EQUIP_CHANGED, {{"item_index", slot_}}});
                        close();
                      }));
  }

  void enhance(int levels) {
    const auto enhanced = [hero = hero_, slot = slot_, levels,
                           shown = Done(*this, [this] { showItem(); })] {
      hero->setEquips(hero->getEquips());  // gives its items their levels
      shown();
      const Ref<Item> item = hero->getEquipByIndex(slot);
      playSound("hero_equip");
      ifShown(hero, [&](HeroMainWindow& screen) { screen.playEnhance(*item, levels); });
    };
    hero_->enhanceSuperEquip({{"equip_index", slot_}, {"enhance_times", levels}},
                             doneIfOk(selfPlayer(), enhanced));
  }

  Ref<Hero> hero_;
  int slot_ = 0;
};

WINDOW(SuperEquipConfirmWindow)

}  // namespace
}  // namespace vyn
