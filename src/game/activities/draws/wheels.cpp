#include <cmath>
#include <numbers>

#include "base/tables/media.h"
#include "base/widgets/frames.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/draw_tables.h"
#include "game/activities/draws/event_draw.h"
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

// "turntable" {table_id}: turns until the prize that was drawn stands under the pointer.
class TurntableWindow : public BaseWindow {
  static constexpr float fullCircle = 360;

  void willOpen(const Value& params) override {
    activity_ = params["table_id"].toInt();
    node<PageFrame>("background")->setBackdrop(groundOf(activity_));
    addTopSidebar(*this, {.title = tables::activities->name(activity_)});
    picture("hub")->setPicture(format("%shub_%d.png", pictures, activity_));
    follow(activityList());
    onTap("turn_one", [this] { turn(EventDraw::One); });
    onTap("turn_ten", [this] { turn(EventDraw::Ten); });
    onTap("block", [this] { endTurn(); }, {.scale = PressScale(), .sound = "none"});
    onTap("other", [this] {
      if (!awards_.isNothing()) return;
      number_ = number_ == 1 ? patrons : 1;
      showState();
    });
  }

  static const char* groundOf(int activity) {
    return activity == Activities::SqTurntable    ? "images/maps/map_images/white_night.png"
           : activity == Activities::SunTurntable ? "images/maps/map_images/fair.png"
                                                  : "images/maps/map_images/blossoms.png";
  }

  bool mayShowState() const override { return awards_.isNothing(); }

  void showState() override {
    const Value& details = activityList().details(activity_);
    setTexts({{"left", wheel().textOfLeft()},
              {"stars", tr("WHEEL_STARS", details["lucky_star"].integer())},
              {"other", tr(number_ == 1 ? "WHEEL_FOR_PATRONS" : "WHEEL_FOR_ALL")}});
    const EventDraw* other = EventDraw::of(activity_, patrons);
    setShown(
        {{"other", other && selfPlayer().vip >= other->vip}, {"stars", details.has("lucky_star")}});
    button("turn_one")->setEnabled(wheel().hasDraws());
    button("turn_ten")->setEnabled(wheel().hasDraws());
    showPrizes();
  }

  void willClose(const Value&) override { showAwards(); }

  const EventDraw& wheel() const { return *EventDraw::of(activity_, number_); }

  void showPrizes() {
    constexpr float side = 104, radius = 176;
    picture("fields")->setPicture(format("%sfields_%d_%d.png", pictures, activity_, number_));
    const PrizePool pool = wheel().ownPool();
    Node& prizes = *node("prizes");
    prizes.removeAllChildren();
    places_.clear();
    for (size_t i = 0; i < pool.prizes.size(); ++i) {
      const int row = pool.prizes[i].id;
      const float angle = angleOf(row, i, pool.prizes.size());
      const float radians = angle * std::numbers::pi_v<float> / 180;
      Node& place = prizes.add(make<Node>());
      place.setAnchor(0.5f, 0.5f);
      place.setContentSize({side, side});
      place.setPosition(prizes.contentSize().width / 2 + radius * std::sin(radians),
                        prizes.contentSize().height / 2 + radius * std::cos(radians));
      showRewards(place, {wheel().prize(row)});
      places_[row] = {angle, Ref<Node>(&place)};
    }
    turnTo(turned_);
  }

  // Where a prize stands on the wheel: in degrees, clockwise from the top.
  float angleOf(int row, size_t index, size_t count) const {
    if (const ActivitySqRaffleTable* table = wheelOf(activity_, number_)) {
      const double angle = std::atan2(double{table->x(row)}, double{table->y(row)});
      return static_cast<float>(angle * 180 / std::numbers::pi);
    }
    return fullCircle * static_cast<float>(index) / static_cast<float>(count);
  }

  void turn(EventDraw::Mode mode) {
    if (!awards_.isNothing()) return;
    wheel().draw(mode, ifOk([this](const Value& reply) {
                   awards_ = reply["awards"];
                   const std::vector<Reward> prizes = rewardsOf(awards_);
                   spinTo(prizes.empty() ? 0 : rowWith(prizes.back()));
                 }));
  }

  int rowWith(const Reward& won) const {
    for (const Prize& prize : wheel().ownPool().prizes) {
      const Reward shown = wheel().prize(prize.id);
      if (shown.id == won.id && shown.count == won.count) return prize.id;
    }
    return 0;
  }

  // The prizes stay upright, so that they can be read on the way.
  void turnTo(float degrees) {
    turned_ = degrees;
    node("disc")->setRotation(degrees);
    for (auto& [row, place] : places_) place.node->setRotation(-degrees);
  }

  void spinTo(int row) {
    constexpr double seconds = 4.5;
    constexpr int rounds = 5;
    for (const char* name : {"turn_one", "turn_ten", "other"}) button(name)->setEnabled(false);
    const auto drawn = places_.find(row);
    if (drawn == places_.end()) return finish();
    const float from = std::fmod(turned_, fullCircle);
    end_ = rounds * fullCircle - drawn->second.angle;
    node("block")->setVisible(true);
    node("wheel")->run(
        sequence(ease(Ease::CubicOut,
                      engine::count(seconds, from, end_,
                                    [this](double degrees) { pass(static_cast<float>(degrees)); })),
                 call([prize = drawn->second.node] {
                   playSound("slot_win");
                   prize->run(sequence(ease(Ease::BackOut, scaleTo(0.3, 1.35f)), delay(0.5),
                                       scaleTo(0.15, 1)));
                 }),
                 delay(1), call([this] { finish(); })));
  }

  // A tap on the wheel skips the rest of the turn.
  void endTurn() {
    node("wheel")->stopActions();
    turnTo(end_);
    finish();
  }

  // The pins between the fields knock against the pointer.
  void pass(float degrees) {
    const float field = fullCircle / static_cast<float>(places_.size());
    const bool knocks = std::floor(degrees / field + 0.5f) != std::floor(turned_ / field + 0.5f);
    turnTo(degrees);
    Node& pointer = *node("pointer");
    if (!knocks || pointer.isActing()) return;
    playSound("slot_stop");
    pointer.run(sequence(rotateTo(0.04, -16), ease(Ease::BackOut, rotateTo(0.12, 0))));
  }

  void finish() {
    node("block")->setVisible(false);
    button("other")->setEnabled(true);
    showAwards();
    showState();
  }

  void showAwards() {
    if (awards_.isNothing()) return;
    vyn::openWindow("alert_award", {{"awards", std::exchange(awards_, {})}});
  }

  struct Place {
    float angle;
    Ref<Node> node;
  };
  static constexpr const char* pictures = "windows/activities/draws/wheel/";
  int activity_ = 0, number_ = 1;
  float turned_ = 0, end_ = 0;   // the wheel, in degrees, and where it stops
  std::map<int, Place> places_;  // by row
  Value awards_;                 // in the bag already, and still to be shown
};
WINDOW(TurntableWindow)

}  // namespace
}  // namespace vyn
