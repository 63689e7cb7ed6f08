#include "game/events/festivals/chocolate/fruit/fruit_game.h"

#include <algorithm>
#include <cmath>

#include "base/look_up.h"
#include "base/tables/misc.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"

namespace vyn {
namespace {

using Fruits = ActivityChocolateFruitTable;

constexpr float clothHeight = 126, clothHalf = 90, fieldWidth = 1280;
constexpr engine::Point basket{1157, 285};
constexpr float basketLeft = 1100, basketRight = 1180, basketHeight = 275;
constexpr float floorHeight = 10;
constexpr int farthestThrow = 1020, stunSteps = 30, warningSteps = 30;

// Where the helpers are solid: for each row above the ground the left and the right edge of the one
// at the left, then those of the other.
constexpr int maskRows = 154, outerLeft = 52, outerRight = 292;
constexpr float maskWidth = 344, maskOffset = 8.1f;

const Fruits& table() { return *tables::activityChocolateFruit; }
double gravity() { return -tables::misc->activityChocolatefruitGravity; }
int stageSeconds() { return static_cast<int>(tables::misc->activityChocolateFruitTime); }
bool isFruit(int kind) { return kind != Fruits::Star && kind != Fruits::Bomb; }

int between(const std::vector<int>& bounds, engine::Dice& dice) {
  const int min = nth(bounds, 1);
  return dice.whole(min, std::max(min, nth(bounds, 2)));
}

}  // namespace

FruitGame::FruitGame(int mode, engine::Dice& dice) : mode_(mode), dice_(dice), spawner_(1, dice) {}

int FruitGame::secondsShown() const {
  const int passed = (allSteps_ + stepsPerSecond - 1) / stepsPerSecond;
  return mode_ == Unlimit ? passed : std::max(stageSeconds() - passed, 0);
}

FruitGame::Step FruitGame::step() {
  events_.clear();
  const int stageSteps = stageSeconds() * stepsPerSecond;
  const bool isOut = mode_ == Unlimit ? bombs_ >= tables::misc->activityChocolateFruitBoom
                                      : allSteps_ >= stageSteps;
  if (over_ || leaving_ || isOut) {
    over_ = true;
    return Step::Over;
  }
  if (paused_) return Step::Going;
  if (steps_ >= stageSteps) {
    steps_ = 0;
    ++stage_;
    paused_ = true;
    return Step::NextStage;
  }
  ++steps_;
  ++allSteps_;
  if (stun_ > 0) --stun_;
  runToFinger();
  for (size_t i = fruits_.size(); i > 0; --i) {
    const auto fruit = fruits_.begin() + static_cast<std::ptrdiff_t>(i - 1);
    if (!move(*fruit)) fruits_.erase(fruit);
  }
  for (int kind : spawner_.next(steps_, dice_)) spawn(kind);
  return Step::Going;
}

void FruitGame::startStage() {
  fruits_.clear();
  spawner_ = FruitSpawner(stage_, dice_);
  paused_ = false;
}

// -- The helpers

bool FruitGame::touch(float x) {
  if (isStunned() || over_) return false;
  finger_ = x;
  return true;
}

void FruitGame::moveTouch(float x) {
  if (finger_ && !isStunned() && !over_) finger_ = x;
}

void FruitGame::runToFinger() {
  if (isStunned()) return;
  const float way = finger_ ? *finger_ - catcher_ : 0;
  const auto min = static_cast<float>(tables::misc->activityChocolatefruitRunMin);
  lastStep_ = way / 15;
  if (std::abs(way) >= min) {
    lastStep_ = std::copysign(std::max(min, std::abs(lastStep_)), way);
  }
  catcher_ = std::clamp(catcher_ + lastStep_, clothHalf, fieldWidth - clothHalf);
}

FruitGame::Body FruitGame::bodyAt(engine::Point place) {
  const int column = static_cast<int>(std::ceil(place.x - maskOffset + maskWidth / 2)) - 1;
  const int row = static_cast<int>(std::ceil(place.y)) - 1;
  if (row < 0 || row > maskRows) return Body::None;
  const auto edge = [row](int block) {
    return nth(tables::misc->activityChocolateFruitMask, row + maskRows * block);
  };
  if (column < edge(0) || column > edge(3) || (column > edge(1) && column < edge(2))) {
    return Body::None;
  }
  if (column <= edge(1)) return column < outerLeft ? Body::OuterLeft : Body::InnerLeft;
  return column < outerRight ? Body::InnerRight : Body::OuterRight;
}

// -- What flies

double FruitGame::speedTo(engine::Point from, engine::Point to, double gravity, double speedY) {
  const double square = speedY * speedY + 2 * gravity * (to.y - from.y);
  const double divisor = -speedY - std::sqrt(std::max(square, 0.0));
  return divisor == 0 ? 0 : (to.x - from.x) * gravity / divisor;
}

void FruitGame::spawn(int kind) {
  Fruit fruit{.number = ++fruitsSoFar_,
              .kind = kind,
              .place = {static_cast<float>(dice_.whole(100, 500)),
                        static_cast<float>(dice_.whole(400, 600))},
              .speedX = static_cast<double>(between(table().x(kind), dice_)),
              .speedY = -static_cast<double>(between(table().y(kind), dice_)),
              .touches = table().times(kind)};
  if (kind == Fruits::Bomb) {
    fruit.warning = warningSteps;
    if (dice_.chance(1.0 / 3)) {
      const float aim = catcher_ + static_cast<float>(dice_.whole(-90, 90));
      fruit.speedX = speedTo(fruit.place, {aim, clothHeight}, gravity(), fruit.speedY);
    }
  }
  fruits_.push_back(fruit);
  tell(Event::Spawned, fruit);
}

bool FruitGame::move(Fruit& fruit) {
  if (fruit.warning > 0) {
    --fruit.warning;
    return true;
  }
  const engine::Point before = fruit.place;
  fruit.place = before + engine::Point{static_cast<float>(fruit.speedX),
                                       static_cast<float>(fruit.speedY + gravity() / 2)};
  fruit.speedY += gravity();

  const engine::Point place = fruit.place;
  const Body body = bodyAt({place.x - catcher_, place.y - ground});
  const float reachLeft = clothHalf + std::max(lastStep_ / 2, 0.f);
  const float reachRight = clothHalf + std::max(-lastStep_ / 2, 0.f);
  const bool isOnCloth = before.y > clothHeight && place.y <= clothHeight &&
                         place.x > catcher_ - reachLeft && place.x < catcher_ + reachRight;
  const bool isInBasket = place.x > basketLeft && place.x < basketRight &&
                          before.y > basketHeight && place.y <= basketHeight;
  // The first of these counts: the body, the cloth, the ground, the basket.
  if (body != Body::None) {
    if (!isFruit(fruit.kind)) {
      fruit.place = before;
      tell(Event::OnBody, fruit, fruit.kind == Fruits::Bomb ? hit(fruit.kind) : 0);
      return false;
    }
    if (fruit.speedY < 0 && fruit.thrownOffBy == Body::None) throwOff(fruit, body);
    return true;
  }
  if (isOnCloth) return fruit.isLost() || landOnCloth(fruit);
  if (before.y < floorHeight) {
    fruit.place.y = ground;
    tell(Event::OnGround, fruit);
    return false;
  }
  if (!isInBasket || fruit.isLost()) return true;
  tell(Event::InBasket, fruit, score(fruit.kind));
  return false;
}

bool FruitGame::landOnCloth(Fruit& fruit) {
  if (table().times(fruit.kind) == 0) {
    tell(Event::OnCloth, fruit, hit(fruit.kind));
    return false;
  }
  engine::Point target = basket;
  if (fruit.touches > 1) {
    --fruit.touches;
    const int here = static_cast<int>(std::ceil(fruit.place.x));
    target = {static_cast<float>(dice_.whole(here, std::max(here, farthestThrow))), fruit.place.y};
  }
  fruit.speedY = -fruit.speedY;
  fruit.speedX = speedTo(fruit.place, target, gravity(), fruit.speedY);
  tell(Event::ThrownOn, fruit);
  return true;
}

// The outer sides throw it away, and it is lost. Between the helpers it may still reach the cloth.
void FruitGame::throwOff(Fruit& fruit, Body body) {
  fruit.thrownOffBy = body;
  const double speed = std::abs(fruit.speedX);
  switch (body) {
    case Body::None:
      return;
    case Body::OuterLeft:
      fruit.speedX = -3 * speed;
      break;
    case Body::InnerLeft:
      fruit.speedX *= 3;
      break;
    case Body::InnerRight:
      fruit.speedX = -2 * speed;
      break;
    case Body::OuterRight:
      fruit.speedX = 3 * speed;
      break;
  }
  if (fruit.isLost()) fruit.speedY *= 2;
}

int FruitGame::score(int kind) {
  const int points = table().point(kind);
  points_ = std::max(points_ + points, 0);
  if (points < 0) ++bombs_;
  return points;
}

int FruitGame::hit(int kind) {
  if (kind == Fruits::Bomb) stun_ = stunSteps;
  return score(kind);
}

void FruitGame::tell(Event::What what, const Fruit& fruit, int points) {
  events_.push_back({what, fruit.number, fruit.kind, fruit.place, points});
}

// -- Which results are possible

bool FruitGame::isPossible(int mode, int64_t seconds, int64_t points, int64_t stagesCleared) {
  const int64_t inTime = (seconds + 1) / std::max(stageSeconds(), 1);
  if (points < 0 || stagesCleared < 0 || stagesCleared > inTime) return false;
  constexpr int last = FruitSpawner::lastStage;
  int64_t max = 0;
  const int64_t stages = mode == Unlimit ? stagesCleared + 1 : 1;
  for (int kind : table().ids()) {
    const int64_t worth = std::max(table().point(kind), 0);
    for (int stage = 1; stage <= std::min<int64_t>(stages, last); ++stage) {
      max += worth * FruitSpawner::max(kind, stage);
    }
    max += worth * std::max<int64_t>(stages - last, 0) * FruitSpawner::max(kind, last);
  }
  return points <= max;
}

}  // namespace vyn
