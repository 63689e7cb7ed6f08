#include "base/windows/features.h"
#include "game/activities/centre/activity.h"
#include "game/events/common/goals.h"
#include "game/events/specials/tutor/tutor.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "game/home/restore.h"
#include "game/ui/icons/item_icon.h"
#include "names/Activities.h"

// The ways into Master Orrin's Exams, and back to them after one.
namespace vyn {
namespace {

// The event's record may come without the exams.
void load(Done done) {
  Tutor& tutor = model<Tutor>();
  tutor.loadInfo({tutor, [&tutor, done] { tutor.tutorInfo(done); }});
}

const Registered<Feature> hall{{.name = "tutor_sub", .load = load}};
const Registered<Feature> examList{{.name = "tutor_exam", .load = load}};

// -- The books that the desk sells

AwardSteps books(const ActivityFacts& facts) {
  AwardSteps steps;
  const auto holds = [&facts](int book) { return facts.owned && facts.owned(book) > 0; };
  const auto sell = [&](int id, int book, int price) {
    steps.push_back({.id = id,
                     .shop = "tutor_books",
                     .items = {{book, 1}},
                     .cost = {{CRYSTAL_ICON, price}},
                     .taken = holds(book) ? 1 : 0});
  };
  constexpr int firstOfDesk = 101;
  sell(firstOfDesk, Tutor::book(), 60);
  sell(firstOfDesk + 1, Tutor::seniorBook(), 150);
  // The senior notes do all that the others do.
  if (holds(Tutor::seniorBook()) && !holds(Tutor::book())) {
    steps.front().text = tr("TUTOR_NOTES_NOT_NEEDED");
    steps.front().isOpen = false;
  }
  return steps;
}

const Registered<Activity> examWeek{
    withGoals({.id = Activities::Tutor,
               .steps = books,
               .entries = {{.text = "TUTOR_ENTER_HALL", .feature = "tutor_sub"}},
               .status = [](const Value& details) {
                 return statusText("TUTOR_STATUS", details["handed_in"]);
               }})};

// -- After an exam

const Registered<ReopenAfterBattle> backInHall{{.names = {"tutor_sub"}, .load = load}};
const Registered<ReopenAfterBattle> backAtExams{{.names = {"tutor_exam"}, .load = load}};

// Reopens an exam that can still be sat today.
void openExam(const SuspendedWindow& window, const Value&) {
  const Tutor& tutor = model<Tutor>();
  const Value& exam = tutor.campaignInfo(window.params["data"]["campaign_id"].toInt());
  if (exams::triesLeft(exam) > 0) {
    openWindow("tutor_exam_detail", {{"data", exam}, {"mode", tutor.getMode()}});
  }
}
const Registered<ReopenAfterBattle> backAtExam{
    {.names = {"tutor_exam_detail"}, .load = load, .open = openExam}};

}  // namespace
}  // namespace vyn
