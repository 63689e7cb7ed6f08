#include "base/pictures/rank_label.h"
#include "base/tables/refresh_cost.h"
#include "base/widgets/price_button.h"
#include "game/activities/centre/activity.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/team/rent_heroes.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/common/ladder_window.h"
#include "game/modes/world_boss/boss_tables.h"
#include "game/modes/world_boss/score_boss.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// "world_boss": the five bosses, of whom one is there each day.
class WorldBossWindow : public LadderWindow {
  void willOpen(const Value&) override { addTopSidebar(*this, {.title = tr("BOSS_WORLD_TITLE")}); }
  Value subject() const override { return boss_.boss_id; }
  void showState() override {
    if (std::exchange(shownBoss_, boss_.boss_id) == boss_.boss_id) return refreshLadder();
    showLadder(boss_.boss_id);
  }

  // They take turns in this order.
  std::string dayOf(int id) const {
    const int days = (table_.ids_.at(id) - lookUp(table_.ids_, boss_.boss_id) + table_.boss_num) %
                     table_.boss_num;
    return days == 0   ? tr("BOSS_TODAY")
           : days == 1 ? tr("BOSS_TOMORROW")
                       : tr("BOSS_IN_DAYS", days);
  }

  std::vector<Rung> rungs() const override {
    std::vector<Rung> all;
    for (int id : table_.boss_id) {
      all.push_back({id, table_.name(id), dayOf(id), id == boss_.boss_id, table_.monsterID(id)});
    }
    // Today's is the first.
    std::rotate(all.begin(), std::ranges::find(all, boss_.boss_id, &Rung::id), all.end());
    return all;
  }

  Panel panelOf(int id) override {
    const bool isHere = id == boss_.boss_id;
    return {
        table_.campaign_name(id),
        table_.campaign_des(id),
        table_.monsterID(id),
        nth(tables::battle->maps(table_.fight_id(id)), 1),
        possibleRewards({table_.stone(id)}),
        isHere ? Fact{"images/icon/function/friends.png", tr("BOSS_BRAVE"), boss_.boss_brave}
               : Fact{"images/icon/function/sign_in.png", tr("BOSS_COMES"), dayOf(id)},
        {{"fight", tr("BOSS_APPROACH"), [this] { openWindow("world_boss_battle_pre"); }, isHere}}};
  }

  const WorldBossTable& table_ = *tables::worldBoss;
  const WorldBoss& boss_ = model<WorldBoss>();
  int shownBoss_ = 0;
};
WINDOW(WorldBossWindow)

// A boss, how the player stands against it, and the buttons to fight, buy, sweep and see the ranks.
class BossPanel : public Preloaded<> {
 protected:
  explicit BossPanel(ScoreBoss& boss) : boss_(boss) {}
  virtual void showRanks() {
    boss_.load(ifOk([this] { openWindow("boss_rank", {{"players", boss_.top_info}}); }));
  }

 private:
  void willOpen(const Value&) override {
    setTexts({{"title", boss_.table().name(boss_.boss_id)},
              {"boss_text", boss_.table().campaign_des(boss_.boss_id)}});
    showStageModel(*node("figure"), {}, boss_.monster_id, 2);
    onTap("fight", [this] { fight(); });
    onTap("buy", [this] { buy(); });
    onTap("sweep", [this] { sweep(); });
    onTap("ranks", [this] { showRanks(); });
  }

  void reloadState(Done loaded) override { boss_.load(loaded); }

  void showState() override {
    setTexts({{"damage", boss_.total_damage},
              {"rank", boss_.total_rank > 0 ? Value(boss_.total_rank) : Value("-")},
              {"tries", boss_.challenge_times}});
    PriceButton& more = *node<PriceButton>("buy");
    more.setMoney("crystal");
    if (price() > 0) {
      more.setPrice(price());
    } else {
      more.hidePrice();
    }
    for (const char* name : {"fight", "sweep"}) button(name)->setEnabled(boss_.challenge_times > 0);
  }

  void fight() {
    selectTeamWithRent(*this, {{"type", SelectTeamType::WORLD_BOSS},
                               {"campaignType", boss_.kind.campaignType},
                               {"campaignID", boss_.boss_id},
                               {"battleID", boss_.table().fight_id(boss_.boss_id)}});
  }

  int price() const { return tables::refreshCost->buyBossCost(boss_.buyBossTimes + 1); }

