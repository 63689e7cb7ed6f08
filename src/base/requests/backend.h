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
// changes besides its own fields goes to whoever registered for it (see ReplyExtra), and features
// send their requests with ask().
class Backend : public Object {
 public:
  Backend();

  // `code` is OK only for a reply that came, could be read and isn't a refusal. A refusal and a
  // reply with a bad status come along with ERROR; without any answer the reply is nothing.
  using Callback = std::function<void(int code, const Value& reply, const Value& userdata)>;

  // The message's number decides which server hears it; only the web API answers. `userdata` comes
  // back with the callback and the event. A request that gets no answer waits behind one question
  // to the player, whether to try again; with `skipRetryPrompt` it fails at once.
  void request(int mid, Value params = {}, Callback callback = {}, Value userdata = {},
               bool skipRetryPrompt = false, bool showLoading = true);

  // For requests that nobody waits for, since the clock, a push or the return to the game causes
  // them: all that `work` sends shows no loading sign, and fails without a word. So do the requests
  // that the replies cause.
  void askQuietly(const std::function<void()>& work);

  // The client may have missed a change of what the player has. As soon as no request is under way,
  // the login is asked for once more, until it comes, and its reply is told as the event
  // LOGIN_RELOADED. The backend says this by itself of a request whose outcome stays unknown.
  void markOutOfDate();
  // Whether the reply that is being handled answers an older request than one that came before it.
  // It may tell of an older state, or of a change that the other reply included.
  bool isOvertaken() const { return isOvertaken_; }

  // Uploads the JSON of error-log rows, or a crash file as {"filename", "path"}. `done` hears
  // whether the server took it.
  enum LogKind { ErrorRows = 0, CrashFile = 1 };
  void log(LogKind kind, const Value& data, std::function<void(bool accepted)> done);

  // The message with the session's token and region.
  Value withSession(Value message) const;
  const Value& region() const { return region_; }
  // The address for the commands of game masters; empty until a reply told it.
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
    bool isAskedAnew = false;  // since the server had never done it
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

  // For Resync. A login that has failed is nothing.
  friend class Resync;
  bool isIdle() const;
  void askForLogin(std::function<void(const Value& login)> done);
  void applyLogin(const Value& login);

  Value token_, region_;
  std::string logURL_, GMURL_;
  Value login_;                // the params of the login that succeeded
  bool needsRestart_ = false;  // a newer version exists: nothing is answered any more

  std::string run_;  // tells this run's keys from those of any other
  int64_t lastNumber_ = 0;
  int underWay_ = 0;
  std::vector<Request> unanswered_;  // until the player says whether to try again
  UnconfirmedRequests unconfirmed_;
  ReplyOrder order_;
  std::map<int, int> lostLoads_;  // by message, how often in a row none came after a new login
  double networkIsBack_ = 0;      // at the latest, after a sleep; by the device's clock

  // State of the reply that is being handled, inherited by the requests of its listeners.
  bool asksQuietly_ = false;
  bool followsReload_ = false;  // it is a login that was asked for anew, or has come of one
  bool isOvertaken_ = false;
};
Backend& backend();

}  // namespace vyn
