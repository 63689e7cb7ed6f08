#pragma once

#include "base/windows/base_window.h"
#include "game/events/festivals/dragon_boat/common/boat_tables.h"
#include "game/state/hero/hero.h"

namespace vyn {

// The base of the windows in which a boat and its crew are chosen. Boats are leafed through, and
// heroes join and leave by a tap. It uses these nodes of the layout:
//
//   boat_container, hero_container                where the boat and the crew stand
//   button_switch_1, button_switch_2              the boat before and the next one
//   text_boat_name, text_content, text_price_value, text_price_label
//   text_top_tip, text_tip_tittle
//   list                                          of heroes; a cell has avatar, lv_txt, name_text,
//                                                 chosen and avatar_mask
//   button_boating
class CrewWindow : public BaseWindow {
 protected:
  struct Setup {
    const BoatTable& table;
    int boats;                // how many are offered
    std::string pictures;     // of the boats, before their number
    std::string title;        // the key of text_tip_tittle
    size_t max;               // how many heroes can row
    bool onePerKind = false;  // a hero counts as what it was before awakening, also for mayRow()
    std::function<bool(const Hero&)> comesFirst = {};  // of those that are offered
  };
  using Crew = std::vector<Ref<Hero>>;

  void begin(const Setup& setup, int boat, Crew crew = {});

  int boat() const { return boat_; }
  const Crew& crew() const { return crew_; }
  virtual void confirmCrew() = 0;        // button_boating, with at least one hero
  virtual Point seat(size_t index) = 0;  // in hero_container
  virtual void fillCell(LayoutHost& /*cell*/, const Hero& /*hero*/) {}

 private:
  void showBoat();
  void turnTo(int boat);
  void listHeroes();
  int kindOf(const Hero& hero) const;
  Crew::iterator inCrew(const Hero& hero);
  void toggle(const Ref<Hero>& hero);
  void showCrew();

  std::optional<Setup> setup_;
  int boat_ = 1;
  Crew crew_;
  std::map<int64_t, Ref<Node>> figures_;  // of the crew, by the heroes' ids
};

}  // namespace vyn
