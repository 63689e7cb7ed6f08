#pragma once

#include <deque>
#include <optional>

#include "engine/graphics/canvas.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/shaders.h"

namespace engine {

// The graphics card, through OpenGL ES 2. Draws what canvases have recorded, and uploads the
// pictures that the card lacks.
class Graphics {
 public:
  Graphics();  // needs a context of OpenGL
  ~Graphics();
  // None without a screen: then no picture is read or drawn, and all else works.
  static Graphics* current();

  void draw(const Canvas& canvas);  // on an empty screen
  // These change what is there before the next frame, in the order of the calls. A drawing waits
  // for its pictures.
  void drawInto(const Ref<AtlasPage>& target, Canvas canvas);
  void wipe(const Ref<AtlasPage>& target);
  Pixels pixels(int width, int height) const;  // of the screen

  void forget(AtlasPage& page);
  // The system has taken the memory of the graphics card away: everything is uploaded again.
  void initContext();

 private:
  // Returns whether it can be drawn: a large picture can't before it has been read.
  bool prepare(AtlasPage& page);
  void create(AtlasPage& page);
  void handOver(Texture& texture) const;
  void drawDeferred();
  void bind(AtlasPage& target);
  void drawBatches(const Canvas& canvas, bool upsideDown);
  void drawBatch(const Canvas& canvas, const Canvas::Batch& batch, bool upsideDown);
  static void setMask(const Shaders::Shader& shader, const Canvas::Mask& mask,
                      const Affine& fromCard);

  int context_ = 0;
  unsigned vertexBuffer_ = 0, indexBuffer_ = 0;
  Shaders shaders_;
  struct Drawing {
    Ref<AtlasPage> target;
    std::optional<Canvas> canvas;  // none: it is wiped
  };
  std::deque<Drawing> waiting_;
};

}  // namespace engine
