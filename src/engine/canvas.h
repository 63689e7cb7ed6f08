#pragma once

#include <span>
#include <vector>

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

// Erase takes away from what is there, as far as the picture is opaque.
enum class Blend : uint8_t { Normal, Add, Multiply, Erase };

// What the tree is drawn on. It only writes down what leaves for the graphics card, so it works
// without one. Neighbours that share a texture and a blend leave in one draw call.
class Canvas {
 public:
  // One draw call: triangles of `vertices()`, three of the `indices()` each.
  struct Batch {
    Ref<Texture> texture;
    Blend blend;
    size_t firstVertex;  // the indices count from here
    size_t firstIndex, indexCount;
  };

  explicit Canvas(Size pixels) : size_(pixels) {}
  Size size() const { return size_; }

  // An upright picture, `area` of the texture stretched over `place`. An area of negative width
  // or height is mirrored.
  void picture(const Ref<Texture>& texture, const Rect& area, const Affine& toScreen,
               const Rect& place, Color color, Blend blend = Blend::Normal);
  // Any triangles, three indices each. Without a texture the colours alone are drawn.
  void triangles(const Ref<Texture>& texture, std::span<const Vertex> vertices,
                 std::span<const uint16_t> indices, const Affine& toScreen,
                 Blend blend = Blend::Normal);

  const std::vector<Batch>& batches() const { return batches_; }
  const std::vector<Vertex>& vertices() const { return vertices_; }
  const std::vector<uint16_t>& indices() const { return indices_; }

 private:
  bool reaches(const Rect& onScreen) const;
  Batch& batchFor(const Ref<Texture>& texture, Blend blend, size_t newVertices);

  Size size_;
  std::vector<Batch> batches_;
  std::vector<Vertex> vertices_;
  std::vector<uint16_t> indices_;
};

}  // namespace engine
