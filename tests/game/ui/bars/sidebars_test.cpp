#include "game/ui/bars/sidebars.h"

#include "engine/scene/input.h"
#include "tests/support/played_game.h"

namespace vyn {
namespace {

// A window that fills the screen, as features will have them.
class WideWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.title = "Arena", .rule = "NETWORK_DELAY", .ruleTitle = "TIP"});
    WndLeftSidebar& left = addLeftSidebar(*this);
    left.tabs().setTabs({"Heroes", "Pets", "Gear"}, [this](size_t tab) { page = tab; });
    left.tabs().highlight(0);
    left.addSwitch("Owned", [this](bool on) { isOwned = on; });
    left.addSwitch("New", [](bool) {});
  }
  size_t page = 0;
  bool isOwned = false;
};
WINDOW(WideWindow)

class SidebarsTest : public PlayedGame {
 protected:
  SidebarsTest() {
    const std::string folder = ownFolder();
    std::vector<std::string> folders = files().searchFolders();
    folders.insert(folders.begin(), folder);
    files().setSearchFolders(folders);
    writeFile(folder + "tables/test/extra/window.test.tsv",
              "win_name\tclass\tres\nwide\tWideWindow\twindows/wide\n");
    writeFile(folder + "windows/wide.layout", "node background size 1280,720\n");
    logIn();
  }
};

TEST_F(SidebarsTest, LeadBackToTheRulesAndToThePages) {
  Ref<WideWindow> window = open("wide").as<WideWindow>();
  tap("wide/Pets");
  EXPECT_EQ(window->page, 1u);
  tap("wide/Owned");
  EXPECT_TRUE(window->isOwned);
  tap("wide/rule");
  EXPECT_EQ(text("new_text_rule/title_text"), "Note");
  closeWindow("new_text_rule", {.immediately = true});
  tap("return_btn");
  EXPECT_FALSE(isOpen("wide"));
}

TEST_F(SidebarsTest, TellAboutEnergyWhileItIsHeld) {
  open("asset_wnd");
  const Ref<Node> energy = node("bar")->children()[0]->children()[2];
  const Point middle = energy->worldBounds().middle();
  input().touchBegan(1, middle);
  passTime(0.5);
  EXPECT_TRUE(isOpen("energy_tips"));
  input().touchMoved(1, middle + Point{0, -31});
  passTime(0.5);
  EXPECT_FALSE(isOpen("energy_tips"));
  input().touchEnded(1, middle);
}

}  // namespace
}  // namespace vyn
