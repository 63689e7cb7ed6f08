#include "base/data/lists.h"
#include "base/names/state_names.h"
#include "base/storage/small_records.h"
#include "base/tables/misc.h"
#include "base/windows/music.h"
#include "game/activities/centre/award_list.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/fair_bar.h"
#include "game/events/specials/brannoc/running_light.h"
#include "game/events/specials/brannoc/stalls.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/reward_price.h"
#include "game/ui/window.h"
#include "names/Activities.h"

// The fairground at the end of the road: the ring, two raffles, four stalls and the ticket mender.
namespace vyn {
namespace {

// -- The stalls

struct Stall {
  const char* window;
  const char* title;
  int first;  // of its steps
  bool takesStars;
  Request<int> BrannocFestival::*buy;
};
const Stall stalls[] = {
    {"brannoc_goods", "BRANNOC_GOODS", stall::Goods, false, &BrannocFestival::exchangeItems},
    {"brannoc_stars", "BRANNOC_STARS", stall::Stars, true, &BrannocFestival::shopExchange},
    {"brannoc_ostrel", "BRANNOC_OSTREL", stall::Ostrel, false, &BrannocFestival::brannocGetCard},
    {"brannoc_sp", "BRANNOC_SP", stall::Brannocsp, false, &BrannocFestival::exchangeBrannocsp}};

AwardStep stepOf(const Stall& stall, const Goods& goods) {
  return activityList().stepOf(Activities::BrannocFestival, stall.first + goods.id);
}

std::vector<Goods> goodsOf(const Stall& stall) {
  std::vector<Goods> all;
  for (const AwardStep& step : stepsOf(Activities::BrannocFestival, stall.window)) {
    const std::vector<Reward> rewards = step.rewards();
    if (rewards.empty()) continue;
    const int row = step.id - stall.first;
    const int shown =
        stall.first == stall::Goods ? tables::activityBrannocShopItem->showItem(row) : 0;
    const auto best = std::ranges::find(rewards, shown, &Reward::id);
    all.push_back({.id = row,
                   .reward = best == rewards.end() ? nth(rewards, 1) : *best,
                   .price = stall.takesStars ? step.points.count : nth(step.cost, 1).count,
                   .bought = static_cast<int>(step.taken.value_or(0)),
                   .limit = step.limit > 0 ? step.limit : Goods::noLimit,
                   .lock = step.isOpen ? "" : step.text});
  }
  return all;
}

// Some goods cost another currency than the stall's, and some portraits cost stars as well.
void showPrice(const AwardStep& step, LayoutHost& cell) {
  if (step.cost.empty()) return;
  setPrice(*cell.node<PriceButton>("buy"), step.cost.front());
  if (step.points.count > 0 && step.state() == AwardStep::Ready) {
    cell.setTexts({{"limit", step.text}});
  }
}
std::vector<Reward> priceOf(const AwardStep& step) {
  std::vector<Reward> price = step.cost;
  if (step.points.count > 0) price.push_back(coins("fair_star", step.points.count));
  return price;
}

void openStall(const Stall& stall) {
  using Shop = ExchangeShop;
  BrannocFestival& fair = model<BrannocFestival>();
  // Other stalls have prices in several currencies. The balance is in one of them, so it can't tell
  // whether they are affordable.
  std::vector<Shop::Step> steps{Shop::InStock, Shop::Question};
  if (stall.takesStars) steps.insert(steps.begin(), Shop::Affordable);
  const auto buy = [&fair, &stall](const Goods& goods, int, Done done) {
    (fair.*stall.buy)(goods.id, std::move(done));
  };
  openShop(fair, {.title = stall.title, .follows = &fair, .window = stall.window},
           {.goods = [&stall] { return goodsOf(stall); },
            .money = stall.takesStars ? "fair_star" : "brannoc_coin",
            .balance = [&fair] { return fair.details()["lucky_star"]; },
            .buy = buy,
            .steps = steps,
            .adjustDeal =
                [&stall](Deal& deal, const Goods& goods, int) {
                  const AwardStep step = stepOf(stall, goods);
                  deal.cost = priceOf(step);
                  deal.brings = step.rewards();
                },
            .decorate = [&stall](LayoutHost& cell,
                                 const Goods& goods) { showPrice(stepOf(stall, goods), cell); }});
}

// -- "brannoc_door"

class BrannocDoorWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(
        *this, {.rule = "BRANNOC_FAIR_RULE", .ruleTitle = "BRANNOC_GO_FAIR", .money = fairMoney()});
    follow(fair_);
    onTap("campus", [this] { openWindow("brannoc_world_campus"); });
    onTap("raffle", [this] { openWindow("brannoc_raffle"); });
    onTap("mender", [this] { repair(); });
    for (const Stall& stall : stalls) onTap(stall.window, [&stall] { openStall(stall); });
    openDoor();
    playMusic(*this, "brannoc_bgm");
  }

