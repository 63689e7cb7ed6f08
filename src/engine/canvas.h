#pragma once

#include <span>

#include "engine/geometry.h"
#include "engine/texture.h"

namespace engine {

// One corner of what is drawn: its place, the point of the picture in pixels from the top left,
// and its colour, not yet multiplied by the alpha.
struct Vertex {
  Point at;
  Point picture;
  Color color;
};

enum class Blend { Normal, Add, Multiply };

// What the tree is drawn on. Neighbours that share a texture and a blend leave in one draw call.
class Canvas {
 public:
  // An upright picture, `area` of the texture stretched over `place`.
  void picture(const Ref<Texture>& texture, const Rect& area, const Affine& toScreen, const Rect& place,
               Color color, Blend blend = Blend::Normal);
  // Any triangles, three indices each. Without a texture the colours alone are drawn.
  void triangles(const Ref<Texture>& texture, std::span<const Vertex> vertices,
                 std::span<const uint16_t> indices, const Affine& toScreen, Blend blend = Blend::Normal);
};

}  // namespace engine
