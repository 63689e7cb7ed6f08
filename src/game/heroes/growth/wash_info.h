#pragma once

#include <optional>

#include "base/storage/rows.h"

namespace vyn {

// Which hero or pet each player of this device chose last for practice.
class WashInfo {
 public:
  struct Chosen {
    int64_t heroID = 0;
    int isPet = 0;
  };

  void persist(int64_t playerID, int64_t heroID = 0, int isPet = 0) {
    rows_.add({{"playerID", playerID}, {"heroID", heroID}, {"isPet", isPet}});
  }
  std::optional<Chosen> getWashInfo(int64_t playerID) const {
    const Value row = rows_.get({{"playerID", playerID}});
    if (!row) return {};
    return Chosen{row["heroID"].integer(), row["isPet"].toInt()};
  }

 private:
  db::Rows rows_{"washInfo"};
};

}  // namespace vyn
