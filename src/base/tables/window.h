#pragma once

#include <map>

#include "base/data/config_table.h"
#include "engine/core/geometry.h"

namespace vyn {

// How each window is opened: its class, layer and place, how it comes and goes, and what it does
// to the windows around it. The rows stand in window.tsv, one for each feature.
struct WindowTable : ConfigTable {
  Column<std::string> className{this, "class"};
  Column<int> windowType{this, "type"};       // the layer; 2 is the modal one
  Column<std::string> resource{this, "res"};  // the layout; empty for none
  // 0 to 8: the rest by 3 is left, middle, right; the third of it top, middle, bottom.
  Column<int> layoutType{this, "layout"};
  Column<int> priority{this, "priority"};  // the order inside the layer
  // Codes of WindowAnimation, played together.
  Column<std::vector<int>> openAnimations{this, "open_animation", {}, anyNumbers};
  Column<std::vector<int>> closeAnimations{this, "close_animation", {}, anyNumbers};
  Column<int> hideBgEffect{this, "hide_bg_effect"};
  Column<int> hideTouch{this, "hide_touch"};
  Column<int> colorMode{this, "color_mode"};  // of ColorMode
  Column<std::string> title{this, "wnd_title"};
  Column<int> isAddTheme{this, "is_add_theme"};
  Column<int> isOpaque{this, "opaque"};  // it hides the whole stage, so nothing below it is drawn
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
  Column<int> background_{this, "show_background", 1}, touch_{this, "can_touch"};
  std::map<std::string, std::vector<std::string>, std::less<>> children_;
};

TABLE(WindowTable, window)

}  // namespace vyn
