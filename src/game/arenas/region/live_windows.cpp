// The three windows of a live match. Each opens with the notice of live_match.h.
#include "base/data/lists.h"
#include "game/arenas/region/live_match.h"
#include "game/arenas/region/playoffs.h"
#include "game/arenas/region/region_casual_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_rules.h"
#include "game/arenas/region/region_tables.h"
#include "game/state/hero/standards/arena_standard.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/team_strip.h"
#include "names/mid.h"

namespace vyn {
namespace {

// A notice as the player sees it.
struct LiveState {
  Value notice;

  bool isSideA() const {
    return notice["A"]["player_info"]["player_id"].integer() == selfPlayer().playerID;
  }
  const Value& own() const { return notice[isSideA() ? "A" : "B"]; }
  const Value& enemy() const { return notice[isSideA() ? "B" : "A"]; }
  bool isCasual() const { return static_cast<bool>(notice["is_casual"]); }
  std::string title() const {
    return isCasual() ? tr("REGION_CASUAL_MATCH")
                      : tables::playoffTime->project(notice["match_stage"].toInt());
  }
  Value answer() const { return {{"stage", notice["stage"]}, {"room_key", notice["room_key"]}}; }
  void showSides(LayoutHost& window) const {
    showContender(window, "self", own()["player_info"]);
    showContender(window, "enemy", enemy()["player_info"]);
  }
};

class PlayoffsVsReadyWindow : public BaseWindow, public ReadyCheck {
  void willOpen(const Value& params) override {
    updateReadyFlag(params);
    onTap("ready_btn", [this] {
      Ask(*this, mid::PLAYOFFS_CONFIRM_SELECT_TEAM, state_.answer().set("is_ready", 1))
          .then(ifOk([] {}));
    });
    onTap("leave_btn", [this] {
      if (state_.isCasual()) model<RegionCasualArena>().cancelMatch();
      close();
    });
  }

  void updateReadyFlag(const Value& notice) override {
    state_ = {notice};
    state_.showSides(*this);
    const bool isReady = state_.own()["is_ready"].toInt() == 1;
    setTexts({{"title", state_.title()},
              {"leave_btn", tr(state_.isCasual() ? "CANCEL" : "PLAYOFFS_SEND_DEFENCE")}});
    setShown({{"self_ready", isReady},
              {"enemy_ready", state_.enemy()["is_ready"].toInt() == 1},
              {"ready_btn", !isReady},
              {"leave_btn", !isReady}});
    if (!notice.has("end_time")) return;  // the server closes it
    countdown(
        "time", notice["end_time"].integer(),
        {.text = "PLAYOFFS_READY_IN", .style = DurationStyle::Clock, .atZero = AtZero::Close});
  }

  LiveState state_;
};
WINDOW(PlayoffsVsReadyWindow)

class PlayoffsVsRoundWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const LiveState state{params};
    state.showSides(*this);
    setTexts({{"title", state.title()},
              {"first", tr(state.isSideA() ? "PLAYOFFS_YOU_BEGIN" : "PLAYOFFS_ENEMY_BEGINS")}});
  }
};
WINDOW(PlayoffsVsRoundWindow)

// Both take turns choosing their teams. After the last one it plays the match.
class SyncSelectTeamWindow : public BaseWindow, public LiveDraft {
  using Units = std::vector<Ref<Unit>>;

  void willOpen(const Value& params) override {
    onTap("confirm_btn", [this] { sendPicks(); });
    updateSelectHeroes(params);
  }

  void updateSelectHeroes(const Value& notice) override {
    state_ = {notice};
    stage = std::clamp(notice["stage"].toInt(), 0, draftTurnCount);
    picks_.clear();
    silence_.cancel();
    state_.showSides(*this);
    setTexts({{"title", state_.title()}});
    showTeam("self_team", state_.own());
    showTeam("enemy_team", state_.enemy());
    offered_ = offers();
    list("choices")->show(offered_,
                          [this](LayoutHost& cell, const Ref<Unit>& unit) { fill(cell, unit); });
    showTurn();
    if (stage == draftTurnCount) return awaitMatch();
    awaitTurn();
  }

  bool isOwnTurn() const {
    return stage < draftTurnCount && draftTurns[stage].isOfSideA == state_.isSideA();
  }
  bool isTurnOfPets() const { return stage >= draftTurnCount || draftTurns[stage].heroes == 0; }
  size_t wanted() const {
    return std::min(isTurnOfPets() ? 1 : draftTurns[stage].heroes, offered_.size());
  }
  // A team needs no pet.
  bool hasChosen() const { return isOwnTurn() && (isTurnOfPets() || picks_.size() == wanted()); }

