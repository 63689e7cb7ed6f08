#include "engine/network/message_socket.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>
#include <cerrno>
#include <mutex>
#include <thread>

#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/core/time.h"
#include "engine/network/real_network.h"

namespace engine {
namespace {

#ifdef MSG_NOSIGNAL
constexpr int quietly = MSG_NOSIGNAL;
#else
constexpr int quietly = 0;  // there SO_NOSIGPIPE does the same
#endif

void appendNumber(std::string& bytes, uint32_t number) {
  for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(number >> shift);
}

// A server that loses its power, or a phone that changes its network, drops a connection silently.
// So TCP keep-alive probes an idle one each minute.
void noticeSilentEnd(int file) {
#ifdef TCP_KEEPIDLE
  constexpr int quietFor = TCP_KEEPIDLE;
#else
  constexpr int quietFor = TCP_KEEPALIVE;
#endif
  const int yes = 1;
  ::setsockopt(file, SOL_SOCKET, SO_KEEPALIVE, &yes, sizeof(yes));
  for (auto [rule, value] : {std::pair(quietFor, 60), {TCP_KEEPINTVL, 10}, {TCP_KEEPCNT, 3}}) {
    ::setsockopt(file, IPPROTO_TCP, rule, &value, sizeof(value));
  }
  // There are no probes while sent data is unacknowledged. TCP would resend that for a quarter of
  // an hour before it gives up.
#if defined(TCP_USER_TIMEOUT)
  const unsigned longest = 90'000;  // milliseconds
  ::setsockopt(file, IPPROTO_TCP, TCP_USER_TIMEOUT, &longest, sizeof(longest));
#elif defined(TCP_RXT_CONNDROPTIME)
  const int longest = 90;  // seconds
  ::setsockopt(file, IPPROTO_TCP, TCP_RXT_CONNDROPTIME, &longest, sizeof(longest));
#endif
}

uint32_t numberAt(std::string_view bytes, size_t start) {
  uint32_t number = 0;
  for (size_t i = start; i < start + 4; ++i)
    number = number << 8 | static_cast<unsigned char>(bytes[i]);
  return number;
}

}  // namespace

std::string packMessage(int id, const Value& message) {
  std::string body = message.isNothing() || message == Value::record() ? "" : toJson(message);
  std::string bytes;
  appendNumber(bytes, static_cast<uint32_t>(body.size()));
  appendNumber(bytes, static_cast<uint32_t>(id));
  return bytes + body;
}

std::optional<Value> MessageReader::Message::value() const {
  return body.empty() ? Value::record() : parseJson(body);
}

std::optional<MessageReader::Message> MessageReader::next() {
  constexpr size_t header = 8;
  if (broken_ || bytes_.size() < header) return std::nullopt;
  size_t length = numberAt(bytes_, 0);
  broken_ = length > maxMessageSize;
  if (broken_ || bytes_.size() < header + length) return std::nullopt;
  Message message{static_cast<int>(numberAt(bytes_, 4)), bytes_.substr(header, length)};
  bytes_.erase(0, header + length);
  return message;
}

void TCPSocket::close() {
  if (closed_) return;
  closed_ = true;
  Ref<TCPSocket> alive(this);
  disconnect();
  if (onDisconnect_) fenced("a socket's end", [this] { onDisconnect_(*this); });
}

void TCPSocket::connected() {
  Ref<TCPSocket> alive(this);
  if (onConnect_) onConnect_(*this);
}

void TCPSocket::received(int id, const Value& message) {
  Ref<TCPSocket> alive(this);
  if (onMessage_) onMessage_(*this, id, message);
}

namespace {

// The connection itself. Its thread may still be looking up the host long after the game has
// dropped the socket, so both share it.
class Line {
 public:
  ~Line() {
    if (file_ >= 0) ::close(file_);
  }

  // Runs on the line's thread. Returns whether the game still wants the connection.
  bool open(const std::string& host, int port) {
    if (!dial(host, port)) return false;
    std::lock_guard hold(lock_);
    up_ = !abandoned_;
    return up_;
  }

  // The next bytes; empty when the connection has ended.
  std::string_view read() {
    ssize_t count;
    do {
      count = ::recv(file_, buffer_, sizeof(buffer_), 0);
    } while (count < 0 && errno == EINTR);
    return {buffer_, count > 0 ? static_cast<size_t>(count) : 0};
  }

  // Runs on the game's thread, once the line is open. Takes from `bytes` what can go out at once.
  void send(std::string& bytes) {
    while (!bytes.empty()) {
      ssize_t count = ::send(file_, bytes.data(), bytes.size(), MSG_DONTWAIT | quietly);
      if (count <= 0) return;  // a broken line ends the reading, which notifies the socket
      bytes.erase(0, static_cast<size_t>(count));
    }
  }

