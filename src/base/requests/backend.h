#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "base/requests/reply_order.h"
#include "base/requests/unconfirmed_requests.h"
#include "names/error.h"

namespace engine {
struct HttpReply;
struct HttpRequest;
}  // namespace engine

namespace vyn {

// The one client through which the game talks to its servers. It knows no feature: what a reply
// changes besides its own fields goes to the features that registered for it (see ReplyExtra), and
// features send their requests with ask().
class Backend : public Object {
 public:
  Backend();

  // `code` is OK only for a reply that came, could be read and isn't a refusal. A refusal and a
  // reply with a bad status come along with ERROR; without any answer the reply is nothing.
  using Callback = std::function<void(int code, const Value& reply, const Value& userdata)>;

  // The message's number decides which server gets it; only the web API answers. `userdata` comes
  // back with the callback and the event. When requests get no answer, the player is asked once
  // whether to retry them all; with `skipRetryPrompt` this one fails at once.
  void request(int mid, Value params = {}, Callback callback = {}, Value userdata = {},
               bool skipRetryPrompt = false, bool showLoading = true);

  // For requests that nobody waits for, since the clock, a push or the return to the game causes
  // them: all requests that `work` sends show no loading sign and fail silently, and so do those
  // that their replies cause.
  void askQuietly(const std::function<void()>& work);

  // The client may have missed a change of what the player has. As soon as no request is under way,
  // the login is requested again, until it succeeds, and its reply is sent as the event
  // LOGIN_RELOADED. The backend calls this itself when the outcome of a request stays unknown.
  void markOutOfDate();
  // Whether the reply to a newer request arrived before the one that is being handled, which may
  // then contain an older state, or a change that the other one included.
  bool isOvertaken() const { return isOvertaken_; }

  // Uploads the JSON of error-log rows, or a crash file as {"filename", "path"}. `done` gets
  // whether the server accepted it.
  enum LogKind { ErrorRows = 0, CrashFile = 1 };
  void log(LogKind kind, const Value& data, std::function<void(bool accepted)> done);

  // The message with the session's token and region.
  Value withSession(Value message) const;
  const Value& region() const { return region_; }
  // The address for the commands of game masters; empty until a reply has contained it.
  const std::string& GMURL() const { return GMURL_; }

 private:
  struct Request {
    int mid;
    Value params;
    Callback callback = {};
    Value userdata = {};
    bool skipRetryPrompt = false;
    bool showLoading = false;
    std::string key = {};  // the same in each retry, so that the server carries it out only once
    bool isQuiet = false;
    double firstTry = 0;       // when, by the device's clock
    int64_t firstPlace = 0;    // of the first try, among all that were sent
    bool isAskedAnew = false;  // with a new key, since the server refused the first one
  };

  std::string keyFor(int mid, const Value& params);
  std::string newKey();
  void webRequest(Request request);
  void send(Request request);
  HttpRequest webForm(const Request& request) const;
  Value unconfirmedKeys() const;
  void onArrival(const Request& request, int64_t place, const HttpReply& reply);
  void onReply(const Request& request, const HttpReply& reply);
  void applySession(const Value& login);
  void handleExtras(const Value& reply);
  void complete(const Request& request, int code, const Value& reply);
  void onNoReply(const Request& request);
  void askForRetry();
  void giveUp(const Request& request, const Value& reply = {});
  void gameMasterRequest(int mid, Value params);

  // For Resync. After a failure, `login` is nothing.
  friend class Resync;
  bool isIdle() const;
  void askForLogin(std::function<void(const Value& login)> done);
  void applyLogin(const Value& login);

  Value token_, region_;
  std::string logURL_, GMURL_;
  Value login_;                // the params of the login that succeeded
  bool needsRestart_ = false;  // a newer version exists: nothing is answered any more

  std::string run_;  // makes this run's keys differ from those of any other
  int64_t lastNumber_ = 0;
  int underWay_ = 0;
  std::vector<Request> unanswered_;  // until the player says whether to try again
  UnconfirmedRequests unconfirmed_;
  ReplyOrder order_;
  std::map<int, int> lostLoads_;  // by message: lost replies in a row, after a repeated login
  double networkIsBack_ = 0;      // at the latest, after a sleep; by the device's clock

  // State of the reply that is being handled, inherited by the requests of its listeners.
  bool asksQuietly_ = false;
  bool followsReload_ = false;  // it answers a repeated login, or a request that one has caused
  bool isOvertaken_ = false;
};
Backend& backend();

}  // namespace vyn
