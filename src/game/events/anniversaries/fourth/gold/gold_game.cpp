#include "game/events/anniversaries/fourth/gold/gold_game.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/tables/misc.h"

namespace vyn {
namespace {

using Bag = ActivityAnni4thGoldLuckybagTable;

constexpr double widestAngle = 80, swingStep = 1.5;
constexpr int speedOut = 14, speedBack = 20, maxRaisedSpeed = 25;  // pixels a step
constexpr float fieldWidth = 1280;
constexpr int touchHeight = 60;  // from the hook's place to what hangs on it

// Where the hook feels for things: in two rows beyond its place, in the middle and to both sides.
constexpr double probeRows[] = {40, 48}, probeSides[] = {0, 14, -14};

struct Direction {
  double sine, cosine;
  explicit Direction(double degrees)
      : sine(std::sin(degrees * std::numbers::pi / 180)),
        cosine(std::cos(degrees * std::numbers::pi / 180)) {}
  // The offset of `distance` up the rope.
  engine::Point up(double distance) const {
    return {static_cast<float>(sine * distance), static_cast<float>(cosine * distance)};
  }
};

int levelSteps() {
  return static_cast<int>(GoldGame::stepsPerSecond * tables::misc->activityAnni4thGoldTime);
}

bool isStone(int kind) { return kind >= GoldKind::BigStone && kind <= GoldKind::SmallStone; }
int asGold(int stone) { return stone - GoldKind::BigStone + GoldKind::BigGold; }

int drawn(const std::vector<int>& numbers, engine::Dice& dice, int otherwise) {
  if (numbers.empty()) return otherwise;
  return numbers[static_cast<size_t>(dice.whole(0, static_cast<int>(numbers.size()) - 1))];
}

GoldGame::Tools toolsFor(int mode) {
  return mode == GoldGame::Unlimit ? GoldGame::Tools{.water = 2, .bombs = 2, .clocks = 1}
                                   : GoldGame::Tools{};
}

// The points of everything in a level's richest layout. A bag may also hold water for a stone.
int maxPoints(const GoldRunTable& run, int level, int bag) {
  int max = 0;
  for (int layout : run.mapSequence(level)) {
    int sum = 0;
    for (int slot = 1; slot <= ActivityAnni4thGoldMapTable::slots; ++slot) {
      if (tables::activityAnni4thGoldMap->level(slot, layout).size() < 2) continue;
      const int price = tables::activityAnni4thGoldItem->price(GoldLevel::kindOfSlot(slot));
      sum += price < 0 ? bag : price;
    }
    max = std::max(max, sum);
  }
  return max;
}

}  // namespace

GoldGame::GoldGame(int mode, engine::Dice& dice)
    : mode_(mode),
      run_(runOf(mode)),
      dice_(dice),
      tools_(toolsFor(mode)),
      map_(drawLevel(run_, levelNumber_, dice)) {}

const GoldRunTable& GoldGame::runOf(int mode) {
  if (mode == Unlimit) return *tables::activityAnni4thGoldSpecial;
  return *tables::activityAnni4thGoldNormal;
}

GoldLevel GoldGame::drawLevel(const GoldRunTable& run, int level, engine::Dice& dice) {
  return {drawn(run.mapSequence(level), dice, 0), dice};
}

int GoldGame::levels() const { return static_cast<int>(run_.size()); }

int GoldGame::secondsLeft() const {
  const int passed = (steps_ + stepsPerSecond - 1) / stepsPerSecond;
  return std::max(0, levelSteps() / stepsPerSecond - passed);
}

int GoldGame::held() const { return touched_ > 0 && !map_.item(touched_).taken ? touched_ : 0; }

// The end of a level waits for points on their way to the counter, but not for what is on the hook,
// and the next one doesn't begin during a pause. A level whose time is up counts even if the player
// leaves.
GoldGame::Step GoldGame::step() {
  if (over_) return Step::Over;
  passGains();
  if (gains_.empty()) {
    const bool isTimeUp = steps_ >= levelSteps() && (!isPaused() || leaving_);
    if (isTimeUp) return endLevel(levelNumber_ >= levels());
    if (leaving_) return endLevel(true);
  }
  if (isPaused()) return Step::Going;
  if (hook_ == Hook::Swinging) {
    swing();
  } else {
    move();
  }
  ++steps_;
  return Step::Going;
}

void GoldGame::passGains() {
  for (Gain& gain : gains_) {
    if (--gain.stepsLeft == 0) points_ += gain.points;
  }
  std::erase_if(gains_, [](const Gain& gain) { return gain.stepsLeft == 0; });
}

GoldGame::Step GoldGame::endLevel(bool endsRun) {
  if (endsRun || points_ < threshold()) {
    over_ = true;
    return Step::Over;
  }
  ++levelNumber_;
  map_ = drawLevel(run_, levelNumber_, dice_);
  hook_ = Hook::Swinging;
  place_ = rest;
  angle_ = -widestAngle;
  swing_ = swingStep;
  touched_ = steps_ = 0;
  isSpeedKept_ = hasClock_ = covered_ = false;
  pausePresses_ = 2;
  held_ = true;
  return Step::NextLevel;
}

// The hook turns back after the step that took it past the end of its swing.
void GoldGame::swing() {
  if (angle_ < -widestAngle) swing_ = swingStep;
  if (angle_ > widestAngle) swing_ = -swingStep;
  angle_ += swing_;
}

void GoldGame::move() {
  const engine::Point from = place_;
  const bool isInside = from.x >= 0 && from.x <= fieldWidth && from.y >= 0;
  if (!isInside) hook_ = Hook::ComingBack;
  const bool comesBack = hook_ == Hook::ComingBack;
  if (!comesBack) speed_ = speedOut;
  if (comesBack && !isSpeedKept_) speed_ = raised(speedBack);

  const engine::Point way = Direction(angle_).up(comesBack ? speed_ : -speed_);
  if (from.y + way.y >= rest.y) return arrive();
  place_ = from + way;
  if (held() > 0) map_.item(held()).place = map_.item(held()).place + way;
  if (!comesBack && isInside) probe(from);
}

void GoldGame::arrive() {
  place_ = rest;
  if (const int number = held()) {
    score(map_.item(number).kind);
    map_.item(number).taken = true;
  }
  hook_ = Hook::Swinging;
  isSpeedKept_ = false;
  angle_ = angle_ <= 0 ? -widestAngle : widestAngle;
}

// The thing with the highest number counts, even if it is already gone.
void GoldGame::probe(engine::Point from) {
  const Direction along(angle_);
  int touched = 0;
  for (double row : probeRows) {
    for (double side : probeSides) {
      const double x = from.x + side * along.cosine - row * along.sine;
      const double y = from.y + side * along.sine - row * along.cosine;
      touched = std::max(touched,
                         map_.at(static_cast<int>(std::floor(x)), static_cast<int>(std::floor(y))));
    }
  }
  if (touched == 0) return;
  touched_ = touched;
  if (held() == 0) return;

  GoldLevel::Item& item = map_.item(touched);
  hook_ = Hook::ComingBack;
  item.place = from - along.up(tables::activityAnni4thGoldItem->height(item.kind) + touchHeight);
  isSpeedKept_ = true;
  speed_ = raised(drawn(tables::activityAnni4thGoldItem->speed(item.kind), dice_, speedBack));
}

// The clock speeds up the hook once something has been touched in this level.
double GoldGame::raised(double speed) const {
  if (!hasClock_ || hook_ != Hook::ComingBack || touched_ == 0) return speed;
  const double multiple = tables::activityAnni4thGoldItem->multiple(map_.item(touched_).kind);
  return std::min(speed * multiple, double{maxRaisedSpeed});
}

void GoldGame::score(int kind) {
  Gain gain{.number = ++gainsSoFar_,
            .points = tables::activityAnni4thGoldItem->price(kind),
            .stepsLeft = static_cast<int>(std::ceil(gainSeconds * stepsPerSecond))};
  if (gain.points < 0) {
    std::vector<double> rates;
    for (int id = 1; tables::activityAnni4thGoldLuckybag->has(id); ++id) {
      rates.push_back(tables::activityAnni4thGoldLuckybag->rate(id));
    }
    const int drawn = rates.empty() ? 0 : static_cast<int>(dice_.weighted(rates)) + 1;
    const bool isTool = drawn >= Bag::Bomb && drawn <= Bag::GoldenWater;
    gain.points = isTool ? 0 : tables::activityAnni4thGoldLuckybag->num(drawn);
    gain.tool = isTool ? drawn : 0;
    tools_.bombs += drawn == Bag::Bomb;
    tools_.clocks += drawn == Bag::Clock;
    tools_.water += drawn == Bag::GoldenWater;
  }
  gains_.push_back(gain);
}

// -- What the player does

bool GoldGame::throwHook() {
  if (hook_ != Hook::Swinging || isPaused() || over_) return false;
  hook_ = Hook::GoingOut;
  return true;
}

bool GoldGame::useWater() {
  const int number = held();
  if (tools_.water == 0 || over_ || number == 0 || !isStone(map_.item(number).kind)) return false;
  --tools_.water;
  map_.item(number).kind = asGold(map_.item(number).kind);
  return true;
}

bool GoldGame::useBomb() {
  const int number = held();
  if (tools_.bombs == 0 || over_ || number == 0) return false;
  --tools_.bombs;
  map_.item(number).taken = true;
  speed_ = raised(speedBack);
  return true;
}

bool GoldGame::useClock() {
  if (tools_.clocks == 0 || over_ || hasClock_) return false;
  --tools_.clocks;
  hasClock_ = true;
  speed_ = raised(speed_);
  return true;
}

bool GoldGame::pressPause() {
  if (pausePresses_ == 0 || over_) return false;
  --pausePresses_;
  return true;
}

// -- Which results are possible

bool GoldGame::isPossible(int mode, int64_t seconds, int64_t points, int64_t levelsCleared) {
  const GoldRunTable& run = runOf(mode);
  const int64_t levels = static_cast<int64_t>(run.size());
  const int levelSeconds = std::max(levelSteps() / stepsPerSecond, 1);
  const int64_t inTime = std::min((seconds + 1) / levelSeconds, levels - 1);
  if (points < 0 || levelsCleared < 0 || levelsCleared > inTime) return false;
  if (levelsCleared > 0 && points < run.score(levelsCleared)) return false;

  int water = 0;
  for (int stone = GoldKind::BigStone; stone <= GoldKind::SmallStone; ++stone) {
    water = std::max(water, tables::activityAnni4thGoldItem->price(asGold(stone)) -
                                tables::activityAnni4thGoldItem->price(stone));
  }
  int bag = water;
  for (int id : tables::activityAnni4thGoldLuckybag->ids()) {
    bag = std::max(bag, tables::activityAnni4thGoldLuckybag->num(id));
  }
  int64_t max = int64_t{toolsFor(mode).water} * water;
  const int64_t last = (mode == Unlimit ? levelsCleared : inTime) + 1;
  for (int level = 1; level <= last; ++level) max += maxPoints(run, level, bag);
  return points <= max;
}

}  // namespace vyn
