#include "engine/page.h"

#include "engine/graphics.h"
#include "engine/one.h"
#include "engine/texture.h"

namespace engine {
namespace {

constexpr int sharedSide = 2048;
constexpr int largestShared = 512 * 512;  // in pixels; larger pictures gain nothing by company

struct SharedPages {
  Ref<Page> first = make<Page>(sharedSide, sharedSide, Page::Use::Shared);  // stays for the run
  std::vector<Weak<Page>> all{first};
};

bool canShare(const Texture& texture) {
  return texture.width() * texture.height() <= largestShared &&
         std::max(texture.width(), texture.height()) <= sharedSide / 2;
}

}  // namespace

Page::Page(int width, int height, Use use) : width_(width), height_(height), use_(use) {
  if (use != Use::Shared) return;
  shelves_.emplace(width, height);
  shelves_->take(static_cast<int>(white.x) * 2, static_cast<int>(white.y) * 2);
}

Page::~Page() {
  if (Graphics* graphics = Graphics::current()) graphics->forget(*this);
}

std::optional<Point> Page::place(Texture& texture) {
  std::optional<Shelves::Spot> spot =
      shelves_->take(texture.width() + 2 * margin, texture.height() + 2 * margin);
  if (!spot) return std::nullopt;
  textures_.push_back(&texture);
  onCard.complete = false;
  return Point{static_cast<float>(spot->x + margin), static_cast<float>(spot->y + margin)};
}

const Ref<Page>& Page::firstShared() { return theOne<SharedPages>().first; }

std::pair<Ref<Page>, Point> Page::placeFor(Texture& texture) {
  if (!canShare(texture)) {
    Ref<Page> page = make<Page>(texture.width(), texture.height(), Use::Single);
    page->textures_.push_back(&texture);
    return {page, {}};
  }
  auto& pages = theOne<SharedPages>().all;
  std::erase_if(pages, [](const Weak<Page>& page) { return !page.alive(); });
  for (const Weak<Page>& known : pages) {
    Ref<Page> page = known.lock();
    if (std::optional<Point> corner = page->place(texture)) return {page, *corner};
  }
  Ref<Page> page = make<Page>(sharedSide, sharedSide, Use::Shared);
  pages.emplace_back(page);
  return {page, *page->place(texture)};
}

void Page::remove(Texture& texture, Point corner) {
  std::erase(textures_, &texture);
  if (!shelves_) return;
  shelves_->giveBack({static_cast<int>(corner.x) - margin, static_cast<int>(corner.y) - margin},
                     texture.width() + 2 * margin);
}

}  // namespace engine
