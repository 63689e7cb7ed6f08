#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

struct PlayerRow {
  bool opensCard = true;  // when the face is tapped
  bool isGrayOffline = false;
};
// Fills the part of a row that the layout windows/social_system/player gives it.
void showPlayerRow(LayoutHost& row, const Value& record, const PlayerRow& looks = {});

// Puts a red dot on a tab or a button, or takes it away.
void setRedPoint(Node& button, bool isShown);

}  // namespace vyn
