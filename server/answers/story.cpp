#include "names/GuideStoryType.h"
#include "names/mid.h"
#include "server/belongings.h"

namespace server {
using vyn::mid;

STARTS_WITH("guide_id") { return vyn::GuideStoryType::GUIDE_END; }

ANSWER(mid::SAVE_STORY) {
  for (const char* field : {"story_id", "story_state", "guide_id"}) {
    player.set(field, request[field].integer());
  }
  return Value::record();
}

}  // namespace server
