#pragma once

#include <optional>
#include <string>

#include "base/vyn.h"

// What a chat message carries. All of it was written by somebody else, so every field has a
// default, and no text is ever read as markup.
namespace vyn {

constexpr int64_t gameMasterID = 10000;
constexpr int crossServerRoom = 99999;  // where the players of all regions talk

struct ChatMessage {
  int channel = 0;
  int64_t speakerID = 0;
  std::string speakerName = {};
  int playerType = 0;  // of ChatPlayerType
  int avatar = 0, frame = 0, lev = 0;
  std::string npInfo = {};  // see SpeakerExtras
  int type = 0;             // of ChatTextType; then the text is the JSON of a record
  std::string text = {};
  int64_t time = 0;

  // Each reads one kind of push, since they name their speaker differently. The time is now.
  static ChatMessage ofRoom(int channel, const Value& push);
  static ChatMessage ofPrivate(int channel, const Value& push);
  static ChatMessage ofGuildBroadcast(int channel, const Value& push);

  bool isOwn() const;
  // The player's own messages show the player as he or she is now.
  void refreshOwnProfile();
};

struct TitleInfo {
  int title_id = 0;
  int64_t unique_id = 0, end_time = 0;
};
// "3@1@1700000000"
TitleInfo genTitleInfo(std::string_view text);

// What a speaker shows off, from the JSON text np_info.
struct SpeakerExtras {
  explicit SpeakerExtras(std::string_view npInfo);
  // The player's own np_info, for messages that don't come back from a room.
  static std::string own();

  TitleInfo title;
  int bubble = 0, conquerLev = 0;
  std::optional<int> conquerLoop;
};

// A message of one of these kinds asks others into a team's room.
bool isRoomInvitation(int type);

// An emoticon travels as a plain text: its id, "|" and a marker.
std::string emoticonText(int id);
bool hasEmoticonMarker(std::string_view text);
std::optional<int> emoticonIn(std::string_view text);

// For places of one line: names, the ticker, the barrage.
std::string inOneLine(std::string text);

}  // namespace vyn
