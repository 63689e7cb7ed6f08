#include "engine/scene/layout_kind.h"

#include <cmath>

#include "engine/core/text.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace engine {
namespace {

constexpr std::string_view blanks = " \t\r";

[[noreturn]] void failExpecting(const std::string& what, std::string_view found) {
  throw Error(what +
              (found.empty() ? ", but nothing is there" : ", not \"" + std::string(found) + '"'));
}

template <class Names>
std::string listed(const Names& names) {
  std::string list;
  for (std::string_view name : names) list.append(list.empty() ? "" : ", ").append(name);
  return list;
}

}  // namespace

char LayoutParser::next() {
  rest_.remove_prefix(std::min(rest_.find_first_not_of(blanks), rest_.size()));
  return rest_.empty() ? '\0' : rest_[0];
}

std::string_view LayoutParser::word() {
  if (next() == '#') rest_ = {};
  return upTo(blanks);
}

std::string_view LayoutParser::upTo(std::string_view ends) {
  std::string_view found = rest_.substr(0, rest_.find_first_of(ends));
  rest_.remove_prefix(found.size());
  return found;
}

void LayoutParser::beginValue() {
  if (!first_) {
    if (next() != ',') failExpecting("one more value after a comma", word());
    rest_.remove_prefix(1);
  }
  first_ = false;
  next();
}

std::string_view LayoutParser::value() {
  beginValue();
  return upTo(", \t\r");
}

void LayoutParser::read(float& number) {
  std::string_view written = value();
  std::optional<double> known = toNumber(written);
  if (!known) failExpecting("a number", written);
  number = static_cast<float>(*known);
}

double LayoutParser::whole(double min, double max) {
  std::string_view written = value();
  std::optional<double> known = toNumber(written);
  if (!known || *known != std::floor(*known) || *known < min || *known > max) {
    failExpecting("a whole number from " + numberText(min) + " to " + numberText(max), written);
  }
  return *known;
}

void LayoutParser::read(Point& point) {
  read(point.x);
  read(point.y);
}

void LayoutParser::read(Size& size) {
  read(size.width);
  read(size.height);
}

void LayoutParser::read(Color& color) {
  std::string_view written = value();
  std::string digits(written.substr(std::min<size_t>(1, written.size())));
  if (!written.starts_with('#') || (digits.size() != 6 && digits.size() != 8) ||
      digits.find_first_not_of("0123456789abcdefABCDEF") != digits.npos) {
    failExpecting("a color such as #ff8800", written);
  }
  if (digits.size() == 6) digits += "ff";
  unsigned long all = std::stoul(digits, nullptr, 16);
  color = {static_cast<uint8_t>(all >> 24), static_cast<uint8_t>(all >> 16),
           static_cast<uint8_t>(all >> 8), static_cast<uint8_t>(all)};
}

void LayoutParser::read(Length& length) {
  std::string_view written = value();
  size_t percent = written.find('%');
  std::string_view units = percent == written.npos ? written : written.substr(percent + 1);
  std::optional<double> part = percent == written.npos ? 0 : toNumber(written.substr(0, percent));
  std::optional<double> plain = units.empty() && part ? 0 : toNumber(units);
  if (written.empty() || !part || !plain) {
    failExpecting("lengths such as 20, 50% or 100%-20", written);
  }
  length = {static_cast<float>(*part / 100), static_cast<float>(*plain)};
}

void LayoutParser::read(std::string& text) {
  beginValue();
  if (next() != '"') failExpecting("a text in quotes", word());
  text.clear();
  for (size_t i = 1; i < rest_.size(); ++i) {
    if (rest_[i] == '"') {
      rest_.remove_prefix(i + 1);
      return;
    }
    bool escaped = rest_[i] == '\\' && i + 1 < rest_.size();
    if (escaped) ++i;
    text += escaped && rest_[i] == 'n' ? '\n' : rest_[i];
  }
  throw Error("a closing quote at the end of its text");
}

void LayoutParser::read(Word& word) {
  word.text = value();
  if (word.text.empty()) failExpecting("a name", "");
}

