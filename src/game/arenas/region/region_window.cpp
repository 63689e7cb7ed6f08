#include "base/widgets/chosen_tab.h"
#include "game/arenas/region/playoffs.h"
#include "game/arenas/region/region_arena.h"
#include "game/arenas/region/region_casual_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_rules.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/social/friends/social_system.h"
#include "game/ui/icons/player_icon.h"
#include "names/FunctionID.h"

namespace vyn {

void showRegionLevel(LayoutHost& host, int stars) {
  constexpr float size = 40;
  const RegionArenaLevelTable& levels = *tables::regionArenaLevel;
  const int id = levels.idOfStars(stars), room = levels.getlevelStar(id);
  host.picture("badge")->setPicture(format("images/region_arena/level%d.png", levels.getlevel(id)));
  host.setTexts({{"level_name", levels.getName(id)}});
  Node& row = *host.node("stars");
  row.removeAllChildren();
  for (int place = 0; place < room; ++place) {
    const bool isLit = place < stars - levels.getStar(id - 1);
    Sprite& star =
        row.add(make<Sprite>(isLit ? "images/maps/star_on.png" : "images/maps/star_off.png"));
    star.setAnchor(0.5f, 0.5f);
    star.setContentSize({size, size});
    star.setPosition((place - (room - 1) / 2.f) * (size + 4), 0);
  }
}

std::string winRatio(int64_t wins, int64_t fights) {
  return fights > 0 ? std::to_string(wins * 100 / fights) + "%" : "N/A";
}

std::string winCount(int64_t wins, int64_t fights) {
  return fights > 0 ? format("%'d/%'d", wins, fights) : "0";
}

void showContender(LayoutHost& host, const std::string& side, const Value& player) {
  setPlayerAvatar(*host.node(side + "_face"), playerBadge(player));
  host.label(side + "_name")->setText(player["player_name"].text());
  host.label(side + "_home")->setText(player["region_name"].text());
}

void openPointRanking(const std::string& title, const Value& players, const Value& own) {
  openWindow("common_rank", {{"title", title},
                             {"rank_list", players},
                             {"my_rank", own},
                             {"key", "point"},
                             {"desc", tr("REGION_ARENA_POINTS")}});
}

namespace {

// Ranked fights, casual matches and the playoffs, a page each. With `is_playoff` the first two are
// closed. With a `mode` the player comes back from a fight, which has changed the standing.
class RegionArenaWindow : public BaseWindow {
 public:
  void initCasualLayout() { showPage(makeCasualPage()); }

  void updateBtnStatus(std::string_view chosen) {
    for (const char* name : {"btn_ranked", "btn_casual", "btn_playoffs"}) {
      showChosen(*button(name), chosen == name);
    }
  }

  void loadCasualPage() {
    model<RegionCasualArena>().getRegionCasualArenaInfo(ifOk([this] {
      initCasualLayout();
      updateBtnStatus("btn_casual");
    }));
  }

 private:
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("region_arena_rule"); },
                          .money = {{.money = "king_coin"}, {.money = "region_coin"}}});
    isClosed_ = static_cast<bool>(params["is_playoff"]);
    const auto whileOpen = [this](void (RegionArenaWindow::*show)()) {
      return [=, this] {
        if (isClosed_) return toast(tr("REGION_ARENA_CLOSE_TIP"));
        (this->*show)();
      };
    };
    onTap("btn_ranked", whileOpen(&RegionArenaWindow::showRankedPage));
    onTap("btn_casual", whileOpen(&RegionArenaWindow::loadCasualPage));
    onTap("btn_playoffs", [this] { loadPlayoffsPage(); });
    follow(region_);
    if (isClosed_) {
      showPlayoffsPage();
    } else {
      showRankedPage();
    }
    if (params.has("mode")) region_.getRegionArenaInfo();
  }

  void showState() override {
    setTexts({{"season",
               tr("REGION_ARENA_SEASON", region_.getSeasonCount(), region_.getRegionDayCount())}});
    // The playoffs may have begun or ended meanwhile.
    const bool isClosed = region_.isClose != 0;
    if (std::exchange(isClosed_, isClosed) == isClosed) return;
    if (isClosed) {
      loadPlayoffsPage();
    } else {
      showRankedPage();
    }
  }

  void loadPlayoffsPage() {
    model<Playoffs>().getBasePlayers(ifOk([this] { showPlayoffsPage(); }));
  }

  void showPage(const Ref<Node>& page) {
    node("page")->removeAllChildren();
    node("page")->addChild(page);
  }

  void showRankedPage() {
    showPage(makeRankedPage());
    updateBtnStatus("btn_ranked");
  }

  void showPlayoffsPage() {
    showPage(makePlayoffsPage());
    updateBtnStatus("btn_playoffs");
  }

  bool isClosed_ = false;  // for ranked and casual fights
  RegionArena& region_ = model<RegionArena>();
};
WINDOW(RegionArenaWindow)

