#pragma once

#include "base/data/config_table.h"
#include "base/requests/ask.h"

// What the first purchases of crystals bring. Each offer is an activity: FirstRechargeNew and
// FirstRecharge for any amount, and FirstStoreAward for a sum.
namespace vyn {

constexpr int firstStoreTarget = 980;  // crystals bought
constexpr int unlimitedGift = 90001001, firstStoreGift = 90001067;

// The three gifts of which one can be chosen in place of the unlimited gift.
struct ActivityFirstChargeTable : ConfigTable {
  Column<int> giftId{this, "gift_id"};
  ActivityFirstChargeTable() { parse("activity_first_charge"); }
};

// Row 1 is the gift of FirstRechargeNew.
struct ActivityFirstChargeNewTable : ConfigTable {
  Column<int> getGiftID{this, "gift_id"}, getDes{this, "des"};
  ActivityFirstChargeNewTable() { parse("activty_firstcharge_new"); }
  const std::vector<int>& getIds() const { return ids(); }
};

TABLE(ActivityFirstChargeTable, activityFirstCharge)
TABLE(ActivityFirstChargeNewTable, firstChargeNewGiftTable)

// Claims an offer, shows its awards and marks it as taken, even if the window has closed by then.
void claimFirstCharge(int activity, const Value& awardID, Done done);

}  // namespace vyn
