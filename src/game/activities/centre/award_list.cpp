#include "game/activities/centre/award_list.h"

#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_time.h"
#include "game/shops/recharge/charges.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// A gift to choose shows its first item.
Reward faceOf(int gift) {
  const std::vector<Reward> rewards = rewardsOfGift(gift);
  const auto item = std::ranges::find_if(rewards, [](const Reward& one) { return one.id > 0; });
  if (item != rewards.end()) return *item;
  return rewards.empty() ? Reward() : rewards.front();
}

// Gifts to choose from are shown side by side.
std::vector<Reward> shownRewards(const AwardStep& step) {
  if (!step.isChoice()) return step.rewards();
  std::vector<Reward> faces;
  for (int gift : step.gifts) faces.push_back(faceOf(gift));
  return faces;
}

Claim claimOf(const AwardStep& step) {
  const AwardStep::State state = step.state();
  Claim row{.id = step.id,
            .text = step.text,
            .target = step.target,
            .isClaimed = state == AwardStep::Taken,
            .rewards = shownRewards(step)};
  if (step.limit > 1) row.text += format(" (%d/%d)", step.taken.value_or(0), step.limit);
  // If a step is locked for another reason than its count, the count would only confuse.
  const bool isShort = step.progress && step.progress < step.target;
  row.judge(state != AwardStep::Locked, isShort ? Value(*step.progress) : Value());
  return row;
}

// Shows the time until it opens, or costs more.
void showWait(LayoutHost& cell, const AwardStep& step, const std::function<void()>& due) {
  const AwardStep::State state = step.state();
  const int64_t end = state == AwardStep::Locked  ? step.readyAt
                      : state == AwardStep::Ready ? step.cheaperUntil
                                                  : 0;
  if (end == 0) return;
  // The cell may have been out of view while its time ran out.
  if (end <= serverTime().getServerTime()) return due();
  cell.countdown("wait", end, {.style = DurationStyle::TwoUnits, .ended = due});
}

void showCost(LayoutHost& cell, const AwardStep& step) {
  const bool isShown = (step.offer || !step.cost.empty()) && step.state() != AwardStep::Taken;
  PriceButton& button = *cell.node<PriceButton>("claim");
  button.hidePrice();
  const double former = step.formerPrice;
  cell.setShown({{"former_price", isShown && former > 0}});
  if (!isShown) return;
  cell.setShown({{"gauge", false}});
  cell.setTexts({{"former_price", step.offer ? Value(storePrice(former)) : Value(former)}});
  if (step.offer) return button.setTitle(storePrice(Value(step.offer->price).number()));
  if (step.state() == AwardStep::Ready) button.setTitle(tr("ACTIVITY_BUY"));
  setPrice(button, nth(step.cost, 1));
}

// The daily gift of card holders, for somebody without a card.
bool isForCardsOnly(const AwardStep& step) { return step.counter == "card_gift" && !step.isOpen; }

void leadToCards(LayoutHost& cell) {
  Button& button = *cell.button("claim");
  button.setTitle(tr("ACTIVITY_TO_CARDS"));
  button.setStyle("blue");
  button.setEnabled(true);
  cell.onTap(button, [] { openFeature("vip_recharge"); });
}

Deal dealOf(const AwardStep& step, const std::vector<Reward>& brings) {
  return {.cost = step.cost,
          .brings = brings,
          .words = tr("ACTIVITY_BUY_STEP", priceText(step.cost), step.text)};
}

void chooseGifts(int activity, const AwardStep& step, Done done) {
  std::vector<BoardCell> cells;
  for (int gift : step.gifts) {
    cells.push_back({.id = static_cast<int>(cells.size()) + 1, .reward = faceOf(gift)});
  }
  // More than three are in two rows of equal length, so an odd last one isn't offered.
  const bool hasTwoRows = cells.size() > 3;
  if (hasTwoRows) cells.resize(cells.size() / 2 * 2);
  const size_t columns = hasTwoRows ? cells.size() / 2 : cells.size();
  const bool picksMany = step.picks > 1;
  const auto claim = [=](const std::vector<int>& places, const Done& chosen) {
    const Value choice =
        picksMany ? Value{{"choice_ids", places}} : Value{{"sub_award_id", places.front()}};
    const auto claimed = [=](const Value& reply) {
      chosen(error::OK, reply);
      done(error::OK, reply);
    };
    const auto take = [=] {
      activityList().claim(activity, step, choice, doneIfOk(activityList(), claimed, chosen));
    };
    if (step.cost.empty()) return take();
    std::vector<Reward> brings = step.items;
    for (int place : places) {
      std::ranges::copy(rewardsOfGift(nth(step.gifts, place)), std::back_inserter(brings));
    }
    offer(activityList(), dealOf(step, brings), take);
  };
  openBoard(activityList(),
            {.title = "ACTIVITY_GIFT_CHOICE",
             .note = [=] { return tr(picksMany ? "VIPGIFT_CHOICE_DESC" : "HERO_SELLING_DESC"); },
             .window = "gift_choice"},
            {.cells = [cells] { return cells; },
             .min = step.picks,
             .max = step.picks,
             .choose = claim,
             .caption = "SURE",
             .incomplete = picksMany ? "PLEASE_CHOOSE_ITEMS" : "PLEASE_CHOOSE_HERO",
             .closesAfter = true,
             .columns = static_cast<int>(columns)});
}

}  // namespace

