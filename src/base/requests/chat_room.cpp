#include "base/requests/chat_room.h"

#include "base/console.h"
#include "base/models/events.h"
#include "base/requests/ask.h"
#include "base/requests/messages.h"
#include "engine/core/singleton.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr double reconnectDelay = 5, loginTimeout = 15, heartbeat = 600, unsentLifetime = 300;
constexpr size_t maxUnsent = 50;

const ChatRoom::Kind world{
    .channel = 0,
    .entered = event::CHAT_SESSION_OPENED,
    .closed = event::CHAT_SESSION_CLOSED,
    .events = {{mid::CHAT_MESSAGE, event::CHAT_ROOM_MESSAGE},
               {mid::CHAT_FROM_PLAYER, event::PERSONAL_CHAT_MESSAGE},
               {mid::CHAT_FROM_FRIEND, event::FRIEND_CHAT_MESSAGE},
               {mid::FORCE_RELOAD, event::RELOAD},
               {mid::ILLUSION_INVITE, event::ILLUSION_INVITE},
               {mid::ILLUSION_NOTICE, event::ILLUSION_NOTICE}},
    .needsRoomId = false,
};
const ChatRoom::Kind guild{
    .channel = 2,
    .entered = event::LEAGUE_CHAT_SESSION_OPENED,
    .closed = event::LEAGUE_CHAT_SESSION_CLOSED,
    .events = {{mid::CHAT_MESSAGE, event::LEAGUE_CHAT_ROOM_MESSAGE},
               {mid::GUILD_BROADCAST, event::LEAGUE_CHAT_ROOM_BROADCAST},
               {mid::CLOSE_GUILD_CHAT, event::CLOSE_GUILD_CHAT},
               {mid::GUILD_FIGHT_NOTICE, event::GUILD_FIGHT_NOTICE},
               {mid::GUILD_ALLY, event::LEAGUE_ALLY_MESSAGE}},
};
const ChatRoom::Kind service{
    .channel = 4,
    .entered = event::SERVICE_CHAT_SESSION_OPENED,
    .closed = event::SERVICE_CHAT_SESSION_CLOSED,
    .events = {{mid::CHAT_MESSAGE, event::SERVICE_CHAT_ROOM_MESSAGE}},
};

struct Rooms {
  Ref<ChatRoom> world = make<ChatRoom>(vyn::world), guild = make<ChatRoom>(vyn::guild),
                service = make<ChatRoom>(vyn::service);
};

}  // namespace

ChatRoom& worldRoom() { return *singleton<Rooms>().world; }
ChatRoom& guildRoom() { return *singleton<Rooms>().guild; }
ChatRoom& serviceRoom() { return *singleton<Rooms>().service; }

void ChatRoom::enter(std::optional<int64_t> roomId) {
  if (roomId) {
    if (roomId_ && roomId_ != roomId) unsent_.clear();  // meant for the other room
    closed_ = false;
    roomId_ = roomId;
  }
  if (closed_) return;
  if (socket_) return socket_->close();  // it reconnects by itself
  loadAddress();
}

void ChatRoom::close() {
  unsent_.clear();
  if (!socket_) return;
  closed_ = true;
  roomId_.reset();
  socket_->close();
}

void ChatRoom::send(int mid, Value message) {
  if (isInside_) return socket_->sendMessage(mid, backend().withSession(std::move(message)));
  if (closed_) return;
  if (unsent_.size() == maxUnsent) unsent_.erase(unsent_.begin());
  unsent_.push_back({mid, std::move(message), clock().passed()});
}

Value ChatRoom::room() const { return roomId_ ? Value{{"room_id", *roomId_}} : Value::record(); }

void ChatRoom::loadAddress() {
  timer_.cancel();
  Ask(*this, mid::LOAD_CHAT_ROOM_INFO, room())
      .quiet()
      .then({*this, [this, number = ++asked_](int code, const Value& address) {
               if (number != asked_) return;
               if (code == error::OK) return connect(address);
               enterLater();
             }});
}

void ChatRoom::connect(const Value& address) {
  if (address.has("room_id")) roomId_ = address["room_id"].integer();
  socket_ = makeTCPSocket(address["host"].text(), address["port"].toInt());
  if (!socket_) return;
  socket_->setConnectHandler([this](TCPSocket&) { onConnected(); });
  socket_->setMessageHandler(
      [this](TCPSocket&, int mid, const Value& message) { onMessage(mid, message); });
  socket_->setDisconnectHandler([this](TCPSocket&) { onDisconnected(); });
  socket_->connect();
}

void ChatRoom::onConnected() {
  timer_ = scheduler().once(loginTimeout, *this, [this] { socket_->close(); });
  socket_->sendMessage(mid::TCP_LOGIN, backend().withSession(room()));
}

void ChatRoom::onMessage(int mid, const Value& message) {
  console("mid: " + std::to_string(mid) + ", message: " + toJson(message));
  if (mid == mid::CHAT_ROOM_ENTERED) return onEntered(message);
  auto own = kind_.events.find(mid);
  std::optional<int> event = own == kind_.events.end() ? eventOf(mid) : own->second;
  // Requests that a push causes are quiet: nobody waits for them, and no sign may cover a fight.
  if (event) backend().askQuietly([&] { dispatchEvent(*event, {{"params", message}}); });
}

void ChatRoom::onEntered(const Value& message) {
  isInside_ = true;
  timer_.cancel();
  timer_ = scheduler().every(
      heartbeat, *this, [this] { socket_->sendMessage(mid::SOCKET_HEARTBEAT, Value::record()); });
  for (Unsent& line : std::exchange(unsent_, {})) {
    if (clock().passed() - line.saidAt < unsentLifetime) send(line.mid, std::move(line.message));
  }
  dispatchEvent(kind_.entered, {{"params", message}});
}

void ChatRoom::onDisconnected() {
  socket_ = nullptr;
  isInside_ = false;
  enterLater();
  dispatchEvent(kind_.closed);
}

void ChatRoom::enterLater() {
  timer_.cancel();
  timer_ = scheduler().once(reconnectDelay, *this, [this] { enter(); });
}

Ref<ChatRoom> roomOfChannel(const Value& channel) {
  for (ChatRoom* room : {&worldRoom(), &guildRoom(), &serviceRoom()}) {
    if (channel.maybeNumber() == room->channel()) return room;
  }
  return nullptr;
}

void reenterChatRooms() {
  for (ChatRoom* room : {&worldRoom(), &guildRoom(), &serviceRoom()}) room->enter();
}

}  // namespace vyn
