#include <gtest/gtest.h>

#include <map>

#include "game/events/anniversaries/fourth/claw/claw_tables.h"
#include "game/events/anniversaries/fourth/gold/gold_tables.h"
#include "game/events/anniversaries/fourth/map/campaign_tables.h"
#include "game/events/anniversaries/fourth/painting/painting_tables.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"
#include "tests/game/events/anniversaries/fourth/claw/claw_player.h"
#include "tests/game/events/anniversaries/fourth/gold/gold_player.h"

// All that the anniversary gives to somebody who comes every day and pays nothing, against what
// a large event may give.
namespace vyn {
namespace {

constexpr int cocoa = 50001002, sweepTicket = 50001013, summonTicket = 50001024;

class JubileePurseTest : public server::ServerAlone {
 protected:
  JubileePurseTest() {
    server::prepare(world, "event", Value::list({Activities::FourthAnniversary}));
    for (int item = 50171001; item < 50171050; ++item) {  // the veteran has some of everything
      if (const int64_t held = server::itemCount(world.player, item)) {
        server::takeItem(world.player, item, held);
      }
    }
    world.player.set("lev", 40).set("crystal", 0);
    details("mine_info").set("point", 0).set("challenge_times", 0);
    before_ = world.player;
  }

  Value& details(const char* part) {
    return world.player.edit("activities").edit("1324").edit("details").edit(part);
  }

