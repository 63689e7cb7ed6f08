#pragma once

#include "game/ui/dialogs/ready_window.h"

namespace vyn {

// A ranking of players, and the local player's place in it.
struct Ranking {
  Value players = {};       // their records, best first
  size_t max = SIZE_MAX;    // how many are shown
  std::string person = {};  // the field of a record that holds the player, if it isn't one itself
  std::string place = {};   // the field with the place, if the order alone doesn't give it
  std::string score = {};   // the name of the record's field that counts
  std::string scoreTitle = {};  // without it no score is shown
  // Replaces the field's number, also in the player's own record: "01'23\"45".
  std::function<std::string(const Value& record)> scoreText = {};
  bool showsRegions = true;
  Value own = {};  // the player's `rank` and score; empty when there is none to show
  std::string empty = "RANK_NOBODY";  // in place of the rows
  std::function<void(LayoutHost& row, const Value& record, int rank)> decorate = {};  // called last
  std::string row = "windows/activities/common/rank/rank_item";
};
// The host has a list "rank_list" and for the player's own place the nodes "txt_my", "my_rank",
// "txt_desc" and "txt_num"; those that it lacks are left out. The list keeps its scroll position.
void showRanking(LayoutHost& host, Ranking ranking);

// Rankings in a window of their own, several with a column to choose from:
//
//   openRankings(*this, {.title = "REGATTA_RANKS"},
//                {.ranking = [this](size_t day) { return event_.ranking(day); },
//                 .titles = {allDays, today}});
struct Leaderboards {
  std::function<Ranking(size_t board)> ranking;  // as it is now
  std::vector<std::string> titles = {};
  std::function<void(size_t board, Done done)> load = {};  // when one is chosen, also the first
};
Ref<BaseWindow> openRankings(Object& asker, ReadyFrame frame, Leaderboards boards);

// The base of windows that show a ranking in their own way.
class RankWindow : public BaseWindow {
 protected:
  void showRanking(Ranking ranking);
  // What a feature adds to a row; the layout of the rows is rowLayout().
  virtual void fillRow(LayoutHost&, const Value& /*player*/, int /*rank*/) {}
  virtual std::string rowLayout() const { return Ranking().row; }
};

// A ranking that any feature opens with its own data. Its params are `rank_list`, `key` (the
// score's field) and `desc` (the score's title), `my_rank`, `max_num`, `show_region`, `title`,
// `title_color` ("#ffcc00") and `colorMode`.
class CommonRankWindow : public RankWindow {
 public:
  void willOpen(const Value& params) override;
};

}  // namespace vyn
