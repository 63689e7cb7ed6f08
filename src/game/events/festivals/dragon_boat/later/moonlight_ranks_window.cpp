#include "game/ui/dialogs/rank_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "dragon_boat2017_rank" {rank_list, self_rank}: who has found most.
class DragonBoat2017RankWindow : public RankWindow {
  void willOpen(const Value& params) override {
    const Value& own = params["self_rank"];
    const int rank = own["rank"].toInt();
    const std::string title = tr("DRAGON_BOAT2017_SCORE_NUM_TEXT");
    showRanking({.players = params["rank_list"],
                 .person = "player_info",
                 .score = "zongzi_num",
                 .scoreTitle = title});
    setTexts({{"myrank_text", tr("MYRANK_TEXT")},
              {"no_rank_tip", tr("NO_RANK_TEXT")},
              {"total_reward_text", title},
              {"total_reward_txt", rank > 0 ? own["zongzi_num"].integer() : 0}});
    node("no_rank_tip")->setVisible(rank <= 0);
    if (rank > 0) node("rank_pos")->add(colorNumLabel(rank, "yellow1")).setAnchor({0, 0.5f});
  }
};
WINDOW(DragonBoat2017RankWindow)

}  // namespace
}  // namespace vyn
