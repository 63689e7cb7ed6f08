#include <numeric>

#include "base/names/window_names.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/widgets/price_button.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_list.h"
#include "game/battle/team/rent_heroes.h"
#include "game/coop/illusion/illusion.h"
#include "game/coop/illusion/illusion_tables.h"
#include "game/coop/illusion/illusion_views.h"
#include "game/heroes/recommend/recommend_views.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/ColorMode.h"
#include "names/FunctionID.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

bool isBettingOpen() {
  return activityList().isActivityOpen(Activities::IllusionBet) &&
         Period::of(activityList().getActivityInfo(Activities::IllusionBet)).isRunning();
}

std::vector<Reward> rewardsOfTier(int tier) {
  const IllusionAwardTable& table = *tables::illusionAward;
  if (!table.has(tier)) return {};
  std::vector<Reward> rewards = getFormatItemsByIdNums(table.item(tier), table.itemNum(tier));
  rewards.insert(rewards.begin(), {IllusionAwardTable::coinAsset, table.illusionCoin(tier)});
  return rewards;
}

// "illusion": the week's boss, how the player stands against it, and the ways to fight it.
class IllusionWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("illusion_rule"); }});
    onTap("btn_single", [this] { ifAllowed([this] { fightAlone(); }); });
    onTap("btn_coop", [this] { ifAllowed([this] { openRoom(); }); });
    onTap("btn_buy", [this] { offerTry(); });
    onTap("btn_rank", [this] { showRanks(); });
    onTap("btn_bet", [] { openFeature("illusion_bet"); });
    onTap("btn_shop", [] { openFeature("shop", {{"shop_type", ShopType::ILLUSION}}); });
    listen(event::CHECK_MIDDLE_RED_MARK, *this, [this](const Event&) { showStateSoon(); });
  }

  // The game may have ended while the player was in a room.
  void didOpen(const Value&) override {
    if (!std::exchange(illusion_.hasRoom, false)) return;
    illusion_.getRoomInfo(ifOk([this] { illusion_.showRoom(); }));
  }

  void showState() override {
    if (std::exchange(shownBoss_, illusion_.id) != illusion_.id)
      showIllusionBoss(*this, shownBoss_);
    const int rank = illusion_.rank;
    setTexts({{"damage", illusion_.damage},
              {"rank", rank > 0 ? Value(rank) : "-"},
              {"tries", format("%'d/%'d", illusion_.times, illusion_.initTimes)}});
    showRewards(*node("rewards"), rewardsOfTier(rank > 0 ? tables::illusionAward->getID(rank) : 0),
                {.align = 0});
    setShown({{"no_rewards", rank <= 0},
              {"btn_bet", isBettingOpen()},
              {"time", illusion_.changeTime > 0}});  // not every server sends it
    countdown("time", illusion_.changeTime,
              {.text = illusion_.isOpen ? "ILLUSION_LEAVES_IN" : "ILLUSION_COMES_IN",
               .style = DurationStyle::TwoUnits,
               .ended = [this] {
                 // It would lead into a fight against a boss that has left.
                 closeWindow(WindowName::SelectTeamWnd);
                 illusion_.loadIllusionInfos();
               }});
  }

  void ifAllowed(const std::function<void()>& fight) {
    if (!illusion_.isOpen) return toast(tr("ILLUSION_NOT_OPEN"));
    if (illusion_.times > 0) return fight();
    offerTry();
  }

  void fightAlone() {
    selectTeamWithRent(*this, {{"type", SelectTeamType::WORLD_BOSS},
                               {"campaignType", CampaignType::ILLUSION},
                               {"campaignID", illusion_.id},
                               {"battleID", tables::illusionCampaign->fightId(illusion_.id)}});
  }

  void openRoom() {
    illusion_.createHouse({}, ifOk([this] { illusion_.showRoom(); }));
  }

  void offerTry() {
    if (!illusion_.isOpen) return toast(tr("ILLUSION_NOT_OPEN"));
    const int price = tables::refreshCost->illusionBuyCost(illusion_.buyPre + 1);
    if (illusion_.buyPre >= tables::vip->illusionReset(selfPlayer().vip)) {
      return tellSoldOut(tr("ILLUSION_SOLD_OUT"), colorMode());
    }
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("LADDER_BUY_QUESTION", price)},
          [this] { illusion_.buyTimes(ifOk([this] { showState(); })); });
  }

  void showRanks() {
    openWindow("common_rank", {{"rank_list", illusion_.rankList},
                               {"key", "hurt"},
                               {"desc", tr("ILLUSION_BEST")},
                               {"my_rank", {{"rank", illusion_.rank}, {"hurt", illusion_.damage}}},
                               {"colorMode", ColorMode::PURPLE}});
  }

  Illusion& illusion_ = model<Illusion>();
  int shownBoss_ = 0;
};
WINDOW(IllusionWindow)

