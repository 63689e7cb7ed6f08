#include "game/social/chat/bubbles/chat_bubble.h"

#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/time/server_time.h"
#include "base/windows/toast.h"
#include "game/state/player/self_player.h"
#include "game/ui/speech/chat_bubble_table.h"
#include "names/mid.h"

namespace vyn {

MODEL(ChatBubble)

static bool bubbleLasts(int64_t end) { return end <= 0 || serverTime().getServerTime() < end; }

int ChatBubble::defaultBubble() { return tables::misc->getValue("default_bubble").toInt(); }

void ChatBubble::loadBubble(Done done) {
  ask(mid::GET_BUBBLE_INFO)
      .onOk([this](const Value& reply) { apartBubbleList(reply["bubble_list"]); })
      .then(done);
}

void ChatBubble::apartBubbleList(const Value& list) {
  bubbles_.clear();
  for (const Value& entry : list) update(bubbles_[entry["bubble_id"].toInt()], entry["end_time"]);
  Value& chosen = selfPlayer().bubbleInfo;
  if (!bubbles_.contains(chosen["bubble_id"].toInt())) chosen.set("bubble_id", defaultBubble());
}

void ChatBubble::setBubble(int id, Done changed) {
  const auto owned = bubbles_.find(id);
  if (id == selfPlayer().bubbleInfo["bubble_id"].toInt() || owned == bubbles_.end()) return;
  if (bubbleLasts(owned->second)) {
    ask(mid::CHANGE_BUBBLE, {{"bubble_id", id}})
        .onOk([](const Value& reply) { update(selfPlayer().bubbleInfo, reply["bubble_info"]); })
        .then(changed.onlyOk());
    return;
  }
  loadBubble(changed.onlyOk().after(*this, [] { toast(tr("CHAT_BUBBLE_TEXT_8")); }));
}

int ChatBubble::getBubbleID() const {
  const Value& chosen = selfPlayer().bubbleInfo;
  if (!bubbleLasts(chosen["end_time"].integer())) return defaultBubble();
  return chosen["bubble_id"].toInt(defaultBubble());
}

std::vector<ChatBubble::Owned> ChatBubble::getBubbles() const {
  std::vector<Owned> owned;
  for (const auto& [id, end] : bubbles_) {
    owned.push_back({id, end > 0 ? end - serverTime().getServerTime() : -1});
  }
  return owned;
}

std::vector<int> ChatBubble::getLockBubbles() const {
  std::vector<int> locked = tables::chatBubble->ids();
  std::erase_if(
      locked, [&](int id) { return bubbles_.contains(id) || tables::chatBubble->isShow(id) != 1; });
  std::ranges::sort(locked);
  return locked;
}

}  // namespace vyn
