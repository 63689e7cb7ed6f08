#pragma once

#include "base/windows/widget.h"

namespace vyn {

class Hero;

// A hero's name on a plate in its colour, with its rank or element, its type, faction and stars.
class NamePlate : public BaseNode {
 public:
  NamePlate() { loadRes("windows/hero/hero_label"); }
  void show(const Hero& hero);

 private:
  void showQuality(const Hero& hero);
};

}  // namespace vyn
