#include "engine/font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "engine/fence.h"
#include "engine/files.h"
#include "engine/one.h"

namespace engine {
namespace {

// FreeType must outlive every face, and a label may keep its font longer than the run lasts.
std::shared_ptr<FT_LibraryRec_> freeType() {
  static std::weak_ptr<FT_LibraryRec_> shared;
  std::shared_ptr<FT_LibraryRec_> library = shared.lock();
  if (!library) {
    FT_Library fresh = nullptr;
    if (FT_Init_FreeType(&fresh)) throw Error("FreeType doesn't start");
    library.reset(fresh, FT_Done_FreeType);
    shared = library;
  }
  return library;
}

class TrueTypeFont : public Font {
 public:
  explicit TrueTypeFont(const std::string& file) : library_(freeType()) {
    FT_Face face = nullptr;
    if (FT_New_Face(library_.get(), file.c_str(), 0, &face)) throw Error(file + " is no font");
    face_.reset(face);
    if (!FT_IS_SCALABLE(face)) throw Error(file + " has letters of one size only");
    ascent_ = part(face->ascender);
    descent_ = part(-face->descender);
  }

  float advance(char32_t letter) override {
    auto [known, fresh] = advances_.try_emplace(letter, 0.0f);
    if (fresh && !FT_Load_Char(face_.get(), letter, FT_LOAD_NO_SCALE)) {
      known->second = part(face_->glyph->metrics.horiAdvance);
    }
    return known->second;
  }

 private:
  float part(FT_Long units) const {
    return static_cast<float>(units) / static_cast<float>(face_->units_per_EM);
  }

  std::shared_ptr<FT_LibraryRec_> library_;
  std::unique_ptr<FT_FaceRec_, decltype(&FT_Done_Face)> face_{nullptr, FT_Done_Face};
  std::unordered_map<char32_t, float> advances_;
};

// Stands in when no font can be opened at all: texts keep about their size, and show nothing.
class ClearFont : public Font {
 public:
  float advance(char32_t letter) override { return letter < 0x2E80 ? 0.55f : 1.0f; }
};

}  // namespace

Fonts& fonts() { return theOne<Fonts>(); }

Ref<Font> Fonts::get(const std::string& path) {
  Ref<Font>& font = fonts_[path];
  if (!font) font = open(path);
  return font;
}

Ref<Font> Fonts::open(const std::string& path) {
  std::optional<std::string> file = files().find(path);
  if (!file && path != defaultPath_) reportMistake("no font " + path);
  for (const std::string& choice : {file.value_or(SYSTEM_FONT), std::string(SYSTEM_FONT)}) {
    try {
      return make<TrueTypeFont>(choice);
    } catch (const Error& mistake) {
      reportMistake(mistake.what());
    }
  }
  return make<ClearFont>();
}

}  // namespace engine
