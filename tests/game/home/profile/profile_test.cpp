#include "base/names/constants.h"
#include "game/home/profile/avatars.h"
#include "game/home/profile/player_names.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using ProfileTest = VeteranTest;
constexpr int lanternNight = 110006002;

TEST_F(ProfileTest, TheTwoWindowsMeasureANameDifferently) {
  logIn();
  const Registered<BadWords> rude{
      {[](const std::string& text) { return text.find("rat") != text.npos; }}};
  struct Case {
    const char* name;
    std::string first, later;
  };
  const Case cases[] = {{"Al", "", ""},
                        {"", tr("PLAYER_NAME_TOO_SHORT"), tr("NAME_LEN_LEAST", 2)},
                        {"é", "", tr("NAME_LEN_LEAST", 2)},
                        {"ééééééé", tr("PLAYER_NAME_TOO_LONG"), ""},
                        {"Twelve123456", "", ""},
                        {"Thirteen12345", tr("PLAYER_NAME_TOO_LONG"), tr("NAME_LEN_MAX", 12)},
                        {"A b", tr("INVALID_PLAYER_NAME"), ""},
                        {"A rat", tr("INPUT_WITH_BAD_WORDS"), tr("INPUT_WITH_BAD_WORDS")}};
  for (const Case& one : cases) {
    EXPECT_EQ(checkName(one.name), one.first) << one.name;
    EXPECT_EQ(checkNewName(one.name), one.later) << one.name;
  }
}

TEST_F(ProfileTest, TheFirstNameIsFreeAndARefusalSaysWhy) {
  player().set("player_name", "");
  walkTo("edit_name");
  const int64_t crystals = selfPlayer().crystal;
  play("type edit_box Wren, Button_ok");
  EXPECT_TRUE(text("common_alert/text").ends_with("This name is already taken."));
  play("common_alert/@OK, go_home");
  EXPECT_EQ(selfPlayer().playerName, "Moonwick");
  EXPECT_EQ(selfPlayer().crystal, crystals);
  EXPECT_GE(player()["story_id"].toInt(), 1);
}

// Its reply gets lost, and the player doesn't try again.
TEST_F(ProfileTest, ANameWhoseReplyWasLostIsntPaidTwice) {
  player().set("player_name", "");
  logIn();
  const int64_t crystals = selfPlayer().crystal;
  openWindow("edit_player_name", {{"notClose", true}});
  play("type name_txt Fernsong, lose_reply EDIT_PLAYER_NAME, ok_btn, common_alert/left, wait 2");
  EXPECT_EQ(selfPlayer().playerName, "Fernsong");
  EXPECT_FALSE(isOpen("edit_player_name"));
  EXPECT_EQ(selfPlayer().crystal, crystals);

  openWindow("edit_player_name");
  play(
      "type name_txt Moonwick, lose_reply EDIT_PLAYER_NAME, ok_btn, @OK, common_alert/left, wait "
      "2");
  EXPECT_EQ(selfPlayer().playerName, "Moonwick");
  EXPECT_FALSE(isOpen("edit_player_name"));
  EXPECT_EQ(selfPlayer().crystal, crystals - 100);
}

TEST_F(ProfileTest, AnotherNameCostsCrystalsAndEachProposalComesOnce) {
  walkTo("edit_player_name");
  const int64_t crystals = selfPlayer().crystal;
  for (int i = 0; i < 11; ++i) tap("change_btn");
  EXPECT_EQ(asked(mid::GENERATE_PLAYER_NAME).size(), 2u);
  play("type name_txt Fernsong, ok_btn, @OK");
  EXPECT_EQ(text("main_scene_top/name"), "Fernsong");
  EXPECT_EQ(selfPlayer().crystal, crystals - 100);
}

TEST_F(ProfileTest, ANameThatNoFontCanShowIsRefusedBeforeThePrice) {
  walkTo("edit_player_name");
  play("type name_txt Wr\u0378n, ok_btn");  // no script has that letter
  EXPECT_FALSE(isOpen("common_alert"));
  play("type name_txt \u200b\u3000\u200b, ok_btn");  // others would see no name
  EXPECT_FALSE(isOpen("common_alert"));
  play("type name_txt Wrén, ok_btn");
  EXPECT_TRUE(isOpen("common_alert"));
}

