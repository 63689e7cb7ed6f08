#include "base/requests/backend.h"
#include "game/arenas/region/playoffs.h"
#include "game/arenas/region/region_arena.h"
#include "game/arenas/region/region_pages.h"
#include "game/arenas/region/region_rules.h"
#include "game/social/chat/chat_message.h"
#include "game/social/chat/writing/filter_word_manager.h"
#include "game/ui/preloaded.h"

namespace vyn {
namespace {

int stageOfPlayoffs() { return model<Playoffs>().playoff_info["stage"].toInt(); }

std::string timeOfStage(int stage) {
  return date("%m-%d %H:%M", RegionSeason(serverTime().getServerTime()).timeOf(stage));
}

bool isKnockedOut(int64_t playerID) {
  return model<Playoffs>().stageReached(playerID) < stageOfPlayoffs();
}

// The schedule, and once they are drawn the groups.
class PlayoffsPage : public BaseNode {
 public:
  PlayoffsPage() {
    loadRes("windows/region_arena/playoffs");
    onTap("matches_btn", [this] { openMatches(0); });
    onTap("own_btn", [this] { openMatches(selfPlayer().playerID); });
    onTap("declare_btn", [] { openWindow("playoffs_declaration"); });
    model<RegionArena>().onChange(*this, [this] { show(); });
    show();
  }

 private:
  void show() {
    const bool isOpen = playoffs_.playoff_info["is_open"].toInt() == 1;
    const bool takesPart = isOpen && playoffs_.hasJoin();
    setShown({{"groups", isOpen},
              {"qualifying", !isOpen},
              {"matches_btn", isOpen},
              {"own_btn", takesPart},
              {"declare_btn", takesPart}});
    setTexts({{"standing", standing(isOpen)}});
    showSchedule();
    if (!isOpen) return;
    list("groups")->show(playoffs_.group_info,
                         [this](LayoutHost& cell, const std::vector<int64_t>& ids, size_t index) {
                           fillGroup(cell, ids, static_cast<int>(index) + 1);
                         });
  }

  std::string standing(bool isOpen) const {
    const int64_t own = selfPlayer().playerID;
    if (!isOpen) return tr("PLAYOFFS_OWN_RANK", model<RegionArena>().getPlayerRank());
    if (stageOfPlayoffs() >= PlayoffStage::Over) {
      const Value& champion = playoffs_.battle_status[std::to_string(PlayoffStage::Over)][0];
      return tr("PLAYOFFS_CHAMPION", playoffs_.playerOf(champion.integer())["player_name"].text());
    }
    if (!playoffs_.hasJoin()) return tr("PLAYOFFS_WATCHING");
    return tr(isKnockedOut(own) ? "PLAYOFFS_KNOCKED_OUT" : "PLAYOFFS_STILL_IN");
  }

  void showSchedule() {
    const int64_t now = serverTime().getServerTime();
    const int next = std::max<int>(stageOfPlayoffs(), PlayoffStage::Qualifying);
    list("schedule")->show(tables::playoffTime->ids(), [next](LayoutHost& cell, int stage) {
      cell.setTexts({{"name", tables::playoffTime->project(stage)}, {"time", timeOfStage(stage)}});
      cell.setShown({{"mark", stage == next}});
    });
    const int64_t due = RegionSeason(now).timeOf(next) + 1;
    Countdown clock{
        .text = "PLAYOFFS_NEXT", .style = DurationStyle::TwoUnits, .ended = [this] { reload(); }};
    if (due > now) return countdown("next", due, std::move(clock));
    // A stage that is due waits until all its matches are over.
    constexpr int64_t pause = 5;
    clock.format = [isPlaying = !isKnockedOut(selfPlayer().playerID)](int64_t) {
      return isPlaying ? tr("PLAYOFFS_BATTLING") : "";
    };
    countdown("next", now + pause, std::move(clock));
  }

  void reload() {
    backend().askQuietly([this] { playoffs_.getBasePlayers(always([this] { show(); })); });
  }

  void fillGroup(LayoutHost& cell, const std::vector<int64_t>& ids, int group) {
    cell.setTexts({{"title", tr("PLAYOFFS_GROUP", group)}});
    for (size_t place = 0; place < ids.size(); ++place) {
      Label& name = *cell.label(format("name%d", place + 1));
      name.setText(playoffs_.playerOf(ids[place])["player_name"].text());
      name.setStyle(ids[place] == selfPlayer().playerID ? "good" : "small");
      name.setOpacity(isKnockedOut(ids[place]) ? 90 : 255);
    }
    cell.onTap("background", [this, group] {
      playoffs_.getGroupDetail(group, ifOk([group] {
                                 openWindow("playoffs_group", {{"index", group}});
                               }));
    });
  }

  void openMatches(int64_t playerID) {
    playoffs_.getMatchList(ifOk([this, playerID] {
      openWindow("playoffs_matches", playoffs_.matchList(playerID).set("matches_of", playerID));
    }));
  }

