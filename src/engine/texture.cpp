#include "engine/texture.h"

namespace engine {

Texture::Texture(int width, int height, std::vector<uint8_t> pixels)
    : width_(width), height_(height), pixels_(std::move(pixels)) {}

}  // namespace engine
