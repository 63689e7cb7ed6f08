#include "game/activities/wishes/candles.h"

#include "base/tables/misc.h"
#include "base/widgets/price_button.h"
#include "engine/widgets/gauge.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/wishes/ranked_activity.h"
#include "game/activities/wishes/wish_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/WishCandleType.h"
#include "names/mid.h"

namespace vyn {

Candles::Candles() : EventModel(Activities::NewCandle) {}
MODEL(Candles)

int64_t Candles::lit(int wish) const { return fieldAt(details(), placeOf(wish)).integer(); }
std::string Candles::placeOf(int wish) {
  return "wish_info." + std::to_string(wish) + ".wish_times";
}
int Candles::candlesPerWish() { return tables::misc->activityServerCandleTotal; }
int Candles::item() { return tables::misc->activityServerCandleItem; }
int64_t Candles::held() { return itemCount(item()); }

void Candles::light(int wish, int type, Done done) {
  ask(mid::ACTIVITY_NEW_CANDLE_WISH, {{"wish_type", type}, {"id", wish}})
      .spend(item(), type == WishCandleType::candle ? 1 : 0)
      .grant("awards")
      .onOk([this, wish](const Value& reply) {
        change([&](Value& details) {
          const Value& lit = reply["wish_info"]["wish_times"];
          if (!lit.isNothing()) setField(details, placeOf(wish), lit);
          addToField(details, "base_info.wish_times", 1);
        });
      })
      .then(std::move(done));
}

namespace {

// -- The activity. Its page pays for candles lit, and brings new ones each day.

// Added to the ids of these steps, which stay above those of the rewards for lit candles.
constexpr int ofDeeds = 100, ofEvents = 200;

AwardSteps candleSteps(const ActivityFacts& facts) {
  AwardSteps steps;
  const ActivityCandleDropsTable& deeds = *tables::activityCandleDrops;
  for (int id : deeds.ids()) {
    steps.push_back({.id = ofDeeds + id,
                     .text = deeds.name(id),
                     .items = dropboxRewards(deeds.dropbox(id)),
                     .progress = entryAt(facts["deeds"], id),
                     .target = deeds.num(id),
                     .isDaily = true,
                     .counter = "found." + std::to_string(id)});
  }
  const ActivityCandleTable& events = *tables::activityAnniversaryCandle;
  for (int id : events.ids()) {
    steps.push_back({.id = ofEvents + id,
                     .text = events.name(id),
                     .items = {{Candles::item(), 1}},
                     .isOpen = hasValue(entryAt(facts["events"], id), 1),
                     .isDaily = true,
                     .counter = "found_beside." + std::to_string(id)});
  }
  const ActivityCandlePersonRewardTable& points = *tables::activityCandlePersonReward;
  for (int id : points.ids()) {
    steps.push_back({.id = id,
                     .text = tr("ACTIVITY_SERVER_AWARD_TEXT_1", points.point(id)),
                     .gifts = {points.gift(id)},
                     .progress = facts["base_info"]["wish_times"],
                     .target = points.point(id),
                     .counter = "is_awards." + std::to_string(id)});
  }
  return steps;
}

std::vector<ActivityCount> deedsForCandles() {
  const ActivityCandleDropsTable& table = *tables::activityCandleDrops;
  std::vector<ActivityCount> counts;
  for (int id : table.ids()) {
    counts.push_back({.place = "deeds." + std::to_string(id),
                      .deed = table.goal.deed(id),
                      .kind = table.goal.kind(id),
                      .id = table.goal.id(id),
                      .isDaily = true,
                      .max = table.num(id)});
  }
  return counts;
}

const Registered<Activity> lake{
    {.id = Activities::NewCandle,
     .details = {{"base_info", {{"wish_times", 0}}}, {"deeds", Value::list()}},
     .countsOfTable = deedsForCandles,
     .steps = candleSteps,
     .entries = {{.text = "CANDLE_WISHES", .feature = "candle_wishes"},
                 {.text = "ACTIVITY_RANKS", .feature = "activity_ranks", .isInfoOnly = true},
                 {.feature = "candle_rules", .isInfoOnly = true}},
     .status = [](const Value&) { return tr("WISH_CANDLE_TIPS_3", Candles::held()); }}};

const Registered<RankedActivity> ranksAtTheLake{
    {.id = Activities::NewCandle,
     .score = "base_info.wish_times",
     .scoreTitle = "ACTIVITY_NEW_CANDLE_NUM_TEXT",
     .best = 75,
     .middle = 25,
     .bands = []() -> const Bands& { return tables::activityCandleRangeReward->bands; },
     .prize = [](int band) { return prizeOf(*tables::activityCandleRangeReward, band); }}};

std::vector<Reward> thingsOf(int wish) {
  const ActivityServerCandleTable& table = *tables::activityServerCandle;
  return rewardsOf(table.itemIds(wish), table.itemNums(wish));
}

// -- "candle_wishes": which of them?

void showWishes(const Value& params, const Value&) {
  const auto wishes = [] {
    std::vector<BoardCell> cells;
    for (int wish : tables::activityServerCandle->ids()) {
      const std::vector<Reward> things = thingsOf(wish);
      cells.push_back(
          {.id = wish,
           .reward = things.empty() ? Reward() : things.front(),
           .name = tables::activityServerCandle->name(wish),
           .note = format("%'d/%'d", model<Candles>().lit(wish), Candles::candlesPerWish())});
    }
    return cells;
  };
  const auto choose = [callback = params["callback"]](const BoardCell& cell, const Done&) {
    openWindow("candle_wish", {{"idx", cell.id}, {"callback", callback}});
  };
  openBoard(activityList(),
            {.title = "CANDLE_WISHES",
             .note = [] { return tr("CANDLE_WISHES_NOTE"); },
             .follows = &model<Candles>(),
             .load = [](const Done& loaded) { model<Candles>().load(loaded); },
             .window = "candle_wishes"},
            {.cells = wishes, .tap = choose, .columns = 4});
}
const Registered<Feature> fourWishes{{.name = "candle_wishes", .open = showWishes}};

// -- "candle_wish" {idx, callback}: candles for one of them

class ActivityNewCandleWishWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    wish_ = params["idx"].toInt();
    callback_ = params["callback"];
    follow(candles_);
    const int cost = tables::misc->activityServerCandleCost;
    setTexts({{"title", tables::activityServerCandle->name(wish_)},
              {"text_bottom_2", tr("WISH_CANDLE_TIPS_1", cost)}});
    showRewards(*node("desc_container"), thingsOf(wish_), {.gap = 20});
    node<PriceButton>("btn_wish_diamond")->setPrice(cost);
    onTap("btn_wish_normal", [this] {
      if (!mayWish()) return;
      if (Candles::held() <= 0) return toast(tr("WISH_CANDLE_TIPS_9"));
      light(WishCandleType::candle);
    });
    onTap("btn_wish_diamond", [this, cost] {
      if (!mayWish()) return;
      offer(*this,
            {.cost = {{CRYSTAL_ICON, cost}},
             .words = tr("ACTIVITY_NEW_CANDLE_WISH_DIAMOND_TIPS", cost),
             .checksFundsFirst = true},
            [this] { light(WishCandleType::yuanbao); });
    });
  }

