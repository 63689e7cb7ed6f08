#include "game/events/festivals/dragon_boat/common/race_stage.h"
#include "game/events/festivals/dragon_boat/first/dragon_boat.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat_rank": the fastest of the whole event and of each day, or those around the player.
class DragonBoatRankWindow : public RankWindow {
  void willOpen(const Value&) override {
    std::vector<std::string> titles = splitText(tr("DRAGONBOAT_TITTLE_WEEKDAY"), ':');
    titles.insert(titles.begin(), tr("DRAGONBOAT_TITTLE_TOTAL"));
    titles.resize(DragonBoat::boards);
    follow(boats_);
    onTap("button_goto", [this] { choose(board_, true); });
    tabs("boards")->setTabs(titles,
                            [this](size_t board) { choose(static_cast<int>(board), false); });
    tabs("boards")->choose(0);
  }

  void choose(int board, bool aroundPlayer) {
    board_ = board;
    isAroundPlayer_ = aroundPlayer;
    showState();
    list("rank_list")->scrollTo(0);
  }

  void showState() override {
    const Value& best = boats_.getRankData(board_)["rank_list"];
    const Value own = boats_.getSelfRank(board_);
    showRanking({.players = isAroundPlayer_ ? boats_.getSelfRankInfos(board_) : best,
                 .place = "rank",
                 .scoreTitle = tr("DRAGONBOAT_MY_COST_TIME"),
                 .scoreText =
                     [](const Value& entry) { return raceClock(hundredthsOf(entry["cost_time"])); },
                 .own = own,
                 .empty = "DRAGONBOAT_RANK_LOCKED"});
    node("button_goto")->setVisible(own["rank"].toInt() > std::ssize(best.items()));
    button("button_goto")->setEnabled(!isAroundPlayer_);
  }

  DragonBoat& boats_ = model<DragonBoat>();
  int board_ = 0;
  bool isAroundPlayer_ = false;
};
WINDOW(DragonBoatRankWindow)

}  // namespace
}  // namespace vyn
