#include <cmath>
#include <numbers>

#include "base/windows/add_layout.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/event_draw.h"
#include "game/events/festivals/sakura/week/week_tables.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// A Day Out: a signpost turns, and where it points the player finds something.
namespace vyn {
namespace {

constexpr float round = 360;  // degrees

// Where a way leads, clockwise from the top.
float directionOf(int way) {
  constexpr int ways = 8;
  return static_cast<float>(tables::activityGoHiking->dir(way) - 1) * round / ways;
}

const Registered<EventDraw> signpost{
    {.activity = Activities::Outing,
     .pool =
         [](const ActivityFacts&) {
           const ActivityGoHikingTable& table = *tables::activityGoHiking;
           PrizePool pool;
           for (int way : table.ids()) {
             pool.prizes.push_back({.id = way, .limit = table.rewardTimes(way)});
           }
           return pool;
         },
     .prize = [](int way) -> Reward {
       const std::vector<Reward> gift = rewardsOfGift(tables::activityGoHiking->giftid(way));
       return gift.empty() ? Reward() : gift.front();
     }}};

const Registered<Activity> dayOut{
    drawPage({.id = Activities::Outing,
              .counts = {{"times", deed::came}},
              .entries = {{.text = "OUTING_GO", .feature = "outing"}}})};

// "outing": the signpost with a place at the end of each of its ways.
class OutingWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(activityList());
    onTap("go", [this] { go(); });
    constexpr float radius = 202;
    for (int way : tables::activityGoHiking->ids()) {
      const double angle = (directionOf(way) - 90) * std::numbers::pi / 180;
      BaseNode& place = addLayout(*node("ring"), "windows/sakura/outing_place");
      place.setAnchor(0.5f, 0.5f);
      place.setPosition(radius * static_cast<float>(std::cos(angle)),
                        -radius * static_cast<float>(std::sin(angle)));
      places_[way] = Ref(&place);
    }
  }
  bool mayShowState() const override { return awards_.isNothing(); }
  void willClose(const Value&) override { showAwards(); }

  void showState() override {
    const Value& details = activityList().details(Activities::Outing);
    setTexts({{"left", statusText("OUTING_LEFT", details["times"])}});
    button("go")->setEnabled(draw_.hasDraws());
    const ActivityGoHikingTable& table = *tables::activityGoHiking;
    const Value& kept = details[draw_.place()];
    const PrizePool pool = draw_.ownPool();
    for (const Prize& prize : pool.prizes) {
      const int left = pool.left(kept, prize);
      BaseNode& place = *places_[prize.id];
      place.setTexts({{"name", table.getDesc(prize.id)}, {"times", tr("OUTING_TIMES", left)}});
      showRewards(*place.node("found"), {draw_.prize(prize.id)});
      place.setOpacity(left > 0 ? 255 : 110);
    }
  }

  void go() {
    if (!awards_.isNothing()) return;
    draw_.draw(EventDraw::One, ifOk([this](const Value& reply) {
                 awards_ = reply["awards"];
                 turnTo(directionOf(reply["rows"][0].toInt()));
               }));
  }

  // Three times round, and on to that way.
  void turnTo(float direction) {
    constexpr double seconds = 2.4;
    button("go")->setEnabled(false);
    const Ref<Node> arm = node("arm");
    arm->setRotation(std::fmod(arm->rotation(), round));
    arm->run(sequence(ease(Ease::CubicOut, rotateTo(seconds, 3 * round + direction)), delay(0.5),
                      call([this] {
                        showAwards();
                        showState();
                      })));
  }

  void showAwards() {
    if (awards_.isNothing()) return;
    vyn::openWindow("alert_award", {{"awards", std::exchange(awards_, {})}});
  }

  const EventDraw& draw_ = *EventDraw::of(Activities::Outing);
  std::map<int, Ref<BaseNode>> places_;  // by way
  Value awards_;                         // in the bag already, and still to be shown
};
WINDOW(OutingWindow)

}  // namespace
}  // namespace vyn