  void buy() {
    const int price = this->price();
    if (price <= 0) return toast(tr("LADDER_SOLD_OUT"));
    offer(*this, {.cost = {{CRYSTAL_ICON, price}}, .words = tr("LADDER_BUY_QUESTION", price)},
          [this] { boss_.buyTimes(ifOk([this] { showState(); })); });
  }

  void sweep() {
    if (!boss_.can_sweep) return toast(tr("BOSS_SWEEP_LOCKED"));
    boss_.doSweep({{"campaign_id", boss_.boss_id}}, ifOk([this](const Value& reply) {
                    showState();
                    const std::string damage = tr("BOSS_SWEPT", boss_.the_damage);
                    const Value& awards = reply["award"]["awards"];
                    if (awards.empty()) return toast(damage);
                    openWindow("alert_award", {{"awards", awards}, {"name", damage}});
                  }));
  }

  ScoreBoss& boss_;
};

struct WorldBossPanel : BossPanel {
  WorldBossPanel() : BossPanel(model<WorldBoss>()) {}
  void showRanks() override {
    model<WorldBoss>().getRanks(ifOk([this](const Value& players) {
      openWindow("boss_rank", {{"players", players}});
    }));
  }
};
WINDOW(WorldBossPanel)

struct NianBossPanel : BossPanel {
  NianBossPanel() : BossPanel(model<NianBoss>()) {}
};
WINDOW(NianBossPanel)

struct ThiefBossPanel : BossPanel {
  ThiefBossPanel() : BossPanel(model<ThiefBoss>()) {}
  void showRanks() override {
    model<NianBoss>().getThiefRank(ifOk([this](const Value& reply) {
      openWindow("boss_rank", {{"players", reply["rank_list"]}});
    }));
  }
};
WINDOW(ThiefBossPanel)

// "boss_rank": the `players` who have hurt a boss most, the best first.
class BossRankWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    list("ranks")->showCount(params["players"].size(), [players = params["players"]](
                                                           LayoutHost& cell, size_t index) {
      const Value& player = players[index];
      setRankLabel(*cell.node("rank"), static_cast<int>(index) + 1, "middle");
      cell.setTexts({{"name", player["player_name"].text()}, {"damage", player["hurt"].integer()}});
      setPlayerAvatar(*cell.node("face"), PlayerAvatar::of(player));
    });
  }
};
WINDOW(BossRankWindow)

// -- The ways in, and back

template <class Boss>
void loadBoss(Done done) {
  model<Boss>().load(done);
}

const Registered<Feature> worldBossFeature{{.name = "world_boss", .load = loadBoss<WorldBoss>}};
const Registered<Feature> nianFeature{{.name = "nian_boss_battle_pre", .load = loadBoss<NianBoss>}};
const Registered<Feature> thiefFeature{
    {.name = "thief_boss_battle_pre", .load = loadBoss<ThiefBoss>}};

bool areBossesUnlocked() { return selfPlayer().lev >= ScoreBossTable::minLevel; }

const Registered<HomeButton> worldBossButton{{.id = "world_boss",
                                              .place = "trials",
                                              .order = 70,
                                              .text = "BOSS_WORLD_TITLE",
                                              .picture = "images/icon/function/world_boss.png",
                                              .isShown = areBossesUnlocked}};
const Registered<HomeButton> nianButton{{.id = "nian_boss",
                                         .place = "trials",
                                         .order = 80,
                                         .text = "BOSS_NIAN_TITLE",
                                         .picture = "images/icon/function/nian.png",
                                         .feature = "nian_boss_battle_pre",
                                         .isShown = areBossesUnlocked}};
const Registered<Activity> thiefHunt{
    {.id = Activities::ThiefBoss,
     .entries = {{.text = "BOSS_APPROACH", .feature = "thief_boss_battle_pre"}}}};

const Registered<ReopenAfterBattle> worldBossRestore{{.names = {"world_boss_battle_pre"},
                                                      .order = 9,
                                                      .load = loadBoss<WorldBoss>,
                                                      .open = [](auto&, auto&) {
                                                        closeWindow("activities");
                                                        openWindow("world_boss");
                                                        openWindow("world_boss_battle_pre");
                                                      }}};
const Registered<ReopenAfterBattle> nianRestore{
    {.names = {"nian_boss_battle_pre"}, .order = 11, .load = loadBoss<NianBoss>}};
const Registered<ReopenAfterBattle> thiefRestore{
    {.names = {"thief_boss_battle_pre"}, .open = [](auto&, auto&) {
       openFeature("activities", {{"default_table_id", Activities::ThiefBoss}});
     }}};

}  // namespace
}  // namespace vyn
