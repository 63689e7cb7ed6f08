#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Picture files on the disk, given by their full path. Any thread may read them.
namespace engine {

struct Pixels {
  int width = 0, height = 0;
  std::vector<uint8_t> bytes;  // from the top left: red, green, blue, alpha, not multiplied by it
  bool empty() const { return width <= 0 || height <= 0; }
  // How opaque one pixel is, counted from the top left; 0 outside.
  uint8_t alpha(int x, int y) const;
};

// Where a picture is read from: a file, and perhaps the mask that cuts it.
struct PictureSource {
  std::string file, mask = {};
  bool inverted = false;
};

// To be called before several threads read at once, and by each of them at its end.
void preparePictures();
void leavePictures();
// Width and height alone, from the first bytes of the file. Empty when it is no picture.
Pixels readPictureSize(const std::string& file);
// Empty when it is no picture or a broken one.
Pixels readPicture(const std::string& file);
Pixels readPicture(const PictureSource& source);
// Leaves of a picture only what lies where the mask is solid, or where it isn't. The mask lies in
// the middle and is as high as the picture; nothing is left beside it.
void cut(Pixels& picture, const Pixels& mask, bool inverted);
// Multiplies the colours of pixels by their alpha, as the graphics card wants them.
void premultiplyAlpha(std::vector<uint8_t>& pixels);
bool writePicture(const std::string& file, const Pixels& pixels);

}  // namespace engine
