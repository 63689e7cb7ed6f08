#pragma once

#include <optional>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/object.h"
#include "engine/graphics/shelf_packer.h"

namespace engine {

class Texture;

// One texture of the graphics card. Small pictures share a page, so that they can be drawn in one
// call; a large one has a page to itself. A page lives as long as one of its pictures.
class AtlasPage : public Object {
 public:
  enum class Use : uint8_t { Shared, Single, Target };  // a target can be drawn into

  AtlasPage(int width, int height, Use use);
  int width() const { return width_; }
  int height() const { return height_; }
  Use use() const { return use_; }
  const std::vector<Texture*>& textures() const { return textures_; }

  // A page with room for this texture, which lies there from now on. Returns the picture's top left
  // corner, too.
  static std::pair<Ref<AtlasPage>, Point> placeFor(Texture& texture);
  void remove(Texture& texture, Point corner);

  // On shared pages pictures repeat their outermost pixels this far, or their edges would take on
  // the colours of their neighbours.
  static constexpr int margin = 2;
  // Shared pages have a white corner for what is drawn without a picture: this is its middle.
  static constexpr Point white{2, 2};
  static const Ref<AtlasPage>& firstShared();
  // What all pages take on the graphics card.
  static size_t bytesOfAll();

  // What the graphics card has of it. Only Graphics uses this.
  struct GpuState {
    int context = 0;  // which one has it
    unsigned texture = 0, frameBuffer = 0, stencil = 0;
    bool complete = false;  // nothing new to hand over
  } gpuState;

 protected:
  ~AtlasPage() override;

 private:
  std::optional<Point> place(Texture& texture);

  int width_, height_;
  Use use_;
  std::optional<ShelfPacker> shelves_;
  std::vector<Texture*> textures_;
};

}  // namespace engine
