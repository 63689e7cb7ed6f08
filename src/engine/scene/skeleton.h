#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"
#include "engine/scene/skeleton_file.h"

namespace engine {

// A figure of parts on bones that plays animations: a hero who walks, a chest that opens, a glow.
// Its files are described in skeleton_file.h. Its origin lies at the node's position.
//
// A figure is animated while it is part of the running scene and isn't paused. Several tracks can
// play at once: a higher one overrides the lower ones in what it moves.
class Skeleton : public Node {
 public:
  // From path + ".json" and path + ".atlas". Missing or broken files are reported once, and leave
  // an empty figure.
  explicit Skeleton(const std::string& path, float scale = 1)
      : Skeleton(path + ".json", path + ".atlas", scale) {}
  Skeleton(const std::string& skeletonPath, const std::string& atlasPath, float scale);

  // Starts an animation, instead of what the track played and what was queued there. Returns
  // whether the figure has it; without it everything goes on as before.
  bool play(std::string_view animation, bool loop, int track = 0);
  // The same, once the current animation ends, or its current loop.
  bool queue(std::string_view animation, bool loop, int track = 0);
  // Nothing plays any more; the figure keeps its pose.
  void clearTracks();
  // Puts the figure into the pose that it was drawn in, unless a track plays.
  void setToSetupPose();
  // Jumps to this many seconds after the beginning, without the events in between.
  void updateTo(double seconds);
  // Moves the playing animations ahead, also without events.
  void skip(double seconds);
  void setTimeScale(float factor) { timeScale_ = factor; }

  // Called with each named event, and at the end of each animation or loop. A handler replaces the
  // one before. Events of an animation that has been replaced are dropped.
  void onEvent(std::function<void(const std::string& event)> handler) {
    eventHandler_ = std::move(handler);
  }
  void onComplete(std::function<void()> handler) { completeHandler_ = std::move(handler); }

  void setFlippedX(bool flipped) { flippedX_ = flipped; }
  bool flippedX() const { return flippedX_; }

  std::vector<std::string> animations() const;
  bool hasAnimation(std::string_view name) const { return file_->animation(name) != nullptr; }
  double duration(std::string_view animation) const;  // 0 when there is none of this name
  bool hasBone(std::string_view name) const { return boneAt(name).has_value(); }
  // Where a bone is now, in this node's coordinates; 0,0 for one that isn't there.
  Point bonePosition(std::string_view name) const;
  // Around all that shows now, in this node's coordinates.
  Rect figureBounds() const;

  void onEnter() override;
  void onExit() override;

 protected:
  void draw(Canvas& canvas, const Affine& toScreen, const Shade& shade) override;

 private:
  using Animation = SkeletonFile::Animation;
  struct Turn {
    const Animation* animation = nullptr;
    bool loop = false;
  };
  struct Track {
    Turn now;
    std::vector<Turn> next;
    float time = 0;
    bool begun = false, over = false;
  };
  struct Pose {
    std::vector<BonePose> bones;
    std::vector<SlotPose> slots;
  };

  Turn turnFor(std::string_view animation, bool loop) const;
  Track& trackAt(int track);
  std::optional<size_t> boneAt(std::string_view name) const;
  bool isPlaying() const;
  void start(Track& track, Turn turn);
  void step(float seconds);
  // Adds the events that were passed to `news`, and a null for each end.
  void advance(Track& track, float seconds, std::vector<const std::string*>& news);
  Affine root() const { return {flippedX_ ? -scale_ : scale_, 0, 0, scale_, 0, 0}; }
  void refresh() const;
  void apply(const Track& track) const;
  void blendWithBefore(float share) const;
  void drawAsOne(Canvas& canvas, const Affine& toScreen, Color color);
  void drawParts(Canvas& canvas, const Affine& toScreen, Color color);

  std::shared_ptr<const SkeletonFile> file_;
  float scale_, timeScale_ = 1;
  bool flippedX_ = false;
  std::vector<Track> tracks_;
  int changes_ = 0;  // how often a track was changed from outside
  std::function<void(const std::string&)> eventHandler_;
  std::function<void()> completeHandler_;
  Timer timer_;

  // The pose is worked out when somebody looks.
  mutable bool stale_ = true, setupWanted_ = true;
  mutable Pose pose_;
  Pose before_;                   // what was seen when the last animation began,
  float mixed_ = 0, mixing_ = 0;  // how long the blend from it has lasted, and how long it takes
  mutable std::vector<Affine> places_;  // of the bones
  mutable std::vector<size_t> order_;   // of the slots, back to front

  // The parts being drawn: those of one picture go to the canvas together.
  std::vector<Vertex> corners_;
  std::vector<uint16_t> indices_;
  Ref<Texture> ownPicture_;  // while it is translucent
};

}  // namespace engine
