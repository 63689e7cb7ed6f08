#include "base/data/lists.h"
#include "base/figures/floats.h"
#include "base/figures/hero_animation.h"
#include "base/tables/attr.h"
#include "base/text/localizer.h"
#include "names/AttackResultType.h"
#include "names/BuffPosition.h"

// What a fight adds to a figure: buffs, words that float, and the view above its head.
namespace vyn {

void HeroAnimation::placeOverlays() {
  if (headerView_) headerView_->setPosition(headPoint());
  if (energyEffect_) energyEffect_->setPosition(chestPoint());
  for (const ShownBuff& buff : buffs_) {
    if (buff.resource) buff.resource->setPosition(placeOf(buff));
  }
}

// -- Buffs

Point HeroAnimation::placeOf(const ShownBuff& buff) const {
  if (buff.position == BuffPosition::Head) return headPoint();
  if (buff.position == BuffPosition::Foot) return footPoint();
  return chestPoint();
}

void HeroAnimation::addBuffs(const std::vector<ShownBuff>& buffs) {
  for (const ShownBuff& buff : buffs) {
    if (isInTable(buffs_, buff.tableID, &ShownBuff::tableID)) continue;
    buffs_.push_back(buff);
    if (buff.resource) {
      buff.resource->play("texiao", true);
      buff.resource->setPosition(placeOf(buff));
      addChild(buff.resource, 30);
    }
    if (buff.transparent) setOpacity(getMinOpacity());
    if (buff.filter) modelFilter(*buff.filter);
  }
  showBuffs();
}

void HeroAnimation::removeBuffs(const std::vector<int>& tableIDs, double now, bool force) {
  for (int tableID : tableIDs) {
    auto found = std::ranges::find(buffs_, tableID, &ShownBuff::tableID);
    if (found == buffs_.end()) continue;
    if (!force && found->endTime && found->endTime() >= now) continue;
    const ShownBuff gone = std::move(*found);
    buffs_.erase(found);
    if (gone.resource) gone.resource->removeFromParent();
    // Unless something else has changed it since.
    if (gone.transparent == opacity()) setOpacity(getMinOpacity());
    if (gone.filter) modelFilter({-(*gone.filter)[0], -(*gone.filter)[1], -(*gone.filter)[2]});
  }
  showBuffs();
}

void HeroAnimation::showBuffs() {
  for (const ShownBuff& buff : buffs_) {
    if (buff.resource) buff.resource->setVisible(true);
  }
}

uint8_t HeroAnimation::getMinOpacity() const {
  uint8_t min = 255;
  for (const ShownBuff& buff : buffs_) min = std::min(min, buff.transparent.value_or(255));
  return min;
}

// -- What floats up

void HeroAnimation::playAttribute(const std::map<int, double>& attributes) {
  std::vector<Ref<Node>> gains;
  for (auto [attribute, gain] : attributes) {
    const std::string amount = amountText(std::round(gain * 100) / 100);
    Ref<Label> label = make<Label>(tables::attr->name(attribute) + "+" + amount, 24);
    label->setTextColor({247, 217, 54});
    label->setOutline({0, 0, 0, 155}, 1);
    label->setAnchor(0.5f, 0.5f);
    label->setPosition(chestPoint());
    gains.push_back(label);
  }
  playFloats(*this, gains, riseAndFade());
}

static std::string pictureOf(int attackResultType) {
  switch (attackResultType) {
    case AttackResultType::MISS:
      return "images/battle_buff_miss.png";
    case AttackResultType::CRIT:
      return "images/battle_crit.png";
    case AttackResultType::STRONG:
      return "images/battle_strong.png";
    case AttackResultType::BUFF_MISS:
      return "images/battle_miss.png";
    default:
      return {};
  }
}

void HeroAnimation::playAttackResultTypes(const std::vector<int>& types, Done onDone) {
  std::vector<Ref<Node>> signs;
  for (int type : types) {
    const std::string picture = pictureOf(type);
    if (picture.empty()) continue;
    // On the side that the figure faces.
    Ref<Sprite> sign = make<Sprite>(picture);
    sign->setAnchor(flipped_ ? 1 : 0, 0);
    sign->setPosition((flipped_ ? leftPoint() : rightPoint()).x, headPoint().y + 20);
    signs.push_back(sign);
  }
  playFloats(*this, signs, riseAndFade(), std::move(onDone));
}

// -- Above its head

void HeroAnimation::showHeaderView(int heroClass, int level) {
  if (!headerView_) {
    headerView_ = make<HeroHeaderView>();
    headerView_->setAnchor(0.5f, 0);
    addChild(headerView_, 1);
  }
  headerView_->setBorderByHeroClass(heroClass);
  headerView_->setLevel(level);
  headerView_->setVisible(true);
  placeOverlays();
}

void HeroAnimation::hideHeaderView(bool visible) {
  if (headerView_) headerView_->setVisible(visible);
}

void HeroAnimation::setHPProgress(float fraction, bool animated, Done onDone) {
  if (headerView_) headerView_->setHPProgress(fraction, animated, std::move(onDone));
}

void HeroAnimation::setActionProgress(float fraction, bool animated, Done onDone) {
  if (headerView_) headerView_->setActionProgress(fraction, animated, std::move(onDone));
}

void HeroAnimation::setArrowVisible(bool visible, int retrainType) {
  if (headerView_) headerView_->setArrowVisible(visible, retrainType);
}

}  // namespace vyn
