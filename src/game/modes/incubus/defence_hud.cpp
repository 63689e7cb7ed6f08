#include "game/modes/incubus/defence_hud.h"

#include "game/battle/rules/fighter/buff_table.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"

namespace vyn {

static Ref<SpineEffect> createBenchEffect(const std::string& name) {
  const Ref<SpineEffect> effect = createEffect("skeletons/ui_effect/incubus_choose/" + name);
  if (effect) effect->setName(name);
  return effect;
}

DefenceHud::DefenceHud(Defence& defence, BattleBottomWindow& bottom, BattleTopWindow& top,
                       const Value& params)
    : defence_(defence),
      bottom_(bottom),
      top_(top),
      isList_(params["isAwakeTwice"]),
      avatarEffects_{createBenchEffect("incubus_choose1"),
                     createBenchEffect("incubus_choose2.spine")},
      standbyHeros_(params["supportHeros"]) {
  top.showUnlimitIcons();
  top.showPauseButton();
  top.setShown({{"awake_damage_bg", false}, {"awake_selfkill_bg", false}, {"lbl_coin", false}});
  top.setTexts({{"enemy_txt", tr("INCUBUS_ENEMYNUM")},
                {"enemy_num", 0},
                {"teammate_txt", tr("INCUBUS_TEAMATE")},
                {"teamate_num", 0}});
  top.getAwardLabel()->setText("0");
  justSetAvatar(defence.mainTarget().getTableID(), *top.getUnlimitAvartarContainer());
  bottom.showUnlimitContainer();
  bottom.setShown({{"battle_hero_tips", false}, {"standby_back", !isList_}, {"bench", isList_}});
  bottom.setTexts({{"battle_hero_tips", tr("INCUBUS_TIPS_NOTICE")}});

  for (const Value& hero : params["herosA"]) bench_.push_back(hero.as<Unit>());
  if (isList_) {
    for (const Value& hero : standbyHeros_) bench_.push_back(hero.as<Unit>());
    showList();
  } else {
    for (int slot = 1; slot <= std::ssize(bench_); ++slot) bindSlot(slot);
  }
  showBench();
  update();
}

// -- The bench

void DefenceHud::bindSlot(int slot) {
  bottom_->onTap(*bottom_->getUnlimitContainerByIndex(slot), [this, slot] { clickAvatar(slot); });
}

void DefenceHud::showList() {
  constexpr float dragLimit = 19.99f;
  bottom_->list("bench")->show(bench_, [this](LayoutHost& cell, const Ref<Unit>& hero, size_t i) {
    const int slot = static_cast<int>(i) + 1;
    setAvatarBorderNewUI(*hero, *cell.node("avatar"));
    dress(cell, slot);
    cell.onTap(cell, [this, slot] { clickAvatar(slot); },
               {.swallow = false, .limit = {dragLimit, unlimited}});
  });
}

void DefenceHud::dress(Node& avatar, int slot) const {
  avatar.find("mask")->setVisible(!isBright_);
  Node& place = *avatar.find("chosen");
  if (slot == clickedIndex_) return addAvatarEffect(place);
  place.removeAllChildren();
}

void DefenceHud::addAvatarEffect(Node& place) const {
  for (const Ref<SpineEffect>& effect : avatarEffects_) {
    if (!effect || effect->parent() == &place) continue;
    effect->removeFromParent();
    place.addChild(effect);
    effect->play({}, true);
  }
}

void DefenceHud::showBench() {
  for (int slot = 1; slot <= std::ssize(bench_); ++slot) {
    const Ref<Node> avatar = isList_ ? bottom_->list("bench")->shown(static_cast<size_t>(slot - 1))
                                     : bottom_->getUnlimitContainerByIndex(slot);
    if (avatar) dress(*avatar, slot);
  }
}

bool DefenceHud::refusesAsFull() const {
  if (defence_.isHeroMax()) toast(tr("INCUBUS_TIPS_NUM", Defence::maxHeroes));
  return defence_.isHeroMax();
}

void DefenceHud::clickAvatar(int slot) {
  if (defence_.canSummonHero() && !refusesAsFull()) choose(slot == clickedIndex_ ? 0 : slot);
}

void DefenceHud::choose(int slot) {
  clickedIndex_ = slot;
  bottom_->getSummonArea()->setVisible(slot != 0);
  showBench();
}

void DefenceHud::placeChosen(Point point, double fieldScale) {
  if (clickedIndex_ == 0 || refusesAsFull()) return;
  const auto [left, right, down, up] = bottom_->getUnlimitBorder();
  if (point.x < left || point.x > right || point.y < down || point.y > up) {
    return toast(tr("INCUBUS_MISTAKENLY_CLICKHINT"));
  }
  defence_.summon(recordOf(*nth(bench_, clickedIndex_)),
                  {point.x / fieldScale, point.y / fieldScale});
  updateAvatar(clickedIndex_);
  bottom_->setShown({{"battle_hero_tips", false}});
  choose(0);
  followEnergy();
}

void DefenceHud::updateAvatar(int slot) {
  const auto place = static_cast<size_t>(slot - 1);
  if (isList_) {
    bench_.erase(bench_.begin() + slot - 1);
    showList();
    // Those behind it close the gap.
    const CellList& list = *bottom_->list("bench");
    const Point step{list.startOf(1), 0};
    for (size_t i = place; i < bench_.size(); ++i) {
      if (const Ref<LayoutHost> cell = list.cell(i)) {
        const Point home = cell->contentView()->position();
        cell->contentView()->setPosition(home + step);
        cell->contentView()->run(moveTo(0.3, home));
      }
    }
    return;
  }
  bench_[place] = standbyHeros_[summonTimes_++].as<Unit>();
  if (!bench_[place]) return bottom_->removeIcon(slot);
  bottom_->resetUnlimitAvatar(slot, summonTimes_, *bench_[place]);
  bindSlot(slot);
}

// -- Counters

void DefenceHud::update() {
  top_->getUnlimitGirlHpBar()->setPercent(
      static_cast<float>(100 * defence_.mainTarget().hpRatio()));
  if (!defence_.isWin()) top_->getDegreeNum()->setText(std::to_string(defence_.wave()));
  if (defence_.mission()) top_->setTexts({{"mission_text", defence_.mission()->text()}});
  followCountdown();
  followCounts();
  followEnergy();
  if (defence_.isWin()) choose(0);
}

// Between two waves the enemies' count doesn't flicker to 0.
void DefenceHud::followCounts() {
  if (defence_.nextMonsterTime()) return;
  if (const int enemies = defence_.aliveEnemies()) top_->setTexts({{"enemy_num", enemies}});
  top_->setTexts({{"teamate_num", defence_.aliveTeamates()}});
}

void DefenceHud::followCountdown() {
  const int ticks = defence_.nextMonsterTime().value_or(0);
  const int seconds = (ticks + battleConst::frames - 1) / battleConst::frames;
  if (ticks == Defence::firstWaveTicks || seconds == 0) return;
  if (std::exchange(shownCountdown_, seconds) == seconds) return;
  Label& number = *top_->label("center_num");
  number.stopActions();
  number.setText(std::to_string(seconds));
  number.setScale(5);
  number.run(scaleTo(1, 0));
}

void DefenceHud::followEnergy() {
  Gauge& bar = *bottom_->getUnlimitEnergyProcess();
  Node& marker = *bottom_->getUnlimitEnergyScale();
  auto share = [](int energy) { return static_cast<float>(energy) / Defence::fullEnergy; };
  bar.setPercent(100 * share(defence_.currentEnergy()));
  marker.setPosition(bar.contentSize().width * share(defence_.currentTargetEnergy()),
                     marker.position().y);

  const bool isBright = defence_.canSummonHero() && defence_.aliveTeamates() < Defence::maxHeroes;
  if (std::exchange(isBright_, isBright) == isBright) return;
  showBench();
  setEnergyEffect(isBright);
  if (isBright && !std::exchange(isTipsShow_, true))
    bottom_->setShown({{"battle_hero_tips", true}});
}

void DefenceHud::setEnergyEffect(bool visible) {
  if (!energyEffect_) {
    if (!(energyEffect_ = createBenchEffect("energy_effect"))) return;
    const Node& icon = *bottom_->node("energy_icon");
    icon.parent()->add(energyEffect_, 102).setPosition(icon.position() + Point{227, -12});
    energyEffect_->play({}, true);
  }
  energyEffect_->setVisible(visible);
}

void DefenceHud::showMission(Defence::MissionNews news) {
  using News = Defence::MissionNews;
  top_->setShown({{"mission_contain", true},
                  {"mission_in", news == News::Started},
                  {"mission_complete", news == News::Completed},
                  {"mission_fail", news == News::Failed}});
  Node& panel = *top_->node("mission_contain");
  panel.stopActions();
  panel.cascadeOpacityBelow();
  panel.setOpacity(news == News::Started ? 0 : 255);
  if (news == News::Started) {
    const Defence::Mission& mission = *defence_.mission();
    top_->setTexts(
        {{"award_txt", tr("INCUBUS_TIPS_WIN", tables::dbuff->desc(mission.rewardBuff))},
         {"punish_txt", tr("INCUBUS_TIPS_LOSE", tables::dbuff->desc(mission.punishBuff))}});
    panel.run(fadeIn(2));
    return;
  }
  Node& banner = *top_->node(news == News::Completed ? "mission_complete" : "mission_fail");
  banner.setOpacity(0);
  banner.run(sequence(fadeIn(0.3), fadeOut(0.3), fadeIn(0.3)));
  panel.run(sequence(delay(0.9), fadeOut(2)));
}

}  // namespace vyn