  void showState() override { setTexts({{"torn", tr("BRANNOC_TORN", tornTickets())}}); }

  // Once in each round, the curtain goes up.
  void openDoor() {
    StateVariable& states = db::record<StateVariable>();
    const int64_t player = selfPlayer().playerID, round = fair_.period().start;
    const bool wasSeen = states.getState(player, state::BRANNOC_DOOR_OPEN_TIME).integer() == round;
    node("curtain")->setVisible(!wasSeen);
    if (wasSeen) return;
    states.setState(player, state::BRANNOC_DOOR_OPEN_TIME, round);
    node("curtain")->run(sequence(delay(0.6), moveBy(1.4, {0, 740}), hide()));
  }

  static int64_t tornTickets() { return itemCount(tables::misc->brannocBrokenCard); }

  void repair() {
    const auto price = static_cast<int64_t>(tables::misc->brannocRepairDollar);
    if (tornTickets() == 0) return toast(tr("BRANNOC_NO_TORN"));
    offer(*this, {.cost = {coins("brannoc_coin", price)}, .words = tr("BRANNOC_REPAIR_ASK", price)},
          [this] { fair_.repair(ifOk([this] { showState(); })); });
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
};
WINDOW(BrannocDoorWindow)

// -- "brannoc_raffle"

class BrannocRaffleWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(fair_);
    std::vector<std::string> boards{tr("BRANNOC_RAFFLE_ALL")};
    if (selfPlayer().vip >= tables::misc->brannocVipLimit) {
      boards.push_back(tr("BRANNOC_RAFFLE_VIP"));
    }
    tabs("boards")->setGuard([this](size_t) { return awards_.isNothing(); });
    tabs("boards")->setTabs(boards, [this](size_t board) {
      board_ = board == 0 ? BrannocFestival::Normal : BrannocFestival::Super;
      showState();
    });
    tabs("boards")->choose(0);
    onTap("draw_one", [this] { drawPrizes(1); });
    onTap("draw_five", [this] { drawPrizes(5); });
  }
  void willClose(const Value&) override { showAwards(); }

  // While the light runs, the board stays as it was.
  bool mayShowState() const override { return awards_.isNothing(); }
  void showState() override {
    setTexts(
        {{"coins", selfPlayer().brannocCoin}, {"stars", tr("WHEEL_STARS", fair_.luckyStar())}});
    node<PriceButton>("draw_one")->setPrice(priceFor(1));
    node<PriceButton>("draw_five")->setPrice(priceFor(5));
    setShown({{"light", false}});
    showPrizes();
  }

  Point placeOf(int row) const {
    const BrannocBoardTable& board = raffleBoard(board_ == BrannocFestival::Super);
    return {static_cast<float>(board.x(row)), static_cast<float>(board.y(row))};
  }

  void showPrizes() {
    constexpr float side = 84;
    const BrannocBoardTable& board = raffleBoard(board_ == BrannocFestival::Super);
    const std::vector<int> drawn = fair_.drawnOn(board_);
    Node& table = *node("board");
    table.removeAllChildren();
    for (int row : board.ids()) {
      Node& place = table.add(make<Node>());
      place.setAnchor(0.5f, 0.5f);
      place.setContentSize({side, side});
      place.setPosition(placeOf(row));
      showRewards(place, {{board.itemID(row), board.itemNum(row)}});
      if (isInTable(drawn, row)) place.setOpacity(70);
    }
  }

  int priceFor(int times) const {
    return rafflePrice(fair_.details(), board_ == BrannocFestival::Super, times);
  }

  void drawPrizes(int times) {
    if (!awards_.isNothing()) return;
    if (selfPlayer().brannocCoin < priceFor(times)) return toast(tr("EXCHANGE_TOO_DEAR"));
    fair_.summon(board_, times, ifOk([this](const Value& reply) {
                   awards_ = reply["awards"];
                   const std::vector<int> rows = reply["rows"].integers();
                   runLight(rows.empty() ? 0 : rows.back());
                 }));
  }

  void runLight(int drawn) {
    std::map<int, Point> places;
    for (int row : raffleBoard(board_ == BrannocFestival::Super).ids()) places[row] = placeOf(row);
    vyn::runLight(*node("light"), node("board")->position(), places, drawn, [this] {
      showAwards();
      showState();
    });
  }

  void showAwards() {
    if (awards_.isNothing()) return;
    vyn::openWindow("alert_award", {{"awards", std::exchange(awards_, {})}});
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
  BrannocFestival::Raffle board_ = BrannocFestival::Normal;
  Value awards_;  // in the bag already, and still to be shown
};
WINDOW(BrannocRaffleWindow)

}  // namespace
}  // namespace vyn
