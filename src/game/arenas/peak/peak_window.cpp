#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/time/minute_clock.h"
#include "base/widgets/price_button.h"
#include "game/arenas/common/rank_rule_window.h"
#include "game/arenas/peak/peak_arena_old.h"
#include "game/arenas/peak/peak_tables.h"
#include "game/arenas/records/fight_reports.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/CheckMiddleRed.h"
#include "names/EconomicType.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Where the player stands, the three teams that defend, and the way to a challenge.
class PeakHall : public BaseWindow {
 public:
  // Shows how the player's last match has ended, once.
  void addResultEffectLayer() {
    const std::optional<Before> before = std::exchange(arena_.unseenResult, {});
    const std::optional<bool> isWon = model<PeakArena>().getTotalResult();
    if (!before || !isWon) return;
    model<PeakArena>().clearTotalResult();
    openWindow("peak_arena_result",
               {{"isWin", *isWon}, {"change", changeSince(*before)}, {"coins", before->coins}});
  }

 protected:
  using Before = PeakModel::Before;
  struct Windows {
    const char *title, *enemies, *teams;
  };
  PeakHall(PeakModel& arena, Windows windows) : arena_(arena), windows_(windows) {}

  virtual void showStanding() = 0;
  virtual std::string changeSince(const Before& before) const = 0;
  virtual void openRules() = 0;
  virtual void openRecords() = 0;
  virtual bool ranksByPoints() const { return true; }
  virtual bool isFree() const { return false; }  // the next match costs no challenge

  void willOpen(const Value&) override {
    addTopSidebar(*this, {.title = tr(windows_.title),
                          .onRule = [this] { openRules(); },
                          .money = {{.money = "top_coin"},
                                    {.type = EconomicType::CRYSTAL, .hasAddButton = true}}});
    onTap("adjust_btn", [this] {
      openWindow(windows_.teams, {{"type", SelectTeamType::PEAK_ARENA},
                                  {"campaignType", CampaignType::SUPER_ARENA}});
    });
    onTap("challenge_btn", [this] { useChallengeButton(); });
    onTap("record_btn", [this] { openRecords(); });
    onTap("rank_btn", [this] { openRanking(); });
    onTap("shop_btn", [] { openFeature("shop", {{"shop_type", ShopType::TOP}}); });
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event& event) {
      if (event["windowName"].view() == windows_.teams) showStateSoon();
    });
    listen(event::CHECK_MIDDLE_RED_MARK, *this, [this](const Event& event) {
      showRedMark();
      if (event["params"].toInt() == CheckMiddleRed::PEAK) reload();
    });
    follow(arena_);
  }

  void showState() override {
    showStanding();
    setTexts({{"region_rank", arena_.getMyRank()}});
    showDefenceTeams();
    updateChallengeBtnTxt();
    showRedMark();
  }

  void reload() {
    arena_.loadPeakArena(ifOk([this] { showState(); }));
  }

  std::string pointsChange(const Before& before) const {
    return tr("PEAK_POINTS_CHANGE", before.point, arena_.getPoint());
  }

 private:
  void showRedMark() { setShown({{"red_point", model<FightReports>().peakArenaRedMarkEnable}}); }

  void showDefenceTeams() {
    list("teams")->show(arena_.defense(), [](LayoutHost& row, const PeakTeam& team, size_t round) {
      row.setTexts({{"title", tr("PEAK_TEAM", round + 1)}});
      showPeakTeam(row, team);
    });
  }

  void openRanking() {
    arena_.getPeakInfo(ifOk([this](const Value& reply) {
      openWindow("common_rank", {{"rank_list", reply["rank_list"]},
                                 {"my_rank", reply["my_rank"]},
                                 {"key", "score"},
                                 {"desc", ranksByPoints() ? tr("LEGEND_WINDOW_POINTS") : ""}});
    }));
  }

  // -- The button

  enum class Offer { Challenge, Purchase, Reset };

  Offer offer() const {
    if (isFree()) return Offer::Challenge;
    if (arena_.getLeftTimes() <= 0) return Offer::Purchase;
    return arena_.cooldownLeft() > 0 ? Offer::Reset : Offer::Challenge;
  }

  // 0 when today's challenges are sold out.
  int price() const {
    if (offer() == Offer::Challenge) return 0;
    return offer() == Offer::Purchase ? tables::refreshCost->peakCost(arena_.getBuyTimes() + 1)
                                      : tables::misc->topRefreshCost;
  }

  void updateChallengeBtnTxt() {
    setTexts({{"left_times", arena_.getLeftTimes()},
              {"challenge_btn", tr(offer() == Offer::Purchase ? "ARENA_BUY_TIME"
                                   : offer() == Offer::Reset  ? "ARENA_RESET_TXT"
                                                              : "ARENA_CHALLENGE")}});
    PriceButton& button = *node<PriceButton>("challenge_btn");
    button.setStyle(price() > 0 ? "gold" : "green");
    if (price() > 0) {
      button.setPrice(price());
    } else {
      button.hidePrice();
    }
    setShown({{"sign", price() == 0 && arena_.cooldownLeft() == 0}});
    countdown("cool_time", [this] { return arena_.cooldownLeft(); },
              {.format = [](int64_t left) { return tr("PEAK_NEXT_MATCH", minuteClock(left)); },
               .atZero = AtZero::Clear,
               .ended = [this] { updateChallengeBtnTxt(); }});
  }

  void useChallengeButton() {
    const int cost = price();
    switch (offer()) {
      case Offer::Purchase:
        if (cost == 0) return toast(tr("PEAK_SOLD_OUT"));
        // Only the server counts the purchases.
        return vyn::offer(*this,
                          {.cost = {{CRYSTAL_ICON, cost}}, .words = tr("PEAK_BUY_ALERT", cost)},
                          [this] { arena_.buyChallengeTimes(ifOk([this] { reload(); })); });
      case Offer::Reset:
        return vyn::offer(*this,
                          {.cost = {{CRYSTAL_ICON, cost}},
                           .words = tr("ARENA_RESET_ALERT", cost),
                           .until = serverTime().getServerTime() + arena_.cooldownLeft()},
                          [this] { arena_.resetCoolTime(ifOk([this] { showState(); })); });
      case Offer::Challenge:
        if (arena_.cooldownLeft() > 0) return toast(tr("TIME_TOO_EARLY"));
        // Loads new opponents: those of an earlier visit may have moved, and in promotion matches
        // the player can't change them.
        return arena_.refreshEnemies(ifOk([this] { openWindow(windows_.enemies); }));
    }
  }

  PeakModel& arena_;
  const Windows windows_;
};