  void takeParcels() {
    for (int step : {1001, 2}) {
      ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1324}, {"award_id", step}});
    }
  }

  void dig(int mode, uint64_t day) {
    const GoldResult run =
        playGold(mode, {.reaction = 0.25, .hesitation = 0.5, .error = 0.08}, day);
    ask(mid::FOURTH_ANNIVERSARY_GOLD_START, {{"bt_type", mode}});
    world.moveClock(30 * (run.levelsCleared + 1));
    Value result{{"score", run.points}};
    if (mode == GoldGame::Unlimit) result.set("wave_nums", run.levelsCleared);
    ask(mid::FOURTH_ANNIVERSARY_GOLD_END, result);
  }

  // As far as the paint lasts.
  void paint() {
    const Value& board = details("act_paint");
    for (int stage = board["stage"].toInt(); stage <= FourthAnniPaintingTable::pictures; ++stage) {
      const CellPicture wanted = tables::fourthAnniPaintingTable->picture(stage);
      const CellPicture painted = CellPicture::ofMasks(details("act_paint")["map"]);
      for (int color = 1; color <= CellPicture::colors; ++color) {
        int64_t left = server::itemCount(world.player, tables::paintingMisc->paintOf(color));
        Value cells = Value::list();
        for (int column = 1; column <= CellPicture::columns; ++column) {
          for (int row = 1; row <= CellPicture::rows; ++row) {
            if (wanted[{column, row}] != color || painted[{column, row}] != 0 || left == 0)
              continue;
            cells.add({{"i", column}, {"j", row}});
            --left;
          }
        }
        if (!cells.empty()) ask(mid::FOURTH_ANNI_PAINT_BLOCKS, {{"block_ids", cells}});
      }
      if (details("act_paint")["stage"].toInt() == stage) return;
      ask(mid::FOURTH_ANNI_PAINT_AWARD, {{"award_id", stage}});
    }
  }

  void drawAndVote() {
    CellPicture drawing;
    drawing.paint({24, 15}, 1);
    ask(mid::FOURTH_ANNI_PAINT_SAVE, {{"map", drawing.asMap()}});
    const int64_t votes = server::itemCount(world.player, tables::paintingMisc->voteTicket);
    ask(mid::FOURTH_ANNI_PAINT_VOTE,
        {{"voted_player", world.player["player_id"]}, {"vote_num", votes}});
  }
  void readRankingMails() {
    int rankings = 0;
    for (const Value& mail : world.player["mails"]) {
      const std::string title = mail["title"].text();
      if (title != "The gold mine's ranking" && title != "The painters' ranking") continue;
      ++rankings;
      for (const Value& part : mail["attach"]) more_[part["item"].toInt()] += part["num"].toInt();
    }
    EXPECT_EQ(rankings, 2);
  }

  // Spends the mine's points on everything that is limited in number.
  void emptyMineShop() {
    const auto& shop = *tables::activityAnni4thGoldShop;
    for (int row : shop.ids()) {
      if (shop.limitNum(row) == 0) continue;
      ask(mid::FOURTH_ANNIVERSARY_GOLD_EXCHANGE, {{"idx", row}, {"num", shop.limitNum(row)}});
    }
  }

  // A game a day. What it brings is chance, so this is the average of many such players.
  void playWithClaw(int days) {
    constexpr int players = 20;
    const Value before = world.player;
    server::grant(world.player, {{tables::clawMisc->coin, days * players}});
    playClaw(world, token, {}, days * players);
    const auto keepShare = [this](int id, int64_t won) { more_[id] -= won - won / players; };
    for (const Value& item : world.player["items"]) {
      const int id = item["table_id"].toInt();
      keepShare(id, server::itemCount(world.player, id) - server::itemCount(before, id));
    }
    keepShare(-2, world.player["mana"].integer() - before["mana"].integer());
  }

  void add(int gift, int times = 1) {
    for (const Reward& reward : rewardsOfGift(gift)) more_[reward.id] += reward.count * times;
  }
  // Each point once by day and by night, all bags, and the shop.
  void travel() {
    for (int id : tables::activityAnni4thCampaignTable->ids()) {
      add(tables::activityAnni4thCampaignTable->dropGiftId(id));
    }
    const auto& progress = *tables::activityAnni4thCampaignProcessTable;
    for (int id : progress.ids()) add(progress.giftId(id));
    const auto& stars = *tables::activityAnni4thCampaignStarsTable;
    for (int id : stars.ids()) add(stars.giftId(id));
    const auto& shop = *tables::activityAnni4thMapShopTable;
    for (int id : shop.ids()) add(shop.giftId(id), shop.limitNum(id));
  }

  int64_t won(int item) {
    return more_[item] + server::itemCount(world.player, item) - server::itemCount(before_, item);
  }
  int64_t won(int money, const char* name) {
    return more_[money] + world.player[name].integer() - before_[name].integer();
  }
  int64_t wonPieces() {
    int64_t pieces = 0;
    for (int item = 50020001; item <= 50021999; ++item) pieces += won(item);
    return pieces;
  }

 private:
  Value before_;
  std::map<int, int64_t> more_;
};

TEST_F(JubileePurseTest, AllItsGamesTogetherStayWithinThePurse) {
  constexpr int days = 14, closingDays = 3;
  for (int day = 1; day <= days; ++day) {
    takeParcels();
    if (day <= days - closingDays) {
      dig(GoldGame::Normal, static_cast<uint64_t>(day));
      if (details("mine_info")["challenge_times"].toInt() >= 5) dig(GoldGame::Unlimit, 99);
    }
    paint();
    if (day == days - closingDays) {
      EXPECT_EQ(details("act_paint")["stage"].toInt(), 7) << "all pictures are painted";
      drawAndVote();
      playWithClaw(day);
    }
    if (day == days) emptyMineShop();
    sleep();
  }
  sleep();
  readRankingMails();
  travel();

  EXPECT_LE(won(-1, "crystal"), 250);
  EXPECT_LE(won(-2, "mana"), 350'000);
  EXPECT_GE(won(-2, "mana"), 250'000) << "it is worth coming";
  EXPECT_LE(won(-13, "energy"), 60);
  EXPECT_LE(wonPieces(), 60);
  EXPECT_LE(won(cocoa), 155);
  EXPECT_LE(won(sweepTicket), 45);
  EXPECT_LE(won(summonTicket), 2);
}

}  // namespace
}  // namespace vyn
