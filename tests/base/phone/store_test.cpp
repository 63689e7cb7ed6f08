#include "base/phone/store.h"

#include <gtest/gtest.h>

#include "tests/fakes/phone_calls.h"

namespace vyn {
namespace {

TEST(Store, IsAskedAsEachDeviceWantsIt) {
  auto buy = [] { storeBuy({5, "game.gems", "4.99", "Gems"}, {6, 7}); };
  const Value grown{{"lev", 7}}, young{{"lev", 6}};
  EXPECT_EQ(callsOn(Host::Linux, grown, buy),
            "buy{\"charge_id\":5,\"name\":\"Gems\",\"price\":\"4.99\"}\n");
  EXPECT_EQ(callsOn(Host::Android, grown, buy),
            "vynPurchases[3,0,true,1,true,\"5\",\"6|7\"]\n"
            "vynNewPurchase[3,0,true,2,\"5\",false,\"4.99\",\"Gems\"]\n"
            "vynNPurchase[3,0,true,3,\"5\",\"4.99\",\"Gems\",0]\n");
  EXPECT_EQ(callsOn(Host::IPhone, young, buy),
            "buy{\"channel_id\":\"3\",\"giftbag_id\":0,\"giftbag_strs\":\"5\",\"is_on\":0,"
            "\"is_review\":0,\"month_card_strs\":\"6|7\",\"new_strs\":\"\","
            "\"product_id\":\"game.gems\",\"server_id\":\"\"}\n");
}

TEST(Store, OnlyAndroidIsToldWhatHasArrived) {
  auto finish = [] { sdkPurchaseFinish({5, 6}); };
  EXPECT_EQ(callsOn(Host::Android, {}, finish), "vynPurchaseFinish[\"5|6\"]\n");
  EXPECT_EQ(callsOn(Host::IPhone, {}, finish), "");
}

}  // namespace
}  // namespace vyn
