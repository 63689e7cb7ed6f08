#include "base/widgets/tab_bar.h"

#include "base/widgets/cell_list.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

using TabBarTest = VeteranTest;

TEST_F(TabBarTest, ATabWhosePageIsRefusedLeavesTheLastOne) {
  const struct {
    const char *walk, *bar;
    size_t tab;
  } pages[] = {{"task", "pages", 1},
               {"team", "pages", 1},
               {"hire_hero", "pages", 1},
               {"person_display", "pages", 1},
               {"new_rank_list", "rankings", 1},
               {"fifth_anni_party_gift", "sources", 2}};
  for (const auto& [walk, bar, tab] : pages) {
    SCOPED_TRACE(walk);
    resetAll();
    walkTo(walk);
    const Ref<TabBar> shown = node(std::string(walk) + "/" + bar).as<TabBar>();
    const std::string tap = format("%s/%s[%d]", walk, bar, tab + 1);
    wire().beforeAnswer = [this](int mid) { wire().refuseOnce(mid); };
    play(tap + ", wait 1");
    EXPECT_EQ(shown->chosen(), 0u);
    wire().beforeAnswer = nullptr;
    play(tap + ", wait 1");
    EXPECT_EQ(shown->chosen(), tab);
  }
}

TEST_F(TabBarTest, AFirstPageThatWasLostComesWithTheNetwork) {
  const struct {
    const char *walk, *bar, *rows;
    int mid;
  } pages[] = {
      {"new_rank_list", "rankings", "rank_list", mid::LOAD_RANK_LIST},
      {"fifth_anni_party_gift", "sources", "people", mid::FIFTH_ANNI_PARTY_GET_RANDOM_PLAYERS}};
  for (const auto& [walk, bar, rows, lost] : pages) {
    SCOPED_TRACE(walk);
    resetAll();
    wire().beforeAnswer = [this, lost = lost](int mid) {
      if (mid == lost) wire().cutOff(Wire::Outage::LosesRequests);
    };
    walkTo(walk);
    wire().beforeAnswer = nullptr;
    play("common_alert/left, wait 1");
    wire().reconnect();
    play("wait 10");
    const std::string window = std::string(walk) + "/";
    EXPECT_EQ(node(window + bar).as<TabBar>()->chosen(), 0u);
    EXPECT_TRUE(node(window + rows).as<CellList>()->cell(0));
  }
}

}  // namespace
}  // namespace vyn
