#include "game/heroes/classic_view/hero_detail_window.h"

#include <cmath>

#include "base/node_limits.h"
#include "base/pictures/hero_signs.h"
#include "base/pictures/placing.h"
#include "base/tables/skill.h"
#include "base/widgets/menus.h"
#include "game/heroes/classic_view/classic_hero.h"
#include "game/ui/window.h"
#include "names/HeroAttribute.h"

namespace vyn {

WINDOW(HeroDetailWindow)

HeroDetailWindow::HeroDetailWindow() = default;
HeroDetailWindow::~HeroDetailWindow() = default;

void HeroDetailWindow::willOpen(const Value&) {
  menu_ = node("skills")->add(make<TipsMenu>(), 1);
  const Ref<TipsLayer> tips = make<TipsLayer>();
  tips->setName("skill_tips");
  tips->setWidth(369);
  tips->setPosition(node("skills")->fromWorld(toWorld({80, 220})));
  menu_->setTipsLayer(tips);
  onTap("ok_button", [this] { close(); });
}

void HeroDetailWindow::setHero(int tableID, int star, int level) {
  setHero(Hero::uncollected(tableID, {{"star", star}, {"lev", level}, {"isCollected", true}}));
}

void HeroDetailWindow::setHero(const Ref<Hero>& hero) {
  const int rarity = hero->getHeroRarity();
  fillWithPicture(*node("hero_border"), hero->getAvatar());
  fillWithPicture(*node("class_container"), heroClassMiddleIconName(hero->getHeroClass()));
  setTexts({{"lev", hero->getLevel()}, {"name_label", hero->getName()}});
  label("name_label")->setTextColor(heroNameColor(rarity));
  Node& stars = *node("star_panel");
  stars.removeAllChildren();
  for (int star = 0; star < decorationCount(hero->getStar()); ++star) {
    addPicture(stars, heroStarBigIconName(rarity), {0, 0}, {36.f * static_cast<float>(star), 0});
  }
  showHeroNumbers(*this, *hero);
  showSkills(*hero);
}

void HeroDetailWindow::showSkills(const Hero& hero) {
  menu_->clear();
  for (int place = 0; int skill : getSkillIDs(hero)) {
    Node& slot = *node(format("skill_%d", place++));
    fillWithPicture(slot,
                    skill > 0 ? tables::skill->icon(skill) : "images/skill_button-disabled.png");
    if (skill <= 0) continue;
    const Ref<Button> item = make<Button>("images/clear.png", "images/skill_highlight_bg.png");
    item->setName(format("skill_item_%d", place));
    item->setContentSize(slot.contentSize());
    item->setAnchor(slot.anchor());
    item->setPosition(slot.position());
    menu_->addItem(item, tables::skill->name(skill), skillTextWithCooldown(hero, place));
  }
}

void showHeroDetail(const Ref<Hero>& hero) {
  openWindow("hero_detail");
  withWindow<HeroDetailWindow>("hero_detail", [&](HeroDetailWindow& card) { card.setHero(hero); });
}

void showHeroDetail(int tableID, int star) {
  openWindow("hero_detail");
  withWindow<HeroDetailWindow>("hero_detail",
                               [=](HeroDetailWindow& card) { card.setHero(tableID, star); });
}

void showHeroNumbers(LayoutHost& host, const Hero& hero) {
  auto rounded = [&hero](int kind) { return std::llround(hero.getAttribute(kind)); };
  host.setTexts({{"type_value", heroKindName(hero)},
                 {"max_level_value", getMaxLevel()},
                 {"hp_value", rounded(HeroAttribute::HP_LIMIT)},
                 {"atk_value", rounded(HeroAttribute::ATTACK)},
                 {"def_value", rounded(HeroAttribute::DEFENCE)},
                 {"spd_value", rounded(HeroAttribute::SPEED)}});
}

}  // namespace vyn
