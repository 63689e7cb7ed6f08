#pragma once

#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

#include "engine/scene/node.h"

// How a class of nodes makes itself known to layouts, at the end of its own .cpp:
//
//   const LayoutKind slider("slider",
//                           [](const std::string& picture) { return make<Slider>(picture); },
//                           {{"value", &Slider::setValue},
//                            {"range", [](Slider& slider, float from, float to) { ... }}});
//
// A setting is a method, or a function whose first argument is the node. The types of the other
// arguments say what has to stand in the layout: numbers, points, colours, lengths, texts or the
// words of an enum. An std::optional at the end may be left out.
namespace engine {

// Units, a part of the parent's side, or both: 20, 50% or 100%-20.
struct Length {
  float part = 0, units = 0;
  float of(float side) const { return part * side + units; }
};

// A name that stands in a layout without quotes.
struct Word {
  std::string text;
};

// Reads one line from left to right. Throws an Error that says what is wrong.
class LayoutParser {
 public:
  explicit LayoutParser(std::string_view line) : rest_(line) {}

  // The next word up to a blank; empty at the end of the line and before a comment.
  std::string_view word();
  bool atText() { return next() == '"'; }
  std::string_view rest() const { return rest_; }

  // The values of a setting are separated by commas.
  template <class... Values>
  void readAll(Values&... values) {
    first_ = true;
    (read(values), ...);
  }

 private:
  void read(float& number);
  void read(Point& point);
  void read(Size& size);
  void read(Color& color);
  void read(Length& length);
  void read(std::string& text);
  void read(Word& word);
  template <class T>
  void read(std::optional<T>& value) {
    if (next() == ',') read(value.emplace());
  }
  // The words of an enum, in its order, stand beside it: layoutWords(Align) {return {"left", ...};}
  template <class T>
  std::enable_if_t<std::is_enum_v<T>> read(T& value) {
    value = static_cast<T>(oneOf(layoutWords(value)));
  }
  template <class T>
  std::enable_if_t<std::is_integral_v<T>> read(T& value) {
    using Limits = std::numeric_limits<T>;
    value = static_cast<T>(
        whole(static_cast<double>(Limits::min()), static_cast<double>(Limits::max())));
  }

  char next();  // the next letter that is no blank; 0 at the end
  std::string_view upTo(std::string_view ends);
  void beginValue();
  std::string_view value();
  double whole(double min, double max);
  size_t oneOf(const std::vector<std::string_view>& words);

  std::string_view rest_;
  bool first_ = true;
};

class LayoutSetting {
 public:
  using Step = std::function<void(Node&)>;

  template <class T, class... Arguments>
  LayoutSetting(std::string_view name, void (T::*method)(Arguments...))
      : LayoutSetting(name, [method](T& node, Arguments... values) { (node.*method)(values...); }) {
  }
  template <class Function>
  LayoutSetting(std::string_view name, Function function)
      : name(name), read(reader(function, &Function::operator())) {}

  std::string name;
  // Reads the values once; the step then applies them to any number of nodes.
  std::function<Step(LayoutParser&)> read;

  // A text as the player sees it: "@" begins the key of a translation.
  static std::string shown(const std::string& text);

 private:
  // Texts are kept as they were written, since the language may change.
  template <class T, class Plain = std::decay_t<T>>
  using Kept = std::conditional_t<std::is_same_v<Plain, std::string_view>, std::string, Plain>;
  template <class T>
  static const T& shown(const T& value) {
    return value;
  }

  template <class Function, class T, class... Arguments>
  static std::function<Step(LayoutParser&)> reader(Function function,
                                                   void (Function::*)(T&, Arguments...) const) {
    return [function](LayoutParser& line) -> Step {
      std::tuple<Kept<Arguments>...> values;
      std::apply([&](auto&... each) { line.readAll(each...); }, values);
      return [function, values](Node& node) {
        std::apply([&](auto&... each) { function(dynamic_cast<T&>(node), shown(each)...); },
                   values);
      };
    };
  }
};

class LayoutKind {
 public:
  // `make` takes the line's text; it takes nothing when this kind has none. A kind whose class
  // derives from that of another names it as `base`, and has its settings too.
  template <class Make>
  LayoutKind(std::string_view name, Make make, std::vector<LayoutSetting> settings = {},
             std::string base = {})
      : settings_(std::move(settings)),
        base_(std::move(base)),
        hasText_(!std::is_invocable_v<Make>) {
    if constexpr (std::is_invocable_v<Make>) {
      make_ = [make](const std::string&) { return make(); };
    } else {
      make_ = make;
    }
    add(name);
  }
  LayoutKind(const LayoutKind&) = delete;

  static const LayoutKind& named(std::string_view name);
  bool hasText() const { return hasText_; }
  Ref<Node> make(const std::string& text) const;
  // One of its own, or of those that every kind has.
  const LayoutSetting& setting(std::string_view name) const;

 private:
  void add(std::string_view name) const;

  std::vector<LayoutSetting> settings_;
  std::string base_;
  std::function<Ref<Node>(const std::string&)> make_;
  bool hasText_;
};

// The nine-slice borders of a picture: 24 for all, 24,12 for left and right, then bottom and top,
// or left, bottom, right and top.
template <class T>
LayoutSetting sliceSetting() {
  return {"slice", [](T& node, float left, std::optional<float> bottom, std::optional<float> right,
                      std::optional<float> top) {
            const float low = bottom.value_or(left);
            node.setSlice(left, low, right.value_or(left), top.value_or(low));
          }};
}

}  // namespace engine