TEST_F(ProfileTest, ABoughtFaceIsWornForItsDaysAndCanBeBoughtAgain) {
  walkTo("avatar_detail_window");
  play("buy_button, list/110006002/container");
  EXPECT_EQ(selfPlayer().avatarId, lanternNight);
  EXPECT_FALSE(isOpen("change_avatar"));

  sleep(6 * OneDaySec + 3600);
  restart();
  walkTo("change_avatar.special");
  EXPECT_EQ(text("list/110006002/time"), "23h left");
  sleep(OneDaySec);
  walkTo("avatar_detail_window");
  EXPECT_EQ(player()["avatar_id"].toInt(), 10001001);
  play("buy_button, list/110006002/container");
  EXPECT_EQ(selfPlayer().avatarId, lanternNight);
}

TEST_F(ProfileTest, FacesAndFramesComeWithHeroesAndVipLevels) {
  player().set("vip", 0);
  logIn();
  AvatarOwner owner{{Hero::fromTable(10001004, {{"color", 6}}),
                     Hero::fromTable(10001005, {{"color", 7}}), Hero::fromTable(11001002),
                     Hero::fromTable(10001005, {{"color", 9}})}};
  const auto faces = avatarsOf(owner);
  EXPECT_EQ(faces[HeroAvatars].owned, (std::vector{110002003, 110002001}));
  EXPECT_EQ(faces[AwakenAvatars].owned, std::vector{110003002});
  EXPECT_TRUE(faces[SpecialAvatars].owned.empty());
  EXPECT_EQ(framesOf(owner).owned.size(), 2u);
  owner.vip = 3;
  EXPECT_EQ(framesOf(owner).owned.back(), 120001003);

  for (const auto& [request, field, id] :
       {std::tuple{mid::SET_AVATAR_ID, "avatar_id", lanternNight},
        {mid::EDIT_AVATAR_RRAME, "avatar_frame_id", 120001004},
        {mid::BUY_AVATAR, "id", 120001004}}) {
    const Value token = world().newToken();
    EXPECT_EQ(world().ask(request, {{field, id}, {"token", token}})["error_code"].toInt(), 20002);
  }
}

TEST_F(ProfileTest, AVipLevelBoughtAboveTheFramesUnlocksItsFrame) {
  player().set("vip", 0).set("charge", 0).set("crystal", 0);
  walkTo("change_avatar_frame");
  play("list[7]/container, buy_button, @OK, prepare purchase 80001006, wait 3, @OK");
  play("vip_recharge/close, avatar_detail_window/close, drag list 0 -300, wait 1");
  play("list/120001003/container");
  EXPECT_EQ(selfPlayer().avatarFrame, 120001003);
}

TEST_F(ProfileTest, WhatEitherWindowTakesIsAFirstName) {
  player().set("player_name", "");
  logIn();
  auto isTaken = [&](const char* name) {
    const Value token = world().newToken();
    const Value reply =
        world().ask(mid::EDIT_PLAYER_NAME, {{"player_name", name}, {"token", token}});
    return !reply.has("error_code");
  };
  EXPECT_FALSE(isTaken("a"));
  EXPECT_TRUE(isTaken("月"));
  EXPECT_FALSE(isTaken("é"));  // another time it is too short
  EXPECT_FALSE(isTaken("the Herald")) << "the game's own letters use this name";
}

TEST_F(ProfileTest, APleaToRateComesOnceAfterSomeLevels) {
  play("given level 14");
  walkTo("main_scene_top");
  play("prepare next_level, wait 1");
  EXPECT_TRUE(isOpen("levelup"));
  EXPECT_FALSE(isOpen("comment"));
  play("go_home, wait 3");
  EXPECT_TRUE(isOpen("comment"));
  play("comment/close, wait 3");
  EXPECT_FALSE(isOpen("comment"));
}

TEST_F(ProfileTest, RatingIsRewardedOnce) {
  walkTo("comment");
  const int64_t crystals = selfPlayer().crystal;
  play("refuse GET_COMMENT_AWARD, ok, ok, ok");
  EXPECT_EQ(asked(mid::GET_COMMENT_AWARD).size(), 2u);
  EXPECT_EQ(selfPlayer().crystal, crystals + 50);
}

}  // namespace
}  // namespace vyn
