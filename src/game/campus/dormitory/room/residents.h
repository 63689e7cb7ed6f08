#pragma once

#include <list>

#include "game/campus/dormitory/room/room_plan.h"
#include "names/DormGirlState.h"

namespace vyn {

struct RoomResident {
  int64_t heroID = 0;
  FurnitureAttrs at;  // flipped while it faces left
  int state = DormGirlState::Walk;
  double time = 0;           // seconds until it does something else
  FurnitureKey bedKey = {};  // while it sleeps
  bool isOnTouch = false;    // a finger holds it
  int randomDirection = 0;   // 1 to 4, from its first step on
  int sameDirectionCount = 0;

  bool sleeps() const { return state == DormGirlState::OnBed; }
};

// The simple life of a room's residents: they walk from cell to cell around the furniture, rest,
// and lie down in a free bed that they pass. It needs no nodes: a Watcher shows it.
class RoomResidents {
 public:
  class Watcher {
   public:
    virtual ~Watcher() = default;
    // A step takes one tick; all other moves are made at once.
    virtual void residentMoved(const RoomResident&, bool /*isStep*/) {}
    virtual void residentActs(const RoomResident&) {}
    virtual void bedChanged(const FurnitureKey&, bool /*isUsed*/) {}
  };
  RoomResidents(const RoomPlan& plan, Watcher& watcher) : plan_(plan), watcher_(watcher) {}

  const std::list<RoomResident>& all() const { return residents_; }
  RoomResident* find(int64_t heroID);
  RoomResident* getBedAddHero(const FurnitureKey& bed);
  // Those who stay keep their places; the others come after them, to the middle of the room.
  void changeHeros(const std::vector<int64_t>& heroIDs);

  // One tick.
  void updateHeroModel();
  // After the furniture has changed: out of beds that are gone, and out from under what is new.
  void reInitHeroItems();

  // -- Under the finger

  void carry(RoomResident& resident, Point pixel);
  // On a free cell or into a free bed; anywhere else it goes back to where it was `before`.
  void putDown(RoomResident& resident, Point pixel, const FurnitureAttrs& before);
  void rest(RoomResident& resident);

  // How likely it is to turn after this many steps straight on; always less than a half.
  static double getChangeDirectionProb(int steps);

 private:
  struct Act {
    int state;
    int seconds;
    FurnitureKey bed = {};
  };
  static int getActionTime(int state);
  Act getRandomAct(const RoomResident& resident);
  void beginNextAct(RoomResident& resident);
  void setHeroState(RoomResident& resident, const Act& act);
  void heroItemWalk(RoomResident& resident);
  void randomNewDirection(RoomResident& resident);
  void reSetHeroItemState(RoomResident& resident, const std::vector<RoomCell>& avoided);
  void moveTo(RoomResident& resident, RoomCell cell, bool isStep = false);
  std::optional<RoomCell> exitOf(const FurnitureKey& bed) const;
  FurnitureKey freeBedAt(RoomCell cell);
  bool canStand(RoomCell cell, const std::vector<RoomCell>& taken) const;
  std::vector<RoomCell> takenCells(const RoomResident* except = nullptr) const;

  const RoomPlan& plan_;
  Watcher& watcher_;
  std::list<RoomResident> residents_;
};

}  // namespace vyn