class PeakArenaWindow : public PeakHall {
 public:
  PeakArenaWindow()
      : PeakHall(model<PeakArena>(), {"PEAK_TITLE", "change_enemy", "select_team_peak"}) {}

 private:
  void willOpen(const Value& params) override {
    PeakHall::willOpen(params);
    onTap("old_btn", [] { openFeature("peak_arena_old"); });
  }

  // The first of a ladder has nobody to challenge, and needs to buy nothing for it.
  bool isFree() const override {
    return peak_.isInPromotion() || (!ranksByPoints() && peak_.rank == 1);
  }
  bool ranksByPoints() const override {
    return levels_.type(peak_.level) == PeakArenaRankTable::ByPoints;
  }

  void showStanding() override {
    setTexts({{"level_name", levels_.name(peak_.level)},
              {"standing_title", tr(ranksByPoints() ? "LEGEND_WINDOW_POINTS" : "MY_RANKING")},
              {"standing", ranksByPoints() ? peak_.point : peak_.rank}});
    stopCountdown("promotion_end");
    setTexts({{"goal", goal()}, {"promotion_end", ""}});
    if (!peak_.isInPromotion()) return;
    countdown("promotion_end", peak_.promoEndTime,
              {.text = "PEAK_PROMOTION_ENDS", .style = DurationStyle::TwoUnits, .ended = [this] {
                 reload();
               }});
  }

  std::string goal() const {
    if (ranksByPoints()) return tr("PEAK_GOAL_TOP", peak_.rank);
    if (!peak_.isInPromotion()) return wayToPromotion();
    return tr("PEAK_PROMOTION_SCORE", peak_.promoteWin, peak_.promoteTimes - peak_.promoteWin,
              levels_.winsNeeded(peak_.level));
  }

  // The best get another chance with each win, and with each new day.
  std::string wayToPromotion() const {
    const int last = levels_.score(peak_.level);
    if (peak_.rank > last) return tr("PEAK_GOAL", last);
    return tr(peak_.rank > 1 ? "PEAK_GOAL_NEAR" : "PEAK_GOAL_FIRST");
  }

  std::string changeSince(const Before& before) const override {
    if (before.level < peak_.level) return tr("PEAK_PROMOTED", levels_.name(peak_.level));
    if (ranksByPoints()) return pointsChange(before);
    if (before.rank != peak_.rank) return tr("PEAK_RANK_CHANGE", before.rank, peak_.rank);
    return peak_.isInPromotion() ? goal() : tr("PEAK_RANK_KEPT", peak_.rank);
  }

  void openRules() override { openWindow("peak_arena_rule", {{"rank", peak_.myRank}}); }

  void openRecords() override {
    peak_.getPeakRecordsList(ifOk([this](const Value& reply) {
      openWindow("arena_record",
                 {{"type", CampaignType::SUPER_ARENA}, {"records", reply["records"]}});
    }));
  }

  PeakArena& peak_ = model<PeakArena>();
  const PeakArenaRankTable& levels_ = *tables::peakArenaRank;
};
WINDOW(PeakArenaWindow)

