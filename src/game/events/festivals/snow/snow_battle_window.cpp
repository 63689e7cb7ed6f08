#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/arenas/common/record_list.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/festivals/snow/snow_activity.h"
#include "game/events/festivals/snow/snow_fight.h"
#include "game/events/festivals/snow/snow_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

// "snow_battle": three snowmen of neighbours who can be challenged, and how the player's own
// stands.
class SnowBattleWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("snow_battle_rule"); }});
    follow(snow_);
    onTap("others", [this] { snow_.matchEnemy(ifOk([] {})); });
    onTap("ranks", [this] { showRanks(); });
    onTap("records", [this] { showRecords(); });
    onTap("defense", [] { chooseSnowDefense(); });
  }

  void showState() override {
    const Ref<ActivityHero> snowman = snow_.getHero();
    if (!snowman) return close();
    const int rank = snow_.rank();
    setTexts({{"points", snow_.points()},
              {"rank", rank > 0 ? num2ThousandsStr(rank) : tr("NO_RANK_TEXT")},
              {"horns", horns()},
              {"level", tr("SNOW_LEVEL", snowman->getLevel())}});
    setShown({{"records_news", snow_.details()["arena_info"]["news"].toInt() != 0}});
    list("rivals")->show(snow_.rivals().items(),
                         [this](LayoutHost& cell, const Value& rival) { showRival(cell, rival); });
    std::vector<Ref<Hero>> defenders;
    for (int id : snow_.defense()) {
      if (const Ref<Hero> hero = selfPlayer().getHero(id)) defenders.push_back(hero);
    }
    setTeam(*node("team"), defenders, {},
            {.petPlace = TeamStrip::PetPlace::None, .cell = 70, .gap = 8});
    node("no_team")->setVisible(defenders.empty());
  }

  void showRival(LayoutHost& cell, const Value& rival) {
    const Ref<ActivityHero> snowman = ActivityHero::from(rival["snowman_info"]);
    HeroAnimation& figure = cell.node("stage")->add(getHeroModel(*snowman));
    figure.setScale(0.95f);
    figure.setPosition(cell.node("stage")->contentSize().width / 2, 0);
    setPlayerAvatar(*cell.node("face"), PlayerAvatar::of(rival));
    cell.setTexts({{"name", rival["player_name"]},
                   {"level", tr("SNOW_LEVEL", snowman->getLevel())},
                   {"points", tr("SNOW_POINTS_TO_WIN", rival["win_points"].toInt())}});
    cell.onTap("fight", [this, rival] { challenge(rival); });
  }

  static int64_t horns() { return itemCount(tables::misc->snowmanChallengeItem); }

  void challenge(const Value& rival) {
    if (horns() < 1) return toast(tr("SNOW_NO_HORN"));
    snow_.getFightEnemyInfo(rival["enemy_id"],
                            ifOk([](const Value& reply) { chooseSnowTeam(reply); }));
  }

  void showRanks() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "snow_ranks"},
        [this](Done done) { snow_.getRankInfo(std::move(done)); },
        [this](const Value&) {
          return rankingFromReply(snow_.rankInfo(), "points", tr("ACTIVITY_RANK_POINTS"),
                                  snow_.points());
        });
  }

  void showRecords() {
    snow_.battleRecords(ifOk([this](const Value& reply) {
      openWindow("arena_record", {{"type", CampaignType::SNOW}, {"records", reply["records"]}});
    }));
  }

  SnowActivity& snow_ = model<SnowActivity>();
};
WINDOW(SnowBattleWindow)

// "snow_battle_rule": with the prizes of the ranking.
class SnowBattleRuleWindow : public RewardRuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen({{"title_name", "SNOW_BATTLE_TITLE"}, {"rule", "SNOW_BATTLE_RULE"}});
  }
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::snowRank);
  }
};
WINDOW(SnowBattleRuleWindow)

// -- Past fights

std::optional<RecordLine> lineOf(const Value& record) {
  return RecordLine{opponentOfRecord(record), record["win"].toInt() == 1,
                    tr(record["is_attack"].toInt() == 1 ? "SNOW_ATTACK" : "SNOW_DEFENSE")};
}

template <bool isDataOnly>
void replay(ArenaRecordWindow& window, const Value& record) {
  const auto ask = [&record](Done done) {
    model<SnowActivity>().getReport(record["report_key"].text(), std::move(done));
  };
  window.cache.fetch(window, record["id"], ask, [&window, record](const Value& report) {
    ReplayOptions options = window.replayOptions();
    options.params = {{"campaignType", CampaignType::SNOW},
                      {"battleID", MapBattleID::SNOW_ACTIVITY}};
    replayRecord(report, isDataOnly, record["is_attack"].toInt() != 1, options);
  });
}

const Registered<RecordKind> snowRecords{{.type = CampaignType::SNOW,
                                          .line = lineOf,
                                          .replay = replay<false>,
                                          .showData = replay<true>}};

}  // namespace
}  // namespace vyn
