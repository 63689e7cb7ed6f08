#include "engine/texture.h"

namespace engine {

Texture::Texture(int width, int height, std::vector<uint8_t> pixels)
    : width_(width), height_(height), pixels_(std::move(pixels)) {}

Texture::Texture(int width, int height, std::string file)
    : width_(width), height_(height), file_(std::move(file)) {}

Frame Frame::whole(const Ref<Texture>& texture) {
  Size size{static_cast<float>(texture->width()), static_cast<float>(texture->height())};
  return {texture, {0, 0, size.width, size.height}, false, {}, size};
}

}  // namespace engine
