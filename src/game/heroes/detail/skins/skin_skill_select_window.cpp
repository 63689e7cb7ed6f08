#include "base/tables/item.h"
#include "base/tables/skill.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/heroes/detail/skins/skin_use.h"
#include "game/state/hero/hero.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The window "skin_skill_select": whose skill a `hero` wears. Each of the `items` has item_id,
// skill_id, idx, is_equip and isHasTemp; the `callback` gets the idx, or 0 for none.
class SkinSkillSelectWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    hero_ = params["hero"].as<Hero>();
    callback_ = params["callback"];
    list("skills")->show(params["items"].items(), [this](LayoutHost& cell, const Value& choice) {
      const int skill = choice["skill_id"].toInt();
      setSkillBorder(*cell.node("icon"), skill);
      cell.setTexts({{"name", tables::skill->name(skill)},
                     {"skin", tables::item->name(choice["item_id"].toInt())},
                     {"desc", skillText(skill, hero_->getLevel())}});
      const bool isWorn(choice["is_equip"]);
      cell.setShown({{"wear", !isWorn}, {"take_off", isWorn}});
      cell.onTap("wear", [this, choice] { wear(choice); });
      cell.onTap("take_off", [this] { takeOff(); });
    });
  }

  void wear(const Value& choice) {
    int item = choice["item_id"].toInt();
    if (choice["isHasTemp"]) item = hero_->getTempSkinItemId(item);
    useSkin(hero_, item, chosen(choice["idx"].toInt()));
  }

  void takeOff() {
    Ask(selfPlayer(), mid::SKIN_CANCEL, {{"partner_id", hero_->getHeroID()}})
        .onOk([hero = hero_](const Value&) { hero->setSkinInfo(0); })
        .then(chosen(0));
  }

  // The opener is called even if this window has closed by then.
  Done chosen(int index) const {
    return doneIfOk(selfPlayer(), [index, callback = callback_] {
      callback(index);
      closeWindow("skin_skill_select");
    });
  }

  Ref<Hero> hero_;
  Value callback_;
};

WINDOW(SkinSkillSelectWindow)

}  // namespace
}  // namespace vyn
