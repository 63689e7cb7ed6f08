#include "game/events/festivals/dragon_boat/common/race_stage.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// "dragon_boat_paused": the race stands still. An event of the window says how it goes on.
class DragonBoatPauseWindow : public BaseWindow {
  void willOpen(const Value&) override {
    onTap("btn_resume", [this] { answer(event::BATTLE_RESUMED); });
    onTap("btn_exit",
          [this] { confirm(tr("DRAGONBOAT_QUIT_TIP"), [this] { answer(event::EXIT_BATTLE); }); });
    for (const char* name : {"btn_resume", "btn_exit"}) pulseWhileHeld(*node(name));
  }

  static void pulseWhileHeld(Node& button) {
    constexpr int pulse = 1;
    button.touch().listen([&button](Touch& touch) {
      if (touch.phase == Touch::Phase::Moved) return;
      button.stopActions(pulse);
      button.setScale(1);
      if (touch.phase == Touch::Phase::Began) {
        button.run(forever(sequence(scaleTo(0.3, 1.5f), scaleTo(0.3, 1))), pulse);
      }
    });
  }

  void answer(int name) {
    const Ref<BaseWindow> alive(this);
    events().send({name, {}});
    close();
  }
};
WINDOW(DragonBoatPauseWindow)

// "dragon_boat_result": the time and the place of a race, who else rowed, and what it has brought.
// The race below closes with it.
class DragonBoatResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int rank = params["rank"].toInt(), lastRank = params["last_rank"].toInt();
    const int64_t time = hundredthsOf(params["cost_time"]);
    const int64_t gap = time - hundredthsOf(params["pre_cost_time"]);
    const bool isBetter = rank < lastRank;
    setTexts({{"text_tip_1", tr("DRAGONBOAT_RESULT_TIP1")},
              {"text_tip_2", tr("DRAGONBOAT_RESULT_TIP2")},
              {"text_tip_3", tr("DRAGONBOAT_RESULT_TIP3")},
              {"text_tip_4", tr("DRAGONBOAT_RESULT_TIP4", rank - 1)},
              {"text_match_tip", tr("DRAGONBOAT_RESULT_TIP5")},
              {"text_best_rank", tr("DRAGONBOAT_RESULT_TIP6")},
              {"text_value1", raceClock(time)},
              {"text_value2", rank},
              {"text_value3", format("%.2f", static_cast<double>(gap) / 100)},
              {"text_up_rank", isBetter       ? lastRank - rank
                               : lastRank > 0 ? lastRank
                                              : rank}});
    const bool isFirst = rank == 1;
    setShown({{"text_tip_3", !isFirst},
              {"text_tip_4", !isFirst},
              {"text_value3", !isFirst},
              {"text_best_rank", !isBetter},
              {"text_record", isBetter},
              {"arrow_up", isBetter},
              {"text_match_tip", !params["match_players"].empty()}});
    // Rivals are ranked without the player, so those behind the player move down by one.
    const auto showRival = [rank](LayoutHost& cell, const Value& rival) {
      const int place = rival["rank"].toInt();
      setPlayerAvatar(*cell.node("avatar"), PlayerAvatar::of(rival));
      cell.setTexts({{"text_name", rival["player_name"]},
                     {"text_rank", place < rank ? place : place + 1},
                     {"text_name_tip", tr("DRAGONBOAT_MATCH_PLAYER_RANK_TIP")}});
    };
    list("list")->show(params["match_players"].items(), showRival);
    if (const Ref<SpineEffect> light =
            createEffect("skeletons/ui_effect/common_effect_spin3/common_effect_spin3")) {
      node("container_effect")->addChild(light);
      light->play({}, true);
    }
  }

  void didOpen(const Value& params) override {
    const Value& awards = params["awards"]["awards"];
    if (!awards.empty()) selfPlayer().showRewards(awards);
  }

  void didClose(const Value&) override { closeWindow("dragon_boat_boating"); }
};
WINDOW(DragonBoatResultWindow)

}  // namespace
}  // namespace vyn
