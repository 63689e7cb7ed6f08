#include "tests/game/events/anniversaries/fourth/gold/gold_player.h"

#include <cmath>
#include <numbers>
#include <optional>

namespace vyn {
namespace {

constexpr double reach = 48, outSpeed = 14;

double halfWidth(int kind) {
  constexpr double half[] = {0, 52, 36, 23, 52, 37, 24, 20, 27};
  return half[kind];
}

struct Plan {
  int throwIn;  // steps from now
  double gain;  // points a step
};

class Thinking {
 public:
  Thinking(const GoldPlayer& player, uint64_t seed) : player_(player) { dice_.setSeed(seed); }

  // Called before each step.
  void play(GoldGame& game) {
    const double turned = game.angle() - lastAngle_;
    if (turned != 0 && std::abs(turned) < 3) direction_ = turned > 0 ? 1 : -1;
    lastAngle_ = game.angle();
    if (game.hook() != GoldGame::Hook::Swinging) {
      throwIn_ = -1;
      if (player_.choosesWell && game.held() > 0) useTools(game);
      return;
    }
    if (throwIn_ < 0) throwIn_ = decide(game);
    if (throwIn_-- == 0) game.throwHook();
  }

 private:
  static void useTools(GoldGame& game) {
    const int kind = game.map().item(game.held()).kind;
    if (kind == GoldKind::BigStone) game.useWater();
    if (kind == GoldKind::BigGold) game.useClock();
  }

  int decide(const GoldGame& game) {
    const int pause = steps(player_.reaction + dice_.real() * player_.hesitation);
    const double left = game.secondsLeft() * GoldGame::stepsPerSecond;
    std::optional<Plan> best;
    for (const GoldLevel::Item& item : game.map().items()) {
      if (item.taken || !isInView(game, item)) continue;
      const Plan plan = planFor(game, item, pause, left);
      if (plan.gain > 0 && (!best || plan.gain > best->gain)) best = plan;
    }
    if (!best) return pause + steps(0.5);
    const double off = (dice_.real() + dice_.real() + dice_.real() - 1.5) * 2 * player_.error;
    return std::max(0,
                    best->throwIn + static_cast<int>(std::lround(off * GoldGame::stepsPerSecond)));
  }

  static int steps(double seconds) {
    return static_cast<int>(std::lround(seconds * GoldGame::stepsPerSecond));
  }
  static engine::Point wayTo(const GoldLevel::Item& item) { return item.place - GoldGame::rest; }
  static double angleTo(const GoldLevel::Item& item) {
    const engine::Point way = wayTo(item);
    return std::atan2(-way.x, -way.y) * 180 / std::numbers::pi;
  }

  // Whether nothing hangs in the rope's way.
  static bool isInView(const GoldGame& game, const GoldLevel::Item& aim) {
    const engine::Point way = wayTo(aim);
    const double length = way.length();
    for (const GoldLevel::Item& other : game.map().items()) {
      if (other.taken || other.slot == aim.slot) continue;
      const engine::Point to = wayTo(other);
      const double along = (to.x * way.x + to.y * way.y) / length;
      const double beside = std::abs(to.x * way.y - to.y * way.x) / length;
      if (along > 0 && along < length && beside < halfWidth(other.kind) + 12) return false;
    }
    return true;
  }

  Plan planFor(const GoldGame& game, const GoldLevel::Item& item, int pause, double left) const {
    const double aim = angleTo(item);
    double angle = game.angle();
    int direction = direction_, wait = 0;
    while (wait < pause || std::abs(angle - aim) > 1) {
      if (angle <= -80) direction = 1;
      if (angle >= 80) direction = -1;
      angle += 1.5 * direction;
      if (++wait > 400) return {0, 0};
    }
    const auto& table = *tables::activityAnni4thGoldItem;
    const double distance = wayTo(item).length() - reach - halfWidth(item.kind);
    const double time = wait + distance / outSpeed + distance / table.speed(item.kind).front();
    // A player who doesn't choose takes the next thing that comes by.
    if (!player_.choosesWell) return {wait, 1 / (wait + 1.0)};
    const double price = table.price(item.kind) < 0 ? 250 : table.price(item.kind);
    return {wait, time < left ? price / time : 0};
  }

  const GoldPlayer player_;
  engine::Dice dice_;
  double lastAngle_ = -80;
  int direction_ = 1, throwIn_ = -1;
};

}  // namespace

GoldResult playGold(int mode, const GoldPlayer& player, uint64_t seed) {
  engine::Dice dice;
  dice.setSeed(seed);
  GoldGame game(mode, dice);
  Thinking head(player, seed + 1'000'000);
  game.startLevel();
  for (;;) {
    head.play(game);
    switch (game.step()) {
      case GoldGame::Step::Going:
        break;
      case GoldGame::Step::NextLevel:
        game.startLevel();
        break;
      case GoldGame::Step::Over:
        return {game.points(), game.levelsCleared()};
    }
  }
}

}  // namespace vyn