AwardSteps stepsOf(int activity, const std::string& shop) {
  AwardSteps steps = awardStepsOf(ActivityFacts::of(activityList().getActivityInfo(activity)));
  std::erase_if(steps, [&](const AwardStep& step) { return step.shop != shop; });
  return steps;
}

// Two windows of an activity may both count from 1.
static AwardStep stepIn(int activity, const std::string& shop, int id) {
  const AwardSteps steps = stepsOf(activity, shop);
  const auto found = std::ranges::find(steps, id, &AwardStep::id);
  return found == steps.end() ? AwardStep() : *found;
}

std::vector<Claim> claimsOf(int activity, const std::string& shop) {
  std::vector<Claim> rows;
  for (AwardStep& step : stepsOf(activity, shop)) {
    step.taken = step.taken.value_or(0);
    rows.push_back(claimOf(step));
  }
  return rows;
}

ExchangeShop shopOfSteps(int activity, const std::string& shop, const std::string& money) {
  const auto points = [activity, shop] {
    const AwardSteps steps = stepsOf(activity, shop);
    return steps.empty() ? Value()
                         : fieldAt(activityList().details(activity), steps.front().points.place);
  };
  const auto goods = [activity, shop] {
    std::vector<Goods> all;
    for (const AwardStep& step : stepsOf(activity, shop)) {
      all.push_back({.id = step.id,
                     .reward = nth(step.rewards(), 1),
                     .price = step.cost.empty() ? step.points.count : step.cost.front().count,
                     .bought = static_cast<int>(step.taken.value_or(0)),
                     .limit = step.limit > 0 ? step.limit : Goods::noLimit,
                     .lock = step.isOpen ? std::string() : step.text});
    }
    return all;
  };
  const auto buy = [activity, shop](const Goods& wanted, int, Done done) {
    activityList().claim(activity, stepIn(activity, shop, wanted.id), {}, done);
  };
  const auto askAboutStep = [activity, shop](Deal& deal, const Goods& wanted, int) {
    const AwardStep step = stepIn(activity, shop, wanted.id);
    deal.brings = step.rewards();
    if (!step.cost.empty()) deal.cost = step.cost;
  };
  return {
      .goods = goods, .money = money, .balance = points, .buy = buy, .adjustDeal = askAboutStep};
}

void claimStep(int activity, const AwardStep& step, Done done) {
  if (step.offer) return storeBuy(*step.offer);
  if (step.isChoice()) return chooseGifts(activity, step, std::move(done));
  auto take = [=] { activityList().claim(activity, step, {}, done); };
  if (step.isExclusive) {
    confirm(tr("ACTIVITY_CHOICE_ASK", step.text), take);
    return;
  }
  if (step.cost.empty()) return take();
  offer(activityList(), dealOf(step, step.rewards()), take);
}

std::function<void(Ask&, int)> claimsRow(int activity, int first) {
  return [activity, first](Ask& ask, int row) {
    const AwardStep taken = activityList().stepOf(activity, first + row);
    const auto brought = [goods = listOf(taken.rewards())](const Value& reply) {
      return reply.has("awards") ? reply["awards"] : goods;
    };
    ask.grant(brought).onOk(activityList().claims(activity, taken));
  };
}

void showAwardList(LayoutHost& host, int activity, const std::function<void()>& changed) {
  std::vector<Claim> rows;
  std::map<int, AwardStep> steps;
  for (const AwardStep& step : stepsOf(activity)) {
    rows.push_back(claimOf(step));
    steps[step.id] = step;
  }
  // The list may be older than the latest record.
  auto claim = [=](const Claim& row, Done done) {
    claimStep(activity, stepIn(activity, {}, row.id), std::move(done));
  };
  const bool isOver = ActivityTime::of(activityList().getActivityInfo(activity)).isFinished();
  auto decorate = [=, &host](LayoutHost& cell, const Claim& row) {
    cell.setShown({{"claim", !row.isClaimed && !isOver}, {"taken", row.isClaimed}});
    if (row.isClaimed) cell.setShown({{"gauge", false}});
    const AwardStep& step = steps.at(row.id);
    showCost(cell, step);
    const bool isEarned = step.target > 0;
    if (step.isExclusive && !isEarned) cell.button("claim")->setTitle(tr("HERO_SELL_CHOOSE"));
    if (!isOver && isForCardsOnly(step)) leadToCards(cell);
    if (!isOver) showWait(cell, step, [&host, changed] { host.after(0, changed); });
  };
  showClaims(host, {.rows = [rows] { return rows; },
                    .claim = claim,
                    .list = "awards",
                    .decorate = decorate,
                    .afterClaim = changed});
}

void scrollToOpenAward(CellList& list, int activity) {
  const AwardSteps steps = stepsOf(activity);
  for (const AwardStep::State state : {AwardStep::Ready, AwardStep::Locked}) {
    const auto found = std::ranges::find(steps, state, &AwardStep::state);
    if (found != steps.end()) {
      return list.scrollToEntry(static_cast<size_t>(found - steps.begin()));
    }
  }
}

}  // namespace vyn