  // Other players light candles at the same time.
  void loadState(Done loaded) override { candles_.load(std::move(loaded)); }
  void showState() override {
    const int64_t lit = candles_.lit(wish_), max = Candles::candlesPerWish();
    node<Gauge>("loading_bar")
        ->setPercent(lit >= max ? 100.f : static_cast<float>(100 * lit / max));
    setTexts({{"text_loading_bar", format("%'d/%'d", lit, max)},
              {"text_bottom_1", tr("WISH_CANDLE_TIPS_3", Candles::held())}});
  }

  // The last second still counts.
  bool mayWish() const {
    const Period period = candles_.period();
    const int64_t now = serverTime().getServerTime();
    const char* refusal = now < period.start       ? "ACTIVITY_NO_OPEN"
                          : now > period.end       ? "WISH_CANDLE_TIPS_11"
                          : candles_.isFull(wish_) ? "WISH_CANDLE_TIPS_8"
                                                   : nullptr;
    if (refusal) toast(tr(refusal));
    return !refusal;
  }

  void light(int type) {
    candles_.light(wish_, type, ifOk([this] { callback_(); }));
  }

  Candles& candles_ = model<Candles>();
  int wish_ = 0;
  Value callback_;
};
WINDOW(ActivityNewCandleWishWindow)

// -- "candle_rules": with what ranks and candles bring

class ActivityNewCandleRuleWindow : public RewardRuleWindow {
  void layout(const Value&) override {
    setTitle(tr("ACTIVITY_SERVER_CANDLE_RULE_TITLE"));
    addText(tr("ACTIVITY_SERVER_CANDLE_RULE_TEXT"));
    addHeading(tr("ACTIVITY_SERVER_CHARGE_TEXT_1"));
    addParagraph(tr("ACTIVITY_SERVER_CHARGE_TEXT_2"));
    const RankedActivity& ranked = RankedActivity::of(Activities::NewCandle);
    addBands(ranked.bands(), ranked.prize,
             {.ownRank = model<Candles>().details()["self_rank"].toInt()});
    addHeading(tr("ACTIVITY_SERVER_CHARGE_TEXT_3"));
    addParagraph(tr("ACTIVITY_SERVER_CHARGE_TEXT_4"));
    const ActivityCandlePersonRewardTable& points = *tables::activityCandlePersonReward;
    for (int id : points.ids()) {
      addRewards(tr("ACTIVITY_SERVER_AWARD_TEXT_1", points.point(id)),
                 getFormatItemsByGiftId(points.gift(id)));
    }
  }
};
WINDOW(ActivityNewCandleRuleWindow)

}  // namespace
}  // namespace vyn
