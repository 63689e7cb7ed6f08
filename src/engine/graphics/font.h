#pragma once

#include <map>
#include <memory>
#include <string>

#include "engine/graphics/texture.h"

namespace engine {

// How letters are drawn: how large, how much wider all around than they are, and how blurred; all
// in pixels of the screen.
struct Ink {
  float size = 0, outline = 0, blur = 0;
  friend auto operator<=>(const Ink&, const Ink&) = default;
};

// The picture of one letter. `place` is relative to the point on the baseline where the letter
// begins.
struct Glyph {
  Ref<Texture> texture;  // none for a blank
  Rect area, place;
};

// The letters of one font. All lengths are parts of the font size, so that they hold at every size.
class Font : public Object {
 public:
  // How far letters reach above and below the line that they stand on.
  float ascent() const { return ascent_; }
  float descent() const { return descent_; }
  // From the beginning of a letter to that of the next one.
  virtual float advance(char32_t letter) = 0;
  // How much closer or wider two neighbours stand than others.
  virtual float kerning(char32_t, char32_t) { return 0; }
  virtual Glyph glyph(char32_t letter, Ink ink) = 0;
  // The size in which it was drawn; 0 for a font that has every size.
  virtual float nativeSize() const { return 0; }

 protected:
  float ascent_ = 0.8f, descent_ = 0.2f;
};

// The fonts in use, by the path of their files.
class Fonts {
 public:
  // Opened at first use. A file that can't be read is reported, and replaced by another font.
  Ref<Font> get(const std::string& path);
  // The font of labels for which none was set.
  const std::string& defaultPath() const { return defaultPath_; }
  // Pixels to a unit in the pictures of bitmap fonts.
  void setContentScale(float scale) { contentScale_ = scale; }

 private:
  Ref<Font> open(const std::string& path);

  std::string defaultPath_ = "fonts/main_font.ttf";
  float contentScale_ = 1;
  std::map<std::string, Ref<Font>, std::less<>> fonts_;
};
Fonts& fonts();

}  // namespace engine
