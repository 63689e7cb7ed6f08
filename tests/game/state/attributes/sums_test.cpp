#include <gmock/gmock.h>

#include <cmath>

#include "game/state/attributes/battle_context.h"
#include "game/state/attributes/breach_tables.h"
#include "game/state/attributes/conquer_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/skins/skin_mall_tables.h"
#include "game/state/hero/spirit_tables.h"
#include "game/state/hero/standards/arena_standard.h"
#include "names/AttributeType.h"
#include "names/AwakeTwiceStage.h"
#include "names/BattleType.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::Pair;

// A game so small that every sum can be done by hand.
class AttributeSums : public CustomTables {
 protected:
  using A = AttributeType;
  static_assert(A::AD == 5 && A::ADD_SKILL == 12 && A::HP == 30 && A::HUNQI_HP_BONUS == 33 &&
                    A::SHANBI == 40,
                "the rows below know them by these numbers");
  static constexpr int knight = 10001001, awakened = 11001001, ferrow = 10001144, giant = 9001;

  AttributeSums() {
    write("misc",
          "key value\npartner_table_init_id 10000000\nsuper_partner_init_id 1000\n"
          "library_favor_limit 500\nregion_hero_level 90\nregion_hero_color 3");
    write("attr", "id power_param\n1 1\n2 1\n3 1\n5 2\n30 0.1\n40 3");
    const std::string body =
        " 3 4 10 100 5 2 1 3 1|2 2|3 9|3 100 101 102 105 106 102 7 21|22 1 50 30 20 50 30 40\n";
    write("partner",
          "id first_table_id awaken awaken_table_id bloodline bloodline_item type liliang minjie "
          "hp ad liliang_star2 zhili_star2 minjie_star2 white green green1 skill0 skill1 skill2 "
          "skill5 skill6 buff_skill init_power dorm_item is_open_dialog practice_liliang_need "
          "practice_liliang_type practice_liliang_value practice_zhili_need practice_zhili_type "
          "practice_zhili_value\n"
          "10001001 0 1 11001001 0 0" +
              body + "11001001 10001001 0 0 1 8" + body);
    write("partner.ferrow",
          "id skill0 skill1 skill2 skill3 circle\n10001144 100 101|103 102 101 0|1|2|3");
    write("super_partner", "id type equipment star1 skill1 skill2\n9001 1 2|3 4|0|0 101 102");
    write("pet",
          "id liliang hp ad liliang_star2 white green skill0 skill1 practice_liliang_need "
          "practice_liliang_type practice_liliang_value practice_zhili_need practice_zhili_type "
          "practice_zhili_value\n10003001 4 100 3 2 9|2|0 3|0|0 100 101 1 30 20 1 30 40");
    write("activity_partner", "id");
    write("monster",
          "id level color equip skill1 skill5 element_equip\n80000001 30 2 1|1 101 105 1");
    write("partner_exp", "lv exp total_exp\n1 10 10");
    write("item",
          "id attr_ids attr_values attr_battle is_awaken_item fumo fumo_value1 fumo_value2 "
          "inscript_id\n1 1 3 3\n2 30 50 50 0 10|20 5 7\n3 5 8 8\n8 5 70 70\n9 5 40 40 1\n"
          "21 30 11 11\n22 12 1 1\n31 3|5 2|4 9|6 0 ~ ~ ~ 1\n32 40 1 2 0 ~ ~ ~ 1");
    write("skill",
          "id type skill_type buffs init_power step_power pet_star_type desc4_num_step\n"
          "101 1 0 ~ 10 2 1 0|10\n102 0 4 1|2|3\n103 1");
    write("buff", "id attr init step_attr\n1 1 1 0.5\n2 30 1500p 25p\n3 40 2 0");
    write("library_amour", "id amour attr\n1 100 0\n2 500 0.1\n3 501 0.2");
    write("library_feed_attr", "id attr_type\n1 30\n2 40");
    write("dorm_house", "id maintype comfort type attr\n1 1 100|300 2 5,0,0|10,0,0\n2 3 0 1 5,0,0");
    write("dorm_expand", "id comfort attr\n1 400 1,1,1|25,0,0\n2 600 1,1,1|50,0,0");
    write("event_centre_bookshelf", "id attribute upper_limit\n1 50|0|0 5");
    write("event_centre_cabinetskill", "id attr_ids attr_values\n1 30 6\n2 1 1");
    write("object_book",
          "id book_type attr number step_up power step_power\n"
          "1 0 30|30 10|4 2|1 20 5\n2 1 30 99 0 30 0");
    write("conquer_school_campaign", "id lev region\n1 1 1\n2 2 2\n3 3 2\n4 4 3");
    write("conquer_school", "region_id attr_type attr_num\n1 30 100\n2 30|30 200|999\n3 30 400");
    write("stone_evolution", "id attrs attrs_num limit_num\n1 30|5 3|1 10\n2 30 4 20");
    write("inscription", "id item_type item_pos fighting_capacity\n1 1 1 15");
    write("inscription_pos", "id");
    write("inscription_suit", "id item_id attr attr_num fighting_capacity\n1 31|32 30 13 100");
    write(
        "element_equip",
        "item_id id element equip_type attr battle_nums battle_strth active active_sp partner_id\n"
        "61 1 1 1 5 10 1|2\n62 2 1 2 30 100 10|20 0.5 2 0\n63 3 1 2 30 100 ~ 0.5 2 10001001\n"
        "64 4 2 2 1 5000p ~ 0.5 2 0\n20001453 5 1 3 5 7");
    write("spirit_equip", "item_id from model_id\n71 1001 1\n72 1002 1");
    write("spirit", "id main sub\n1 30|1 5|33");
    write("spirit_suit", "id attr_2 attr_2_value\n1001 33 300\n1002 5 9");
    write("super_equip_enhance", "id attr_incr_ratio\n1 0.25\n2 0.5");
  }

