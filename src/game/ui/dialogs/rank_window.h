#pragma once

#include <optional>

#include "base/windows/base_window.h"

namespace vyn {

// Players in their order, and the player's own place among them.
struct Ranking {
  Value players = {};           // their records, best first
  size_t most = SIZE_MAX;       // so many are shown
  std::string score = {};       // the name of the record's field that counts
  std::string scoreTitle = {};  // without it no score is shown
  bool showsRegions = true;
  Value own = {};  // the player's `rank` and score; empty when there is none to show
};

// The base of all windows that show a ranking. Its layout has a "rank_list" and for the own place
// the nodes "txt_my", "my_rank", "txt_desc" and "txt_num"; those that it lacks are left out.
class RankWindow : public BaseWindow {
 protected:
  void showRanking(Ranking ranking);
  // What a feature adds to a row; the layout of the rows is rowLayout().
  virtual void fillRow(LayoutHost&, const Value& /*player*/, int /*rank*/) {}
  virtual std::string rowLayout() const { return "windows/activities/common/rank/rank_item"; }

 private:
  void showRow(LayoutHost& row, size_t index);
  void showOwnPlace();

  Ranking ranking_;
};

// A ranking that any feature opens with its own data. Its params are `rank_list`, `key` (the
// score's field) and `desc` (the score's title), `my_rank`, `max_num`, `show_region`, `title`,
// `title_color` ("#ffcc00") and `colorMode`.
class CommonRankWindow : public RankWindow {
 public:
  void willOpen(const Value& params) override;
};

}  // namespace vyn
