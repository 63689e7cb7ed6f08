#include "game/start/update_scene.h"
#include "server/server.h"
#include "tests/game/start/start_test.h"

namespace vyn {
namespace {

// The start against the real server, over real connections that can fail.
class ServerAwayTest : public StartTest {
 protected:
  ServerAwayTest() {
    startServer();
    setHttp(nullptr);  // the machine's own network
    const std::string centre = real->address() + "/center/v1";
    centreAddresses() = {.first = centre, .retry = centre, .webAPI = centre};
  }
  void startServer() {
    real = std::make_unique<server::Server>(port, 0, server::Game::Settings{});
    port = std::stoi(real->address().substr(real->address().rfind(':') + 1));
  }
  bool reach(const std::function<bool()>& happened) {
    return playUntil(
        happened,
        [this] {
          if (real) real->step(0.001);
        },
        1.0 / 60);
  }

  std::unique_ptr<server::Server> real;
  int port = 0;
};

TEST_F(ServerAwayTest, TheRoadGoesOnWhenItIsBack) {
  real = nullptr;
  begin();
  ASSERT_TRUE(reach([] { return !alertText().empty(); }));
  startServer();
  press("yes");
  ASSERT_TRUE(reach([this] {
    const Ref<Label> region = node("region_name").as<Label>();
    return region && !region->text().empty();
  }));
  passTime(1);

  real = nullptr;
  touch(*node("login/start"));
  ASSERT_TRUE(reach([this] { return isShown("common_alert/right"); }));
  startServer();
  passTime(1);
  touch(*node("common_alert/right"));
  EXPECT_TRUE(reach([] { return director().runningSceneName() != "LoadingScene"; }));
}

}  // namespace
}  // namespace vyn
