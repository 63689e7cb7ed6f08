#include "game/campus/courses/course.h"
#include "base/text/text.h"

#include "base/text/brace_runs.h"
#include "game/shops/gift_push/gift_push.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/AttributeType.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int primer = 50161001, workbook = 50161002, armsForm = 50161011, bookBox = 50098001;

class CourseTest : public VeteranTest {
 protected:
  static Hero& wren() { return *selfPlayer().getHeroByTableID(11001001); }
  static CourseRecord course(int id) { return lookUp(wren().getCoursesInfo(), id); }
  static int64_t owned(int item) { return itemCount(item); }
  static double attack() { return wren().getTotalAttr(AttributeType::AD); }
  static bool says(const std::string& key) { return isShown("toast/@" + key); }
};

TEST_F(CourseTest, AFinishedCourseStrengthensItsHeroForGood) {
  play("home heroes, hero_10001001, button_jineng");
  const double attackBefore = attack(), powerBefore = wren().getZhandouli();
  const int64_t forms = owned(armsForm), crystals = selfPlayer().crystal;
  play("course_modify_btn, course_1, learn_btn");
  EXPECT_EQ(owned(armsForm), forms - 1);

  play("sleep 8h, wait 3");
  EXPECT_EQ(text("study_txt"), "50%");
  play("continue_btn, sleep 7h, wait 2, speed_btn, @OK");
  EXPECT_EQ(selfPlayer().crystal, crystals - 20);
  EXPECT_EQ(attack(), attackBefore) << "a course counts only once a skill has it";

  play("books[2]/use_btn, books[2]/use_btn");
  play("slots[1]/attach, course_add_skill/courses[1], sure_btn");
  EXPECT_EQ(wren().getCoursesAttr(AttributeType::AD), 20 + 2 * 10);
  const double attackAfter = attack();
  EXPECT_GE(attackAfter, attackBefore + 40);
  EXPECT_EQ(wren().getZhandouli(), powerBefore + 40);
  EXPECT_EQ(Hero::from(wren().toParams())->getCoursesAttr(AttributeType::AD), 40)
      << "a copy of the hero has it, too";
  play("course/return_btn");
  EXPECT_EQ(text("course_text"), "Courses");

  restart();
  play("home course");
  EXPECT_EQ(attack(), attackAfter);
  EXPECT_EQ(course(1).exp, 100);
}

TEST_F(CourseTest, AStudyGoesOnWhileTheGameIsShut) {
  walkTo("course.studying");
  play("go_home, sleep 9h");
  restart();
  play("home course");
  EXPECT_EQ(course(3).progress, 100);
  EXPECT_TRUE(model<Course>().roomInfo.study_infos.empty());
}

TEST_F(CourseTest, ACourseFinishedWhileThePlayerThoughtIsNotGivenUp) {
  for (const char* button : {"abandon_btn", "info_btn, course_info/course_3/forget_btn"}) {
    resetAll();
    walkTo("course.studying");
    const int64_t crystals = selfPlayer().crystal;
    play(format("%s, sleep 9h, common_alert/right, wait 1, common_alert/left", button));
    EXPECT_EQ(course(3).progress, 100) << button;
    EXPECT_EQ(selfPlayer().crystal, crystals) << button;
  }
  play("wait 2");
  EXPECT_EQ(text("course_info/course_3/percent"), "100%");
}

TEST_F(CourseTest, SaysWhyAHeroCannotBegin) {
  player().set("vip", 0);
  walkTo("course.studying");
  play("course_7, learn_btn");
  EXPECT_TRUE(says("COURSE_TEXT_12"));
  play("change_hero_btn, course_hero_list/heros[2], course_7, learn_btn");
  EXPECT_TRUE(says("COURSE_TEXT_14"));
  EXPECT_TRUE(asked(mid::STUDY).empty());
}

TEST_F(CourseTest, APlaceThatAnotherHeroLeavesIsFreeAtOnce) {
  player().set("vip", 0);
  walkTo("course.studying");
  play("change_hero_btn, course_hero_list/heros[2], sleep 8h, wait 3, course_7, learn_btn");
  EXPECT_EQ(asked(mid::STUDY).size(), 1u);
}

TEST_F(CourseTest, HeldBooksGoInOneRequestAndComeBackWhenItFails) {
  walkTo("course");
  const int64_t before = owned(primer);
  play("course_2, hold books[1]/use_btn, wait 1");
  const int64_t fed = before - std::stoi(text("books[1]/num_text"));
  EXPECT_GT(fed, 3);
  EXPECT_EQ(text("course_desc"), "Magic +48.")
      << "the window shows the next colour before the server confirms it";
  play("course_1");
  ASSERT_EQ(asked(mid::INCR_COURESE_EXP).size(), 1u);
  EXPECT_EQ(course(2).exp, 90 + 10 * fed);
  EXPECT_EQ(model<GiftPush>().getSceneCondition(GiftCondition::COURSE_ITEMS_FED), fed);

  play("refuse INCR_COURESE_EXP, books[2]/use_btn, wait 1");
  EXPECT_EQ(text("books[2]/num_text"), num2ThousandsStr(owned(workbook)));
  EXPECT_EQ(text("progress_txt"), "250/800");
  play("books[4]/use_btn, wait 1");
  EXPECT_EQ(text("power"), "Power from courses: 60") << "the new colour counts";
}

