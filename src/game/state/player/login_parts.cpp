#include "game/state/player/login_parts.h"

#include "base/requests/push.h"

namespace vyn {

void dispatchLoginParts(const engine::Value& detail) {
  for (int question : loginParts) {
    const engine::Value& part = detail[std::to_string(question)];
    if (part && !part.has("error_msg")) handlePush(Push::LoginPart, question, part);
  }
}

}  // namespace vyn
