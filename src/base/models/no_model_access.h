#pragma once

namespace vyn {

// While the server applies a rule that it shares with the client, using a model throws. In tests
// both run in one process, and a rule that reads the client's state would go unnoticed.
class NoModelAccess {
 public:
  NoModelAccess();
  ~NoModelAccess();
  NoModelAccess(const NoModelAccess&) = delete;
};

}  // namespace vyn
