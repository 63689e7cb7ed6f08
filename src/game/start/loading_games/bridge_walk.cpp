#include "game/start/loading_games/bridge_walk.h"

#include <algorithm>

#include "engine/core/random.h"

namespace vyn {
namespace {

constexpr float shortestBridge = 50, longestBridge = 500;
constexpr float widths[] = {110, 180, 220, 290, 330};

constexpr BridgeWalk::Group firstFloors{0,
                                        {{{0, 330, 5},
                                          {580, 800, 3},
                                          {1100, 1210, 1},
                                          {1310, 1530, 3},
                                          {1650, 1760, 1},
                                          {1880, 1990, 1}}}};

}  // namespace

BridgeWalk::BridgeWalk() : groups_{firstFloors, newFloors(firstFloors.end())} {}

BridgeWalk::Group BridgeWalk::newFloors(float origin) {
  Group group{origin, {}};
  float end = 0;
  for (Block& block : group.blocks) {
    const float start = end + static_cast<float>(engine::dice().whole(150, 300));
    const int kind = engine::dice().whole(1, 5);
    end = start + widths[kind - 1];
    block = {start, end, kind};
  }
  return group;
}

void BridgeWalk::press() {
  if (state_ == IDLE) state_ = BRIDGE_GROW;
}

void BridgeWalk::release() {
  if (state_ != BRIDGE_GROW) return;
  state_ = BRIDGE_ROTATION;
  bridge_.end = bridge_.foot + bridge_.length;
}

void BridgeWalk::step() {
  switch (state_) {
    case BRIDGE_GROW:
      bridge_.length = std::min(bridge_.length + 25, longestBridge);
      break;
    case BRIDGE_ROTATION:
      turnBridge();
      break;
    case MOVE_FORWARD:
      walk();
      break;
    case FALL:
      fall();
      break;
    case IDLE:
      break;
  }
}

void BridgeWalk::turnBridge() {
  turning_ += 0.05f;
  bridge_.angle += turning_;
  if (bridge_.angle > 90) {
    bridge_.angle = 90;
    turning_ = turning_ > 1 ? -turning_ / 5 : 0;  // it bounces once
  }
  if (bridge_.angle == 90 && turning_ >= 0 && turning_ < 1) state_ = MOVE_FORWARD;
}

void BridgeWalk::walk() {
  speed_ = std::min(speed_ + 0.25f, 4.f);
  scrolled_ += speed_;
  heroX_ += speed_;
  score_ += speed_;
  if (groups_[0].end() <= scrolled_) groups_ = {groups_[1], newFloors(groups_[1].end())};
  if (isToFall()) {
    state_ = FALL;
  } else if (heroX_ >= bridge_.end) {
    state_ = IDLE;
    bridge_ = {.foot = heroX_, .length = shortestBridge, .end = bridge_.end};
  }
}

// The hero falls into a gap, except where the bridge covers it.
bool BridgeWalk::isToFall() {
  if (heroX_ > bridge_.foot && heroX_ < bridge_.end) return false;
  const Group& group = groups_[heroX_ < groups_[1].origin ? 0 : 1];
  float gap = -1;  // where the one before a block begins
  for (const Block& block : group.blocks) {
    const float x = heroX_ - group.origin;
    if (x > gap && x < block.start) {
      wall_ = group.origin + block.start;
      return true;
    }
    gap = block.end;
  }
  return false;
}

void BridgeWalk::fall() {
  falling_ += 0.5f;
  heroY_ -= falling_;
  if (heroX_ < wall_) heroX_ += speed_;
}

}  // namespace vyn
