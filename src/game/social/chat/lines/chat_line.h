#pragma once

#include "engine/scene/label.h"
#include "game/social/chat/chat_message.h"

namespace vyn {

// One entry of a channel: a message, a notice or a broadcast. It keeps its content as it was on
// arrival. Its cell is built when it first comes into view, and only lent to the list from then on,
// so what nobody looks at costs next to nothing.
class ChatLine : public Object {
 public:
  static constexpr float rowWidth = 958, textWidth = 600, fontSize = 24, lineHeight = 30;

  Node& cell();
  virtual float height() = 0;
  // Its plain words, for the ticker.
  virtual std::string summary() const = 0;
  // Of ChatTextType, for an invitation into a room; else 0.
  virtual int invitationType() const { return 0; }

 private:
  virtual Ref<Node> build() = 0;

  Ref<Node> cell_;
};

// What a player has said: a text in a bubble, an emoticon, or a link.
Ref<ChatLine> genChatMessage(ChatMessage message);
// A question to the game masters, or their answer.
Ref<ChatLine> genGmChatMessage(const Value& record);
// A word from the game itself.
Ref<ChatLine> genLocalMessage(std::string text);
// What others have achieved: a sentence of the message table, filled from the push's values.
enum BroadcastTemplate { RuneMax = 10001, HeroSummon, HeroEvolve, SecretDungeon };
Ref<ChatLine> genBroadcastMessage(BroadcastTemplate sentence, Value values);

// -- The parts of cells. Each has its anchor at its lower left corner.

Ref<Label> chatLabel(std::string_view text, Color color);
void underline(Label& label);
// A tap on the name of another player begins a private talk.
Ref<Label> genUserName(const std::string& name, int64_t playerID, Color color);
std::string genChatTime(int64_t time);

}  // namespace vyn
