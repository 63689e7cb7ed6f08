#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "base/windows/window_variant.h"
#include "game/heroes/detail/hero_page.h"
#include "game/ui/icons/hero_icon.h"
#include "names/HeroType.h"
#include "names/LevelUpType.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {

// The window "levelup" for a `hero` or pet that has gained a star or a colour. Its `vals` have
// oldStar and oldColor, and either newStar, or newColor with oldHP, newHP, oldForce and newForce.
// The `callback` is called once it has closed.
class HeroRiseWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setupContentView("windows/hero/detail/rise");
    addBlockLayer({.color = {20, 16, 40, 215}});
    callback_ = params["callback"];
    const Ref<Unit> hero = params["hero"].as<Unit>();
    const Value& vals = params["vals"];
    const bool isStar = params["type_"].toInt() == LevelUpType::EVOLVE;
    label("title")->setText(tr(isStar ? "HERO_RISE_STAR" : "HERO_RISE_RANK", hero->getName()));

    const int oldStar = vals["oldStar"].toInt(hero->getStar());
    setAvatarBorder(
        *hero, *node("before"),
        {.color = vals["oldColor"].toInt(hero->getColor()), .star = oldStar, .hideHouse = true});
    setAvatarBorder(*hero, *node("after"), {.hideHouse = true});
    onTap("background", [this] { close(); }, {.scale = PressScale()});
    node("after")->setScale(0);
    node("after")->run(sequence(delay(0.2), ease(Ease::BackOut, scaleTo(0.35, 1.25f))));
    if (isStar) return showGrowth(*hero, oldStar, vals["newStar"].toInt(oldStar + 1));
    showRank(*hero, vals);
  }

  void didClose(const Value&) override { callback_(); }

  void showGrowth(const Unit& hero, int oldStar, int newStar) {
    const std::pair<const char*, int> kinds[] = {
        {"HERO_BUTTON_LILIANGCHENGZHANG", HeroType::STRENGTH},
        {"HERO_BUTTON_ZHILICHENGZHANG", HeroType::WISE},
        {"HERO_BUTTON_MINJIECHENGZHANG", HeroType::AGILE}};
    for (const auto& [name, type] : kinds) {
      addLine(tr(name), tables::hero->getHeroAttrGrow(hero.getTableID(), type, oldStar),
              tables::hero->getHeroAttrGrow(hero.getTableID(), type, newStar));
    }
  }

  void showRank(const Unit& hero, const Value& vals) {
    addLine(tr("HERO_RISE_HEALTH"), vals["oldHP"], vals["newHP"]);
    addLine(tr("HERO_MAIN_POWER"), vals["oldForce"], vals["newForce"]);
    const int slot = Color2Quality[vals["newColor"].toInt()];
    if (slot == Color2Quality[vals["oldColor"].toInt()] || slot > SKILL_INDEX::Purple) return;
    if (const int skill = hero.getSkillId(slot)) {
      addLine(tr("HERO_RISE_SKILL"), "", tables::skill->name(skill));
    }
  }

  void addLine(const std::string& name, const Value& before, const Value& after) {
    BaseNode& line = node("lines")->add(loadCell("windows/hero/detail/change"));
    line.setTexts({{"name", name}, {"old", before}, {"new", after}});
    for (const char* text : {"name", "old"}) line.label(text)->setStyle("light");
    line.label("new")->setStyle("bright");
    const int position = static_cast<int>(node("lines")->children().size());
    line.setPosition(0, -line.contentSize().height * static_cast<float>(position));
    setItemAnimation(line, position + 1, 0.16);
  }

  Value callback_;
};

const Registered<WindowVariant> heroRise{
    {"levelup",
     [](const Value& params) {
       const int type = params["type_"].toInt();
       return type == LevelUpType::EVOLVE || type == LevelUpType::ADVANCE;
     },
     []() -> Ref<BaseWindow> { return make<HeroRiseWindow>(); }}};

}  // namespace
}  // namespace vyn
