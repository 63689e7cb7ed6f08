#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/geometry.h"
#include "engine/core/object.h"
#include "engine/graphics/picture_file.h"

namespace engine {

class AtlasPage;

// A picture that can be drawn. Its size is known at once; the pixels of a file are read, and
// handed to the graphics card, when it is first drawn.
class Texture : public Object {
 public:
  // Pixels from the top left, four bytes each: red, green, blue and alpha, not multiplied by it.
  Texture(int width, int height, std::vector<uint8_t> pixels);
  // The picture of a file, given by its full path. Without one it is a grey tile.
  Texture(int width, int height, PictureSource source);
  // A clear picture that can be drawn into.
  Texture(int width, int height);
  int width() const { return width_; }
  int height() const { return height_; }
  // Whether it is the picture of a file, and not a grey tile.
  bool isFromFile() const { return !source_.file.empty(); }

  // Whether its pixels are there; asks for them when they aren't. Without a screen nobody waits.
  bool ready() { return ready_ || ask(); }
  bool wasReady() const { return ready_; }  // without asking
  // Gives back the memory of a file's picture. It is read again when it is next drawn.
  void unload();
  // When it was last in use, as the cache of pictures counts.
  uint32_t lastUse = 0;

  // The rest is only for the canvas, the picture reader and the graphics card.

  // The page it lies on, and its top left corner there.
  const Ref<AtlasPage>& page() {
    if (!page_) findPlace();
    return page_;
  }
  Point corner() const { return corner_; }

  // Colours here are multiplied by their alpha.
  const std::vector<uint8_t>& pixels() const { return pixels_; }
  void receive(std::vector<uint8_t> pixels);  // none for a broken file
  // How much of it is on the card.
  enum class GpuState : uint8_t { Nothing, Blank, Picture };
  GpuState gpuState() const { return gpuState_; }
  void setGpuState(GpuState gpuState);

 protected:
  ~Texture() override;

 private:
  bool ask();
  void findPlace();

  int width_, height_;
  PictureSource source_;
  std::vector<uint8_t> pixels_;  // of a file only until the card has them
  bool ready_ = false, asked_ = false;
  GpuState gpuState_ = GpuState::Nothing;
  Point corner_;
  Ref<AtlasPage> page_;
};

// A picture inside a texture, as sheets of frames have them.
struct Frame {
  Ref<Texture> texture;
  Rect area;             // what it covers of the texture, in pixels from the top left
  bool rotated = false;  // it lies on its right side in the texture
  Point offset;          // from the middle of the whole picture to the middle of what is left of it
  Size size;             // the whole picture in pixels, with the clear edges that were cut off

  static Frame whole(const Ref<Texture>& texture);
  explicit operator bool() const { return static_cast<bool>(texture); }
};

// Shown one after the other.
struct FrameAnimation {
  std::vector<Frame> frames;
  double secondsPerFrame = 0.1;
};

}  // namespace engine
