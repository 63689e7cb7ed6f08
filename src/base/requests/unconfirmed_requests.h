#pragma once

#include <string>
#include <vector>

#include "base/vyn.h"

namespace vyn {

// Requests that were given up while nobody knew whether the server had done them, since the request
// or its reply was lost. The screen still offers the action, and a player who repeats it means the
// same one: it goes out with its first idempotency key, so the server does it only once.
//
// The next login settles it, since it shows what was done. What the server hasn't done by then it
// never does, should it still arrive: phones go on sending for a while what the game has given up.
class UnconfirmedRequests {
 public:
  // With this code the server refuses such a latecomer. Whoever still wants it asks with a new key.
  static constexpr int neverDone = 3;

  void add(int mid, const Value& params, const std::string& key);
  // The first key of a request that is made again, which then no longer counts as given up. Empty
  // for a new request.
  std::string takeKey(int mid, const Value& params);
  Value keys() const;
  void clear() { requests_.clear(); }

 private:
  struct Request {
    int mid;
    Value params;
    std::string key;
  };
  std::vector<Request> requests_;  // oldest first: the same may have been meant twice
};

}  // namespace vyn
