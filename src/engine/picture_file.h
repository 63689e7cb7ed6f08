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
};

// Width and height alone, from the first bytes of the file. Empty when it is no picture.
Pixels readPictureSize(const std::string& file);
// Empty when it is no picture or a broken one.
Pixels readPicture(const std::string& file);
bool writePicture(const std::string& file, const Pixels& pixels);

}  // namespace engine
