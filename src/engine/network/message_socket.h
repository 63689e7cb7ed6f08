#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/value.h"

// A lasting connection over which both sides send messages: a number that says what it is, and a
// record.
//
// On the wire a message is the length of its body and its id, each as 4 bytes in big-endian order,
// and then the body: the record as JSON, or nothing for an empty one. A body beyond 1 MB ends the
// connection.
namespace engine {

constexpr size_t maxMessageSize = 1 << 20;

std::string packMessage(int id, const Value& message);

// Cuts what arrives into messages again.
class MessageReader {
 public:
  struct Message {
    int id;
    std::string body;
    // Nothing when the body is no JSON.
    std::optional<Value> value() const;
  };

  void add(std::string_view bytes) { bytes_.append(bytes); }
  std::optional<Message> next();
  // The other side doesn't speak this protocol; nothing that follows can be read.
  bool broken() const { return broken_; }

 private:
  std::string bytes_;
  bool broken_ = false;
};

// The game's end of such a connection. A socket connects once; after it has closed, make another.
// Handlers are called on the game's thread, and may close the socket or let go of it.
class TCPSocket : public Object {
 public:
  using Handler = std::function<void(TCPSocket&)>;
  using MessageHandler = std::function<void(TCPSocket&, int id, const Value& message)>;

  void setConnectHandler(Handler handler) { onConnect_ = std::move(handler); }
  // Called once: the connection failed, the other side ended it, or close() was called.
  void setDisconnectHandler(Handler handler) { onDisconnect_ = std::move(handler); }
  void setMessageHandler(MessageHandler handler) { onMessage_ = std::move(handler); }

  virtual void connect() = 0;
  // Dropped while there is no connection.
  virtual void sendMessage(int id, const Value& message) = 0;
  // Calls the disconnect handler before it returns.
  void close();

 protected:
  virtual void disconnect() = 0;
  void connected();
  void received(int id, const Value& message);
  bool isClosed() const { return closed_; }

 private:
  Handler onConnect_, onDisconnect_;
  MessageHandler onMessage_;
  bool closed_ = false;
};

// A new socket; tests can replace how they are made.
Ref<TCPSocket> makeTCPSocket(const std::string& host, int port);
using SocketMaker = std::function<Ref<TCPSocket>(const std::string& host, int port)>;
void setSocketMaker(SocketMaker maker);

}  // namespace engine
