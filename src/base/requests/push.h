#pragma once

#include <functional>

#include "engine/core/value.h"

namespace vyn {

// What servers send without a request, or packed into the reply to the login.
enum class Push {
  LoginPart,    // by message id: the reply that this message would have got
  Notice,       // by NoticeType
  RoomNotice,   // by RoomType
  Broadcast,    // by SystemBroadcast: the message
  WorldNotice,  // to all players, by NoticeType
};

// Handles a feature's own pushes, in the .cpp of the model that needs them:
//
//   static const OnPush mail{Push::Notice, NoticeType::MAIL, [](const engine::Value& params) {
//     model<Mailbox>().onNewMail();
//   }};
struct OnPush {
  OnPush(Push push, int type, std::function<void(const engine::Value& params)> handler);
};

// Passes a push to its feature. Returns false when none handles it.
bool handlePush(Push push, int type, const engine::Value& params);

}  // namespace vyn
