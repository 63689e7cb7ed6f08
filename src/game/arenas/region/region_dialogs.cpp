// Missions, boosts and scores.
#include "base/tables/hero.h"
#include "base/text/progress.h"
#include "game/arenas/common/record_list.h"
#include "game/arenas/region/region_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_rules.h"
#include "game/battle/team/team_sources.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/preloaded.h"
#include "names/CampaignType.h"
#include "names/RegionArenaMode.h"
#include "names/event.h"

namespace vyn {

Value battleScoresParams(const Value& reply) {
  const Value& info = reply["arena_info"];
  return {{"herosInfo", reply["partner_info"]},
          {"totalFight", info["total_fight"]},
          {"winFight", info["win_times"]},
          {"kingPoint", info["point"]}};
}

void loadBattleScores(Done done) {
  RegionArena& region = model<RegionArena>();
  const auto addReports = [&region, done](const Value& scores) {
    region.getFightReports(
        {region, [done, scores](int ended, const Value& reply) {
           done(ended, battleScoresParams(scores).set("reports", reply["records"].items()));
         }});
  };
  region.getBattleScoresInfo(doneIfOk(region, addReports, done));
}

namespace {

class RegionMissionsWindow : public BaseWindow {
  void willOpen(const Value&) override { follow(region_); }

  void showState() override {
    list("list")->show(region_.missions.items(),
                       [this](LayoutHost& cell, const Value& mission) { fill(cell, mission); });
  }

  void fill(LayoutHost& cell, const Value& mission) {
    const RegionMissionTable& table = *tables::regionMission;
    const int id = mission["mission_id"].toInt(), needed = table.taskNum(id);
    const int count = mission["count"].toInt();
    const bool mayGiveUp = serverTime().getServerTime() >= region_.missionTime;
    cell.picture("icon")->setPicture(table.icon(id));
    cell.setTexts({{"desc", table.desc(id)},
                   {"progress", progressText(count, needed)},
                   {"coins", table.kingCoin(id)}});
    cell.setShown({{"claim_btn", count >= needed}, {"give_up_btn", count < needed && mayGiveUp}});
    const Value request{{"mission_id", id}};
    cell.onTap("claim_btn", [this, request, coins = table.kingCoin(id)] {
      region_.getMissionAwards(request, ifOk([this, coins] {
                                 toast(tr("REGION_MISSION_PAID", coins));
                                 reload();
                               }));
    });
    cell.onTap("give_up_btn", [this, request] {
      confirm(tr("REGION_MISSION_GIVE_UP_ASK"),
              [this, request] { region_.giveUpRegionMission(request, ifOk([this] { reload(); })); },
              {{"until", serverTime().nextDay()}});  // tomorrow there are others
    });
  }

  void reload() {
    region_.getRegionArenaInfo(ifOk([] { dispatchEvent(event::CHECK_MIDDLE_RED_MARK); }));
  }

  RegionArena& region_ = model<RegionArena>();
};
WINDOW(RegionMissionsWindow)

// Crown coins buy a boost for a hero whom the server draws.
class RegionExchangeWindow : public BaseWindow {
  void willOpen(const Value&) override { follow(region_); }

  void showState() override {
    list("offers")->show(tables::regionExchange->ids(),
                         [this](LayoutHost& cell, int type) { fillOffer(cell, type); });
    const std::vector<Ref<Hero>> roster = regionRoster(selfPlayer().getHeros(), region_.awards);
    std::vector<Ref<Hero>> boosted;
    for (const Value& award : region_.awards) {
      if (Ref<Hero> hero = checkHeroExit(roster, award["table_id"].toInt()))
        boosted.push_back(hero);
    }
    list("boosted")->show(boosted, [](LayoutHost& cell, const Ref<Hero>& hero) {
      setAvatarBorderNewUI(*hero, *cell.node("face"));
    });
  }

  void fillOffer(LayoutHost& cell, int type) {
    const RegionExchangeTable& table = *tables::regionExchange;
    const int bought = region_.exchangeTimes.at(static_cast<size_t>(type - 1));
    const std::optional<int> cost = table.nextCost(type, bought);
    cell.picture("icon")->setPicture(table.getIcon(type));
    cell.setTexts({{"name", table.getName(type)},
                   {"bought", format("%'d/%'d", bought, table.getCost(type).size())},
                   {"cost", cost.value_or(0)}});
    cell.setShown({{"buy_btn", cost.has_value()}});
    cell.onTap("buy_btn", [this, type, cost] { buy(type, *cost); });
  }

