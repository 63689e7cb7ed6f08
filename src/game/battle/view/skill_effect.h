#pragma once

#include <map>

#include "base/pictures/effect.h"
#include "base/tables/skeleton_files.h"

namespace vyn {

class EffectCache;

// What is seen of a skill: the glow on its caster, its missile or beam, the place where it lands,
// the blow on its target.
class SkillEffect : public SpineEffect {
 public:
  enum class Kind { Self, Area, Unit, Hurt };
  static SkeletonFiles filesOf(int skillID, Kind kind);

  explicit SkillEffect(const SkeletonFiles& files, float scale = 1);
  // From path + ".json" and path + ".atlas".
  explicit SkillEffect(const std::string& path) : SkillEffect({path + ".json", path + ".atlas"}) {}

  const std::string key;  // the name of its skeleton's file

  void playRepeat();
  // `hit` is called once: at the event "hit", or else at the end. play() stays on the last frame.
  void play(std::function<void()> hit = {}) { playThen(std::move(hit), false); }
  void playOnce(std::function<void()> hit = {}) { playThen(std::move(hit), true); }
  // Hides the effect, and returns it to its cache if it came from one.
  void stop();
  void flipX(bool flipped) { setFlippedX(flipped); }

 private:
  friend class EffectCache;
  void begin(bool loop);
  void playThen(std::function<void()> hit, bool stops);

  std::function<void()> hit_;
  Weak<EffectCache> cache_;
};

// The effects of one battle. Those that have stopped are used again, and all follow its speed.
class EffectCache : public Object {
 public:
  // An effect that has no parent yet. Empty when the skill has none of this kind.
  Ref<SkillEffect> take(int skillID, SkillEffect::Kind kind);
  // Preloads the files of a skill and of all that it may cause, so that no blow waits for one.
  void warmUp(int skillID);
  void setTimeScale(float factor);

 private:
  friend class SkillEffect;
  void cacheSpine(SkillEffect& effect);

  std::vector<Ref<SkillEffect>> all_;
  std::map<std::string, std::vector<SkillEffect*>> idle_;
  std::vector<int> warm_;
  float timeScale_ = 1;
};

}  // namespace vyn
