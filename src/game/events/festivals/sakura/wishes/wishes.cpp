#include "game/events/festivals/sakura/wishes/wishes.h"

#include "engine/widgets/gauge.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/draws/draw_result.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"

namespace vyn {

MODEL(SakuraWishes)
MODEL(SakuraWishes2)

Ask SakuraWishes::askFor(int way) { return ask(mid::ACTIVITY_1151_AWARD, {{"award_id", way}}); }
Ask SakuraWishes2::askFor(int way) {
  return ask(mid::CHEST_US2_AWARD, {{"activity_id", activity}, {"award_id", way}});
}

void SakuraWishes::wish(int way, Done done) {
  askFor(way)
      .spend(wishes::ticket(), wishes::takesTickets(way) ? wishes::countOf(way) : 0)
      .grant("awards", Show::ByCaller)
      .onOk([this, way](const Value&) { count("wishes", wishes::countOf(way)); })
      .then(std::move(done));
}

void SakuraWishes::count(const char* field, int more) {
  if (isCountKnown()) change([&](Value& details) { addToField(details, field, more); });
}

void SakuraWishes::summonSuperRare(Done done) {
  ask(bonusMid())
      .grant("awards")
      .onOk([this](const Value&) { count("bonuses", 1); })
      .then(std::move(done));
}

namespace {

int64_t ticketsHeld() { return itemCount(wishes::ticket()); }

// Every second morning brings a folded wish.
AwardSteps wishesForLogins(const ActivityFacts& facts) {
  AwardSteps steps;
  for (int day : {1, 3, 5, 7}) {
    steps.push_back({.id = day,
                     .text = tr("SAKURA_WISHES_FOR_COMING", day),
                     .items = {{wishes::ticket(), 1}},
                     .progress = facts["login_days"],
                     .target = day,
                     .counter = "is_awards." + std::to_string(day)});
  }
  return steps;
}

bool isBonusReached(const ActivityFacts& facts) {
  return wishes::towardsBonus(facts.record["details"]) >= wishes::wishesPerBonus();
}

Activity pageOf(int activity, const char* window) {
  return {.id = activity,
          .details = {{"wishes", 0}, {"bonuses", 0}},
          .counts = {{"login_days", deed::came}},
          .steps = wishesForLogins,
          .entries = {{.text = "SAKURA_WISHES_GO", .feature = window, .hasNews = isBonusReached}},
          .status = [](const Value&) { return tr("SAKURA_WISHES_TICKETS", ticketsHeld()); }};
}
const Registered<Activity> onPetals{pageOf(Activities::SAKURA_WISHES, "sakura_wishes")};
const Registered<Activity> onSnowflakes{pageOf(Activities::SAKURA_WISHES2, "sakura_wishes2")};

// All that may come true, and the ways to wish for it.
class SakuraWishesWindow : public BaseWindow {
 public:
  explicit SakuraWishesWindow(SakuraWishes& wishes = model<SakuraWishes>()) : wishes_(wishes) {}

 private:
  void willOpen(const Value&) override {
    follow(wishes_);
    setTexts({{"title", tables::activities->name(wishes_.activity)}});
    picture("sky")->setPicture(format("windows/sakura/wish_sky_%d.png", wishes_.activity));
    picture("wish")->setPicture(ActivityPage::signOf(wishes_.activity));
    onTap("one", [this] { wish(false); });
    onTap("ten", [this] { wish(true); });
    onTap("bonus", [this] { wishes_.summonSuperRare({}); });
  }

  void showState() override {
    const int64_t done = std::min<int64_t>(wishes::towardsBonus(wishes_.details()), max());
    const bool isCountKnown = wishes_.isCountKnown();
    node<Gauge>("progress")->setPercent(static_cast<float>(100 * done / max()));
    setTexts({{"tickets", tr("SAKURA_WISHES_TICKETS", ticketsHeld())},
              {"count", isCountKnown ? format("%'d/%'d", done, max()) : ""}});
    setPrice(*node<PriceButton>("one"), priceOf(false));
    setPrice(*node<PriceButton>("ten"), priceOf(true));
    button("bonus")->setEnabled(done == max() || !isCountKnown);
    showRedPoint(*button("bonus"), done == max());
    showPrizes();
  }

  void showPrizes() {
    const ActivitySakuraWishesTable& table = wishes::table(wishes_.activity);
    const PrizePool pool = wishes::pool(wishes_.activity, selfPlayer().vip);
    const std::vector<double> chances = pool.averageChances();
    list("prizes")->show(
        pool.prizes, [&table, chances](LayoutHost& cell, const Prize& prize, size_t place) {
          const Reward reward{table.item(prize.id), table.num(prize.id)};
          showRewards(*cell.node("icon"), {reward});
          cell.setTexts({{"name", reward.name()}, {"note", chanceText(chances[place])}});
          cell.picture("chosen")->setVisible(table.isRarest(prize.id) == 1);
        });
  }

  static int64_t max() { return std::max(wishes::wishesPerBonus(), 1); }

  // Tickets come first, and crystals when there are too few.
  static int wayOf(bool isTen) {
    const int way = isTen ? wishes::TenTicket : wishes::OneTicket;
    if (ticketsHeld() >= wishes::countOf(way)) return way;
    return isTen ? wishes::Ten : wishes::One;
  }
  static Reward priceOf(bool isTen) {
    const int way = wayOf(isTen);
    return wishes::takesTickets(way) ? Reward{wishes::ticket(), wishes::countOf(way)}
                                     : Reward{CRYSTAL_ICON, wishes::crystalsFor(way)};
  }

  void wish(bool isTen) {
    if (!awards_.isNothing()) return;  // one still flies
    const int way = wayOf(isTen);
    if (wishes::takesTickets(way)) return send(way);
    const int64_t price = wishes::crystalsFor(way);
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("SAKURA_WISHES_ASK", price, wishes::countOf(way))},
          [this, way] { send(way); });
  }

  void send(int way) {
    const Done done = ifOk([this](const Value& reply) { letFly(reply["awards"]); });
    if (way == wishes::One) return wishes_.summonOne(done);
    if (way == wishes::Ten) return wishes_.summonTen(done);
    if (way == wishes::OneTicket) return wishes_.summonOneTicket(done);
    wishes_.summonTenTicket(done);
  }

  // The wish floats away, and then it comes true.
  void letFly(const Value& awards) {
    awards_ = awards;
    const Ref<Node> wish = node("wish");
    const Point home = wish->position();
    wish->run(sequence(together(moveBy(0.8, {60, 260}), rotateBy(0.8, 40), fadeOut(0.8)),
                       call([this] { showAwards(); }), moveTo(0, home), rotateTo(0, 0),
                       fadeIn(0.3)));
  }
  void showAwards() {
    if (awards_.isNothing()) return;
    openDrawResult(activityList(),
                   {.items = std::exchange(awards_, {}), .text = tr("SAKURA_WISHES_RESULT")});
  }
  void willClose(const Value&) override { showAwards(); }

  SakuraWishes& wishes_;
  Value awards_;  // in the bag already, and still to be shown
};
WINDOW(SakuraWishesWindow)

struct SakuraWishes2Window : SakuraWishesWindow {
  SakuraWishes2Window() : SakuraWishesWindow(model<SakuraWishes2>()) {}
};
WINDOW(SakuraWishes2Window)

}  // namespace
}  // namespace vyn
