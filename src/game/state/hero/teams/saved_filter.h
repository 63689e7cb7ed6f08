#pragma once

#include "base/models/model.h"

namespace vyn {

// Which heroes the player wants to see in lists. The server keeps the choice as one number, a bit
// for each kind of hero; it comes with the heroes, as SelfPlayer::sortType.
class SavedFilter : public BaseModel {
 public:
  static constexpr int anyAwakening = 0b111 << 10;  // all kinds of the last group

  // For each kind 1 when such heroes are shown, else 0.
  struct Flags {
    std::vector<int> herosPos, herosType, herosPower, herosAwaken;
    int mask() const;
  };
  // The numbers of the kinds that are shown, as in "2|4|"; "" where none is.
  struct Texts {
    std::string posFilter, forceFilter, attrFilter, awakeFilter;
  };

  Flags getInitSortType() const;  // all 1 until a choice was saved
  Texts getFilterParams() const;
  // On success it sends UPDATE_FILTER_HEROS to the lists.
  void saveHeroFilterType(int mask);
};

}  // namespace vyn
