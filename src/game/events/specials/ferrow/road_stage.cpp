#include "game/events/specials/ferrow/road_stage.h"

#include "engine/scene/action.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/hero/hero.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/rewards/reward.h"

namespace vyn {
namespace {

constexpr float figureSize = 0.62f, step = 104, walked = 150;
constexpr double secondsToWalk = 0.9;

// In two rows, so that nobody hides another.
Point placeInLine(size_t index) {
  return {60 + step * static_cast<float>(index), index % 2 == 0 ? 0.f : 34.f};
}

}  // namespace

void RoadStage::showParty(const std::vector<Ref<Hero>>& heroes) {
  std::vector<int> people;
  for (const Ref<Hero>& hero : heroes) {
    if (ferrow::isAlive(hero->notes["member"])) people.push_back(hero->getTableID());
  }
  if (std::exchange(people_, people) == people) return;
  for (const Ref<HeroAnimation>& figure : party_) figure->removeFromParent();
  party_.clear();
  for (const Ref<Hero>& hero : heroes) {
    if (!ferrow::isAlive(hero->notes["member"])) continue;
    const Point place = placeInLine(party_.size());
    const Ref<HeroAnimation> figure = getHeroModel(*hero);
    figure->setScale(figureSize);
    figure->setPosition(place);
    ground_->addChild(figure, -static_cast<int>(place.y));
    party_.push_back(figure);
  }
}

void RoadStage::meet(int event) {
  if (std::exchange(event_, event) == event) return;
  if (met_) met_->removeFromParent();
  met_ = make<Node>();
  ground_->addChild(met_);
  const float right = ground_->contentSize().width;
  const std::vector<int>& monsters = tables::ferrowEvent->model(event);
  for (size_t i = 0; i < monsters.size(); ++i) {
    const Ref<HeroAnimation> monster = makeMonsterFigure(monsters[i], figureSize);
    const Point place = placeInLine(i);
    monster->flipX(true);
    monster->setPosition(right - place.x, place.y);
    met_->addChild(monster, -static_cast<int>(place.y));
  }
  if (event != 0 && monsters.empty()) {
    constexpr float side = 150;
    Node& thing = met_->add(make<Node>());
    thing.setContentSize({side, side});
    thing.setPosition(right - 330, 0);
    Reward{.picture = tables::ferrowMazeEvent->icon(event)}.showPlainIcon(thing);
  }
  if (event != 0) walkUp();
}

void RoadStage::walkUp() {
  for (size_t i = 0; i < party_.size(); ++i) {
    const Point place = placeInLine(i);
    HeroAnimation& figure = *party_[i];
    figure.stopActions();
    figure.setPosition(place.x - walked, place.y);
    figure.walk(true);
    figure.run(sequence(moveTo(secondsToWalk, place), call([&figure] { figure.idle(); })));
  }
}

}  // namespace vyn
