#include "server/belongings.h"

#include <gtest/gtest.h>

#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/vip.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/player/player_table.h"

namespace server {
namespace {

constexpr int ticket = 50001013, wren = 10001001, juno = 10001013;

class BelongingsTest : public testing::Test {
 protected:
  BelongingsTest() { engine::files().setSearchFolders({engine::contentFolder()}); }
  ~BelongingsTest() override { engine::endRun(); }
  Value player{{"mana", 100}, {"lev", 4}, {"max_lev", 6}, {"energy", 5}};
};

TEST_F(BelongingsTest, NothingIsTakenThatIsntThere) {
  EXPECT_THROW(pay(player, "mana", 101), Refusal);
  EXPECT_THROW(pay(player, "crystal", 1), Refusal);
  EXPECT_THROW(pay(player, "mana", -1), Refusal);
  pay(player, "mana", 100);
  EXPECT_EQ(player["mana"], Value(0));

  grant(player, {{ticket, 3}});
  EXPECT_THROW(takeItem(player, ticket, 4), Refusal);
  EXPECT_THROW(takeItem(player, ticket, -1), Refusal);
  takeItem(player, ticket, 3);
  EXPECT_EQ(itemCount(player, ticket), 0);
  EXPECT_EQ(player["items"].size(), 0u);
}

TEST_F(BelongingsTest, AFullStackSendsItsRestByMail) {
  const int64_t stack = vyn::tables::item->stack(ticket);
  grant(player, {{ticket, stack - 1}});
  EXPECT_EQ(grant(player, {{ticket, 3}})[0]["item_num"], Value(3));
  EXPECT_EQ(itemCount(player, ticket), stack);
  EXPECT_EQ(player["mails"][0]["attach"], Value::list({{{"item", ticket}, {"num", 2}}}));
}

TEST_F(BelongingsTest, LevelsEndWhereTheServerSays) {
  const auto& levels = *vyn::tables::player;
  gainExp(player, levels.totalExp(20));
  EXPECT_EQ(player["lev"], Value(6));
  EXPECT_EQ(player["energy"], Value(5 + levels.awardEnergy(4) + levels.awardEnergy(5)));
}

TEST_F(BelongingsTest, AGiftHoldsOneDrawOfItsBoxAndMoreCoinsForPatrons) {
  constexpr int chest = 90142022, box = 1;
  const auto& boxes = *vyn::tables::dropbox;
  for (const auto& [vip, coins] : {std::pair{4, 30}, {5, 50}}) {
    player = {{"vip", vip}};
    grantGift(player, chest);
    EXPECT_EQ(player["guild_coin"], coins);
    std::vector<int64_t> shares;
    for (size_t i = 0; i < boxes.itemIDs(box).size(); ++i) {
      const int64_t count = itemCount(player, boxes.itemIDs(box)[i]);
      if (count > 0) shares.push_back(count - boxes.itemNums(box)[i]);
    }
    EXPECT_EQ(shares, std::vector<int64_t>{0});
  }
}

TEST_F(BelongingsTest, TheVipExperienceOfAGiftRaisesTheLevel) {
  constexpr int trunk = 90138013;
  player.set("vip", 1).set("charge", vyn::tables::vip->chargeReq(2) - 100);
  grantGift(player, trunk);
  EXPECT_EQ(player["vip"], 2);
}

TEST_F(BelongingsTest, AHeroComesOnceAndThenAsPieces) {
  EXPECT_TRUE(grantHero(player, wren)["is_partner"]);
  const Value second = grantHero(player, juno);
  const Value pieces = grantHero(player, wren);
  EXPECT_TRUE(pieces["to_stone"]);
  EXPECT_EQ(itemCount(player, pieces["table_id"].toInt()), 10);
  EXPECT_EQ(heroOf(player, second["partner_id"])["table_id"], Value(juno));
  EXPECT_THROW(heroOf(player, 77), Refusal);
  EXPECT_THROW(heroOf(player, {}), Refusal);
}

}  // namespace
}  // namespace server
