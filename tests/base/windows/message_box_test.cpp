#include "base/windows/message_box.h"

#include "base/requests/prompts.h"
#include "engine/scene/input.h"
#include "names/ColorMode.h"
#include "names/CommonAlertType.h"
#include "names/ui_align.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

class MessageBoxTest : public GameTest {
 protected:
  static constexpr const char* alert = "common_alert";
};

TEST_F(MessageBoxTest, ANoticeHasOneButtonThatClosesIt) {
  notice("Hello");
  passTime(0.5);
  EXPECT_EQ(text("common_alert/title"), "Note");
  EXPECT_EQ(text("common_alert/text"), "        Hello");
  EXPECT_EQ(text("common_alert/middle"), "OK");
  EXPECT_FALSE(isShown("common_alert/left") || isShown("common_alert/right"));
  tap("common_alert/middle");
  EXPECT_FALSE(isOpen(alert));
}

TEST_F(MessageBoxTest, ItsWordsAndButtonsComeOnceThePanelHasComeIn) {
  confirm("Sure?", [] {});
  EXPECT_FALSE(isShown("common_alert/text") || isShown("common_alert/right"));
  passTime(0.5);
  EXPECT_TRUE(isShown("common_alert/text") && isShown("common_alert/right"));
  EXPECT_FALSE(isShown("common_alert/middle"));
}

TEST_F(MessageBoxTest, SaysWhatIsKnownOfAFailure) {
  const std::tuple<Value, std::string, std::string> cases[] = {
      {{{"error_code", 20018}}, "Refused", "        Please sign in again."},
      {{{"error_code", 99}}, "Refused", "        Refused"},
      {{}, "", "        The connection is slow.\n        Please try again."},
  };
  for (const auto& [reply, otherwise, shown] : cases) {
    errorAlert(reply, otherwise);
    passTime(0.5);
    EXPECT_EQ(text("common_alert/text"), shown);
    tap("common_alert/middle");
  }
}

TEST_F(MessageBoxTest, AConfirmedActionMayAskTheNextQuestion) {
  confirm("First?", [] { notice("Second"); });
  passTime(0.5);
  tap("common_alert/right");
  EXPECT_EQ(text("common_alert/text"), "        Second");
}

TEST_F(MessageBoxTest, CancellingDoesNothingElse) {
  bool done = false, cancelled = false;
  confirm("Sure?", [&] { done = true; }, {{"lcallback", [&] { cancelled = true; }}});
  passTime(0.5);
  tap("common_alert/left");
  EXPECT_FALSE(isOpen(alert));
  EXPECT_FALSE(done);
  EXPECT_TRUE(cancelled);
}

TEST_F(MessageBoxTest, HoweverQuicklyThePlayerTapsItAnswersOnce) {
  for (int before : {0, 1}) {
    int bought = 0;
    CommonAlertWindow::open(
        CommonAlertType::TWO_BTN, "Buy?", [&] { ++bought; }, {}, before);
    passTime(0.5);
    const Point ok = node("common_alert/right")->worldBounds().middle();
    for (int i = 0; i < 3; ++i) {
      input().touchBegan(1, ok);
      input().touchEnded(1, ok);
    }
    passTime(0.5);
    EXPECT_EQ(bought, 1) << before;
  }
}

TEST_F(MessageBoxTest, ATrueResultBeforeTheCloseKeepsItOpen) {
  bool stays = true;
  Value given;
  CommonAlertWindow::open(CommonAlertType::TWO_BTN, "Name?",
                          [&](const Value& about) {
                            given = about["params"];
                            return stays;
                          },
                          {{"callbackParams", 7}});
  passTime(0.5);
  tap("common_alert/right");
  EXPECT_TRUE(isOpen(alert));
  EXPECT_EQ(given.integer(), 7);
  stays = false;
  tap("common_alert/right");
  EXPECT_FALSE(isOpen(alert));
}

TEST_F(MessageBoxTest, LinesAreIndentedAsTheirFormSays) {
  const std::string in(8, ' ');
  const Value list(std::vector<std::string>{"one", "two"});
  const struct {
    const char* window;
    Value params;
    std::string shown;
  } cases[] = {
      {"common_alert", {{"txt", "one\ntwo"}}, in + "one\n" + in + "two"},
      {"common_alert", {{"txt", "one\ntwo"}, {"showBegin", true}}, "one\ntwo"},
      {"common_alert", {{"txt", list}, {"showBegin", true}}, in + "one\n" + in + "two"},
      {"common_alert", {{"txt", list}, {"align", ui_align::CENTER}}, "one\ntwo"},
      {"alert_green", {{"txt", list}}, "one\ntwo"},
  };
  for (const auto& one : cases) {
    open(one.window, one.params);
    EXPECT_EQ(text(std::string(one.window) + "/text"), one.shown);
    tap(std::string(one.window) + "/right");
  }
}

TEST_F(MessageBoxTest, TheGreenAlertOfAnActivityAlwaysHasTwoButtons) {
  open("alert_green", {{"type", CommonAlertType::ONE_BTN}, {"colorMode", ColorMode::ACTIVITY}});
  EXPECT_TRUE(isShown("alert_green/left"));
  EXPECT_EQ(text("alert_green/title"), "");
}

TEST_F(MessageBoxTest, ATapBesideItClosesItOnlyWhenWanted) {
  auto tapBeside = [this] {
    input().touchBegan(1, {10, 10});
    input().touchEnded(1, {10, 10});
    passTime(0.5);
  };
  notice("Stay");
  passTime(0.5);
  tapBeside();
  EXPECT_TRUE(isOpen(alert));
  tap("common_alert/middle");
  notice("Go", {}, {{"touchClose", true}});
  passTime(0.5);
  tapBeside();
  EXPECT_FALSE(isOpen(alert));
}

TEST_F(MessageBoxTest, PromptsWaitForTheirTurn) {
  notice("Something else");
  int retries = 0;
  prompts().show({.text = "No answer", .right = "Again", .onRight = [&] { ++retries; }});
  passTime(0.5);
  EXPECT_EQ(text("common_alert/text"), "        Something else");
  tap("common_alert/middle");
  passTime(0.5);
  EXPECT_EQ(text("common_alert/text"), "        No answer");
  EXPECT_EQ(text("common_alert/middle"), "Again");
  tap("common_alert/middle");
  EXPECT_EQ(retries, 1);
}

}  // namespace
}  // namespace vyn
