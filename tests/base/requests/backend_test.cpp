#include "base/requests/backend.h"

#include <gtest/gtest.h>

#include "base/events.h"
#include "base/requests/loading.h"
#include "base/requests/prompts.h"
#include "base/requests/reply_extras.h"
#include "engine/one.h"
#include "tests/base/fake_server.h"

namespace vyn {
namespace {

std::vector<std::string> steps;

const ReplyExtra redMarks{"redmarks_", [](const Value&) { steps.push_back("red marks"); }};
const ReplyExtra drops{"extra_drops_", [](const Value&) { steps.push_back("drops"); }};
const ReplyExtra missions{"", [](const Value&) { steps.push_back("missions"); }};

struct FakeLoading : Loading {
  void add(double) override { steps.push_back("loading"); }
  void remove() override { steps.push_back("loaded"); }
  void reset() override { steps.push_back("loading reset"); }
};

class BackendTest : public testing::Test {
 protected:
  void SetUp() override {
    setLoading(std::make_unique<FakeLoading>());
    for (int name : {event::ECONOMY, event::LOAD_ARENA, event::TOKEN}) {
      listen(name, *owner, [](const Event& event) {
        steps.push_back(event.name == event::ECONOMY ? "economy" : "event");
      });
    }
    steps.clear();
  }
  void TearDown() override { endRun(); }

  Backend::Callback callback = [](int code, const Value&, const Value&) {
    steps.push_back(code == error::OK ? "callback ok" : "callback error");
  };
  Ref<Node> owner = make<Node>();
  FakeServer server;
};

using Steps = std::vector<std::string>;

TEST_F(BackendTest, AReplyChangesTheCommonStateThenTheModelsThenTellsTheCaller) {
  server.on(mid::LOAD_ARENA, {{"redmarks_", 1}, {"extra_drops_", 1}, {"economy_", 1}});
  backend().request(mid::LOAD_ARENA, {}, callback);
  server.answer();
  EXPECT_EQ(steps, (Steps{"loading", "economy", "drops", "missions", "red marks", "event", "loaded",
                          "callback ok"}));
}

}  // namespace
}  // namespace vyn
