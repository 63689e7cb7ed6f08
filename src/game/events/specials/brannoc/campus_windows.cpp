#include "base/tables/misc.h"
#include "game/arenas/common/record_list.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/specials/brannoc/brannoc_festival.h"
#include "game/events/specials/brannoc/fair_bar.h"
#include "game/events/specials/brannoc/fair_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

// The ring of the fair, where teams of all players meet. The server fights the matches.
namespace vyn {
namespace {

constexpr const char* reportWindow = "brannoc_world_campus_report";

constexpr TeamStrip inOneRow{.petPlace = TeamStrip::PetPlace::None, .cell = 84, .gap = 8};

int64_t matchTickets() { return itemCount(tables::misc->brannocMatchTicket); }

void watchMatch(const Value& report, const std::string& window, const Value& status = {}) {
  replayRecord(report, false, false,
               {.window = window,
                .status = status,
                .params = {{"campaignType", CampaignType::BRANNOC_FESTIVAL}}});
}

// Both teams, how it went, and what it brought.
void showMatch(LayoutHost& window, const Value& match) {
  const int row = ActivityBrannocMatchTable::rowOfStar(match["star"].toInt());
  window.setTexts({{"outcome", tables::activityBrannocMatch->name(row)},
                   {"rival", match["player_name"]},
                   {"coins", match["dollars"]},
                   {"points", tr("BRANNOC_POINTS", match["point"])}});
  setTeam(*window.node("own_team"), festivalTeam(match["own_ids"].integers()), {}, inOneRow);
  setTeam(*window.node("rival_team"), festivalTeam(match["rival_ids"].integers()), {}, inOneRow);
}

// "brannoc_world_campus"
class BrannocCampusWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this,
                  {.onRule = [this] { openWindow("brannoc_campus_rule"); }, .money = fairMoney()});
    follow(fair_);
    onTap("btn_match", [this] {
      if (matchTickets() == 0) return toast(tr("BRANNOC_NO_TICKET"));
      openWindow("brannoc_world_campus_result");
    });
    onTap("btn_record", [this] { showRecords(); });
    onTap("btn_rank", [this] { showRanks(); });
    list("matches")->show(matches_.ids(), [this](LayoutHost& cell, int row) {
      cell.setTexts({{"name", matches_.name(row)},
                     {"coins", fairCoins(fair_.details(), matches_.dollars(row))},
                     {"points", tr("BRANNOC_POINTS", matches_.point(row))}});
    });
  }

  void showState() override {
    setTexts({{"score", fair_.points()}});
    if (std::exchange(shownTeam_, fair_.teamIDs()) != fair_.teamIDs()) showTeam();
  }

  // They wait on the sand: two in front, three behind.
  void showTeam() {
    constexpr Point places[] = {{430, 0}, {210, 0}, {540, 90}, {320, 90}, {100, 90}};
    Node& ring = *node("team");
    ring.removeAllChildren();
    for (size_t i = 0; const Ref<Hero>& hero : fair_.teamHeros()) {
      const Point place = places[i++ % std::size(places)];
      ring.add(getHeroModel(*hero), place.y == 0).setPosition(place);
    }
  }

  void showRecords() {
    fair_.getRecordList(ifOk([this](const Value& reply) {
      openWindow("brannoc_world_campus_record", {{"records", reply["records"]}});
    }));
  }

  void showRanks() {
    openLoadedRanking(*this, {.title = "BRANNOC_RANKS"}, std::cref(fair_.getRankInfo),
                      [](const Value& reply) {
                        return Ranking{.players = reply["rank_list"],
                                       .place = "rank",
                                       .score = "score",
                                       .scoreTitle = tr("JIFEN_TIP"),
                                       .own = reply["self_rank"]};
                      });
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
  const ActivityBrannocMatchTable& matches_ = *tables::activityBrannocMatch;
  std::vector<int> shownTeam_;
};
WINDOW(BrannocCampusWindow)

// "brannoc_campus_rule"
class BrannocCampusRuleWindow : public RewardRuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen({{"title_name", "BRANNOC_CAMPUS"}, {"rule", "BRANNOC_CAMPUS_RULE"}});
  }
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    const ActivityBrannocAwardTable& awards = *tables::activityBrannocAward;
    for (int row : awards.ids()) {
      const std::vector<int>& range = awards.range(row);
      std::vector<Reward> rewards = rewardsOf(awards.item(row), awards.itemNum(row));
      rewards.insert(rewards.begin(),
                     {{CRYSTAL_ICON, awards.diamond(row)}, {MANA_ICON, awards.mana(row)}});
      std::erase_if(rewards, [](const Reward& reward) { return reward.count == 0; });
      addRewards(rankTitle(nth(range, 1), nth(range, 2)), rewards);
    }
  }
};
WINDOW(BrannocCampusRuleWindow)

// "brannoc_world_campus_result": asks for a match as it opens, and shows how it went. A match whose
// reply is lost may have been fought all the same, so the request isn't retried.
class BrannocCampusResultWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setTeam(*node("own_team"), fair_.teamHeros(), {}, inOneRow);
    setTexts({{"outcome", tr("BRANNOC_MATCH_RUNS")}});
    setShown({{"btn_watch", false}, {"btn_ok", false}});
    onTap("btn_ok", [this] { close(); });
    fair_.battle(ifOk([this](const Value& reply) { show(reply); },
                      [this](const Value& reply) { fail(reply); }));
  }

  void show(const Value& match) {
    showMatch(*this, match);
    setShown({{"btn_watch", true}, {"btn_ok", true}});
    onTap("btn_watch", [report = match["report"]] { watchMatch(report, "brannoc_world_campus"); });
  }

  void fail(const Value& reply) {
    if (!reply.has("error_code")) toast(tr("BRANNOC_BATTLE_FAIL"));
    close();
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
};
WINDOW(BrannocCampusResultWindow)

// "brannoc_world_campus_record": the last matches.
class BrannocCampusRecordWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    if (params["records"].isList()) return show(params["records"]);
    load();
  }
  // Opened without the records, the window loads them itself.
  void load() {
    model<BrannocFestival>().getRecordList(
        ifOk([this](const Value& reply) { show(reply["records"]); }));
  }
  void show(const Value& records) {
    list("records")->show(records.items(), [this](LayoutHost& row, const Value& record) {
      const bool hasWon = record["star"].toInt() > 0;
      showRecordLine(row, {.opponent = record, .hasWon = hasWon}, record["time"]);
      row.onTap("look", [this, record] { openWindow(reportWindow, record); });
    });
  }
};
WINDOW(BrannocCampusRecordWindow)

// "brannoc_world_campus_report": both teams of a match, whose record are the params, and the way to
// see it again.
class BrannocCampusReportWindow : public BaseWindow {
  void willOpen(const Value& match) override {
    showMatch(*this, match);
    onTap("btn_ok", [this] { close(); });
    onTap("btn_watch", [this, match] {
      fair_.getBattleReport(match["id"].integer(), ifOk([](const Value& reply) {
                              watchMatch(reply["report"], reportWindow);
                            }));
    });
  }

  BrannocFestival& fair_ = model<BrannocFestival>();
};
WINDOW(BrannocCampusReportWindow)

}  // namespace
}  // namespace vyn
