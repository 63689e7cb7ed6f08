#pragma once

#include "engine/graphics/font.h"

namespace engine {

class Value;

// Letters that were drawn as one picture, for numbers with gradients and frames. The file (.fnt) is
// the usual text form: a line "common" with the measures of a line, "page" with the picture's name,
// one "char" for each letter, and "kerning" for pairs. If the picture is larger than the file says,
// the file's numbers grow with it: they may be written in units, beside a picture drawn as SVG.
class BitmapFont : public Font {
 public:
  BitmapFont(const std::string& path, float contentScale);
  float nativeSize() const override { return nativeSize_; }
  float advance(char32_t letter) override;
  float kerning(char32_t left, char32_t right) override;
  Glyph glyph(char32_t letter, Ink ink) override;

 private:
  struct Letter {
    Glyph glyph;
    float advance = 0;
  };
  void readPage(const Value& line, const std::string& folder);
  void readLetter(const Value& line);

  float size_ = 0, nativeSize_ = 0;     // in the file's numbers, and in units
  float pictureWidth_ = 0, scale_ = 1;  // the picture's pixels for one of the file's numbers
  std::map<int64_t, Ref<Texture>> pages_;
  std::unordered_map<char32_t, Letter> letters_;
  std::map<std::pair<char32_t, char32_t>, float> kernings_;
};

}  // namespace engine
