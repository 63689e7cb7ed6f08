#include <gmock/gmock.h>

#include "game/state/attributes/album.h"
#include "game/state/hero/teams/saved_filter.h"
#include "game/state/hero/teams/saved_teams.h"
#include "names/AttributeType.h"
#include "names/FormationType.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;

// The newcomer's heroes have the ids 1 to 5: Wren, Bram, Kestrel, Mirelle and Old Marrow.
class CollectionTest : public PlayedGame {
 protected:
  std::vector<std::string> teamNames() {
    passTime(0.1);
    std::vector<std::string> names;
    for (const auto& team : model<SavedTeams>().getSaveTeams()) names.push_back(team.teamName);
    return names;
  }
  SelfPlayer& player = selfPlayer();
};

TEST_F(CollectionTest, ATeamKeepsItsNameWhenThoseBeforeItAreGone) {
  world.player.set("save_team", "98|99::1|77|2|:3").set("save_team_name", "Gone|||Empty|||A|B|||C");
  logIn();
  SavedTeams& saved = model<SavedTeams>();
  EXPECT_THAT(teamNames(), ElementsAre("A|B", "C"));
  const SavedTeams::Team first = saved.getSaveTeams()[0];
  ASSERT_EQ(first.team.size(), 2u);
  EXPECT_EQ(first.team[1]->getHeroID(), 2);
  EXPECT_FALSE(first.team[1] == player.getHero(2));

  saved.removeTeam(first.place);
  EXPECT_THAT(teamNames(), ElementsAre("C"));
  saved.saveTeam(0, "|x||||y|", {4, 5}, 0);
  EXPECT_THAT(teamNames(), ElementsAre("C", "x||y"));
  saved.saveTeam(0, "Too many", {1, 2, 3, 4, 5, 6}, 0);
  passTime(0.1);
  logIn();
  EXPECT_THAT(teamNames(), ElementsAre("C", "x||y"));

  // Teams of dismissed heroes don't count towards the limit.
  world.player.set("save_team", "91:92:93:94:95:96:97:98:99:90:89:88").set("save_team_name", "");
  logIn();
  saved.saveTeam(0, "New", {4, 5}, 0);
  EXPECT_THAT(teamNames(), ElementsAre("New"));
  EXPECT_THAT(SavedTeams::getSaveTeamIDs("101|102|::205"),
              ElementsAre(ElementsAre(101, 102), ElementsAre(205)));
}

TEST_F(CollectionTest, TheFilterIsOneNumberThatOutlastsALogin) {
  logIn();
  SavedFilter& filter = model<SavedFilter>();
  EXPECT_EQ(filter.getFilterParams().posFilter, "2|3|4|");
  EXPECT_EQ(filter.getFilterParams().forceFilter, "1|2|3|4|");
  constexpr int mask = 4096 + 128 + 8;
  filter.saveHeroFilterType(mask);
  passTime(0.1);
  logIn();
  const auto [pos, force, attr, awake] = filter.getFilterParams();
  EXPECT_EQ(pos + " " + force + " " + attr + " " + awake, "4| 1|  1|");
  EXPECT_THAT(filter.getInitSortType().herosPos, ElementsAre(0, 0, 1));
  EXPECT_EQ(filter.getInitSortType().mask(), mask);
}

TEST_F(CollectionTest, TheAlbumAddsClaimedStagesAndSets) {
  server::heroOf(world.player, 2).set("collect_quality_stage", 2).set("collect_star_stage", 1);
  world.player.set("album_sets", {{"1", 1}, {"4", 1}});
  logIn();
  passTime(0.1);
  const Album& album = model<Album>();
  EXPECT_EQ(album.albumAttr(AttributeType::HP), 60 + 20 + 100);
  EXPECT_EQ(album.albumAttr(AttributeType::AD), 0);
  EXPECT_EQ(album.albumSpecialCollectedNum, 2);
  EXPECT_FALSE(album.albumSpecialRedP);
}

TEST_F(CollectionTest, TheAlbumAnnouncesACompletedSetOnce) {
  logIn();
  passTime(0.1);
  const Album& album = model<Album>();
  auto add = [this](int tableID, int color = 1) {
    player.addHeroWithHeroInfo(
        {{"partner_id", tableID}, {"table_id", tableID}, {"star", 1}, {"color", color}});
  };
  add(10001005);
  add(10001011);
  EXPECT_FALSE(album.albumSpecialRedP);
  add(10001013);
  EXPECT_TRUE(album.albumSpecialRedP);
  add(10001004, 2);
  EXPECT_FALSE(album.albumSpecialRedP);
  EXPECT_TRUE(album.albumNormalRedP);
}

TEST_F(CollectionTest, ALockedHeroStaysAndADismissedOneNeverComesBack) {
  logIn();
  player.setLockHero({{"partner_id", 2}, {"is_lock", 1}});
  player.dismissHero({{"partner_id", 2}});
  passTime(0.1);
  ASSERT_TRUE(player.getHero(2));
  server.forgetSent();
  player.setLockHero({{"partner_id", 2}, {"is_lock", 1}});
  EXPECT_TRUE(server.mids().empty());

  server.on(mid::DISMISS_HERO, {{"partner", player.getHero(3)->toParams()}});
  size_t whenTold = 0;
  listen(event::HERO_UPDATE_COMPLETE, *owner,
         [&](const Event&) { whenTold = player.getHeros().size(); });
  player.dismissHero({{"partner_id", 3}});
  passTime(0.1);
  EXPECT_EQ(whenTold, 4u);
}

TEST_F(CollectionTest, ADefenderStaysAndADismissedHeroLeavesItsFormations) {
  logIn();
  ask(mid::SET_FORMATION, {{"type", FormationType::DEFENSE}, {"partner_ids", Value::list({2, 3})}});
  ask(mid::SET_FORMATION,
      {{"type", FormationType::ARENA}, {"partner_ids", Value::list({3, 4, 5})}});
  for (int hero : {3, 4}) player.dismissHero({{"partner_id", hero}});
  passTime(0.1);
  EXPECT_TRUE(player.getHero(3));
  EXPECT_THAT(ask(mid::LOAD_BATTLE_FORMATION, {{"type", FormationType::ARENA}})["list"].integers(),
              ElementsAre(3, 5));
}

TEST_F(CollectionTest, AwakeningUsesUpTheEssences) {
  world.player.set("essences", {{"50122101", 10}, {"50122104", 3}});
  logIn();
  player.loadEssences();
  passTime(0.1);
  player.awakeHero({{"partner_id", 1}});
  player.awakeHero({{"partner_id", 2}});
  passTime(0.1);
  EXPECT_TRUE(player.getHero(1)->isAwaken());
  EXPECT_FALSE(player.getHero(2)->isAwaken());
  EXPECT_THAT(player.getEssences(), ElementsAre(testing::Pair(50122104, 1)));
}

TEST_F(CollectionTest, SkillPointsGetMoreExpensive) {
  logIn();
  for (int i = 0; i < 3; ++i) player.buySkillPoint();
  passTime(0.1);
  EXPECT_EQ(player.buySkillTimes, 3);
  EXPECT_EQ(player.getSkillPoint(), 40);
  EXPECT_EQ(player.crystal, 600 - 20 - 20 - 40);
}

}  // namespace
}  // namespace vyn