class IllusionRuleWindow : public RewardRuleWindow {
  void layout(const Value&) override {
    setTitle(tr("ILLUSION_TITLE"));
    addText(tr("ILLUSION_RULE"), '|');
    addBands(tables::illusionAward->bands, rewardsOfTier, {.ownRank = model<Illusion>().rank});
  }
};
WINDOW(IllusionRuleWindow)

// "illusion_bet": gold on the last digit of the week's best damage. Nothing is paid until the
// player places what was set.
class IllusionBetWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("btn_reset", [this] {
      illusion_.betPreSetInfo = illusion_.betInfo;
      showState();
    });
    onTap("btn_place", [this] { place(); });
  }

  // What was raised and not yet placed stays, unless another round has begun.
  void loadState(Done loaded) override {
    const auto raiseAgain = [this, raised = illusion_.betPreSetInfo, placed = illusion_.betInfo] {
      if (!std::ranges::equal(placed, illusion_.betInfo, std::less_equal())) return;
      std::ranges::transform(raised, illusion_.betInfo, illusion_.betPreSetInfo.begin(),
                             [](int wanted, int now) { return std::max(wanted, now); });
    };
    BaseWindow::loadState(loaded.after(*this, raiseAgain));
  }

  void showState() override {
    const bool isOpen = illusion_.isBetOpen;
    list("slots")->showCount(Illusion::betSlots, [this](LayoutHost& cell, size_t slot) {
      const int added = illusion_.betPreSetInfo[slot] - illusion_.betInfo[slot];
      cell.setTexts({{"digit", slot},
                     {"placed", illusion_.betInfo[slot]},
                     {"added", added > 0 ? format("+%'d", added) : ""}});
      cell.onTap("raise", [this, slot] { raise(slot); });
    });
    setShown({{"betting", isOpen}, {"closed", !isOpen}});
    for (const char* name : {"btn_reset", "btn_place"}) button(name)->setEnabled(unsent() > 0);
    PriceButton& place = *node<PriceButton>("btn_place");
    if (unsent() > 0) return place.setPrice(unsent());
    place.hidePrice();
  }

  int64_t unsent() const {
    const auto sum = [](const std::vector<int>& bets) {
      return std::accumulate(bets.begin(), bets.end(), int64_t{0});
    };
    return sum(illusion_.betPreSetInfo) - sum(illusion_.betInfo);
  }

  void raise(size_t slot) {
    if (!illusion_.isBetOpen) return toast(tr("ILLUSION_BET_CLOSED"));
    const int min = tables::misc->illusionBetDownLimit;
    const int max = tables::misc->illusionBetUpLimit - illusion_.betPreSetInfo[slot];
    if (max < min) return toast(tr("ILLUSION_BET_FULL"));
    askCount(*this,
             {.title = tr("ILLUSION_BET_ON", slot),
              .start = min,
              .min = min,
              .step = min,
              .max = max,
              .price = 1,
              .money = "mana"},
             [this, slot](int gold) {
               illusion_.betPreSetInfo[slot] += gold;
               showState();
             });
  }

  void place() {
    if (!checkFunds({{MANA_ICON, unsent()}})) return;
    illusion_.setIllusionBet(ifOk([this] {
      toast(tr("ILLUSION_BET_PLACED"));
      showState();
    }));
  }

  Illusion& illusion_ = model<Illusion>();
};
WINDOW(IllusionBetWindow)

// -- The ways in, and back

const Registered<Feature> illusionFeature{
    {.name = "illusion", .function = FunctionID::ID_ILLUSION, .load = [](Done done) {
       model<Illusion>().loadIllusionInfos(done);
     }}};
const Registered<Feature> betFeature{
    {.name = "illusion_bet", .load = [](Done done) { model<Illusion>().getBetInfo(done); }}};

const Registered<HomeButton> illusionButton{
    {.id = "illusion",
     .place = "wonders",
     .order = 60,
     .text = "ILLUSION_TITLE",
     .picture = "images/icon/function/illusion.png",
     .function = FunctionID::ID_ILLUSION,
     .hasNews = [] { return model<Illusion>().isOpen && model<Illusion>().times > 0; }}};
const Registered<Activity> illusionBets{
    {.id = Activities::IllusionBet,
     .entries = {{.text = "ILLUSION_BET", .feature = "illusion_bet"}}}};

const Registered<ReopenAfterBattle> illusionRestore{
    {.names = {"illusion"}, .open = [](auto&, auto&) {
       openWindow("illusion");
       model<Illusion>().loadIllusionInfos();
     }}};

const Registered<IllusionStageNames> illusionNames{
    {[](int boss) { return tables::illusionCampaign->name(boss); }}};

}  // namespace
}  // namespace vyn
