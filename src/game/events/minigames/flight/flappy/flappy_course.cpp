#include "game/events/minigames/flight/flappy/flappy_course.h"

#include <algorithm>
#include <cmath>

namespace vyn {
namespace {

using engine::Point;
using engine::Rect;
using engine::Size;

constexpr float secondsPerStep = 1.f / FlappyCourse::stepsPerSecond;
constexpr int stepsPerFrame = FlappyCourse::stepsPerSecond / FlappyCourse::framesPerSecond;
constexpr int framesPerSpeedUp = 90;
constexpr int maxHp = 3;
constexpr float flapSpeed = 360, deathSpeed = -500, sinkingGravity = 98;
constexpr float lineWidth = 4, goneAt = -290;

Rect around(Point middle, Size size) {
  return {middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
}

// True only in the step in which a contact begins.
bool begins(bool& touched, bool touches) { return !std::exchange(touched, touches) && touches; }

}  // namespace

FlappyCourse::Pace::Pace(int speedUps) {
  const auto n = static_cast<float>(speedUps);
  speed = std::min(200 + 20 * n, 420.f);
  gap = std::max(300 - 7 * n, 212.f);
  maxChange = std::max(300 - 16 * n, 70.f);
  scatterX = std::max(5 - 0.15f * n, 1.f);
  scatterY = std::max(1 - 0.04f * n, 0.7f);
  itemChance = std::min(0.2 + 0.014 * speedUps, 0.6);
  const float spacing = std::max(600 - 20 * n, 300.f);
  framesBetweenGroups = static_cast<int>(std::ceil(spacing / speed * framesPerSecond));
}

FlappyCourse::FlappyCourse(Size stage, const Partner& partner, engine::Dice& dice)
    : stage_(stage),
      partner_(partner),
      dice_(dice),
      heroX_(stage.width / 2),
      heroY_(stage.height / 2) {}

int FlappyCourse::groupsIn(double seconds) {
  const int frames = static_cast<int>(std::clamp(seconds, 0., 3600.) * framesPerSecond);
  int groups = 0, sinceGroup = 0;
  for (int frame = 1; frame <= frames; ++frame) {
    if (++sinceGroup < Pace((frame - 1) / framesPerSpeedUp).framesBetweenGroups) continue;
    sinceGroup = 0;
    ++groups;
  }
  return groups;
}

std::array<float, 3> FlappyCourse::backgroundSpeeds() const {
  if (blockSpeed() == 0) return {};
  const auto n = static_cast<float>(std::min(speedUps_, 11));
  return {300 + 30 * n, 70 + 7 * n, 10 + n};
}

void FlappyCourse::step() {
  if (!isFlying_) return;
  if (!gameOver_ && steps_++ % stepsPerFrame == 0) loop();
  move();
  findContacts();
  if (immortal_ > 0) --immortal_;
}

void FlappyCourse::loop() {
  ++count_;
  if (++blockCreateCount_ >= pace_.framesBetweenGroups) {
    blockCreateCount_ = 0;
    addBlock();
  }
  if (count_ % framesPerSpeedUp == 0) pace_ = Pace(++speedUps_);
  heroLoop();
}

void FlappyCourse::addBlock() {
  const int heights = static_cast<int>(stage_.height - 200 - pace_.gap);
  float height = static_cast<float>(100 + dice_.whole(1, heights));
  if (lastBlockHeight_ && *lastBlockHeight_ > height + pace_.maxChange) {
    height = *lastBlockHeight_ - pace_.maxChange;
  } else if (lastBlockHeight_ && *lastBlockHeight_ < height - pace_.maxChange) {
    height = *lastBlockHeight_ + pace_.maxChange;
  }
  lastBlockHeight_ = height;
  groups_.push_back({.number = ++blockCount_,
                     .x = stage_.width + 70,
                     .height = height,
                     .gap = pace_.gap,
                     .look = dice_.whole(1, 4)});
  addItem(groups_.back());
}

void FlappyCourse::addItem(Group& group) {
  if ((blockCount_ - lastHeart_) % heartInterval_ == 0) {
    group.item = Item::Heart;
    lastHeart_ = blockCount_;
    heartInterval_ += 10;
  } else if (dice_.chance(pace_.itemChance)) {
    const bool isCrystal = hasBuff(Partner::Crystal) || dice_.chance(0.35);
    group.item = isCrystal ? Item::Crystal : Item::Gold;
  } else {
    return;
  }
  auto scatter = [this](int max, float factor) {
    const float away = static_cast<float>(dice_.whole(1, max)) * factor;
    return dice_.chance(0.5) ? away : -away;
  };
  group.itemPlace = {
      Group::width / 2 + scatter(50, pace_.scatterX),
      group.height + group.gap / 2 + scatter(static_cast<int>(group.gap / 2), pace_.scatterY)};
}

void FlappyCourse::heroLoop() {
  if (buffCount_ > 0) {
    --buffCount_;
    if (buffCount_ == 60) events_.push_back({Event::BuffFades});
    if (buffCount_ == 0) removeHeroBuff();
  }
  if (buffCD_ > 0 && --buffCD_ == 0) events_.push_back({Event::SkillReady});
}

void FlappyCourse::move() {
  heroY_ += (rise_ - gravity_ * secondsPerStep / 2) * secondsPerStep;
  rise_ -= gravity_ * secondsPerStep;
  for (Group& group : groups_) group.x -= blockSpeed() * secondsPerStep;
  if (!groups_.empty() && groups_.front().x <= goneAt) groups_.pop_front();
}

void FlappyCourse::findContacts() {
  const Rect hero = around({heroX_, heroY_}, partner_.size);
  if (begins(touchesFloor_, hero.touches({0, 10, stage_.width, 10}))) edgeContact(false);
  if (begins(touchesTop_, hero.touches({0, stage_.height - 20, stage_.width, 10}))) heroDie(false);
  for (Group& group : groups_) {
    const float gapEnd = group.height + group.gap;
    const Rect lower{group.x, 0, Group::width, group.height},
        upper{group.x, gapEnd, Group::width, stage_.height - gapEnd},
        line{group.x + Group::width / 2, 0, lineWidth, stage_.height},
        item = around(Point{group.x, 0} + group.itemPlace, itemSize);
    if (begins(group.touchesLower, hero.touches(lower))) blockContact();
    if (begins(group.touchesUpper, hero.touches(upper))) blockContact();
    if (begins(group.touchesLine, hero.touches(line))) {
      score_ += hasBuff(Partner::DoubleScore) ? doubleCrossing : crossing;
      ++crossNum_;
    }
    if (group.item != Item::None && hero.touches(item)) getItem(group);
  }
}

void FlappyCourse::blockContact() {
  if (isImmortal() || hasBuff(Partner::Wudi)) return;
  if (hasBuff(Partner::Shield)) return removeHeroBuff();
  --hp_;
  events_.push_back({Event::Hit});
  if (hp_ > 0) {
    immortal_ = 3 * stepsPerSecond;
  } else {
    heroDie(false);
  }
}

void FlappyCourse::getItem(Group& group) {
  const Item item = std::exchange(group.item, Item::None);
  const Point place = Point{group.x, 0} + group.itemPlace;
  if (item == Item::Heart) {
    hp_ = std::min(hp_ + 1, maxHp);
    return events_.push_back({Event::Healed, item, place});
  }
  score_ += item == Item::Gold ? gold : crystal;
  if (item == Item::Gold) ++coin_;
  events_.push_back({Event::PickedUp, item, place});
}

bool FlappyCourse::tap() {
  if (!isFlying_ || gameOver_) return false;
  rise_ = flapSpeed;
  return true;
}

bool FlappyCourse::useSkill() {
  if (!isSkillReady()) return false;
  ++skillNum_;
  buffCount_ = partner_.buffTime;
  buffCD_ = partner_.skillCD;
  return true;
}

bool FlappyCourse::leave() {
  if (count_ == 0 || hasEnded_) return false;
  edgeContact(true);
  return true;
}

void FlappyCourse::removeHeroBuff() {
  buffCount_ = 0;
  if (partner_.kind == Partner::Shield) immortal_ = std::max(immortal_, stepsPerSecond);
}

void FlappyCourse::heroDie(bool noFall) {
  if (std::exchange(gameOver_, true)) return;
  if (!noFall) {
    rise_ = deathSpeed;
    events_.push_back({Event::Died});
  }
  removeHeroBuff();
}

void FlappyCourse::edgeContact(bool noFall) {
  if (std::exchange(hasEnded_, true)) return;
  heroDie(noFall);
  gravity_ = sinkingGravity;
  rise_ = 0;
  events_.push_back({Event::Ended});
}

}  // namespace vyn
