#pragma once

#include <functional>

#include "engine/core/value.h"

namespace vyn {

// What servers tell unasked, or packed into the reply of the login.
enum class Push {
  LoginPart,    // by message id: the reply that this message would have got
  Notice,       // by NoticeType
  RoomNotice,   // by RoomType
  Broadcast,    // by SystemBroadcast: the message
  WorldNotice,  // to all players, by NoticeType
};

// A feature hears of its own pushes, in the .cpp of the model that takes them:
//
//   static const OnPush mail{Push::Notice, NoticeType::MAIL, [](const engine::Value& params) {
//     model<Mailbox>().onNewMail();
//   }};
struct OnPush {
  OnPush(Push push, int type, std::function<void(const engine::Value& params)> handler);
};

// Hands a push to its feature. False when there is none.
bool handlePush(Push push, int type, const engine::Value& params);

}  // namespace vyn
