#include "base/store.h"

#include <gtest/gtest.h>

#include "base/identity.h"
#include "engine/one.h"
#include "tests/helpers/fake_host.h"
#include "tests/helpers/folder.h"

namespace vyn {
namespace {

// One line for each call that reaches this phone.
std::string callsFor(int platform, int level) {
  setHost(std::make_unique<RecordingHost>(ownFolder(), platform));
  auto made = std::make_unique<RecordingBridge>();
  RecordingBridge& phone = *made;
  setBridge(std::move(made));
  trackedFacts().player = [level] { return Value{{"lev", level}}; };
  storeBuy({5, "game.gems", "4.99", "Gems"}, {6, 7});
  std::string calls;
  for (const auto& call : phone.calls) calls += call.method + toJson(call.arguments) + "\n";
  endRun();
  return calls;
}

TEST(Store, IsAskedAsEachPhoneWantsIt) {
  EXPECT_EQ(callsFor(Host::Linux, 7), "");
  EXPECT_EQ(callsFor(Host::Android, 7),
            "vynPurchases[3,null,true,null,true,\"5\",\"6|7\"]\n"
            "vynNewPurchase[3,null,true,null,\"5\",false,\"4.99\",\"Gems\"]\n"
            "vynNPurchase[3,null,true,null,\"5\",\"4.99\",\"Gems\",0]\n");
  EXPECT_EQ(callsFor(Host::IPhone, 6),
            "buy{\"channel_id\":\"3\",\"giftbag_id\":0,\"giftbag_strs\":\"5\",\"is_on\":0,"
            "\"is_review\":0,\"month_card_strs\":\"6|7\",\"new_strs\":\"\","
            "\"product_id\":\"game.gems\",\"server_id\":\"\"}\n");
}

}  // namespace
}  // namespace vyn
