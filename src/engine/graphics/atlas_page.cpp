#include "engine/graphics/atlas_page.h"

#include "engine/core/singleton.h"
#include "engine/graphics/graphics.h"
#include "engine/graphics/texture.h"

namespace engine {
namespace {

constexpr int sharedSide = 2048;
constexpr int largestShared = 512 * 512;  // in pixels; larger pictures gain nothing by sharing

size_t pixelsOfAllPages = 0;

struct SharedPages {
  Ref<AtlasPage> first =
      make<AtlasPage>(sharedSide, sharedSide, AtlasPage::Use::Shared);  // stays for the run
  std::vector<Weak<AtlasPage>> all{first};
};

bool canShare(const Texture& texture) {
  return texture.width() * texture.height() <= largestShared &&
         std::max(texture.width(), texture.height()) <= sharedSide / 2;
}

}  // namespace

AtlasPage::AtlasPage(int width, int height, Use use) : width_(width), height_(height), use_(use) {
  pixelsOfAllPages += static_cast<size_t>(width * height);
  if (use != Use::Shared) return;
  shelves_.emplace(width, height);
  shelves_->take(static_cast<int>(white.x) * 2, static_cast<int>(white.y) * 2);
}

AtlasPage::~AtlasPage() {
  if (Graphics* graphics = Graphics::current()) graphics->forget(*this);
  pixelsOfAllPages -= static_cast<size_t>(width_ * height_);
}

size_t AtlasPage::bytesOfAll() { return 4 * pixelsOfAllPages; }

std::optional<Point> AtlasPage::place(Texture& texture) {
  std::optional<ShelfPacker::Spot> spot =
      shelves_->take(texture.width() + 2 * margin, texture.height() + 2 * margin);
  if (!spot) return std::nullopt;
  textures_.push_back(&texture);
  gpuState.complete = false;
  return Point{static_cast<float>(spot->x + margin), static_cast<float>(spot->y + margin)};
}

const Ref<AtlasPage>& AtlasPage::firstShared() { return singleton<SharedPages>().first; }

std::pair<Ref<AtlasPage>, Point> AtlasPage::placeFor(Texture& texture) {
  if (!canShare(texture)) {
    Ref<AtlasPage> page = make<AtlasPage>(texture.width(), texture.height(), Use::Single);
    page->textures_.push_back(&texture);
    return {page, {}};
  }
  auto& pages = singleton<SharedPages>().all;
  std::erase_if(pages, [](const Weak<AtlasPage>& page) { return !page.alive(); });
  for (const Weak<AtlasPage>& known : pages) {
    Ref<AtlasPage> page = known.lock();
    if (std::optional<Point> corner = page->place(texture)) return {page, *corner};
  }
  Ref<AtlasPage> page = make<AtlasPage>(sharedSide, sharedSide, Use::Shared);
  pages.emplace_back(page);
  return {page, *page->place(texture)};
}

void AtlasPage::remove(Texture& texture, Point corner) {
  std::erase(textures_, &texture);
  if (!shelves_) return;
  shelves_->giveBack({static_cast<int>(corner.x) - margin, static_cast<int>(corner.y) - margin},
                     texture.width() + 2 * margin);
}

}  // namespace engine
