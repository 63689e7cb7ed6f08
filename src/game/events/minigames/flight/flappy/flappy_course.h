#pragma once

#include <array>
#include <deque>
#include <optional>
#include <utility>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/random.h"

namespace vyn {

// The rules of the flying game, without its graphics. Pairs of blocks come from the right,
// with a gap between them; the hero falls, rises at each tap, and has to pass through. All bodies
// are boxes. A collision moves nothing: it is only noted, and acted on after all have moved.
//
// A scene steps it sixty times a second, whatever the display does, and shows it; tests play it
// alone. Tables and skills count in frames, of which a second has thirty.
class FlappyCourse {
 public:
  static constexpr int stepsPerSecond = 60, framesPerSecond = 30;

  struct Partner {
    // What the buff of each does: more for a crossing, crystals only, a shield against one hit, no
    // hits at all.
    enum Kind { DoubleScore = 1, Crystal, Shield, Wudi } kind = DoubleScore;
    engine::Size size;
    int buffTime = 0, skillCD = 0;  // in frames
  };

  enum class Item { None, Heart, Gold, Crystal };
  static constexpr engine::Size itemSize{56, 56};

  // Two blocks with the line between them that counts, and perhaps an item. They move together.
  struct Group {
    static constexpr float width = 100;
    int number;         // from 1
    float x;            // the left edge of the blocks
    float height, gap;  // of the lower block, and above it
    int look;           // 1 to 4
    Item item = Item::None;
    engine::Point itemPlace{};  // its middle; x is seen from the group's
    // What the hero is touching already, so that each contact is reported once.
    bool touchesLower = false, touchesUpper = false, touchesLine = false;
  };

  // What happened in a step and can't be read from the state.
  struct Event {
    enum Kind {
      Hit,       // a heart is lost
      Healed,    // a heart was picked up
      PickedUp,  // gold or a crystal
      BuffFades,
      SkillReady,
      Died,   // the hero falls
      Ended,  // the result can be shown
    } kind;
    Item item = Item::None;
    engine::Point place{};  // of the item
  };

  FlappyCourse(engine::Size stage, const Partner& partner, engine::Dice& dice = engine::dice());

  // Before this the hero hovers, and taps do nothing.
  void start() { isFlying_ = true; }
  void step();
  // What has happened since the last call.
  std::vector<Event> takeEvents() { return std::exchange(events_, {}); }

  // What the player does. Each returns whether it had an effect.
  bool tap();
  bool useSkill();  // works after the hero's death, too
  bool leave();     // the hero doesn't fall, but sinks

  engine::Point hero() const { return {heroX_, heroY_}; }  // its middle
  float rise() const { return rise_; }                     // units a second
  const std::deque<Group>& groups() const { return groups_; }
  float blockSpeed() const { return gameOver_ || !isFlying_ ? 0 : pace_.speed; }
  // The near, the middle and the far one.
  std::array<float, 3> backgroundSpeeds() const;
  int hp() const { return hp_; }
  int score() const { return score_; }
  bool isImmortal() const { return immortal_ > 0; }
  int buffCount() const { return buffCount_; }  // frames that are left
  int buffCD() const { return buffCD_; }
  bool isSkillReady() const { return buffCD_ == 0 && count_ > 0; }
  bool isFlying() const { return isFlying_; }
  bool gameOver() const { return gameOver_; }
  bool hasEnded() const { return hasEnded_; }

  // What the result contains besides the score.
  int crossNum() const { return crossNum_; }
  int skillNum() const { return skillNum_; }
  int coin() const { return coin_; }

  // How many groups appear within this time: nobody can have crossed more.
  static int groupsIn(double seconds);
  static constexpr int crossing = 100, doubleCrossing = 150, gold = 200, crystal = 400;  // points

 private:
  // What gets harder every three seconds.
  struct Pace {
    explicit Pace(int speedUps);
    float speed, gap, maxChange, scatterX, scatterY;
    double itemChance;
    int framesBetweenGroups;
  };

  void loop();
  void addBlock();
  void addItem(Group& group);
  void heroLoop();
  void move();
  void findContacts();
  void blockContact();
  void getItem(Group& group);
  void removeHeroBuff();
  void heroDie(bool noFall);
  void edgeContact(bool noFall);
  bool hasBuff(Partner::Kind kind) const { return partner_.kind == kind && buffCount_ > 0; }

  const engine::Size stage_;
  const Partner partner_;
  engine::Dice& dice_;
  std::vector<Event> events_;

  Pace pace_{0};
  int steps_ = 0, count_ = 0, speedUps_ = 0;
  int blockCreateCount_ = 0, blockCount_ = 0, lastHeart_ = 0, heartInterval_ = 15;
  std::optional<float> lastBlockHeight_;
  std::deque<Group> groups_;  // oldest first

  float heroX_, heroY_, rise_ = 0, gravity_ = 1000;
  bool touchesFloor_ = false, touchesTop_ = false;
  int hp_ = 3, score_ = 0, buffCount_ = 0, buffCD_ = 0;
  int immortal_ = 0;  // steps that are left
  int crossNum_ = 0, skillNum_ = 0, coin_ = 0;
  bool isFlying_ = false, gameOver_ = false, hasEnded_ = false;
};

}  // namespace vyn
