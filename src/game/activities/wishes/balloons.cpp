#include "game/activities/wishes/balloons.h"

#include <cmath>
#include <numbers>

#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/activity.h"
#include "game/activities/draws/event_draw.h"
#include "game/activities/wishes/wish_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

Balloons::Balloons() : EventModel(Activities::Balloon) {}
MODEL(Balloons)

int Balloons::dart() { return tables::misc->getValue("activity_balloon_item_id").toInt(); }
int64_t Balloons::held() { return itemCount(dart()); }

PrizePool Balloons::prizesOf(int wall) {
  const ActivityBalloonDropboxTable& prizes = *tables::activityBalloonDropbox;
  const int type = tables::activityBalloonPool->type(wall);
  const int best = tables::activityBalloonPool->speicalItemId(wall);
  PrizePool pool{.guarantee = onWall};
  for (int row : prizes.ids()) {
    if (prizes.dropboxId(row) != type) continue;
    const bool isBest = prizes.itemId(row) == best;
    pool.prizes.push_back({row, static_cast<double>(prizes.dropRate(row)), isBest, isBest});
  }
  return pool;
}

int Balloons::priceOfNew(const Value& details) {
  return tables::activityBalloonRefreshPrice->price(details["refresh_times"].integer() + 1);
}

void Balloons::pop(int place, Done done) {
  ask(mid::GET_ACTIVITY_REWARD,
      {{"activity_id", activity}, {"sub_award_id", popOne}, {"choice_ids", place}})
      .spend(dart(), 1)
      .grant("awards")
      .onOk(keeps("wall", "popped", "pool"))
      .then(std::move(done));
}

void Balloons::hangNew(Done done) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"sub_award_id", newOnes}})
      .onOk(keeps("wall", "popped", "pool", "refresh_times"))
      .then(std::move(done));
}

void Balloons::buyDarts(int count, Done done) {
  ask(mid::BALLOON_BUY, {{"num", count}}).grant(dart(), count, Show::AtOnce).then(std::move(done));
}

namespace {

AwardSteps dartsForDeeds(const ActivityFacts& facts) {
  const ActivityBalloonMissionTable& missions = *tables::activityBalloonMission;
  AwardSteps steps;
  for (int id : missions.ids()) {
    const std::string place = "mission_list." + std::to_string(id);
    steps.push_back({.id = id,
                     .text = missions.content(id),
                     .items = {{missions.itemId(id), missions.itemNum(id)}},
                     .progress = fieldAt(facts.record["details"], place + ".count"),
                     .target = missions.num(id),
                     .isDaily = true,
                     .counter = place + ".is_award"});
  }
  return steps;
}

const Registered<Activity> fair{
    {.id = Activities::Balloon,
     .details = {{"mission_list", Value::list()}},
     .countsOfTable =
         [] {
           const ActivityBalloonMissionTable& table = *tables::activityBalloonMission;
           return missionsOf(table, table.num, true);
         },
     .steps = dartsForDeeds,
     .entries = {{.text = "BALLOON_WALL",
                  .feature = "balloons",
                  .hasNews = [](const ActivityFacts&) { return Balloons::held() > 0; }},
                 {.text = "BALLOON_PRIZES", .feature = "balloon_prizes", .isInfoOnly = true}},
     .status = [](const Value&) { return tr("BALLOON_DARTS", Balloons::held()); }}};

Reward prizeIn(int row) {
  const ActivityBalloonDropboxTable& prizes = *tables::activityBalloonDropbox;
  return {prizes.itemId(row), prizes.itemNum(row)};
}

// -- "balloons": nine of them. A tap throws a dart, and the prize stays in the balloon's place.

class BalloonsWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(balloons_);
    for (int place = 1; place <= Balloons::onWall; ++place) {
      BaseNode& balloon = addLayout(holder(place), "windows/activities/wishes/balloon");
      constexpr int colors = 5;
      for (const char* name : {"balloon", "burst"}) {
        balloon.picture(name)->setPicture(
            format("images/activities/%s_%d.png", name, 1 + place % colors));
      }
      letFloat(balloon, place);
      onTap(holder(place), [this, place] { throwDart(place); }, {.sound = "none"});
      cells_.push_back(&balloon);
    }
    onTap("buy_darts", [this] { openWindow("balloon_darts", {{"callback", {}}}); });
    onTap("prizes", [] { openFeature("balloon_prizes"); });
    onTap("new_balloons", [this] { hangNew(); });
  }

  Node& holder(int place) const { return *node("balloon_" + std::to_string(place)); }
  int prizeAt(int place) const { return entryAt(balloons_.details()["popped"], place).toInt(); }

  // Each balloon floats at its own pace.
  static void letFloat(Node& balloon, int place) {
    const double seconds = 1.7 + 0.13 * (place * 4 % 7);
    const float rise = place % 2 == 0 ? 12 : -12;
    balloon.run(forever(sequence(ease(Ease::SineInOut, moveBy(seconds, {0, rise})),
                                 ease(Ease::SineInOut, moveBy(seconds, {0, -rise})))));
  }

  void showState() override {
    for (int place = 1; place <= Balloons::onWall; ++place) {
      BaseNode& cell = *cells_[static_cast<size_t>(place - 1)];
      const int prize = prizeAt(place);
      cell.setShown({{"balloon", prize == 0}, {"popped", prize != 0}});
      if (prize != 0) showRewards(*cell.node("prize"), {prizeIn(prize)});
    }
    const Value& details = balloons_.details();
    const PrizePool pool = Balloons::prizesOf(details["wall"].toInt());
    const auto best = std::ranges::find(pool.prizes, true, &Prize::isRare);
    setShown({{"best_plate", best != pool.prizes.end()}});
    if (best != pool.prizes.end()) {
      showRewards(*node("best"), {prizeIn(best->id)});
      setShown({{"best_found", pool.left(details["pool"], *best) == 0}});
    }
    setTexts({{"darts", tr("BALLOON_DARTS", Balloons::held())}});
    PriceButton& newOnes = *node<PriceButton>("new_balloons");
    const int price = Balloons::priceOfNew(details);
    if (price < 0) return newOnes.hidePrice();
    newOnes.setPrice(price);
  }

  void throwDart(int place) {
    if (prizeAt(place) != 0 || isFlying_) return;
    if (Balloons::held() < 1) return openWindow("balloon_darts", {{"callback", {}}});
    isFlying_ = true;
    playSound("swing");
    constexpr double seconds = 0.3;
    constexpr float leans = 42;  // degrees by which the dart leans in its picture
    const Point from{node("sky")->contentSize().width / 2, -40}, to = holder(place).position();
    Sprite& dart = node("sky")->add(make<Sprite>(tables::item->icon(Balloons::dart())), 1);
    dart.setAnchor(0.5f, 0.5f);
    dart.setPosition(from);
    dart.setScale(1.6f);
    dart.setRotation(std::atan2(to.x - from.x, to.y - from.y) * 180 / std::numbers::pi_v<float> -
                     leans);
    dart.run(sequence(together(moveTo(seconds, to), scaleTo(seconds, 0.9f)),
                      call([this, place] { pop(place); }), removeSelf()));
  }

  void pop(int place) {
    playSound("hit_arrow");
    balloons_.pop(place, always([this] { isFlying_ = false; }));
  }

  void hangNew() {
    const int price = Balloons::priceOfNew(balloons_.details());
    if (price < 0) return toast(tr("BALLOON_NO_MORE_TODAY"));
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("BALLOON_NEW_QUESTION", price)},
          [this] { balloons_.hangNew(); });
  }

  Balloons& balloons_ = model<Balloons>();
  std::vector<BaseNode*> cells_;  // by place
  bool isFlying_ = false;         // a dart
};
WINDOW(BalloonsWindow)