  Playoffs& playoffs_ = model<Playoffs>();
};

// The four of the group `index`.
class PlayoffsGroupWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    group_ = params["index"].toInt();
    setTexts({{"title", tr("PLAYOFFS_GROUP", group_)}});
    // The figures of the four are loaded separately, and a reload of the playoffs drops them.
    playoffs_.onChange(
        *this, [this] { playoffs_.getGroupDetail(group_, ifOk([this] { showStateSoon(); })); });
  }

  void reloadState(Done loaded) override {
    playoffs_.getBasePlayers(
        ifOk([this, loaded] { playoffs_.getGroupDetail(group_, loaded); }, loaded));
  }

  void showState() override {
    list("players")->show(playoffs_.group_info.at(static_cast<size_t>(group_ - 1)),
                          [this](LayoutHost& cell, int64_t id) { fill(cell, id); });
  }

  void fill(LayoutHost& cell, int64_t id) {
    const Value& player = playoffs_.playerOf(id);
    const bool isSupported = playoffs_.support_info["support_player"].integer() == id;
    const bool maySupport =
        !isKnockedOut(id) && stageOfPlayoffs() <= PlayoffStage::lastSupportStage;
    showContender(cell, "player", player);
    cell.setTexts({{"dec", inOneLine(player["dec"].text())},
                   {"figures", tr("PLAYOFFS_FIGURES", player["fans"].toInt(),
                                  player["win_times"].toInt(), player["sign_up_times"].toInt())}});
    cell.setShown({{"supported", isSupported}, {"support_btn", !isSupported && maySupport}});
    cell.onTap("support_btn", [this, id] {
      playoffs_.support({{"player_id", id}}, ifOk([this] { list("players")->refresh(); }));
    });
    cell.onTap("heroes_btn", [this, id] {
      playoffs_.getBattleScoresInfo(id, ifOk([this](const Value& reply) {
                                      openWindow("battle_scores", battleScoresParams(reply));
                                    }));
    });
    cell.onTap("match_btn", [this, id] { openLastMatch(id); });
  }

  // The last that was fought, or else the first that is to come.
  void openLastMatch(int64_t id) {
    const int reached = std::min(playoffs_.stageReached(id), stageOfPlayoffs() - 1);
    playoffs_.getRecordList(
        id, std::max<int>(reached, PlayoffStage::Groups),
        ifOk([this](const Value& reply) { openWindow("playoffs_matches", reply); }));
  }

  Playoffs& playoffs_ = model<Playoffs>();
  int group_ = 1;
};
WINDOW(PlayoffsGroupWindow)

// Takes a `fight_list`. Where that is a player's whole list or everybody's, `matches_of` has the
// player's id or 0, so that it can be reloaded.
class PlayoffsMatchesWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    params_ = params;
    playoffs_.onChange(*this, [this] { reloadState(ifOk([this] { showStateSoon(); })); });
  }

  void reloadState(Done loaded) override {
    if (!params_.has("matches_of")) return loaded();
    playoffs_.getMatchList(ifOk([this, loaded] {
      const Value whose = params_["matches_of"];
      params_ = playoffs_.matchList(whose.integer()).set("matches_of", whose);
      loaded();
    }));
  }

  void showState() override {
    list("matches")->show(params_["fight_list"].items(),
                          [this](LayoutHost& cell, const Value& match) { fill(cell, match); });
  }

  void fill(LayoutHost& cell, const Value& match) {
    const bool isFought = match.has("record_id");
    showContender(cell, "a", playoffs_.playerOf(match["A_player_id"].integer()));
    showContender(cell, "b", playoffs_.playerOf(match["B_player_id"].integer()));
    const std::string score = format("%d : %d", match["A_wins"].toInt(), match["B_wins"].toInt());
    cell.setTexts({{"stage", tables::playoffTime->project(match["stage"].toInt())},
                   {"score", isFought ? score : tr("SERIES_VERSUS")},
                   {"time", timeOfStage(match["stage"].toInt())}});
    cell.setShown({{"replay_btn", isFought}, {"time", !isFought}});
    cell.onTap("replay_btn", [this, match] {
      playoffs_.isLive = false;
      playoffs_.watch(*this, match["stage"].toInt(), match["record_id"].integer());
    });
  }

  Playoffs& playoffs_ = model<Playoffs>();
  Value params_;
};
WINDOW(PlayoffsMatchesWindow)

class PlayoffsDeclarationWindow : public BaseWindow {
  void willOpen(const Value&) override {
    Playoffs& playoffs = model<Playoffs>();
    node<EditBox>("text")->setText(playoffs.playerOf(selfPlayer().playerID)["dec"].text());
    onTap("ok_btn", [this, &playoffs] {
      const std::string text = trimString(node<EditBox>("text")->text());
      playoffs.setDeclaration({{"dec", model<FilterWordManager>().warningStrGsub(text).text}},
                              ifOk([this] { close(); }));
    });
  }
};
WINDOW(PlayoffsDeclarationWindow)

}  // namespace

Ref<Node> makePlayoffsPage() { return make<PlayoffsPage>(); }

}  // namespace vyn