  void buy(int type, int cost) {
    if (selfPlayer().kingCoin < cost) return toast(tr("REGION_EXCHANGE_TOO_DEAR"));
    region_.getExchangeAwards(
        {{"exchange_type", type}}, ifOk([this, type](const Value& reply) {
          const int hero = reply["award"]["table_id"].toInt();
          toast(tr(format("REGION_EXCHANGE_DONE%d", type), tables::hero->name(hero)));
          showState();
        }));
  }

  RegionArena& region_ = model<RegionArena>();
};
WINDOW(RegionExchangeWindow)

// A player's season: herosInfo, totalFight, winFight and kingPoint. The player's own also has the
// list of fights as `reports`, those that were fetched as `records`, and its tab as `mode`.
class BattleScoresWindow : public Preloaded<> {
  enum Mode { Heroes = 1, Fights };

  void willOpen(const Value& params) override {
    params_ = params;
    cache_.reports = params["records"];
    std::vector<std::string> titles{tr("REGION_SCORES_HEROES")};
    if (isOwn()) titles.push_back(tr("FIGHT_RECORD"));
    tabs("tabs")->setTabs(titles, [this](size_t) { showState(); });
    tabs("tabs")->highlight(params["mode"].toInt() == Fights && isOwn() ? 1 : 0);
  }

  // Others may attack at any time.
  void reloadState(Done loaded) override {
    if (!isOwn()) return loaded();
    loadBattleScores(ifOk([this, loaded](const Value& params) {
      params_ = params;
      loaded();
    }));
  }

  void showState() override {
    const int fights = params_["totalFight"].toInt(), wins = params_["winFight"].toInt();
    setTexts({{"summary", tr("REGION_SCORES_SUMMARY", params_["kingPoint"].toInt(), wins, fights,
                             winRatio(wins, fights))}});
    if (tabs("tabs")->chosen() == 0) return showHeroes();
    showFights();
  }

  bool isOwn() const { return params_.has("reports"); }

  void showHeroes() {
    std::vector<Value> heroes = params_["herosInfo"].items();
    std::erase_if(heroes,
                  [](const Value& hero) { return !tables::hero->has(hero["table_id"].toInt()); });
    std::ranges::stable_sort(heroes, std::greater(),
                             [](const Value& hero) { return hero["region_arena_times"].toInt(); });
    setShown({{"heroes", true}, {"fights", false}});
    list("heroes")->show(heroes, [](LayoutHost& cell, const Value& record) {
      const Ref<Hero> hero = regionHeroOf(record);
      const int fights = record["region_arena_times"].toInt();
      setAvatarBorderNewUI(*hero, *cell.node("face"));
      cell.setTexts({{"name", hero->getName()},
                     {"figures", tr("REGION_SCORES_HERO", fights,
                                    winRatio(record["win_times"].toInt(), fights))}});
    });
  }

  void showFights() {
    setShown({{"heroes", false}, {"fights", true}});
    list("fights")->show(params_["reports"].items(), [this](LayoutHost& cell, const Value& record) {
      const char* note =
          record["is_attack"].toInt() == 1 ? "REGION_SCORES_ATTACK" : "REGION_SCORES_DEFENCE";
      const int points = record["point"].toInt();
      showRecordLine(cell,
                     {.opponent = opponentOfRecord(record),
                      .hasWon = record["win"].toInt() == 1,
                      .note = tr(note, (points > 0 ? "+" : "") + std::to_string(points))},
                     record["time"]);
      cell.setShown({{"share_btn", false}});
      cell.onTap("replay_btn", [this, record] { replay(record, false); });
      cell.onTap("data_btn", [this, record] { replay(record, true); });
    });
  }

  void replay(const Value& record, bool isDataOnly) {
    const auto ask = [&record](Done done) {
      model<RegionArena>().getFightReport({{"report_key", record["report_key"]}}, done);
    };
    const bool isDefense = record["is_attack"].toInt() != 1;
    cache_.fetch(*this, record["id"], ask, [=, this](const Value& report) {
      replayRecord(
          report, isDataOnly, isDefense,
          {.window = "battle_scores",
           .status = {{"tabMode", Fights},
                      {"records", cache_.reports},
                      {"mode", RegionArenaMode::RANKED}},
           .params = {{"campaignType", CampaignType::REGION_ARENA}, {"isWatchReplay", true}}});
    });
  }

  Value params_;
  ReportCache cache_;
};
WINDOW(BattleScoresWindow)

}  // namespace
}  // namespace vyn
