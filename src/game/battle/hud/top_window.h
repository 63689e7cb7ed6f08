#pragma once

#include "base/windows/base_window.h"
#include "engine/widgets/gauge.h"

namespace vyn {

// "battle_top": the clock, the wave, what has fallen, the boss, the mission and the pause button.
// The battle writes into its nodes. It sends BATTLE_PAUSED, BATTLE_RESUMED and EXIT_BATTLE as
// events of its own.
class BattleTopWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void willClose(const Value& params) override;

  Ref<Label> getTimeLabel() const { return label("txt_time"); }
  Ref<Label> getGuanQiaLabel() const { return label("txt_guanqia"); }  // the wave
  Ref<Node> getGuanQiaContainer() const { return node("lbl_guanqia"); }
  Ref<Label> getTongqianLabel() const { return label("txt_coin"); }
  Ref<Label> getAwardLabel() const { return label("txt_award"); }

  Ref<Button> getPauseBtn() const { return button("btn_pause"); }
  void showPauseButton() { getPauseBtn()->setVisible(true); }
  void hidePauseButton() { getPauseBtn()->setVisible(false); }
  void pauseClick();
  bool isEnd = false;  // the battle is over, and can't be paused any more

  // -- The boss
  static constexpr int bossBars = 3;  // stacked on top of each other
  Ref<Node> getBossAvatarBackground() const { return node("boss_bg"); }
  Ref<Node> getBossAvatarBackSp() const { return node("boss_avatar"); }
  Ref<Node> getAvatarBossContainer() const { return node("avatar_container"); }
  Ref<Gauge> getBossHpBar(int bar) const;
  Ref<Label> getBossHpLabel() const { return label("label_hp_index"); }
  Ref<Label> getBossBuffLabel() const { return label("label_buff_index"); }
  Ref<Node> getBossBuffIcon() const { return node("boss_buff"); }
  Ref<Label> getDamageLabel() const { return label("label_damage"); }
  Ref<Node> getDamageIcon() const { return node("element_damage_text"); }
  void setupAvatarPos();
  void onUpdateBossBuff();
  void hideElementLabel();
  void hideGuildLabel();

  // -- Missions and challenges
  Ref<Node> getAwakeDamage() const { return node("awake_damage_bg"); }
  Ref<Gauge> getAwakeDamageBar() const { return node<Gauge>("awake_damage_bar"); }
  Ref<Label> getAwakeDamageLabel() const { return label("damage_goal"); }
  Ref<Node> getAwakeSelfKill() const { return node("awake_selfkill_bg"); }
  Ref<Label> getAwakeSelfKillHeroLabel() const { return label("attack_txt"); }
  Ref<Label> getAwakeSelfKillMonsterLabel() const { return label("awake_monster_txt"); }
  void setVisibleChallengeLabel(bool visible);

  // -- The endless battle
  void showUnlimitIcons();
  Ref<Node> getUnlimtBackground() const { return node("unlimit_bg"); }
  Ref<Label> getDegreeNum() const { return label("degree_num"); }
  Ref<Node> getUnlimitAvartarContainer() const { return node("defence_girl_avatar_container"); }
  Ref<Node> getUnlimitAvartar() const { return node("defence_girl_avatar"); }
  Ref<Gauge> getUnlimitGirlHpBar() const { return node<Gauge>("defence_girl_hp"); }
};

}  // namespace vyn
