#include "engine/canvas.h"

namespace engine {

bool Canvas::reaches(const Rect& onScreen) const {
  return onScreen.touches({0, 0, size_.width, size_.height});
}

Canvas::Batch& Canvas::batchFor(const Ref<Texture>& texture, Blend blend, size_t newVertices) {
  constexpr size_t mostVertices = 65536;  // as far as an index of 16 bits counts
  if (!batches_.empty()) {
    Batch& last = batches_.back();
    if (last.texture == texture && last.blend == blend &&
        vertices_.size() + newVertices - last.firstVertex <= mostVertices) {
      return last;
    }
  }
  batches_.push_back({texture, blend, vertices_.size(), indices_.size(), 0});
  return batches_.back();
}

void Canvas::picture(const Ref<Texture>& texture, const Rect& area, const Affine& toScreen,
                     const Rect& place, Color color, Blend blend) {
  if (color.a == 0 || !reaches(toScreen(place))) return;
  Batch& batch = batchFor(texture, blend, 4);
  auto first = static_cast<uint16_t>(vertices_.size() - batch.firstVertex);
  vertices_.push_back({toScreen(Point{place.x, place.y}), {area.x, area.top()}, color});
  vertices_.push_back({toScreen(Point{place.right(), place.y}), {area.right(), area.top()}, color});
  vertices_.push_back({toScreen(Point{place.x, place.top()}), {area.x, area.y}, color});
  vertices_.push_back({toScreen(Point{place.right(), place.top()}), {area.right(), area.y}, color});
  for (int corner : {0, 1, 2, 2, 1, 3}) indices_.push_back(static_cast<uint16_t>(first + corner));
  batch.indexCount += 6;
}

void Canvas::triangles(const Ref<Texture>& texture, std::span<const Vertex> vertices,
                       std::span<const uint16_t> indices, const Affine& toScreen, Blend blend) {
  if (vertices.empty()) return;
  Batch& batch = batchFor(texture, blend, vertices.size());
  size_t first = vertices_.size() - batch.firstVertex;
  for (const Vertex& vertex : vertices) {
    vertices_.push_back({toScreen(vertex.at), vertex.picture, vertex.color});
  }
  for (uint16_t index : indices) indices_.push_back(static_cast<uint16_t>(first + index));
  batch.indexCount += indices.size();
}

}  // namespace engine
