#pragma once

namespace vyn {

// While the server goes by a rule of the client, no model can be asked: it would judge by what the
// client believes, which no test notices where both share a program.
class SharedRule {
 public:
  SharedRule();
  ~SharedRule();
  SharedRule(const SharedRule&) = delete;
};

}  // namespace vyn