class PeakArenaOldWindow : public PeakHall {
 public:
  PeakArenaOldWindow()
      : PeakHall(model<PeakArenaOld>(),
                 {"PEAK_OLD_TITLE", "change_enemy_old", "select_team_peak_old"}) {}

 private:
  void showStanding() override {
    setShown({{"old_btn", false}});
    setTexts({{"level_name", tr("PEAK_OLD_TITLE")},
              {"standing_title", tr("LEGEND_WINDOW_POINTS")},
              {"standing", old_.getPoint()},
              {"goal", tr("PEAK_GOAL_OLD")}});
  }

  std::string changeSince(const Before& before) const override { return pointsChange(before); }

  void openRules() override {
    openWindow("new_text_rule", {{"title_name", "PEAK_OLD_TITLE"}, {"rule", "PEAK_OLD_RULE"}});
  }

  void openRecords() override {
    old_.getPeakRecords(ifOk([this] {
      openWindow("arena_record",
                 {{"type", CampaignType::SUPER_ARENA_OLD}, {"records", old_.getRecords()}});
    }));
  }

  PeakArenaOld& old_ = model<PeakArenaOld>();
};
WINDOW(PeakArenaOldWindow)

// Takes isWin, the text of the `change` and the coins that the match has brought.
class PeakArenaResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const bool isWon = static_cast<bool>(params["isWin"]);
    setTexts({{"outcome", tr(isWon ? "PEAK_MATCH_WON" : "PEAK_MATCH_LOST")},
              {"change", params["change"]}});
    if (!isWon) label("outcome")->setTextColor({195, 203, 230, 255});
    if (const int64_t coins = params["coins"].integer(); coins > 0) {
      showRewards(*node("rewards"), {{peakCoinIcon, coins}});
    }
    node("outcome")->setScale(0);
    node("outcome")->run(sequence(delay(0.15), ease(Ease::BackOut, scaleTo(0.35, 1))));
    onTap("ok_btn", [this] { close(); });
  }
};
WINDOW(PeakArenaResultWindow)

// Takes the player's rank in the region.
class PeakArenaRuleWindow : public RankRuleWindow {
  void layout(const Value& params) override {
    const PeakArenaRewardTable& prizes = *tables::peakArenaReward;
    const int rank = params["rank"].toInt();
    setTitle(tr("PEAK_RULE_TITLE"));
    addOwnRank(tr("PEAK_RULE_OWN_RANK", rank), prizes.dailyRewards(prizes.getID(rank)));
    addSection("PEAK_RULE_MATCHES", "PEAK_RULE_MATCHES_TEXT");
    addSection("PEAK_RULE_LEVELS", "PEAK_RULE_LEVELS_TEXT");
    addSection("PEAK_RULE_DAILY", "PEAK_RULE_DAILY_TEXT");
    addBands(prizes.bands, [&](int id) { return prizes.dailyRewards(id); }, {.ownRank = rank});
    addSection("PEAK_RULE_WEEKLY", "PEAK_RULE_WEEKLY_TEXT");
    const LegendKuafuGiftTable& gifts = *tables::legendKuafuGift;
    for (const int id : gifts.ids()) {
      const int first = gifts.rank(id);
      addRewards(rankTitle(first, id == gifts.getMaxID() ? first : gifts.rank(id + 1) - 1),
                 {{CRYSTAL_ICON, gifts.crystal(id)}, {MANA_ICON, gifts.mana(id)}});
    }
  }
};
WINDOW(PeakArenaRuleWindow)

// -- The ways in

void loadPeak(Done done) { model<PeakArena>().loadPeakArena(done); }
void loadOldPeak(Done done) { model<PeakArenaOld>().loadPeakArena(done); }

void reopenPeakHall(const SuspendedWindow& window, const Value&) {
  const Ref<PeakHall> hall = openWindow(window.name).as<PeakHall>();
  if (hall) hall->addResultEffectLayer();
}

const Registered<Feature> wayToPeak{
    {.name = "peak_arena", .function = peakFunction, .load = loadPeak}};
const Registered<Feature> wayToOldPeak{
    {.name = "peak_arena_old", .function = peakFunction, .load = loadOldPeak}};
const Registered<HomeButton> peakButton{
    {.id = "peak_arena",
     .place = "arena",
     .order = 20,
     .text = "PEAK_TITLE",
     .picture = "images/icon/function/peak.png",
     .function = peakFunction,
     .hasNews = [] { return model<FightReports>().peakArenaRedMarkEnable; }}};
const Registered<ReopenAfterBattle> peakAfterBattle{
    {.names = {"peak_arena"}, .order = 14, .load = loadPeak, .open = reopenPeakHall}};
const Registered<ReopenAfterBattle> oldPeakAfterBattle{
    {.names = {"peak_arena_old"}, .order = 14, .load = loadOldPeak, .open = reopenPeakHall}};

}  // namespace
}  // namespace vyn