  // Two stars, level 10, white: strength 24, wisdom 10 and agility 40.
  static Ref<Hero> plain(const Value& more = {}, int tableID = knight) {
    Value record{{"partner_id", 1}, {"table_id", tableID}, {"star", 2}, {"lev", 10}};
    for (const auto& [name, value] : more.fields()) record.set(name, value);
    return Hero::from(record);
  }
  static Ref<Hero> with(const char* json, int tableID = knight) {
    return plain(*parseJson(json), tableID);
  }
};

TEST_F(AttributeSums, TheMainAttributesFeedSixOthers) {
  Ref<Hero> hero = plain();
  EXPECT_EQ(hero->getMaxHP(), 100 + 18 * 24);
  EXPECT_EQ(hero->getAD(), 16 + 40 + 5);  // agility is also its own
  EXPECT_EQ(hero->getAP(), 24);
  EXPECT_EQ(hero->getHujia(), 6);  // 6.16
  EXPECT_EQ(hero->getMokang(), 1);
  EXPECT_EQ(hero->getADBaoji(), 16);
  EXPECT_EQ(hero->getTotalAttr(A::ENERGY_RATE), 1);
  EXPECT_EQ(hero->getTotalAttrWithOutBook(A::ENERGY_RATE), 0);
  EXPECT_EQ(hero->getTotalAttr(A::KILLING_MP), 300);
  EXPECT_EQ(hero->getBasicForce(), 24 + 10 + 40 + 5 * 2 + 10);
  EXPECT_EQ(hero->getZhandouli(), 94 + 7 + 4);
}

