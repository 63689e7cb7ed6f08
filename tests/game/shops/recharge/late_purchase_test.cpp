#include <gmock/gmock.h>

#include "names/event.h"
#include "server/veteran.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {
using testing::ElementsAre;

// Purchases arrive when the phone's store has processed them, wherever the player is then.
class LatePurchaseTest : public VeteranTest {
 protected:
  // Collects the thanks from now on.
  void hearThanks() {
    thanks.clear();
    owner = make<Object>();
    listen(event::ALERT_ASKED, *owner, [this](const Event& event) {
      const std::string words = event.params()["txt"].text();
      if (words.find("Thank you!") != words.npos) thanks.push_back(words.substr(0, 8));
    });
  }

  Ref<Object> owner;
  std::vector<std::string> thanks;
};

TEST_F(LatePurchaseTest, ThanksWaitUntilThePlayerIsFree) {
  for (const char* place : {"battle_bottom", "gold_catch", "common_alert.lend"}) {
    SCOPED_TRACE(place);
    resetAll();
    walkTo(place);
    hearThanks();
    play("prepare purchase 80001002, prepare purchase 80001004, wait 2");
    EXPECT_THAT(thanks, ElementsAre());
    goHome();
    play("wait 2");
    goHome();
    play("wait 2");
    EXPECT_EQ(thanks.size(), 2u);
  }
}

TEST_F(LatePurchaseTest, APurchaseDuringAnOutageIsShownAfterwards) {
  player().set("charges", Value::record());
  walkTo("vip_recharge");
  const auto bonus = [] { return text("vip_recharge/Pouch of crystals/bonus"); };
  EXPECT_EQ(bonus(), "+680 the first time");
  hearThanks();
  wire().disconnect();
  server::prepare(world(), "purchase", Value::list({80001004}));
  play("wait 8");
  EXPECT_THAT(thanks, ElementsAre("1,360 cr"));
  EXPECT_EQ(bonus(), "+80 extra");
}

TEST_F(LatePurchaseTest, APurchaseWhileTheGameIsClosedIsShownAtTheNextStart) {
  logIn();
  kill();
  server::prepare(world(), "purchase", Value::list({80001004}));
  for (const size_t times : {1, 0}) {
    start();
    hearThanks();
    logIn();
    play("wait 1");
    EXPECT_EQ(thanks.size(), times);
    kill();
  }
}

}  // namespace
}  // namespace vyn
