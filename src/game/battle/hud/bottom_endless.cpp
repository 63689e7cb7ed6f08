#include "engine/scene/layout.h"
#include "game/battle/hud/bottom_window.h"
#include "game/state/hero/unit.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"

// The bottom window of the endless battle: heroes wait there until the player summons them.
namespace vyn {

void BattleBottomWindow::showUnlimitContainer() {
  setShown({{"unlimit_container", true},
            {"battle_bottom", false},
            {"lock", false},
            {"btn_auto", false}});
}

BattleBottomWindow::Border BattleBottomWindow::getUnlimitBorder() const {
  const Point left = node("left_limit")->position();
  return {left.x, node("right_limit")->position().x, left.y, node("up_limit")->position().y};
}

void BattleBottomWindow::addUnlimitAvatars() {
  const Point left = node("left_hero_node")->position();
  const float step = (node("right_hero_node")->position().x - left.x) / 4;
  const int count = static_cast<int>(heros_.size());
  for (int slot = 1; slot <= count; ++slot) {
    setUnlimitAvatar(*heros_[slot - 1].as<Unit>(), left.x + step * static_cast<float>(count - slot),
                     left.y, slot);
  }
  addOptionIcon(1, 1);
  addOptionIcon(2, 2);
}

void BattleBottomWindow::addOptionIcon(int standby, int place) {
  const Ref<Unit> hero = optionHeros_[standby - 1].as<Unit>();
  if (!hero) return;
  Node& icon = node("standby")->add(make<Node>());
  icon.setName("option_icon" + std::to_string(place));
  icon.setContentSize({90, 90});
  icon.setAnchor(0.5f, 0.5f);
  icon.setPosition(node("option_hero" + std::to_string(place))->position());
  setAvatarBorder(hero->getTableID(), icon, {.color = hero->getColor(), .star = hero->getStar()});
  icon.cascadeOpacityBelow();
}

Ref<Node> BattleBottomWindow::getUnlimitContainerByIndex(int slot) const {
  return node("defence_bottom_bg2")->childByName("click_node" + std::to_string(slot));
}

Ref<Node> BattleBottomWindow::getUnlimitAvatarMask(int slot) const {
  const Ref<Node> holder = getUnlimitContainerByIndex(slot);
  return holder ? holder->find("mask") : nullptr;
}

void BattleBottomWindow::setUnlimitAvatar(const Unit& hero, float x, float y, int slot) {
  Node& holder = node("defence_bottom_bg2")->add(make<Node>());
  holder.setName("click_node" + std::to_string(slot));
  holder.setContentSize({120, 120});
  holder.setAnchor(0.5f, 0.5f);
  holder.setPosition(x, y);
  Node& layout = holder.add(loadLayout("windows/battle/endless_avatar.layout"));
  layout.setName("layout");
  setAvatarBorder(hero, *layout.find("avatar"));
}

void BattleBottomWindow::removeIcon(int slot) {
  if (Ref<Node> holder = getUnlimitContainerByIndex(slot)) holder->removeFromParent();
}

void BattleBottomWindow::resetUnlimitAvatar(int slot, int summoned, const Unit& hero) {
  if (const Ref<Node> holder = getUnlimitContainerByIndex(slot)) {
    removeIcon(slot);
    setUnlimitAvatar(hero, holder->position().x, holder->position().y, slot);
  }
  // The names change at once, since the next summons needn't wait for the icons.
  const Ref<Node> standby = node("standby");
  standby->stopActions();
  if (const Ref<Node> first = standby->childByName("option_icon1")) {
    first->setName("");
    first->run(sequence(fadeOut(0.5), removeSelf()));
  }
  if (!standby->childByName("option_icon2")) addOptionIcon(summoned + 1, 2);
  const Ref<Node> second = standby->childByName("option_icon2");
  if (!second) return;
  second->setName("option_icon1");
  second->run(moveTo(0.8, node("option_hero1")->position()));
  standby->run(sequence(delay(0.8), call([this, summoned] { addOptionIcon(summoned + 2, 2); })));
}

}  // namespace vyn
