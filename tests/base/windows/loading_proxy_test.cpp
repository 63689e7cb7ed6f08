#include "base/windows/loading_proxy.h"

#include "base/windows/toast.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class LoadingProxyTest : public GameTest {
 protected:
  LoadingProxy& proxy = LoadingProxy::get();
};

TEST_F(LoadingProxyTest, TheSignStaysUntilTheLastIsDone) {
  proxy.addLoading(1.5);
  proxy.addLoading(1.5);
  proxy.removeLoading();
  passTime(0.5);
  EXPECT_TRUE(isOpen("loading"));
  proxy.removeLoading();
  passTime(0.5);
  EXPECT_FALSE(isOpen("loading"));
  proxy.removeLoading();
  EXPECT_EQ(proxy.count(), 0);
}

TEST_F(LoadingProxyTest, BothSignsShareOneCount) {
  proxy.addLoading();
  proxy.addNewLoading();
  proxy.setNewLoadingPercent(40);
  EXPECT_EQ(text("new_loading/percent"), "40%");
  passTime(2);
  proxy.removeLoading();
  EXPECT_TRUE(isOpen("loading") && isOpen("new_loading"));
  proxy.reset();
  passTime(0.5);
  EXPECT_FALSE(isOpen("loading") || isOpen("new_loading"));
}

TEST_F(LoadingProxyTest, ASignThatHasJustAppearedStaysForAMoment) {
  proxy.addLoading(0.2);
  passTime(0.4);
  proxy.removeLoading();
  passTime(0.8);
  EXPECT_TRUE(isOpen("loading"));
  proxy.addLoading();
  passTime(0.5);
  EXPECT_TRUE(isOpen("loading"));  // the new one keeps it
  proxy.removeLoading();
  passTime(0.5);
  EXPECT_FALSE(isOpen("loading"));
}

TEST_F(LoadingProxyTest, AnotherToastTakesThePlaceOfTheFirst) {
  int gone = 0;
  toast("One", [&] { ++gone; });
  toast("Two", [&] { ++gone; });
  EXPECT_EQ(text("toast/message"), "Two");
  EXPECT_EQ(gone, 1);
  passTime(3);
  EXPECT_FALSE(isOpen("toast"));
  EXPECT_EQ(gone, 2);
}

}  // namespace
}  // namespace vyn
