#include "game/campus/dormitory/room_view/room_item.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "base/windows/widget.h"
#include "engine/core/random.h"
#include "engine/device/sound.h"
#include "engine/scene/action.h"
#include "engine/scene/touch.h"
#include "game/campus/dormitory/room_view/dorm_effect.h"
#include "game/state/hero/hero.h"
#include "game/ui/icons/hero_model.h"
#include "names/DormGirlState.h"
#include "names/ModelState.h"

namespace vyn {

void DormRoomItem::setKey(const FurnitureAttrs& attrs, bool glides) {
  constexpr int glide = 1;
  attrs_ = attrs;
  setZ(geometry_.calculateZOrder(attrs));
  stopActions(glide);
  const Point place = geometry_.calculatePosition(attrs);
  if (glides) {
    run(moveTo(tables::misc->dormGirlsSpeedTime, place), glide);
  } else {
    setPosition(place);
  }
  updateContent();
}

// -- Furniture

FurnitureNode::FurnitureNode(RoomGeometry geometry, const FurnitureAttrs& attrs)
    : DormRoomItem(geometry), addPoint_(make<Node>()) {
  const DormFurnitureItemTable& table = *tables::dormFurnitureItem;
  const int item = attrs.item_id;
  addChild(addPoint_, frontZ);
  if (table.coversPanel(item)) {
    const RoomCell size = geometry.getPanelSize(attrs.panel());
    add(getPanelItem(item, size)).setAnchor(calculateAnchorPoint(size.x, size.y, attrs.panel()));
  } else if (table.has(item)) {
    picture_ = add(make<Sprite>(table.icon(item)));
    picture_->setName("furniture_" + std::to_string(item));
    picture_->touch().setHitTest([this](Point own) { return isOnPicture(own); });
  }
  if (table.isDresser(item)) {
    dresserEffect_ = addDormEffect(*addPoint_, "dorm_dresser", Looping::Yes);
    setDresserEffectVisible(false);
  }
  setKey(attrs);
}

void FurnitureNode::updateContent() {
  const FurnitureAttrs& piece = attrs();
  const int panel = piece.panel();
  if (pieceRect_) {
    setZ(frontZ);
    pieceRect_->setPosition(getPiexlPosition(piece.cell(), panel) -
                            getPiexlPosition(piece.coord, panel));
  }
  if (!picture_) return;
  const AreaSize size = piece.size();
  const std::vector<double>& correction = tables::dormFurnitureItem->correctPos(piece.item_id);
  const Point offset{static_cast<float>(nth(correction, 1)) * (piece.is_flipped ? -1.f : 1.f),
                     static_cast<float>(nth(correction, 2))};
  const Point anchor = calculateAnchorPoint(size.length, size.width, panel);
  const Size drawn = picture_->contentSize();
  picture_->setFlippedX(piece.is_flipped);
  picture_->setAnchor(anchor);
  picture_->setPosition(offset);
  addPoint_->setPosition(offset +
                         Point{drawn.width * (0.5f - anchor.x), drawn.height * (0.5f - anchor.y)});
  if (!dresserEffect_) return;
  dresserEffect_->setRotation(piece.is_flipped ? -90 : 0);
  dresserEffect_->setPosition(piece.is_flipped ? -10 : 20, 20);
}

// The corners of its picture are empty, and belong to what is seen there.
bool FurnitureNode::isOnPicture(Point own) const {
  constexpr float slope = DormUnit::yunit / DormUnit::xunit / 2;
  const auto [width, height] = picture_->contentSize();
  const int panel = attrs().panel();
  const float lowest = panel == DormPanelType::RightWall ? width : picture_->anchor().x * width;
  return own.x >= 0 && own.x <= width && own.y >= std::abs(own.x - lowest) * slope &&
         own.y <= height - std::abs(own.x - (width - lowest)) * slope;
}

void FurnitureNode::setSleeping(bool sleeps) {
  if (!picture_ || sleeps == static_cast<bool>(sleepEffect_)) return;
  const DormFurnitureItemTable& table = *tables::dormFurnitureItem;
  picture_->setPicture(sleeps ? table.sleepIcon(attrs().item_id) : table.icon(attrs().item_id));
  if (sleepEffect_) sleepEffect_->removeFromParent();
  sleepEffect_ = sleeps ? addDormEffect(*addPoint_, "dorm_sleep", Looping::Yes) : nullptr;
}

void FurnitureNode::setDresserEffectVisible(bool visible) {
  if (dresserEffect_) dresserEffect_->setVisible(visible);
}

void FurnitureNode::bounce() {
  constexpr int bouncing = 2;
  if (!picture_) return;
  stopActions(bouncing);
  setScale(1.05f, 0.9f);
  run(ease(Ease::BackOut, scaleTo(0.25, 1)), bouncing);
}

void FurnitureNode::updatePieceRect(const std::vector<int>& states) {
  if (!pieceRect_ || !pieceRect_->fits(attrs().size(), attrs().panel())) {
    removePieceRect();
    pieceRect_ = add(make<PieceRect>(attrs().size(), attrs().panel()), -1);
  }
  pieceRect_->setPieceRectState(states);
  updateContent();
}

void FurnitureNode::removePieceRect() {
  if (pieceRect_) std::exchange(pieceRect_, {})->removeFromParent();
}

// -- Residents

ResidentNode::ResidentNode(RoomGeometry geometry, const Hero& hero)
    : DormRoomItem(geometry), modelID_(hero.getModelID()), figure_(getHeroModel(hero)) {
  add(figure_).setScale(0.5f);
  figure_->setPosition(0, DormUnit::yunit / 2);
  figure_->setTimeScale(static_cast<float>(tables::misc->dormGirlsSpeed));
  touchNode_ = figure_->add(make<Node>());
  touchNode_->setName("resident_" + std::to_string(hero.getTableID()));
  touchNode_->setContentSize({3 * DormUnit::xunit, height()});
  touchNode_->setAnchor(0.5f, 0);
}

void ResidentNode::updateContent() { figure_->flipX(attrs().is_flipped); }

float ResidentNode::height() const { return std::max(figure_->headPoint().y, 160.f); }

void ResidentNode::setHeroState(int state) {
  figure_->setVisible(state != DormGirlState::OnBed);
  if (state == DormGirlState::Rest) {
    figure_->idle();
  } else if (state != DormGirlState::Walk) {
    figure_->attacked();
  } else if (figure_->currentAnimation() != "run") {
    figure_->walk(true);
  }
}

void ResidentNode::startle() {
  figure_->setVisible(true);
  figure_->attacked();
}

void ResidentNode::resetModelState() {
  if (modelState_ > ModelState::Attack5) modelState_ = ModelState::Walk;
  const int shown = modelState_++, attack = shown - ModelState::Attack1 + 1;
  if (attack >= 4 && !figure_->hasAnimation("gongji0" + std::to_string(attack))) {
    return resetModelState();
  }
  const ModelTable& models = *tables::model;
  auto setIsShow = [this] { figure_->idle(); };
  std::string voice;
  if (shown == ModelState::Walk) {
    figure_->walk(true);
    voice = models.getMoveSound(modelID_);
  } else if (shown == ModelState::Win) {
    figure_->win(false, setIsShow);
    voice = models.getWinSound(modelID_);
  } else if (attack >= 1) {
    const Column<std::string>* voices[] = {&models.getNormalAttackSound, &models.getAttack1Sound,
                                           &models.getAttack2Sound, &models.getAttack4Sound,
                                           &models.getAttack4Sound};
    figure_->attack(attack, {.onComplete = setIsShow});
    voice = (*voices[attack - 1])(modelID_);
  } else {
    setIsShow();
  }
  if (voice.empty()) return;
  engine::sound().stopAll();
  engine::sound().play(voice);
}

void ResidentNode::playExpression() {
  const std::vector<int> drawn = engine::dice().draw(tables::misc->dormitoryExpression, 1);
  const Ref<SpineEffect> face = createEffect(tables::expression->expression(nth(drawn, 1)));
  if (!face) return;
  if (const Ref<Node> before = figure_->childByName("expression")) before->removeFromParent();
  BaseNode& bubble = addLayout(*figure_, "windows/dorm/expression/expression_item");
  bubble.setName("expression");
  bubble.setPosition(0, std::max(height(), 250.f));
  Node& container = *bubble.node("container");
  container.add(face).setPosition(middleOf(container));
  face->play([&bubble] { bubble.setVisible(false); });
}

void ResidentNode::playExpEffect(int64_t gain) {
  const auto label = make<Label>("+" + std::to_string(gain), 30);
  label->setTextColor({247, 217, 54, 255});
  label->setOutline({0, 0, 0, 155}, 1);
  rise(label, height() / 2 + 50, 1);
}

void ResidentNode::playLevelUpEffect() {
  if (auto glow = createEffect("skeletons/ui_effect/common_effect_hero3/common_effect_hero3")) {
    figure_->add(glow).play();
  }
  rise(make<Sprite>("images/text/txt_levelup.png"), height() / 2, 1.2);
}

void ResidentNode::rise(const Ref<Node>& node, float from, double seconds) {
  figure_->add(node).setAnchor(engine::centerAnchor);
  node->setScale(1.5f);
  node->setPosition(0, from);
  node->run(sequence(moveTo(seconds, {0, height() / 2 + 150}), removeSelf()));
}

}  // namespace vyn
