#pragma once

#include <climits>
#include <map>

#include "base/data/config_table.h"
#include "engine/core/geometry.h"

namespace vyn {

// A column that a window's row may leave to its kind: a row of the table window_kind, which has the
// same columns.
template <class T>
class KindColumn {
 public:
  KindColumn(const Column<std::string>* kind, const ConfigTable* kinds, const std::string& name,
             T otherwise = {})
      : kind_(kind),
        own_(&kind->table(), name, unset(), read()),
        ofKind_(kinds, name, std::move(otherwise), read()) {}

  const T& operator()(std::string_view window) const {
    const T& own = own_(window);
    return own != unset() ? own : ofKind_((*kind_)(window));
  }

 private:
  static T unset() {
    if constexpr (std::is_same_v<T, int>) return INT_MIN;
    return {};
  }
  static CellReader<T> read() {
    if constexpr (std::is_same_v<T, std::vector<int>>) {
      return anyNumbers;
    } else {
      return readCell;
    }
  }

  const Column<std::string>* kind_;
  Column<T> own_, ofKind_;
};

// How each window is opened: its class, layer and place, how it comes and goes, and what it does
// to the windows around it. Each feature has its own window.tsv, and most rows need four columns:
//
//   win_name        class                res                           kind
//   exchange_code   ExchangeCodeWindow   windows/exchange_code/main    dialog
class WindowTable : public ConfigTable {
  struct Kinds : ConfigTable {
    Kinds() { parseNamed("window_kind", "kind"); }
  } kinds_;

 public:
  static constexpr int layerOfDialogs = 2;  // and of pages; what is below belongs to the scene

  Column<std::string> className{this, "class"};
  Column<std::string> resource{this, "res"};  // the layout; empty for none
  Column<std::string> kind{this, "kind"};
  KindColumn<int> windowType{&kind, &kinds_, "type"};  // the layer
  // 0 to 8: code % 3 is left, middle, right; code / 3 is top, middle, bottom.
  KindColumn<int> layoutType{&kind, &kinds_, "layout"};
  KindColumn<int> priority{&kind, &kinds_, "priority"};  // the order inside the layer
  // Codes of WindowAnimation, played together; 0 is none.
  KindColumn<std::vector<int>> openAnimations{&kind, &kinds_, "open_animation"};
  KindColumn<std::vector<int>> closeAnimations{&kind, &kinds_, "close_animation"};
  // "closes" and "blocked" dim the screen behind the window; anything else leaves it as it is.
  KindColumn<std::string> tapBeside{&kind, &kinds_, "tap_beside"};
  // "closes" for questions about an action, such as how many to use: they may be out of date.
  // "stays" for a game that was begun, and for what isn't part of the event below it, which then
  // closes after it.
  KindColumn<std::string> whenOutdated{&kind, &kinds_, "when_outdated"};
  KindColumn<int> colorMode{&kind, &kinds_, "color_mode"};  // of ColorMode
  KindColumn<int> isAddTheme{&kind, &kinds_, "is_add_theme"};
  KindColumn<int> isOpaque{&kind, &kinds_, "opaque"};  // nothing below it is drawn
  Column<int> hideBgEffect{this, "hide_bg_effect"};
  Column<int> hideTouch{this, "hide_touch"};
  Column<std::string> title{this, "wnd_title"};
  Column<std::string> dependency{this, "dependency"};  // the window with which this one closes
  Column<std::vector<std::string>> exceptNames{this, "except", {}, emptyKept};  // closed by it
  Column<std::vector<std::string>> hideNames{this, "hide", {}, emptyKept};      // while it is open
  Column<std::vector<std::string>> showNames{this, "show", {}, emptyKept};      // while it is open
  Column<std::vector<std::string>> sideBySideNames{this, "side_by_side"};  // in one row with it

  WindowTable();

  bool hasWindow(std::string_view name) const { return has(name); }
  engine::Point offset(std::string_view name) const { return {x_(name), y_(name)}; }
  // Whether the main scene shows its background behind this window.
  bool showBackground(std::string_view name) const { return background_(name) != 0; }
  // Whether the window takes the touches that fall on it.
  bool canTouch(std::string_view name) const { return touch_(name) == 0; }
  // Those that close with this window, in the order of the files.
  const std::vector<std::string>& childWindowNames(std::string_view name) const {
    return lookUp(children_, name);
  }

 private:
  Column<float> x_{this, "off_x"}, y_{this, "off_y"};
  KindColumn<int> background_{&kind, &kinds_, "show_background", 1};
  Column<int> touch_{this, "can_touch"};
  std::map<std::string, std::vector<std::string>, std::less<>> children_;
};

TABLE(WindowTable, window)

}  // namespace vyn
