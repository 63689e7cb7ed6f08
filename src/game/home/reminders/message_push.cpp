#include "game/home/reminders/message_push.h"

#include "base/data/lists.h"
#include "base/time/server_time.h"
#include "engine/device/host.h"
#include "game/state/player/player_hooks.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(MessagePush)

static const Registered<OnPlayerRecord> switches{{[](const Value& record) {
  model<MessagePush>().update(record["message_pushes"].integers());
}}};
static const Registered<OnSkillsTrained> laterSkillPoints{
    {[](const Value&) { model<MessagePush>().registerNotification(); }}};

void MessagePush::onRegister() {
  registerEvent(event::APP_ENTER_BACKGROUND_EVENT,
                [this](const Event&) { registerNotification(); });
  registerEvent(event::APP_ENTER_FOREGROUND_EVENT,
                [this](const Event&) { unregisterNotification(); });
}

void MessagePush::update(const std::vector<int>& enabledKinds) {
  for (int kind : tables::messagePush->ids()) {
    states_[kind] = isInTable(enabledKinds, kind);
  }
}

void MessagePush::setState(int kind, int state, Done done) {
  ask(state > 0 ? mid::MESSAGE_PUSH_ADD : mid::MESSAGE_PUSH_REMOVE, {{"message_type", kind}})
      .onOk([this, kind, state](const Value&) { states_[kind] = state; })
      .then(done);
}

void MessagePush::registerNotification() {
  unregisterNotification();
  for (auto [kind, state] : states_) {
    if (state > 0) scheduleLocalNotification(kind);
  }
}

void MessagePush::unregisterNotification() {
  for (auto [kind, state] : states_) unscheduleLocalNotification(kind);
}

void MessagePush::scheduleLocalNotification(int kind) {
  const int64_t delay = serverTime().getNotificationDelay(kind);
  if (delay < 1) return;
  host().scheduleLocalNotification(host().getPackageName(), kind, title(kind), tip(kind),
                                   static_cast<double>(delay));
}

void MessagePush::unscheduleLocalNotification(int kind) {
  host().unscheduleLocalNotification(host().getPackageName(), kind);
}

}  // namespace vyn
