#include "engine/graphics/canvas.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <cstring>

namespace engine {
namespace {

// std::round() is a call, and this runs for every picture.
float nearest(float pixel) { return static_cast<float>(static_cast<int>(pixel + 4096.5f) - 4096); }
bool same(float a, float b) { return std::abs(a - b) < 0.01f; }

// The step along a side to the next row or column of pixels.
Point onePixelOf(Point side) {
  return side * (1 / std::max(std::max(std::abs(side.x), std::abs(side.y)), 1.f));
}

// The colour goes in one piece; an assignment would write it byte by byte.
void put(Vertex& vertex, Point at, Point inPicture, Color color) {
  vertex.at = at;
  vertex.picture = inPicture;
  const auto whole = std::bit_cast<uint32_t>(color);
  std::memcpy(static_cast<void*>(&vertex.color), &whole, sizeof(whole));
}

// Whether a stretch of a picture is drawn much smaller than it is.
bool shrinks(Point inPicture, Point onScreen) {
  auto squared = [](Point p) { return p.x * p.x + p.y * p.y; };
  return squared(inPicture) > squared(onScreen) * 4.5f;
}

// The bounding box of the parallelogram that begins at `from` and has these two sides.
Rect boundsOf(Point from, Point across, Point up) {
  return {from.x + std::min(across.x, 0.f) + std::min(up.x, 0.f),
          from.y + std::min(across.y, 0.f) + std::min(up.y, 0.f),
          std::abs(across.x) + std::abs(up.x), std::abs(across.y) + std::abs(up.y)};
}

}  // namespace

void Canvas::start(Size pixels) {
  size_ = pixels;
  batches_.clear();
  vertices_.clear();
  indices_.clear();
  materials_.resize(1);
  material_ = 0;
  clips_.clear();
  open_.clear();
  waiting_.clear();
  fresh_.clear();
  Clip all;
  all.area = {0, 0, pixels.width, pixels.height};
  open(all);
}

uint16_t Canvas::materialUnder(uint16_t outer, const Material& material) {
  Material both = outer == 0 ? material : materials_[outer].over(material);
  auto known = std::ranges::find(materials_, both);
  if (known == materials_.end()) known = materials_.insert(known, std::move(both));
  return static_cast<uint16_t>(known - materials_.begin());
}

void Canvas::open(Clip clip, uint8_t ownBit, const Rect& mask) {
  if (clips_.empty() || clips_.back() != clip) clips_.push_back(std::move(clip));
  open_.push_back({static_cast<uint16_t>(clips_.size() - 1), ownBit, mask, {}, 0, {}});
}

bool Canvas::pushClip(const Rect& pixels) {
  Clip inner = clip();
  inner.area = inner.area.within(pixels);
  open(inner);
  return !inner.area.empty();
}

void Canvas::beginMask(float threshold) {
  unsigned taken = 0;
  for (const Open& outer : open_) taken |= outer.ownBit;
  unsigned bit = 1u << std::countr_one(taken);
  if (bit > 0x80) throw Error("more than eight picture masks are nested");
  Clip mask = clip();
  mask.setsBit = static_cast<uint8_t>(bit);
  mask.threshold = threshold;
  open(mask, mask.setsBit);
}

bool Canvas::endMask(bool inverted) {
  Open mask = std::move(open_.back());
  float threshold = clip().threshold;
  open_.pop_back();
  Clip inner = clip();
  if (!inverted) inner.area = inner.area.within(mask.drawn);
  bool isOnePicture = mask.drawings == 1 && mask.picture;
  if (isOnePicture && !inner.mask.texture && !inner.setsBit) {
    inner.mask = takeBackPicture(mask.picture);
    inner.mask.inverted = inverted;
    inner.mask.threshold = threshold;
    open(inner);
  } else {
    inner.bits |= mask.ownBit;
    if (!inverted) inner.wanted |= mask.ownBit;
    open(inner, mask.ownBit, mask.drawn);
  }
  return !inner.area.empty();
}

Canvas::Mask Canvas::takeBackPicture(const Ref<Texture>& texture) {
  // The four corners as picture() wrote them: two at the bottom, two at the top.
  const Vertex* corners = vertices_.items().last(4).data();
  Point from = corners[0].at, across = corners[1].at - from, up = corners[2].at - from;
  Point left = corners[2].picture, right = corners[1].picture;  // the top left, the bottom right
  Affine toScreen{across.x, across.y, up.x, up.y, from.x, from.y};
  Affine toPage{right.x - left.x, 0, 0, left.y - right.y, left.x, right.y};
  Rect area{std::min(left.x, right.x), std::min(left.y, right.y), std::abs(right.x - left.x),
            std::abs(right.y - left.y)};
  vertices_.shrink(4);
  indices_.shrink(6);
  batches_.back().indexCount -= 6;
  if (batches_.back().indexCount == 0) batches_.pop_back();
  return {texture, toPage * toScreen.inverse(), area};
}

void Canvas::popClip() {
  Open last = std::move(open_.back());
  open_.pop_back();
  open_.back().drawn = open_.back().drawn.with(last.drawn);
  open_.back().drawings += last.drawings;
  if (last.mask.empty()) return;
  // Clears the mask's stencil bit for the next one.
  clips_.push_back({last.mask, {}, 0, 0, last.ownBit, 0});
  batches_.push_back({{}, Blend::Normal, 0, static_cast<uint16_t>(clips_.size() - 1), 0, 0, 0});
}

void Canvas::drawLater(int z, std::function<void()> draw) {
  waiting_.push_back({z, std::move(draw)});
}

void Canvas::drawDeferred() {
  // Drawing these may defer more.
  open_.resize(1);
  while (!waiting_.empty()) {
    std::ranges::stable_sort(waiting_, {}, &Waiting::z);
    for (Waiting& next : std::exchange(waiting_, {})) next.draw();
  }
}

bool Canvas::complete() const {
  return std::ranges::all_of(fresh_, [](const Ref<Texture>& texture) { return texture->ready(); });
}

// These four run for every picture, and the calls would cost more than their work.
[[gnu::always_inline]] inline bool Canvas::reaches(const Rect& onScreen) {
  const Clip& clip = this->clip();
  if (!onScreen.touches(clip.area)) return false;
  if (clip.setsBit) {
    Open& mask = open_.back();
    mask.drawn = mask.drawn.with(onScreen.within(clip.area));
    mask.picture = nullptr;
    ++mask.drawings;
  }
  return true;
}

[[gnu::always_inline]] inline const Ref<AtlasPage>& Canvas::pageFor(const Ref<Texture>& texture) {
  if (texture) {
    bool isFresh = texture->gpuState() != Texture::GpuState::Picture;
    if (isFresh && (fresh_.empty() || fresh_.back() != texture)) fresh_.push_back(texture);
    return texture->page();
  }
  // Colours alone can join any shared page, since each has a white corner.
  bool joins = !batches_.empty() && batches_.back().page &&
               batches_.back().page->use() == AtlasPage::Use::Shared;
  return joins ? batches_.back().page : AtlasPage::firstShared();
}

[[gnu::always_inline]] inline Canvas::Batch& Canvas::batchFor(const Ref<AtlasPage>& page,
                                                              Blend blend, size_t newVertices) {
  constexpr size_t maxVertices = 65536;  // as far as an index of 16 bits counts
  size_t firstVertex = 0;
  uint16_t clip = open_.back().clip;
  if (!batches_.empty()) {
    Batch& last = batches_.back();
    firstVertex = last.firstVertex;
    if (vertices_.size() + newVertices - firstVertex > maxVertices) {
      firstVertex = vertices_.size();
    } else if (last.page == page && last.blend == blend && last.material == material_ &&
               last.clip == clip) {
      return last;
    }
  }
  batches_.push_back({page, blend, material_, clip, firstVertex, indices_.size(), 0});
  return batches_.back();
}

[[gnu::always_inline]] inline Vertex* Canvas::add(const Ref<AtlasPage>& page, Blend blend,
                                                  size_t vertices,
                                                  std::span<const uint16_t> indices) {
  Batch& batch = batchFor(page, blend, vertices);
  const auto first = static_cast<uint16_t>(vertices_.size() - batch.firstVertex);
  batch.indexCount += indices.size();
  uint16_t* next = indices_.grow(indices.size());
  for (uint16_t index : indices) *next++ = static_cast<uint16_t>(first + index);
  return vertices_.grow(vertices);
}

void Canvas::picture(const Ref<Texture>& texture, const Rect& area, const Affine& toScreen,
                     const Rect& place, Color color, Blend blend) {
  if (color.a == 0) return;
  Point from = toScreen(Point{place.x, place.y});
  Point across{toScreen.a * place.width, toScreen.b * place.width};
  Point up{toScreen.c * place.height, toScreen.d * place.height};
  if (!reaches(boundsOf(from, across, up))) return;
  const Ref<AtlasPage>& page = pageFor(texture);
  Point corner = texture ? texture->corner() : AtlasPage::white;
  float left = corner.x + area.x, top = corner.y + area.y;
  float right = left + area.width, bottom = top + area.height;
  bool isMask = clip().setsBit != 0;
  if (isMask) open_.back().picture = texture;

  bool upright = same(across.y, 0) && same(up.x, 0);
  bool onItsSide = same(across.x, 0) && same(up.y, 0);
  if (upright || onItsSide || isMask) {
    // A picture drawn in its own size would blur between two pixels, so it moves to a whole one.
    bool inOwnSize = same(std::abs(across.x), std::abs(area.width)) &&
                     same(std::abs(up.y), std::abs(area.height));
    if (inOwnSize) from = {nearest(from.x), nearest(from.y)};
    static constexpr uint16_t indices[] = {0, 1, 2, 2, 1, 3};
    Vertex* corners = add(page, blend, 4, indices);
    put(corners[0], from, {left, bottom}, color);
    put(corners[1], from + across, {right, bottom}, color);
    put(corners[2], from + up, {left, top}, color);
    put(corners[3], from + across + up, {right, top}, color);
    batches_.back().shrinks |= shrinks({area.width, area.height}, across + up);
    return;
  }

  // Antialiasing: the outermost colours of turned edges fade over one more pixel.
  Point aside = onePixelOf(across);
  Point above = onePixelOf(up);
  Color gone{color.r, color.g, color.b, 0};
  static constexpr uint16_t indices[] = {0, 1, 2, 2, 1, 3, 4, 5, 0, 0, 5, 1, 5, 7, 1,
                                         1, 7, 3, 7, 6, 3, 3, 6, 2, 6, 4, 2, 2, 4, 0};
  Vertex* corners = add(page, blend, 8, indices);
  put(corners[0], from, {left, bottom}, color);
  put(corners[1], from + across, {right, bottom}, color);
  put(corners[2], from + up, {left, top}, color);
  put(corners[3], from + across + up, {right, top}, color);
  put(corners[4], from - aside - above, {left, bottom}, gone);
  put(corners[5], from + across + aside - above, {right, bottom}, gone);
  put(corners[6], from + up - aside + above, {left, top}, gone);
  put(corners[7], from + across + up + aside + above, {right, top}, gone);
  batches_.back().shrinks |= shrinks({area.width, area.height}, across + up);
}

void Canvas::triangles(const Ref<Texture>& texture, std::span<const Vertex> vertices,
                       std::span<const uint16_t> indices, const Affine& toScreen, Blend blend) {
  if (vertices.empty()) return;
  Point lowest = toScreen(vertices.front().at), highest = lowest;
  moved_.assign(vertices.begin(), vertices.end());
  for (Vertex& vertex : moved_) {
    vertex.at = toScreen(vertex.at);
    lowest = {std::min(lowest.x, vertex.at.x), std::min(lowest.y, vertex.at.y)};
    highest = {std::max(highest.x, vertex.at.x), std::max(highest.y, vertex.at.y)};
  }
  if (!reaches({lowest.x, lowest.y, highest.x - lowest.x, highest.y - lowest.y})) return;
  const Ref<AtlasPage>& page = pageFor(texture);
  for (Vertex& vertex : moved_) {
    vertex.picture = texture ? texture->corner() + vertex.picture : AtlasPage::white;
  }
  std::ranges::copy(moved_, add(page, blend, moved_.size(), indices));
  const Vertex &one = moved_.front(), &other = moved_.back();
  batches_.back().shrinks |= shrinks(other.picture - one.picture, other.at - one.at);
}

}  // namespace engine
