#include "game/battle/team/team_slots.h"

#include "engine/scene/action.h"
#include "engine/scene/touch.h"
#include "game/battle/team/team_sources.h"

namespace vyn {

namespace {
constexpr double slotFadeSeconds = 0.4;
constexpr int slotMoveTag = 1;

Action flyAnd(Tween fade, Point target) {
  return together(fade, moveTo(slotFlightSeconds, target));
}
}  // namespace

void moveFadeOutAction(Node& node, Point target, std::function<void()> done) {
  node.stopActions();
  node.touch().setEnabled(false);
  node.cascadeOpacityBelow();
  node.run(sequence(flyAnd(fadeOut(slotFadeSeconds), target), call([&node, done] {
                      node.removeFromParent();
                      if (done) done();
                    })));
}

void moveFadeInAction(Node& node, Point target, std::function<void()> done) {
  node.cascadeOpacityBelow();
  node.setOpacity(0);
  node.setVisible(true);
  node.run(fadeIn(slotFadeSeconds));
  // If the team changes on the way, the move to the new slot replaces this one.
  node.run(moveTo(slotFlightSeconds, target), slotMoveTag);
  if (done) node.run(sequence(delay(slotFlightSeconds), call(done)));
}

bool isSameMember(const Unit& a, const Unit& b) {
  return a.getTableID() == b.getTableID() && a.notes["player_name"] == b.notes["player_name"] &&
         hasFlag(a, "isAssist") == hasFlag(b, "isAssist");
}

std::optional<size_t> TeamSlots::find(const Unit& unit) const {
  for (size_t slot = 0; slot < size(); ++slot) {
    if (isSameMember(*members_[slot].unit, unit)) return slot;
  }
  return {};
}

void TeamSlots::put(size_t slot, Member member, bool atOnce) {
  members_.insert(members_.begin() + static_cast<ptrdiff_t>(slot), std::move(member));
  arrange(slot, atOnce);
}

Ref<Node> TeamSlots::take(size_t slot) {
  const Ref<Node> icon = members_.at(slot).icon;
  members_.erase(members_.begin() + static_cast<ptrdiff_t>(slot));
  arrange(slot, false);
  return icon;
}

void TeamSlots::arrange(size_t first, bool atOnce) {
  for (size_t slot = first; slot < size(); ++slot) {
    Node& icon = *members_[slot].icon;
    icon.stopActions(slotMoveTag);
    if (atOnce) {
      icon.setPosition(place_(slot));
    } else {
      icon.run(moveTo(slotMoveSeconds, place_(slot)), slotMoveTag);
    }
  }
}

}  // namespace vyn
