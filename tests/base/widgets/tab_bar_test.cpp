#include "base/widgets/tab_bar.h"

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
    beginAnew();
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

}  // namespace
}  // namespace vyn
