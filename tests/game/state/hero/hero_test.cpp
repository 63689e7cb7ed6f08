#include "game/state/hero/hero.h"
#include "base/data/lists.h"

#include <gmock/gmock.h>

#include "base/names/constants.h"
#include "base/tables/hero_ids.h"
#include "game/state/hero/growth_tables.h"
#include "names/AwakeTwiceStage.h"
#include "names/EquipQuality.h"
#include "names/FormationType.h"
#include "names/SKILL_INDEX.h"
#include "names/event.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int wren = 10001001;
constexpr int superHero = 9001001;  // super heroes have the smaller numbers

class HeroTest : public PlayedGame {
 protected:
  HeroTest() { logIn(); }
};

TEST_F(HeroTest, ACopyHasAllThatTheRecordSaid) {
  const Value record = *parseJson(R"({
      "partner_id": 7, "table_id": 10001001, "star": 3, "lev": 12, "exp": 500, "color": 4,
      "skills": [5, 4, 3, 2, 1, 1], "equips": [1, 0, 1, 0, 0, 0], "fumos": [9, 0, 0, 0, 0, 0],
      "fumo_levels": [2, 0, 0, 0, 0, 0], "practice_attr": [1, 2, 3], "is_lock": 1,
      "skin_ids": {"501": -1, "502": 1800000000}, "current_skin_id": 501, "favor_degree": 30,
      "unlocked_dynamic_card": "11|12", "courses": [4], "inscript_items": [60]})");
  Ref<Hero> hero = Hero::from(record);
  Ref<Hero> copy = Hero::from(hero->toParams());
  EXPECT_EQ(copy->toParams(), hero->toParams());
  for (const char* field : {"partner_id", "table_id", "star", "lev", "exp", "color", "equips",
                            "fumo_levels", "practice_attr", "is_lock", "unlocked_dynamic_card"}) {
    EXPECT_EQ(copy->toParams()[field], record[field]) << field;
  }
  EXPECT_EQ(copy->toParams()["skills"], Value::list({5, 4, 3, 1, 1, 1}));  // purple isn't open
  EXPECT_EQ(copy->getModelID(), 501);
  EXPECT_THAT(copy->getSkinIds(), ElementsAre(501));
  EXPECT_THAT(copy->getTimeLimitSkins(), IsEmpty());  // it belongs to the one that was copied
}

TEST_F(HeroTest, SkillsOpenWithTheColour) {
  struct {
    int tableID, color;
    std::vector<int> open;
  } cases[] = {{wren, EquipQuality::WHITE, {1}},
               {wren, EquipQuality::GREEN, {1, 2}},
               {wren, EquipQuality::PURPLE, {1, 2, 3, 4}},
               {superHero, EquipQuality::WHITE, {1, 2, 3, 4}}};
  for (const auto& [tableID, color, open] : cases) {
    Ref<Hero> hero = Hero::from({{"table_id", tableID}, {"color", color}});
    for (int skill = 1; skill <= SKILL_INDEX::TotalNum; ++skill) {
      const bool isOpen = isInTable(open, skill);
      EXPECT_EQ(hero->getSkillLevel(skill), isOpen ? 1 + SKILL_EXTRA[skill] : 0)
          << tableID << " " << color << " " << skill;
    }
  }
  Ref<Hero> hero = Hero::from({{"table_id", wren}});
  hero->setAwakeTwiceStage(-1);
  EXPECT_EQ(hero->awakeTwiceStage(), AwakeTwiceStage::UNSTART);
  hero->setAwakeTwiceStage(AwakeTwiceStage::COMPLETE);
  EXPECT_TRUE(hero->isAwakeTwice());
  EXPECT_GT(hero->getSkillLevel(SKILL_INDEX::AwakeTwice), 0);
}

