#include <cmath>

#include "base/tables/media.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/draws/running_light.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The wheels of the moon and of the sun, and the flower clock. Their shops are in raffle_shops.cpp.
namespace vyn {
namespace {

constexpr int patrons = 2;  // the moon has a second wheel, for those with a VIP level

const ActivitySqRaffleTable* wheelOf(int activity, int number) {
  if (activity == Activities::SunTurntable) return &*tables::activitySqRaffleC;
  if (activity != Activities::SqTurntable) return nullptr;
  if (number == patrons) return &*tables::activitySqVipRaffle;
  return &*tables::activitySqRaffle;
}

PrizePool poolOfWheel(const ActivitySqRaffleTable& table) {
  constexpr double valuable = 3, usual = 16;
  PrizePool pool;
  for (int row : table.ids()) {
    pool.prizes.push_back({.id = row, .weight = table.isValua(row) ? valuable : usual});
  }
  return pool;
}

template <int activity, int number>
EventDraw wheelWith(std::vector<std::string> counted) {
  return {.activity = activity,
          .pool = [](const ActivityFacts&) { return poolOfWheel(*wheelOf(activity, number)); },
          .prize = [](int row) -> Reward {
            const ActivitySqRaffleTable& table = *wheelOf(activity, number);
            return {table.itemID(row), table.itemNum(row)};
          },
          .number = number,
          .vip = number == patrons ? 1 : 0,
          .counted = std::move(counted)};
}
const Registered<EventDraw> moon{wheelWith<Activities::SqTurntable, 1>({"lucky_star", "turns"})},
    moonOfPatrons{wheelWith<Activities::SqTurntable, patrons>({"lucky_star", "turns"})},
    sun{wheelWith<Activities::SunTurntable, 1>({"lucky_star", "score"})};

const Registered<EventDraw> flowerClock{{.activity = Activities::SpringDial,
                                         .pool =
                                             [](const ActivityFacts&) {
                                               PrizePool pool;
                                               for (int row : tables::activityTurntableGift->ids())
                                                 pool.prizes.push_back({.id = row});
                                               return pool;
                                             },
                                         .prize = [](int row) -> Reward {
                                           const std::vector<Reward> gift = rewardsOfGift(
                                               tables::activityTurntableGift->gift(row));
                                           return gift.empty() ? Reward() : gift.front();
                                         },
                                         .counted = {"lucky_star"}}};

// Runs a light round the prizes until it stands on the one that was drawn.
class TurntableWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    activity_ = params["table_id"].toInt();
    follow(activityList());
    picture("hub")->setPicture(ActivityPage::signOf(activity_));
    onTap("turn_one", [this] { turn(EventDraw::One); });
    onTap("turn_ten", [this] { turn(EventDraw::Ten); });
    onTap("other", [this] {
      if (!awards_.isNothing()) return;
      number_ = number_ == 1 ? patrons : 1;
      showState();
    });
  }

  bool mayShowState() const override { return awards_.isNothing(); }

  void showState() override {
    const Value& details = activityList().details(activity_);
    const bool hasTries = wheel().left() > 0;
    setTexts({{"left", wheel().textOfLeft()},
              {"stars", tr("WHEEL_STARS", details["lucky_star"].integer())},
              {"other", tr(number_ == 1 ? "WHEEL_FOR_PATRONS" : "WHEEL_FOR_ALL")}});
    const EventDraw* other = EventDraw::of(activity_, patrons);
    setShown({{"other", other && selfPlayer().vip >= other->vip}, {"light", false}});
    button("turn_one")->setEnabled(hasTries);
    button("turn_ten")->setEnabled(hasTries);
    showPrizes();
  }

  void willClose(const Value&) override { showAwards(); }

  const EventDraw& wheel() const { return *EventDraw::of(activity_, number_); }

  void showPrizes() {
    constexpr float side = 88;
    const PrizePool pool = wheel().ownPool();
    Node& disc = *node("wheel");
    disc.removeAllChildren();
    places_.clear();
    for (size_t i = 0; i < pool.prizes.size(); ++i) {
      const int row = pool.prizes[i].id;
      Node& place = disc.add(make<Node>());
      place.setAnchor(0.5f, 0.5f);
      place.setContentSize({side, side});
      place.setPosition(places_[row] = placeOf(row, i, pool.prizes.size()));
      showRewards(place, {wheel().prize(row)});
    }
  }

  Point placeOf(int row, size_t index, size_t count) const {
    constexpr float radius = 192, radiusOfTable = 150;
    const float middle = node("wheel")->contentSize().width / 2;
    if (const ActivitySqRaffleTable* table = wheelOf(activity_, number_)) {
      const float scale = radius / radiusOfTable;
      return {middle + static_cast<float>(table->x(row)) * scale,
              middle + static_cast<float>(table->y(row)) * scale};
    }
    const double angle = 2 * 3.14159265 * static_cast<double>(index) / static_cast<double>(count);
    return {middle + radius * static_cast<float>(std::sin(angle)),
            middle + radius * static_cast<float>(std::cos(angle))};
  }

  void turn(EventDraw::Mode mode) {
    if (!awards_.isNothing()) return;
    wheel().draw(mode, ifOk([this](const Value& reply) {
                   awards_ = reply["awards"];
                   const std::vector<int> rows = reply["rows"].integers();
                   runLight(rows.empty() ? 0 : rows.back());
                 }));
  }

  void runLight(int drawn) {
    button("turn_one")->setEnabled(false);
    button("turn_ten")->setEnabled(false);
    const Node& wheel = *node("wheel");
    const Point corner =
        wheel.position() - Point{wheel.contentSize().width / 2, wheel.contentSize().height / 2};
    vyn::runLight(*node("light"), corner, places_, drawn, [this] {
      showAwards();
      showState();
    });
  }

  void showAwards() {
    if (awards_.isNothing()) return;
    vyn::openWindow("alert_award", {{"awards", std::exchange(awards_, {})}});
  }

  int activity_ = 0, number_ = 1;
  std::map<int, Point> places_;  // by row
  Value awards_;                 // in the bag already, and still to be shown
};
WINDOW(TurntableWindow)

}  // namespace
}  // namespace vyn
