#pragma once

#include <string>

#include "base/pictures/sprite_loader.h"

namespace vyn {

class SpineEffect;

// How an icon is made: one picture, cut to a shape and set in a frame. Heroes, items, skills and
// players are all shown so; each has functions of its own that fill this in (src/game/ui/icons).
struct IconSpec {
  std::string picture = {};
  int placeholder = DefaultImageType::SKILL_ICON;  // while the picture is on its way
  bool gray = false;                               // as what isn't available looks
  bool flipped = false;
  Mask mask = {};
  std::string ground = {};  // lies behind the picture, cut like it
  bool showsMask = false;   // the mask itself lies behind the picture
  int z = -1;               // of the picture; the frame stands at 0
  bool fitsWidth = false;   // the picture is as wide as the container, not as high

  // A skeleton in place of the picture, drawn `size` units high, and the mask that cuts it.
  struct Moving {
    std::string path = {};
    float size = 0;
    Mask mask = {};
    float maskMargin = 0;  // how far the mask reaches beyond the picture on each side
  } moving = {};

  std::string frame = {};
  std::string frameName = {};
};

// The parts of an icon, for callers that add to it.
struct Icon {
  Ref<Node> clipper;  // "clipper", as large as the container; holds the picture and its ground
  Ref<Node> picture;
  Ref<Sprite> frame;  // stretched over the container
};

// Adds the icon to the container, whose size it takes. What is there already stays.
Icon buildIcon(Node& container, const IconSpec& design);

}  // namespace vyn
