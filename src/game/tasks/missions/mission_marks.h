#pragma once

#include <map>
#include <optional>

#include "base/storage/database.h"
#include "base/storage/rows.h"

namespace vyn {

// Which missions the device remembers as new. Nothing in the game reads it yet.
class Mission : public LocalRecord {
 public:
  Mission();

  // As it was stored when the game started; nothing without a row.
  std::optional<int> isNew(int tableID) const;
  void persist(int tableID, int isNew);
  void deleteItem(int tableID);
  void reset() override;

 private:
  db::Rows rows_{"mission"};
  std::map<int, int> marks_;
};

}  // namespace vyn
