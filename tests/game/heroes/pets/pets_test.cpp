#include "base/tables/translation.h"
#include "game/heroes/pets/hatch_timer.h"
#include "game/state/backpack/item.h"
#include "game/state/player/self_player.h"
#include "game/tasks/missions/task.h"
#include "server/growth.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

struct PetsTest : VeteranTest {
  static Pet& moth() { return *selfPlayer().getPetByTableID(10003003); }
};

TEST_F(PetsTest, AnEggHatchesWhileThePlayerIsAwayAndThePetIsRaised) {
  walkTo("pet_collect.egg");
  EXPECT_FALSE(moth().isBorn());
  restart();
  play("sleep 4h, until common_alert, wait 1");
  EXPECT_FALSE(model<GlobalTimer>().isTicking());
  play("@OK, fb_share/close_btn");
  play("foods[3]/ten, @PET_GEAR, gear[1]/wear, advance, btn_sure, wait 1");
  play("evolve, @PET_SKILLS, skills[1]/train, @PET_FOOD, feed_all, btn_sure, wait 1");
  const Value raised = moth().toParams();
  EXPECT_EQ(moth().getColor(), 2);
  EXPECT_EQ(moth().getStar(), 2);
  EXPECT_EQ(moth().getSkillLevel(1), 2);
  expectSameBelongings();
  restart();
  for (const char* field : {"lev", "exp", "color", "star", "skills", "equips"}) {
    EXPECT_EQ(moth().toParams()[field], raised[field]) << field;
  }
}

TEST_F(PetsTest, ThePostAboutANewPetLiesOverItsPage) {
  walkTo("pet_collect.egg");
  play("pets[1]/action, sleep 4h, until common_alert, wait 1, @OK, share_btn");
  EXPECT_TRUE(node("toast/@POST_COPIED"));
  play("fb_share/close_btn");
  EXPECT_FALSE(isOpen("fb_share"));
  EXPECT_EQ(text("pet_main/name"), moth().getName());  // another's page was open
}

TEST_F(PetsTest, TheTrainingGroundsOpenAlsoAfterAFightInTheTower) {
  logIn();
  openWindow("sub_dev");
  openWindow("pet_collect");
  play("grounds, sub_dev/places[2]/go");
  EXPECT_TRUE(isOpen("pet_campaign"));
}

TEST_F(PetsTest, GearIsPutOnFromItsCard) {
  walkTo("equip_confirm.pet");
  play("equip_confirm/button");
  EXPECT_FALSE(isOpen("equip_confirm"));
  EXPECT_EQ(text("gear[2]/state"), tr("PET_GEAR_WORN"));
  restart();
  EXPECT_TRUE(selfPlayer().getPetByTableID(10003002)->getEquipByIndex(2)->isCollected());
}

TEST_F(PetsTest, CrystalsHatchAnEggAtOnce) {
  walkTo("pet_collect.egg");
  const int64_t crystals = selfPlayer().crystal;
  play("pets[3]/action, @OK, until pet_main, wait 2");
  EXPECT_EQ(selfPlayer().crystal, crystals - 4 * 20);
  EXPECT_FALSE(isOpen("common_alert"));
  restart();
  EXPECT_TRUE(moth().isBorn());
}

TEST_F(PetsTest, TwoThatHatchTogetherArePresentedInTurnAndAFailureIsTriedAgain) {
  player().set("pets", Value::list());
  for (int pet : {10003002, 10003003}) server::grantPet(player(), pet, world().now());
  play("refuse PET_SET_SHOW, sleep 4h, wait 2");
  EXPECT_FALSE(selfPlayer().getPets()[0]->isBorn());
  goHome();
  play("until common_alert 40, wait 3");
  EXPECT_TRUE(selfPlayer().getPets()[0]->isBorn());
  EXPECT_FALSE(moth().isBorn());
  play("@CANCEL, wait 2");
  EXPECT_TRUE(moth().isBorn());
  EXPECT_TRUE(isOpen("common_alert"));
}

TEST_F(PetsTest, APetThatHatchesDuringAGameIsPresentedAfterIt) {
  player().set("pets", Value::list());
  constexpr int hatching = 4 * 3600;
  server::grantPet(player(), 10003003, world().now() - hatching + 60);
  walkTo("gold_catch");
  passTime(70);
  EXPECT_FALSE(isOpen("common_alert"));
  closeWindows({"gold_result", "gold_catch"});
  play("until common_alert");
  EXPECT_TRUE(moth().isBorn());
}

TEST_F(PetsTest, APetThatWearsItsBellAwakens) {
  prepare("pet_about_to_awaken");
  play("given awakening 70012, home pets, pets[1]/action, awaken, until awake_complete");
  EXPECT_EQ(model<Task>().isHasAwakeOpen(AwakeType::PET), 0);
  EXPECT_FALSE(player()["awakenings"].has("10003001"));  // or no other pet could begin
  const Ref<Pet> pet = selfPlayer().getPets()[0];
  EXPECT_TRUE(pet->isAwaken());
  closeWindow("awake_complete");
  closeWindow("pet_main");
  play("wait 1");
  EXPECT_EQ(text("pets[1]/state"),
            tr("UNIT_LEVEL_AND_POWER", pet->getLevel(), pet->getZhandouli()));
  restart();
  EXPECT_TRUE(selfPlayer().getPets()[0]->isAwaken());
  EXPECT_GT(selfPlayer().getPets()[0]->getSkillLevel(5), 0);
}

TEST_F(PetsTest, APetAwakensByItsMissions) {
  prepare("pet_about_to_awaken");
  play("given awakening 70012, home task, \"Awakening\", missions[1]/claim, until awake_complete");
  restart();
  EXPECT_TRUE(selfPlayer().getPets()[0]->isAwaken());
}

}  // namespace
}  // namespace vyn
