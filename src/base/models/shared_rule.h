#pragma once

namespace vyn {

// While the server applies a rule of the client, no model can be asked: the rule would judge by
// what the client believes, and no test would notice where both share a program.
class SharedRule {
 public:
  SharedRule();
  ~SharedRule();
  SharedRule(const SharedRule&) = delete;
};

}  // namespace vyn
