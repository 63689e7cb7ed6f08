#include "engine/device/sound.h"
#include "game/shops/recharge/charges.h"
#include "tests/fakes/fake_host.h"
#include "tests/fakes/folder.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using StoreWindowsTest = VeteranTest;

// Only an order of the newcomers' offers also names the charges that were never bought.
TEST_F(StoreWindowsTest, ATapOrdersOnePackFromAnIPhone) {
  const struct {
    const char *walk, *button, *product, *neverBought;
  } packs[] = {{"month_end_gifts", "month_end_gifts/scroll[1]/btn", "lanternreach.cart1", ""},
               {"new_push_window", "new_push_window/scroll[1]/buy_btn", "lanternreach.welcome1",
                "80001002"}};
  for (const auto& [walk, button, product, neverBought] : packs) {
    SCOPED_TRACE(walk);
    resetAll();
    walkTo(walk);
    model<Charges>().vipChargeData = {{80001002, 0}, {80001003, 1}};
    setHost(std::make_unique<RecordingHost>(freshTestFolder(), Host::IPhone));
    Value order;
    setBridge(std::make_unique<IOSBridge>([&order](const std::string&, const Value& arguments) {
      order = arguments;
      return std::optional<Value>();
    }));
    auto& heard = dynamic_cast<SilentSound&>(sound()).played;
    heard.clear();
    tap(button);
    EXPECT_EQ(heard, std::vector<std::string>{"sound/ui_button_click.ogg"});
    EXPECT_EQ(order["product_id"].text(), product);
    EXPECT_EQ(order["month_card_strs"].text(), neverBought);
  }
}

TEST_F(StoreWindowsTest, APackOnAPageShowsItsFormerPrice) {
  walkTo("activities.parcels");
  EXPECT_EQ(text("awards[1]/former_price"), "1.99 USD");
  walkTo("activities.stalls");
  EXPECT_EQ(text("awards[1]/former_price"), "50");
}

}  // namespace
}  // namespace vyn
