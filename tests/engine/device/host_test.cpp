#include "engine/device/host.h"

#include <gtest/gtest.h>

#include <csignal>

#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/device/bridge.h"
#include "engine/device/notifications.h"
#include "tests/fakes/fake_host.h"
#include "tests/fakes/folder.h"
#include "tests/fakes/frames.h"

namespace engine {
namespace {

class HostTest : public testing::Test {
 protected:
  HostTest() { setHost(std::make_unique<RecordingHost>(freshTestFolder())); }
  ~HostTest() override { endRun(); }
  RecordingHost& device() { return dynamic_cast<RecordingHost&>(host()); }
};

TEST_F(HostTest, OpensWebAddressesOnly) {
  for (std::string address :
       {"file:///etc/passwd", "javascript:alert(1)", "-h", "", "https://a.example/b"}) {
    host().openURL(address);
  }
  EXPECT_EQ(device().opened, std::vector<std::string>{"https://a.example/b"});
}

TEST_F(HostTest, ExitsWhereItCannotRestart) {
  host().restartOrExit();
  EXPECT_EQ(device().wish(), DesktopHost::Wish::Restart);
  device().canRestart = false;
  host().restartOrExit();
  EXPECT_EQ(device().wish(), DesktopHost::Wish::Exit);
}

TEST_F(HostTest, TheHandlerGetsErrorsAndTheLastCrash) {
  EXPECT_EXIT(
      {
        reportCrashesTo(host().supportFolder());
        std::raise(SIGSEGV);
      },
      testing::KilledBySignal(SIGSEGV), "");
  std::vector<std::pair<int, Value>> heard;
  auto install = [&] {
    EngineNotificationCenter::get().setHandler(
        [&](int type, const Value& info) { heard.emplace_back(type, info); });
    director().advance(0);
  };
  install();
  ASSERT_EQ(heard.size(), 1u);
  EXPECT_EQ(heard[0].first, EngineNotificationType::CRASH);
  EXPECT_TRUE(heard[0].second["traceback"].text().starts_with("signal 11\n"));
  EXPECT_TRUE(std::filesystem::exists(heard[0].second["dump_file"].text()));
  install();
  EXPECT_EQ(heard.size(), 1u) << "the crash was reported twice";

  fenced("the shop", [] { throw Error("no row 7"); });
  ASSERT_EQ(heard.size(), 2u);
  EXPECT_EQ(heard[1].first, EngineNotificationType::ERROR_REPORT);
  EXPECT_EQ(heard[1].second["traceback"].text(), "no row 7\n  in the shop\n");
}

TEST_F(HostTest, AnAndroidCallPassesWhatTheSignatureSays) {
  std::string passed;
  AndroidBridge android(
      {{"buy", "(IZLjava/lang/String;I)V"}, {"channel", "()I"}},
      [&](const std::string& method, const std::string& signature, const auto& arguments) {
        passed = method + signature + toJson(arguments);
        return std::optional<Value>(7);
      });
  Value told;
  EXPECT_EQ(android.call("buy",
                         Value::list({"3", true, 12, [&](const Value& result) { told = result; }})),
            Value(7));
  EXPECT_EQ(passed, R"(buy(IZLjava/lang/String;I)V[3,true,"12",1])");
  std::thread([&] { android.callBack(1, R"({"sid": "s"})"); }).join();
  EXPECT_TRUE(told.isNothing());
  director().advance(0);
  EXPECT_EQ(told["sid"], Value("s"));
  for (const std::string text : {"u-7f.Q", "00417", "104628391847362819453", "[guest"}) {
    android.callBack(1, text);
    director().advance(0);
    EXPECT_TRUE(told.isText());
    EXPECT_EQ(told.text(), text);
  }

  EXPECT_THROW(android.call("buy", Value::list({1})), Error);
  EXPECT_THROW(android.call("sell", {}), Error);
  EXPECT_EQ(bridge().call("channel"), std::nullopt) << "a desktop has no bridge";
}

TEST_F(HostTest, BackgroundWorkComesBackToItsOwner) {
  auto owner = make<Object>(), gone = make<Object>();
  auto here = std::this_thread::get_id();
  int result = 0;
  inBackground(
      *gone, [] { return 1; }, [&](int) { result = -1; });
  gone = nullptr;
  inBackground(
      *owner, []() -> int { throw Error("no such file"); }, [&](int) { result = -2; });
  inBackground(
      *owner, [here] { return std::this_thread::get_id() == here ? -3 : 5; },
      [&](int came) { result = came; });
  int errors = errorCount();
  EXPECT_TRUE(playUntil([&] { return result != 0 && errorCount() > errors; }));
  EXPECT_EQ(result, 5);
}

}  // namespace
}  // namespace engine
