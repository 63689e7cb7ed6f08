#include "game/activities/wishes/balloons.h"

#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/wishes/wish_tables.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

namespace vyn {

Balloons::Balloons() : EventModel(Activities::Balloon) {}
MODEL(Balloons)

int Balloons::dart() { return tables::misc->getValue("activity_balloon_item_id").toInt(); }
int64_t Balloons::held() { return selfPlayer().getBackpack().getItemNumByID(dart()); }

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
      .then(std::move(done));
}

void Balloons::hangNew(Done done) {
  ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"sub_award_id", newOnes}})
      .then(std::move(done));
}

void Balloons::buyDarts(int count, Done done) {
  ask(mid::BALLOON_BUY, {{"num", count}})
      .grant([count](const Value&) -> Value {
        return Value::list({{{"table_id", dart()}, {"item_num", count}}});
      })
      .then(std::move(done));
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
                     .progress = fieldAt(facts.record["details"], place + ".count").integer(),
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
                  .hasNews = [](const Value&) { return Balloons::held() > 0; }},
                 {.text = "BALLOON_PRIZES", .feature = "balloon_prizes", .isToRead = true}},
     .status = [](const Value&) { return tr("BALLOON_DARTS", Balloons::held()); }}};

Reward prizeIn(int row) {
  const ActivityBalloonDropboxTable& prizes = *tables::activityBalloonDropbox;
  return {prizes.itemId(row), prizes.itemNum(row)};
}

// -- "balloons": nine on a wall

std::vector<BoardCell> balloonsOnWall() {
  constexpr int colors = 5;
  const Value& popped = model<Balloons>().details()["popped"];
  std::vector<BoardCell> cells;
  for (int place = 1; place <= Balloons::onWall; ++place) {
    const int prize = entryAt(popped, place).toInt();
    const std::string picture = format("images/activities/balloon_%d.png", 1 + place % colors);
    cells.push_back({.id = place,
                     .reward = prize ? prizeIn(prize) : Reward{.picture = picture},
                     .name = prize ? "" : " ",
                     .isDone = prize != 0});
  }
  return cells;
}

void buyDarts() { openWindow("balloon_darts", {{"callback", {}}}); }

void hangNewBalloons() {
  const int price = Balloons::priceOfNew(model<Balloons>().details());
  if (price < 0) return toast(tr("BALLOON_NO_MORE_TODAY"));
  offer(activityList(),
        {.cost = {{CRYSTAL_ICON, price}}, .words = tr("BALLOON_NEW_QUESTION", price)},
        [] { model<Balloons>().hangNew(); });
}

void showBalloons(const Value&, const Value&) {
  const auto pop = [](const BoardCell& cell, Done done) {
    if (Balloons::held() < 1) return buyDarts();
    model<Balloons>().pop(cell.id, std::move(done));
  };
  openBoard(activityList(),
            {.title = "BALLOON_WALL",
             .note = [] { return tr("BALLOON_DARTS", Balloons::held()); },
             .buttons = {{"ACTIVITY_BALLOON_TEXT_10", buyDarts, {}, "gold"},
                         {"BALLOON_NEW", hangNewBalloons, {}, "blue"}},
             .follows = &model<Balloons>(),
             .window = "balloons"},
            {.cells = balloonsOnWall, .tap = pop});
}
const Registered<Feature> wall{{.name = "balloons", .open = showBalloons}};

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
                     .note = format("%.1f%%", chances[i] * 100),
                     .isDone = pool.left(details["pool"], pool.prizes[i]) == 0});
  }
  return cells;
}

void showPrizes(const Value&, const Value&) {
  openBoard(activityList(),
            {.title = "BALLOON_PRIZES",
             .note = [] { return tr("BALLOON_PRIZES_NOTE"); },
             .follows = &model<Balloons>(),
             .window = "balloon_prizes"},
            {.cells = prizesLeft});
}
const Registered<Feature> prizes{{.name = "balloon_prizes", .open = showPrizes}};

// -- "balloon_darts" {callback}: for crystals. Also who has too few of them is told the price.

class ActivityBalloonBuyDartWindow : public CountWindow {
  void willOpen(const Value& params) override {
    const int64_t price = tables::misc->getValue("activity_balloon_diamond_price").integer();
    const int64_t most = price > 0 ? std::max<int64_t>(selfPlayer().crystal / price, 1) : 1;
    ask({.title = tr("ACTIVITY_BALLOON_TEXT_10"),
         .item = Balloons::dart(),
         .most = most,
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
