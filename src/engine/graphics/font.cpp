#include "engine/graphics/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <cmath>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/core/text.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "engine/graphics/bitmap_font.h"
#include "engine/graphics/legible.h"

namespace engine {
namespace {

// FreeType must outlive every face, and a label may keep its font longer than the run lasts.
std::shared_ptr<FT_LibraryRec_> freeType() {
  static std::weak_ptr<FT_LibraryRec_> shared;
  std::shared_ptr<FT_LibraryRec_> library = shared.lock();
  if (!library) {
    FT_Library fresh = nullptr;
    if (FT_Init_FreeType(&fresh)) throw Error("can't initialise FreeType");
    library.reset(fresh, FT_Done_FreeType);
    shared = library;
  }
  return library;
}

// Letters that draw nothing themselves, such as joiners, variation selectors and skin tones.
bool isInvisible(char32_t letter) {
  return letter < 0x20 || (letter >= 0x7F && letter < 0xA0) ||
         (letter >= 0x200B && letter < 0x2010) || (letter >= 0x2028 && letter < 0x202F) ||
         (letter >= 0x2060 && letter < 0x2070) || (letter >= 0xFE00 && letter < 0xFE10) ||
         letter == 0xFEFF || (letter >= 0x1F3FB && letter <= 0x1F3FF);
}

// How opaque each pixel of a letter is, from the top left, with a clear edge all around.
class GlyphMask {
 public:
  GlyphMask(const FT_Bitmap& bitmap, int edge)
      : width(static_cast<int>(bitmap.width) + 2 * edge),
        height(static_cast<int>(bitmap.rows) + 2 * edge),
        pixels_(static_cast<size_t>(width) * static_cast<size_t>(height)) {
    for (int y = 0; y < static_cast<int>(bitmap.rows); ++y) {
      const unsigned char* row = bitmap.buffer + y * bitmap.pitch;
      std::copy(row, row + bitmap.width, &at(edge, y + edge));
    }
  }

  // Makes the letter wider by the radius on all sides. A pixel that is half full reaches half a
  // pixel less far than a full one.
  void grow(float radius) {
    const std::vector<uint8_t> letter = pixels_;
    const int reach = static_cast<int>(std::ceil(radius));
    for (int down = -reach; down <= reach; ++down) {
      for (int right = -reach; right <= reach; ++right) {
        const float distance = std::sqrt(static_cast<float>(right * right + down * down));
        const int more = static_cast<int>(std::lround(255 * (radius - distance)));
        if (more <= -255) continue;
        const auto gain = static_cast<uint8_t>(std::clamp(more, 0, 255));
        const auto loss = static_cast<uint8_t>(std::max(-more, 0));
        const uint8_t room = 255 - gain;
        // The clear edge keeps shifted pixels off the next row, so all rows are done as one.
        const std::ptrdiff_t way = down * width + right;
        const uint8_t* const from = letter.data() + std::max<std::ptrdiff_t>(0, -way);
        uint8_t* const to = pixels_.data() + std::max<std::ptrdiff_t>(0, way);
        const size_t count = letter.size() - static_cast<size_t>(std::abs(way));
        for (size_t i = 0; i < count; ++i) {
          // Clamped to 0 and 255 in a form that the compiler can vectorise.
          const uint8_t less = std::max(from[i], loss) - loss;
          const uint8_t reached = std::min(less, room) + gain;
          to[i] = std::max(to[i], from[i] > 0 ? reached : uint8_t{0});
        }
      }
    }
  }

  void blur(int radius) {
    // Two box blurs come close to a Gaussian one.
    for (int pass = 0; pass < 2; ++pass) {
      for (int y = 0; y < height; ++y) average(&at(0, y), width, 1, radius);
      for (int x = 0; x < width; ++x) average(&at(x, 0), height, width, radius);
    }
  }

  Ref<Texture> texture() const {
    std::vector<uint8_t> colors(4 * pixels_.size(), 255);
    for (size_t i = 0; i < pixels_.size(); ++i) colors[4 * i + 3] = pixels_[i];
    return make<Texture>(width, height, std::move(colors));
  }

  const int width, height;

 private:
  uint8_t& at(int x, int y) { return pixels_[static_cast<size_t>(y * width + x)]; }

  static void average(uint8_t* first, int count, int step, int radius) {
    std::vector<int> sums{0};
    for (int i = 0; i < count; ++i) sums.push_back(sums.back() + first[i * step]);
    for (int i = 0; i < count; ++i) {
      int from = std::max(i - radius, 0), to = std::min(i + radius + 1, count);
      int sum = sums[static_cast<size_t>(to)] - sums[static_cast<size_t>(from)];
      first[i * step] = static_cast<uint8_t>(sum / (2 * radius + 1));
    }
  }

  std::vector<uint8_t> pixels_;
};

class TrueTypeFont : public Font {
 public:
  // Letters that it lacks come from `spare`, where that has them.
  explicit TrueTypeFont(const std::string& file, Ref<TrueTypeFont> spare = {})
      : library_(freeType()), spare_(std::move(spare)) {
    FT_Face face = nullptr;
    if (FT_New_Face(library_.get(), file.c_str(), 0, &face)) throw Error(file + " isn't a font");
    face_.reset(face);
    if (!FT_IS_SCALABLE(face)) throw Error(file + " isn't a scalable font");
    ascent_ = part(face->ascender);
    descent_ = part(-face->descender);
  }

