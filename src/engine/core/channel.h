#pragma once

#include <functional>
#include <unordered_map>
#include <vector>

#include "engine/core/value.h"

namespace engine {

// Something that happened, with any fields that its sender adds.
struct Event {
  int name;
  Value fields;

  const Value& operator[](std::string_view field) const { return fields[field]; }
  const Value& params() const { return fields["params"]; }
};

// Carries events from those who send them to those who listen. The whole game shares one channel,
// and every node can have one of its own.
//
// send() returns after the last listener has been called. A listener that is added meanwhile gets
// the next event; one that is removed meanwhile isn't called any more.
class Channel {
 public:
  using Listener = std::function<void(const Event&)>;

  // The listener is removed with its owner. The handle is only needed to remove it earlier.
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
