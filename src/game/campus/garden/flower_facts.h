#pragma once

#include "base/tables/translation.h"
#include "base/windows/layout_host.h"
#include "game/campus/garden/garden.h"

namespace vyn {

// What there is to know of a flower, row by row: captions in "text1" and on, values in "desc_txt1".
inline void showFlowerFacts(LayoutHost& host, const Garden::FlowerInfo& info) {
  for (int row = 1; const std::string& text : info.txts) {
    host.label(format("text%d", row))->setText(tr(format("GARDEN_TIP_TEXT%d", row)));
    host.label(format("desc_txt%d", row++))->setText(text);
  }
}

}  // namespace vyn
