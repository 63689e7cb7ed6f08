#pragma once

#include "game/battle/rules/battle.h"
#include "game/battle/view/fighter_model.h"
#include "game/battle/view/skill_effect.h"

namespace vyn {

inline Point pointOf(Spot spot) { return {static_cast<float>(spot.x), static_cast<float>(spot.y)}; }

// The field of a Battle as it is seen: the ground, the fighters and what flies between them. It
// changes nothing in the fight. The code that ticks the battle passes on its events:
//
//   battle.tick();
//   view.handleEvents(battle.takeEvents());
//   ...
//   view.interpolate(share);   // each frame: how far the time has come towards the next tick
//
// A field that is larger than the stage (BattleRules::spacing) is drawn smaller.
class BattleView : public Node {
 public:
  // The battle must outlive it. `grounds` are pictures by wave; the last one stays.
  BattleView(const Battle& battle, const std::vector<std::string>& grounds, uint8_t darkness = 170);

  void handleEvents(const std::vector<BattleEvent>& events);
  void interpolate(double share);
  // While nobody watches, short effects and sounds are skipped.
  void setQuiet(bool quiet) { isQuiet_ = quiet; }
  void setTimeScale(float factor);
  // Loads the effects of those who will join later; those in the setup are loaded anyway.
  void warmUp(const std::vector<FighterRecord>& records);

  // Freezes everything, provided that the battle isn't ticked either.
  void stopAllFighter();
  void resumeAllFighter();
  // The field is dark but for these, whether an energy skill is on or not.
  void pauseAndDuskAllEffectAllRole(std::vector<const Fighter*> spared);
  void removeDusk();
  // Takes everybody off the field; the ground stays.
  void clearFormation();

  // Empty for one who isn't on the field.
  Ref<FighterModel> modelOf(const Fighter& fighter) const;
  // These layers use the battle's coordinates.
  Node& playerLayer() const { return *playerLayer_; }
  Node& unitLayer() const { return *unitLayer_; }
  Node& unitBottomLayer() const { return *unitBottomLayer_; }
  Node& ground() const { return *grounds_.at(0); }  // of the first wave, in the stage's coordinates
  bool isDark() const { return isDark_; }

 private:
  // From one tick's place to the next.
  struct Way {
    Point from, to;
    void jumpTo(Spot spot) { from = to = pointOf(spot); }
    void goOnTo(Spot spot) { from = std::exchange(to, pointOf(spot)); }
    Point at(double share) const { return from + (to - from) * static_cast<float>(share); }
  };
  struct Figure {
    const Fighter* fighter;
    Ref<FighterModel> model;
    Way way;
    Ref<SkillEffect> ownEffect;  // of the attack under way
    double aside = 0;            // how far it has stepped out of another's way
    battleEvent::Posed pose{};   // the last one received
    int entersAt = 0;            // the tick by which a boss makes its entrance; 0 once it has
    bool isEntering = false;     // it is still on its way in
  };
  struct Flying {
    Ref<SkillEffect> effect;
    Way way;
    bool isSeen = false;
  };

  void show(const battleEvent::WaveBegan& event);
  void show(const battleEvent::UnitsCleared& event);
  void show(const battleEvent::SpotlightBegan& event);
  void show(const battleEvent::Joined& event);
  void show(const battleEvent::Left& event);
  void show(const battleEvent::Placed& event);
  void show(const battleEvent::Posed& event);
  void show(const battleEvent::HpChanged& event);
  void show(const battleEvent::Died& event);
  void show(const battleEvent::Revived& event);
  void show(const battleEvent::BuffAdded& event);
  void show(const battleEvent::BuffRemoved& event);
  void show(const battleEvent::BeamCut& event);
  void show(const auto&) {}
  // Short effects and sounds, which are skipped while quiet.
  void play(const battleEvent::AttackBegan& event);
  void play(const battleEvent::SelfEffect& event);
  void play(const battleEvent::Beam& event);
  void play(const battleEvent::AreaEffect& event);
  void play(const battleEvent::HurtEffect& event);
  void play(const battleEvent::HpFloat& event);
  void play(const battleEvent::EnergyFloat& event);
  void play(const battleEvent::RecoveryFloat& event);
  void play(const battleEvent::WordFloat& event);
  void play(const battleEvent::Dropped& event);
  void play(const battleEvent::Sound& event);
  void play(const auto&) {}

  Figure* figureOf(const Fighter* fighter);
  Ref<SkillEffect> addEffect(int skillID, SkillEffect::Kind kind, Node& layer, Point place);
  void stopOwnEffect(Figure& figure);
  void stepAside();
  void makeEntrance(Figure& figure);
  void flicker();
  void updateFigures();
  void updateMissiles();
  void refreshLight();

  const Battle& battle_;
  Ref<EffectCache> effects_ = make<EffectCache>();
  Ref<FloatingTextLayout> floatingTextLayout_;
  std::vector<Ref<Node>> grounds_;
  Ref<Node> stage_, blackLayer_, unitBottomLayer_, playerLayer_, unitLayer_, floatLayer_;
  std::map<int, Figure> figures_;          // by the fighter's id
  std::map<int, Flying> missiles_;         // by unit
  std::map<int, Ref<SkillEffect>> beams_;  // by unit
  std::vector<std::string_view> sounds_;   // of this tick
  std::optional<std::vector<const Fighter*>> spared_;
  const uint8_t darkness_;
  float timeScale_ = 1;
  bool isQuiet_ = false, isStopped_ = false, isDark_ = false;
};

}  // namespace vyn
