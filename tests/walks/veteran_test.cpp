#include "tests/fixtures/veteran_test.h"

#include <gmock/gmock.h>

#include "base/storage/settings.h"
#include "game/home/home_button.h"
#include "game/state/player/self_player.h"
#include "tests/fixtures/forked_process.h"
#include "walks/text_fit.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(VeteranTest, WhatWasDoneOutlastsARestartAndANewDayBeginsDuringSleep) {
  player().set("mana", 0);
  walkTo("golden_hand.used");
  const int64_t gold = selfPlayer().mana;
  EXPECT_GT(gold, 0);
  EXPECT_EQ(asked(mid::USE_GOLDEN_HAND).size(), 1u);
  play("go_home, settings, music");

  restart();
  EXPECT_EQ(selfPlayer().mana, gold);
  EXPECT_EQ(selfPlayer().buyManaTimes, 1);
  EXPECT_EQ(*db::record<Settings>().backgroundMusicOn, 0);
  play("sleep 1d");
  EXPECT_EQ(selfPlayer().buyManaTimes, 0);
}

TEST_F(VeteranTest, FaultsOfAWalkAreNoticed) {
  walkTo("settings");
  tr("NO_SUCH_TEXT");
  Ask(selfPlayer(), 999'999);
  settle();
  EXPECT_THAT(takeProblems(), ElementsAre(HasSubstr("can't answer"), HasSubstr("NO_SUCH_TEXT")));

  selfPlayer().getBackpack().removeItem(50001013, 1);
  EXPECT_THAT(differences(), ElementsAre(HasSubstr("item 50001013")));
  selfPlayer().getBackpack().addItemsByID(50001013, 1);

  node("settings/version").as<Label>()->setText(std::string(90, 'w'));
  EXPECT_THAT(findTextFaults(*WindowManager::get().getWindow("settings")).misfits,
              ElementsAre(HasSubstr("version")));

  play("go_home, open asset_wnd");
  EXPECT_THROW(play("no_such_button"), Error);
  closeWindow("asset_wnd");
  openWindow("loading");
  EXPECT_THROW(goHome(), Error);
}

TEST(ProcessCopyTest, ACrashIsReportedFromAForkOfAFork) {
  const std::string told = runInFork([] {
    runInFork([] { return runInFork([]() -> std::string { std::abort(); }) + "seen"; });
    return takeCrash();
  });
  EXPECT_THAT(told, HasSubstr("the game crashed"));
  EXPECT_EQ(takeCrash(), "");
}

TEST_F(VeteranTest, HomeHasRoomForEveryButton) {
  static std::string opened;
  const Registered<Feature> anywhere{
      {.name = "anywhere", .open = [](const Value& id, const Value&) { opened = id.text(); }}};
  std::list<Registered<HomeButton>> buttons;
  std::vector<std::string> ids;
  for (HomeBar bar : {HomeBar::Picture, HomeBar::Bottom, HomeBar::Left, HomeBar::Right}) {
    for (int i = 0; i < (bar == HomeBar::Picture ? 3 : 11); ++i) {
      ids.push_back("button" + std::to_string(ids.size()));
      buttons.emplace_back(HomeButton{.id = ids.back(),
                                      .bar = bar,
                                      .place = "trials",
                                      .order = 1000,
                                      .picture = "images/icon/function/mail.png",
                                      .feature = "anywhere",
                                      .params = ids.back()});
    }
  }
  logIn();
  for (const std::string& id : ids) {
    tapHome(id);
    EXPECT_EQ(opened, id);
  }
}

}  // namespace
}  // namespace vyn
