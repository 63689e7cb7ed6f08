#include "game/state/player/login_parts.h"

#include "base/models/events.h"
#include "base/requests/push.h"
#include "game/state/progress/story_data.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

void dispatchLoginParts(const engine::Value& detail) {
  for (int question : loginParts) {
    const engine::Value& part = detail[std::to_string(question)];
    if (part && !part.has("error_msg")) handlePush(Push::LoginPart, question, part);
  }
}

void reloadLoginParts(engine::Value detail) {
  // A running guide is ahead of the step that the server has saved.
  const StoryData& story = StoryData::get();
  const std::string player = std::to_string(mid::LOAD_PLAYER_INFO);
  if (detail[player].isRecord()) {
    detail.edit(player)
        .set("story_id", story.getStoryID())
        .set("story_state", story.getStoryState())
        .set("guide_id", story.getGuideID());
  }
  dispatchLoginParts(detail);
  dispatchEvent(event::ECONOMY_AFTER, {{"params", Value::record()}});
  dispatchEvent(event::REFRESH_MIDDLE_LOCK);
}

}  // namespace vyn
