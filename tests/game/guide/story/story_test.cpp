#include "engine/files/files.h"
#include "game/battle/rules/battle_table.h"
#include "game/guide/story/story_tables.h"
#include "game/state/player/self_player.h"
#include "names/event.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

class StoryTest : public VeteranTest {
 protected:
  // Gathers what the window sends with this event.
  void open(const char* window, const Value& params, int heard = event::STORY_COMPLETE) {
    if (!hasStarted()) logIn();
    openWindow(window, params)->events().listen(heard, *listener_, [this](const Event& event) {
      sent.push_back(event.fields);
    });
    settle();
  }
  std::vector<Value> sent;

 private:
  Ref<Object> listener_ = make<Object>();
};

TEST_F(StoryTest, EveryStoryOfABattleHasItsLinesAndPictures) {
  logIn();
  const BattleTable& battles = *tables::battle;
  for (int battle : battles.ids()) {
    for (int id :
         {battles.storyBefore(battle), battles.storyVictory(battle), battles.storyLose(battle)}) {
      if (id == 0) continue;
      const StoryDataTable story(id);
      for (int line : story.ids()) {
        for (const std::string& picture : {story.iconL(line), story.iconR(line)}) {
          EXPECT_TRUE(picture.empty() || files().exists(picture)) << id << " " << picture;
        }
      }
    }
  }
}

TEST_F(StoryTest, AStoryThatIsMissingOrEmptyHoldsNobodyUp) {
  open("story", {{"story_id", 404}, {"story_state", 3}});
  open("battle_special_story", {{"story_id", 404}, {"story_state", 1}});
  open("dialog", {{"dialog_data", Value::list()}}, event::DIALOG_COMPLETE);
  ASSERT_EQ(sent.size(), 3u);
  EXPECT_EQ(sent[0]["state"].toInt(), 3);
  int calls = 0;
  const Value count = [&calls] { ++calls; };
  open("school_story_talk", {{"talk_id", "nothing"}, {"callback", count}});
  open("cg_show", {{"open_story_id", 404}, {"callback", count}});
  passTime(3);
  EXPECT_EQ(calls, 2);
  EXPECT_TRUE(isHome());
}

TEST_F(StoryTest, SkippingTheFirstTalkAtHomeStillAsksForAName) {
  player().set("player_name", "");
  open("story", {{"story_id", 10001}, {"story_state", 1}, {"battle_id", 10000}});
  play("story/skip, cancel");
  EXPECT_FALSE(isShown("edit_player_name/close"));
  EXPECT_TRUE(sent.empty());
  play("ok_btn, wait 1");
  EXPECT_FALSE(selfPlayer().playerName.empty());
  EXPECT_EQ(sent.size(), 1u);
  EXPECT_GE(player()["story_id"].toInt(), 10000);
}

TEST_F(StoryTest, ALineCallsThePlayerByTheNameJustTaken) {
  player().set("player_name", "");
  open("story", {{"story_id", 10001}, {"story_state", 1}});
  play("touch, touch, type name_txt Fernsong, ok_btn, wait 1");
  EXPECT_TRUE(text("story/text").starts_with("Well, Fernsong, you"));
}

TEST_F(StoryTest, AFirstWinOffersOneHeroWhoIsGivenOnce) {
  play("given stages_won 103003, home campaign, stage_4, start, list_layer[1], button_battle");
  play("fight_out win, until battle_special_story, touch, touch, touch");
  play("choice_3/btn_select, choice_1/btn_select, until hero_attribute, shut hero_attribute");
  play("choice_3/btn_select, refuse GET_STORY_DROP_PARTNER, choice_2/btn_select");
  EXPECT_TRUE(asked(mid::FIGHT_RESULT).empty());
  play("choice_2/btn_select, see_awards");
  EXPECT_EQ(text("battle_special_story/text"), "Hooray! I'm not even a bit tired!");
  EXPECT_EQ(asked(mid::GET_STORY_DROP_PARTNER).back()["story_drop_partner"].toInt(), 10001015);
  const Value again = asked(mid::GET_STORY_DROP_PARTNER).back();
  EXPECT_EQ(world().ask(mid::GET_STORY_DROP_PARTNER, again)["error_code"].toInt(), 20002);
  play("battle_special_story/touch, until battle_win");
}

TEST_F(StoryTest, AChosenGuestFightsAlongAndLeavesPieces) {
  play("given stages_won 103006, home campaign, stage_7, start, touch, touch, choice_2/btn_select");
  play("until battle_select_team, wait 5, button_battle, fight_out win");
  EXPECT_EQ(asked(mid::FIGHT_RESULT).back()["assist_partner"].toInt(), 10001008);
  play("see_awards, until battle_win");
}

TEST_F(StoryTest, ThePictureBookTypesItsPagesAndEndsAtTheName) {
  walkTo("start_story");
  tap("begin");
  waitUntil([] { return findPlace("story_text") && textAt("story_text") == tr("BEGIN_STORY_1"); },
            "the whole first text");
  passTime(0.2);
  EXPECT_FALSE(node("page_2"));
  passTime(0.2);
  EXPECT_TRUE(node("page_2") && !node("story_text"));
  play("until edit_name 45");
}

TEST_F(StoryTest, EachOpenedFunctionTakesATapAndIsKnownAfterwards) {
  int calls = 0;
  open("function_open",
       {{"open_ids", Value::list({25, 46, 31})}, {"callback", [&calls] { ++calls; }}});
  play("touch_layer, touch_layer");
  EXPECT_EQ(calls, 0);
  play("touch_layer, wait 1");
  EXPECT_EQ(calls, 1);
  for (int id : {25, 46}) EXPECT_EQ(std::ranges::count(selfPlayer().funcIDs, id), 1);
}

}  // namespace
}  // namespace vyn
