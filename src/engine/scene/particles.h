#pragma once

#include <random>
#include <vector>

#include "engine/graphics/canvas.h"
#include "engine/scene/node.h"

namespace engine {

class Value;

// Snow, sparks, dust: many small pictures that come, fly and fade as a property list (.plist) says.
// They either fly freely, with gravity, or circle around the node.
class Particles : public Node {
 public:
  // The picture is the one that the list names, when no other is given.
  explicit Particles(std::string_view path, std::string_view picture = {});

  void restart();
  // Emits no more; what flies lives on to its end.
  void stop() { secondsLeft_ = 0; }
  size_t count() const { return flying_.size(); }
  // Removes the node once its last particle has gone.
  void setRemovedAtEnd(bool removed) { removedAtEnd_ = removed; }
  // The same seed brings the same flight.
  void setSeed(unsigned seed) { chance_.seed(seed); }

  void onEnter() override;
  void onExit() override;

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

 private:
  // A number that is drawn at random for each particle.
  struct Range {
    float middle = 0, variance = 0;
  };
  // Something that changes evenly over a particle's life.
  struct Course {
    float now = 0, perSecond = 0;
    void advance(float seconds) { now += perSecond * seconds; }
  };
  struct Particle {
    float secondsLeft;
    Point at, speed;        // when it flies freely
    float outwards, aside;  // radial and tangential acceleration
    Course angle, radius;   // when it circles
    Course size, turn;
    std::array<Course, 4> color;  // from 0 to 1
  };

  void read(const Value& list);
  float pick(const Range& range);
  Course course(const Range& from, const Range& to, float seconds);
  Particle born();
  void advance(float seconds);
  void move(Particle& particle, float seconds) const;

  Ref<Texture> texture_;
  Blend blend_ = Blend::Normal;
  bool circles_ = false, removedAtEnd_ = false;
  size_t max_ = 0;
  float duration_ = 0, perSecond_ = 0;
  Range life_, angle_, speed_, outwards_, aside_, x_, y_;
  Range startRadius_, endRadius_, anglePerSecond_;
  Range startSize_, endSize_, startTurn_, endTurn_;
  std::array<Range, 4> startColor_, endColor_;
  Point pull_;

  float secondsLeft_ = 0, due_ = 0;  // how long new ones come, and how many are due
  std::vector<Particle> flying_;
  std::minstd_rand chance_;
  Timer timer_;
  std::vector<Vertex> corners_;
  std::vector<uint16_t> indices_;
};

}  // namespace engine
