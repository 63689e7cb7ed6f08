#include "game/campus/dormitory/room/residents.h"

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"

namespace vyn {
using engine::dice;

RoomResident* RoomResidents::find(int64_t heroID) {
  const auto found = std::ranges::find(residents_, heroID, &RoomResident::heroID);
  return found == residents_.end() ? nullptr : &*found;
}

RoomResident* RoomResidents::getBedAddHero(const FurnitureKey& bed) {
  for (RoomResident& resident : residents_) {
    if (resident.sleeps() && resident.bedKey == bed) return &resident;
  }
  return nullptr;
}

void RoomResidents::changeHeros(const std::vector<int64_t>& heroIDs) {
  residents_.remove_if([&](const RoomResident& resident) {
    const bool leaves = !isInTable(heroIDs, resident.heroID);
    if (leaves && resident.sleeps()) watcher_.bedChanged(resident.bedKey, false);
    return leaves;
  });
  for (int64_t id : heroIDs) {
    if (find(id)) continue;
    const auto cell = plan_.getInitCoordinate(DormRoomGirlItemID, false, takenCells());
    residents_.push_back({id, {DormRoomGirlItemID}});
    moveTo(residents_.back(), cell.value_or(RoomCell()));
    watcher_.residentActs(residents_.back());
  }
}

void RoomResidents::updateHeroModel() {
  for (RoomResident& resident : residents_) {
    if (resident.isOnTouch) continue;
    resident.time -= tables::misc->dormGirlsSpeedTime;
    if (resident.time <= 0) beginNextAct(resident);
    if (resident.state == DormGirlState::Walk) heroItemWalk(resident);
  }
}

// A sleeper who finds no way out of its bed sleeps on.
void RoomResidents::beginNextAct(RoomResident& resident) {
  Act act = getRandomAct(resident);
  if (resident.sleeps()) {
    const auto exit = act.state == DormGirlState::OnBed ? std::nullopt : exitOf(resident.bedKey);
    if (exit) {
      moveTo(resident, *exit);
    } else {
      act = {DormGirlState::OnBed, act.seconds, resident.bedKey};
    }
  }
  setHeroState(resident, act);
}

std::optional<RoomCell> RoomResidents::exitOf(const FurnitureKey& bed) const {
  const std::vector<RoomCell> taken = takenCells();
  std::optional<RoomCell> last;
  for (RoomCell cell : plan_.geometry().getItemSearchCoordinate(resolveKey(bed))) {
    if (!plan_.floor().isTaken(cell) && !isInTable(taken, cell)) last = cell;
  }
  return last;
}

RoomResidents::Act RoomResidents::getRandomAct(const RoomResident& resident) {
  int state = dice().whole(DormGirlState::Walk, DormGirlState::OnBed);
  if (state == DormGirlState::OnBed) {
    for (RoomCell cell : getBedSearchCoordinate(resident.at.cell())) {
      const FurnitureKey bed = freeBedAt(cell);
      if (!bed.empty()) return {state, getActionTime(state), bed};
    }
    state = dice().whole(DormGirlState::Walk, DormGirlState::Rest);
  }
  return {state, getActionTime(state)};
}

int RoomResidents::getActionTime(int state) {
  const std::vector<int>& bounds = tables::dormAct->time(state);
  return dice().whole(nth(bounds, 1), std::max(nth(bounds, 1), nth(bounds, 2)));
}

FurnitureKey RoomResidents::freeBedAt(RoomCell cell) {
  const FurnitureKey& key = plan_.floor().at(cell, PanelMask::GROUND_LAYER);
  const bool isBed = tables::dormFurnitureItem->isBed(resolveKey(key).item_id);
  return isBed && !getBedAddHero(key) ? key : FurnitureKey();
}

void RoomResidents::setHeroState(RoomResident& resident, const Act& act) {
  if (resident.sleeps() && resident.bedKey != act.bed) watcher_.bedChanged(resident.bedKey, false);
  resident.state = act.state;
  resident.time = act.seconds;
  resident.bedKey = act.bed;
  if (resident.sleeps()) {
    const FurnitureAttrs bed = resolveKey(act.bed);
    watcher_.bedChanged(act.bed, true);
    moveTo(resident, bed.cell() + RoomCell{bed.size().length / 2, bed.size().width / 2});
  }
  watcher_.residentActs(resident);
}

void RoomResidents::heroItemWalk(RoomResident& resident) {
  constexpr RoomCell steps[] = {{-1, 0}, {0, 1}, {1, 0}, {0, -1}};
  if (resident.randomDirection == 0) randomNewDirection(resident);
  const RoomCell here = resident.at.cell(), next = here + steps[resident.randomDirection - 1];
  const RoomCell last = plan_.geometry().getItemMaxCoord(resident.at);
  resident.at.is_flipped = resident.randomDirection <= 2;
  const bool isInside = next.x >= 0 && next.y >= 0 && next.x <= last.x && next.y <= last.y;
  if (!isInside || !canStand(next, takenCells())) {
    randomNewDirection(resident);
    return moveTo(resident, here);
  }
  moveTo(resident, next, true);
  if (dice().chance(getChangeDirectionProb(++resident.sameDirectionCount))) {
    randomNewDirection(resident);
  }
}

void RoomResidents::randomNewDirection(RoomResident& resident) {
  const int now = resident.randomDirection;
  resident.randomDirection = now == 0 ? dice().whole(1, 4) : (now + dice().whole(0, 2)) % 4 + 1;
  resident.sameDirectionCount = 0;
}

double RoomResidents::getChangeDirectionProb(int steps) {
  return 1 / (1 + std::exp(-steps / 10.0)) - 0.5;
}

void RoomResidents::reInitHeroItems() {
  std::vector<RoomCell> replaced;
  for (RoomResident& resident : residents_) {
    if (resident.sleeps() && plan_.find(resident.bedKey)) {
      watcher_.bedChanged(resident.bedKey, true);
    } else if (resident.sleeps() || !canStand(resident.at.cell(), {})) {
      reSetHeroItemState(resident, replaced);
      replaced.push_back(resident.at.cell());
    }
    watcher_.residentMoved(resident, false);
  }
}

void RoomResidents::reSetHeroItemState(RoomResident& resident,
                                       const std::vector<RoomCell>& avoided) {
  if (!canStand(resident.at.cell(), avoided)) {
    const auto free = plan_.getInitCoordinate(DormRoomGirlItemID, resident.at.is_flipped, avoided);
    if (free) moveTo(resident, *free);
  }
  setHeroState(resident, getRandomAct(resident));
}

void RoomResidents::carry(RoomResident& resident, Point pixel) {
  const RoomCoord wanted = plan_.geometry().getPanelCoordByPiexl(pixel, resident.at);
  resident.at.coord = plan_.floor().correctCoordByPanel(resident.at, wanted);
  watcher_.residentMoved(resident, false);
}

void RoomResidents::putDown(RoomResident& resident, Point pixel, const FurnitureAttrs& before) {
  carry(resident, pixel);
  const RoomCell cell = resident.at.cell();
  const FurnitureKey bed = freeBedAt(cell);
  resident.isOnTouch = false;
  if (canStand(cell, takenCells(&resident))) {
    moveTo(resident, cell);
    reSetHeroItemState(resident, {});
  } else if (!bed.empty()) {
    setHeroState(resident, {DormGirlState::OnBed, getActionTime(DormGirlState::OnBed), bed});
  } else {
    moveTo(resident, before.cell());
    watcher_.residentActs(resident);
  }
}

void RoomResidents::rest(RoomResident& resident) {
  setHeroState(resident, {DormGirlState::Rest, getActionTime(DormGirlState::Rest)});
}

void RoomResidents::moveTo(RoomResident& resident, RoomCell cell, bool isStep) {
  resident.at.coord = cell;
  watcher_.residentMoved(resident, isStep);
}

bool RoomResidents::canStand(RoomCell cell, const std::vector<RoomCell>& taken) const {
  return !isInTable(taken, cell) && plan_.floor().isCanAddItem(DormRoomGirlItemID, cell);
}

std::vector<RoomCell> RoomResidents::takenCells(const RoomResident* except) const {
  std::vector<RoomCell> cells;
  for (const RoomResident& resident : residents_) {
    if (&resident != except) cells.push_back(resident.at.cell());
  }
  return cells;
}

}  // namespace vyn
