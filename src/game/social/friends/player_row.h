#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

struct PlayerRow {
  bool opensCard = true;  // when the face is tapped
  bool isGrayOffline = false;
};
// Fills the part of a row that the layout windows/social_system/player gives it.
void showPlayerRow(LayoutHost& row, const Value& record, const PlayerRow& looks = {});

}  // namespace vyn
