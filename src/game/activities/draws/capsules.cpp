#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/draws/capsule_window.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/event.h"

// The Brass and the Silver Capsule Machine.
namespace vyn {
namespace {

const ActivityGachaCollectionTable& capsulesOf(int activity) {
  if (activity == Activities::GaCha2) return *tables::activityGacha2Collection;
  return *tables::activityGachaCollection;
}

template <int activity>
PrizePool capsulePool(const ActivityFacts&) {
  constexpr double weights[] = {0, 80, 17, 3};  // by rarity
  const ActivityGachaCollectionTable& table = capsulesOf(activity);
  PrizePool pool;
  for (int row : table.ids()) {
    pool.prizes.push_back({.id = row, .weight = weights[std::clamp(table.rarity(row), 0, 3)]});
  }
  return pool;
}
template <int activity>
Reward inCapsule(int row) {
  return {capsulesOf(activity).itemID(row), capsulesOf(activity).itemNum(row)};
}
template <int activity>
int rarityOfCapsule(int row) {
  return capsulesOf(activity).rarity(row);
}

template <int id>
EventDraw machine() {
  return {.activity = id,
          .pool = capsulePool<id>,
          .prize = inCapsule<id>,
          .stars = rarityOfCapsule<id>,
          .rarity = rarityOfCapsule<id>,
          .title = "DRAW_PRIZES",
          .window = "activity_gacha_collection"};
}
const Registered<EventDraw> brass{machine<Activities::GaCha>()},
    silver{machine<Activities::GaCha2>()};

// The day's free turn comes with the login; one more costs crystals.
AwardSteps oneMoreTurn(const ActivityFacts&) {
  return {
      {.id = 101,
       .text = tr("DRAW_ONE_MORE_TURN"),
       .cost = {{CRYSTAL_ICON, 20}},
       .isDaily = true,
       .counter = "turns_bought",
       .afterwards = [](Value& details) { details.set("times", details["times"].integer() + 1); }}};
}

Activity machinePage(int id) {
  return drawPage(
      {.id = id,
       .counts = {{"times", deed::came}},
       .steps = oneMoreTurn,
       .entries = {
           {.text = "DRAW_ENTER", .feature = "activity_gacha_mode"},
           {.text = "DRAW_PRIZES", .feature = "activity_gacha_collection", .isInfoOnly = true},
           {.feature = "activity_gacha_rule",
            .isInfoOnly = true,
            .params = {{"title", "DRAW_RULES"}, {"rule", "GACHA_RULE"}}}}});
}
const Registered<Activity> brassPage{machinePage(Activities::GaCha)},
    silverPage{machinePage(Activities::GaCha2)};

const Registered<Feature> collection{
    {.name = "activity_gacha_collection", .open = [](const Value& params, const Value&) {
       if (const EventDraw* draw = EventDraw::of(params["table_id"].toInt())) draw->openPrizes();
     }}};

// One turn, or ten, or all that are left.
class ActivityGachaModeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    activity_ = params["table_id"].toInt();
    follow(activityList());
    picture("machine")->setPicture(ActivityPage::signOf(activity_));
    onTap("btn1", [this] { turn(EventDraw::One); });
    onTap("btn2", [this] { turn(EventDraw::Ten); });
  }

  void showState() override {
    const bool hasTen = activityList().details(activity_)["times"].number() >= 10;
    button("btn2")->setTitle(tr(hasTen ? "GACHA_TEN" : "GACHA_ALL"));
    setTexts({{"left", EventDraw::of(activity_)->textOfLeft()}});
  }

  void turn(EventDraw::Mode mode) {
    EventDraw::of(activity_)->draw(
        mode, ifOk([this, mode](const Value& reply) {
          dispatchEvent(activity_ == Activities::GaCha2 ? event::ACTIVITY_GACHA2_GET_REWARD
                                                        : event::ACTIVITY_GACHA_GET_REWARD,
                        {{"response", reply}, {"sub_id", static_cast<int>(mode)}});
          const Value params{{"awards", reply["awards"]}, {"table_id", activity_}};
          close([params] { vyn::openWindow("activity_gacha_award", params); });
        }));
  }

  int activity_ = 0;
};
WINDOW(ActivityGachaModeWindow)

// What was in the capsule, with its count and the stars of its rarity.
class ActivityGachaAwardWindow : public CapsuleWindow {
  void willOpen(const Value& params) override {
    CapsuleWindow::willOpen(params);
    if (params["awards"].size() == 1) showRewards(*node("item"), rewardsOf(params["awards"]));
  }
  int rarityOf(int id) const override {
    return capsulesOf(params()["table_id"].toInt()).rarityById(id);
  }
};
WINDOW(ActivityGachaAwardWindow)

}  // namespace
}  // namespace vyn
