#include "game/social/player_card/person_display.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/hero_frame.h"
#include "game/ui/icons/player_icon.h"
#include "names/mid.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using PlayerCardTest = VeteranTest;

TEST_F(PlayerCardTest, OneMoreCardOpensAndLeadsBackToTheFirst) {
  walkTo("person_display.comments");
  PersonDisplay& card = model<PersonDisplay>();
  play(R"(comments[1]/face, wait 1, "Guest book", comments[1]/face, wait 0.3)");
  EXPECT_TRUE(node("@PERSON_NOT_TOUCH_MORE"));
  EXPECT_NE(card.getPlayerID(), selfPlayer().playerID);
  play("person_display/close_btn, wait 1");
  EXPECT_EQ(card.getPlayerID(), selfPlayer().playerID);
  EXPECT_TRUE(isShown("space_page"));
  play("person_display/close_btn, wait 1");
  EXPECT_EQ(card.getTouchCount(), 0);
}

TEST_F(PlayerCardTest, TheBestCommentsPushOthersOntoTheNextPage) {
  walkTo("person_display.comments");
  PersonDisplay& card = model<PersonDisplay>();
  EXPECT_TRUE(card.getCommentInfos(1)[0].has("isBest"));
  play("next_btn, wait 1");
  EXPECT_EQ(card.getCommentInfos(2).size(), 13u + 1 - 10);
  play("comments[1]/erase, @OK, wait 1, type comment_box Hello, comment_btn, wait 1");
  EXPECT_EQ(card.getCommentInfos(1)[1]["content"].text(), "Hello");
  EXPECT_EQ(text("page_txt"), "1/2");
}

TEST_F(PlayerCardTest, ThePlayersCardKeepsWhatWasChosen) {
  walkTo("person_choice");
  const Ref<Hero> favourite = Hero::from(model<PersonDisplay>().getShowCase()[0]);
  EXPECT_EQ(avatarFrame(HeroRank::of(*favourite)),
            avatarFrame(HeroRank::of(*selfPlayer().getHeros()[0])));
  play(
      "options[1]/select, person_choice/ok, wait 1, words_btn, options[1]/select, "
      "person_choice/ok, wait 1");
  restart();
  walkTo("person_display.own");
  EXPECT_EQ(model<PersonDisplay>().getShowCase().size(), 4u);
  EXPECT_EQ(model<PersonDisplay>().getShowTypes().size(), 2u);
}

TEST_F(PlayerCardTest, ARobotsCardAsksNobody) {
  play("wait 0.1");
  openPersonDisplayWindow({{"player_id", 300'012}, {"player_name", "Tin"}, {"lev", 7}});
  play(R"(until person_display, "Fights")");
  EXPECT_EQ(text("person_display/name_txt"), "Tin");
  EXPECT_TRUE(asked(mid::GET_PLAYER_CARD_INFO).empty());
}

TEST_F(PlayerCardTest, LongWordsOnACardAreWrappedInLettersThatCanBeRead) {
  walkTo("person_display.comments");
  type("comment_box", std::string(60, 'W'));
  play("comment_btn, wait 1");
  const Ref<Label> words = node("comments[2]/content").as<Label>();
  EXPECT_EQ(words->text(), std::string(60, 'W'));
  EXPECT_EQ(words->lines(), 3);
  EXPECT_GE(words->drawnFontSize(), 20);
}

}  // namespace
}  // namespace vyn
