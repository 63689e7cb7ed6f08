#pragma once

#include <functional>
#include <optional>

#include "engine/scene/node.h"
#include "game/state/hero/unit.h"

namespace vyn {

// An icon flies to a place in its parent while it fades. One that has faded out is removed.
void moveFadeOutAction(Node& node, Point target, std::function<void()> done = {});
void moveFadeInAction(Node& node, Point target, std::function<void()> done = {});
constexpr double slotMoveSeconds = 0.3, slotFlightSeconds = 0.5;

// Whether both take the same place in a team: one row of the hero table, from one owner.
bool isSameMember(const Unit& a, const Unit& b);

// The icons that stand in a row of slots, without gaps.
class TeamSlots {
 public:
  explicit TeamSlots(std::function<Point(size_t slot)> place) : place_(std::move(place)) {}

  struct Member {
    Ref<Unit> unit;
    Ref<Node> icon;
  };
  const std::vector<Member>& members() const { return members_; }
  size_t size() const { return members_.size(); }
  bool empty() const { return members_.empty(); }
  std::optional<size_t> find(const Unit& unit) const;

  // The icon moves from where it stands into its slot, and those behind it make room.
  void put(size_t slot, Member member, bool atOnce);
  // Those behind it close the gap. The icon stays where it is, for the caller to take away.
  Ref<Node> take(size_t slot);

 private:
  void arrange(size_t first, bool atOnce);

  std::function<Point(size_t)> place_;
  std::vector<Member> members_;
};

}  // namespace vyn
