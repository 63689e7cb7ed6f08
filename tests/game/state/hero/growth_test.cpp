#include <gmock/gmock.h>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/equip_plan.h"
#include "game/state/hero/growth_tables.h"
#include "names/DailyConsumeType.h"
#include "names/event.h"
#include "names/mid.h"
#include "server/growth.h"
#include "server/veteran.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

// The veteran raises heroes and pets against the real server. After every request, client and
// server have the same heroes, pets and bag.
class GrowthTest : public PlayedGame {
 protected:
  GrowthTest() {
    server::makeVeteran(world);
    logIn();
  }
  ~GrowthTest() override {
    for (const Ref<Hero>& own : selfPlayer().getHeros()) {
      expectSameGrowth(*own, *server::loadHero(world.player, own->getHeroID()));
    }
    for (const Ref<Pet>& own : selfPlayer().getPets()) {
      expectSameGrowth(*own, *server::loadPet(world.player, own->getPetID()));
    }
    for (int item : tables::item->ids()) {
      EXPECT_EQ(held(item), server::itemCount(world.player, item)) << item;
    }
    closeWindow("toast", {.immediately = true});
  }
  static void expectSameGrowth(const Unit& own, const Unit& kept) {
    for (const char* field : {"star", "lev", "exp", "color", "skills", "equips", "fumos", "is_like",
                              "is_show", "dynamic_card_state", "current_skin_id"}) {
      EXPECT_EQ(toJson(own.toParams()[field]), toJson(kept.toParams()[field]))
          << own.getName() << " " << field;
    }
  }

  static Ref<Hero> hero(int tableID) { return selfPlayer().getHeroByTableID(tableID); }
  static int64_t held(int item) { return itemCount(item); }
  void has(int item, int64_t count) {
    server::prepare(world, "items", Value::list({item, count}));
    selfPlayer().applyBackpack(ask(mid::LOAD_BACKPACK));
  }
  // Returns whether the server accepted it.
  bool agrees(const std::function<void(const Done&)>& request) {
    int told = -1;
    request({*owner, [&](int code, const Value& answer) { told = code, reply = answer; }});
    passTime(0.1);
    return told == error::OK;
  }
  // What the screen does after a success.
  static void spend(const EquipPlan& plan, Unit& unit) {
    for (const auto& [item, count] : plan.items) selfPlayer().getBackpack().removeItem(item, count);
    for (const auto& [item, count] : plan.potions)
      selfPlayer().getBackpack().removeItem(item, count);
    unit.addExp(plan.exp(), 100);
  }

  Value reply;
};

TEST_F(GrowthTest, AFullyEquippedHeroRisesToTheNextColour) {
  Ref<Hero> fennick = hero(10001011);
  const int64_t power = fennick->getZhandouli();
  EXPECT_FALSE(agrees([&](const Done& done) { fennick->powerUp(done); }));
  EXPECT_FALSE(agrees([&](const Done& done) { fennick->equipItems(1, done); }));  // worn already
  for (int slot : emptySlots(*fennick)) {
    EXPECT_TRUE(fennick->canEquipItem(slot));
    EXPECT_TRUE(agrees([&](const Done& done) { fennick->equipItems(slot, done); }));
  }
  bool isTold = false;  // windows below are redrawn, though nothing was paid
  listen(event::OWN_RECORD_CHANGED, *owner, [&](const Event&) { isTold = true; });
  EXPECT_TRUE(agrees([&](const Done& done) { fennick->powerUp(done); }));
  EXPECT_TRUE(isTold);
  EXPECT_EQ(fennick->getColor(), 3);
  EXPECT_EQ(emptySlots(*fennick).size(), 6u);
  EXPECT_GT(fennick->getZhandouli(), power);
}

TEST_F(GrowthTest, OneTapMakesWhatIsMissingAndFeedsTheLevels) {
  Ref<Hero> juno = hero(10001013);
  for (int color = 1; color <= 4; ++color) {
    if (color > 1) has(juno->getEquipIDs()[0], 0);
    const std::optional<EquipPlan> plan = planOneKeyPowerUp(*juno, playerBudget());
    ASSERT_TRUE(plan) << color;
    EXPECT_EQ(plan->gold > 0, color > 1);
    const int64_t gold = selfPlayer().mana;
    ASSERT_TRUE(agrees([&](const Done& done) { juno->oneKeyPowerUp(done); }));
    spend(*plan, *juno);
    EXPECT_EQ(selfPlayer().mana, gold - plan->gold);
  }
  EXPECT_EQ(juno->getColor(), 5);
  EXPECT_GE(juno->getLevel(), 25);

  // Without gold nothing can be made: the other slots are filled all the same.
  change([](Value& player) { player.set("mana", 0); });
  has(juno->getEquipIDs()[0], 0);
  EXPECT_FALSE(agrees([&](const Done& done) { juno->oneKeyPowerUp(done); }));
  const EquipPlan plan = planOneKeyEquip(*juno, playerBudget());
  EXPECT_TRUE(agrees([&](const Done& done) { juno->oneKeyEquip(done); }));
  spend(plan, *juno);
  EXPECT_THAT(emptySlots(*juno), testing::ElementsAre(1));
}

