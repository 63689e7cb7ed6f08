#pragma once

#include "base/windows/widget.h"

namespace vyn {

// One way to an item in a list of them: a stage, or a row of the get-way table. It only shows;
// the list's owner takes its taps:
//
//   auto cell = make<GainWayItem>();
//   cell->setParams(GainWayItem::paramsOf(stage));
//   onTap(*cell->node("gain_way_node"), [stage] { goToStage(stage); });
class GainWayItem : public BaseNode {
 public:
  GainWayItem();

  // campaignID, campaignType (as the stage table has it), campaignName, chapter, icon, and perhaps
  // isActivityItem (no marks), petFloor and nodeSize (its width). Shown once the map is loaded.
  void setParams(const Value& params);
  static Value paramsOf(int stage);
  void setGetWay(int way, float width = 0);

 private:
  void layout(const Value& params);
  void showPicture(const Value& params);
  void showIcon(const std::string& path);
  void setWidth(float width);
};

// Whether a stage of the chapters has been reached.
bool isStageReached(int stage);
// Opens the map at a stage of the chapters, or says that the player hasn't come so far.
void goToStage(int stage, const Value& itemComposeID = {});

}  // namespace vyn
