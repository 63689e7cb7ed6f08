#include "game/heroes/detail/hero_raising.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/windows/tied.h"
#include "game/heroes/detail/gear/one_key_equip_tip_window.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/portrait/hero_effects.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/player/bottom_marks.h"
#include "names/AttributeType.h"
#include "names/HeroType.h"
#include "names/LevelUpType.h"
#include "names/event.h"

namespace vyn {
namespace {

using Gains = std::map<int, double>;

void tellOfGrowth(const Ref<Hero>& hero, const char* sound, unsigned alsoChanged = 0) {
  ifShown(hero, [&](HeroMainWindow& screen) {
    screen.refresh(HeroPart::Growth | alsoChanged);
    playSound(sound);
  });
  dispatchEvent(event::HERO_CELL_REFRESH, {{"tableID", hero->getTableID()}});
  model<BottomMarks>().checkEquipableAndSummon();
}

void celebrateGains(const Ref<Hero>& hero, const char* effect, const Gains& gains) {
  ifShown(hero, [&](HeroMainWindow& screen) {
    if (effect) screen.playOnFigure(effect);
    screen.cheer(screen.getFloatAttrs(gains));
  });
}

// -- Stars

void evolveFor(HeroMainWindow& screen, int64_t price) {
  const Ref<Hero> hero = screen.hero();
  const int oldStar = hero->getStar();
  auto raised = [hero, oldStar](const Value&) {
    Gains gains;
    for (int type : {HeroType::STRENGTH, HeroType::WISE, HeroType::AGILE}) {
      auto at = [&](int star) {
        return tables::hero->getHeroMainAttr(hero->getTableID(), type, star, hero->getLevel());
      };
      gains[type] = at(oldStar + 1) - at(oldStar);
    }
    tellOfGrowth(hero, "hero_upstar", HeroPart::Card | HeroPart::Tabs);
    Value vals{{"oldStar", oldStar}, {"newStar", oldStar + 1}};
    if (!hero->hasSuperRules()) vals.set("oldColor", hero->getColor());
    ifShown(hero, [&](HeroMainWindow&) {
      openWindow("levelup",
                 {{"type_", LevelUpType::EVOLVE},
                  {"hero", hero},
                  {"vals", vals},
                  {"callback", [=] { celebrateGains(hero, HeroMainEffect::Evolve, gains); }}});
    });
  };
  offer(screen, {.cost = {{MANA_ICON, price}}, .words = tr("EVOLVE_PRICE", price)},
        [=] { hero->evolution(doneIfOk(selfPlayer(), raised)); });
}

// -- Colours

// The hero as it stood before the request.
Value rankOf(const Hero& hero) {
  return {{"oldStar", hero.getStar()},
          {"oldColor", hero.getColor()},
          {"oldHP", hero.getShownAttr(AttributeType::HP)},
          {"oldForce", hero.getZhandouli()}};
}

void finishRank(const Ref<Hero>& hero, Value vals, const Value& restored) {
  tellOfGrowth(hero, "hero_upgrade", HeroPart::Skins);
  const double gain = JINJIE_ATTR_RATE * (hero->getColor() - 1);
  const Gains gains{{HeroType::STRENGTH, gain}, {HeroType::WISE, gain}, {HeroType::AGILE, gain}};
  if (hero->getColor() == vals["oldColor"].toInt()) return celebrateGains(hero, nullptr, gains);

  vals.set("newColor", hero->getColor())
      .set("newHP", hero->getShownAttr(AttributeType::HP))
      .set("newForce", hero->getZhandouli());
  auto ended = [=] {
    if (!restored.empty()) {
      openWindow("alert_award", {{"awards", restored}, {"name", tr("FUMO_RESTORE_NAME")}});
    }
    celebrateGains(hero, HeroMainEffect::Upgrade, gains);
  };
  ifShown(hero, [&](HeroMainWindow& screen) {
    screen.run(call([=] {
      openWindow(
          "levelup",
          {{"type_", LevelUpType::ADVANCE}, {"hero", hero}, {"vals", vals}, {"callback", ended}});
    }));
  });
}

// -- Plans

// What a plan costs, as the windows that ask for it list it. The id 0 is gold.
Value costsOf(const EquipPlan& plan, const Hero& hero) {
  return {{"items", plan.costs()}, {"heroName", hero.getName()}};
}

// The server decides which slots it fills, so the bag follows what it has done.
EquipPlan planForFilled(Hero& before, const Hero& after) {
  for (int slot : emptySlots(after)) before.wear(slot);
  Budget budget = playerBudget();
  budget.gold = std::numeric_limits<int64_t>::max();
  return planOneKeyEquip(before, budget);
}

}  // namespace

void raiseStar(HeroMainWindow& screen) {
  model<SkillTraining>().send();
  const Hero& hero = *screen.hero();
  if (hero.canEnvolve()) evolveFor(screen, tables::star->evolvePrice(hero.getStar() + 1));
}

void raiseSuperStar(HeroMainWindow& screen) {
  evolveFor(screen, tables::superPartnerStar->manaCost(screen.hero()->getStar() + 1));
}

void raiseRank(HeroMainWindow& screen) {
  model<SkillTraining>().send();
  const Ref<Hero> hero = screen.hero();
  auto refused = [] { toast(tr("CANNOT_EVOLVE")); };
  const bool lacksGear = !emptySlots(*hero).empty();
  const bool isTop = hero->hasSuperRules() || hero->getColor() >= selfPlayer().maxHeroColor;
  if (lacksGear) refused();
  if (isTop) refused();
  if (lacksGear || isTop) return;
  auto send = [hero, refused, before = rankOf(*hero)] {
    hero->powerUp(doneIfOk(
        selfPlayer(), [=](const Value& reply) { finishRank(hero, before, reply["restore_items"]); },
        refused));
  };
  const int enchanted =
      hero->isHaveAwakenItem() ? hero->getWithoutAwakeFumoCount() : hero->getFumoCount();
  if (enchanted == 0) return send();
  screen.confirm(Value::list({tr("ALERT_POWER_UP1", hero->getName()), tr("ALERT_POWER_UP2")}),
                 send);
}

void raiseRankWithOneClick(HeroMainWindow& screen) {
  model<SkillTraining>().send();
  const Ref<Hero> hero = screen.hero();
  const std::optional<EquipPlan> plan = planOneKeyPowerUp(*hero, playerBudget());
  if (!plan) return screen.CheckOneClick();
  auto answered = [hero, plan = *plan](const Value& agrees) {
    if (!agrees) return;
    hero->oneKeyPowerUp(doneIfOk(selfPlayer(), [=, before = rankOf(*hero)](const Value& reply) {
      plan.applyTo(*hero);
      finishRank(hero, before, reply["restore_items"]);
    }));
  };
  AdvancedTipWindow::open(costsOf(*plan, *hero), tied(screen, answered));
}

void equipWithOneKey(HeroMainWindow& screen) {
  const Ref<Hero> hero = screen.hero();
  const EquipPlan offer = planOneKeyEquip(*hero, playerBudget());
  if (offer.slots.empty()) return screen.CheckOneClick();
  auto answered = [hero, &screen](const Value& agrees) {
    if (!agrees) return;
    screen.playOnFigure(HeroMainEffect::Upgrade);
    hero->oneKeyEquip(
        doneIfOk(selfPlayer(), [hero, before = Hero::from(hero->toParams())](const Value&) {
          const EquipPlan plan = planForFilled(*before, *hero);
          plan.applyTo(*hero);
          Gains gains;
          for (int slot : plan.slots) {
            for (const auto& [type, value] : hero->getEquipByIndex(slot)->getAttr())
              gains[type] += value;
          }
          ifShown(hero, [&](HeroMainWindow& shown) { shown.cheer(gains); });
          tellOfGrowth(hero, "hero_upgrade", HeroPart::Skins);
        }));
  };
  OneKeyEquipTipWindow::open(costsOf(offer, *hero), tied(screen, answered));
}

}  // namespace vyn
