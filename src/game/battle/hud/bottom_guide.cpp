#include <cmath>
#include <numbers>

#include "game/battle/hud/bottom_window.h"
#include "game/battle/view/fighter_model.h"
#include "game/guide/guide_widgets.h"
#include "game/ui/window.h"

// How the bottom window leads a new player through the first fights.
namespace vyn {
namespace {

constexpr int guideMarkZ = 10;

Point middleInWorld(const Node& node) {
  return node.toWorld({node.contentSize().width / 2, node.contentSize().height / 2});
}

}  // namespace

Point BattleBottomWindow::avatarPoint(int slot) const {
  return fromWorld(middleInWorld(*getButtonByIndex(slot)));
}

void BattleBottomWindow::showGuideNext(bool show) {
  if (show && !guideNext_) {
    guideNext_ = add(make<GuideHand>(), guideMarkZ);
    guideNext_->setName("guide_next");
    guideNext_->setPosition(fromWorld(middleInWorld(*nextBattleBtn())));
  }
  if (guideNext_) guideNext_->setVisible(show);
  showNextTalk(show);
}

void BattleBottomWindow::showNextTalk(bool show) {
  if (show && !nextTalk_) {
    GuideTalk& talk = add(make<GuideTalk>(true), guideMarkZ);
    talk.setString(tr("PLAY_NEXT_BATTLE_GUIDE"));
    talk.setPosition(node("next_talk_pos")->position());
    nextTalk_ = talk;
  }
  if (nextTalk_) nextTalk_->setVisible(show);
}

Ref<Node> BattleBottomWindow::getGuideHand(int slot) {
  if (!heroSlot(slot)) return {};
  Ref<Node>& hand = guideHands_[slot];
  if (hand) return hand;
  auto effect = make<Skeleton>("skeletons/ui_effect/common_effect_battle/common_effect_guide1");
  effect->play("texiao", true);
  effect->setPosition(avatarPoint(slot));
  return hand = add(effect, guideMarkZ);
}

void BattleBottomWindow::showSkillTalk(bool show, const char* text) {
  if (show && !guideTalk_) {
    guideTalk_ = add(make<GuideTalk>(true), guideMarkZ);
    guideTalk_->setName("guide_talk");
    guideTalk_->setPosition(node("skill_talk_pos")->position());
    // Small, so that nobody takes the guide for another fighter.
    guideTalk_.as<GuideTalk>()->node("card_pos")->setScale(0.65f);
  }
  if (show) guideTalk_.as<GuideTalk>()->setString(tr(text));
  if (guideTalk_) guideTalk_->setVisible(show);
}

void BattleBottomWindow::showGuideTalk(bool show, int slot) {
  if (show && heroSlot(slot)) {
    talkStack_.insert(slot);
  } else {
    talkStack_.erase(slot);
  }
  showSkillTalk(!talkStack_.empty(), "USE_SKILL_GUIDE");
}

void BattleBottomWindow::storyGuideTalk(bool show, int, int kind) {
  showSkillTalk(show, kind == 1 ? "USE_SKILL_GUIDE" : "USE_SKILL_GUIDE2");
}

void BattleBottomWindow::storyGuideHandk(bool show, int slot) {
  if (!show) {
    for (const auto& [own, hand] : storyHands_) hand->setVisible(false);
  } else if (heroSlot(slot)) {
    Ref<Node>& hand = storyHands_[slot];
    if (!hand) hand = add(make<GuideHand>(), guideMarkZ);
    hand->setPosition(avatarPoint(slot));
    hand->setVisible(true);
  }
}

void BattleBottomWindow::storyManualHand(int slot, bool show, Point point) {
  if (!show) {
    for (const auto& [own, hand] : guideHands_) {
      hand->setVisible(false);
      hand->stopActions();
    }
  } else if (const Ref<Node> hand = getGuideHand(slot)) {
    hand->setVisible(true);
    if (hand->isActing()) return;
    hand->run(forever(sequence(moveTo(0, avatarPoint(slot)), moveTo(1.5, point))));
  }
}

void BattleBottomWindow::storyGuideManual(int slot, bool show, Ref<FighterModel> target,
                                          Ref<Node> layer) {
  if (!show) {
    for (const auto& [own, aiming] : guideManuals_) {
      if (aiming.arrow) aiming.arrow->setVisible(false);
      if (aiming.target) aiming.target->playTargetCircle(false);
    }
    return;
  }
  if (!heroSlot(slot)) return;
  AimingArrow& aiming = guideManuals_[slot];
  if (!aiming.arrow) {
    const Point from = layer->fromWorld(middleInWorld(*getButtonByIndex(slot)));
    const Point way = layer->fromWorld(target->toWorld({})) - from;
    Sprite& arrow = layer->add(make<Sprite>("images/battle_manual_1_1.png"));
    arrow.setOpacity(180);
    arrow.setAnchor(0.5f, 0.5f);
    arrow.setPosition(from + way * 0.5f);
    arrow.setScaleX(std::hypot(way.x, way.y) / arrow.contentSize().width);
    arrow.setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    aiming = {&arrow, target};
  }
  aiming.arrow->setVisible(true);
  if (aiming.target) aiming.target->playTargetCircle(true);
}

void BattleBottomWindow::stopGuideMarks() {
  for (const auto& [slot, hand] : guideHands_) hand->stopActions();
  storyGuideManual(0, false, {}, {});
}

}  // namespace vyn
