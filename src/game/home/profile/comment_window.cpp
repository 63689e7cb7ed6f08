#include "base/models/on_login.h"
#include "base/program.h"
#include "base/tables/misc.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "game/home/main_scene.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {

// The window "comment" leads to the game's page in the store. The first time that is rewarded.
class CommentWindow : public BaseWindow {
  void willOpen(const Value&) override {
    setTexts({{"reward", tables::misc->commendReward}});
    showReward();
    onTap("ok", [this] {
      host().openURL(program().versionUpdateURL);
      if (selfPlayer().isComment != 0) return;
      Ask(selfPlayer(), mid::GET_COMMENT_AWARD)
          .onOk([](const Value&) { selfPlayer().isComment = 1; })
          .then(ifOk([this] { showReward(); }));
    });
  }

  void showReward() { node("thanks")->setVisible(selfPlayer().isComment == 0); }
};
WINDOW(CommentWindow)

// Asks for a review when the player has just reached one of certain levels.
struct ReviewPrompt : Object {
  int seenLevel = selfPlayer().lev;

  void ask() {
    const int before = std::exchange(seenLevel, selfPlayer().lev);
    const bool isDue = std::ranges::any_of(tables::misc->commendRewardLevs, [&](int level) {
      return before < level && level <= seenLevel;
    });
    if (isDue && selfPlayer().commentOpen != 0 && selfPlayer().isComment == 0)
      openWindow("comment");
  }
};
static const OnLogin startReviewPrompt{[](const Value&) { singleton<ReviewPrompt>(); }};
static const Registered<WhenHome> reviewPrompt{
    {WhenHome::Quiet, [] { singleton<ReviewPrompt>().ask(); }}};

}  // namespace vyn
