#include <set>

#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "engine/widgets/button.h"
#include "game/battle/rules/battle_table.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/heroes/detail/skills/skill_notes.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

constexpr int rope = 50192002, whiteKey = 50192004;

class SmallHouseTest : public VeteranTest {
 protected:
  const Value& details() { return player()["activities"]["1402"]["details"]; }
};

TEST_F(SmallHouseTest, ThePrizesOfTheLampEaterAreShownAfterAFewWords) {
  keep(rope, 1);
  keep(whiteKey, 0);
  walkTo("ferrow_damage_wnd");
  const int64_t damage = details()["boss_info"]["damage"].integer();
  ASSERT_GT(damage, 50'000);
  EXPECT_EQ(held(rope), 1) << "the first fight of the day is free";
  EXPECT_EQ(held(whiteKey), 1);
  EXPECT_FALSE(isOpen("alert_award"));
  play(
      "leave, until school_story_talk, school_story_talk/skip, see_awards, until "
      "ferrow_small_house");
  EXPECT_FALSE(model<FerrowFestival>().checkShowBossAward());

  play("fight, button_battle, wait 12, btn_pause, btn_exit, until ferrow_damage_wnd");
  EXPECT_EQ(held(rope), 0);
  EXPECT_GT(details()["boss_info"]["damage"].integer(), damage);
  play("leave, until ferrow_small_house, fight");
  EXPECT_EQ(text("toast/message"), tr("FERROW_NO_ROPE"));

  play("go_home, sleep 14d, wait 1");
  EXPECT_EQ(details()["boss_info"]["damage"].integer(), 0)
      << "the next round begins without damage";
  EXPECT_EQ(letters("The Lamp Eater has moved on"), 1);
}

TEST_F(SmallHouseTest, ANoteIsWonByAsManyHeroesAsItAllows) {
  keep(whiteKey, 0);
  walkTo("ferrow_note");
  play("notes[3]/choose, wait 1, notes[1]/choose");
  play("list_layer[1], list_layer[2], list_layer[3], list_layer[4]");
  EXPECT_EQ(text("toast/message"), tr("FERROW_MOST_HEROES", 3));
  play(
      "button_battle, fight_out lose, until battle_lose, wait 3, btn_return, until "
      "ferrow_small_house");
  EXPECT_EQ(details()["note_info"]["cur_select"].toInt(), 9) << "the note can be tried again";
  play("note, notes[1]/choose, button_battle, fight_out win, until battle_win, wait 3, btn_return");
  EXPECT_EQ(details()["note_info"]["cur_select"].toInt(), 0);
  EXPECT_TRUE(details()["note_info"]["written"].has("9"));
  EXPECT_EQ(held(whiteKey), 1);
  EXPECT_NE(errorCodeOf(mid::FERROW_COMPLETE_TASK, {{"is_win", 1}, {"formation", "1"}}), 0);

  play("until ferrow_small_house, note, turn, wait 1, turn, wait 1, turn, wait 1, turn, wait 1");
  EXPECT_FALSE(node("turn").as<Button>()->isEnabled());
  play("notes[1]/choose, wait 1, notes[1]/choose, button_battle, fight_out win, until battle_win");
  EXPECT_EQ(details()["note_info"]["left"].toInt(), 0);
}

TEST_F(SmallHouseTest, ChestsOpenWithTheirKeys) {
  keep(whiteKey, 11);
  walkTo("ferrow_small_house");
  play("chests, button_2, wait 3");
  EXPECT_EQ(held(whiteKey), 1);
  EXPECT_NE(errorCodeOf(mid::FERROW_SUMMOM, {{"summon_type", 2}, {"summon_index", 2}}), 0);
  EXPECT_NE(errorCodeOf(mid::FERROW_SUMMOM, {{"summon_type", 3}, {"summon_index", 1}}), 0)
      << "the other white chest stands there";
}

TEST_F(SmallHouseTest, NotesOfASkillAreBoughtOnce) {
  constexpr int oil = 50192001;
  keep(oil, 50);
  walkTo("exchange_shop.skill_notes");
  const int notes = tables::skillNotes->ids().front();
  ASSERT_EQ(held(notes), 0);
  play("goods[1]/buy, common_alert/right, see_awards");
  EXPECT_EQ(held(notes), 1);
  EXPECT_EQ(held(oil), 30);
  EXPECT_NE(errorCodeOf(mid::FERROW_EXCHANGE_SKILL_BOOK, {{"id", notes}}), 0);
}

TEST_F(SmallHouseTest, NotesTellWhatTheirEnemiesCanDo) {
  for (int note : tables::ferrowNote->ids()) {
    std::set<std::string> skills;
    for (int enemy : tables::battle->fight1(tables::ferrowNote->battleID(note))) {
      for (int skill : tables::hero->getSkill(enemy)) skills.insert(tables::skill->name(skill));
    }
    for (const FerrowNoteTable::Skill& told : tables::ferrowNote->getSkill(note)) {
      EXPECT_TRUE(skills.contains(told.title)) << "note " << note << ": " << told.title;
    }
  }
}

}  // namespace
}  // namespace vyn
