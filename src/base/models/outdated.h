#pragma once

#include <functional>

#include "base/vyn.h"

namespace vyn {

// For a window that shows what it has asked the server for. That may be out of date when the day
// turns, and after a request whose outcome stayed unknown: a player who still saw no tickets would
// buy them twice.
//
//   whenOutdated(*this, [this] { arena_.loadInfo(ifOk([this] { show(); })); });
void whenOutdated(Object& owner, const std::function<void()>& reload);

}  // namespace vyn
