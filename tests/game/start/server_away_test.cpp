#include "game/start/update_scene.h"
#include "tests/fakes/real_server.h"
#include "tests/game/start/start_test.h"

namespace vyn {
namespace {

// The start against the real server, over real connections that can fail.
class ServerAwayTest : public StartTest {
 protected:
  ServerAwayTest() {
    real.start();
    setHttp(nullptr);  // the machine's own network
    const std::string centre = real.address() + "/center/v1";
    centreAddresses() = {.first = centre, .retry = centre, .webAPI = centre};
  }
  bool reach(const std::function<bool()>& happened) {
    return playUntil(
        happened, [this] { real.step(); }, 1.0 / 60);
  }

  RealServer real;
};

TEST_F(ServerAwayTest, TheRoadGoesOnWhenItIsBack) {
  real.stop();
  begin();
  ASSERT_TRUE(reach([] { return !alertText().empty(); }));
  real.start();
  press("yes");
  ASSERT_TRUE(reach([this] {
    const Ref<Label> region = node("region_name").as<Label>();
    return region && !region->text().empty();
  }));
  passTime(1);

  real.stop();
  touch(*node("login/start"));
  ASSERT_TRUE(reach([this] { return isShown("common_alert/right"); }));
  real.start();
  passTime(1);
  touch(*node("common_alert/right"));
  EXPECT_TRUE(reach([] { return director().runningSceneName() != "LoadingScene"; }));
}

}  // namespace
}  // namespace vyn
