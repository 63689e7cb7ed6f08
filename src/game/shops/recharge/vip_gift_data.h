#pragma once

#include "base/storage/database.h"
#include "base/storage/rows.h"

namespace vyn {

// The offers of the crystal shop that were last seen on this device, by any player. A reply is that
// of QUERY_CHARGE_DATA, or the stored row.
class VipGiftData : public LocalRecord {
 public:
  Value getVipGiftData() const { return rows_.get({}); }  // {charges, giftbags}, or nothing
  // Each list as its ids, "7|12|".
  static Value dealResponse(const Value& reply);
  bool isUpdated(const Value& reply) const;
  void updateVipGiftData(const Value& reply);
  void reset() override {}

 private:
  db::Rows rows_{"gitTable"};
};

}  // namespace vyn
