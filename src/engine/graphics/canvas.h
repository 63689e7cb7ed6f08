#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/graphics/atlas_page.h"
#include "engine/graphics/material.h"
#include "engine/graphics/texture.h"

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

// What the tree is drawn on. It only records what the graphics card will get, so it works without
// one. Neighbours that share a page, a blend, a material and a clip are batched into one call.
class Canvas {
 public:
  explicit Canvas(Size pixels) { start(pixels); }
  // Begins again with an empty one.
  void start(Size pixels);
  Size size() const { return size_; }

  // An upright picture, `area` of the texture stretched over `place`. An area of negative width
  // or height is mirrored.
  void picture(const Ref<Texture>& texture, const Rect& area, const Affine& toScreen,
               const Rect& place, Color color, Blend blend = Blend::Normal);
  // Any triangles, three indices each. Without a texture the colours alone are drawn.
  void triangles(const Ref<Texture>& texture, std::span<const Vertex> vertices,
                 std::span<const uint16_t> indices, const Affine& toScreen,
                 Blend blend = Blend::Normal);

  // Materials are known by a number; 0 changes nothing.
  uint16_t materialUnder(uint16_t outer, const Material& material);
  void setMaterial(uint16_t material) { material_ = material; }

  // From here to popClip() only what lies in the rectangle is drawn. Returns whether anything in it
  // can be seen.
  bool pushClip(const Rect& pixels);
  // What is drawn between these two is a mask, and isn't seen itself. From endMask() to popClip(),
  // drawing shows only where the mask is more opaque than the threshold; inverted, only elsewhere.
  void beginMask(float threshold);
  bool endMask(bool inverted);
  void popClip();

  // Runs after the whole tree, those with a higher z last.
  void drawLater(int z, std::function<void()> draw);
  void drawDeferred();

  // Whether all pictures have been loaded.
  bool complete() const;

  // What was recorded. A mask that is one picture is sampled while drawing, which keeps its edges
  // soft; any other is drawn into a bit of the stencil first.
  struct Mask {
    Ref<Texture> texture;  // none: there is no such mask
    Affine toPage;         // from the screen to the pixels of the texture's page
    Rect area;             // what counts there
    bool inverted = false;
    float threshold = 0;  // how opaque it must be to count
    friend bool operator==(const Mask&, const Mask&) = default;
  };
  struct Clip {
    Rect area;  // in pixels
    Mask mask;
    uint8_t bits = 0, wanted = 0;  // which bits of the stencil count, and what they must be
    uint8_t setsBit = 0;           // what is drawn isn't seen, but sets this bit
    float threshold = 0;           // where it is more opaque than this
    friend bool operator==(const Clip&, const Clip&) = default;
  };
  struct Batch {
    Ref<AtlasPage> page;  // none: it clears the stencil bit that its clip sets
    Blend blend;
    uint16_t material, clip;
    size_t firstVertex;  // the indices count from here
    size_t firstIndex, indexCount;
    bool shrinks = false;  // a picture is drawn at less than half its size
  };
  const std::vector<Batch>& batches() const { return batches_; }
  std::span<const Vertex> vertices() const { return vertices_.items(); }
  std::span<const uint16_t> indices() const { return indices_.items(); }
  const Material& material(const Batch& batch) const { return materials_[batch.material]; }
  const Clip& clip(const Batch& batch) const { return clips_[batch.clip]; }

 private:
  // Keeps its capacity from frame to frame, and doesn't clear what is about to be written.
  template <class T>
  class Buffer {
   public:
    std::span<const T> items() const { return {room_.data(), size_}; }
    size_t size() const { return size_; }
    T* grow(size_t count) {
      size_ += count;
      if (size_ > room_.size()) room_.resize(2 * size_);
      return room_.data() + size_ - count;
    }
    void shrink(size_t count) { size_ -= count; }
    void clear() { size_ = 0; }

   private:
    std::vector<T> room_;
    size_t size_ = 0;
  };
  struct Open {
    uint16_t clip;
    uint8_t ownBit = 0;
    Rect mask;             // around the mask that set its bit
    Rect drawn;            // around what a mask has drawn since
    int drawings = 0;      // how many there were
    Ref<Texture> picture;  // the last, when it was one of picture()
  };
  struct Waiting {
    int z;
    std::function<void()> draw;
  };
  void open(Clip clip, uint8_t ownBit = 0, const Rect& mask = {});
  Mask takeBackPicture(const Ref<Texture>& texture);
  const Clip& clip() const { return clips_[open_.back().clip]; }
  // Whether any of it can be seen.
  bool reaches(const Rect& onScreen);
  const Ref<AtlasPage>& pageFor(const Ref<Texture>& texture);
  Batch& batchFor(const Ref<AtlasPage>& page, Blend blend, size_t newVertices);
  // Makes room for triangles, and returns where their vertices are to be written.
  Vertex* add(const Ref<AtlasPage>& page, Blend blend, size_t vertices,
              std::span<const uint16_t> indices);

  Size size_;
  std::vector<Batch> batches_;
  Buffer<Vertex> vertices_;
  Buffer<uint16_t> indices_;
  std::vector<Material> materials_{Material()};
  uint16_t material_ = 0;
  std::vector<Clip> clips_;
  std::vector<Open> open_;     // the clips that hold now, the innermost last
  std::vector<Vertex> moved_;  // what is being recorded
  std::vector<Waiting> waiting_;
  std::vector<Ref<Texture>> fresh_;  // those that the graphics card has yet to get
};

}  // namespace engine
