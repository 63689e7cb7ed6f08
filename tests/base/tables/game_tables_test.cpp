#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/tables/dialog_config.h"
#include "base/tables/function_open.h"
#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/media.h"
#include "base/tables/skill.h"
#include "base/tables/vip.h"
#include "engine/core/fence.h"
#include "engine/core/text.h"
#include "names/ConsumeItemType.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class GameTablesTest : public CustomTables {
 protected:
  template <class Use>
  std::string failure(Use use) {
    std::string reported;
    engine::onError([&](const std::string& sentence, auto&) { reported = sentence; });
    engine::fenced("the test", use);
    engine::onError({});
    return reported;
  }
};

TEST_F(GameTablesTest, SkillsStandInForEachOther) {
  write("skill",
        "id name desc father skin_skill attach_attr collision_weaken attr_to_harm select_type\n"
        "1 Spark a|b 0 0|7 0 ~ 2500 C11\n"
        "2 Flame ~ 1 ~ 1B 5000 ~ 3\n");
  EXPECT_EQ(tables::skill->desc(1), "a\nb");
  EXPECT_EQ(tables::skill->father(1), 1);
  EXPECT_EQ(tables::skill->father(2), 1);
  EXPECT_EQ(tables::skill->skinSkill(1, 1), 1);
  EXPECT_EQ(tables::skill->skinSkill(1, 2), 7);
  EXPECT_EQ(tables::skill->skinSkill(2, 2), 2);
  EXPECT_EQ(tables::skill->attachAttr(1), "");
  EXPECT_EQ(tables::skill->attachAttr(2), "1B");
  EXPECT_EQ(tables::skill->collisionWeaken(1), 1);
  EXPECT_EQ(tables::skill->collisionWeaken(2), 0.5);
  EXPECT_EQ(tables::skill->attrToHarm(1), 0.25);
  EXPECT_EQ(tables::skill->selectType(9), "0");
  EXPECT_EQ(tables::skill->typeDesc(9), -1);
}

TEST_F(GameTablesTest, ItemsKnowTheirAttributesAndWhatIsMadeOfThem) {
  std::string drink = std::to_string(ConsumeItemType::PET_DRINK_ITEM);
  write("item",
        "id type sub_type attr_ids attr_values attr_battle fumo_value1 fumo_value2 fumo_value3 "
        "fumo_value4 compose gifts one_in_more fatigue exp\n"
        "1 5 0 1|2 3|4 6|7 10|20 5|5 ~ 9|9 ~ 0 8 ~ ~\n"
        "2 5 0 ~ ~ ~ ~ ~ ~ ~ 1|1|3 4|5 6 ~ ~\n"
        "3 1 " +
            drink +
            " ~ ~ ~ ~ ~ ~ ~ ~ ~ ~ 30 ~\n"
            "4 1 " +
            drink +
            " ~ ~ ~ ~ ~ ~ ~ ~ ~ ~ 10 ~\n"
            "5 1 " +
            drink +
            " ~ ~ ~ ~ ~ ~ ~ ~ ~ ~ ~ 200\n"
            "6 1 " +
            drink + " ~ ~ ~ ~ ~ ~ ~ ~ ~ ~ ~ 100\n");
  const ItemTable& items = *tables::item;
  EXPECT_THAT(items.attrs(1), ElementsAre(Pair(1, 3), Pair(2, 4)));
  EXPECT_THAT(items.attrsBattle(1), ElementsAre(Pair(1, 6), Pair(2, 7)));
  EXPECT_THAT(items.attrs(2), IsEmpty());
  EXPECT_EQ(items.fumoLevels(1), 2);
  EXPECT_THAT(items.fumoValuesByKey(1, 2), ElementsAre(Pair(1, 5), Pair(2, 5)));
  EXPECT_THAT(items.fumoValuesByLevel(1, 2), ElementsAre(Pair(1, 15), Pair(2, 25)));
  EXPECT_THAT(items.fumoValuesByLevel(1, 3), IsEmpty());
  EXPECT_THAT(items.canCompose(1), ElementsAre(2));
  EXPECT_THAT(items.canCompose(2), IsEmpty());
  EXPECT_THAT(items.getItemsByTypes(5), ElementsAre(1, 2));
  EXPECT_THAT(items.getPetUseItems(), ElementsAre(4, 3, 6, 5));
  EXPECT_THAT(items.gifts(1), IsEmpty());
  EXPECT_THAT(items.chooseGift(1), IsEmpty());
  EXPECT_THAT(items.chooseGift(2), ElementsAre(6));
}

TEST_F(GameTablesTest, ItemsWithoutAValueForEachAttributeAreRefused) {
  write("item", "id attr_ids attr_values attr_battle\n3 1|2 5 6|7\n");
  EXPECT_EQ(failure([] { tables::item->name(1); }), "item attr id does not match attr 3");
  write("item", "id\n1001\n1001\n");
  EXPECT_EQ(failure([] { tables::item->name(1); }), "item id is duplicated 1001");
}

