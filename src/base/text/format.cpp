#include "base/text/format.h"

#include <algorithm>
#include <cstdio>

#include "base/text/text.h"

namespace vyn {
namespace {

// What stands between "%" and the letter that ends it.
struct Placeholder {
  std::string flags;
  int width = 0;
  int precision = -1;
  char kind = 0;
  size_t size = 0;  // of the whole placeholder in the text

  bool has(char flag) const { return flags.find(flag) != flags.npos; }
};

// A text of the table must not be able to ask for a mountain of blanks.
int readSize(std::string_view text, size_t& at) {
  int size = 0;
  for (; at < text.size() && text[at] >= '0' && text[at] <= '9'; ++at) {
    size = std::min(size * 10 + text[at] - '0', 100);
  }
  return size;
}

Placeholder readPlaceholder(std::string_view text) {
  Placeholder found;
  size_t at = 1;
  while (at < text.size() && std::string_view("-+ 0'").find(text[at]) != text.npos) {
    found.flags += text[at++];
  }
  found.width = readSize(text, at);
  if (at < text.size() && text[at] == '.') found.precision = readSize(text, ++at);
  if (at < text.size() && std::string_view("sdiufxc%").find(text[at]) != text.npos) {
    found.kind = text[at];
    found.size = at + 1;
  }
  return found;
}

std::string letter(int64_t code) {
  if (code < 1 || code > 0x10FFFF) return "";
  if (code < 0x80) return {static_cast<char>(code)};
  std::string bytes;
  auto rest = [&](int shift) { bytes += static_cast<char>(0x80 | (code >> shift & 0x3F)); };
  if (code < 0x800) {
    bytes += static_cast<char>(0xC0 | code >> 6);
  } else if (code < 0x10000) {
    bytes += static_cast<char>(0xE0 | code >> 12);
    rest(6);
  } else {
    bytes += static_cast<char>(0xF0 | code >> 18);
    rest(12);
    rest(6);
  }
  rest(0);
  return bytes;
}

std::string words(const Placeholder& placeholder, const engine::Value& value) {
  return placeholder.precision < 0 ? value.text() : utf8str(value.text(), 1, placeholder.precision);
}

std::string number(const Placeholder& placeholder, const engine::Value& value) {
  char digits[512];
  switch (placeholder.kind) {
    case 'f':
      std::snprintf(digits, sizeof(digits), "%.*f",
                    placeholder.precision < 0 ? 6 : placeholder.precision, value.number());
      return digits;
    case 'x':
      std::snprintf(digits, sizeof(digits), "%llx", static_cast<long long>(value.integer()));
      return digits;
    case 'c':
      return letter(value.integer());
    default:
      if (placeholder.has('\'')) return num2ThousandsStr(value.integer());
      std::snprintf(digits, sizeof(digits), "%.*lld", placeholder.precision,
                    static_cast<long long>(value.integer()));
      return digits;
  }
}

std::string fill(const Placeholder& placeholder, const engine::Value& value) {
  if (value.isNothing()) return "";
  // A word where a number was expected is better shown than turned into 0.
  bool isWord = placeholder.kind == 's' || (value.isText() && !value.maybeNumber());
  std::string text = isWord ? words(placeholder, value) : number(placeholder, value);
  bool isNumber =
      !isWord && std::string_view("diufx").find(placeholder.kind) != std::string_view::npos;
  if (isNumber && text[0] != '-') {
    if (placeholder.has('+')) {
      text.insert(0, 1, '+');
    } else if (placeholder.has(' ')) {
      text.insert(0, 1, ' ');
    }
  }
  size_t missing = static_cast<size_t>(std::max(0, placeholder.width - utf8len(text)));
  if (placeholder.has('-')) return text.append(missing, ' ');
  if (!isNumber || !placeholder.has('0')) return text.insert(0, missing, ' ');
  bool hasSign = text[0] < '0';
  return text.insert(hasSign ? 1 : 0, missing, '0');
}

// "%d more run(s)": the "(s)" becomes an "s" unless the number before it is 1.
void addWords(std::string& filled, std::string_view words, std::string_view count) {
  for (size_t at; !count.empty() && (at = words.find("(s)")) != words.npos;) {
    filled += words.substr(0, at);
    if (count != "1") filled += 's';
    words.remove_prefix(at + 3);
  }
  filled += words;
}

}  // namespace

std::string formatValues(std::string_view text, std::initializer_list<engine::Value> values) {
  std::string filled, count;
  auto value = values.begin();
  while (!text.empty()) {
    size_t percent = std::min(text.find('%'), text.size());
    addWords(filled, text.substr(0, percent), count);
    text.remove_prefix(percent);
    if (text.empty()) break;
    Placeholder placeholder = readPlaceholder(text);
    if (placeholder.size == 0) {
      filled += '%';
      text.remove_prefix(1);
      continue;
    }
    if (placeholder.kind == '%') {
      filled += '%';
    } else if (value != values.end()) {
      const std::string shown = fill(placeholder, *value++);
      if (shown[0] >= '0' && shown[0] <= '9') count = shown;
      filled += shown;
    }
    text.remove_prefix(placeholder.size);
  }
  return filled;
}

}  // namespace vyn
