#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/windows/base_window.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/unit.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/rewards/item_desc.h"
#include "game/ui/rewards/reward.h"

namespace vyn {
namespace {

// A small panel that says what something is. It is as high as its text.
class ExplainingWindow : public BaseWindow {
 protected:
  void explain(const Value& name, const std::string& line, const Value& description) {
    setTexts({{"name", name}, {"num", line}, {"desc", description}});
    const Label& text = *label("desc");
    const float height = text.text().empty() ? 104 : text.contentSize().height + 120;
    const Size panel{node("container")->contentSize().width, height};
    setContentSize(panel);
    node("container")->setContentSize(panel);
    node("head")->setPosition(0, height);
  }
};

// The window "eco_tips": what a kind of money is good for. Its params are `name`, `des`, `num` (or
// a function that returns it), `backendName` (the money's name in the eco_type table) and `noBlock`
// for an opener that closes it.
class EcoTipsWindow : public ExplainingWindow {
 public:
  void willOpen(const Value& params) override {
    playSound("ui_tips");
    picture("item")->setPicture(tables::ecoType->getEcoPath(params["backendName"].text()));
    const Value& held = params["num"];
    explain(params["name"], tr("HAS_NUM", (held.isFunction() ? held() : held).integer()),
            params["des"]);
    // Any tap closes it, also one on the panel.
    if (!params["noBlock"]) addBlockLayer({.color = {0, 0, 0, 0}, .z = 2});
  }
};

// The window "new_item_tips": what an item, a hero or money is, while a finger holds the icon. Its
// params are `id` and, where the opener knows more than the tables, `name`, `desc`, `lev` and
// `quality` (a hero's level and frame) and `itemHeroList` (who lacks it, as {plusType, hero}).
class ItemTipsWindow : public ExplainingWindow {
 public:
  void willOpen(const Value& params) override {
    const int id = params["id"].toInt();
    const Reward thing{id};
    const std::string description = thing.isHero()
                                        ? tables::hero->getDes(id)
                                        : getItemDesc(id) + wantedBy(params["itemHeroList"]);
    if (params.has("quality")) {
      setAvatarBorder(id, *node("item"),
                      {.color = params["quality"].toInt(), .star = 0, .skipSuit = true});
    } else {
      thing.showIcon(*node("item"));
    }
    explain(params.has("name") ? params["name"] : thing.name(),
            params.has("lev") ? tr("NEED_LEV", params["lev"].integer()) : heldText(thing),
            params.has("desc") ? params["desc"] : description);
  }

 private:
  // Heroes aren't counted, nor is what nobody spends, such as experience.
  static std::string heldText(const Reward& thing) {
    if (thing.isHero()) return "";
    if (thing.id > 0) return tr("HAS_NUM", ownedCount(thing.id));
    const Value money = selfPlayer().changingFields()[tables::asset->backendName(thing.id)];
    return money.isNothing() ? "" : tr("HAS_NUM", money.integer());
  }
  // Those who could wear it at once are named first.
  static std::string wantedBy(const Value& heroes) {
    constexpr int maxNamed = 3;
    std::string names;
    int named = 0;
    for (int plusType : {1, 0}) {
      for (const Value& entry : heroes) {
        if (entry["plusType"].toInt() != plusType || ++named > maxNamed) continue;
        names += (named > 1 ? ", " : "") + entry["hero"].as<Unit>()->getName();
      }
    }
    if (named > maxNamed) names += " +" + std::to_string(named - maxNamed);
    return named > 0 ? "\n" + tr("ITEM_WANTED_BY", names) : "";
  }
};

WINDOW(EcoTipsWindow)
WINDOW(ItemTipsWindow)

}  // namespace
}  // namespace vyn