TEST_F(GameTablesTest, OneLookUpFindsEveryFighter) {
  write("partner",
        "id name skill1 skill3 treasure_location first_table_id liliang_star3 killing_mp red1 "
        "class_name skin_item\n"
        "10001001 Wren 5|6 ~ 3 0 1.5 ~ 7|8 Fighter 0|5\n"
        "11001001 Wren+ ~ ~ 3 10001001 2 ~ ~ ~ ~\n"
        "12000000 Guest ~ ~ ~ ~ ~ ~ ~ ~ ~\n");
  write("pet", "id egg_item icon table_item_id\n10003001 500 egg.png 1|2@3\n10003002 ~ ~ ~\n");
  write("activity_partner", "id color_levels\n20 1|1|2\n");
  write("super_partner", "id star9 equipment\n900 12|15|9 4|5\n");
  write("monster", "id partner_id move level\n70 10001001 0 ~\n71 0 ~ 5\n");
  HeroTable& heroes = *tables::hero;
  EXPECT_THAT(heroes.getAllHeroes(), ElementsAre(10001001, 11001001, 900));
  EXPECT_THAT(heroes.getWholeHeroes(), ElementsAre(10001001, 900));
  EXPECT_EQ(heroes.name(12000000), "Guest");
  EXPECT_FALSE(heroes.hasHero(5));
  EXPECT_THAT(heroes.getTreasureHeros(3), ElementsAre(10001001));
  EXPECT_THAT(heroes.equipList(10001001, EquipQuality::RED1), ElementsAre(7, 8));
  EXPECT_THAT(heroes.equipList(900, EquipQuality::WHITE), ElementsAre(4, 5));
  EXPECT_THAT(heroes.skinItem(10001001), IsEmpty());
  EXPECT_EQ(heroes.getInitialAttr(10001001, AttributeType::KILLING_MP), 300);
  EXPECT_EQ(heroes.getHeroMainAttr(10001001, HeroType::STRENGTH, 3, 10), 15);
  EXPECT_EQ(heroes.getHeroMainAttr(10001001, 4, 3, 10), 0);
  EXPECT_EQ(heroes.getHeroAttrGrow(900, HeroType::WISE, 9), 15);
  EXPECT_EQ(heroes.getHeroAttrGrow(900, HeroType::WISE, 11), 0);
  EXPECT_EQ(heroes.getEggImgByEggId(500), "egg.png");
  EXPECT_EQ(heroes.getEggImgByEggId(0), "");
  EXPECT_THAT(heroes.getTableItemId(10003001, 2), ElementsAre(3));
  EXPECT_THAT(heroes.getTableItemId(10003001, 3), IsEmpty());
  EXPECT_EQ(heroes.colorLev(20, 3), 2);
  EXPECT_EQ(heroes.colorLev(20, 4), 0);
  EXPECT_EQ(heroes.monster2PartnerID(70), 10001001);
  EXPECT_EQ(heroes.monster2PartnerID(71), 71);
  EXPECT_FALSE(heroes.canMove(70));
  EXPECT_TRUE(heroes.canMove(71));
  EXPECT_EQ(heroes.level(70), 1);
  EXPECT_EQ(heroes.elementEquipsLevel(71).size(), 6);
  EXPECT_EQ(heroes.className(10001001), "Fighter");
  EXPECT_EQ(failure([&] { heroes.className(71); }), "invalid class name of table id 71");

  EXPECT_EQ(heroes.getSkill(10001001, 1), 5);
  EXPECT_EQ(heroes.getSkill(10001001, 3), 0);
  EXPECT_THAT(heroes.getSkillTable(10001001, 3), ElementsAre(0));
  EXPECT_THAT(heroes.getSkillTable(10001001, 7), IsEmpty());
  heroes.setSkill(10001001, 3, 44);
  EXPECT_EQ(heroes.getSkill(10001001, 3), 44);
}

TEST_F(GameTablesTest, AFighterMayStandInOneFileOnly) {
  for (const char* file : {"partner", "pet", "activity_partner", "super_partner", "monster"}) {
    write(file, "id\n");
  }
  write("pet", "id\n5\n");
  write("super_partner", "id\n5\n");
  EXPECT_EQ(failure([] { tables::hero->name(5); }), "5 duplicated");
}

TEST_F(GameTablesTest, GiftsThatBeginWithNothingAreEmpty) {
  write("gift", "id items item_nums soul\n1 0 0 5\n2 5|6 1|2 ~\n");
  EXPECT_THAT(tables::gift->items(1), IsEmpty());
  EXPECT_THAT(tables::gift->itemNum(2), ElementsAre(1, 2));
  EXPECT_EQ(tables::gift->spiritStone(1), 5);
  write("eco_type", "id code_name res gain_type\n3 coin a.png x|y\n4 coin b.png z\n");
  EXPECT_EQ(tables::ecoType->getEcoPathByID(3), "b.png");
  EXPECT_EQ(tables::ecoType->getEcoPathByID(9), "");
  EXPECT_EQ(tables::ecoType->getGainDes("coin"), "z");
}

