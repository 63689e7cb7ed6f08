#include "game/tasks/rank_list/rank_list.h"

#include "names/RankType.h"
#include "names/SubRankType.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class RankListTest : public PlayedGame {
 protected:
  RankListTest() { logIn(); }
  // How many requests a load sends.
  size_t questions(int subType, bool clearAll) {
    const size_t before = server.mids().size();
    int code = -1;
    ranks.loadRankList({subType}, clearAll,
                       {*owner, [&](int result, const Value&) { code = result; }});
    passTime(0.1);
    const size_t sent = server.mids().size() - before;
    EXPECT_EQ(code, error::OK);
    return sent;
  }
  RankList& ranks = model<RankList>();
};

TEST_F(RankListTest, OnlyRealTimeRankingsAreLoadedAgain) {
  EXPECT_EQ(ranks.getRankInfoByType(SubRankType::ARENA_RANK)["rankList"].size(), 0u);
  for (int ranking : {SubRankType::ARENA_RANK, SubRankType::DORM_COMFORT_RANK}) {
    EXPECT_EQ(questions(ranking, false), 1u);
  }
  EXPECT_EQ(questions(SubRankType::ARENA_RANK, false), 1u);
  // In the arena the place is what counts.
  EXPECT_EQ(ranks.getRankInfoByType(SubRankType::ARENA_RANK)["myRank"],
            Value({{"rank", 301}, {"score", 301}}));
  EXPECT_EQ(questions(SubRankType::DORM_COMFORT_RANK, false), 0u);
  EXPECT_EQ(questions(SubRankType::DORM_COMFORT_RANK, true), 1u);
}

TEST_F(RankListTest, ASpecialRankingIsListedOnceInItsCategory) {
  auto arena = [&] {
    std::string order;
    for (const Value& ranking : ranks.getRankList()[std::to_string(RankType::PK)]["subList"]) {
      order += ranking["sub_type"].text() + " ";
    }
    return order;
  };
  EXPECT_EQ(arena(), "3 7 8 ");
  for (int i = 0; i < 2; ++i) ranks.resetSpecialSubList(RankType::PK, 2, true, 1);
  EXPECT_EQ(arena(), "2 3 7 8 ");
  ranks.resetSpecialSubList(RankType::PK, 2, false);
  EXPECT_EQ(arena(), "3 7 8 ");
}

TEST_F(RankListTest, TheWindowShowsTheRankingThatWasAskedFor) {
  open("new_rank_list", {{"sub_type", SubRankType::ARENA_RANK}});
  EXPECT_EQ(text("title"), "Arena");
  EXPECT_EQ(text("my_rank"), "301");
  EXPECT_FALSE(isShown("new_rank_list/txt_num"));
  tap("Achievements");
  EXPECT_EQ(text("title"), "Achievements");
  EXPECT_TRUE(isShown("new_rank_list/txt_num"));
}

TEST_F(RankListTest, GuildsAreListedByName) {
  constexpr int guilds = 6001, skyTower = 8003;
  world.player.set("guild_id", 3001).edit("pet_tower").set("max", 8);
  logIn();
  open("new_rank_list", {{"rankData", ranks.getRankData({guilds, skyTower})}});
  EXPECT_EQ(text("my_rank"), "6");
  EXPECT_EQ(text("my_name"), "Lamplighters");
  tap("Sky Tower");
  EXPECT_EQ(text("my_name"), "");
  EXPECT_EQ(text("new_rank_list/txt_num"), "8");
}

TEST_F(RankListTest, EveryRankingOfTheGeneralListIsKeptByTheServer) {
  for (const auto& [type, category] : ranks.getRankList().fields()) {
    for (const Value& ranking : category["subList"]) {
      const int subType = ranking["sub_type"].toInt();
      questions(subType, true);
      EXPECT_FALSE(ranks.getRankInfoByType(subType)["rankList"].empty()) << subType;
    }
  }
}

}  // namespace
}  // namespace vyn
