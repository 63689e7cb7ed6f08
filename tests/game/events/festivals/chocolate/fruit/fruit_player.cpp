#include "tests/game/events/festivals/chocolate/fruit/fruit_player.h"

#include <cmath>
#include <deque>
#include <map>

#include "base/tables/misc.h"
#include "game/events/festivals/chocolate/fruit/fruit_tables.h"

namespace vyn {
namespace {

using Fruits = ActivityChocolateFruitTable;

constexpr double clothHeight = 126, hatHeight = 180, footHeight = 60;
constexpr double reach = 80, body = 165;  // to both sides of the cloth's middle
constexpr double inBasket = 1130;         // what comes down there needs nobody
constexpr int farthestLook = 110;         // steps

class Thinking {
 public:
  Thinking(const FruitPlayer& player, uint64_t seed) : player_(player) { dice_.setSeed(seed); }

  // Called before each step.
  void play(FruitGame& game) {
    seen_.push_back(game.fruits());
    const auto late = static_cast<size_t>(player_.reaction * FruitGame::stepsPerSecond);
    if (seen_.size() <= late) return;
    look(seen_.front(), static_cast<double>(late));
    seen_.pop_front();
    const float aim = decide(game.catcher());
    if (!isDown_) isDown_ = game.touch(aim);
    game.moveTouch(aim);
  }

 private:
  struct Landing {
    double steps, x;  // from now, and where
    double worth;     // below 0 for a bomb
  };

  void look(const std::vector<FruitGame::Fruit>& fruits, double late) {
    landings_.clear();
    const double gravity = tables::misc->activityChocolatefruitGravity;
    const auto add = [&](const FruitGame::Fruit& fruit, double height) {
      const bool isBomb = fruit.kind == Fruits::Bomb;
      const double fall = fruit.place.y - height, speed = fruit.speedY;
      const double flight =
          (speed + std::sqrt(std::max(speed * speed + 2 * gravity * fall, 0.0))) / gravity;
      const double way = fruit.speedX * flight, steps = flight + fruit.warning - late;
      const double x = fruit.place.x + way + errorFor(fruit) * (std::abs(way) + 40);
      if (steps < 0 || steps > farthestLook || (!isBomb && x > inBasket)) return;
      const int times = std::max(tables::activityChocolateFruit->times(fruit.kind), 1);
      const double worth = tables::activityChocolateFruit->point(fruit.kind);
      landings_.push_back({steps, x, isBomb ? -40 : worth / times});
    };
    for (const FruitGame::Fruit& fruit : fruits) {
      if (fruit.isLost()) continue;
      if (fruit.kind != Fruits::Bomb) add(fruit, clothHeight);
      // It can still be run into until it lies on the ground.
      if (fruit.kind == Fruits::Bomb) add(fruit, hatHeight), add(fruit, footHeight);
    }
    std::ranges::sort(landings_, {}, &Landing::steps);
  }

  // A thing is misjudged once for each of its flights, and the less the nearer it is.
  double errorFor(const FruitGame::Fruit& fruit) {
    const auto [error, isNew] =
        errors_.try_emplace({fruit.number, fruit.touches, fruit.speedX}, 0.0);
    if (isNew) error->second = (dice_.real() + dice_.real() - 1) * 2 * player_.error;
    return error->second;
  }

  static double stepTo(double aim, double from) {
    const double way = aim - from, min = tables::misc->activityChocolatefruitRunMin;
    return std::abs(way) < min ? way / 15 : std::copysign(std::max(min, std::abs(way) / 15), way);
  }

  // What it brings to run from here to the first place, and then on to the second.
  double valueOf(double catcher, const Landing* first, const Landing* second) const {
    double value = 0, step = 0;
    for (const Landing& landing : landings_) {
      for (; step < landing.steps; ++step) {
        const Landing* aim = first && step <= first->steps ? first : second;
        if (aim) catcher += stepTo(aim->x, catcher);
      }
      const double off = std::abs(landing.x - catcher);
      if (landing.worth > 0 && off < reach) value += landing.worth * (1 - landing.steps / 300);
      if (landing.worth < 0 && off < body && player_.watchesBombs) value += landing.worth;
    }
    return value;
  }

  float decide(double catcher) {
    if (!player_.plans) {
      for (const Landing& landing : landings_) {
        if (landing.worth > 0) return static_cast<float>(landing.x);
      }
      return static_cast<float>(catcher);
    }
    std::vector<Landing> aims = landings_;
    std::erase_if(aims, [](const Landing& landing) { return landing.worth < 0; });
    for (const Landing& landing : landings_) {
      if (landing.worth > 0) continue;
      for (double side : {-190.0, 190.0}) aims.push_back({landing.steps, landing.x + side, 0});
    }
    double best = valueOf(catcher, nullptr, nullptr) + 0.01, aim = catcher;
    for (const Landing& first : aims) {
      for (const Landing& second : aims) {
        if (second.steps < first.steps) continue;
        const double value = valueOf(catcher, &first, &second) + (first.x == lastAim_ ? 0.5 : 0);
        if (value > best) best = value, aim = first.x;
      }
    }
    lastAim_ = aim;
    return static_cast<float>(aim);
  }

  const FruitPlayer player_;
  engine::Dice dice_;
  std::deque<std::vector<FruitGame::Fruit>> seen_;
  std::vector<Landing> landings_;
  std::map<std::tuple<int, int, double>, double> errors_;
  double lastAim_ = 0;
  bool isDown_ = false;
};

}  // namespace

FruitResult playFruit(int mode, const FruitPlayer& player, uint64_t seed) {
  engine::Dice dice;
  dice.setSeed(seed);
  FruitGame game(mode, dice);
  Thinking head(player, seed + 1'000'000);
  int steps = 0;
  for (;; ++steps) {
    head.play(game);
    switch (game.step()) {
      case FruitGame::Step::Going:
        break;
      case FruitGame::Step::NextStage:
        game.startStage();
        break;
      case FruitGame::Step::Over:
        return {game.points(), game.stagesCleared(), steps / FruitGame::stepsPerSecond,
                game.bombs()};
    }
  }
}

}  // namespace vyn
