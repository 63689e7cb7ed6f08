#pragma once

#include "base/figures/hero_animation.h"
#include "game/battle/view/fighter_header.h"
#include "game/battle/view/floating_text_layout.h"

namespace vyn {

class Unit;

// One fighter as it is seen: its figure, what its buffs hang on it, the bars above its head and
// the numbers that float up from it. It stands with its feet on its position.
class FighterModel : public Node {
 public:
  using Done = std::function<void()>;
  using Mask = std::array<float, 4>;
  explicit FighterModel(const Unit& hero, float scale = 1);

  // -- The figure. A hero who can change its shape has several, counted from 1.
  HeroAnimation& getHeroAnimation() const { return *models_[currentModel_]; }
  void transformModel(int index);
  void flipX(bool flipped);
  void setTimeScale(float factor);
  // Freezes the fighter and all that is attached to it. A buff may freeze the figure as well.
  void setStopped(bool stopped);

  Node& getEffectLayer() const { return *effectLayer_; }  // on the ground
  Node& getBuffLayerBack() const { return *buffLayerBack_; }
  Node& getBuffLayer() const { return *buffLayer_; }
  Node& getFloatLayer() const { return *floatLayer_; }
  // For a view of several fighters: puts the floating numbers into `layer`, above them all. The
  // caller then moves getFloatLayer() along with the fighter.
  void liftFloatsTo(Node& layer, Ref<FloatingTextLayout> places);
  void hideLayers() { effectLayer_->setVisible(false); }

  // -- Marks
  void playTargetCircle(bool on);
  void playDuskEffect(bool on);  // while the player aims its skill
  void setLeader();
  // Without a number, hides the one that is shown.
  void updateStateNumber(std::optional<int> number, float scale = 1, bool still = false);

  // -- Buffs. Of several with the same id, the last is shown; `serial` tells them apart.
  void addBuff(int buffID, int serial);
  void removeBuff(int serial);
  void cleanAllBuffs();

  // -- What floats
  struct HpDelta {
    double amount;  // negative for damage
    bool isCritical = false;
  };
  void playHPDeltas(const std::vector<HpDelta>& deltas, Done done = {}, int attackType = 0);
  void playEnergyFloat(double amount);
  void playManaDrop(int amount);
  void playReHPMPFloat(double hp, double energy);
  void playFloatText(const std::vector<int>& floatTypes, Done done = {});

  // -- Above its head. These do nothing before initHeaderView().
  void initHeaderView(int colorType, int tick = 0);
  void hideHeaderView(bool visible = false);
  // With a tick, the bar is shown for two seconds from then.
  void setHPProgress(double fraction, BarMotion motion, Done done = {},
                     std::optional<int> tick = {});
  void setBuffProgress(double fraction, BarMotion motion, Done done = {});
  void updateHeroHeaderView(std::optional<double> shield);
  void updateHeaderViewTime(int tick, bool force = false);

  // -- Light. Without a mask the figure has the colour that a buff gives it.
  void setMaskColor(Mask color);
  void unsetMaskColor();
  void setBackMaskColor(Mask color);  // all but the figure
  void unsetBackMaskColor();
  void setGrayScale(float strength);
  void unsetGrayScale();
  void flash();  // when hit

 private:
  struct ShownEffect {
    int buffID, serial;
    Ref<Skeleton> effect;
  };
  Node& addLayer(const char* name, int z);
  void placeBuffEffect(const ShownEffect& shown);
  void takeOff(std::vector<ShownEffect>::iterator shown);
  void refreshFigure();
  void refreshLayers();
  void placeFloat(Node& shown, float aboveHead, Size size, bool rises);
  Ref<Node> placedNumber(std::string_view text, std::string_view font, float higher = 0);
  void playNumberFloats(const std::vector<Ref<Node>>& numbers, Done done = {});

  std::vector<Ref<HeroAnimation>> models_;
  size_t currentModel_ = 0;
  Ref<Node> effectLayer_, buffLayerBack_, buffLayer_, floatLayer_;
  Ref<SpineEffect> targetCircle_, duskEffect_;
  Ref<Node> leaderEffect_, stateView_;
  Ref<FighterHeader> headerView_;
  std::vector<ShownEffect> buffs_;

  float timeScale_ = 1;
  bool isStopped_ = false, isHeaderWanted_ = true;
  std::optional<Mask> mask_, backMask_;
  std::optional<float> gray_;
  Timer flashing_;
  Ref<FloatingTextLayout> floatingTextLayout_ = make<FloatingTextLayout>();
};

}  // namespace vyn
