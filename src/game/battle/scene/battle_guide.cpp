#include "base/tables/hero.h"
#include "base/tables/translation.h"
#include "base/windows/tied.h"
#include "game/battle/scene/battle_scene.h"
#include "game/guide/guide_window.h"
#include "game/guide/guided_heroes.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

// The steps of the first guide that lie inside battles: in the second it shows how an energy skill
// is fired, in the third the auto button.
class BattleGuide : public BattleScript {
 public:
  explicit BattleGuide(Fight& fight) : fight_(fight) {
    // The fight mustn't stay paused after the guide is skipped or closes.
    listen(event::GUIDE_WINODW_CLOSE, *this, [this](const Event&) {
      if (std::exchange(holdsFight_, false) && fight_.hasHost()) fight_.startBattle();
    });
  }

  void ticked() override { playGuide(); }

  void waveBegan() override {
    const int wave = fight_.battle().wave();
    if (!fight_.params["isGuide"] || story_.getGuideID() >= Step::GUIDE_CAMPAIGN_END) return;
    if (wave == 2) selfPlayer().sendOperationLog(StatID::ID_CLICK_CAMPAIGN_NEXT1);
    if (wave == 3) selfPlayer().sendOperationLog(StatID::ID_CLICK_CAMPAIGN_NEXT2);
  }

  void autoTapped() override {
    if (story_.getGuideID() != Step::GUIDE_FIGHT_3_END) return;
    closeGuide();
    fight_.startBattle();
  }

  void avatarTapped() override {
    if (holdsFight_ && story_.getGuideID() != Step::GUIDE_FIGHT_3_END) fight_.startBattle();
  }

 private:
  using Step = GuideStoryType;
  static BattleCreate& scene() { return *BattleCreate::running(); }

  static void closeGuide() {
    if (WindowManager::get().isWindowOpen("guide")) closeWindow("guide");
  }

  void playGuide() {
    closeGuide();
    const bool isLastWave = fight_.battle().wave() == 3;
    switch (story_.getGuideID()) {
      case Step::GUIDE_FIGHT_2_FOUR:
        if (isLastWave) waitForEnemySkill();
        break;
      case Step::GUIDE_FIGHT_2_FIVE:
        if (isLastWave) showOnlyDialogGuide();
        break;
      case Step::GUIDE_FIGHT_2_SIX:
        if (isLastWave) pointAtAvatar();
        break;
      case Step::GUIDE_FIGHT_3_THREE:
        waitBeforeAuto();
        break;
      case Step::GUIDE_FIGHT_3_FOUR:
        pointAtAuto();
        break;
    }
  }

  void advance(int step, int stat) {
    story_.setGuideID(step);
    selfPlayer().sendOperationLog(stat);
  }

  void waitForEnemySkill() {
    constexpr int waitTicks = 30;
    scene().notClickAvatar = true;
    std::vector<const Fighter*> watched = fight_.battle().team(TeamType::B);
    std::erase_if(watched, [this](const Fighter* enemy) {
      return enemy->getTableID() != fight_.params["guideMonsterID"].toInt();
    });
    auto casts = [](const Fighter* enemy) {
      return enemy->isCreatingUnits() && enemy->rootSkillID() == enemy->getEnergySkillID();
    };
    if (guideTimeCount_ == 0) {
      guideTimeCount_ = std::ranges::any_of(watched, casts);
      // Once all have walked in, an enemy gets the energy to show its skill before it falls.
      constexpr int walkTicks = 75;
      if (++lastWaveTicks_ < walkTicks) return;
      for (const Fighter* enemy : watched) {
        if (guideTimeCount_ > 0 || enemy->isDeath() || enemy->canEnergySkill()) continue;
        fight_.battle().giveEnergy(*enemy, ENERGY_DECIMAL_BASE);
      }
    } else if (guideTimeCount_ < waitTicks) {
      ++guideTimeCount_;
    } else if (std::ranges::any_of(watched, &Fighter::isDeath)) {
      guideTimeCount_ = 1;
    } else {
      guideTimeCount_ = 0;
      showOnlyDialogGuide();
    }
  }

  void showOnlyDialogGuide() {
    fight_.pauseBattle();
    if (story_.getGuideID() == Step::GUIDE_FIGHT_2_FOUR) {
      advance(Step::GUIDE_FIGHT_2_FIVE, StatID::ID_FIGHT_2_4);
    } else {
      advance(Step::GUIDE_FIGHT_2_SIX, StatID::ID_FIGHT_2_5);
    }
    openWindow("guide_only_dialog", {{"callback", tied(*this, [this] {
                                        if (fight_.hasHost()) playGuide();
                                      })}});
  }

  void pointAtAvatar() {
    scene().notClickAvatar = false;
    Battle& battle = fight_.battle();
    for (const auto& [fighter, avatar] : scene().hud()->avatars()) {
      if (fighter->getTableID() != heroOfSecondFightID) continue;
      if (!fighter->canEnergySkill()) battle.giveEnergy(*fighter, ENERGY_DECIMAL_BASE);
      if (!battle.checkEnergySkill(*fighter) || fighter->isEnergySkill()) break;
      fight_.pauseBattle();
      scene().showChanges();
      showGuideWnd(*avatar,
                   {.hand = Side::Below,
                    .isRound = false,
                    .text = tr("GUIDE_SKILL_READY", tables::hero->name(heroOfSecondFightID))});
      holdsFight_ = true;
      return advance(Step::GUIDE_FIGHT_2_SEVEN, StatID::ID_FIGHT_2_6);
    }
    // A tap would do nothing yet, so the fight goes on until it can.
    fight_.startBattle();
  }

  void waitBeforeAuto() {
    constexpr int waitTicks = 90;
    const bool isOver = guideTimeCount_++ == waitTicks;
    scene().hud()->bottom().getAutoBtn()->touch().setEnabled(isOver);
    if (!isOver) return;
    guideTimeCount_ = 0;
    story_.setGuideID(Step::GUIDE_FIGHT_3_FOUR);
    pointAtAuto();
  }

  void pointAtAuto() {
    fight_.pauseBattle();
    showGuideWnd(*scene().hud()->bottom().getAutoBtn(), {.hand = Side::Above, .tip = {850, 250}});
    holdsFight_ = true;
    advance(Step::GUIDE_FIGHT_3_END, StatID::ID_FIGHT_3_3_1);
    story_.persist();
  }

  Fight& fight_;
  StoryData& story_ = StoryData::get();
  int lastWaveTicks_ = 0;
  bool holdsFight_ = false;
  int guideTimeCount_ = 0;  // 0 while it doesn't wait
};

Ref<BattleScript> guideOf(Fight& fight) {
  const bool isLed = !fight.isReplayReport() && fight.campaignType() != CampaignType::CHALLENGE;
  return isLed ? make<BattleGuide>(fight) : nullptr;
}

const Registered<BattleScriptRow> battleGuide{{guideOf, 1}};

}  // namespace
}  // namespace vyn
