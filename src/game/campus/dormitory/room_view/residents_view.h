#pragma once

#include "game/campus/dormitory/room/residents.h"
#include "game/campus/dormitory/room_view/room_view.h"

namespace vyn {

// Shows the residents of a room, runs their ticks, and lets a finger carry them about.
class ResidentsView : private RoomResidents::Watcher {
 public:
  ResidentsView(const RoomPlan& plan, RoomView& room) : plan_(plan), room_(room) {}

  const std::vector<Ref<Hero>>& heros() const { return heros_; }
  void changeHeros(const std::vector<Ref<Hero>>& heroes);
  // Each gain is {partner_id, exp, oldExp, oldLev, newLev}.
  void playExpEffect(const Value& gains);

  // While the furniture is changed they are away, and their time stands still.
  void leave();
  void comeBack();

  // Returns whether the touch on this piece pulls a sleeper out of it.
  bool touchBed(const FurnitureNode& bed, const Touch& touch);

 private:
  struct Grip {
    FurnitureAttrs before;
    Point start;  // of the node
    bool hasMoved = false;
  };
  void residentMoved(const RoomResident& resident, bool isStep) override;
  void residentActs(const RoomResident& resident) override;
  void bedChanged(const FurnitureKey& bed, bool isUsed) override;
  void touchResident(int64_t heroID, const Touch& touch);
  ResidentNode& pickUp(RoomResident& resident);
  void letGo(RoomResident& resident);

  const RoomPlan& plan_;
  RoomView& room_;
  RoomResidents residents_{plan_, *this};
  std::vector<Ref<Hero>> heros_;
  std::map<int64_t, Ref<ResidentNode>> nodes_;  // by hero
  std::map<int64_t, Grip> grips_;
  Timer ticks_;
};

}  // namespace vyn
