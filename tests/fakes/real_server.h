#pragma once

#include <arpa/inet.h>
#include <unistd.h>

#include <optional>
#include <system_error>

#include "server/server.h"

namespace engine {

// A port that the machine gives to no other program, also while nobody listens on it.
// Connections are refused then.
class ReservedPort {
 public:
  ReservedPort() {
    const int yes = 1;
    ::setsockopt(file_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof(address);
    if (::bind(file_, plain, size) != 0 || ::getsockname(file_, plain, &size) != 0) {
      throw std::system_error(errno, std::generic_category(), "a free port");
    }
    number_ = ntohs(address.sin_port);
  }
  ReservedPort(const ReservedPort&) = delete;
  ~ReservedPort() { ::close(file_); }

  int number() const { return number_; }

 private:
  const int file_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int number_;
};

// The game's server on the machine's own network. It can go away and come back at the same address.
class RealServer {
 public:
  explicit RealServer(server::World::Settings settings = {}) : settings_(std::move(settings)) {}

  void start() { running_.emplace(web_.number(), chat_.number(), settings_); }
  void stop() { running_.reset(); }
  void step() {
    if (running_) running_->step(0.001);
  }

  const std::string& address() const { return running_->address(); }
  int chatPort() const { return chat_.number(); }
  server::World& world() { return running_->world(); }

 private:
  const server::World::Settings settings_;
  const ReservedPort web_, chat_;
  std::optional<server::Server> running_;
};

}  // namespace engine
