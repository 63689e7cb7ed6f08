#pragma once

#include <array>
#include <map>
#include <optional>

#include "base/figures/header_view.h"
#include "base/pictures/effect.h"

namespace vyn {

// The moments of an action that others wait for.
struct ActionMoments {
  std::function<void()> onXuli = {};      // strength has been gathered
  std::function<void()> onJiedian = {};   // the blow lands
  std::function<void()> onComplete = {};  // it is over
};

// Added to red, green and blue.
using Tint = std::array<int, 3>;

// What a figure shows of a buff.
struct ShownBuff {
  int tableID = 0;                          // of buffs with the same id only the first is shown
  Ref<Skeleton> resource = {};              // plays "texiao" as long as the buff is shown
  int position = 0;                         // of BuffPosition; any other number is the chest
  std::optional<uint8_t> transparent = {};  // how opaque the figure is under it
  std::optional<Tint> filter = {};
  // When it ends on the fight's clock. Asked at its removal, as it may have been prolonged.
  std::function<double()> endTime = {};
};

// A hero, pet or monster that idles, walks, fights and falls:
//
//   auto& wren = stage.add(make<HeroAnimation>(heroID, modelID));
//   wren.attack(1, {.onJiedian = [&] { enemy.attacked(); }, .onComplete = [&] { wren.idle(); }});
//
// While its files are on their way a lantern stands in its place. The figure then takes over the
// lantern's action.
class HeroAnimation : public Node, public PendingPicture {
 public:
  using Done = std::function<void()>;

  // The hero (0 for none) decides which skills its attacks show. Only with loadAttackEffect do they
  // have effects; these are read now, so that no blow waits for a file.
  HeroAnimation(int tableID, int modelID, float scale = 1, bool loadAttackEffect = false);

  // -- Actions. A new one ends the one before, whose callbacks are then forgotten; one that loops
  // has no callbacks. A model without the animation keeps doing what it did: then onComplete is
  // called at once and the function returns false.
  bool idle(Done onComplete = {}) { return act("idle", true, std::move(onComplete)); }
  bool walk(bool loop, Done onComplete = {}) { return act("run", loop, std::move(onComplete)); }
  bool rest(bool loop, Done onComplete = {}) { return act("rest", loop, std::move(onComplete)); }
  bool win(bool loop, Done onComplete = {}) { return act("win", loop, std::move(onComplete)); }
  bool look(bool loop, Done onComplete = {}) { return act("look", loop, std::move(onComplete)); }
  bool treasure(bool loop, Done onComplete = {}) {
    return act("treasure", loop, std::move(onComplete));
  }
  bool die(Done onComplete = {}) { return act("dead", false, std::move(onComplete)); }
  bool attacked(Done onComplete = {}) { return act("hurt", false, std::move(onComplete)); }
  bool summon(Done onComplete = {}) { return act("summon", false, std::move(onComplete)); }
  bool change(Done onComplete = {}) { return act("change", false, std::move(onComplete)); }
  // Attacks are counted from 1.
  bool attack(int index, ActionMoments moments = {}, bool loop = false);
  void stop() { model_->clearTracks(); }

  bool hasAnimation(std::string_view name) const { return model_->hasAnimation(name); }
  const std::string& currentAnimation() const { return currentAnimation_; }  // the last one begun
  int numberOfAttackAnimations() const { return static_cast<int>(points_.attacks.size()); }

  // -- Places on the figure, in this node's coordinates. They turn with it.
  Point leftPoint() const { return points_.left; }
  Point rightPoint() const { return points_.right; }
  Point headPoint() const { return points_.head; }
  Point chestPoint() const { return points_.chest; }
  Point attackedPoint() const { return points_.attacked; }  // where it is hit
  Point footPoint() const { return points_.foot; }
  const std::vector<Point>& attackPoints() const { return points_.attacks; }  // where blows begin
  void addPoints();  // shows them, for developers

  // Figures are drawn facing right.
  void flipX(bool flipped);
  bool getFlipX() const { return flipped_; }

  // -- The figure alone, not what else hangs on this node. Opacity is the node's own.
  Skeleton& model() { return *model_; }  // another one once the real figure has arrived
  void setTimeScale(float factor);
  void pause();
  void resume();
  void setMaskColor(std::array<float, 4> color);  // multiplies; above 1 it shines
  void unsetMaskColor();
  void setGrayScale(float strength);
  void unsetGrayScale();
  void modelFilter(Tint change);

  // -- Effects. An attack starts its own by itself.
  void playAttackEffect();
  void playEnergyEffect();

  // -- What a fight adds to it
  void addBuffs(const std::vector<ShownBuff>& buffs);
  // Buffs that haven't ended yet stay, unless `force` is set.
  void removeBuffs(const std::vector<int>& tableIDs, double now, bool force = false);
  uint8_t getMinOpacity() const;  // the lowest that its buffs ask for

  // "Strength+12" for each attribute and its gain.
  void playAttribute(const std::map<int, double>& attributes);
  // "Miss", "Critical" and the like, of AttackResultType.
  void playAttackResultTypes(const std::vector<int>& types, Done onDone = {});

  // The functions below do nothing until the header view has been shown once.
  void showHeaderView(int heroClass, int level);
  void hideHeaderView(bool visible = false);
  void setHPProgress(float fraction, bool animated, Done onDone = {});
  void setActionProgress(float fraction, bool animated, Done onDone = {});
  void setArrowVisible(bool visible, int retrainType = RetrainType::NONE);

 private:
  struct Points {
    Point left, right, head, chest, attacked, foot;
    std::vector<Point> attacks;
  };

  bool act(const std::string& animation, bool loop, ActionMoments moments);
  bool act(const std::string& animation, bool loop, Done onComplete) {
    return act(animation, loop, ActionMoments{{}, {}, std::move(onComplete)});
  }
  void forgetMoments();
  void finishAction();
  void reach(const std::string& moment);

  void receiveModel();
  void showModel(Ref<Skeleton> model);
  void readPoints();
  void mirrorPoints();
  void loadEffects();
  void refreshMaterial();
  void placeOverlays();
  void showBuffs();
  Point placeOf(const ShownBuff& buff) const;

  const int tableID_, modelID_;
  const float scale_;
  const bool loadAttackEffect_;
  const double headStart_;  // a fraction of a loop, so that a crowd doesn't breathe or walk in step

  Ref<Skeleton> model_;  // the lantern until the figure has arrived
  bool arrived_ = false, flipped_ = false;
  Points points_;
  std::string currentAnimation_;
  int attackIndex_ = 0;    // of the attack that plays
  ActionMoments moments_;  // that are still to come

  float timeScale_ = 1;
  std::optional<Material> mask_, gray_;
  Tint tint_{};

  std::map<int, Ref<Skeleton>> attackEffects_;  // by the attack's index
  Ref<SpineEffect> energyEffect_;
  std::vector<ShownBuff> buffs_;
  Ref<HeroHeaderView> headerView_;
};

}  // namespace vyn
