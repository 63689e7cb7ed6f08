#include "game/events/specials/super_rich/square_view.h"

#include "base/pictures/sprite_loader.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "game/events/specials/super_rich/super_rich.h"
#include "game/events/specials/super_rich/super_rich_tables.h"

namespace vyn {
namespace {

// Nine places along the long sides and five along the short ones.
constexpr float wide = 134, tall = 120;
constexpr int columns = 9, rows = 5;

const ActivityRichMapTable& places() { return *tables::activityRichMap; }

}  // namespace

SquareView::SquareView(Node& ground, std::function<void(int place)> tapped) {
  for (int place : places().ids()) {
    BaseNode& cell = addLayout(ground, "windows/activities/1409/place");
    cell.setPosition(pointOf(place));
    cell.setTexts({{"name", places().name(place)}});
    cell.onTap(cell, [tapped, place] { tapped(place); });
    places_.emplace_back(&cell);
    showLevel(place, 0);
  }
  const int hero = tables::misc->activityRichHero;
  walker_ = &ground.add(make<HeroAnimation>(hero, tables::hero->modelID(hero), 0.42f));
  walker_->setZ(1);
  standAt(1);
}

// Up the left side, along the top to the right, down, and back.
Point SquareView::pointOf(int place) {
  int step = place - 1;
  if (step < rows) return {0, tall * static_cast<float>(step)};
  step -= rows - 1;
  if (step < columns) return {wide * static_cast<float>(step), tall * (rows - 1)};
  step -= columns - 1;
  if (step < rows) return {wide * (columns - 1), tall * static_cast<float>(rows - 1 - step)};
  step -= rows - 1;
  return {wide * static_cast<float>(columns - 1 - step), 0};
}

int SquareView::next(int place, int by) const {
  const auto count = static_cast<int>(places_.size());
  return (place - 1 + by % count + count) % count + 1;
}

void SquareView::showLevel(int place, int level) {
  BaseNode& cell = *places_[static_cast<size_t>(place - 1)];
  cell.picture("icon")->setPicture(places().getIconByLev(place, std::max(level, 1)));
  // Only the player's own shops have their colours.
  const bool isForSale = places().type(place) == rich::Place::Shop && level == 0;
  setGray(*cell.picture("icon"), isForSale);
  cell.picture("icon")->setOpacity(isForSale ? 210 : 255);
  cell.setShown({{"sale", isForSale}});
}

void SquareView::standAt(int place) {
  place_ = place;
  walker_->stopActions();
  walker_->setPosition(pointOf(place) + Point{wide / 2, 34});
  walker_->idle();
}

void SquareView::walk(int steps, std::function<void()> arrived) {
  std::vector<int> way;
  steps = std::min(steps, static_cast<int>(places_.size()));
  for (int step = 1; step <= steps; ++step) way.push_back(next(place_, step));
  walkAlong(way, std::move(arrived));
}

void SquareView::walkTo(int place, std::function<void()> arrived) {
  if (!places().has(place)) return walkAlong({}, std::move(arrived));
  const auto count = static_cast<int>(places_.size());
  const int ahead = (place - place_ + count) % count;
  const int by = ahead <= count / 2 ? 1 : -1;
  std::vector<int> way;
  for (int at = place_; at != place;) way.push_back(at = next(at, by));
  walkAlong(way, std::move(arrived));
}

void SquareView::walkAlong(const std::vector<int>& way, std::function<void()> arrived) {
  std::vector<Action> steps;
  Point from = pointOf(place_);
  for (int place : way) {
    const Point to = pointOf(place);
    if (to.x != from.x) {
      steps.push_back(call([this, isLeft = to.x < from.x] { walker_->flipX(isLeft); }));
    }
    steps.push_back(moveTo(tables::misc->activityRichGirlsSpeedTime, to + Point{wide / 2, 34}));
    from = to;
  }
  steps.push_back(call([this, end = way.empty() ? place_ : way.back(), arrived] {
    standAt(end);
    arrived();
  }));
  walker_->walk(true);
  walker_->run(sequence(std::move(steps)));
}

}  // namespace vyn
