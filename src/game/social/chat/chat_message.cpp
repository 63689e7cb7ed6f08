#include "game/social/chat/chat_message.h"

#include "base/text/format.h"
#include "base/text/text.h"
#include "base/time/server_time.h"
#include "game/social/chat/bubbles/chat_bubble.h"
#include "game/state/player/self_player.h"
#include "names/ChatTextType.h"

namespace vyn {
namespace {

constexpr std::string_view emoticonMarker = "[s&i?g&n]";

// The numbers of "3@1@0"; pieces that aren't numbers are left out.
Value numbersBetweenAts(std::string_view text) {
  Value numbers = Value::list();
  for (const std::string& piece : split(text, '@')) {
    if (const std::optional<double> number = toNumber(piece)) numbers.add(*number);
  }
  return numbers;
}

}  // namespace

ChatMessage ChatMessage::ofRoom(int channel, const Value& push) {
  return {.channel = channel,
          .speakerID = push["player_id"].integer(),
          .speakerName = push["player_name"].text(),
          .playerType = push["player_type"].toInt(),
          .avatar = push["avatar_id"].toInt(),
          .frame = push["avatar_frame_id"].toInt(),
          .lev = push["lev"].toInt(),
          .npInfo = push["np_info"].text(),
          .type = push["type"].toInt(),
          .text = push["message"].text(),
          .time = serverTime().getServerTime()};
}

ChatMessage ChatMessage::ofPrivate(int channel, const Value& push) {
  ChatMessage message = ofRoom(channel, push);
  message.speakerID = push["from_player_id"].integer();
  message.speakerName = push["from_player_name"].text();
  message.playerType = push["from_player_type"].toInt();
  message.avatar = push["from_player_avatar_id"].toInt();
  message.frame = push["from_player_avatar_frame_id"].toInt();
  message.lev = push["from_player_lev"].toInt();
  return message;
}

ChatMessage ChatMessage::ofGuildBroadcast(int channel, const Value& push) {
  ChatMessage message = ofPrivate(channel, push);
  message.playerType = push["player_type"].toInt();
  message.text = push["msg"].text();
  return message;
}

bool ChatMessage::isOwn() const { return speakerID != 0 && speakerID == selfPlayer().playerID; }

void ChatMessage::refreshOwnProfile() {
  if (!isOwn()) return;
  SelfPlayer& player = selfPlayer();
  speakerName = player.playerName;
  avatar = static_cast<int>(player.getMyCurrentAvatarID());
  frame = static_cast<int>(player.avatarFrame);
  lev = player.lev;
}

TitleInfo genTitleInfo(std::string_view text) {
  const Value numbers = numbersBetweenAts(text);
  return {numbers[0].toInt(), numbers[1].integer(), numbers[2].integer()};
}

SpeakerExtras::SpeakerExtras(std::string_view npInfo) {
  const Value info = parseJson(npInfo).value_or(Value());
  title = genTitleInfo(info["title_info"].text());
  bubble = numbersBetweenAts(info["bubble_info"].text())[0].toInt(ChatBubble::defaultBubble());
  if (!info.has("conquer_lev")) return;
  conquerLev = info["conquer_lev"].toInt();
  conquerLoop = info["conquer_loop_id"].maybeNumber() ? info["conquer_loop_id"].toInt() : 1;
}

std::string SpeakerExtras::own() {
  const Value& title = selfPlayer().titleInfo;
  return toJson({{"title_info", format("%s@%s@%s", title["title_id"].text(),
                                       title["unique_id"].text(), title["end_time"].text())},
                 {"bubble_info", std::to_string(model<ChatBubble>().getBubbleID())}});
}

bool isRoomInvitation(int type) {
  return type == ChatTextType::ILLUSION || type == ChatTextType::OCCULT ||
         type == ChatTextType::ADVENTURE_ILLUSION || type == ChatTextType::ADVENTURE_DEFENSE ||
         type == ChatTextType::RAGNAROK;
}

std::string emoticonText(int id) { return format("%d|%s", id, emoticonMarker); }

bool hasEmoticonMarker(std::string_view text) {
  const size_t bar = text.find('|');
  if (bar == text.npos) return false;
  text.remove_prefix(bar + 1);
  return text.substr(0, text.find('|')) == emoticonMarker;
}

std::optional<int> emoticonIn(std::string_view text) {
  if (!hasEmoticonMarker(text)) return {};
  const std::optional<double> id = toNumber(text.substr(0, text.find('|')));
  return id ? std::optional(Value(*id).toInt()) : std::nullopt;
}

std::string inOneLine(std::string text) {
  std::ranges::replace_if(
      text, [](unsigned char byte) { return byte < ' '; }, ' ');
  return text;
}

}  // namespace vyn
