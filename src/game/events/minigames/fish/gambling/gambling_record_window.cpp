#include "base/pictures/placing.h"
#include "base/widgets/mixed_rows.h"
#include "game/events/minigames/fish/fights/fish_pictures.h"
#include "game/events/minigames/fish/gambling/fish_gambling.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

std::string roundName(int round) { return tr("NUM_LUN", tr("NUM_" + std::to_string(round))); }

// The window "fish_gambling_record", with the player's own places in the ranks: what was staked and
// won, and each decided match, to be watched again.
class FishGamblingRecordWindow : public BaseWindow {
  void willOpen(const Value& ranks) override {
    const int64_t earned = ranks["win"]["score"].integer() - ranks["lose"]["score"].integer();
    setTexts({{"bet_num", ranks["total"]["score"].integer()}, {"earning_num", earned}});
    std::vector<MixedRow> rows;
    int lastRound = 0;
    for (int match = 1; match <= fishCalendar::matches; ++match) {
      if (league_.winner(match) == 0) continue;
      const int round = fishCalendar::roundOf(match);
      if (std::exchange(lastRound, round) != round) {
        rows.push_back({"record_title", [round](LayoutHost& row) {
                          row.setTexts({{"title", roundName(round)}});
                        }});
      }
      rows.push_back({"record_item", [this, match](LayoutHost& row) { showMatch(row, match); }});
    }
    setShown({{"empty", rows.empty()}});
    showMixedRows(*list("list"), "windows/events/minigames/fish/gambling", rows);
  }

  void showMatch(LayoutHost& row, int match) {
    const auto [left, right] = league_.odds(match);
    row.setTexts(
        {{"text_game", tables::activityFishGamblingOddSche->name(fishCalendar::stageOf(match))}});
    for (int side : {1, 2}) {
      const std::string number = std::to_string(side);
      const bool hasWon = league_.winner(match) == side;
      const Ref<Label> result = row.label("text_result_" + number);
      result->setText(tr(hasWon ? "FIGHT_FISH_WON" : "FIGHT_FISH_LOST"));
      result->setStyle(hasWon ? "value" : "note");
      row.setTexts({{"bet_rate_" + number, format("%.2f", side == 1 ? left : right)},
                    {"bet_num_" + number, league_.stake(match, side)}});
      showFishIcon(*row.node("icon_" + number), league_.side(match, side).fish, !hasWon);
    }
    onTap(*row.node("btn_replay"), [this, match] { league_.watch(match); });
  }

  FishGambling& league_ = model<FishGambling>();
};
WINDOW(FishGamblingRecordWindow)

// The window "fish_gambling_schedule": how the eight fish of a cup meet.
class FishGamblingScheduleWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(league_);
    every(1, [this] { updateMatchInfo(); });
  }

  void showState() override {
    updateMatchInfo();
    const int round = std::max(league_.round(), 1);
    setTexts({{"text_title_2", roundName(round)}});
    for (int stage = 1; stage <= fishCalendar::stages; ++stage) updateShow(round, stage);
  }

  void updateMatchInfo() {
    const int64_t now = league_.now();
    const std::optional<int> current = fishCalendar::current(now, true);
    setShown({{"text_round", current.has_value()},
              {"text_time", current.has_value()},
              {"text_over", !current}});
    if (!current) return;
    const int64_t left = fishCalendar::closes(*current) + fishCalendar::untilResult - now;
    setTexts({{"text_round", tables::activityFishGamblingOddSche->name(*current) + ":"},
              {"text_time", left > 0 ? tr("ACTIVITY_FISH_GAMBLING_TEXT_3",
                                          secondsToString1(static_cast<double>(left)))
                                     : tr("ACTIVITY_FISH_GAMBLING_TEXT_4")}});
  }

  void updateShow(int round, int stage) {
    const int match = fishCalendar::matchOf(round, stage), winner = league_.winner(match);
    const std::string number = std::to_string(stage), line = "line_" + number;
    setShown({{line, winner == 0}, {line + "_light", winner != 0}});
    // The picture lights the upper branch, or the left one in the final: flip it for side 2.
    const float turned = winner == 2 ? -1 : 1;
    const Ref<Node> light = node(line + "_light");
    if (stage == fishCalendar::stages) {
      light->setScaleX(turned);
    } else {
      light->setScaleY(turned);
    }
    for (int side : {1, 2}) {
      updateIcon("node_" + number + "_" + std::to_string(side), league_.side(match, side).fish,
                 winner, side);
    }
    if (stage == fishCalendar::stages) {
      updateIcon("node_8", winner ? league_.side(match, winner).fish : 0, 1, 1);
    }
  }

  // Without a fish the place is empty.
  void updateIcon(const std::string& place, int fish, int winner, int side) {
    Node& holder = *node(place);
    holder.removeAllChildren();
    if (!fish) return;
    showFishIcon(holder, fish, winner && winner != side);
    if (!winner) return;
    const char* word = winner == side ? "win" : "lose";
    addPicture(holder, format("windows/fish_gambling/main/word_%s.png", word), {0.5f, 0.5f},
               {holder.contentSize().width - 16, 14}, 2)
        .setScale(0.5f);
  }

  FishGambling& league_ = model<FishGambling>();
};
WINDOW(FishGamblingScheduleWindow)

}  // namespace
}  // namespace vyn
