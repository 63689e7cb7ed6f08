#pragma once

#include <map>
#include <set>

#include "base/look_up.h"
#include "base/windows/base_window.h"
#include "game/battle/hud/avatar_slot.h"

namespace vyn {

class Fighter;
class FighterModel;
class GuideTalk;

// "battle_bottom": the player's heroes and pet with their bars, and the buttons for auto, speed and
// the next wave. It decides nothing: the battle binds its nodes and keeps its bars current.
//
// Params: heros, pets; for the endless battle isUnlimit, optionHeros and isAwakeSecond. Slots are
// counted from 1, from the right.
class BattleBottomWindow : public BaseWindow {
 public:
  using Done = std::function<void()>;
  using Team = std::vector<const Fighter*>;
  void willOpen(const Value& params) override;
  void willClose(const Value& params) override;

  // -- Nodes. Those of a slot or a pet that isn't there are empty.
  Ref<Node> getButtonByIndex(int slot) const;  // the avatar
  Ref<Node> getContainerByIndex(int slot) const { return getButtonByIndex(slot); }
  Ref<Node> getAvatarByIndex(int slot) const { return getButtonByIndex(slot); }
  Ref<Gauge> getHpBarByIndex(int slot) const;
  Ref<Gauge> getMpBarByIndex(int slot) const;
  Ref<Node> getPetAvatar() const { return pet_ ? pet_->avatar() : nullptr; }
  Ref<Gauge> getPetMPBar() const { return pet_ ? pet_->mpBar() : nullptr; }
  Ref<Button> getAutoBtn() const { return button("btn_auto"); }
  Ref<Button> getSpeedBtn() const { return button("btn_speed"); }
  Ref<Node> getLockIcon() const { return node("lock"); }
  Ref<Button> nextBattleBtn() const { return button("button_next_battle"); }
  Ref<Node> getMedicine() const { return node("medicine"); }
  Ref<Label> getMedicineNum() const { return label("medicine_num"); }
  void setSpTouchSwalled(bool swallows);

  // -- Bars, by fractions of 1
  void setHPProgress(double fraction, int slot, BarMotion motion, Done done = {});
  void setMPProgress(double fraction, int slot, BarMotion motion, Done done = {});
  void setPetMPProgress(double fraction, BarMotion motion, Done done = {});
  // Adds `deltas` to the number of buffs of each kind. Four kinds make a page.
  void updateBuffIconShow(const std::vector<int>& kinds, const std::vector<int>& deltas, int slot,
                          bool nextPage = false, bool reset = false);
  void hideBar(int slot);

  // -- Effects. A fighter's slot is its place among the heroes of the team.
  void hpRedEffect(int slot, bool on);
  void updateUIEffect(const Fighter* fighter, const Team& team, bool on);  // its skill is ready
  void setXuliSkillEffect(const Fighter* fighter, const Team& team,
                          bool on);                                  // it is charging a skill
  void energySkillEffect(const Fighter* fighter, const Team& team);  // it casts

  void playNextBattle();
  void stopNextBattle();

  // -- Guide marks (bottom_guide.cpp)
  void showGuideNext(bool show);
  void showNextTalk(bool show);
  Ref<Node> getGuideHand(int slot);
  void showGuideTalk(bool show, int slot);  // until no slot asks for it any more
  void storyGuideTalk(bool show, int slot, int kind);
  void storyGuideHandk(bool show, int slot);
  // A hand that drags from the avatar to a point of the window, again and again.
  void storyManualHand(int slot, bool show, Point point = {});
  // An arrow on `layer` from the avatar to a fighter.
  void storyGuideManual(int slot, bool show, Ref<FighterModel> target, Ref<Node> layer);

  // -- The endless battle (bottom_endless.cpp)
  void showUnlimitContainer();
  Ref<Node> getUnlimitContainer() const { return node("unlimit_container"); }
  Ref<Node> getSummonArea() const { return node("summon_area"); }
  Ref<Node> getUnlimitContainerByIndex(int slot) const;
  Ref<Node> getUnlimitAvatarMask(int slot) const;
  Ref<Gauge> getUnlimitEnergyProcess() const { return node<Gauge>("defence_process"); }
  Ref<Node> getUnlimitEnergyScale() const { return node("process_scale"); }
  // Where a chosen hero may be placed.
  struct Border {
    float left, right, down, up;
  };
  Border getUnlimitBorder() const;
  void setUnlimitAvatar(const Unit& hero, float x, float y, int slot);
  void removeIcon(int slot);
  // The hero in this slot was summoned; `hero`, the `summoned`th on standby, takes its place.
  void resetUnlimitAvatar(int slot, int summoned, const Unit& hero);

 private:
  void addSlots();
  Ref<HeroSlot> heroSlot(int slot) const { return nth(slots_, slot); }
  Ref<AvatarSlot> slotOf(const Fighter* fighter, const Team& team) const;

  Point avatarPoint(int slot) const;
  void showSkillTalk(bool show, const char* text);
  void stopGuideMarks();

  void addUnlimitAvatars();
  void addOptionIcon(int standby, int place);

  Value heros_, pets_, optionHeros_;
  std::vector<Ref<HeroSlot>> slots_;
  Ref<PetSlot> pet_;

  struct AimingArrow {
    Weak<Node> arrow;
    Weak<FighterModel> target;
  };
  Ref<Node> guideNext_, nextTalk_, guideTalk_;
  std::set<int> talkStack_;
  std::map<int, Ref<Node>> guideHands_, storyHands_;
  std::map<int, AimingArrow> guideManuals_;
};

}  // namespace vyn
