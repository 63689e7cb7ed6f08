#pragma once

#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "base/vyn.h"
#include "engine/network/message_socket.h"

namespace vyn {

// A lasting connection to one chat room, over which the server also pushes what isn't chat:
// notices, invitations, reloads. Messages become events.
//
// A room that was entered is kept: when the connection is lost or can't be made, the room asks
// again for its address after 5 seconds, until it is closed. However often it is entered, it has
// one connection at most.
class ChatRoom : public Object {
 public:
  struct Kind {
    int channel;
    int entered, closed;        // the events for this
    std::map<int, int> events;  // by message; any other becomes its usual event
    bool needsRoomId = true;
  };
  explicit ChatRoom(const Kind& kind) : kind_(kind), closed_(kind.needsRoomId) {}

  // Without an id, the room entered last. Entering a room that is open logs in again, which tells
  // the servers a new name or avatar.
  void enter(std::optional<int64_t> roomId = {});
  // Leaves the room. Without a connection it only drops unsent lines: the room still reconnects.
  void close();
  // While the connection is lost it keeps the last lines, and sends those of the last few minutes
  // on return to the room. What was sent once isn't repeated: the server may have received it.
  void send(int mid, Value message);
  int channel() const { return kind_.channel; }

 private:
  struct Unsent {
    int mid;
    Value message;
    double saidAt;
  };

  Value room() const;
  void loadAddress();
  void connect(const Value& address);
  void onConnected();
  void onMessage(int mid, const Value& message);
  void onEntered(const Value& message);
  void onDisconnected();
  void enterLater();

  const Kind& kind_;
  bool closed_;
  std::optional<int64_t> roomId_;
  int asked_ = 0;  // counts the requests for an address: only the reply to the newest counts
  Ref<TCPSocket> socket_;
  bool isInside_ = false;  // the server has let the player in
  std::vector<Unsent> unsent_;
  Timer timer_;  // there is only ever one thing to wait for
};

ChatRoom& worldRoom();  // of the player's region
ChatRoom& guildRoom();
ChatRoom& serviceRoom();  // across all regions
// The room that a message names as its channel; empty when it names none of these.
Ref<ChatRoom> roomOfChannel(const Value& channel);
// After a change of what others see of the player.
void reenterChatRooms();

}  // namespace vyn
