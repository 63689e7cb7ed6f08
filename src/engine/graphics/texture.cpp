#include "engine/graphics/texture.h"

#include "engine/core/fence.h"
#include "engine/graphics/atlas_page.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/picture_reader.h"

namespace engine {
namespace {

// Shown in place of a missing picture: a faint grey with a darker edge.
std::vector<uint8_t> quietTile(int width, int height) {
  constexpr uint8_t inside[] = {60, 62, 70, 110}, edge[] = {40, 41, 48, 150};
  std::vector<uint8_t> pixels;
  pixels.reserve(static_cast<size_t>(width * height) * 4);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      bool onEdge = std::min({x, y, width - 1 - x, height - 1 - y}) < 2;
      const uint8_t* color = onEdge ? edge : inside;
      pixels.insert(pixels.end(), color, color + 4);
    }
  }
  return pixels;
}

}  // namespace

Texture::Texture(int width, int height, std::vector<uint8_t> pixels)
    : width_(width), height_(height), pixels_(std::move(pixels)), ready_(true) {
  if (width <= 0 || height <= 0 || pixels_.size() != static_cast<size_t>(width * height) * 4) {
    throw Error("a texture's pixels don't match its width and height");
  }
  premultiplyAlpha(pixels_);
}

Texture::Texture(int width, int height, PictureSource source)
    : width_(width), height_(height), source_(std::move(source)) {
  if (source_.file.empty()) receive({});
}

Texture::Texture(int width, int height)
    : width_(width),
      height_(height),
      ready_(true),
      page_(make<AtlasPage>(width, height, AtlasPage::Use::Target)) {}

Texture::~Texture() {
  if (page_) page_->remove(*this, corner_);
}

bool Texture::ask() {
  if (!Graphics::current()) return true;
  if (!asked_) pictureReader().read(*this, source_);
  asked_ = true;
  return false;
}

void Texture::receive(std::vector<uint8_t> pixels) {
  ready_ = true;
  pixels_ = std::move(pixels);
  if (pixels_.size() != static_cast<size_t>(width_ * height_) * 4) {
    pixels_ = quietTile(width_, height_);
    source_ = {};
  }
  if (page_) page_->gpuState.complete = false;
}

void Texture::setGpuState(GpuState gpuState) {
  gpuState_ = gpuState;
  if (source_.file.empty()) return;
  if (gpuState == GpuState::Picture) {
    pixels_ = std::vector<uint8_t>();  // assigning {} would keep the capacity
  } else if (pixels_.empty()) {
    ready_ = asked_ = false;
  }
}

void Texture::unload() {
  if (!isFromFile()) return;
  if (page_) std::exchange(page_, {})->remove(*this, corner_);
  pixels_ = std::vector<uint8_t>();
  gpuState_ = GpuState::Nothing;
  if (ready_) ready_ = asked_ = false;
}

void Texture::findPlace() { std::tie(page_, corner_) = AtlasPage::placeFor(*this); }

Frame Frame::whole(const Ref<Texture>& texture) {
  Size size{static_cast<float>(texture->width()), static_cast<float>(texture->height())};
  return {texture, {0, 0, size.width, size.height}, false, {}, size};
}

}  // namespace engine