TEST_F(AttributeSums, EachSourceAddsItsShareToHealthAndPower) {
  const struct {
    const char* record;
    double health, power;
  } cases[] = {
      {R"({"equips": [1, 1]})", 3 * 18 + 50, 3 + 5},
      {R"({"equips": [0, 1], "fumos": [0, 29]})", 50 + 5, 5.5},
      {R"({"equips": [0, 1], "fumos": [0, 29], "fumo_levels": [0, 2]})", 50 + 12, 6.2},
      {R"({"fumos": [0, 30]})", 0, 0},
      // The colour's term, what it wore before, and a skill that gives 2.5 strength and 2 dodging.
      {R"({"color": 2, "skills": [1, 3]})", (2 + 3 + 2.5) * 18 + 50, 6 + 8 + 12},
      {R"({"favor_degree": 101})", 2 * 18, 6},
      {R"({"favor_degree": 500, "is_married": 1})", 4 * 18, 12},
      {R"({"house_table_id": 1, "house_comfort": 299})", 18, 1},
      {R"({"house_table_id": 1, "house_equips": [21]})", 11, 1.1},
      {R"({"house_table_id": 2, "house_equips": [21]})", 18, 1},  // a lounge
      {R"({"house_table_id": 1, "house_comfort": 599, "house_expand_lev": 2})", 5 * 18, 5},
      {R"({"house_table_id": 1, "house_comfort": 300, "house_expand_lev": 2})", 2 * 18, 2},
      {R"({"book_shelf_lev": 1, "favor_degree": 101})", (2 + 10) * 18, 6 + 10},
      {R"({"skill_book_info": {"1": 3, "2": 2}})", 18 + 2 * 18, 1.8 + 2},
      {R"({"practice_attr": [50, 49, 0]})", 50 * 18 + 20, 99 + 2},
      {R"({"practice_attr": [50, 50, 0]})", 50 * 18 + 60, 100 + 6},
      {R"({"feed_attrs": [25, 2, 77]})", 25, 2.5 + 6},
      {R"({"feed_attrs": {"1": 25}})", 25, 2.5},
      {R"({"courses": [1, 2], "courses_skill": [1, 2], "courses_quality": [3, 1]})", 23, 35 + 30},
      {R"({"courses": [1], "courses_skill": [0], "courses_quality": [3]})", 0, 0},
      {R"({"conquer_lev": 2})", 100, 10},
      {R"({"conquer_lev": 3})", 300, 30},
      {R"({"conquer_lev": 1, "conquer_loop_id": 2})", 700, 70},
      {R"({"evo_attr_points": {"30": 4, "5": 1}})", 12, 1.2 + 2},
      {R"({"evo_stage": 2, "evo_attr_points": {"30": 1}})", 34, 3.4},
      {R"({"inscript_items": [31]})", 0, 15},
      {R"({"inscript_items": [32, 31]})", 13, 130},
      {R"({"element_equips": [0, 2], "element_levels": [0, 2]})", 120, 12},
      {R"({"element_equips": [1, 2, 3], "element_levels": [0, 2, 0]})", 180, 20 + 18},
      {R"({"element_equips": [1, 3, 2, 4]})", 300 + 9, 20 + 30 + 0.5},
      {R"({"spirit_equip": [5, 6], "spirit_item": [
            {"table_id": 71, "main": 1, "main_attr_value": 600},
            {"table_id": 71, "main": 1, "main_attr_value": 400, "sub": [2], "sub_attr_value": [200]}
          ]})",
       1050, 105},
  };
  auto unrounded = [](const Hero& hero) {
    return hero.getBasicForce() + hero.getEquipForce() + hero.getSkillForce() +
           hero.getBookSkillForce() + hero.getInscriptionForce() + hero.getConquerSchoolForce() +
           hero.getFeedForce() + hero.getCoursesForce() + hero.getStoneEvolutionForce();
  };
  for (const auto& [record, health, power] : cases) {
    Ref<Hero> hero = with(record);
    EXPECT_NEAR(hero->getTotalAttr(A::HP) - 532, health, 1e-9) << record;
    EXPECT_NEAR(unrounded(*hero) - 105, power, 1e-9) << record;
    EXPECT_EQ(hero->getZhandouli(), std::ceil(unrounded(*hero))) << record;
  }
}

TEST_F(AttributeSums, InscriptionsHaveOtherValuesInFightsThanOnScreen) {
  Ref<Hero> hero = with(R"({"inscript_items": [31, 32], "skill_book_info": {"1": 1}})");
  EXPECT_EQ(hero->getTotalAttr(A::AGILE), 42);
  EXPECT_EQ(hero->getTotalAttr(A::SHANBI), 2);
  EXPECT_EQ(hero->getTotalAttrWithOutBook(A::SHANBI), 1);
  EXPECT_EQ(hero->getTotalAttr(A::HP) - hero->getTotalAttrWithOutBook(A::HP), 6);
}

