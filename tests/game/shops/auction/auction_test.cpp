#include "game/shops/auction/auction.h"

#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "server/deeds.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class AuctionTest : public VeteranTest {
 protected:
  AuctionTest() { play("at 07:00"); }  // several hours before it ends

  static const AuctionLot& lot() { return model<Auction>().auctionList.at(1); }
};

TEST_F(AuctionTest, TheHighestOfferIsPaidOnceAndGetsTheLot) {
  static int64_t spent;  // as events count it
  const Registered<server::DeedListener> counter{{[](Value&, const Deed& done) {
    if (done.name == deed::spentCrystals) spent += done.count;
  }}};
  walkTo("auction_bidding");
  const int item = lot().item_id;
  const int64_t crystals = selfPlayer().crystal;
  const int64_t held = itemCount(item);
  play("type my_price 2000, confirm_btn, @OK");
  play("lots[2]/info_btn, type my_price 3000, confirm_btn, @OK");
  EXPECT_EQ(selfPlayer().crystal, crystals - 3000);
  EXPECT_EQ(spent, 0) << "the offer may still be paid back";
  player().set("mails", Value::list()).set("friends", Value::list());
  play("go_home, sleep 1d, home mail, claim_all, see_awards");
  EXPECT_EQ(itemCount(item), held + 1);
  EXPECT_EQ(selfPlayer().crystal, crystals - 3000);
  EXPECT_EQ(spent, 3000);
}

TEST_F(AuctionTest, TheOpenRoomIsUpdatedAfterASleep) {
  play("prepare auction_running, home auction_room, sleep 8h, wait 2");
  EXPECT_EQ(lot().is_done, 1);
  play("sleep 16h, wait 2");
  EXPECT_EQ(lot().is_done, 0);
  EXPECT_LE(asked(mid::GET_AUCTION_INFO_BY_TYPE).size(), 4u);
}

TEST_F(AuctionTest, AnOfferBeforeItOpensIsRefusedAndCostsNothing) {
  play("home auction_room, lots[2]/info_btn");
  const int64_t gold = selfPlayer().mana, crystals = selfPlayer().crystal;
  play("confirm_btn, @OK, wait 0.3");
  EXPECT_EQ(text("toast/message"), "The auction is closed.");
  EXPECT_TRUE(isOpen("auction_bidding"));
  EXPECT_EQ(std::pair(selfPlayer().mana, selfPlayer().crystal), std::pair(gold, crystals));
}

TEST_F(AuctionTest, ARoomWhoseLotsDoNotComeCloses) {
  play("prepare auction_running, refuse GET_AUCTION_INFO_BY_TYPE, home auction_room, wait 1");
  EXPECT_FALSE(isOpen("auction_room"));
  play("home auction_room, wait 1");
  EXPECT_TRUE(isShown("lots[1]"));
}

TEST_F(AuctionTest, ATooLowOfferIsRaisedToTheMinimumAndComesBackWhenOutbid) {
  walkTo("auction_bidding");
  const int64_t crystals = selfPlayer().crystal, min = lot().minBid();
  play("type my_price 1, minus_btn, confirm_btn, @OK");
  EXPECT_EQ(selfPlayer().crystal, crystals - min);
  player().edit("auctions").edit("2").edit("lots").edit(size_t{1}).set("limit", 100'000);
  play("sleep 2h, refresh_btn, refresh_btn");
  EXPECT_NE(lot().now_buyer, selfPlayer().playerID);
  EXPECT_EQ(selfPlayer().crystal, crystals);
  EXPECT_EQ(asked(mid::GET_AUCTION_INFO_BY_TYPE).size(), 2u);  // the second tap came too soon
}

}  // namespace
}  // namespace vyn
