#include "base/phone/identity.h"
#include "base/windows/add_layout.h"
#include "game/arenas/common/greeter.h"
#include "game/arenas/peak/peak_arena_old.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"

namespace vyn {
namespace {

// Up to three opponents to choose from: those of the param `matches`, else the model's.
class OpponentChoice : public BaseWindow {
 protected:
  explicit OpponentChoice(PeakModel& arena) : arena_(arena) {}

  virtual void fillSlot(LayoutHost& slot, const Value& entry) = 0;
  virtual void showTeams(const Value& entry) = 0;
  virtual void challenge(const Value& entry) = 0;

  virtual void showMatches(const Value& matches) {
    for (int i = 0; i < 3; ++i) {
      Node& place = *node(format("enemy_%d", i + 1));
      place.removeAllChildren();
      BaseNode& slot = addLayout(place, "windows/peak/enemy");
      const Value entry = matches[i];
      slot.setShown({{"no_enemy", entry.empty()}, {"enemy", !entry.empty()}});
      if (entry.empty()) continue;
      fillSlot(slot, entry);
      slot.onTap("face", [this, entry] { showTeams(entry); });
      slot.onTap("challenge_btn", [this, entry] { challenge(entry); });
    }
  }

  virtual void changeEnemies() {
    arena_.refreshEnemies(ifOk([this] { showMatches(arena_.getMatches()); }));
  }

  void willOpen(const Value& params) override {
    onTap("change_btn", [this] { changeEnemies(); });
    showMatches(params.has("matches") ? params["matches"] : arena_.getMatches());
  }

  static Value challengeParams(const Value& entry) {
    return {{"type", SelectTeamType::PEAK_ARENA},
            {"campaignType", CampaignType::SUPER_ARENA},
            {"matchedEnemy", entry}};
  }

 private:
  PeakModel& arena_;
};

class ChangeEnemyWindow : public OpponentChoice {
 public:
  ChangeEnemyWindow() : OpponentChoice(model<PeakArena>()) {}

 private:
  void willOpen(const Value& params) override {
    addGreeter(*this, "npc");
    OpponentChoice::willOpen(params);
  }

  void showMatches(const Value& matches) override {
    defenses_ = {};
    setShown({{"greeter", matches.empty()}, {"enemies", !matches.empty()}});
    OpponentChoice::showMatches(matches);
  }

  void changeEnemies() override {
    if (peak_.isInPromotion()) return toast(tr("LEGEND_PROMO_TIPS1"));
    OpponentChoice::changeEnemies();
  }

  void fillSlot(LayoutHost& slot, const Value& entry) override {
    constexpr int firstLevelOfPoints = 3;
    const Value &who = entry["player_info"], &ranked = entry["rank_info"];
    const bool isByRank = ranked["rank_level"].toInt() < firstLevelOfPoints;
    slot.setTexts({{"name", who["player_name"].text()},
                   {"title_1", tr(isByRank ? "LEGEND_WINDOW_RANK" : "LEGEND_WINDOW_POINTS")},
                   {"value_1", ranked[isByRank ? "rank" : "rank_point"]},
                   {"title_2", tr("LEGEND_WINDOW_SERVERS")},
                   {"value_2", regionText(who["region"].toInt())}});
    setPlayerAvatar(*slot.node("face"), playerBadge(who, true));
  }

  void withDefense(const Value& entry, std::function<void(const Value& teams)> use) {
    const Value id = entry["player_info"]["player_id"];
    if (defenses_.has(id.text())) return use(defenses_[id.text()]);
    peak_.getEnemyTeam(id.integer(), ifOk([this, id, use](const Value& teams) {
                         defenses_.set(id.text(), teams);
                         use(teams);
                       }));
  }

  void showTeams(const Value& entry) override {
    withDefense(entry, [this, entry](const Value& teams) {
      openWindow("peak_team_info",
                 {{"rank", entry.has("rank") ? entry["rank"] : entry["rank_info"]["rank"]},
                  {"playerInfo", entry["player_info"]},
                  {"teams", PeakArena::formatTeams(teams)}});
    });
  }

