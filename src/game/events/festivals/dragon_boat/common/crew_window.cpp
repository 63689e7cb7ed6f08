#include "game/events/festivals/dragon_boat/common/crew_window.h"

#include "game/events/festivals/dragon_boat/common/rowers.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/window.h"

namespace vyn {

void CrewWindow::begin(const Setup& setup, int boat, Crew crew) {
  setup_.emplace(setup);
  boat_ = boat >= 1 && boat <= setup.boats ? boat : 1;
  crew_ = std::move(crew);
  setTexts({{"text_top_tip", tr("DRAGONBOAT_SELECT_TOP_TIP")},
            {"text_price_label", tr("DRAGONBOAT_SELECT_PRICE_LABEL")},
            {"text_tip_tittle", tr(setup.title)}});
  const auto turnBy = [this](int step) {
    return [this, step] { turnTo((boat_ - 1 + step + setup_->boats) % setup_->boats + 1); };
  };
  onTap("button_switch_1", turnBy(-1), {.sound = "ui_switch_page"});
  onTap("button_switch_2", turnBy(1), {.sound = "ui_switch_page"});
  for (const char* arrow : {"button_switch_1", "button_switch_2"}) {
    node(arrow)->cascadeOpacityBelow();
    node(arrow)->run(forever(sequence(fadeOut(1), fadeIn(1))));
  }
  onTap("button_boating", [this] {
    if (crew_.empty()) return toast(tr("DRAGONBOAT_SELECT_PARTNER_TIP"));
    confirmCrew();
  });
  showBoat();
  showCrew();
  listHeroes();
}

// -- The boat

void CrewWindow::turnTo(int boat) {
  boat_ = boat;
  showBoat();
}

void CrewWindow::showBoat() {
  const BoatTable& boats = setup_->table;
  setTexts({{"text_boat_name", boats.name(boat_)},
            {"text_content", boats.des(boat_)},
            {"text_price_value", boats.crystal(boat_)}});
  const Ref<Node> place = node("boat_container");
  place->removeAllChildren();
  Sprite& hull = place->add(make<Sprite>(setup_->pictures + std::to_string(boat_) + ".png"));
  hull.setAnchor(0.5f, 0);
  hull.setPosition(place->contentSize().width / 2, 0);
}

// -- The crew

int CrewWindow::kindOf(const Hero& hero) const {
  return setup_->onePerKind ? hero.getFirstTableID() : hero.getTableID();
}

CrewWindow::Crew::iterator CrewWindow::inCrew(const Hero& hero) {
  return std::ranges::find_if(crew_, [&](const Ref<Hero>& member) {
    return setup_->onePerKind ? kindOf(*member) == kindOf(hero)
                              : member->getHeroID() == hero.getHeroID();
  });
}

void CrewWindow::listHeroes() {
  Crew heroes = selfPlayer().getHeros();
  std::erase_if(heroes, [this](const Ref<Hero>& hero) { return !mayRow(kindOf(*hero)); });
  std::ranges::sort(heroes, heroNormalSort);
  if (setup_->comesFirst) {
    std::stable_partition(heroes.begin(), heroes.end(),
                          [this](const Ref<Hero>& hero) { return setup_->comesFirst(*hero); });
  }
  list("list")->show(heroes, [this](LayoutHost& cell, const Ref<Hero>& hero) {
    setAvatarBorderNewUI(*hero, *cell.node("avatar"));
    cell.setTexts({{"lv_txt", hero->getLevel()}});
    writeNarrowName(*cell.label("name_text"), hero->getName());
    const bool isChosen = inCrew(*hero) != crew_.end();
    cell.setShown({{"chosen", isChosen}, {"avatar_mask", isChosen}});
    fillCell(cell, *hero);
    onTap(cell, [this, hero] { toggle(hero); },
          {.swallow = false, .scale = PressScale::to(0.95f), .limit = {5, 5}});
  });
}

void CrewWindow::toggle(const Ref<Hero>& hero) {
  if (const auto member = inCrew(*hero); member != crew_.end()) {
    crew_.erase(member);
  } else {
    if (crew_.size() >= setup_->max) return;
    crew_.push_back(hero);
  }
  showCrew();
  list("list")->refresh();
}

void CrewWindow::showCrew() {
  std::erase_if(figures_, [this](const auto& entry) {
    const bool hasLeft = std::ranges::none_of(
        crew_, [&](const Ref<Hero>& member) { return member->getHeroID() == entry.first; });
    if (hasLeft) entry.second->removeFromParent();
    return hasLeft;
  });
  for (size_t i = 0; i < crew_.size(); ++i) {
    const auto [place, hasCome] = figures_.try_emplace(crew_[i]->getHeroID());
    if (hasCome) node("hero_container")->addChild(place->second = getHeroModel(*crew_[i]));
    place->second->setPosition(seat(i));
  }
}

}  // namespace vyn