TEST_F(GrowthTest, EnchantingIsPaidForAndPartlyGivenBack) {
  Ref<Hero> kestrel = hero(10001007);
  constexpr int dust = 50013002;
  const Value asked{{"partner_id", kestrel->getHeroID()},
                    {"equip_index", 2},
                    {"materials", Value::list({dust, dust})}};
  const int64_t power = kestrel->getZhandouli();
  kestrel->updateFumo(ask(mid::FUMO, asked)["fumo"].toInt(), 2);
  selfPlayer().getBackpack().removeItem(dust, 2);
  EXPECT_EQ(kestrel->getFumoCount(), 100);
  EXPECT_GT(kestrel->getZhandouli(), power);

  ASSERT_TRUE(agrees([&](const Done& done) { kestrel->powerUp(done); }));
  EXPECT_EQ(reply["restore_items"], Value::list({{{"table_id", dust}, {"item_num", 1}}}));
}

TEST_F(GrowthTest, StarsAndNewHeroesTakePieces) {
  Ref<Hero> sable = hero(10001010), pip = Hero::uncollected(10001004);
  has(sable->getSuiPianID(), StarLevelSuipian[3] + StarLevelSuipian[4] - 1);
  EXPECT_TRUE(agrees([&](const Done& done) { sable->evolution(done); }));
  EXPECT_FALSE(sable->canEnvolve());
  EXPECT_FALSE(agrees([&](const Done& done) { sable->evolution(done); }));
  EXPECT_EQ(sable->getStar(), 3);

  EXPECT_TRUE(agrees([&](const Done& done) { pip->stoneSummonHero(done); }));
  EXPECT_TRUE(hero(10001004));
  EXPECT_FALSE(agrees([&](const Done& done) { pip->stoneSummonHero(done); }));
  // Her awakened form counts as her.
  EXPECT_FALSE(
      agrees([&](const Done& done) { Hero::uncollected(10001001)->stoneSummonHero(done); }));
}

TEST_F(GrowthTest, SkillsRiseToTheHerosLevel) {
  Ref<Hero> juno = hero(10001013);
  const int64_t gold = selfPlayer().mana, points = selfPlayer().getSkillPoint();
  EXPECT_TRUE(agrees([&](const Done& done) { juno->skilllevelUp(1, done); }));
  EXPECT_FALSE(agrees([&](const Done& done) { juno->skilllevelUp(1, done); }));
  EXPECT_FALSE(agrees([&](const Done& done) { juno->skilllevelUp(2, done); }));  // locked
  EXPECT_EQ(juno->getSkillLevel(1), 3);
  EXPECT_EQ(selfPlayer().mana, gold - tables::skillPrice->gold(2));
  EXPECT_EQ(selfPlayer().getSkillPoint(), points - 1);
}

TEST_F(GrowthTest, ASuperHeroEnhancesUpToWhatItsStarsAllow) {
  Ref<Hero> ash = hero(9001001);
  ASSERT_TRUE(ash->isSuper());
  auto enhance = [&](int slot, int times) {
    return agrees([&](const Done& done) {
      ash->enhanceSuperEquip({{"equip_index", slot}, {"enhance_times", times}}, done);
    });
  };
  EXPECT_FALSE(enhance(1, 40));
  EXPECT_FALSE(enhance(6, 1));  // empty
  EXPECT_TRUE(enhance(2, 6));
  EXPECT_EQ(ash->getEquipLevel(2), 11);
}

TEST_F(GrowthTest, CardsAndMarksChangeWhenTheServerAgrees) {
  Ref<Hero> wren = hero(11001001);
  EXPECT_TRUE(agrees([&](const Done& done) { wren->unlockDynamicCard(10001001, done); }));
  EXPECT_TRUE(agrees([&](const Done& done) { wren->changeDynamicCardState(10001001, done); }));
  EXPECT_EQ(wren->getDynamicCardState(10001001), 0);
  EXPECT_TRUE(agrees([&](const Done& done) { wren->setCollocation({}, done); }));
  EXPECT_FALSE(wren->isCollocation());

  // The skin for a week isn't on the page.
  EXPECT_EQ(wren->getSkinDatas().size(), 3u);
  EXPECT_EQ(wren->getTempSkinItemId(50031001), 50031002);
}

