#include "game/events/specials/ferrow/ferrow_tables.h"

#include "base/data/lists.h"
#include "base/tables/hero.h"
#include "engine/core/random.h"

namespace vyn {
namespace {

const std::vector<int> nothing;

}  // namespace

// -- Heroes

const std::vector<int>& FerrowHeroTable::ids(int kind) const {
  if (kind == FerrowRentHeroType::HERO) return heroes_.ids();
  return kind == FerrowRentHeroType::PET ? pets_.ids() : nothing;
}

int FerrowHeroTable::awakenTableID(int kind, int id) const {
  return (kind == FerrowRentHeroType::PET ? pets_ : heroes_).awakenTableID(id);
}

int FerrowHeroTable::ferrowSkill(int id) const {
  const int own = heroes_.ferrowSkill(id);
  return own != 0 ? own : heroes_.ferrowSkill(tables::hero->beforeAwaken(id));
}

// -- Sweeping

FerrowSweepEventTable::FerrowSweepEventTable() {
  parse("ferrow_sweep_event");
  using Kind = FerrowSweepEventType;
  for (int id : ids()) {
    if (!isInTable(std::initializer_list<int>{Kind::START, Kind::NORMAL, Kind::DEATH, Kind::END},
                   type(id))) {
      throw Error("ferrow_sweep_event " + std::to_string(id) + " has no type");
    }
  }
}

int FerrowSweepEventTable::getSingleEvent(int kind) const {
  const std::vector<int>& events = ofType(kind);
  const int drawn = engine::dice().whole(1, 10'000);
  int sum = 0;
  for (int id : events) {
    sum += rate(id) * 100;
    if (drawn < sum) return id;
  }
  return events.empty() ? 0 : events.back();
}

std::vector<int> FerrowSweepEventTable::getSweepEvents() const {
  constexpr int max = 100;
  std::vector<int> events;
  while (std::ssize(events) < max - 1) {
    events.push_back(getSingleEvent(FerrowSweepEventType::NORMAL));
    if (isObtainItem(events.back()) == 1) return events;
  }
  events.push_back(getObtainEvent());
  return events;
}

int FerrowSweepEventTable::getObtainEvent() const {
  const auto found = std::ranges::find_if(ids(), [this](int id) { return isObtainItem(id) == 1; });
  return found == ids().end() ? static_cast<int>(size()) : *found;
}

int FerrowSweepExploreCostTable::getCost(int step) const {
  for (int row = static_cast<int>(size()); row >= 1; --row) {
    if (range(row) <= step) return cost(row);
  }
  return 0;
}

std::map<int, int> FerrowSweepExploreCostTable::getCostInfo(int target) const {
  std::map<int, int> costs{{target, 0}};
  int total = 0;
  for (int step = target - 1; step >= range(1); --step) costs[step] = total += getCost(step);
  return costs;
}

// -- The small house

const FerrowBoxTable::Rows& FerrowBoxTable::rows(int kind) const {
  return kind == FerrowBoxType::BLACK ? black_ : kind == FerrowBoxType::WHITE2 ? white2_ : white_;
}

const std::vector<int>& FerrowBoxTable::ids(int kind) const {
  const bool isKnown =
      kind == FerrowBoxType::WHITE || kind == FerrowBoxType::BLACK || kind == FerrowBoxType::WHITE2;
  return isKnown ? rows(kind).ids() : nothing;
}

std::vector<FerrowNoteTable::Skill> FerrowNoteTable::getSkill(int id) const {
  return {{title_(id, 1), text_(id, 1)}, {title_(id, 2), text_(id, 2)}};
}

}  // namespace vyn
