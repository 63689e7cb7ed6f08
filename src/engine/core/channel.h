#pragma once

#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/core/value.h"

namespace engine {

// Something that happened, with whatever its sender wants to tell.
struct Event {
  int name;
  Value fields;

  const Value& operator[](std::string_view field) const { return fields[field]; }
  const Value& params() const { return fields["params"]; }
};

// Carries events from those who send them to those who listen. The whole game shares one channel,
// and every node can have one of its own.
//
// send() returns when the last listener has heard the event. Whoever begins to listen meanwhile
// hears the next one; whoever stops meanwhile hears nothing more.
class Channel {
 public:
  using Listener = std::function<void(const Event&)>;

  // The listener goes with its owner. The handle is only for those who stop earlier.
  int listen(int name, Object& owner, Listener listener);
  void remove(int handle);
  void send(const Event& event);

 private:
  struct Entry {
    int handle;
    Tie tie;
    Listener listener;
  };
  std::unordered_map<int, std::vector<std::shared_ptr<Entry>>> entries_;
  int lastHandle_ = 0;
};

}  // namespace engine