TEST_F(GrowthTest, ASkinFromTheBagIsFirstOwnedAndThenWorn) {
  Ref<Hero> mirelle = hero(10001006);
  const Value skin{{"partner_id", mirelle->getHeroID()}, {"item_id", 50031003}};
  EXPECT_TRUE(ask(mid::USE_ILLUSION_SKIN_ITEM, skin).has("error_code"));
  EXPECT_EQ(ask(mid::SKIN_ON, skin)["remove_item"], 1);
  selfPlayer().getBackpack().removeItem(50031003, 1);
  reply = ask(mid::SKIN_ON, skin);
  EXPECT_EQ(reply["remove_item"], 0);
  mirelle->setSkinInfo(reply["current_skin_id"].toInt(), reply["skin_ids"]);
  EXPECT_EQ(mirelle->getModelID(), 10002106);
  EXPECT_TRUE(mirelle->getSkinDatas().back().isHave);
  EXPECT_EQ(ask(mid::USE_ILLUSION_SKIN_ITEM, skin)["illusion_skin_id"], 10002106);
}

TEST_F(GrowthTest, PotionsAndThePaidEnchantingAreCounted) {
  Ref<Hero> juno = hero(10001013), kestrel = hero(10001007);
  Value drink{{"partner_id", juno->getHeroID()}, {"item_id", 50001004}, {"item_num", 2}};
  EXPECT_TRUE(agrees([&](const Done& done) { selfPlayer().addPartnerExp(drink, done); }));
  juno->addExp(3000, 100);
  EXPECT_EQ(reply["partner_exp"], juno->getExp());
  EXPECT_EQ(reply["total_num"], held(50001004));
  EXPECT_TRUE(ask(mid::USE_EXP_ITEM, drink.set("item_num", -1)).has("error_code"));

  const Value full{{"partner_id", kestrel->getHeroID()},
                   {"equip_index", 1},
                   {"consume_id", DailyConsumeType::Magicka}};
  kestrel->updateFumo(ask(mid::DAILY_CONSUNME, full)["fumo"].toInt(), 1);
  EXPECT_TRUE(ask(mid::DAILY_CONSUNME, full).has("error_code"));  // nothing is left to gain
  EXPECT_EQ(ask(mid::DAILY_CONSUNME_LOAD)["buy_times"], "0|1");
}

TEST_F(GrowthTest, ASkinForATimeComesOffOnce) {
  Ref<Hero> sable = hero(10001010);
  sable->apartSkinIds({{"10002110", 1000}});
  server.forgetSent();
  for (int64_t now : {1000, 1001, 1006}) sable->expireSkins(now);
  passTime(0.1);
  EXPECT_THAT(server.mids(), testing::ElementsAre(mid::SKIN_CANCEL));
  EXPECT_EQ(sable->getModelID(), 10001010);

  // A hero who wears such a skin looks like herself again afterwards.
  Ref<Hero> wren = hero(11001001);
  wren->setSkinInfo(0, {{"10002101", 2000}}, 10002101);
  server.forgetSent();
  wren->expireSkins(2001);
  passTime(0.1);
  EXPECT_THAT(server.mids(), testing::ElementsAre(mid::USE_ILLUSION_SKIN_ITEM));
  EXPECT_EQ(wren->getModelID(), tables::hero->modelID(11001001));
}

TEST_F(GrowthTest, AnEggThatWasPaidForHatchesLaterIfItCannotNow) {
  Ref<Pet> moth = Pet::uncollected(10003003);
  ASSERT_TRUE(agrees([&](const Done& done) { moth->stoneSummonHero(done); }));
  bool refuses = true;
  server.on(mid::PET_SET_SHOW, [&](const Value& params) {
    return refuses ? Value{{"error_code", 20002}} : world.ask(mid::PET_SET_SHOW, params);
  });
  EXPECT_FALSE(agrees([&](const Done& done) { moth->clearCD(done); }));
  EXPECT_FALSE(moth->isBorn());
  EXPECT_LE(moth->getHatchTimeLeft(), 0);
  refuses = false;
  EXPECT_TRUE(agrees([&](const Done& done) { moth->setShow(done, moth->getPetID()); }));
  EXPECT_TRUE(moth->isBorn());
}

