#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/object.h"

namespace engine {

// A picture that can be drawn. Its size is known at once; the pixels of a file are read, and
// handed to the graphics card, when it is first drawn.
class Texture : public Object {
 public:
  // Pixels from the top left, four bytes each: red, green, blue and alpha, not multiplied by it.
  Texture(int width, int height, std::vector<uint8_t> pixels);
  // The picture of a file, given by its full path.
  Texture(int width, int height, std::string file);
  int width() const { return width_; }
  int height() const { return height_; }

 private:
  int width_, height_;
  std::vector<uint8_t> pixels_;
  std::string file_;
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