  void disconnect() {
    std::lock_guard hold(lock_);
    abandoned_ = true;
    if (up_) ::shutdown(file_, SHUT_RDWR);
  }

 private:
  bool dial(const std::string& host, int port) {
    addrinfo wanted{}, *found = nullptr;
    wanted.ai_socktype = SOCK_STREAM;
    if (::getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0)
      return false;
    for (addrinfo* address = found; address && file_ < 0; address = address->ai_next) {
      file_ = ::socket(address->ai_family, address->ai_socktype, address->ai_protocol);
      if (file_ >= 0 && !reach(*address)) {
        ::close(file_);
        file_ = -1;
      }
    }
    ::freeaddrinfo(found);
    return file_ >= 0;
  }

  bool reach(const addrinfo& address) {
#ifdef SO_NOSIGPIPE
    int yes = 1;
    ::setsockopt(file_, SOL_SOCKET, SO_NOSIGPIPE, &yes, sizeof(yes));
#endif
    noticeSilentEnd(file_);
    constexpr int patience = 10'000;  // milliseconds
    int flags = ::fcntl(file_, F_GETFL);
    ::fcntl(file_, F_SETFL, flags | O_NONBLOCK);
    if (::connect(file_, address.ai_addr, address.ai_addrlen) != 0) {
      if (errno != EINPROGRESS) return false;
      pollfd waiting{file_, POLLOUT, 0};
      int problem = 0;
      socklen_t size = sizeof(problem);
      if (::poll(&waiting, 1, patience) != 1) return false;
      if (::getsockopt(file_, SOL_SOCKET, SO_ERROR, &problem, &size) != 0 || problem != 0)
        return false;
    }
    return ::fcntl(file_, F_SETFL, flags) == 0;
  }

  int file_ = -1;
  char buffer_[1 << 14];
  std::mutex lock_;
  bool up_ = false, abandoned_ = false;
};

class RealSocket : public TCPSocket {
 public:
  RealSocket(std::string host, int port) : host_(std::move(host)), port_(port) {}
  ~RealSocket() override { letGo(); }

  void connect() override {
    if (mailbox_ || isClosed()) return;
    mailbox_ = make<Mailbox>();
    std::thread([this, host = host_, port = port_, line = line_, slot = mailbox_->slot()] {
      if (line->open(host, port)) {
        slot->post([this] { lineIsUp(); });
        listen(*line, *slot, this);
      }
      slot->post([this] { close(); });
    }).detach();
  }

  void sendMessage(int id, const Value& message) override {
    if (!up_ || isClosed()) return;
    unsent_ += packMessage(id, message);
    sendMore();
  }

 protected:
  void disconnect() override { letGo(); }

 private:
  // Runs on the line's thread. The socket may be gone by then: only the posted functions may use
  // it.
  static void listen(Line& line, Mailbox::Slot& slot, RealSocket* socket) {
    MessageReader reader;
    while (!reader.broken()) {
      std::string_view bytes = line.read();
      if (bytes.empty()) return;
      reader.add(bytes);
      while (auto message = reader.next()) {
        slot.post([socket, message = std::move(*message)] { socket->take(message); });
      }
    }
  }

  void lineIsUp() {
    up_ = true;
    scheduler().eachFrame(*mailbox_, [this](double) { sendMore(); });
    connected();
  }

  void take(const MessageReader::Message& message) {
    if (std::optional<Value> value = message.value()) {
      received(message.id, *value);
    } else {
      reportError("message " + std::to_string(message.id) + " from " + host_ + " isn't valid JSON");
    }
  }

  void sendMore() { line_->send(unsent_); }

  void letGo() {
    if (mailbox_) mailbox_->close();
    line_->disconnect();
  }

  std::string host_;
  int port_;
  std::shared_ptr<Line> line_ = std::make_shared<Line>();
  Ref<Mailbox> mailbox_;
  std::string unsent_;
  bool up_ = false;
};

struct Sockets {
  SocketMaker make = makeRealSocket;
};

}  // namespace

Ref<TCPSocket> makeRealSocket(const std::string& host, int port) {
  return make<RealSocket>(host, port);
}

Ref<TCPSocket> makeTCPSocket(const std::string& host, int port) {
  return singleton<Sockets>().make(host, port);
}

void setSocketMaker(SocketMaker maker) { singleton<Sockets>().make = std::move(maker); }

}  // namespace engine
