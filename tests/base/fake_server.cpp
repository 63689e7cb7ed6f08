#include "tests/base/fake_server.h"

#include <zlib.h>

#include "base/program.h"

namespace vyn {
namespace {

std::string inflated(const std::string& packed) {
  std::string text(1 << 20, '\0');
  uLongf size = text.size();
  uncompress(reinterpret_cast<Bytef*>(text.data()), &size,
             reinterpret_cast<const Bytef*>(packed.data()), packed.size());
  text.resize(size);
  return text;
}

Value paramsOf(const HttpRequest& request) {
  if (request.parts.empty()) {
    return parseJson(urlDecode(request.body.substr(std::string("payload=").size())))
        .value_or(Value());
  }
  if (request.parts.front().name == "payload") {
    return parseJson(inflated(request.parts.front().text)).value_or(Value());
  }
  Value params;
  for (const HttpRequest::Part& part : request.parts) params.set(part.name, part.text);
  return params;
}

}  // namespace

class FakeServer::Wire : public Http {
 public:
  explicit Wire(FakeServer& server) : server_(server) {}
  void send(HttpRequest request, Object& owner, Done done) override {
    Value params = paramsOf(request);
    int mid = static_cast<int>(params["mid"].integer());
    server_.sent.push_back({mid, params, std::move(request)});
    server_.waiting_.push_back({mid, params, Tie(owner), std::move(done)});
  }

 private:
  FakeServer& server_;
};

FakeServer::FakeServer() {
  setHttp(std::make_unique<Wire>(*this));
  program().serverUrl = "http://server";
}

void FakeServer::on(int mid, Value reply) {
  answers_[mid] = [reply](const Value& params) {
    return HttpReply{.status = 200, .body = toJson(reply.isFunction() ? reply(params) : reply)};
  };
}

void FakeServer::on(int mid, HttpReply reply) {
  answers_[mid] = [reply](const Value&) { return reply; };
}

void FakeServer::answer() {
  for (Waiting& one : std::exchange(waiting_, {})) {
    auto found = answers_.find(one.mid);
    HttpReply reply = found == answers_.end() ? HttpReply{.status = 200, .body = "{}"}
                                              : found->second(one.params);
    if (Ref<Object> owner = one.owner.owner()) one.done(reply);
  }
}

std::vector<int> FakeServer::mids() const {
  std::vector<int> mids;
  for (const Sent& one : sent) mids.push_back(one.mid);
  return mids;
}

}  // namespace vyn
