#include "game/events/minigames/flight/sandbag/sandbag_field.h"

#include <algorithm>
#include <cmath>

#include "game/events/minigames/flight/sandbag/sandbag_tables.h"

namespace vyn {
namespace {

constexpr float heroSpeed = 900, heroRadius = 34, beginsAt = SandbagField::width + 60;
constexpr float secondsPerFieldStep = 1.f / SandbagField::stepsPerSecond;
constexpr int featherSpeed = 330, featherRadius = 40;

float arrival(float x, float speed) { return (x - SandbagField::heroX) / speed; }

}  // namespace

SandbagField::SandbagField(const Setup& setup, engine::Dice& dice)
    : dice_(dice), gifts_(setup.gifts), event_(setup.event), hasFriend_(setup.hasFriend) {
  const auto& events = *tables::throwSandbagActivity;
  if (events.type(event_) == ThrowSandbagActivityTable::MoreFeathers) {
    feathers_ += events.effectNum(event_);
  }
}

void SandbagField::follow(float y) { wished_ = std::clamp(y, lowest, highest); }

bool SandbagField::hasEffect(int effect) const {
  return buffSteps_ > 0 && tables::throwSandbagBuff->effect(buff_) == effect;
}

void SandbagField::step() {
  if (isOver_) return;
  ++steps_;
  if (buffSteps_ > 0) --buffSteps_;
  if (secondsPlayed() < seconds - 3) {
    throwPillows();
    sendGifts();
    sendFeathers();
  }
  const float way = heroSpeed * secondsPerFieldStep;
  heroY_ += std::clamp(wished_ - heroY_, -way, way);
  move();
  if (!isOver_ && secondsLeft() <= 0) {
    isOver_ = true;
    events_.push_back({Event::Over});
  }
}

std::array<bool, SandbagField::lanes> SandbagField::lanesTaken(float speed) const {
  constexpr float near = 0.6f;
  std::array<bool, lanes> taken{};
  for (const Thing& thing : things_) {
    const float apart = arrival(thing.x, thing.speed) - arrival(beginsAt, speed);
    if (thing.kind == Thing::Pillow && std::abs(apart) < near) taken[thing.lane] = true;
  }
  return taken;
}

int SandbagField::freeLane(float speed) {
  const auto taken = lanesTaken(speed);
  std::vector<int> free;
  for (int lane = 0; lane < lanes; ++lane) {
    if (!taken[lane]) free.push_back(lane);
  }
  return free.empty() ? dice_.whole(0, lanes - 1) : dice_.drawOne(free);
}

void SandbagField::throwPillows() {
  if (steps_ < nextThrow_) return;
  const auto part = static_cast<float>(secondsPlayed() / seconds);
  nextThrow_ = steps_ + static_cast<int>((1.1f - 0.45f * part) * stepsPerSecond);

  const auto& throws = *tables::throwSandbagGroup;
  const auto& pillows = *tables::throwSandbag;
  std::vector<double> weights;
  for (int id : throws.ids()) {
    weights.push_back(throws.wij(id) <= secondsPlayed() ? throws.probability(id) : 0);
  }
  const int which = throws.ids()[dice_.weighted(weights)];
  weights.clear();
  for (int id : pillows.ids()) {
    const bool fits =
        pillows.type(id) == ThrowSandbagTable::ToDodge && pillows.group(id) == throws.group(which);
    weights.push_back(fits ? pillows.probability(id) : 0);
  }
  const int id = pillows.ids()[dice_.weighted(weights)];
  const float speed = static_cast<float>(pillows.speed(id) * throws.speed(which)) / 100;
  auto taken = lanesTaken(speed);
  for (int i = 0; i < throws.num(which); ++i) {
    if (std::ranges::count(taken, true) >= lanes - 1) return;  // there must be a way out
    int lane = dice_.whole(0, lanes - 1);
    while (taken[lane]) lane = (lane + 1) % lanes;
    taken[lane] = true;
    things_.push_back(
        {Thing::Pillow, id, lane, beginsAt, speed, static_cast<float>(pillows.collider(id))});
  }
}

int SandbagField::giftsIn(double seconds, size_t gifts) {
  const double gap = (SandbagField::seconds - 5.) / static_cast<double>(gifts + 1);
  return std::clamp(static_cast<int>(seconds / gap), 0, static_cast<int>(gifts));
}

void SandbagField::sendGifts() {
  if (std::ssize(gifts_) == giftsSent_ || giftsIn(secondsPlayed(), gifts_.size()) <= giftsSent_) {
    return;
  }
  const auto& pillows = *tables::throwSandbag;
  const int id = gifts_[static_cast<size_t>(giftsSent_++)];
  const auto speed = static_cast<float>(pillows.speed(id));
  things_.push_back({Thing::Gift, id, freeLane(speed), beginsAt, speed,
                     static_cast<float>(pillows.collider(id))});
}

void SandbagField::sendFeathers() {
  const double gap = static_cast<double>(seconds) / (feathers_ + 1);
  if (feathersSent_ == feathers_ || secondsPlayed() < gap * (feathersSent_ + 1) - 2) return;
  ++feathersSent_;
  const auto& buffs = *tables::throwSandbagBuff;
  std::vector<double> weights;
  for (int id : buffs.ids()) weights.push_back(buffs.wij(id));
  things_.push_back({Thing::Feather, buffs.ids()[dice_.weighted(weights)], freeLane(featherSpeed),
                     beginsAt, featherSpeed, featherRadius});
}

void SandbagField::move() {
  const bool isSlow = hasEffect(ThrowSandbagBuffTable::SlowPillows);
  const float pace = isSlow ? static_cast<float>(tables::throwSandbagBuff->speed(buff_)) / 100 : 1;
  for (Thing& thing : things_) {
    const bool wasAhead = thing.x > heroX;
    thing.x -= thing.speed * pace * secondsPerFieldStep;
    const engine::Point apart{thing.x - heroX, laneY(thing.lane) - heroY_};
    if (apart.length() < thing.radius + heroRadius) {
      touch(thing);
      if (isOver_) return;
    } else if (wasAhead && thing.x <= heroX && thing.kind == Thing::Pillow) {
      pass(thing);
    }
  }
  std::erase_if(things_, [](const Thing& thing) { return thing.isGone || thing.x < -80; });
}

void SandbagField::touch(Thing& thing) {
  thing.isGone = true;
  const engine::Point place{thing.x, laneY(thing.lane)};
  if (thing.kind == Thing::Gift) {
    caught_.push_back(thing.id);
    return events_.push_back({Event::Caught, place, thing.id});
  }
  if (thing.kind == Thing::Feather) {
    buff_ = thing.id;
    buffSteps_ = tables::throwSandbagBuff->time(thing.id) * stepsPerSecond;
    return events_.push_back({Event::Buffed, place, thing.id});
  }
  const bool isShielded = hasEffect(ThrowSandbagBuffTable::Shield);
  if (isShielded) {
    buffSteps_ = 0;
  } else if (!std::exchange(hasFriend_, false)) {
    isOver_ = true;
    return events_.push_back({Event::Hit, place, thing.id});
  }
  events_.push_back({Event::Saved, place, thing.id});
}

void SandbagField::pass(const Thing& pillow) {
  int points = tables::throwSandbag->wij(pillow.id);
  if (hasEffect(ThrowSandbagBuffTable::DoublePoints)) points *= 2;
  score_ += points * (100 + tables::throwSandbagActivity->prob(event_)) / 100;
}

}  // namespace vyn