TEST_F(HeroTest, ExperienceRaisesTheLevelUpToTheCap) {
  const auto& table = *tables::partnerExp;
  Ref<Hero> hero = Hero::from({{"table_id", wren}, {"lev", 10}});
  EXPECT_EQ(hero->getExp(), table.totalExp(10));
  hero->addExp(table.totalExp(11) - table.totalExp(10), 60);
  EXPECT_EQ(hero->getLevel(), 12);
  hero->addExp(1'000'000'000, 20);
  EXPECT_EQ(hero->getLevel(), 20);
  EXPECT_EQ(hero->getExp(), table.totalExp(20));
  hero->addExp(5, 0);  // a player's level without a row
  EXPECT_EQ(hero->getExp(), table.totalExp(20));
}

TEST_F(HeroTest, ThePlayerSummonsAHeroWithEnoughPieces) {
  auto orrin = make<Hero>();
  orrin->initUnCollected(10001005);
  Backpack& bag = selfPlayer().getBackpack();
  bag.setItemNumByID(orrin->getSuiPianID(), TotalStarSuipian[orrin->getStar()] - 1);
  EXPECT_FALSE(orrin->canSummon());
  bag.addItemsByID(orrin->getSuiPianID(), 1);
  EXPECT_TRUE(orrin->canSummon());
}

TEST_F(HeroTest, IdsDistinguishKindsOfHeroes) {
  EXPECT_TRUE(isSuperHero(10'000'000));
  EXPECT_FALSE(isSuperHero(10'000'001));
  EXPECT_FALSE(isSuperHero(0));
  EXPECT_EQ(getPartnerTypeByPartnerID(1'000'000'000), PartnerType::SUPER);
  EXPECT_EQ(getOriginHeroId(11001001), 10001001);
  EXPECT_EQ(getOriginHeroId(11001000), 11001000);
}

// -- The player's own

TEST_F(HeroTest, ANewRecordTakesTheOldOnesPlace) {
  SelfPlayer& player = selfPlayer();
  const int64_t first = player.getHeros()[0]->getHeroID();
  dispatchEvent(
      event::HERO_UPDATE,
      {{"params", {{"partner_info", {{"partner_id", first}, {"table_id", wren}, {"lev", 30}}}}}});
  EXPECT_EQ(player.getHeros()[0]->getLevel(), 30);
  EXPECT_EQ(player.getHeros().size(), 5u);
  EXPECT_FALSE(player.isNewHero(first));
  player.heroUpdateEvent_({{"partner_id", 99}, {"table_id", 10001016}});
  EXPECT_EQ(player.getHeros().back()->getName(), "Ash");
  EXPECT_TRUE(player.isNewHero(99));
  player.deleteHero(99);
  player.deleteHero(12345);
  EXPECT_EQ(player.getHeros().size(), 5u);
}

TEST_F(HeroTest, TeamsAreFoundFromTheirText) {
  std::vector<std::string> names;
  for (const Ref<Hero>& hero : selfPlayer().getHerosByHeroIDs("2|77|1|"))
    names.push_back(hero->getName());
  EXPECT_THAT(names, ElementsAre("Bram Oakhollow", "Wren Halloway"));
  EXPECT_THAT(selfPlayer().getHerosByHeroIDs(""), IsEmpty());
}

TEST_F(HeroTest, AFailedLoadKeepsThePets) {
  SelfPlayer& player = selfPlayer();
  player.applyPets({{"pets", Value::list({{{"pet_id", 1}, {"table_id", 10003001}, {"star", 1}}})}});
  server.on(mid::PETS_GET, {{"error_code", 20002}});
  int calls = 0;
  player.loadCollectedPets({*owner, [&] { ++calls; }});
  player.loadCollectedPets({*owner, [&] { ++calls; }});
  passTime(0.1);
  EXPECT_EQ(calls, 2);
  ASSERT_EQ(player.getPets().size(), 1u);
  EXPECT_EQ(player.getPetByID(1)->getName(), "Biscuit");
  EXPECT_EQ(player.getPetByID(1)->getModelID(), 10003001);
  closeWindow("toast", {.immediately = true});
}

TEST_F(HeroTest, ScrollsAreCountedOnceLoaded) {
  SelfPlayer& player = selfPlayer();
  player.changeScroll(30, 4);
  EXPECT_THAT(player.getScrolls(), IsEmpty());
  server.on(mid::LOAD_SCROLLS, {{"30", 2}, {"1", 9}, {"server_time", 1700000000}});
  player.loadScrolls();
  passTime(0.1);
  player.changeScroll(30, 4);
  player.changeScroll(31, -1);
  EXPECT_THAT(player.getScrolls(), ElementsAre(testing::Pair(30, 6)));
}

// -- Teams for the arena

TEST_F(HeroTest, ThePlayersDefenceIsLoadedOnce) {
  SelfPlayer& player = selfPlayer();
  server.on(mid::LOAD_BATTLE_FORMATION, {{"list", Value::list({1, 2})}});
  server.forgetSent();
  for (int64_t whose : {player.playerID, player.playerID, int64_t{5}, int64_t{5}}) {
    player.loadBattleFormation(FormationType::DEFENSE, 4, {}, whose);
    passTime(0.1);
  }
  EXPECT_EQ(server.mids().size(), 3u);
  EXPECT_TRUE(player.isDefenceHero(2));
  EXPECT_FALSE(player.isDefenceHero(3));
}

}  // namespace
}  // namespace vyn
