#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <list>
#include <string>
#include <vector>

namespace server {

// Somebody who has connected.
struct Peer {
  int file;
  int port;                // to which it has connected
  std::string in = {};     // what has arrived and isn't understood yet
  std::string out = {};    // what is still to be sent
  bool closing = false;    // close the connection once everything is sent
  std::any memory = {};    // what a Talk wants to remember of it
  uint64_t lastHeard = 0;  // in which step
};

// Listens on this machine and moves bytes. Everything happens inside step(), so handlers need no
// threads and no locks.
class Sockets {
 public:
  Sockets() = default;
  Sockets(const Sockets&) = delete;
  Sockets& operator=(const Sockets&) = delete;
  ~Sockets();

  // With more, the connection that was idle the longest is dropped: files need handles too.
  static constexpr size_t maxPeers = 128;

  // Called when something has arrived: takes what it understands from `in`, and adds to `out`.
  using Talk = std::function<void(Peer&)>;
  // Returns the port; 0 asks for a free one.
  int listen(int port, Talk talk);
  // Waits at most `seconds` for something to do, and does it.
  void step(double seconds);
  std::list<Peer>& peers() { return peers_; }

 private:
  struct ListeningSocket {
    int file;
    int port;
    Talk talk;
  };

  void accept(const ListeningSocket& listener);
  void dropIdlest();
  void read(Peer& peer);
  void write(Peer& peer);
  static void disconnect(Peer& peer);

  std::list<ListeningSocket> listeningSockets_;
  std::list<Peer> peers_;
  uint64_t steps_ = 0;
};

}  // namespace server
