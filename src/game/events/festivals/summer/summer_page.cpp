#include "game/events/common/daily_finds.h"
#include "game/events/festivals/summer/summer.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The page of the Goldfish Pond, and the place from which both games are reached.
namespace vyn {
namespace {

const Registered<Activity> pond{withDailyFinds(
    {.id = Activities::Summer,
     .counts = {{"goldfish_info.charged", deed::charged}},
     .entries = {{.text = "SUMMER_GO", .feature = "summer_main", .hasNews = hasNewsIn<Summer>}},
     .status = [](const Value& details) {
       return statusText("SUMMER_STATUS", details["goldfish_info"]["points"],
                         details["big_pass_info"]["now_pos"].toInt(1) - 1);
     }})};

void load(Done done) { model<Summer>().load(std::move(done)); }
const Registered<Feature> shore{{.name = "summer_main", .load = load}};
const Registered<Feature> hut{{.name = "summer_fish", .load = load}};
const Registered<Feature> stair{{.name = "summer_quiz", .load = load}};

const Registered<ReopenAfterBattle> backToTheShore{
    {.names = {"summer_main"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::Summer}});
       openFeature("summer_main");
     }}};

// "summer_main": the shore, with the way to the pond and up the stair.
class SummerMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(summer_);
    onTap("to_pond", [] { openFeature("summer_fish"); });
    onTap("to_quiz", [] { openFeature("summer_quiz"); });
  }
  void showState() override {
    const int climbed = summer_.nowPos() - 1;
    setTexts({{"pond_note", tr("SUMMER_POND_NOTE", summer_.totalPoint())},
              {"quiz_note", tr("SUMMER_QUIZ_NOTE", climbed, Summer::steps())}});
    if (!Summer::isQuizTime(serverTime().getSecondsOfDay()) && summer_.opensQuizAgain()) {
      countdown("quiz_note", Summer::nextQuizChange(),
                {.text = "SUMMER_QUIZ_BEGINS", .style = DurationStyle::TwoUnits, .ended = [this] {
                   after(1, [this] { showState(); });
                 }});
    }
    showNews(*this, summer_.news());
  }
  Summer& summer_ = model<Summer>();
};
WINDOW(SummerMainWindow)

}  // namespace
}  // namespace vyn
