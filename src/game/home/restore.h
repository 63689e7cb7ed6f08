#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/registered.h"
#include "base/requests/ask.h"
#include "base/windows/window_manager.h"

namespace vyn {

// A window that was open when the player left for a battle.
struct SuspendedWindow {
  std::string name;
  // As it was opened, with what the battle's caller has added to it (status).
  Value params, opened;
  Value status;  // empty when the caller had nothing to add
};

// How windows come back after a battle. A window without a rule stays closed. The rules of a
// feature are in its own .cpp:
//
//   static const Registered<ReopenAfterBattle> arena{
//       {.names = {"arena"},
//        .load = [](Done done) { model<Arena>().loadArenaInfo(done); }}};
struct ReopenAfterBattle {
  std::vector<std::string> names;  // of the windows; none: any window
  // Of several rules that fit, the one with the lowest number counts. Without one a rule is the
  // last.
  int order = 1000;
  std::function<bool(const SuspendedWindow& window)> fits = {};  // a further condition
  std::function<void(Done done)> load = {};  // comes first; when it fails, nothing opens
  // Instead of opening the window with its params. The reply is that of loading.
  std::function<void(const SuspendedWindow& window, const Value& reply)> open = {};
};

// Opens again what was open, from the first window up to the one that the battle's caller has
// named. `request` is what came with MAIN_SCENE_RESTORE_WINDOW: {window, status}. What still loads
// when the player's stay at home ends is forgotten.
void restoreWindows(const std::vector<WindowManager::Entry>& history, const Value& request,
                    Object& stay);

// After a lost battle, opens where the player wanted to go for more strength: 1 to 6, as the
// choices stand on the screen of the lost battle.
void openAdvice(int choice);

// What a battle leaves for the home screen.
struct BattleReturn : Object {
  int battleBackEnterWindow = 0;  // the choice for openAdvice(); 0 for none
  bool isArenaBattle = false;     // between two fights of one match, nothing is shown at home
  // What comes back in place of what was open last: after a match, that of before its first fight.
  std::optional<std::vector<WindowManager::Entry>> retainHistory;
};
BattleReturn& battleReturn();

}  // namespace vyn
