#include "server/sockets.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <stdexcept>
#include <system_error>

namespace server {
namespace {

void setNonBlocking(int file) { ::fcntl(file, F_SETFL, ::fcntl(file, F_GETFL) | O_NONBLOCK); }

}  // namespace

Sockets::~Sockets() {
  for (Peer& peer : peers_) disconnect(peer);
  for (ListeningSocket& listener : listeningSockets_) ::close(listener.file);
}

int Sockets::listen(int port, Talk talk) {
  int file = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  int yes = 1;
  ::setsockopt(file, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof(yes));
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  address.sin_port = htons(static_cast<uint16_t>(port));
  auto* plain = reinterpret_cast<sockaddr*>(&address);
  socklen_t size = sizeof(address);
  if (::bind(file, plain, size) != 0 || ::listen(file, SOMAXCONN) != 0 ||
      ::getsockname(file, plain, &size) != 0) {
    int problem = errno;
    ::close(file);
    throw std::system_error(problem, std::generic_category(), "port " + std::to_string(port));
  }
  setNonBlocking(file);
  listeningSockets_.push_back({file, ntohs(address.sin_port), std::move(talk)});
  return listeningSockets_.back().port;
}

void Sockets::step(double seconds) {
  std::vector<pollfd> waiting;
  for (ListeningSocket& listener : listeningSockets_) waiting.push_back({listener.file, POLLIN, 0});
  for (Peer& peer : peers_) {
    waiting.push_back(
        {peer.file, static_cast<short>(peer.out.empty() ? POLLIN : POLLIN | POLLOUT), 0});
  }
  if (::poll(waiting.data(), waiting.size(), static_cast<int>(seconds * 1000)) <= 0) return;

  ++steps_;
  size_t place = listeningSockets_.size();
  for (Peer& peer : peers_) {
    if (waiting[place++].revents & (POLLIN | POLLHUP | POLLERR)) read(peer);
  }
  place = 0;
  for (ListeningSocket& listener : listeningSockets_) {
    if (waiting[place++].revents) accept(listener);
  }
  for (Peer& peer : peers_) {
    write(peer);
    if (peer.closing && peer.out.empty()) disconnect(peer);
  }
  peers_.remove_if([](const Peer& peer) { return peer.file < 0; });
}

void Sockets::accept(const ListeningSocket& listener) {
  int file = ::accept(listener.file, nullptr, nullptr);
  const bool isOutOfHandles = file < 0 && (errno == EMFILE || errno == ENFILE);
  if (isOutOfHandles || peers_.size() >= maxPeers) dropIdlest();
  if (file < 0) return;
  setNonBlocking(file);
  peers_.push_back({.file = file, .port = listener.port, .lastHeard = steps_});
}

void Sockets::dropIdlest() {
  auto idlest = std::ranges::min_element(peers_, {}, &Peer::lastHeard);
  if (idlest == peers_.end()) return;
  disconnect(*idlest);
  peers_.erase(idlest);
}

void Sockets::read(Peer& peer) {
  char bytes[1 << 16];
  ssize_t count = ::recv(peer.file, bytes, sizeof(bytes), 0);
  if (count == 0 || (count < 0 && errno != EAGAIN && errno != EINTR)) disconnect(peer);
  if (count <= 0 || peer.closing) return;
  peer.lastHeard = steps_;
  peer.in.append(bytes, static_cast<size_t>(count));
  for (ListeningSocket& listener : listeningSockets_) {
    if (listener.port == peer.port) listener.talk(peer);
  }
}

void Sockets::write(Peer& peer) {
  if (peer.file < 0 || peer.out.empty()) return;
  ssize_t count = ::send(peer.file, peer.out.data(), peer.out.size(), MSG_NOSIGNAL);
  if (count > 0) peer.out.erase(0, static_cast<size_t>(count));
  if (count < 0 && errno != EAGAIN && errno != EINTR) disconnect(peer);
}

void Sockets::disconnect(Peer& peer) {
  if (peer.file >= 0) ::close(peer.file);
  peer.file = -1;
}

}  // namespace server