  void challenge(const Value& entry) override {
    const int conquerLev = entry["conquer_lev"].toInt(entry["player_info"]["conquer_lev"].toInt());
    withDefense(entry, [this, entry, conquerLev](const Value& teams) {
      openWindow("select_team_peak", challengeParams(entry).set(
                                         "enemyTeams", PeakArena::formatTeams(teams, conquerLev)));
    });
  }

  PeakArena& peak_ = model<PeakArena>();
  Value defenses_;  // by player id
};
WINDOW(ChangeEnemyWindow)

class ChangeEnemyOldWindow : public OpponentChoice {
 public:
  ChangeEnemyOldWindow() : OpponentChoice(model<PeakArenaOld>()) {}

 private:
  void fillSlot(LayoutHost& slot, const Value& entry) override {
    slot.setTexts({{"name", entry["player_name"].text()},
                   {"title_1", tr("JIFEN_TIP") + tr("COLON")},
                   {"value_1", entry["score"]},
                   {"title_2", tr("WIN_TIMES")},
                   {"value_2", entry["wins"]}});
    setPlayerAvatar(*slot.node("face"), playerBadge(entry));
  }

  static Value heroesOf(const Value& entry, int conquerLev) {
    return PeakArenaOld::formatTeamHeros(PeakArenaOld::heroGroupsOf(entry),
                                         entry["player_id"].integer(), false, conquerLev);
  }
  static Value petsOf(const Value& entry) {
    return PeakArenaOld::formatTeamHeros(PeakArenaOld::petGroupsOf(entry),
                                         entry["player_id"].integer(), true);
  }

  void showTeams(const Value& entry) override {
    Value team{{"name", entry["player_name"]},
               {"win", entry["wins"]},
               {"force", entry["score"]},
               {"guild", entry["guild_name"]}};
    for (const char* key : {"level", "avatar_id", "avatar_frame_id", "conquer_lev",
                            "conquer_loop_id", "player_id", "rank"}) {
      team.set(key, entry[key]);
    }
    const Value heroes = heroesOf(entry, 0), pets = petsOf(entry);
    for (int round = 1; round <= BestOfThree::maxRounds; ++round) {
      team.set(format("team%d", round), heroes[round - 1]);
      team.set(format("pet%d", round), pets[round - 1]);
    }
    openWindow("arena_team_info", {{"team", team}, {"force_title", tr("JIFEN_TIP")}});
  }

  void challenge(const Value& entry) override {
    constexpr std::pair<const char*, const char*> told[] = {
        {"enemyID", "player_id"},
        {"enemyName", "player_name"},
        {"enemyLev", "level"},
        {"enemyConquerLev", "conquer_lev"},
        {"enemyConquerLoopID", "conquer_loop_id"},
        {"enemyAvatar", "avatar_id"},
        {"enemyAvatarFrame", "avatar_frame_id"}};
    Value params = challengeParams(entry);
    params.set("enemyTeams", heroesOf(entry, entry["conquer_lev"].toInt()));
    params.set("enemyPets", petsOf(entry));
    for (const auto& [param, field] : told) params.set(param, entry[field]);
    openWindow("select_team_peak_old", params);
  }
};
WINDOW(ChangeEnemyOldWindow)

// An opponent's defence. Takes rank, playerInfo and teams.
class PeakTeamInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setPlayerAvatar(*node("face"), playerBadge(params["playerInfo"], true));
    setTexts({{"name", params["playerInfo"]["player_name"].text()}, {"rank", params["rank"]}});
    list("teams")->show(peakTeamsOf(params["teams"]),
                        [](LayoutHost& row, const PeakTeam& team, size_t round) {
                          row.setTexts({{"title", tr("PEAK_TEAM", round + 1)}});
                          showPeakTeam(row, team, model<PeakArena>().hidesTeam(round));
                        });
  }
};
WINDOW(PeakTeamInfoWindow)

}  // namespace
}  // namespace vyn
