#pragma once

#include <array>

namespace vyn {

// The rules of the bridge game. While the player holds a finger on the screen, a bridge grows from
// the hero's feet; on release it tips over to the right. If its far end lies on the next block of
// floor, the hero walks there; if it lies in a gap, the hero falls.
//
// x runs along the floor, of which the screen shows what lies behind `scrolled`. All speeds are per
// step, of which a second has sixty.
class BridgeWalk {
 public:
  static constexpr int stepsPerSecond = 60;
  static constexpr float surface = 203;  // how high the floor is

  enum State { BRIDGE_GROW, BRIDGE_ROTATION, MOVE_FORWARD, FALL, IDLE };
  struct Block {
    float start, end;  // from the group's origin
    int kind;          // 1 to 5, by width
  };
  struct Group {
    float origin;
    std::array<Block, 6> blocks;
    float end() const { return origin + blocks.back().end; }
  };
  struct Bridge {
    float foot, length;
    float end;        // of the one that the hero crosses
    float angle = 0;  // degrees: it stands at 0 and lies at 90
  };

  // The first bridge is there already and falls by itself, so that the player sees how it goes.
  BridgeWalk();

  void press();
  void release();
  void step();

  State state() const { return state_; }
  bool isWalking() const { return state_ == MOVE_FORWARD; }
  bool isOver() const { return heroY_ < -500; }
  float score() const { return score_; }  // how far the hero has walked
  float scrolled() const { return scrolled_; }
  float heroX() const { return heroX_; }
  float heroY() const { return heroY_; }
  const Bridge& bridge() const { return bridge_; }
  // The one on the screen, and the one behind it. There are never more.
  const std::array<Group, 2>& groups() const { return groups_; }

 private:
  static Group newFloors(float origin);
  void turnBridge();
  void walk();
  void fall();
  bool isToFall();

  State state_ = BRIDGE_ROTATION;
  std::array<Group, 2> groups_;
  Bridge bridge_{.foot = 165, .length = 500, .end = 665};
  float turning_ = 0;  // the bridge
  float heroX_ = 200, heroY_ = surface, speed_ = 0, falling_ = 0;
  float wall_ = 0;  // of the block behind the gap, at which a falling hero stops
  float scrolled_ = 0, score_ = 0;
};

}  // namespace vyn
