#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

class HeroAnimation;
struct ExpTable;
class Unit;

// One of the winners in "battle_win": it walks in, cheers, and shows the experience it has gained.
class PartnerCell : public LayoutHost {
 public:
  // `win` are the window's params.
  PartnerCell(const Ref<Unit>& unit, const Value& win);
  void arrive();

 private:
  struct Progress {
    int level = 1;
    int64_t exp = 0;
    double fill(const ExpTable& levels) const;  // of its level, from 0 to 1
  };

  void addStars(int stars);
  void addHouseMark(const Unit& unit);
  void setProgress();
  Action fillBar(double from, double to, double seconds);
  void showFavor();

  Ref<HeroAnimation> model_;
  Progress before_, after_;
  int64_t gained_ = 0;
  bool isPet_ = false, hasFavorRisen_ = false;
};

}  // namespace vyn
