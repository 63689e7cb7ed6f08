#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace vyn {

struct TextFaults {
  // A sentence for each text that has too little room: it runs over its plate or button, its box,
  // its neighbour or the screen, or had to shrink until it is hard to read.
  std::vector<std::string> misfits;
  // What is hard to read on a phone, by the place of the text: letters below 18 of 720 pixels, or
  // too close in colour to what lies behind them.
  std::map<std::string, std::string> smallPrint;
  // Numbers of four or more digits without commas, by the place of the text.
  std::map<std::string, std::string> plainNumbers;
};
TextFaults findTextFaults(const engine::Node& window);

}  // namespace vyn
