#include "game/state/hero/teams/saved_filter.h"

#include "base/look_up.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(SavedFilter)

namespace {

// The first kind of a group has its highest bit.
struct FilterGroup {
  std::vector<int> SavedFilter::Flags::*flags;
  std::string SavedFilter::Texts::*text;
  int count, lowestBit, firstKind;

  int bit(int position) const { return 1 << (lowestBit + count - position); }
};

constexpr FilterGroup filterGroups[] = {
    {&SavedFilter::Flags::herosAwaken, &SavedFilter::Texts::awakeFilter, 3, 10, 1},
    {&SavedFilter::Flags::herosPos, &SavedFilter::Texts::posFilter, 3, 7, 2},
    {&SavedFilter::Flags::herosType, &SavedFilter::Texts::attrFilter, 3, 4, 1},
    {&SavedFilter::Flags::herosPower, &SavedFilter::Texts::forceFilter, 4, 0, 1}};

}  // namespace

int SavedFilter::Flags::mask() const {
  int mask = 0;
  for (const FilterGroup& group : filterGroups) {
    for (int i = 1; i <= group.count; ++i) mask |= nth(this->*group.flags, i) ? group.bit(i) : 0;
  }
  return mask;
}

SavedFilter::Flags SavedFilter::getInitSortType() const {
  const int mask = selfPlayer().sortType;
  Flags flags;
  for (const FilterGroup& group : filterGroups) {
    for (int i = 1; i <= group.count; ++i) {
      (flags.*group.flags).push_back(mask <= 0 || (mask & group.bit(i)) != 0);
    }
  }
  return flags;
}

SavedFilter::Texts SavedFilter::getFilterParams() const {
  const Flags flags = getInitSortType();
  Texts texts;
  for (const FilterGroup& group : filterGroups) {
    int kind = group.firstKind;
    for (int isShown : flags.*group.flags) {
      if (isShown) texts.*group.text += std::to_string(kind) + "|";
      ++kind;
    }
  }
  return texts;
}

void SavedFilter::saveHeroFilterType(int mask) {
  ask(mid::SAVA_SORT_TYPE, {{"sort_type", mask}}).onOk([mask](const Value&) {
    selfPlayer().sortType = mask;
    dispatchEvent(event::UPDATE_FILTER_HEROS);
  });
}

}  // namespace vyn