// -- "balloon_prizes": what can be in the next one, and how likely it is

std::vector<BoardCell> prizesLeft() {
  const Value& details = model<Balloons>().details();
  const PrizePool pool = Balloons::prizesOf(details["wall"].toInt());
  const std::vector<double> chances = pool.chances(details["pool"]);
  std::vector<BoardCell> cells;
  for (size_t i = 0; i < pool.prizes.size(); ++i) {
    const int row = pool.prizes[i].id;
    cells.push_back({.id = row,
                     .reward = prizeIn(row),
                     .note = chanceText(chances[i]),
                     .isDone = pool.left(details["pool"], pool.prizes[i]) == 0});
  }
  return cells;
}

void showPrizes(const Value&, const Value&) {
  openBoard(activityList(),
            {.title = "BALLOON_PRIZES",
             .note = [] { return tr("BALLOON_PRIZES_NOTE"); },
             .follows = &activityList(),
             .window = "balloon_prizes"},
            {.cells = prizesLeft});
}
const Registered<Feature> prizes{{.name = "balloon_prizes", .open = showPrizes}};

// -- "balloon_darts" {callback}: for crystals. The price is shown even if the player has too few.

class ActivityBalloonBuyDartWindow : public CountWindow {
  void willOpen(const Value& params) override {
    const int64_t price = tables::misc->getValue("activity_balloon_diamond_price").integer();
    const auto max = [price] {
      return price > 0 ? std::max<int64_t>(selfPlayer().crystal / price, 1) : 1;
    };
    askHowMany(
        {.title = tr("ACTIVITY_BALLOON_TEXT_10"),
         .item = Balloons::dart(),
         .max = max,
         .price = price,
         .okCaption = tr("ACTIVITY_BALLOON_TEXT_15"),
         .question =
             [price](int count) { return tr("ACTIVITY_BALLOON_TEXT_17", count * price, count); }},
        [callback = params["callback"]](int count, const Done& done) {
          model<Balloons>().buyDarts(count, done.after(model<Balloons>(), [=] { callback(); }));
        });
  }
};
WINDOW(ActivityBalloonBuyDartWindow)

}  // namespace
}  // namespace vyn
