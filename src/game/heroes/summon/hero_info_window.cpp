#include "base/pictures/star_row.h"
#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "game/heroes/detail/skills/skill_texts.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/FunctionID.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"

namespace vyn {
namespace {

// "hero_info": who the hero `partner_table_id` is. It shows the hero at a given `star` or `level`;
// without them the player's own one, if there is one, which can be raised from here.
class HeroInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int id = params["partner_table_id"].toInt();
    if (!tables::hero->hasHero(id)) return close();
    const bool isExample = params.has("star") || params.has("level");
    if (!isExample) hero_ = selfPlayer().getHeroIgnoreAwaken(id);
    const bool isOwn = static_cast<bool>(hero_);
    if (!isOwn) hero_ = Hero::uncollected(id, {{"star", params["star"]}, {"lev", params["level"]}});
    showHero(isOwn);
    if (!isOwn && !isExample) {
      // A way to its pieces may bring the hero itself.
      listen(event::HERO_ADDED, *this, [this, id](const Event&) {
        const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(id);
        if (!own || own == hero_) return;
        hero_ = own;
        showHero(true);
      });
    }
    onTap("train", [this] { openWindow("add_exp", {{"hero", hero_}}); });
    onTap("spirits", [this] {
      openWindow("hunqi", {{"heros", Value::list({hero_})}, {"current", 1}});
    });
    onTap("pieces", [this] {
      const Ref<Hero> own = selfPlayer().getHeroIgnoreAwaken(hero_->getFirstTableID());
      openAnew("stone", {{"hero", own ? own : Hero::uncollected(hero_->getTableID())},
                         {"itemComposeID", hero_->getSuiPianID()}});
    });
  }

  void showHero(bool isOwn) {
    for (const char* name : {"stars", "figure"}) node(name)->removeAllChildren();
    setTexts({{"title", hero_->getName()}, {"about", hero_->getDes()}});
    addStars(*node("stars"),
             {.count = hero_->getStar(), .picture = "windows/common/star_yellow.png"});
    node("figure")->addChild(getHeroModel(*hero_));
    showNumbers();
    if (isOwn) every(0.25, [this] { showNumbers(); });  // the windows over it change the hero
    showSkills();
    setShown({{"train", isOwn}, {"spirits", isOwn && isFuncOpen(FunctionID::ID_HUNQI)}});
  }

  void showSkills() {
    std::vector<int> slots;
    for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
      if (hero_->getSkillId(slot) > 0) slots.push_back(slot);
    }
    list("skills")->show(slots, [this](LayoutHost& cell, int slot) {
      const int skill = hero_->getSkillId(slot);
      setSkillBorder(*cell.node("icon"), skill);
      cell.setTexts({{"name", tables::skill->name(skill)}, {"desc", skillText(*hero_, slot)}});
    });
  }

  void showNumbers() {
    const Hero& hero = *hero_;
    setTexts({{"level", tr("UNIT_LEVEL_AND_POWER", hero.getLevel(), hero.getZhandouli())}});
    for (int place = 1;
         int type : {AttributeType::STRENGTH, AttributeType::WISE, AttributeType::AGILE,
                     AttributeType::HP, AttributeType::AD, AttributeType::AP}) {
      const std::string number = std::to_string(place++);
      setTexts({{"attr_" + number, tables::attr->name(type)},
                {"value_" + number, hero.getShownAttr(type)}});
    }
  }

  Ref<Hero> hero_;
};
WINDOW(HeroInfoWindow)

}  // namespace
}  // namespace vyn
