#include "base/program.h"
#include "base/tables/misc.h"
#include "engine/device/host.h"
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

}  // namespace vyn
