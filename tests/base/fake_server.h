#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/vyn.h"
#include "engine/http.h"
#include "names/mid.h"

namespace vyn {

// The far end of the wire, in memory. It answers by message id, and only when the test says so:
//
//   server.on(mid::ARENA_BUY_TICKET, {{"left_time", 5}});
//   model<Arena>().buyTicket();
//   server.answer();
class FakeServer {
 public:
  struct Sent {
    int mid;
    Value params;         // with the envelope
    HttpRequest request;  // as it went out
  };

  FakeServer();
  // The reply, or a function that gets the params and answers one.
  void on(int mid, Value reply);
  // Any status and body; {} is no answer at all.
  void on(int mid, HttpReply reply);
  // Answers what has been sent so far. A message nobody spoke of gets an empty record.
  void answer();

  std::vector<Sent> sent;
  const Sent& last() const { return sent.back(); }
  std::vector<int> mids() const;

 private:
  struct Waiting {
    int mid;
    Value params;
    Tie owner;
    Http::Done done;
  };
  class Wire;

  std::map<int, std::function<HttpReply(const Value& params)>> answers_;
  std::deque<Waiting> waiting_;
};

}  // namespace vyn
