#include "base/models/outdated.h"

#include "base/models/events.h"
#include "names/event.h"

namespace vyn {

void whenOutdated(Object& owner, const std::function<void()>& reload) {
  listen(event::OUTDATED, owner, [reload](const Event&) { reload(); });
}

}  // namespace vyn
