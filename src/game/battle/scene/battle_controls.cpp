#include "base/tables/misc.h"
#include "base/windows/tied.h"
#include "game/battle/hud/battle_sound.h"
#include "game/battle/modes/auto_status.h"
#include "game/battle/modes/battle_traits.h"
#include "game/battle/scene/battle_scene.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/ManualType.h"
#include "names/event.h"

// What the player can do in a battle.
namespace vyn {
namespace {

constexpr int latePauseTick = 30 * battleConst::frames;

// A lit button has a glow of its own, which stays while it is pressed.
void light(Node& button, bool lit) { button.find("lit")->setVisible(lit); }

}  // namespace

void BattleCreate::setupWindows() {
  // Either window's files may have to be fetched first.
  auto bindBoth = [this] {
    withWindow<BattleBottomWindow>("battle_bottom", [this](BattleBottomWindow& bottom) {
      withWindow<BattleTopWindow>("battle_top", [&](BattleTopWindow& top) {
        if (!hud_ && !isEnd_) bindWindows(bottom, top);
      });
    });
  };
  openWindow("battle_bottom", BattleHud::bottomParams(*fight_), tied(*this, bindBoth));
  openWindow("battle_top", {}, tied(*this, bindBoth));
  const WindowManager& windows = WindowManager::get();
  if (!windows.isWindowOpen("battle_bottom") || !windows.isWindowOpen("battle_top")) {
    fight_->leave([] { toast(tr("BATTLE_CANNOT_SHOW")); });
  }
}

void BattleCreate::bindWindows(BattleBottomWindow& bottom, BattleTopWindow& top) {
  hud_ = make<BattleHud>(*fight_, bottom, top);
  drops_ = add(make<DropBoxes>(top), 1);
  if (isPausable()) {
    auto pause = [this](const Event& event) {
      isPaused_ = event.name == event::BATTLE_PAUSED;
      refreshStop();
    };
    top.events().listen(event::BATTLE_PAUSED, *this, pause);
    top.events().listen(event::BATTLE_RESUMED, *this, pause);
    top.events().listen(event::EXIT_BATTLE, *this, [this](const Event&) { exitBattle(); });
  }
  if (isShowPauseBtn()) {
    top.showPauseButton();
  } else {
    top.hidePauseButton();
  }
  setupButtons();
  init();
}

void BattleCreate::setupButtons() {
  BattleBottomWindow& bottom = hud_->bottom();
  bottom.onTap(*bottom.nextBattleBtn(), [this] { clickNextBattle(); });
  for (const auto& [fighter, avatar] : hud_->avatars()) {
    avatar->touch().setPressScale(PressScale::times(0.93f));
    avatar->touch().listen([this, own = fighter](Touch& touch) { clickAvatar(*own, touch); });
  }
  setupAutoButton();
  setupSpeedButton();
}

// -- Pausing

bool BattleCreate::isPausable() const {
  const BattleTraits::Pause rule = fight_->traits().pausable;
  return rule == BattleTraits::Pause::Always ||
         (rule == BattleTraits::Pause::InReplays && fight_->isReplayReport());
}

bool BattleCreate::isShowPauseBtn() const {
  using Rule = BattleTraits::PauseButton;
  if (guideStep() <= GuideStoryType::END_NORMAL_FIGHT_ID) return false;
  const bool isWatched = static_cast<bool>(fight_->params["isWatchReplay"]);
  switch (fight_->traits().pauseButton) {
    case Rule::Always:
      return true;
    case Rule::InReplays:
      return fight_->isReplayReport();
    case Rule::LateInReplays:
      return fight_->isReplayReport() && (isWatched || fight_->battle().count() >= latePauseTick);
    case Rule::IfWatched:
      return isWatched;
    case Rule::Never:
      break;
  }
  return false;
}

void BattleCreate::checkWindowState() {
  if (fight_->battle().count() == latePauseTick) {
    hud_->top().getPauseBtn()->setVisible(isShowPauseBtn());
  }
}

// -- Auto, speed and the next wave

void BattleCreate::setupAutoButton() {
  BattleBottomWindow& bottom = hud_->bottom();
  // The button isn't locked while the guide teaches it.
  const int step = guideStep();
  const bool isTaught =
      step >= GuideStoryType::GUIDE_FIGHT_3_THREE && step <= GuideStoryType::GUIDE_FIGHT_3_FOUR;
  const bool isLocked = fight_->campaignType() == CampaignType::NORMAL && !isTaught &&
                        fight_->campaignID() < tables::misc->autoBattleOpenCampaign;
  const char* hint = fight_->isReplayReport()      ? "AUTO_BATTLE_TIP3"
                     : fight_->traits().forcesAuto ? "AUTO_BATTLE_TIP2"
                     : isLocked                    ? "AUTO_BATTLE_TIP1"
                                                   : nullptr;
  const bool isForced = fight_->isReplayReport() || fight_->traits().forcesAuto;
  const Ref<Button> button = bottom.getAutoBtn();
  bottom.getLockIcon()->setVisible(hint != nullptr);
  bottom.onTap(*button, [this, hint] {
    if (hint) return toast(tr(hint));
    autoBtnClick();
  });
  if (isLocked && !isForced) button->setTints({150, 150, 165}, {150, 150, 165});
  light(*button, isForced || fight_->battle().autoA());
}

void BattleCreate::autoBtnClick() {
  if (!hud_ || isEnd_) return;
  Battle& battle = fight_->battle();
  battle.setAutoA(!battle.autoA());
  light(*hud_->bottom().getAutoBtn(), battle.autoA());
  for (const Ref<BattleScript>& script : std::vector(scripts_)) script->autoTapped();
}

void BattleCreate::recordAutoStatus() {
  if (fight_->isReplayReport() || fight_->traits().forcesAuto) return;
  db::record<CampaignAutoStatus>().setCampaignAutoStatus(fight_->campaignType(),
                                                         fight_->battle().autoA());
}

void BattleCreate::setupSpeedButton() {
  BattleBottomWindow& bottom = hud_->bottom();
  Button& button = *bottom.getSpeedBtn();
  light(button, battleTimeScale() != 1);
  button.setVisible(selfPlayer().lev >= tables::misc->getValue("speed_up_open_level").toInt() &&
                    !fight_->traits().hidesSpeed);
  bottom.onTap(button, [this, &button] {
    battleTimeScale() = battleTimeScale() == 1 ? 1.5f : 1;
    light(button, battleTimeScale() != 1);
    view_->setTimeScale(battleTimeScale());
  });
}

void BattleCreate::clickNextBattle() { fight_->battle().nextWave(); }

// -- Energy skills

void BattleCreate::clickAvatar(const Fighter& fighter, Touch& touch) {
  const Battle& battle = fight_->battle();
  const bool isLifted = touch.phase == Touch::Phase::Ended;
  if (aim_->caster() == &fighter) {
    if (touch.phase == Touch::Phase::Moved) aim_->manualTarget(touch.point);
    if (isLifted || touch.phase == Touch::Phase::Cancelled) {
      fireEnergySkill(fighter, aim_->manulTargetEnd());
    }
    return;
  }
  if (notClickAvatar || aim_->caster() || isEnd_ || battle.isReplay() || !fighter.isTeamA()) return;
  if (!battle.checkEnergySkill(fighter)) {
    if (isLifted) drinkMedicine(fighter);
  } else if (fighter.isEnergySkill()) {
    return;
  } else if (fighter.manualType() == ManualType::None) {
    if (isLifted) fireEnergySkill(fighter, {});
  } else if (touch.phase == Touch::Phase::Began) {
    aim_->manulTargetBegin(fighter, touch.point);
    lowerBattleMusic(isMusicLowered_ = true);
    refreshStop();
  }
}

void BattleCreate::fireEnergySkill(const Fighter& fighter, const Aim& aim) {
  if (!hud_ || isEnd_) return;
  if (fight_->battle().fireEnergySkill(fighter, aim)) {
    lowerBattleMusic(isMusicLowered_ = true);
    hud_->skillFired(fighter);
  }
  refreshStop();
  for (const Ref<BattleScript>& script : std::vector(scripts_)) script->avatarTapped();
}

// A skill that was interrupted early had no spotlight, whose end would have restored the music.
void BattleCreate::restoreMusic() {
  const Battle& battle = fight_->battle();
  if (!isMusicLowered_ || battle.isEnergySkilling()) return;
  if (std::ranges::any_of(battle.team(TeamType::A), &Fighter::isEnergySkill)) return;
  lowerBattleMusic(isMusicLowered_ = false);
}

void BattleCreate::drinkMedicine(const Fighter& fighter) {
  constexpr double energyOfDrink = 100;
  if (fight_->medicineNum <= 0 || fighter.isDeath() || fighter.canEnergySkill()) return;
  --fight_->medicineNum;
  fight_->battle().giveEnergy(fighter, energyOfDrink);
  hud_->showMedicine();
}

}  // namespace vyn
