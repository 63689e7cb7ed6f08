#pragma once

#include "base/pictures/effect.h"
#include "game/events/festivals/dragon_boat/common/rowers.h"

namespace vyn {

// How fast a boat looks.
enum class Wake { None, Still, Moving, Fast };

// Where the heroes stand in a boat: the first at the prow, the others behind, a `step` apart.
struct BoatSeats {
  Point first{400, 65};
  float step = 160;
  float scale = 1;  // of the heroes

  Point at(size_t index) const { return {first.x - step * static_cast<float>(index), first.y}; }
};

// A dragon boat with its crew:
//
//   node("boat")->add(make<BoatView>("windows/activities/1060/boat3.png",
//   crew)).setWake(Wake::Fast);
class BoatView : public Node {
 public:
  static constexpr Size size{500, 200};

  explicit BoatView(const std::string& picture, const std::vector<Rower>& crew,
                    BoatSeats seats = {});

  void showName(std::string_view name);  // above the crew
  void hideCutName();                    // while the edge of the stage cuts it
  void setWake(Wake wake);               // None, at first, shows no water at all
  void surge();                          // leaps ahead a little, as with each stroke

 private:
  Ref<Label> name_;
  Ref<SpineEffect> still_, moving_, fast_;
  Wake wake_ = Wake::None;
  Point rest_;  // where it surges from
};

}  // namespace vyn
