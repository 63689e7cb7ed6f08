#include "game/events/festivals/dragon_boat/common/boat_view.h"
#include "game/events/festivals/dragon_boat/first/dragon_boat.h"
#include "game/events/festivals/dragon_boat/first/pictures.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat_main": the harbour, where the fastest boats of all days show themselves in turn.
class DragonBoatMainWindow : public BaseWindow {
  static constexpr double showTime = 10;

  void willOpen(const Value&) override {
    follow(boats_);
    setTexts(
        {{"label_top", tr("DRAGONBOAT_TOP_TIP")}, {"label_bottom", tr("DRAGONBOAT_BOTTOM_TIP")}});
    onTap("button_rank", [this] { openWindow("dragon_boat_rank"); });
    onTap("button_rule",
          [this] { boats_.loadInfo(ifOk([this] { openWindow("dragon_boat_rule"); })); });
    onTap("button_boating", [this] { row(); });
    boats_.race.endInterrupted();
  }

  void showState() override {
    setTexts({{"label_num", boats_.getTimes()}});
    turn_.cancel();
    if (!hasLeader(0)) return;
    showLeaderFrom(shown_);
    turn_ = every(showTime, [this] {
      WindowManager& windows = WindowManager::get();
      const bool isAway = windows.isWindowOpen("dragon_boat_select_team") ||
                          windows.isWindowOpen("dragon_boat_boating");
      if (!isAway) showLeaderFrom(shown_ + 1);
    });
  }

  bool hasLeader(int board) const { return !boats_.getRankData(board)["rank_list"].empty(); }

  // Of this board, or the next one on which somebody stands.
  void showLeaderFrom(int board) {
    for (int i = 0; i < DragonBoat::boards; ++i) {
      const int next = (board + i) % DragonBoat::boards;
      if (hasLeader(next)) return showLeader(next);
    }
  }

  void showLeader(int board) {
    shown_ = board;
    const Value& leader = boats_.getRankData(board)["rank_list"][0];
    setTexts({{"text_name", leader["player_name"]},
              {"label_rank_no1", nth(splitText(tr("DRAGONBOAT_RANK_TIP"), ':'), board + 1)}});
    const Ref<Node> place = node("boat");
    place->removeAllChildren();
    BoatView& boat = place->add(
        make<BoatView>(boatPicture(leader["boat_id"]), Rower::listOf(leader["partners"])));
    boat.setPosition(place->contentSize().width / 2, 0);
  }

  void row() {
    const bool isPaid = boats_.getTimes() > 0 || boats_.race.isUnconfirmed();
    if (isPaid) return openWindow("dragon_boat_select_team");
    const int price = boats_.getBuyTimesCost();
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("DRAGONBOAT_BUY_TIMES_COST", price),
           .check = [price] { return DragonBoat::hasCrystals(price); }},
          [this] { boats_.buyTimes(ifOk([this] { openWindow("dragon_boat_select_team"); })); });
  }

  DragonBoat& boats_ = model<DragonBoat>();
  int shown_ = 0;
  Timer turn_;
};
WINDOW(DragonBoatMainWindow)

}  // namespace
}  // namespace vyn
