#pragma once

namespace vyn {

// While the server applies a rule of the client, no model can be asked: the rule would judge by
// what the client believes, and no test would notice where both share a program.
class NoModelAccess {
 public:
  NoModelAccess();
  ~NoModelAccess();
  NoModelAccess(const NoModelAccess&) = delete;
};

}  // namespace vyn
