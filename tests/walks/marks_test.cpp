#include "tests/fixtures/marks.h"
#include "base/data/lists.h"
#include "base/text/text.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_marks.h"
#include "game/home/home_button.h"
#include "server/deeds.h"
#include "tests/fixtures/forked_process.h"
#include "tests/fixtures/veteran_test.h"
#include "tests/fixtures/walk_order.h"
#include "tests/fixtures/walk_questions.h"

// What waits can be seen from home: where a window has a red mark or a lit button "Claim", the
// button that led there was marked. Each walk asks it of its last button.
namespace vyn {
namespace {

std::string faultOfWay(const std::string& way, const std::multiset<std::string>& before,
                       const std::multiset<std::string>& now) {
  std::vector<std::string> shown;
  std::ranges::set_difference(now, before, std::back_inserter(shown));
  return shown.empty() ? "" : way + " isn't marked, but leads to " + joinText(shown, ", ") + "\n";
}

std::string unmarkedTap(Playthrough& game, const Walk& walk) {
  const std::string place = walk.route().steps.back();
  game.passTime(1);
  // What appears after a window has closed, or a chat, isn't where the button was meant to lead.
  const bool leadsNowhere = place.ends_with("close") || place.ends_with("chat_btn");
  if (leadsNowhere || isMarked(place)) return "";
  const std::multiset<std::string> before = attentionMarksIn(walk.window());
  game.tap(place);
  walk.arrive(game);
  game.passTime(1);
  return faultOfWay(place, before, attentionMarksIn(walk.window()));
}

std::string unmarkedHomeButton(Playthrough& game, const Walk& walk) {
  const std::vector<std::string> steps = walk.route().steps;
  if (steps.empty() || !steps.back().starts_with("home ")) return "";
  game.passTime(1);
  const auto& buttons = Registered<HomeButton>::all();
  const auto button = std::ranges::find(buttons, steps.back().substr(5), &HomeButton::id);
  const bool isLit = button != buttons.end() && button->hasNews && button->hasNews();
  return isLit ? "" : faultOfWay(steps.back(), {}, attentionMarksIn(walk.window()));
}

class MarkCase : public testing::Test {
 public:
  static void TearDownTestSuite() { endGame(); }

 private:
  void TestBody() override {
    const std::string found = walkQuestionFaults();
    if (!found.empty()) ADD_FAILURE() << found;
  }
};

[[maybe_unused]] const bool marksAreListed = [] {
  for (const Walk* walk : walksInOrder()) {
    const testing::TestInfo& test =
        *testing::RegisterTest("WalkIsMarked", (walk->folder + "/" + walk->name).c_str(), nullptr,
                               nullptr, __FILE__, __LINE__, [] { return new MarkCase; });
    addWalkQuestion(test, *walk, {.ask = unmarkedHomeButton, .askBeforeLastTap = unmarkedTap});
  }
  return true;
}();

// -- The same for all events, and a player who has done whatever they count

struct EventMarks : VeteranTest {
  void simulateBusyDay() {
    for (const Activity& row : Registered<Activity>::all()) {
      std::vector<ActivityCount> counts = row.counts;
      if (row.countsOfTable) std::ranges::copy(row.countsOfTable(), std::back_inserter(counts));
      for (const ActivityCount& count : counts) {
        if (count.deed.empty() || count.deed == deed::daysPassed) continue;
        const int64_t enough = std::max<int64_t>(count.max, 1000);
        server::countDeed(player(), {count.deed, count.kind, count.id, enough});
      }
    }
  }

  // What the windows show to which a button leads.
  std::string callsBehind(const std::string& button) {
    return runInFork([&]() -> std::string {
      const std::vector<Ref<BaseWindow>> before = WindowManager::get().windows();
      std::string calls;
      play(button + ", wait 1");
      for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
        if (isInTable(before, window)) continue;
        for (const std::string& call : attentionMarksIn(*window)) calls += call + ' ';
      }
      return calls;
    });
  }
};

TEST_F(EventMarks, LeadFromTheListToWhatWaits) {
  logIn();
  simulateBusyDay();
  play("home activities, wait 1");
  for (const Value& record : Value::List(activityList().getActivitiesList())) {
    const int event = activityOf(record);
    if (!isOpenRecord(record) || !ActivityMarks::isActivityShow(event)) continue;
    play("activity_page " + std::to_string(event));
    expectPageToShowMark(event);
    for (const Activity* row : Activity::rowsOf(event)) {
      for (const ActivityEntry& entry : row->entries) {
        const bool isThere = !entry.text.empty() && isShown("left_container/" + entry.feature);
        if (!isThere || entry.isInfoOnly || isMarked(entry.feature)) continue;
        EXPECT_EQ(callsBehind(entry.feature), "") << "event " << event << ": " << entry.feature;
      }
    }
  }
}

}  // namespace
}  // namespace vyn
