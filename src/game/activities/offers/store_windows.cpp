#include "base/tables/gift.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/offers/pack_tables.h"
#include "game/activities/offers/store_offer.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/event.h"

namespace vyn {
namespace {

// "new_push_window": the parcels for a region's first days, with their discount.
class ActivityNewServerPushWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    addBlockLayerWithNoTouchEvent({0, 0, 0, 0});
    list("scroll")->show(tables::newServerPush->ids(),
                         [this](LayoutHost& row, int pack) { showPack(row, pack); });
    updateTimes();
    listen(event::MAIN_TOP_ACTIVITIES, *this, [this](const Event&) { updateTimes(); });
    activityList().onChange(*this, [this] { updateTimes(); });
  }

  void updateTimes() {
    bought_ = flagsIn(activityList().details(Activities::NewServerPush)["buy_times"]);
    for (size_t i = 0; i < tables::newServerPush->size(); ++i) {
      if (const Ref<LayoutHost> row = list("scroll")->cell(i)) showTimes(*row, i + 1);
    }
  }

 private:
  static int placeOf(int pack) {
    const std::vector<int>& packs = tables::newServerPush->ids();
    return static_cast<int>(std::ranges::find(packs, pack) - packs.begin()) + 1;
  }

  void showPack(LayoutHost& row, int pack) {
    const ActivityNewServerPushTable& table = *tables::newServerPush;
    row.setTexts({{"price1", storePrice(table.originalCharge(pack))},
                  {"price2", storePrice(table.charge(pack))},
                  {"limite_txt2", table.buyLimit(pack)},
                  {"name_txt", table.name(pack)}});
    showTimes(row, placeOf(pack));
    Sprite& icon = row.node("item_node")->add(make<Sprite>(table.icon(pack)));
    icon.setAnchor(0, 0.5f);
    icon.setPosition(0, 0);
    showDiscount(*row.node("percent"), table.discount(pack));
    std::vector<Reward> goods = getFormatItemsByGiftId(table.giftId(pack));
    goods.push_back({CRYSTAL_ICON, table.diamond(pack)});
    showRewards(*row.node("goods"), goods, {.gap = 5, .align = 0});
    row.onTap("buy_btn", [this, pack] { buy(pack); }, {.sound = "none"});
  }

  void showTimes(LayoutHost& row, int64_t place) const {
    row.setTexts({{"limite_txt", entryAt(bought_, place).integer()}});
  }

  // Places the digits leftwards from the percent sign, the last one first.
  static void showDiscount(Node& percent, int discount) {
    for (Point at{-30, -3}; discount > 0; discount /= 10, at = at + Point{-23, -3}) {
      Sprite& digit =
          percent.add(make<Sprite>(format("images/color_num/yellow1_%d.png", discount % 10)));
      digit.setPosition(at);
    }
    percent.add(make<Sprite>("images/color_num/yellow1_per.png"));
  }

  void buy(int pack) {
    const AwardStep step = activityList().stepOf(Activities::NewServerPush, placeOf(pack));
    if (!step.offer || step.state() != AwardStep::Ready) return toast(tr("FIREWORK_TEXT_16"));
    playButtonSound();
    storeBuy(*step.offer, model<Charges>().getNewIDs());
  }

  Value bought_;  // how often each was
};
WINDOW(ActivityNewServerPushWindow)

// "month_end_gifts": parcels for a few days, with a limit and the VIP experience that they bring.
class GardenSeedWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    addBlockLayer({.color = {0, 0, 0, 0}});
    setTexts({{"rule_txt", tables::activities->desc(Activities::END_MONTH)}});
    showTime();
    showPacks();
    listen(event::MAIN_TOP_ACTIVITIES, *this, [this](const Event&) { showPacks(); });
    activityList().onChange(*this, [this] { showPacks(); });
  }

 private:
  static Period period() {
    return Period::of(activityList().getActivityInfo(Activities::END_MONTH));
  }

  static std::string whyClosed() {
    return tr(period().state() == Period::State::Before ? "KITE_NOT_OPEN" : "KITE_CLOSED");
  }

  void showTime() {
    const bool runs = period().isRunning();
    setShown({{"down_time", runs}, {"time_tip_txt", !runs}});
    if (!runs) setTexts({{"time_tip_txt", whyClosed()}});
    countdown("down_time", runs ? period().end : period().start,
              {.ended = [this] { after(0, [this] { turnTime(); }); }});
  }
  // At the end the clock stays at zero.
  void turnTime() {
    if (period().isRunning()) showTime();
    showPacks();
  }

  void showPacks() {
    list("scroll")->show(stepsOf(Activities::END_MONTH, "month_end_gifts"),
                         [this](LayoutHost& row, const AwardStep& pack) { showPack(row, pack); });
  }

  void showPack(LayoutHost& row, const AwardStep& pack) {
    const ActivityMonthLimitTable& table = *tables::activityMonthLimit;
    const int id = pack.offer->chargeID;
    const std::string limit =
        pack.limit > 0 ? tr("STICK_BLESS_BUY_LIMIT", pack.taken.value_or(0), pack.limit) : "";
    row.setTexts({{"name_txt", pack.text},
                  {"org_price_txt", tr("ACTIVITY_TIME_LIMIT_4", Value(table.originalCharge(id)))},
                  {"price_txt", tr("ACTIVITY_TIME_LIMIT_4", Value(table.charge(id)))},
                  {"limit_time_txt", limit},
                  {"vip_txt", tr("ACTIVITY1150_VIP_TIP", tables::gift->vipExp(pack.gift()))}});
    showGift(*row.node("reward_container"), pack.gift());
    row.onTap("btn", [pack] { buy(pack); });
    row.button("btn")->setEnabled(pack.limit <= 0 || pack.taken < pack.limit);
  }

  // Items, money, what is drawn by chance, and clothes tickets.
  static void showGift(Node& container, int gift) {
    constexpr int surprise = 0;
    const GiftTable& table = *tables::gift;
    std::vector<Reward> rewards = rewardsOfGift(gift);
    std::erase_if(rewards, [](const Reward& reward) { return reward.id < 0; });
    const bool hasDrops = table.drops(gift).size() > 1 || nth(table.drops(gift), 1) != 0;
    for (const Reward& part :
         {Reward{SKIN_FRAGMENT_ICON, table.skinFragment(gift)},
          Reward{CRYSTAL_ICON, table.crystal(gift)}, Reward{MANA_ICON, table.mana(gift)},
          Reward{surprise, hasDrops}, Reward{SKIN_TICKET_ICON, table.skinCoin(gift)}}) {
      if (part.count > 0) rewards.push_back(part);
    }
    showRewards(container, rewards, {.gap = 5, .align = 0});
    const auto chance = std::ranges::find(rewards, surprise, &Reward::id);
    if (chance == rewards.end()) return;
    Node& icon = *container.find("reward_" + std::to_string(chance - rewards.begin() + 1));
    setSpriteBorder(icon, "images/icon/black_bg.png", {.quality = 0});
    addTips(icon,
            {{"id", BLANK_ICON}, {"name", tr("ACTIVITY_TIME_LIMIT_RANDOM_ITEM")}, {"desc", ""}});
  }

  static void buy(const AwardStep& pack) {
    if (!period().isRunning()) return toast(whyClosed());
    claimStep(Activities::END_MONTH, pack, {});
    closeWindow("activities");
  }
};
WINDOW(GardenSeedWindow)

}  // namespace
}  // namespace vyn
