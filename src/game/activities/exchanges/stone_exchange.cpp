#include "base/tables/gift.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/exchanges/exchange_tables.h"
#include "game/activities/exchanges/stone_pact.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// The Stone Cutter's Bench: spare pieces of heroes become pacts, and pacts buy pieces that are hard
// to find.
namespace vyn {

constexpr int bluePact = 50005148, violetPact = 50005149;

StonePact StonePact::of(int row) {
  const bool isSecond = tables::activityDeExchange->isSx(row) == 1;
  const char* rate = isSecond ? "activity_exchange_sx_rate" : "activity_exchange_nomal_rate";
  return {.stone = tables::hero->stoneID(tables::activityDeExchange->partnerId(row)),
          .pact = isSecond ? violetPact : bluePact,
          .rate = tables::misc->getValue(rate).toInt()};
}

std::string StonePact::timesOf(int row) { return "exchange_times." + std::to_string(row); }

int64_t StonePact::timesLeft(const Value& details, int row) {
  return tables::activityDeExchange->limitTimes(row) - fieldAt(details, timesOf(row)).integer();
}

int StonePact::maxPacts(int64_t times, int64_t stones) const {
  return rate > 0 ? Value(std::min(times, stones / rate)).toInt() : 0;
}

namespace {

// -- The activity. Its page sells pieces for pacts.

struct PactGoods {
  int gift, pact, limit;
};
constexpr PactGoods goods[] = {{90167141, bluePact, 3},
                               {90167142, bluePact, 3},
                               {90167143, bluePact, 3},
                               {90167144, violetPact, 3}};

AwardSteps whatPactsBuy(const ActivityFacts&) {
  AwardSteps steps;
  for (const PactGoods& one : goods) {
    const int id = static_cast<int>(steps.size()) + 1;
    steps.push_back({.id = id,
                     .text = tables::gift->desc(one.gift),
                     .gifts = {one.gift},
                     .cost = {{one.pact, 1}},
                     .limit = one.limit,
                     .counter = "bought." + std::to_string(id)});
  }
  return steps;
}

const Registered<Activity> bench{{.id = Activities::StoneExchange,
                                  .details = {{"exchange_times", Value::list()}},
                                  .steps = whatPactsBuy,
                                  .entries = {{.text = "STONE_OFFERS", .feature = "stone_offers"}},
                                  .status = [](const Value&) {
                                    return tr("STONE_PACTS", itemCount(bluePact),
                                              itemCount(violetPact));
                                  }}};

// -- "stone_offers": whose pieces the stone cutter takes

int64_t timesLeft(int row) {
  return StonePact::timesLeft(activityList().details(Activities::StoneExchange), row);
}

void showOffers(const Value&, const Value&) {
  const auto offers = [] {
    std::vector<BoardCell> cells;
    for (int row : tables::activityDeExchange->ids()) {
      const int64_t left = timesLeft(row);
      const int stone = StonePact::of(row).stone;
      cells.push_back({.id = row,
                       .reward = {stone, itemCount(stone)},
                       .name = tables::hero->name(tables::activityDeExchange->partnerId(row)),
                       .note = tr("STONE_TIMES_LEFT", left),
                       .isDone = left <= 0});
    }
    return cells;
  };
  const auto choose = [](const BoardCell& cell, const Done& done) {
    openWindow("stone_exchange", {{"id", cell.id},
                                  {"times", timesLeft(cell.id)},
                                  {"stone_num", itemCount(StonePact::of(cell.id).stone)},
                                  {"callback", [done] { done(); }}});
  };
  openBoard(activityList(),
            {.title = "STONE_OFFERS",
             .note = [] { return tr("STONE_OFFERS_NOTE"); },
             .follows = &activityList(),
             .window = "stone_offers"},
            {.cells = offers, .tap = choose});
}
const Registered<Feature> stoneOffers{{.name = "stone_offers", .open = showOffers}};

// -- "stone_exchange" {id, times, stone_num, callback}: how many pacts for a hero's pieces? The
// callback gets the `id` and the `count`.

class ActivityDeExchangeWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    row_ = params["id"].toInt();
    pact_ = StonePact::of(row_);
    callback_ = params["callback"];
    max_ = pact_.maxPacts(params["times"].integer(), params["stone_num"].integer());
    setItemAndAddTips(*node("icon_hero"), pact_.stone);
    setItemAndAddTips(*node("icon_item"), pact_.pact);
    setItemBorder(*node("pos_stone"), pact_.stone);
    setTexts({{"txt_hero_name", tables::item->name(pact_.stone)},
              {"txt_item_name", tables::item->name(pact_.pact)},
              {"txt_from", tr("ACTIVITY_1229_TEXT_7", params["stone_num"].integer())},
              {"txt_to", tr("ACTIVITY_1229_TEXT_7", itemCount(pact_.pact))},
              {"txt_rate", tr("ACTIVITY_1229_TEXT_8", pact_.rate)}});
    picker_.nodes = {.minus = "btn_sub", .plus = "btn_add", .max = "btn_max", .count = ""};
    picker_.attach(*this, {.max = max_, .brings = {pact_.pact, 1}}, [this](int count) {
      setTexts({{"txt_use_num", count}, {"txt_qiyueshu_num", count * pact_.rate}});
    });
    follow(selfPlayer());
    onTap("btn_cancel", [this] { close(); });
    onTap("btn_sure", [this] { exchange(); });
  }
  void showState() override { picker_.refresh(); }

  void exchange() {
    if (max_ <= 0) return notice(tr("ACTIVITY_1229_TEXT_9"));
    if (!picker_.check()) return;
    const int count = picker_.count();
    Ask(activityList(), mid::ACTIVITY_STONE_EXCHANGE_BUY, {{"id", row_}, {"time", count}})
        .spend(pact_.stone, int64_t{count} * pact_.rate)
        .grant([](const Value& reply) { return Value::list({reply["awards"]}); })
        .onOk([used = StonePact::timesOf(row_), count](const Value&) {
          activityList().changeDetails(Activities::StoneExchange,
                                       [&](Value& details) { addToField(details, used, count); });
        })
        .then(ifOk([this, count] {
          callback_({{"id", row_}, {"count", count}});
          close();
        }));
  }

  int row_ = 0, max_ = 0;
  StonePact pact_;
  CountPicker picker_;
  Value callback_;
};
WINDOW(ActivityDeExchangeWindow)

}  // namespace
}  // namespace vyn
