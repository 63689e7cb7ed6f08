#include "walks/wire.h"

#include <ctime>

#include "server/belongings.h"
#include "server/chat_session.h"
#include "walks/web_requests.h"

namespace vyn {

static const HttpReply noReply{0, "", "timed out"};

double cpuSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + 1e-9 * static_cast<double>(time.tv_nsec);
}

class Wire::Web : public Http {
 public:
  explicit Web(Wire& wire) : wire_(wire) {}

  void send(HttpRequest request, Object& owner, Done done) override {
    wire_.later([this, request = std::move(request), tie = Tie(owner), done = std::move(done)] {
      const double begin = cpuSeconds();
      const HttpReply reply = wire_.answer(request);
      wire_.serverSeconds_ += cpuSeconds() - begin;
      if (const Ref<Object> alive = tie.owner()) done(reply);
    });
  }

 private:
  Wire& wire_;
};

class Wire::Socket : public TCPSocket {
 public:
  explicit Socket(Wire& wire) : wire_(wire) {}
  int room() const { return session_.room(); }
  bool receivesNotices() const { return !isClosed() && session_.receivesNotices(wire_.world_); }

  void connect() override {
    whileOpen([this] { connected(); });
  }
  void sendMessage(int id, const Value& message) override {
    whileOpen([this, id, message = asSent(message)] {
      const auto reply = [this](int id, const Value& reply) { push(id, reply); };
      if (!session_.hear(wire_.world_, id, message, reply)) close();
    });
  }
  void push(int id, const Value& message) {
    whileOpen([this, id, message = asSent(message)] { received(id, message); });
  }

 private:
  static Value asSent(const Value& message) { return parseJson(toJson(message)).value_or(Value()); }
  void disconnect() override {}
  void whileOpen(std::function<void()> arrive) {
    wire_.later([self = Ref<Socket>(this), arrive = std::move(arrive)] {
      if (!self->isClosed()) arrive();
    });
  }

  Wire& wire_;
  server::ChatSession session_;
};

Wire::Wire(server::World& world) : world_(world) {
  setHttp(std::make_unique<Web>(*this));
  setSocketMaker([this](const std::string&, int) {
    Ref<TCPSocket> socket = make<Socket>(*this);
    sockets_.emplace_back(socket);
    return socket;
  });
  scheduler().eachFrame(*this, [this](double) {
    const bool isHeard = std::ranges::any_of(sockets_, [](const Weak<TCPSocket>& known) {
      const Ref<Socket> socket = known.lock().as<Socket>();
      return socket && socket->receivesNotices();
    });
    const double begin = cpuSeconds();
    if (isHeard) world_.tick();
    serverSeconds_ += cpuSeconds() - begin;
    deliverPushed();
  });
}

void Wire::later(std::function<void()> arrive) {
  ++underWay_;
  scheduler().once(0, *this, [this, arrive = std::move(arrive)] {
    --underWay_;
    arrive();
    deliverPushed();
  });
}

HttpReply Wire::answer(const HttpRequest& request) {
  Value params = paramsOf(request);
  params.remove("unheard");  // it is about earlier requests
  const int mid = static_cast<int>(params["mid"].integer());
  if (mid != 0 && beforeAnswer) beforeAnswer(mid);
  const auto ask = [&] {
    return outage_ == Outage::None ? replyOf(world_, request) : answerInOutage(request);
  };
  const auto interceptor = interceptors_.extract(mid);
  world_.passTime();
  const Value before = world_.player;
  HttpReply reply = interceptor ? interceptor.mapped()(ask) : ask();
  // A reload has no key. What changes with it isn't the player's doing.
  const bool changedPlayer =
      request.headers.contains("Idempotency-Key") && !(before == world_.player);
  if (losesNextChange_ && changedPlayer) {
    losesNextChange_ = false;
    hasLostChange_ = true;
    reply = noReply;
  }
  if (mid != 0) {
    const Value told = parseJson(reply.body).value_or(Value());
    exchanges.push_back({mid, params, told, !interceptor.empty(), changedPlayer});
  }
  return reply;
}

HttpReply Wire::answerInOutage(const HttpRequest& request) {
  if (outage_ == Outage::LosesReplies) replyOf(world_, request);
  if (outage_ == Outage::HoldsRequests) late_.push_back(request);
  return noReply;
}

void Wire::deliverLate() {
  for (const HttpRequest& request : std::exchange(late_, {})) answer(request);
}

void Wire::refuseOnce(int mid) {
  interceptOnce(mid, [](auto&) {
    return HttpReply{200, toJson({{"error_code", server::notPossible}})};
  });
}

void Wire::loseOnce(int mid) {
  interceptOnce(mid, [](auto&) { return noReply; });
}

void Wire::loseReplyOnce(int mid) {
  interceptOnce(mid, [](auto& ask) { return ask(), noReply; });
}

void Wire::disconnect() {
  for (const Weak<TCPSocket>& known : std::exchange(sockets_, {})) {
    if (const Ref<TCPSocket> socket = known.lock()) socket->close();
  }
}

void Wire::deliverPushed() {
  for (const server::World::Push& push : world_.takePushed()) {
    for (const Weak<TCPSocket>& known : sockets_) {
      const Ref<Socket> socket = known.lock().as<Socket>();
      if (socket && socket->room() == push.room) socket->push(push.mid, push.message);
    }
  }
}

}  // namespace vyn
