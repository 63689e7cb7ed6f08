#include "base/models/outdated.h"

#include "base/models/events.h"
#include "names/event.h"

namespace vyn {

void whenOutdated(Object& owner, const std::function<void()>& reload) {
  // Once every model has begun its day.
  listen(event::NEW_DAY, owner,
         [&owner, reload](const Event&) { scheduler().once(0, owner, reload); });
  // At once, so that the backend knows why it is asked, and a failure starts no further reload.
  listen(event::LOGIN_RELOADED, owner, [reload](const Event&) { reload(); });
}

}  // namespace vyn
