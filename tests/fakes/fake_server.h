#pragma once

#include <functional>
#include <map>
#include <vector>

#include "base/program.h"
#include "base/vyn.h"
#include "engine/files/compress.h"
#include "names/mid.h"
#include "tests/fakes/fake_network.h"
#include "walks/web_requests.h"

namespace vyn {

// A game server of a few fixed answers:
//
//   server.on(mid::ARENA_BUY_TICKET, {{"left_time", 5}});
//   model<Arena>().buyTicket();
//   server.answer();
//
// A request without a set answer gets an empty record, or what `otherwise` returns.
class FakeServer {
 public:
  FakeServer() {
    program().serverUrl = "http://server";
    auto network = std::make_unique<FakeHttp>([this](const HttpRequest& request) {
      auto answer = answers_.find(midOf(request));
      return answer == answers_.end() ? otherwise(request) : answer->second(paramsOf(request));
    });
    network_ = network.get();
    setHttp(std::move(network));
  }

  std::function<HttpReply(const HttpRequest&)> otherwise = [](const HttpRequest&) {
    return HttpReply{200, "{}"};
  };
  // The reply, or a function that gets the params and returns one.
  void on(int mid, Value reply) {
    answers_[mid] = [reply](const Value& params) {
      return HttpReply{200, toJson(reply.isFunction() ? reply(params) : reply)};
    };
  }
  // Any status and body; {} is no answer at all.
  void on(int mid, HttpReply reply) {
    answers_[mid] = [reply](const Value&) { return reply; };
  }
  // Lets the replies to what was sent so far arrive.
  void answer() { scheduler().advance(0); }

  // What was sent, oldest first.
  std::vector<int> mids() const {
    std::vector<int> mids;
    for (const HttpRequest& request : network_->sent) mids.push_back(midOf(request));
    return mids;
  }
  const HttpRequest& last() const { return network_->sent.back(); }
  Value lastParams() const { return paramsOf(last()); }  // with what every request contains
  // The same of the last request with this number.
  Value lastParams(int mid) const {
    for (auto sent = network_->sent.rbegin(); sent != network_->sent.rend(); ++sent) {
      if (midOf(*sent) == mid) return paramsOf(*sent);
    }
    return {};
  }
  void forgetSent() { network_->sent.clear(); }

 private:
  static int midOf(const HttpRequest& request) { return paramsOf(request)["mid"].toInt(); }

  FakeHttp* network_;
  std::map<int, std::function<HttpReply(const Value& params)>> answers_;
};

}  // namespace vyn
