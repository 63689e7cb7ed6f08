#include "game/arenas/region/live_match.h"

#include "base/console.h"
#include "base/requests/push.h"
#include "game/arenas/region/region_casual_arena.h"
#include "game/arenas/region/region_rules.h"
#include "game/ui/window.h"
#include "names/NoticeType.h"
#include "names/mid.h"

namespace vyn {
namespace {

bool isAnyWindowOpen(std::initializer_list<std::string_view> names) {
  return std::ranges::any_of(
      names, [](std::string_view name) { return WindowManager::get().isWindowOpen(name); });
}

bool isInBattle() { return isAnyWindowOpen({"battle_top", "battle_lose", "battle_win"}); }

bool isFightUnderWay() {
  return isInBattle() || isAnyWindowOpen({"battle_select_team", "select_team_peak",
                                          "select_team_rearena", "battle_loading_new"});
}

void toastBusy() { toast(tr("PLAYOFFS_BATTLING")); }

// The bars of the home screen stay, for a match that never comes to its fight.
void openAlone(std::string_view window, const Value& notice) {
  WindowManager::get().closeAllWindowsForGuide();
  openWindow(window, notice);
}

// Leads from one window of a live match to the next.
class LiveMatch : public BaseModel {
 public:
  void onNotice(const Value& notice) {
    ask(mid::PLAYOFFS_CONFIRM_SELECT_TEAM,
        {{"stage", notice["stage"]}, {"room_key", notice["room_key"]}})
        .quiet()
        .onOk([](const Value&) { console("the turn of the match is confirmed"); });
    const int isOpen = notice["is_open"].toInt(-1);
    if (isOpen == 0) return askIfReady(notice);
    if (isOpen == 1) {
      if (notice["stage"].toInt() == 0) {
        announce(notice);
      } else {
        showTurn(notice);
      }
    }
  }

 private:
  static void askIfReady(const Value& notice) {
    const auto update = [&](ReadyCheck& check) { check.updateReadyFlag(notice); };
    if (withWindow<ReadyCheck>("playoffs_vs_ready", update)) return;
    if (isInBattle() || isAnyWindowOpen({"battle_select_team", "sync_select_team"})) {
      return toastBusy();
    }
    closeWindows({"social_system_select_mode", "social_system_waiting", "social_system_mode_info"});
    model<RegionCasualArena>().isMatching = false;
    openWindow("playoffs_vs_ready", notice);
  }

  void announce(const Value& notice) {
    closeWindow("playoffs_vs_ready");
    std::optional<int> shownTurn;
    withWindow<LiveDraft>("sync_select_team", [&](LiveDraft& draft) { shownTurn = draft.stage; });
    if (shownTurn >= draftTurnCount) closeWindow("sync_select_team");
    if (isInBattle()) {
      toastBusy();
    } else if (!isAnyWindowOpen({"playoffs_vs_round"}) && shownTurn != 0) {
      openAlone("playoffs_vs_round", notice);
    }
    constexpr double secondsToRead = 2;
    if (std::exchange(isAnnouncing_, true)) return;
    scheduler().once(secondsToRead, *this, [this, notice] { beginDraft(notice); });
  }

  void beginDraft(const Value& notice) {
    isAnnouncing_ = false;
    closeWindow("playoffs_vs_round");
    if (isAnyWindowOpen({"sync_select_team"})) return;
    if (isFightUnderWay()) return toastBusy();
    openAlone("sync_select_team", notice);
  }

  // A window that opens shows the turn of its params by itself.
  static void showTurn(const Value& notice) {
    const auto update = [&](LiveDraft& draft) { draft.updateSelectHeroes(notice); };
    if (withWindow<LiveDraft>("sync_select_team", update) || isFightUnderWay()) return;
    openAlone("sync_select_team", notice);
  }

  bool isAnnouncing_ = false;
};
MODEL(LiveMatch)

const OnPush liveMatchNotice{Push::Notice, NoticeType::PLAYOFFS,
                             [](const Value& notice) { model<LiveMatch>().onNotice(notice); }};

}  // namespace
}  // namespace vyn
