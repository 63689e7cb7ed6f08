#include "base/pictures/effect.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/common/parade.h"
#include "game/events/festivals/summer/summer.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"

// The goldfish pond: its hut with nets, errands and the shop, and the water itself.
namespace vyn {
namespace {

int paperNet() { return tables::misc->summerGoldFishNetItem; }
int silkNet() { return tables::misc->summerGoldFishSuperNetItem; }

void buyNets(BaseWindow& window) {
  const MiscTable& misc = *tables::misc;
  offer(window,
        {.cost = {{CRYSTAL_ICON, misc.summerGoldFishBuyCost}},
         .brings = {{paperNet(), misc.summerGoldFishBuyNum}},
         .words = tr("SUMMER_BUY_NETS", misc.summerGoldFishBuyCost, misc.summerGoldFishBuyNum)},
        [] { model<Summer>().buyNet(); });
}

// "summer_fish": the hut at the pond.
class SummerFishWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("summer_pond_rule"); }});
    follow(summer_);
    onTap("buy", [this] { buyNets(*this); });
    onTap("pond", [this] { openWindow("summer_fishing"); });
    onTap("shop", [this] { openGoods(); });
    onTap("ranks", [this] { showRanks(); });
  }

  void showState() override {
    setTexts({{"nets", itemCount(paperNet())},
              {"super_nets", itemCount(silkNet())},
              {"points", summer_.points()}});
    showClaims(*this, {.rows = [this] { return errands(); },
                       .claim = [this](const Claim& row,
                                       Done done) { summer_.getReward(row.id, std::move(done)); },
                       .readyFirst = true});
  }

  std::vector<Claim> errands() const {
    const ActivitySummerTaskTable& table = *tables::activitySummerTask;
    std::vector<Claim> rows;
    for (const Value& task : summer_.tasks()) {
      const int id = task["task_id"].toInt();
      rows.push_back({.id = id,
                      .text = table.desc(id),
                      .progress = task["count"].integer(),
                      .target = table.taskNum(id),
                      .rewards = rewardsOfGift(table.gift(id))});
    }
    return rows;
  }

  void openGoods() {
    const auto goods = [this] {
      const ActivitySummerGoldfishShopTable& shop = *tables::activitySummerGoldfishShop;
      std::vector<Goods> all;
      for (int row : shop.ids()) {
        const bool isOpen = selfPlayer().vip >= shop.vipLimit(row);
        all.push_back({.id = row,
                       .reward = {shop.item(row), shop.num(row)},
                       .price = shop.pt(row),
                       .bought = summer_.bought(row),
                       .limit = shop.buyLimit(row),
                       .lock = isOpen ? "" : tr("SUMMER_FROM_VIP", shop.vipLimit(row))});
      }
      return all;
    };
    openShop(
        *this, {.title = "SUMMER_SHOP", .follows = &summer_, .window = "summer_shop"},
        {.goods = goods,
         .money = "windows/summer/point.png",
         .balance = [this] { return summer_.details()["goldfish_info"]["points"]; },
         .buy = [this](const Goods& offer, int count,
                       Done done) { summer_.buyGoldfishItem(offer.id, count, std::move(done)); },
         .steps = {ExchangeShop::Affordable, ExchangeShop::InStock, ExchangeShop::Count}});
  }

  void showRanks() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "summer_ranks"},
        [this](Done done) { summer_.getGoldfishRankList(std::move(done)); },
        [this](const Value&) {
          return rankingFromReply(summer_.fishingRankInfo(), "total_point",
                                  tr("ACTIVITY_RANK_POINTS"), summer_.totalPoint());
        });
  }

  Summer& summer_ = model<Summer>();
};
WINDOW(SummerFishWindow)

// "summer_pond_rule": with what the best anglers get.
class SummerPondRuleWindow : public RewardRuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen({{"title_name", "SUMMER_POND_TITLE"}, {"rule", "SUMMER_POND_RULE"}});
  }
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    const MiscTable& misc = *tables::misc;
    addRewards(rankTitle(1, misc.summerGoldFishRankNum),
               rewardsOfGift(misc.summerGoldFishTopReward));
  }
};
WINDOW(SummerPondRuleWindow)

