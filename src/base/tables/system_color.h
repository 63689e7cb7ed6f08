#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The colour modes (ColorMode): pictures and tints of windows, tabs and alerts.
struct SystemColorTable : ConfigTable {
  Column<std::string> desc{this, "desc"};
  Column<std::vector<std::string>> bgSources{this, "bg_source"};  // drawn in this order
  Column<std::vector<std::string>> btnColors{this, "btn_color"};  // "#ff8800": normal, pressed
  Column<std::vector<std::string>> btnImgs{this, "btn_img"};      // normal, pressed, disabled
  Column<std::string> alertBG{this, "alert_img"};
  Column<std::string> middleBG{this, "middle_img"};
  SystemColorTable() { parse("system_color"); }
};

TABLE(SystemColorTable, systemColor)

}  // namespace vyn