TEST_F(GameTablesTest, FunctionsOpenByWhatTheyAskFor) {
  write("function", "id level icon\n1 1|25 3\n2 2|105 ~\n3 3|4 ~\n4 4|9 ~\n5 0 ~\n6 6|30 ~\n");
  const FunctionOpenTable& functions = *tables::functionOpen;
  struct Case {
    int id, level, stage, vip, energy;
  };
  for (const Case& c : {Case{1, 25, 0, 0, 0},
                        {2, 1, 105, 0, 0},
                        {3, 1, 0, 4, 0},
                        {4, 1, 0, 0, 0},
                        {5, 1, 0, 0, 500},
                        {6, 30, 0, 0, 0},
                        {99, 1, 0, 0, 0}}) {
    EXPECT_EQ(functions.level(c.id), c.level) << c.id;
    EXPECT_EQ(functions.stage(c.id), c.stage) << c.id;
    EXPECT_EQ(functions.vip(c.id), c.vip) << c.id;
    EXPECT_EQ(functions.energy(c.id), c.energy) << c.id;
    EXPECT_TRUE(functions.is_open(c.id, c.level, c.stage, c.vip, c.energy)) << c.id;
  }
  EXPECT_FALSE(functions.is_open(1, 24));
  EXPECT_FALSE(functions.is_open(2, 99));
  EXPECT_FALSE(functions.is_open(5, 99, 0, 0, 499));
  EXPECT_THAT(functions.getAllOpenIDByLevel(30), ElementsAre(1, 6));
  EXPECT_TRUE(functions.show_icon(1, 3));
  EXPECT_FALSE(functions.show_icon(2, 3));
  write("system_open", "function_id time\n1 10:00&12:00|18:30&20:00\n2 1:2:3\n");
  EXPECT_THAT(tables::systemOpen->time(1), ElementsAre(36000, 43200, 66600, 72000));
  EXPECT_THAT(tables::systemOpen->time(2), ElementsAre(3900));
}

TEST_F(GameTablesTest, PayingRaisesTheVipLevelUpToTheLastOneThatIsThere) {
  write("vip", "id charge_req\n0 0\n1 60\n2 300\n4 900\n");
  for (auto [paid, level] : {std::pair(0, 0), {59, 0}, {60, 1}, {299, 1}, {300, 2}, {5000, 2}}) {
    EXPECT_EQ(tables::vip->getVipLev(paid), level) << paid;
  }
}

TEST_F(GameTablesTest, ModelsTellHowLongTheyStrike) {
  write("model",
        "id duration1 duration2 duration3 duration_x small_card ui_scale\n"
        "1 0.5 ~ 0.8 0|1.2 cards/small_1/small.png 0.8\n");
  const ModelTable& models = *tables::model;
  EXPECT_EQ(models.duration(1, 2), 0.8);
  EXPECT_EQ(models.duration(1, 3), 1.2);
  EXPECT_EQ(models.duration(1, 4), 30);
  EXPECT_EQ(models.duration(7, 1), 30);
  EXPECT_EQ(models.sCard(1), "cards/s_1/s.png");
  EXPECT_EQ(models.creatsUiScale(1), 0.4);
  EXPECT_EQ(models.creatsUiScale(7), 0.5);
  write("asset", "id backend_name\n5 crystal\n");
  EXPECT_EQ(tables::asset->getIdByBackendName("crystal"), 5);
  EXPECT_FALSE(tables::asset->getIdByBackendName("stone"));
}

TEST_F(GameTablesTest, AHostessSaysEachOfHerLinesAsOftenAsTheOthers) {
  write("dialog_config",
        "window_name dialog_click click_sound dialog_click_time location scailing\n"
        "shop Hi|Buy! h|b 1|2.5 30|40 0.5\n"
        "mail ~ ~ ~ ~ ~\n");
  std::map<std::string, int> heard;
  for (int i = 0; i < 400; ++i) {
    const auto line = tables::dialogConfig->dialogClick("shop");
    ASSERT_TRUE(line);
    ++heard[line->text + line->sound + engine::numberText(line->seconds)];
  }
  EXPECT_THAT(heard,
              ElementsAre(Pair("Buy!b2.5", testing::Gt(130)), Pair("Hih1", testing::Gt(130))));
  EXPECT_FALSE(tables::dialogConfig->dialogClick("mail"));
  EXPECT_FALSE(tables::dialogConfig->dialogClick("none"));
  EXPECT_THAT(tables::dialogConfig->location("shop"), ElementsAre(30, 40));
  EXPECT_THAT(tables::dialogConfig->location("none"), ElementsAre(0, 0));
  EXPECT_EQ(tables::dialogConfig->scale("none"), 1);
}

}  // namespace
}  // namespace vyn
