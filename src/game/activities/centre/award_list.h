#pragma once

#include "base/windows/layout_host.h"

namespace vyn {

// Fills the host's list "awards", of the cells windows/activities/centre/award, with an activity's
// awards. `changed` is called when one was taken or has become due, and has to fill it again.
void showAwardList(LayoutHost& host, int activity, const std::function<void()>& changed);
// Brings the first one that isn't taken into view.
void scrollToOpenAward(CellList& list, int activity);

}  // namespace vyn