TEST_F(CourseTest, BooksStopAtTheTopAndMostComeBackWithForgetting) {
  walkTo("course_info");
  const int64_t notes = owned(50161004), crystals = selfPlayer().crystal;
  play("course_info/course_1/upgrade_btn, hold material_scroll[4]/use_btn, wait 2");
  EXPECT_EQ(text("course_upgrade/progress_txt"), "4,800/4,800");
  play("course_upgrade/close");
  EXPECT_EQ(course(1).quality, 6);
  EXPECT_EQ(owned(50161004), notes - 8);
  play("course_info/course_1/forget_btn, @OK, wait 1");
  EXPECT_FALSE(wren().getCourseInfo(1));
  EXPECT_EQ(owned(50161004), notes - 2);
  EXPECT_EQ(selfPlayer().crystal, crystals - 50);
}

TEST_F(CourseTest, ACourseTakesTheSlotOfAnother) {
  walkTo("course_select_skill");
  play("choices[1]");
  EXPECT_EQ(course(2).add_skill, 1);
  EXPECT_EQ(course(1).add_skill, 0);
  play("course_info/course_2/add, choices[1]");
  EXPECT_EQ(asked(mid::ADD_SKILL).size(), 1u);
}

TEST_F(CourseTest, AHeroSentToTheRoomKeepsItsPlaceUntilItLeaves) {
  walkTo("course_studyroom.busy");
  play("places[1]/cancel_btn, common_alert/left, sleep 8h, wait 5");
  EXPECT_EQ(course(3).progress, 100);
  EXPECT_EQ(model<Course>().roomInfo.log_infos.back().param, 100);
  play("places[1]/leave_btn");
  EXPECT_TRUE(isShown("places[1]/add"));
}

TEST_F(CourseTest, PlacesThatAreBoughtShowAtOnce) {
  player().set("vip", 0);
  walkTo("course_studyroom");
  EXPECT_FALSE(node("places[2]/add"));
  play("crystal, prepare purchase 80001006, wait 3, @OK, vip_recharge/close");
  EXPECT_TRUE(isShown("places[2]/add"));
}

TEST_F(CourseTest, TheStudyRoomSaysWhenNothingIsLeftToStudy) {
  walkTo("course");
  play("studyroom_btn, places[1]/add, course_select_hero/heros[1]");
  play("places[1]/study_btn, choices[3], sleep 9h, wait 3");
  EXPECT_FALSE(says("COURSE_ENROL_FIRST"));
  play("places[1]/study_btn");
  EXPECT_TRUE(says("COURSE_ENROL_FIRST")) << "for the one who sits there";
  play("course_study_select/close, wait 5, places[1]/leave_btn");
  EXPECT_FALSE(says("COURSE_ENROL_FIRST"));
  play("places[1]/add");
  EXPECT_TRUE(says("COURSE_ENROL_FIRST")) << "for anybody";
}

TEST_F(CourseTest, AnEndedStudyIsAskedAboutOnce) {
  walkTo("course");
  const size_t before = asked(mid::GET_COURSE_INFO).size();
  const Value ended = courseParams(wren().getHeroID(), 3).set("start_time", 1);
  for (int round = 0; round < 3; ++round) {
    model<Course>().handleInfos({{"study_infos", Value::list({ended})}});
    play("wait 2");
  }
  EXPECT_EQ(asked(mid::GET_COURSE_INFO).size(), before + 1);
}

TEST_F(CourseTest, TheFirstBoxOfADayIsFree) {
  walkTo("course_bookstore");
  const int64_t boxes = owned(bookBox);
  EXPECT_TRUE(model<Course>().isCourseRedPointShow());
  play("shelves[1], shop_detail_window/ok, see_awards, shelves[7]/get_btn, see_awards");
  EXPECT_EQ(owned(bookBox), boxes + 1);
  EXPECT_FALSE(model<Course>().isCourseRedPointShow());
  play("shelves[7]/get_btn, see_awards");
  EXPECT_EQ(owned(bookBox), boxes);
  play("sleep 1d, wait 3");
  EXPECT_TRUE(model<Course>().isCourseRedPointShow());
  play("first_box/get_btn, see_awards");
  EXPECT_EQ(owned(bookBox), boxes);
  play("go_home, sleep 1d, wait 3");
  EXPECT_TRUE(model<Course>().isCourseRedPointShow());
  play("home course, bookstore_btn, first_box/get_btn, see_awards, return_btn, sleep 1d, wait 3");
  EXPECT_TRUE(isShown("bookstore_btn/red_point")) << "the window was open in the morning";
}

TEST_F(CourseTest, PricesAndColoursTurnAtTheirLimits) {
  for (auto [left, price] : {std::pair{1, 10}, {1800, 10}, {1801, 20}, {10'800, 60}}) {
    EXPECT_EQ(studySpeedUpPrice(left), price) << left;
  }
  for (auto [exp, color] : {std::pair{-1, 0}, {0, 1}, {99, 1}, {100, 2}, {8000, 6}, {9999, 6}}) {
    EXPECT_EQ(tables::objectBookColor->getColorByProficiency(exp), color) << exp;
  }
}

TEST(StudyLog, ALineEndsWhereItsTemplateGoesWrong) {
  const std::pair<const char*, std::vector<BraceRun>> cases[] = {
      {"plain", {{"plain"}}},
      {"a {x} b", {{"a "}, {"Wren", 1}, {" b"}}},
      {"a {x} b {y} c", {{"a "}, {"Wren", 1}}},
      {"a } b {", {}},
      {"{x} b {", {{""}, {"Wren", 1}}}};
  for (const auto& [text, runs] : cases) EXPECT_TRUE(braceRuns(text, {"Wren"}) == runs) << text;
}

}  // namespace
}  // namespace vyn
