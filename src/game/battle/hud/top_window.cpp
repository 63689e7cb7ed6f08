#include "game/battle/hud/top_window.h"

#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {

WINDOW(BattleTopWindow)

void BattleTopWindow::willOpen(const Value&) {
  onTap("btn_pause", [this] {
    if (!isEnd) pauseClick();
  });
}

void BattleTopWindow::willClose(const Value&) { getBossBuffLabel()->stopActions(); }

void BattleTopWindow::pauseClick() {
  const int step = guideStep();
  if (step == GuideStoryType::GUIDE_FIGHT_3_THREE || step == GuideStoryType::GUIDE_FIGHT_3_FOUR) {
    return;
  }
  events().send({event::BATTLE_PAUSED, {}});
  if (withWindow("battle_paused", [](BaseWindow&) {})) return;
  const Ref<BaseWindow> paused = vyn::openWindow("battle_paused");
  if (!paused) return events().send({event::BATTLE_RESUMED, {}});
  for (int answer : {event::BATTLE_RESUMED, event::EXIT_BATTLE}) {
    paused->events().listen(answer, *this, [this](const Event& event) { events().send(event); });
  }
}

Ref<Gauge> BattleTopWindow::getBossHpBar(int bar) const {
  return node<Gauge>("boss_hp_bar_" + std::to_string(bar));
}

void BattleTopWindow::setupAvatarPos() {
  const Ref<Node> back = node("boss_hp_progress_back");
  const float x = back->position().x +
                  (back->contentSize().width + getBossAvatarBackSp()->contentSize().width) / 2;
  for (const Ref<Node>& avatar : {getBossAvatarBackSp(), getAvatarBossContainer()}) {
    avatar->setPosition(x, avatar->position().y);
  }
}

void BattleTopWindow::onUpdateBossBuff() {
  getBossBuffLabel()->stopActions();
  getBossBuffLabel()->run(sequence(scaleTo(0.3, 2), scaleTo(0.3, 1)));
}

void BattleTopWindow::hideElementLabel() {
  for (const char* name :
       {"lbl_guanqia", "label_damage", "element_damage_text", "label_buff_index", "boss_buff"}) {
    node(name)->setVisible(false);
  }
}

void BattleTopWindow::hideGuildLabel() {
  for (const char* name : {"lbl_coin", "lbl_guanqia", "lbl_award", "label_hp_index"}) {
    node(name)->setVisible(false);
  }
}

void BattleTopWindow::setVisibleChallengeLabel(bool visible) {
  setShown({{"challenge_protect", visible}, {"challenge_kill", visible}});
}

void BattleTopWindow::showUnlimitIcons() {
  setShown({{"unlimit_bg", true}, {"lbl_guanqia", false}, {"lbl_time", false}});
}

}  // namespace vyn
