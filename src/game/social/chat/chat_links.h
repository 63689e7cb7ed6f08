#pragma once

#include <optional>
#include <string>

#include "base/registered.h"
#include "base/requests/ask.h"

// Messages that are links: shared fights and cards, and invitations into a team's room. Who may
// follow one, what is said when not, and which window opens is decided here. The features only
// register how to ask their models.
namespace vyn {

// What the link says; nothing for a kind (ChatTextType) or a payload that makes none.
std::optional<std::string> chatLinkText(int type, const Value& payload);
// The team channel follows invitations only, and gives more details of a refusal.
void openChatLink(const Value& payload, bool isTeamView);

// Joins the rooms to which invitations of one kind lead:
//
//   static const Registered<InvitationHandler> invited{
//       {.type = ChatTextType::OCCULT,
//        .checkCanJoinRoom = [](int64_t room) { return model<Occult>().checkCanJoinRoom(room); },
//        .joinRoom = [](const Value& room, Done done) { model<Occult>().joinRoom(room, done); }}};
struct InvitationHandler {
  int type;
  std::function<bool(int64_t roomID)> checkCanJoinRoom;
  // Gets room_id; for an adventure also table_id, and for ragnarok is_public.
  std::function<void(const Value& params, Done done)> joinRoom;

  // Only the occult rooms
  std::function<std::string(int chapter)> chapterName = {};
  // Only ragnarok. The tests are made in this order once the info has come; the last one offers
  // more energy itself.
  std::function<void(Done done)> getInfo = {};
  std::function<bool()> isFuncOpen = {}, checkTicket = {}, checkEnergy = {};
};

// The peak arena's records.
struct SharedPeakRecords {
  std::function<void(const Value& params, Done done)> getPeakRecordsDetail;
  std::function<Value(const Value& formations, int conquerLev)> formatTeams;
};

}  // namespace vyn
