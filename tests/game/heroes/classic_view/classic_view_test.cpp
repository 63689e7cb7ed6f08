#include <gmock/gmock.h>

#include "base/widgets/cell_list.h"
#include "base/windows/scenes.h"
#include "engine/device/sound.h"
#include "engine/scene/director.h"
#include "game/heroes/classic_view/hero_setting_window.h"
#include "game/state/player/self_player.h"
#include "names/AlertInfo.h"
#include "names/HeroViewMode.h"
#include "tests/fixtures/game_test.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using ClassicView = VeteranTest;

TEST_F(ClassicView, AwakeningTakesTheEssencesAndShowsTheNewForm) {
  walkTo("hero");
  play("hero_list_layer[4], Button_awake");
  EXPECT_EQ(text("hero_name"), "Lv.85 Mirelle");
  EXPECT_EQ(text("Label_essence_1_num"), "25/10");
  play("refuse AWAKE_HERO, Button_awaken, @OK, wait 3, @OK");
  EXPECT_FALSE(node("awakening_show"));
  EXPECT_TRUE(selfPlayer().getHeroByTableID(10001006));

  play("Button_awaken, @OK, wait 2, awakening_show");
  EXPECT_FALSE(node("awakening_show"));
  EXPECT_TRUE(isShown("purle_rarity_layer"));
  EXPECT_TRUE(selfPlayer().getHeroByTableID(11001006));
  EXPECT_EQ(selfPlayer().getEssences().at(50122101), 15);
  EXPECT_TRUE(sound().isMusicPlaying());
}

TEST_F(ClassicView, WithoutEssencesNothingIsAsked) {
  player().set("essences", {{"50122101", 3}});
  walkTo("hero");
  play("hero_list_layer[4], Button_awake, Button_awaken, @OK");
  EXPECT_EQ(text("Label_essence_1_num"), "3/10");
  EXPECT_TRUE(isOpen("common_alert"));
  EXPECT_TRUE(asked(mid::AWAKE_HERO).empty());
}

TEST_F(ClassicView, SkillsAreListedUpToWhatTheBookshelfAllows) {
  constexpr int wren = 11001001;
  prepare("hero_has", Value::list({wren, "book_shelf_lev", 5}));
  prepare("hero_has", Value::list({wren, "skills", "104|100|90|80|70|60"}));
  walkTo("hero");
  play("hero_list_layer[2], Button_skill");
  EXPECT_TRUE(node("ScrollView_skill_desc[104]"));
  EXPECT_FALSE(node("ScrollView_skill_desc[105]"));
}

TEST_F(ClassicView, TheGridSortsThePlayersListAndOffersMoreRoom) {
  player().set("max_hero_num", 15);
  walkTo("hero.grid");
  EXPECT_TRUE(std::ranges::is_sorted(selfPlayer().getHeros(), {}, &Hero::getHeroClass));
  selfPlayer().getHeroByTableID(10001013)->setFormationTime(1);
  play("CheckBox_recent_used, CheckBox_recent_used");
  EXPECT_EQ(text("hero_list_layer[1]/Label_name"), "Juno Quill");
  EXPECT_TRUE(isShown("hero_list_layer[15]/free"));
  EXPECT_TRUE(isShown("hero_list_layer[20]/plus"));
  play("hero_list_layer[1], btn_mode");
  EXPECT_EQ(text("hero_name"), "Lv.3 Juno Quill");
  play("return_btn, until hero_list");
}

TEST_F(ClassicView, SettingsAreSentOnlyWhenTheyChange) {
  walkTo("hero_setting");
  play("Button_update");
  EXPECT_FALSE(isOpen("hero_setting"));
  EXPECT_TRUE(asked(mid::SET_LOCK_HERO).empty());

  play("Button_setting, CheckBox_rep, CheckBox_rep, CheckBox_lock, Button_update, Button_setting");
  EXPECT_TRUE(isShown("rep_hero_layer"));
  EXPECT_FALSE(isShown("hero_list_layer[1]/lock"));
  EXPECT_TRUE(withWindow<HeroSettingWindow>("hero_setting", [](HeroSettingWindow& setting) {
    EXPECT_FALSE(setting.canDismissHero());
    EXPECT_EQ(setting.alertInfo(), AlertInfo::DISMISS_REP_HERO);
  }));
}

TEST_F(ClassicView, AHeroWithItsNewStarLeavesTheFrontOfTheCollection) {
  walkTo("hero_collect");
  // She comes after those who can be summoned.
  play("drag hero_list_layer -1500 0, wait 1");
  std::string cell;
  for (int place = 1; place < 30; ++place) {
    const std::string each = "hero_list_layer[" + std::to_string(place) + "]";
    if (node(each + "/name_text") && text(each + "/name_text") == "Juno Quill") cell = each;
  }
  play(cell + "/cell, until hero_main, button_jinhua, @OK, until levelup, wait 5");
  closeWindow("levelup");
  play("wait 1, hero_main/return_btn");
  EXPECT_EQ(text(cell + "/name_text"), "Ash the Undimmed");
}

TEST_F(ClassicView, AHeroNamedInTheChatShowsItsCard) {
  player().set("chat_is_quiet", true);
  walkTo("chat");
  play(R"(push HERO_SUMMON_MESSAGE {"params": {"player_id": 340001, "player_name": "Ada",
      "table_id": 10001006, "star": 4}}, tag_btn0, wait 1, chat/item)");
  EXPECT_EQ(text("hero_detail/name_label"), "Mirelle");
  EXPECT_EQ(node("hero_detail/star_panel")->children().size(), 4u);
}

using FriendsHeroes = GameTest;

TEST_F(FriendsHeroes, CanOnlyBeLookedAt) {
  const Value wren{{"partner_id", 7}, {"table_id", 10001001}, {"star", 3}, {"is_lock", 1}};
  server.on(mid::LOAD_HEROS, {{"heros", Value::list({wren})}});
  const Ref<Player> other = make<Player>();
  other->playerID = 42;
  other->onRegister();
  director().pushScene(makeScene(
      "HeroScene", {{"player", other}, {"viewConf", {{"viewMode", HeroViewMode::SINGLE_VIEW}}}}));
  passTime(2);
  EXPECT_EQ(text("hero_name"), "Lv.1 Wren Halloway");
  for (const char* own :
       {"btn_mode", "Button_collect", "Button_setting", "hero_list_layer[1]/lock"}) {
    EXPECT_FALSE(isShown(own)) << own;
  }
  EXPECT_FALSE(node("hero_list_layer").as<CellList>()->cell(1));
}

}  // namespace
}  // namespace vyn
