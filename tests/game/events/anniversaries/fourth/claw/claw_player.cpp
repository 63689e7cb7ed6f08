#include "tests/game/events/anniversaries/fourth/claw/claw_player.h"

#include <cmath>

#include "engine/core/random.h"
#include "game/events/anniversaries/fourth/claw/claw.h"
#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "game/ui/rewards/reward.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr double grab = 2;

class Playing {
 public:
  Playing(server::World& world, std::string token, const ClawPlayer& player)
      : world_(world), token_(std::move(token)), player_(player), claw_(tables::clawMisc->speed) {}

  void play(ClawResult& result) {
    ask(mid::FOURTH_ANNI_UFOCATCHER_START_CATCH);
    ++result.games;
    time_ = told_ = 0;
    claw_.goHome();
    while (time_ < tables::clawMisc->seconds) {
      const int slot = choose();
      steerTo(slot);
      if (time_ >= tables::clawMisc->seconds) break;
      ++result.grabs;
      const int kind = dolls()[static_cast<size_t>(claw_.slot() - 1)].toInt();
      const Value reply =
          ask(mid::FOURTH_ANNI_UFOCATCHER_CATCH, {{"idx", claw_.slot()}, {"sub_id", 1}});
      if (reply["is_success"].toInt() == 1) {
        ++result.caught;
        result.worth += worthOf(clawGift(kind, 1));
        return pass(grab + 5);
      }
      pass(grab + (std::abs(double{claw_.place().x}) + 1000 * (Claw::inFront - claw_.scale())) /
                      claw_.speed);
      claw_.goHome();
    }
    ask(mid::FOURTH_ANNI_UFOCATCHER_END_CATCH);
    result.worth += worthOf(tables::clawMisc->consolation);
  }

 private:
  Value ask(int what, Value request = Value::record()) {
    return world_.ask(what, request.set("token", token_));
  }
  const Value& dolls() const {
    return world_.player["activities"]["1324"]["details"]["act_catch"]["pos_info"];
  }

  void pass(double seconds) {
    time_ += seconds;
    const auto whole = static_cast<int64_t>(time_);
    world_.moveClock(whole - std::exchange(told_, whole));
  }

  int choose() const {
    if (!player_.choosesWell) return engine::dice().whole(1, Claw::slots);
    constexpr double eachGrab = 4.5;
    const double grabsLeft = std::max(1.0, (tables::clawMisc->seconds - time_) / eachGrab);
    int best = 1;
    double max = -1;
    for (int slot = 1; slot <= Claw::slots; ++slot) {
      const int kind = dolls()[static_cast<size_t>(slot - 1)].toInt();
      const double slips = 1 - tables::fourthAnniUfocatcherTable->catchRate(kind) / 100.0;
      const double worth = worthOf(clawGift(kind, 1)) * (1 - std::pow(slips, grabsLeft));
      if (worth > max) {
        max = worth;
        best = slot;
      }
    }
    return best;
  }

  void steerTo(int slot) {
    pass(player_.reaction + engine::dice().real() * player_.hesitation);
    const Point aim = Claw::placeOf(slot);
    const double depth = Claw::isFront(slot) ? 0.7 : 0.57;
    constexpr double step = 1.0 / 30;
    const auto way = [](double from, double to, double near) {
      return std::abs(to - from) < near ? 0 : to > from ? 1 : -1;
    };
    int late = static_cast<int>(player_.reaction / step);
    for (int steps = 0; steps < 300 && late > 0; ++steps) {
      const int across = way(claw_.place().x, aim.x, 12), deep = way(claw_.scale(), depth, 0.02);
      claw_.steer(3 * (deep + 1) + across + 1);
      if (claw_.slot() == slot) --late;  // the finger lets go some steps after that is seen
      pass(step);
    }
  }

  server::World& world_;
  const std::string token_;
  const ClawPlayer player_;
  Claw claw_;
  double time_ = 0;
  int64_t told_ = 0;
};

}  // namespace

ClawResult playClaw(server::World& world, const std::string& token, const ClawPlayer& player,
                    int games) {
  ClawResult result;
  Playing playing(world, token, player);
  while (result.games < games) playing.play(result);
  return result;
}

double worthOf(int gift) {
  constexpr int spicedCocoa = 50001002, sweepTicket = 50001013;
  double worth = 0;
  for (const Reward& reward : rewardsOfGift(gift)) {
    const auto count = static_cast<double>(reward.count);
    if (reward.id == -2) worth += count / 435'000;
    if (reward.id == spicedCocoa) worth += count / 310;
    if (reward.id == sweepTicket) worth += count / 90;
    if (reward.id / 1000 == 50020) worth += count / 95;
    if (reward.id / 1000 == 50171) worth += 0.002;  // things of the event itself
  }
  return worth;
}

}  // namespace vyn
