#pragma once

#include "base/requests/request.h"
#include "base/windows/base_window.h"

namespace vyn {

// A ranking of A Hundred Presents: who has given most, who has hit hardest.
struct FeastRanks {
  std::string scoreTitle;  // the key of a translation
  std::string window;
  const Request<>& load;  // replies with self_rank, and rank_list with everybody's points
  std::function<int64_t()> ownPoints;
};
void openFeastRanks(BaseWindow& asker, const FeastRanks& ranks);

}  // namespace vyn
