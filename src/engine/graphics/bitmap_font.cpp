#include "engine/graphics/bitmap_font.h"

#include <cmath>

#include "engine/core/value.h"
#include "engine/files/files.h"
#include "engine/graphics/pictures.h"

namespace engine {
namespace {

constexpr std::string_view blanks = " \t\r";

// The fields of a line such as: char id=48 x=2 y=2 width=20 file="numbers.png"
Value readFields(std::string_view line) {
  Value fields = Value::record();
  while (line.find('=') != line.npos) {
    size_t equals = line.find('=');
    size_t name = line.find_last_of(blanks, equals) + 1;
    std::string_view value = line.substr(equals + 1);
    bool quoted = value.starts_with('"');
    value.remove_prefix(quoted);
    value = value.substr(0, value.find_first_of(quoted ? "\"" : blanks));
    fields.set(line.substr(name, equals - name), value);
    line.remove_prefix(static_cast<size_t>(value.data() + value.size() - line.data()));
  }
  return fields;
}

float number(const Value& line, std::string_view name) {
  return static_cast<float>(line[name].number());
}

char32_t letter(const Value& line, std::string_view name) {
  return static_cast<char32_t>(line[name].integer());
}

}  // namespace

BitmapFont::BitmapFont(const std::string& path, float contentScale) {
  std::string text = files().read(path).value_or("");
  for (std::string_view rest = text; !rest.empty();) {
    std::string_view written = rest.substr(0, rest.find('\n'));
    rest.remove_prefix(std::min(written.size() + 1, rest.size()));
    std::string_view kind = written.substr(0, written.find_first_of(blanks));
    Value line = readFields(written);
    if (kind == "info") {
      size_ = std::fabs(number(line, "size"));
    } else if (kind == "common") {
      float height = number(line, "lineHeight");
      if (size_ == 0) size_ = std::max(height, 1.0f);
      pictureWidth_ = number(line, "scaleW");
      ascent_ = number(line, "base") / size_;
      descent_ = height / size_ - ascent_;
    } else if (kind == "page") {
      readPage(line, path.substr(0, path.rfind('/') + 1));
    } else if (kind == "char" && size_ > 0) {
      readLetter(line);
    } else if (kind == "kerning" && size_ > 0) {
      kernings_[{letter(line, "first"), letter(line, "second")}] = number(line, "amount") / size_;
    }
  }
  if (letters_.empty()) throw Error(path + " isn't a bitmap font");
  nativeSize_ = size_ * scale_ / contentScale;
}

void BitmapFont::readPage(const Value& line, const std::string& folder) {
  Ref<Texture> picture = pictures().texture(folder + line["file"].text());
  if (pictureWidth_ > 0) scale_ = static_cast<float>(picture->width()) / pictureWidth_;
  pages_[line["id"].integer()] = picture;
}

void BitmapFont::readLetter(const Value& line) {
  Rect area{number(line, "x"), number(line, "y"), number(line, "width"), number(line, "height")};
  Letter& known = letters_[letter(line, "id")];
  known.advance = number(line, "xadvance") / size_;
  if (area.empty()) return;
  float bottom = ascent_ - (number(line, "yoffset") + area.height) / size_;
  known.glyph.texture = pages_[line["page"].integer()];
  known.glyph.area = {area.x * scale_, area.y * scale_, area.width * scale_, area.height * scale_};
  known.glyph.place = {number(line, "xoffset") / size_, bottom, area.width / size_,
                       area.height / size_};
}

float BitmapFont::advance(char32_t letter) {
  auto found = letters_.find(letter);
  return found == letters_.end() ? 0 : found->second.advance;
}

float BitmapFont::kerning(char32_t left, char32_t right) {
  auto found = kernings_.find({left, right});
  return found == kernings_.end() ? 0 : found->second;
}

Glyph BitmapFont::glyph(char32_t letter, Ink ink) {
  auto found = letters_.find(letter);
  return found == letters_.end() || ink.outline > 0 ? Glyph() : found->second.glyph;
}

}  // namespace engine