TEST_F(AttributeSums, ASkillWorksUpToTheCapAndExtraLevelsComeOnTop) {
  const char* record = R"({"skills": [70, 70], "book_shelf_lev": 1, "house_table_id": 1,
                           "house_equips": [0, 22]})";
  Ref<Hero> hero = with(record);
  EXPECT_EQ(hero->getSkillLevelByID(100), 11);
  EXPECT_EQ(hero->getSkillLevelByID(101), 16);
  EXPECT_EQ(hero->getSkillLevelByID(102), 0);  // locked
  EXPECT_EQ(hero->getSkillLevelByID(999), 1);
  hero->setStar(1);  // the second thing in its house needs two
  EXPECT_EQ(hero->getExtraSkillLevel(), 0);
}

TEST_F(AttributeSums, TheAwakeningItemIsTheSameInAllColoursAndStaysOn) {
  Ref<Hero> hero =
      with(R"({"color": 3, "equips": [1, 1], "fumos": [7, 8], "fumo_levels": [1, 1]})");
  EXPECT_TRUE(hero->isInAwakingPeriod());
  EXPECT_EQ(hero->getEquipByIndex(2)->toParams()["item_id"], 32);
  EXPECT_EQ(hero->getEquipAttr(A::AD), 48);
  EXPECT_EQ(hero->getWithoutAwakeFumoCount(), 8);
  hero->advanceColor();
  EXPECT_THAT(hero->getEquips(), ElementsAre(1, 0, 0, 0, 0, 0));
  EXPECT_THAT(hero->getFumos(), ElementsAre(7, 0, 0, 0, 0, 0));
  EXPECT_THAT(hero->getFumoLevels(), ElementsAre(1, 0, 0, 0, 0, 0));
  EXPECT_EQ(hero->getSkillLevel(3), 11);
  EXPECT_EQ(hero->getJinjieEquipAttr(A::AD), 16);  // without the awakening item

  hero = with(R"({"color": 3, "twice_awake_stage": 1})", awakened);
  EXPECT_EQ(hero->getEquipByIndex(1)->getTableID(), 9);
  EXPECT_EQ(hero->getEquipByIndexShow(1)->getTableID(), 8);
  hero->setAwakeTwiceStage(AwakeTwiceStage::COMPLETE);
  EXPECT_EQ(hero->getEquipByIndex(1)->getTableID(), 8);
  EXPECT_TRUE(hero->getEquipByIndex(1)->isCollected());
  EXPECT_EQ(hero->getSkillForce(), 7 + 4 + 4 + 4.5 * 31 + 4.5 * 41);
  hero->advanceColor();
  EXPECT_EQ(hero->getJinjieEquipAttr(A::AD), 86);
}

TEST_F(AttributeSums, ASuperHeroEnhancesInsteadOfRisingInColour) {
  Ref<Hero> hero = with(R"({"star": 1, "color": 9, "equips": [13, 1], "fumo_levels": [2],
                            "element_equips": [0, 4]})",
                        giant);
  EXPECT_EQ(hero->getEquipAttr(A::HP), 50 * (2 + 10 * 0.25 + 2 * 0.5));
  EXPECT_EQ(hero->getEquipAttr(A::AD), 8);
  EXPECT_EQ(hero->getEquipFumoAttr(A::HP), 0);
  EXPECT_EQ(hero->getMainAttr(A::STRENGTH), 40);  // without the element's
  EXPECT_EQ(hero->getEquipList(5).size(), 2u);
  EXPECT_FALSE(hero->isSuper());  // its record doesn't say so
  EXPECT_FALSE(hero->toParams().has("collect_star_stage"));
}

TEST_F(AttributeSums, AReplayUsesTheValuesOfItsReport) {
  battleContext().reportData =
      *parseJson(R"({"hero_collect_attr": {"7": {"30": 40}}, "ferrow_book_skill_num": {"7": 3}})");
  battleContext().battleType = BattleType::ReplayReport;
  Ref<Hero> hero = with(R"({"player_id": 7, "element_equips": [5], "color": 4,
                            "skills": [2, 2, 1], "skill_ids": [103]})",
                        ferrow);
  EXPECT_EQ(hero->getWhiteAlbumAttr(A::HP), 40);
  EXPECT_EQ(hero->getWhiteAlbumForce(), 4);
  EXPECT_EQ(hero->getElementAttr(A::AD), 21);
  EXPECT_EQ(hero->getElementAttrJustForShow(A::AD), 7);
  EXPECT_THAT(hero->getCircle(), ElementsAre(100, 103, 100, 101));
}