// -- The ways in

// The reply is that of the playoffs when the arena is closed.
void loadArenaOrPlayoffs(Done done) {
  RegionArena& region = model<RegionArena>();
  const auto loaded = [done](const Value& reply) {
    if (reply["is_close"].toInt() == 0) return done(error::OK, reply);
    model<Playoffs>().getBasePlayers(done);
  };
  region.getRegionArenaInfo(doneIfOk(region, loaded, done));
}

void openArenaOrPlayoffs(const Value& reply, bool onCasualPage) {
  if (model<RegionArena>().isClose == 0) {
    const Ref<RegionArenaWindow> window = openWindow("region_arena").as<RegionArenaWindow>();
    if (window && onCasualPage) window->loadCasualPage();
  } else if (reply["playoff_info"]["is_open"].toInt() == 1) {
    openWindow("region_arena", {{"is_playoff", true}});
  } else {
    toast(tr("REGION_ARENA_CLOSE_TIP"));
  }
}

const Registered<Feature> wayToRegionArena{
    {.name = "region_arena",
     .function = FunctionID::ID_ARENA,
     .refusal =
         [] {
           const bool isTooEarly = selfPlayer().lev < regionArenaLevel();
           return isTooEarly ? tr("REGION_ARENA_FROM_LEVEL", regionArenaLevel()) : std::string();
         },
     .load = loadArenaOrPlayoffs,
     .open = [](const Value&, const Value& reply) { openArenaOrPlayoffs(reply, false); }}};

const Registered<HomeButton> regionArenaButton{
    {.id = "region_arena",
     .place = "arena",
     .order = 50,
     .text = "REGION_ARENA_TITLE",
     .picture = "images/region_arena/level6.png",
     .function = FunctionID::ID_ARENA,
     .hasNews = [] { return model<RegionArena>().hasMissionReward(); }}};

// -- After a fight

const Registered<ReopenAfterBattle> regionScoresAfterReplay{
    {.names = {"battle_scores"},
     .order = 2,
     .fits = [](const SuspendedWindow& window) { return window.status.has("tabMode"); },
     .load = loadBattleScores,
     .open =
         [](const SuspendedWindow& window, Value params) {
           params.set("records", window.status["records"]).set("mode", window.status["tabMode"]);
           openWindow("battle_scores", params);
         }}};

const Registered<ReopenAfterBattle> casualPageAfterReplay{
    {.names = {"arena_record"},
     .order = 3,
     .fits =
         [](const SuspendedWindow& window) {
           return window.status["is_casual"] && !window.status.has("records");
         },
     .load = loadArenaOrPlayoffs,
     .open = [](const SuspendedWindow&, const Value& reply) { openArenaOrPlayoffs(reply, true); }}};

void reopenRegionArena(const SuspendedWindow& window, const Value&) {
  const Value& status = window.status;
  openWindow("region_arena", {{"mode", status["mode"]}});
  if (!status.has("oldStar") || !status.has("newStar") || !status.has("isWin")) return;
  openWindow("region_arena_result", {{"battleResult", status["isWin"] ? 1 : 0},
                                     {"star", status["newStar"]},
                                     {"oldStar", status["oldStar"]}});
}
const Registered<ReopenAfterBattle> regionArenaAfterFight{
    {.names = {"region_arena"},
     .order = 5,
     .fits = [](const SuspendedWindow& window) { return window.status.has("mode"); },
     .open = reopenRegionArena}};

bool isMatchOver(const SuspendedWindow& window) {
  if (window.status["is_friend"] || model<SocialSystem>().getBattleResult()) return false;
  return window.status["is_casual"] ? !model<RegionCasualArena>().getBattleResult()
                                    : !model<Playoffs>().getBattleResult();
}
const Registered<ReopenAfterBattle> regionArenaAfterMatch{
    {.names = {"region_arena_loading"},
     .fits = isMatchOver,
     .load = loadArenaOrPlayoffs,
     .open = [](const SuspendedWindow& window, const Value& reply) {
       openArenaOrPlayoffs(reply, static_cast<bool>(window.status["is_casual"]));
     }}};

}  // namespace
}  // namespace vyn
