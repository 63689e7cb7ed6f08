#pragma once

#include "base/data/config_table.h"
#include "base/names/constants.h"

namespace vyn {

// The sheets that hold several pictures each.
struct AtlasTable : ConfigTable {
  Column<std::string> texture{this, "texture"};
  AtlasTable() { parseNamed("atlas", "plist"); }
  const std::deque<std::string>& allAtlas() const { return names(); }  // the .plist files
};

// Pictures that are shown one after the other. Their frames are named after the animation and
// numbered: "spark0001".
struct AnimationTable : ConfigTable {
  Column<std::string> plist{this, "plist"}, image{this, "image"};  // the sheet that holds them
  Column<int> numberOfFrames{this, "num_frames"};
  Column<int> begin{this, "begin"};  // the number of the first one
  AnimationTable() { parseNamed("animation", "name"); }
  double delay(std::string_view name) const { return delay_(name) / DECIMAL_BASE; }  // seconds

 private:
  Column<double> delay_{this, "delay"};
};

// Fonts whose letters are pictures.
struct BMFontTable : ConfigTable {
  Column<std::string> font{this, "font_file"};
  BMFontTable() { parseNamed("bmfont", "name"); }
};

TABLE(AtlasTable, atlas)
TABLE(AnimationTable, animation)
TABLE(BMFontTable, bmfont)

}  // namespace vyn