  float advance(char32_t letter) override {
    auto [known, fresh] = advances_.try_emplace(letter, 0.0f);
    if (!fresh || isInvisible(letter)) return known->second;
    rendered_.reset();
    if (borrows(letter)) {
      known->second = spare_->advance(letter);
    } else if (!FT_Load_Char(face_.get(), letter, FT_LOAD_NO_SCALE)) {
      known->second = part(face_->glyph->metrics.horiAdvance);
    }
    return known->second;
  }

  bool shows(char32_t letter) const {
    return isInvisible(letter) || has(letter) || borrows(letter);
  }

  Glyph glyph(char32_t letter, Ink ink) override {
    // A chat in Chinese would go on filling the memory. Labels hold on to what they show.
    constexpr size_t max = 4000;
    if (glyphs_.size() >= max) glyphs_.clear();
    auto [known, fresh] = glyphs_.try_emplace({ink, letter});
    if (fresh) known->second = borrows(letter) ? spare_->draw(letter, ink) : draw(letter, ink);
    return known->second;
  }

 private:
  bool has(char32_t letter) const { return FT_Get_Char_Index(face_.get(), letter) != 0; }
  bool borrows(char32_t letter) const { return spare_ && !has(letter) && spare_->has(letter); }

  // A letter's shadow, outline and face are asked for one after the other, so one rendering serves
  // all three.
  bool render(char32_t letter, float size) {
    if (rendered_ == std::pair(letter, size)) return true;
    rendered_.reset();
    constexpr float unit = 64;  // FreeType counts in parts of a pixel
    FT_Set_Char_Size(face_.get(), 0, std::lround(size * unit), 0, 0);
    if (FT_Load_Char(face_.get(), letter, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) ||
        FT_Render_Glyph(face_->glyph, FT_RENDER_MODE_NORMAL)) {
      return false;
    }
    rendered_.emplace(letter, size);
    return true;
  }

  Glyph draw(char32_t letter, Ink ink) {
    if (isInvisible(letter) || !render(letter, ink.size)) return {};
    const FT_GlyphSlot drawn = face_->glyph;
    if (drawn->bitmap.width == 0) return {};
    const int blur = static_cast<int>(std::lround(ink.blur));
    const int edge = 1 + static_cast<int>(std::ceil(ink.outline)) + 2 * blur;
    GlyphMask mask(drawn->bitmap, edge);
    if (ink.outline > 0) mask.grow(ink.outline);
    if (blur > 0) mask.blur(blur);
    auto part = [&](int pixels) { return static_cast<float>(pixels) / ink.size; };
    return {mask.texture(),
            {0, 0, static_cast<float>(mask.width), static_cast<float>(mask.height)},
            {part(drawn->bitmap_left - edge), part(drawn->bitmap_top + edge - mask.height),
             part(mask.width), part(mask.height)}};
  }

  float part(FT_Long units) const {
    return static_cast<float>(units) / static_cast<float>(face_->units_per_EM);
  }

  std::shared_ptr<FT_LibraryRec_> library_;
  const Ref<TrueTypeFont> spare_;
  std::unique_ptr<FT_FaceRec_, decltype(&FT_Done_Face)> face_{nullptr, FT_Done_Face};
  std::optional<std::pair<char32_t, float>> rendered_;  // which letter the face holds, and its size
  std::unordered_map<char32_t, float> advances_;
  std::map<std::pair<Ink, char32_t>, Glyph> glyphs_;
};

// Without it, emoji show as empty boxes.
Ref<TrueTypeFont> openSymbols() {
  try {
    return make<TrueTypeFont>(symbolFont());
  } catch (const Error&) {
    return {};
  }
}

// Used when no font can be opened at all: texts keep about their size, and show nothing.
class ClearFont : public Font {
 public:
  float advance(char32_t letter) override { return letter < 0x2E80 ? 0.55f : 1.0f; }
  Glyph glyph(char32_t, Ink) override { return {}; }
};

}  // namespace

bool isLegible(std::string_view text) {
  const Ref<TrueTypeFont> font = fonts().get(fonts().defaultPath()).as<TrueTypeFont>();
  if (!font || text.empty()) return true;
  const std::u32string letters = lettersOf(text);
  const auto leavesInk = [&](char32_t letter) {
    return static_cast<bool>(font->glyph(letter, {24}).texture);
  };
  return std::ranges::all_of(letters, [&](char32_t letter) { return font->shows(letter); }) &&
         std::ranges::any_of(letters, leavesInk);
}

Fonts& fonts() { return singleton<Fonts>(); }

Ref<Font> Fonts::get(const std::string& path) {
  Ref<Font>& font = fonts_[path];
  if (!font) font = open(path);
  return font;
}

Ref<Font> Fonts::open(const std::string& path) {
  bool isDefault = path == defaultPath_;
  std::optional<std::string> file = files().find(path);
  if (!file && isDefault) file = systemFont();
  try {
    if (!file) throw Error(path + ": the font is missing");
    if (path.ends_with(".fnt")) return make<BitmapFont>(path, contentScale_);
    return make<TrueTypeFont>(*file, openSymbols());
  } catch (const Error& error) {
    reportError(error.what());
  }
  return isDefault ? make<ClearFont>() : get(defaultPath_);
}

}  // namespace engine
