#include "game/battle/view/fighter_header.h"

namespace vyn {
namespace {

Gauge& addHeaderBar(Node& group, const char* name, const char* picture, int z) {
  Gauge& bar = group.add(make<Gauge>(picture), z);
  bar.setName(name);
  bar.setPercent(0);
  return bar;
}

}  // namespace

FighterHeader::FighterHeader(int colorType) {
  setContentSize({90, 30});
  setAnchor(0.5f, 0);
  life_ = addGroup("life", 15);
  easeProgress_ = addHeaderBar(*life_, "trail", "images/battle_hp_bar2.png", -2);
  hpProgress_ = addHeaderBar(
      *life_, "hp", colorType > 0 ? "images/battle_hp_bar3.png" : "images/battle_hp_bar1.png", -1);
  shield_ = addGroup("shield", 0);
  buffProgress_ = addHeaderBar(*shield_, "left", "images/battle_buff_bar.png", -1);
  cascadeOpacityBelow();
}

Node& FighterHeader::addGroup(const char* name, float y) {
  Node& group = add(make<Node>());
  group.setName(name);
  group.setPosition(0, y);
  group.setVisible(false);
  group.addChild(make<Sprite>("images/battle_bar_bg.png"), -3);
  Node& dusk = group.add(make<Sprite>("images/bar_dusk.png"));
  dusk.setName("dusk");
  dusk.setVisible(false);
  return group;
}

void FighterHeader::showDusk(bool shown) {
  for (const Ref<Node>& group : {life_, shield_}) group->childByName("dusk")->setVisible(shown);
}

void FighterHeader::setHPProgress(double fraction, BarMotion motion, std::function<void()> done) {
  // Bars that are filled for the first time don't slide.
  const bool isFirst = motion == BarMotion(false) && easeProgress_->percent() == 0;
  (isFirst ? setBarProgress : slideBar)(*hpProgress_, fraction, false, {});
  setBarProgress(*easeProgress_, fraction, motion, [this, fraction, done = std::move(done)] {
    if (fraction <= 0) {
      setHPProgressVisible(false);
      setBuffProgressVisible(false);
    }
    if (done) done();
  });
}

void FighterHeader::setBuffProgress(double fraction, BarMotion motion, std::function<void()> done) {
  setBarProgress(*buffProgress_, fraction, motion, std::move(done));
}

void FighterHeader::update(std::optional<double> shield) {
  if (shield && !shield_->visible()) setBuffProgress(0, false);
  if (shield && (shield != shownShield_ || !shield_->visible())) setBuffProgress(*shield, true);
  shownShield_ = shield;
  setBuffProgressVisible(shield.has_value());
  if (shield) setHPProgressVisible(true);
}

}  // namespace vyn
