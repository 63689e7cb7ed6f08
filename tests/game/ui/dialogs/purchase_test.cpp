#include "game/ui/dialogs/purchase.h"

#include "base/tables/item.h"
#include "names/ui_align.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class PurchaseTest : public PlayedGame {
 protected:
  PurchaseTest() {
    world.player.set("crystal", 100);
    logIn();
  }
  void offerDeal(const Deal& deal) {
    offer(*owner, deal, [this] { ++bought; });
    passTime(0.5);
  }
  static Deal worth(int64_t crystals) {
    return {.cost = {{CRYSTAL_ICON, crystals}}, .words = "Really?"};
  }
  int bought = 0;
};

TEST_F(PurchaseTest, AsksThenCompares) {
  offerDeal(worth(100));
  EXPECT_EQ(bought, 0);
  tap("common_alert/right");
  EXPECT_EQ(bought, 1);
  offerDeal(worth(101));
  tap("common_alert/right");
  EXPECT_TRUE(isOpen("common_alert"));  // offers more crystals
  EXPECT_EQ(bought, 1);
}

TEST_F(PurchaseTest, MaySkipTheQuestionWithoutEnoughFunds) {
  Deal deal = worth(101);
  deal.checksFundsFirst = true;
  offerDeal(deal);
  EXPECT_EQ(text("common_alert/text").find("Really?"), std::string::npos);
}

TEST_F(PurchaseTest, OffersMoreCrystalsInTheLooksOfItsQuestion) {
  const std::string indent(8, ' ');
  for (const bool isCentred : {false, true}) {
    Deal deal = worth(101);
    if (isCentred) deal.settings = {{"align", ui_align::CENTER}};
    offerDeal(deal);
    for (const char* step : {"question", "offer"}) {
      EXPECT_EQ(text("common_alert/text").starts_with(indent), !isCentred) << step;
      tap(step == std::string_view("question") ? "common_alert/right" : "common_alert/left");
    }
  }
}

TEST_F(PurchaseTest, BuysNothingForAClosedWindow) {
  offerDeal(worth(100));
  owner = make<Object>();
  tap("common_alert/right");
  EXPECT_EQ(bought, 0);
}

TEST_F(PurchaseTest, ShowsTheWholePriceAndAllGoods) {
  offerDeal({.cost = {{CRYSTAL_ICON, 100}, {.count = 7, .picture = "windows/snow/frost_coin.png"}},
             .brings = {{MANA_ICON, 5000}}});
  EXPECT_EQ(text("common_alert/cost_1"), "100");
  EXPECT_EQ(text("common_alert/cost_2"), "7");
  EXPECT_TRUE(node("common_alert/reward_1")->visible());
}

TEST_F(PurchaseTest, NamesTheItemThatIsMissing) {
  offerDeal({.cost = {{50013001, 2}}, .words = "Really?"});
  tap("common_alert/right");
  EXPECT_TRUE(isOpen("toast"));
  EXPECT_EQ(bought, 0);
}

TEST_F(PurchaseTest, OffersAPackOnlyWhileSomeOfItFits) {
  constexpr int full = 50001013, other = 50013001;
  selfPlayer().getBackpack().setItemNumByID(full, tables::item->stack(full));
  Deal deal = worth(1);
  deal.brings = {{full, 1}, {other, 1}};
  offerDeal(deal);
  EXPECT_TRUE(isOpen("common_alert"));
  closeWindow("common_alert", {.immediately = true});
  deal.brings = {{full, 1}};
  offerDeal(deal);
  EXPECT_FALSE(isOpen("common_alert"));
  EXPECT_EQ(text("toast/message"), "Your bag holds no more of this.");
}

}  // namespace
}  // namespace vyn