TEST_F(AttributeSums, AFightKeepsTheTotalsFromItsStart) {
  Ref<Hero> monster = Hero::fromTable(80000001);
  EXPECT_THAT(monster->getSkillLevel(), ElementsAre(30, 30, 0, 0, 30, 0));
  EXPECT_EQ(monster->getBattleAttr(A::AD), 2 + 10);
  monster->setColor(3);
  EXPECT_EQ(monster->getBattleAttr(A::AD), 12);
  monster->setupBattleAttrInfo();
  EXPECT_EQ(monster->getBattleAttr(A::AD), 8 + 10);
}

TEST_F(AttributeSums, APetHasRulesOfItsOwn) {
  Ref<Pet> pet = Pet::from(*parseJson(R"({"table_id": 10003001, "star": 2, "lev": 3, "color": 2,
      "exp": 0, "skills": [60], "equips": [1], "practice_attr": [1, 1, 0]})"));
  EXPECT_EQ(pet->getMainAttr(A::STRENGTH), 6 + 2 + 4 + 1);
  EXPECT_EQ(pet->getTotalAttr(A::HP), 100 + 24 * 13 + 50 + 40);  // the later of two awards
  EXPECT_EQ(pet->getTotalAttr(A::AD), 25 + 40 + 8);              // with the awakening item
  EXPECT_EQ(pet->getSkillLevelByID(101), 3 + 10);
  EXPECT_EQ(pet->getZhandouli(), (12 + 2 + 2 + 6 + 10) + (2 + 96 + 9) + (10 + 2 * 60));
}

TEST_F(AttributeSums, TheArenasPutEverybodyOnAnEqualFooting) {
  const char* spoiled = R"({"practice_attr": [50, 0, 0], "skill_book_info": {"1": 3},
      "conquer_lev": 3, "book_shelf_lev": 1, "inscript_items": [31], "equips": [1, 1]})";
  Ref<Hero> one = plain(), other = with(spoiled);
  formatRegionArenaHeros({one, other});
  EXPECT_EQ(one->getZhandouli(), other->getZhandouli());
  EXPECT_THAT(other->getSkillLevel(), ElementsAre(100, 100, 0, 0, 0, 0));
  EXPECT_THAT(other->getEquips(), ElementsAre(0, 1, 1, 1, 1, 1));

  formatRegionArenaHerosAwake({other});
  EXPECT_TRUE(other->isAwakeTwice());
  EXPECT_THAT(other->getSkillLevel(), ElementsAre(100, 100, 0, 0, 70, 80));
  EXPECT_EQ(other->getEquipAttr(A::AD), 78);

  formatAcademyArenaHero(*one);
  EXPECT_EQ(std::tuple(one->getTableID(), one->getLevel(), one->getColor(), one->getStar()),
            std::tuple(awakened, 100, 16, 3));
}

TEST_F(AttributeSums, TablesThatAddUp) {
  const auto [reached, full] = tables::stoneEvolution->getCumAttr(2, 5, 1);
  EXPECT_EQ(std::pair(reached, full), std::pair(50., 110.));
  EXPECT_EQ(tables::stoneEvolution->getCumAttrByType(2, 5, A::AD).reached, 0);

  write("spirit_strth", "star lv exp\n1 1 10\n1 2 20\n2 1 99\n1 3 30");
  for (auto [exp, level, rest] : {std::tuple(9, 0, 9), {30, 2, 0}, {35, 2, 5}, {999, 3, 0}}) {
    const auto found = tables::spiritStrth->currentLevAndExp(1, exp);
    EXPECT_EQ(std::pair(found.level, found.exp), std::pair(level, int64_t{rest})) << exp;
  }

  write("avartar_mall", "id saletype price discount\n1 5 10|20 ~\n2 2 30 25");
  const auto offers = tables::avartarMall->getAllSkins();
  EXPECT_THAT(offers[0].price, ElementsAre(Pair(3, 20), Pair(9, 10)));
  EXPECT_TRUE(offers[0].discount.empty());
  EXPECT_THAT(offers[1].discount, ElementsAre(Pair(2, 25)));
}

}  // namespace
}  // namespace vyn