// "summer_fishing": the water. A tap on a goldfish dips the chosen net.
class SummerFishingWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("summer_pond_rule"); }});
    follow(summer_);
    tabs("net")->setTabs({tables::item->name(paperNet()), tables::item->name(silkNet())},
                         [this](size_t kind) { net_ = kind == 0 ? paperNet() : silkNet(); });
    tabs("net")->choose(0);
    onTap("buy", [this] { buyNets(*this); });
    pond_ = node("pond")->add(
        make<Parade>(node("pond")->contentSize(),
                     Parade::Setup{.lanes = 4,
                                   .next = [] { return goldfish(); },
                                   .tapped = [this](Parade::Passer& fish) { dip(fish); }}));
  }

  void showState() override {
    setTexts({{"nets", itemCount(paperNet())},
              {"super_nets", itemCount(silkNet())},
              {"points", summer_.points()}});
    const ActivitySummerGoldfishTable& table = *tables::activitySummerGoldfish;
    std::vector<int> kinds;
    for (int order = 1; order <= table.fishCount(); ++order) {
      kinds.push_back(table.getIdByOrder(order));
    }
    list("kinds")->show(kinds, [this, &table](LayoutHost& cell, int fish) {
      cell.picture("icon")->setPicture("windows/summer/" + table.color(fish) + ".png");
      cell.setTexts({{"caught", summer_.caught(fish)}, {"pt", tr("SUMMER_PT", table.pt(fish))}});
    });
  }

  static Parade::Next goldfish() {
    const ActivitySummerGoldfishTable& table = *tables::activitySummerGoldfish;
    const std::vector<double> sums = table.appearAccumulateRate();
    const double lot = dice().real() * nth(sums, static_cast<int>(sums.size()));
    const auto found = std::ranges::upper_bound(sums, lot);
    const int fish =
        std::min(static_cast<int>(found - sums.begin()) + 1, static_cast<int>(sums.size()));
    const Ref<SpineEffect> figure =
        createEffect("skeletons/ui_effect/activity_summer/" + table.color(fish), 0.62f);
    figure->play({}, true, {}, "idle");
    // The rarer, the faster.
    return {fish, figure, 5 + table.catchRate(fish) / 12};
  }

  void dip(Parade::Passer& fish) {
    if (itemCount(net_) < 1) return toast(tr("SUMMER_NO_NET"));
    if (std::exchange(isDipping_, true)) return;
    playSound("pond_dip");
    Sprite& net = pond_->add(make<Sprite>("windows/summer/net.png"), 50);
    net.setAnchor(0.5f, 0.5f);
    net.setPosition(fish.position() + Point{30, 60});
    net.run(sequence(ease(Ease::QuadOut, moveBy(0.2, {-20, -50})), fadeOut(0.25), removeSelf()));
    summer_.catchFish(fish.id, net_,
                      {*this, [this, aim = Weak<Parade::Passer>(&fish), before = summer_.points()](
                                  int code, const Value&) {
                         isDipping_ = false;
                         if (code == error::OK) lift(aim.lock(), summer_.points() > before);
                       }});
  }

  void lift(const Ref<Parade::Passer>& fish, bool isCaught) {
    if (!fish) return;
    if (isCaught) playSound("pond_caught");
    pond_->say(isCaught ? tr("SUMMER_CAUGHT", tables::activitySummerGoldfish->pt(fish->id))
                        : tr("SUMMER_MISSED"),
               fish->position());
    if (isCaught) return fish->vanish();
    fish->turnAway();
  }

  Summer& summer_ = model<Summer>();
  Ref<Parade> pond_;
  int net_ = 0;
  bool isDipping_ = false;
};
WINDOW(SummerFishingWindow)

}  // namespace
}  // namespace vyn
