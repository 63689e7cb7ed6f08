#include "game/ui/bars/sidebars.h"

#include "engine/scene/input.h"
#include "names/EconomicType.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

// A window that fills the screen, as features will have them.
class WideWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    if (!params["bars"]) return;
    addTopSidebar(
        *this, {.rule = "NETWORK_DELAY",
                .ruleTitle = "TIP",
                .money = {{.type = bottle, .add = [this] { ++wanted; }}, {EconomicType::CRYSTAL}}});
    WndLeftSidebar& left = addLeftSidebar(*this);
    left.createSidebarList({"Heroes", "Locked", "Pets"}, {true, false});
    left.registerButton([this](size_t tab) { page = tab; });
    SidebarTabButton& owned = left.addTabBtn("Owned");
    owned.setOnCall([this] { turns += "on "; });
    owned.setOffCall([this] { turns += "off "; });
  }
  static constexpr int bottle = 50001013;
  size_t page = 0;
  int wanted = 0;
  std::string turns;
};
WINDOW(WideWindow)

class SidebarsTest : public PlayedGame {
 protected:
  SidebarsTest() {
    const std::string folder = freshTestFolder();
    std::vector<std::string> folders = files().searchFolders();
    folders.insert(folders.begin(), folder);
    files().setSearchFolders(folders);
    writeFile(folder + "tables/test/extra/window.test.tsv",
              "win_name\tclass\tres\tkind\twnd_title\n"
              "wide\tWideWindow\twindows/wide\tpage\n"
              "team\tBaseWindow\twindows/common_widgets/common_frame_with_sidebar\tpage\tTeam\n");
    writeFile(folder + "windows/wide.layout", "page background \"Arena\"\n");
    logIn();
  }
};

TEST_F(SidebarsTest, LeadBackAndToRulesAndPages) {
  Ref<WideWindow> window = open("wide", {{"bars", true}}).as<WideWindow>();
  EXPECT_EQ(text("txt_title"), "Arena");
  tap("wide/Pets");
  EXPECT_EQ(window->page, 2u);
  EXPECT_FALSE(isShown("wide/Locked"));
  tap("wide/switch_1");
  tap("wide/switch_1");
  EXPECT_EQ(window->turns, "on off ");
  tap("wide/rule");
  EXPECT_EQ(text("new_text_rule/title_text"), "Note");
  closeWindow("new_text_rule", {.immediately = true});
  tap("return_btn");
  EXPECT_FALSE(isOpen("wide"));
}

TEST_F(SidebarsTest, AWindowsOwnMoneyHasAPlusOnlyWhereItSaysSo) {
  Ref<WideWindow> window = open("wide", {{"bars", true}}).as<WideWindow>();
  const Ref<CurrencyBar> bar = window->node<CurrencyBar>("eco_sidebar");
  EXPECT_EQ(bar->label("txt_eco_val_2")->text(), CurrencyBar::amount(EconomicType::CRYSTAL));
  EXPECT_FALSE(isShown("btn_add_2"));
  tap("btn_add_1");
  EXPECT_EQ(window->wanted, 1);
  EXPECT_FALSE(node("wide/coin")) << "the usual bar has come on top of it";
}

TEST_F(SidebarsTest, APageWithoutItsOwnBarsStillHasAWayBack) {
  open("wide");
  EXPECT_TRUE(isShown("wide/coin_btn"));
  tap("return_btn");
  EXPECT_FALSE(isOpen("wide"));

  const Ref<BaseWindow> team = open("team");
  EXPECT_TRUE(team->nodeByName("left_sidebar"));
  EXPECT_EQ(text("txt_title"), "Team");
}

TEST_F(SidebarsTest, ExplainEnergyWhileItIsHeldButNotOverTheTeam) {
  auto explains = [this](const char* place) {
    const Point middle = node(place)->worldBounds().middle();
    input().touchBegan(1, middle);
    passTime(0.5);
    const bool isExplained = isOpen("energy_tips");
    input().touchEnded(1, middle);
    passTime(0.5);
    EXPECT_FALSE(isOpen("energy_tips"));
    return isExplained;
  };
  open("asset_wnd");
  EXPECT_TRUE(explains("asset_wnd/energy"));
  open("team");
  EXPECT_FALSE(explains("team/energy"));
}

}  // namespace
}  // namespace vyn