size_t LayoutParser::oneOf(const std::vector<std::string_view>& words) {
  std::string_view written = value();
  auto found = std::ranges::find(words, written);
  if (found == words.end()) failExpecting("one of " + listed(words), written);
  return static_cast<size_t>(found - words.begin());
}

namespace {

std::map<std::string, const LayoutKind*, std::less<>>& kinds() {
  static std::map<std::string, const LayoutKind*, std::less<>> kinds;
  return kinds;
}

Size parentSize(const Node& node) {
  return node.parent() ? node.parent()->contentSize() : director().designSize();
}

// Swings back and forth for ever. Its start depends on the place, so neighbours aren't in step.
void swing(Node& node, float seconds, Tween there, Tween back) {
  const Point place = node.position();
  const float lead = std::fmod(std::abs(place.x) + std::abs(place.y), 100.f) / 100;
  node.run(sequence(delay(lead * seconds),
                    forever(sequence(ease(Ease::SineInOut, there), ease(Ease::SineInOut, back)))));
}

const std::vector<LayoutSetting>& settingsOfAll() {
  static const std::vector<LayoutSetting> settings{
      {"at",
       [](Node& node, Length x, Length y) {
         Size space = parentSize(node);
         node.setPosition(x.of(space.width), y.of(space.height));
       }},
      {"size",
       [](Node& node, Length width, Length height) {
         Size space = parentSize(node);
         node.setContentSize({width.of(space.width), height.of(space.height)});
       }},
      {"anchor", [](Node& node, Point anchor) { node.setAnchor(anchor); }},
      {"scale",
       [](Node& node, float x, std::optional<float> y) { node.setScale(x, y.value_or(x)); }},
      {"rotate", &Node::setRotation},
      {"z", &Node::setZ},
      {"tag", &Node::setTag},
      {"color",
       [](Node& node, Color color) {
         node.setColor(color);
         if (color.a != 255) node.setOpacity(color.a);
       }},
      {"opacity", &Node::setOpacity},
      {"hidden", [](Node& node) { node.setVisible(false); }},
      {"floats",
       [](Node& node, float height, float seconds) {
         swing(node, seconds, moveBy(seconds / 2, {0, height}), moveBy(seconds / 2, {0, -height}));
       }},
      {"sways",
       [](Node& node, float degrees, float seconds) {
         node.setRotation(node.rotation() - degrees);
         swing(node, seconds, rotateBy(seconds / 2, 2 * degrees),
               rotateBy(seconds / 2, -2 * degrees));
       }},
      {"breathes",
       [](Node& node, float percent, float seconds) {
         const float growth = 1 + percent / 100;
         swing(node, seconds, scaleBy(seconds / 2, growth), scaleBy(seconds / 2, 1 / growth));
       }},
      {"glows",
       [](Node& node, uint8_t min, float seconds) {
         swing(node, seconds, fadeTo(seconds / 2, min), fadeTo(seconds / 2, node.opacity()));
       }},
      {"spins", [](Node& node, float seconds) { node.run(forever(rotateBy(seconds, 360))); }},
  };
  return settings;
}

const LayoutSetting* findSetting(const std::vector<LayoutSetting>& settings,
                                 std::string_view name) {
  for (const LayoutSetting& setting : settings) {
    if (setting.name == name) return &setting;
  }
  return nullptr;
}

}  // namespace

void LayoutKind::add(std::string_view name) const { kinds()[std::string(name)] = this; }

const LayoutKind& LayoutKind::named(std::string_view name) {
  auto found = kinds().find(name);
  if (found == kinds().end()) throw Error("unknown kind of node \"" + std::string(name) + '"');
  return *found->second;
}

const LayoutSetting& LayoutKind::setting(std::string_view name) const {
  if (const LayoutSetting* own = findSetting(settings_, name)) return *own;
  if (!base_.empty()) return named(base_).setting(name);
  if (const LayoutSetting* common = findSetting(settingsOfAll(), name)) return *common;
  throw Error("unknown setting \"" + std::string(name) + '"');
}

}  // namespace engine
