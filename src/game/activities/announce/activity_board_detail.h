#pragma once

#include "base/windows/widget.h"
#include "game/activities/announce/notice_board.h"

namespace vyn {

// One notice of the board: its title, and below it its picture and its lines, which scroll.
class ActivityBoardDetail : public BaseNode {
 public:
  explicit ActivityBoardDetail(const NoticeBoard::Notice& notice);
};

}  // namespace vyn
