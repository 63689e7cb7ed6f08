#pragma once

#include "base/data/config_table.h"

namespace vyn {

// A place or a size: "300|120".
inline bool readPoint(std::string_view cell, engine::Point& value) {
  std::vector<double> numbers;
  if (!readCell(cell, numbers)) return false;
  value = {static_cast<float>(nth(numbers, 1)), static_cast<float>(nth(numbers, 2))};
  return true;
}

// What the first guide says at each of its steps (GuideStoryType).
struct GuideTable : ConfigTable {
  Column<std::string> desc{this, "desc", lines};
  Column<std::vector<int>> clickPos{this, "click_pos"}, clickSize{this, "click_size"};
  Column<std::vector<int>> dialogPos{this, "dialog_pos"};
  Column<int> arrowDir{this, "arrow_direction"}, lr{this, "lr"};
  GuideTable() { parse("guide"); }
};

// Steps that are drawn as their row says, wherever the controls are. The guides of single functions
// are chains of them. A row with the number of a step of the first guide draws that step.
struct GuideNewTable : ConfigTable {
  // What ends a step. A Place only says where the first guide speaks at the step of this number.
  enum Type { Button = 1, Tap = 2, TapWithHole = 3, AnyTouch = 4, Place = 5 };

  Column<int> nextId{this, "next_id"};  // 0 ends the guide
  Column<int> type{this, "type"};
  Column<int> returnId{this, "return_id"};          // where an interrupted guide goes on
  Column<std::string> pageName{this, "page_name"};  // the window that it points into
  Column<std::string> btnName{this, "btn_name"};    // the button that ends the step
  Column<int> btnType{this, "btn_type"}, exPara{this, "ex_para"};
  Column<std::string> name{this, "name"}, complete{this, "complete"};
  Column<std::vector<int>> condition{this, "condition"};

  // The hole in the dark, in units of the stage. Any other number has a golden circle around it.
  enum Frame {
    Square = 2,
    Machine1 = 5,  // the picture machine1.png
    Machine2 = 6,
    NoEdge = 7,
    NoEdgeAtHome = 8,
    DarkSquare = 9
  };
  Column<int> picType{this, "pic_type"};
  Column<engine::Point> picSize{this, "pic_size", readPoint};
  Column<engine::Point> picPosition{this, "pic_position", readPoint};
  Column<std::vector<double>> picScale{this, "pic_scale"};  // seconds and scale of its pulse
  Column<int> handType{this, "hand_type"};
  Column<engine::Point> handPosition{this, "hand_position", readPoint};

  // Who speaks, and what.
  Column<int> isTamsel{this, "is_tamsel"};  // 0 nobody is seen; 2 the player may skip the guide
  Column<int> tamselDirection{this, "tamsel_direction"};  // 1 mirrored
  Column<engine::Point> tamselPosition{this, "tamsel_position", readPoint};
  Column<std::string> desc{this, "desc", lines};
  Column<engine::Point> dialoguePosition{this, "dialogue_position", readPoint};
  Column<int> dialogueType{this, "dialogue_type"};            // 0 no bubble
  Column<int> dialogueDirection{this, "dialogue_direction"};  // tip: 1 up, 2 down, 3 left, 4 right

  GuideNewTable() {
    parse("guide_new");
    for (int id : ids()) before_[nextId(id)] = id;
  }
  bool isHaveId(int id) const { return has(id); }
  int beforeId(int id) const { return lookUp(before_, id); }

 private:
  std::unordered_map<int, int> before_;
};

// Which windows begin such a guide as they open.
struct GuideFunctionTable : ConfigTable {
  // When it begins. For any other kind the window decides, in checkIfSatisfyGuide().
  enum Kind { AtLevels = 1 };

  Column<std::string> windowName{this, "window_name"};
  Column<int> stype{this, "stype"};
  Column<std::vector<int>> para{this, "para"};   // the player's lowest and highest level
  Column<int> guideNewId{this, "guide_new_id"};  // the first step
  GuideFunctionTable() {
    parse("guide_function");
    for (int id : ids()) ofWindow_[windowName(id)].push_back(id);
  }
  std::vector<int> getGuideWndIDs(const std::string& window) const {
    return lookUp(ofWindow_, window);
  }
  size_t checkGuide(const std::string& window) const { return getGuideWndIDs(window).size(); }
  std::map<std::string, size_t> getGuideWnd() const {
    std::map<std::string, size_t> counts;
    for (const auto& [window, guides] : ofWindow_) counts[window] = guides.size();
    return counts;
  }

 private:
  std::map<std::string, std::vector<int>> ofWindow_;
};

// What the pages of activities say when they point at something.
struct GuideActivityTable : ConfigTable {
  Column<std::string> desc{this, "desc", lines};
  GuideActivityTable() { parse("guide_activity"); }
};

TABLE(GuideTable, guide)
TABLE(GuideActivityTable, guideActivity)
TABLE(GuideNewTable, guideNew)
TABLE(GuideFunctionTable, guideFunction)

}  // namespace vyn
