#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Who welcomes the player in a window, by the window's name: how she stands there, and what she
// says when she is tapped.
struct DialogConfigTable : ConfigTable {
  Column<int> isDynamic{this, "is_dynamic"};  // 1: she moves
  Column<std::string> dynamicImagePath{this, "dynamic_image"};
  Column<std::vector<int>> location{this, "location", {0, 0}};
  Column<double> scale{this, "scailing", 1};
  DialogConfigTable() { parseNamed("dialog_config", "window_name"); }

  struct Line {
    std::string text, sound;
    double seconds = 0;
  };
  // One of her lines at random; nothing for a window without any.
  std::optional<Line> dialogClick(std::string_view window) const;

 private:
  Column<std::vector<std::string>> lines_{this, "dialog_click"}, sounds_{this, "click_sound"};
  Column<std::vector<double>> seconds_{this, "dialog_click_time"};
};

TABLE(DialogConfigTable, dialogConfig)

}  // namespace vyn
