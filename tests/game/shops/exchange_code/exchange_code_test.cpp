#include "engine/scene/edit_box.h"
#include "game/state/backpack/item_count.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

constexpr int ticket = 50001013, juno = 10001013;

class ExchangeCodeTest : public PlayedGame {
 protected:
  ExchangeCodeTest() {
    logIn();
    open("exchange_code");
  }
  void redeem(std::string_view code) {
    node("edit_name_node").as<EditBox>()->setText(code);
    tap("ok_btn");
  }
};

TEST_F(ExchangeCodeTest, ACodeWorksOnceAndShowsItsRewards) {
  const int64_t before = itemCount(ticket);
  redeem("LANTERN");
  EXPECT_FALSE(isOpen("exchange_code"));
  EXPECT_TRUE(isOpen("alert_award"));
  EXPECT_EQ(itemCount(ticket), before + 10);
  closeWindow("alert_award", {.immediately = true});

  open("exchange_code");
  redeem("LANTERN");
  EXPECT_TRUE(isOpen("exchange_code"));
  EXPECT_TRUE(isOpen("toast"));
  EXPECT_EQ(itemCount(ticket), before + 10);
}

TEST_F(ExchangeCodeTest, ACodeGoesOutAsItWasTyped) {
  redeem(" lantern ");
  EXPECT_EQ(server.lastParams(mid::REDEEM_CODE)["code"], " lantern ");
  EXPECT_TRUE(isOpen("exchange_code"));
}

TEST_F(ExchangeCodeTest, ACodeCanBringAHero) {
  redeem("WELCOME");
  EXPECT_TRUE(selfPlayer().getHeroByTableID(juno));
}

}  // namespace
}  // namespace vyn