  static int64_t idOf(const Ref<Unit>& unit) {
    return unit->isPet() ? unit.as<Pet>()->getPetID() : unit.as<Hero>()->getHeroID();
  }

  Units offers() const {
    Units units;
    if (isTurnOfPets()) {
      for (const Ref<Pet>& own : selfPlayer().getPets()) {
        if (own->isBorn() != 1) continue;
        const Ref<Pet> pet = Pet::from(own->toParams());
        formatRegionArenaPetsAwake({pet});
        units.push_back(pet);
      }
      return units;
    }
    for (const Ref<Hero>& hero : roster_) {
      const auto isHero = [&](const Value& taken) {
        return taken["partner_id"].integer() == hero->getHeroID();
      };
      if (std::ranges::none_of(state_.own()["heros"], isHero)) units.push_back(hero);
    }
    return units;
  }

  static std::vector<Ref<Hero>> rosterOnEqualFooting() {
    std::vector<Ref<Hero>> heroes;
    for (const Ref<Hero>& own : selfPlayer().getHeros())
      heroes.push_back(Hero::from(own->toParams()));
    formatRegionArenaHerosAwake(heroes);
    std::ranges::stable_sort(heroes, heroNormalSort);
    return heroes;
  }

  void showTeam(std::string_view row, const Value& side) {
    const std::vector<Ref<Hero>> heroes = regionHeroesOf(side["heros"]);
    formatRegionArenaHerosAwake(heroes);
    const Ref<Pet> pet = regionPetOf(side["pet"]);
    if (pet) formatRegionArenaPetsAwake({pet});
    setTeam(*node(row), heroes, pet, {.cell = 84, .gap = 10});
  }

  void fill(LayoutHost& cell, const Ref<Unit>& unit) {
    Node& face = *cell.node("face");
    if (unit->isPet()) {
      setPetAvatarNewUI(face, unit.as<Pet>(), {.hideName = true});
    } else {
      setAvatarBorderNewUI(*unit, face, {.hideHouse = true});
    }
    cell.setShown({{"chosen", isInTable(picks_, idOf(unit))}});
    cell.onTap("background", [this, id = idOf(unit)] { toggle(id); });
  }

  void toggle(int64_t id) {
    if (!isOwnTurn()) return toast(tr("PLAYOFFS_ENEMY_TURN"));
    if (std::erase(picks_, id) == 0) picks_.push_back(id);
    if (picks_.size() > wanted()) picks_.erase(picks_.begin());
    list("choices")->refresh();
    showTurn();
  }

  void showTurn() {
    setTexts({{"turn", stage == draftTurnCount ? tr("PLAYOFFS_BEGINS")
                       : !isOwnTurn()          ? tr("PLAYOFFS_ENEMY_TURN")
                       : isTurnOfPets()        ? tr("PLAYOFFS_CHOOSE_PET")
                                        : tr("PLAYOFFS_CHOOSE_HEROES", picks_.size(), wanted())}});
    setShown({{"confirm_btn", isOwnTurn()}, {"time", isOwnTurn()}});
    button("confirm_btn")->setEnabled(hasChosen());
  }

  void sendPicks() {
    Ask(*this, mid::PLAYOFFS_CONFIRM_SELECT_TEAM, state_.answer().set("picks", picks_))
        .then(ifOk([] {}));
  }

  // The server chooses for a player who doesn't, so when it stays silent the notices have been
  // lost.
  void awaitTurn() {
    constexpr int patience = 10, maxTurnSeconds = 120;
    const int64_t now = serverTime().getServerTime();
    const int64_t end = state_.notice["end_time"].integer(now + maxTurnSeconds);
    if (state_.notice.has("end_time")) countdown("time", end, {.style = DurationStyle::Clock});
    const int64_t left = std::max<int64_t>(end - now, 0);
    silence_ = after(static_cast<double>(left + patience), [this] {
      toast(tr("PLAYOFFS_GOES_ON_ALONE"));
      close();
    });
  }

  void awaitMatch() {
    constexpr double secondsToLook = 1.5;
    silence_ = after(secondsToLook, [this] {
      model<Playoffs>().isLive = true;
      RecordedMatch& match = state_.isCasual()
                                 ? static_cast<RecordedMatch&>(model<RegionCasualArena>())
                                 : model<Playoffs>();
      match.watch(*this, state_.notice["match_stage"].toInt(), state_.notice["record_id"].integer(),
                  [this] { close(); });
    });
  }

  const std::vector<Ref<Hero>> roster_ = rosterOnEqualFooting();
  LiveState state_;
  Units offered_;
  std::vector<int64_t> picks_;
  Timer silence_;
};
WINDOW(SyncSelectTeamWindow)

}  // namespace
}  // namespace vyn
