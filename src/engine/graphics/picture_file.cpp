#include "engine/graphics/picture_file.h"

#include <SDL_image.h>
#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <fstream>
#include <memory>

#include "engine/files/files.h"

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace engine {
namespace {

int bigEndian(const uint8_t* bytes, int count) {
  int number = 0;
  for (int i = 0; i < count; ++i) number = number << 8 | bytes[i];
  return number;
}

// A JPEG is a row of segments, each with its length; one of them contains the size.
Pixels jpegSize(std::ifstream& file) {
  file.seekg(2);
  while (file.get() == 0xff) {
    int kind = 0xff;  // may be repeated as padding
    while (kind == 0xff) kind = file.get();
    // These segments have no length. Reading one anyway would skip to another place than the
    // library does, and find another size.
    if (kind < 0xc0 || (kind >= 0xd0 && kind <= 0xd7)) return {};
    std::array<uint8_t, 7> part;
    if (!file.read(reinterpret_cast<char*>(part.data()), part.size())) return {};
    bool tellsSize = kind <= 0xcf && kind != 0xc4 && kind != 0xc8 && kind != 0xcc;
    if (tellsSize) return {bigEndian(&part[5], 2), bigEndian(&part[3], 2), {}};
    file.seekg(bigEndian(&part[0], 2) - static_cast<int>(part.size()), std::ios::cur);
  }
  return {};
}

// How opaque a picture is between its pixels.
float alphaBetween(const Pixels& picture, float x, float y) {
  const float right = x - std::floor(x), low = y - std::floor(y);
  auto alpha = [&](int aside, int below) {
    return static_cast<float>(
        picture.alpha(std::clamp(static_cast<int>(std::floor(x)) + aside, 0, picture.width - 1),
                      std::clamp(static_cast<int>(std::floor(y)) + below, 0, picture.height - 1)));
  };
  return (alpha(0, 0) * (1 - right) + alpha(1, 0) * right) * (1 - low) +
         (alpha(0, 1) * (1 - right) + alpha(1, 1) * right) * low;
}

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Whether all chunks of a PNG are there. In place of missing data the library reads the last data
// again; if that is the beginning of a chunk, it never ends.
bool isWhole(SDL_RWops* png) {
  const int64_t size = SDL_RWsize(png);
  for (int64_t next = 8; next + 12 <= size;) {
    SDL_RWseek(png, next, RW_SEEK_SET);
    const uint32_t length = SDL_ReadBE32(png), kind = SDL_ReadBE32(png);
    next += int64_t{length} + 12;
    if (kind == 0x49454e44) return next <= size;  // "IEND"
  }
  return false;
}

Surface load(const std::string& path) {
  Surface loaded(nullptr, SDL_FreeSurface);
  SDL_RWops* file = SDL_RWFromFile(path.c_str(), "rb");
  if (!file) return loaded;
  // The library reads other formats, too, but crashes at some broken files of those.
  if (!IMG_isPNG(file)) {
    loaded.reset(IMG_LoadJPG_RW(file));
  } else if (isWhole(file)) {
    SDL_RWseek(file, 0, RW_SEEK_SET);
    loaded.reset(IMG_LoadPNG_RW(file));
  }
  SDL_RWclose(file);
  return loaded;
}

}  // namespace

uint8_t Pixels::alpha(int x, int y) const {
  if (x < 0 || y < 0 || x >= width || y >= height) return 0;
  return bytes[static_cast<size_t>(y * width + x) * 4 + 3];
}

void premultiplyAlpha(std::vector<uint8_t>& pixels) {
  uint8_t* const bytes = pixels.data();
  for (size_t i = 0; i + 3 < pixels.size(); i += 4) {
    const uint8_t alpha = bytes[i + 3];
    const bool isWhite = bytes[i] == 255 && bytes[i + 1] == 255 && bytes[i + 2] == 255;
    if (isWhite) std::fill_n(bytes + i, 3, alpha);  // as all letters are
    if (isWhite || alpha == 255) continue;
    for (size_t part = i; part < i + 3; ++part) {
      bytes[part] = static_cast<uint8_t>((bytes[part] * alpha + 127) / 255);
    }
  }
}

void preparePictures() {
  IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
#ifdef __GLIBC__
  // Returns the memory of freed pictures to the system; the C library would keep ever more.
  mallopt(M_MMAP_THRESHOLD, 1 << 18);
#endif
}

void leavePictures() { SDL_TLSCleanup(); }

Pixels readPictureSize(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::array<uint8_t, 24> start{};
  file.read(reinterpret_cast<char*>(start.data()), start.size());
  Pixels size;
  if (file && std::memcmp(start.data(), "\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16) == 0) {
    size = {bigEndian(&start[16], 4), bigEndian(&start[20], 4), {}};
  } else if (file && start[0] == 0xff && start[1] == 0xd8) {
    size = jpegSize(file);
  }
  // Graphics cards take no more, and a broken file may claim any size.
  constexpr int largest = 8192;
  if (size.width > largest || size.height > largest) return {};
  return size;
}

Pixels readPicture(const std::string& path) {
  // The library would allocate whatever size the file claims.
  if (readPictureSize(path).empty()) return {};
  Surface loaded = load(path);
  if (!loaded) return {};
  Surface plain(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  if (!plain) return {};
  Pixels pixels{plain->w, plain->h, {}};
  size_t row = static_cast<size_t>(plain->w) * 4;
  pixels.bytes.resize(row * static_cast<size_t>(plain->h));
  for (int y = 0; y < plain->h; ++y) {
    std::memcpy(&pixels.bytes[static_cast<size_t>(y) * row],
                static_cast<uint8_t*>(plain->pixels) + y * plain->pitch, row);
  }
  return pixels;
}

Pixels readPicture(const PictureSource& source) {
  Pixels picture = readPicture(source.file);
  if (!source.mask.empty() && !picture.empty()) {
    cut(picture, readPicture(source.mask), source.inverted);
  }
  return picture;
}

void cut(Pixels& picture, const Pixels& mask, bool inverted) {
  if (mask.empty()) return;
  const float zoom = static_cast<float>(mask.height) / static_cast<float>(picture.height);
  const float left =
      (static_cast<float>(mask.width) - static_cast<float>(picture.width) * zoom) / 2;
  uint8_t* alpha = &picture.bytes[3];
  for (int y = 0; y < picture.height; ++y) {
    const float down = (static_cast<float>(y) + 0.5f) * zoom - 0.5f;
    for (int x = 0; x < picture.width; ++x, alpha += 4) {
      const float across = left + (static_cast<float>(x) + 0.5f) * zoom - 0.5f;
      if (across < -0.5f || across > static_cast<float>(mask.width) - 0.5f) {
        *alpha = 0;
        continue;
      }
      const float solid = alphaBetween(mask, across, down);
      *alpha = static_cast<uint8_t>(
          static_cast<float>(*alpha) * (inverted ? 255 - solid : solid) / 255 + 0.5f);
    }
  }
}

bool writePicture(const std::string& path, const Pixels& pixels) {
  Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(pixels.bytes.data()),
                                                     pixels.width, pixels.height, 32,
                                                     pixels.width * 4, SDL_PIXELFORMAT_RGBA32),
                  SDL_FreeSurface);
  size_t slash = path.rfind('/');
  if (slash != path.npos && !makeFolder(path.substr(0, slash))) return false;
  return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

}  // namespace engine