TEST_F(GrowthTest, TheItemOfASecondAwakeningIsPutOnOnce) {
  constexpr int bram = 11001002;
  const int item = tables::hero->awakeTwiceItem(bram);
  server::prepare(world, "awakening", Value::list({60021, 0}));
  server::prepare(world, "items", Value::list({item, 3}));
  logIn();
  int slot = 1;
  while (slot < 6 && hero(bram)->getEquipByIndexShow(slot)->getTableID() != item) ++slot;
  EXPECT_TRUE(agrees([&](const Done& done) { hero(bram)->equipItems(slot, done); }));
  EXPECT_FALSE(agrees([&](const Done& done) { hero(bram)->equipItems(slot, done); }));
  EXPECT_EQ(held(item), 2);
  EXPECT_TRUE(hero(bram)->getEquipByIndexShow(slot)->isCollected());
  logIn();
  EXPECT_TRUE(hero(bram)->getEquipByIndexShow(slot)->isCollected());
}

TEST_F(GrowthTest, APetHatchesAndGrows) {
  Ref<Pet> moth = Pet::uncollected(10003003);
  ASSERT_TRUE(agrees([&](const Done& done) { moth->stoneSummonHero(done); }));
  EXPECT_EQ(selfPlayer().getPetByTableID(10003003), moth);
  EXPECT_NEAR(*moth->getHatchTimeLeft(), 14400, 2);
  EXPECT_FALSE(agrees([&](const Done& done) { moth->setShow(done, moth->getPetID()); }));
  EXPECT_FALSE(moth->isBorn());

  const int64_t crystals = selfPlayer().crystal;
  EXPECT_TRUE(agrees([&](const Done& done) { moth->clearCD(done); }));
  EXPECT_EQ(selfPlayer().crystal, crystals - 80);
  EXPECT_FALSE(moth->getHatchTimeLeft());

  EXPECT_TRUE(agrees([&](const Done& done) { moth->evolution(done); }));
  EXPECT_TRUE(agrees([&](const Done& done) { moth->equipItems(1, done); }));
  EXPECT_FALSE(agrees([&](const Done& done) { moth->powerUp(done); }));
  for (int color = 1; color <= 2; ++color) {
    const EquipPlan plan = *planOneKeyPowerUp(*moth, playerBudget());
    EXPECT_TRUE(agrees([&](const Done& done) { moth->oneKeyPowerUp(done); }));
    spend(plan, *moth);
  }
  EXPECT_TRUE(agrees([&](const Done& done) {
    moth->feed({{"item_id", 50032202}, {"item_num", 2}}, done);
  }));
  moth->addExp(1200, 100);

  has(50091002, 12);
  moth->setSkillLevel(2, 11);
  EXPECT_TRUE(agrees([&](const Done& done) { moth->skilllevelUp({2}, done, {10}); }));
  EXPECT_EQ(held(50091002), 1);
}

TEST_F(GrowthTest, BeingWornAlreadyCountsAsASuccess) {
  Ref<Hero> juno = hero(10001013);
  server.on(mid::SET_HERO_EQUIP, [&](const Value& params) {
    world.ask(mid::SET_HERO_EQUIP, params);
    return Value{{"error_code", 30001}};
  });
  EXPECT_TRUE(agrees([&](const Done& done) { juno->equipItems(1, done); }));
  EXPECT_TRUE(isOpen("toast"));
}

TEST_F(GrowthTest, AnotherPlayersHeroDoesNotWearOurSpirits) {
  Value record = hero(11001001)->toParams();
  EXPECT_EQ(Hero::from(record)->getSpiritSuitID().fourPiece, 1001);
  EXPECT_EQ(Hero::from(record.set("player_id", 5))->getSpiritSuitID().fourPiece, 0);
}

TEST_F(GrowthTest, ABrokenRecordGivesAHeroThatCanBeShown) {
  for (const char* json :
       {R"({"table_id": 10001999, "color": 99, "star": -4})",
        R"({"table_id": 10001001, "color": 2000000000, "lev": "high", "skills": 7, "equips": [1],
            "fumos": {"a": 1}, "fumo_levels": [99], "evo_stage": 2000000000, "spirit_equip": [1],
            "spirit_item": [[]], "element_equips": [77, "x"], "feed_attrs": {"x": []},
            "house_table_id": 2, "house_expand_lev": 2000000000, "conquer_lev": 99})",
        R"({"table_id": 9001001, "equips": [2000000000], "force": 1e300})"}) {
    Ref<Hero> broken = Hero::from(*parseJson(json));
    broken->getZhandouli();
    broken->setupBattleAttrInfo();
    EXPECT_FALSE(broken->canEquipItem(9));
  }
  EXPECT_THAT(std::exchange(errors, {}),
              testing::ElementsAre(testing::HasSubstr("10001999"), testing::HasSubstr("skills"),
                                   testing::HasSubstr("equips")));
}

}  // namespace
}  // namespace vyn
