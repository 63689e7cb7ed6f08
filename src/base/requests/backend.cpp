#include "base/requests/backend.h"

#include <fstream>

#include "base/console.h"
#include "base/data/lists.h"
#include "base/models/events.h"
#include "base/program.h"
#include "base/requests/chat_room.h"
#include "base/requests/loading.h"
#include "base/requests/messages.h"
#include "base/requests/prompts.h"
#include "base/requests/reply_extras.h"
#include "base/requests/resync.h"
#include "base/tables/media.h"
#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/files/compress.h"
#include "engine/network/http.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

constexpr double longTimeout = 30;
constexpr double patience = 15;  // with a network that has just come back

// Whether the params hold all that an upload needs, and the file is there.
bool canUpload(const Value& params) {
  for (const char* field : {"form_name", "file_path", "file_name"}) {
    if (!params.has(field)) return false;
  }
  std::string path = params["file_path"].text();
  if (std::ifstream(path)) return true;
  console("File path is not exists. filePath = " + path);
  return false;
}

// Servers also send the code 0, for none.
bool isRefusal(const Value& reply) {
  const Value& code = reply["error_code"];
  return !code.isNothing() && code.maybeNumber() != 0;
}

void showRefusal(const Value& reply, bool isTold) {
  playSound("error");
  if (std::string text = reply["error_msg"].text(); !text.empty()) {
    return prompts().show({.text = text, .onRight = [] { host().restartOrExit(); }});
  }
  const std::string& text = tables::message->getContent(reply["error_code"].integer());
  if (!text.empty() && !isTold) prompts().toast(text);
}

void askForNewVersion(bool inStore) {
  Prompt prompt{.text = tr("NEW_VERSION_RESTART_PROMPT")};
  prompt.onRight = [inStore] {
    if (!inStore) return host().restartOrExit();
    host().openURL(program().versionUpdateURL);
    askForNewVersion(inStore);  // a player who returns without it still can't play
  };
  prompts().show(std::move(prompt));
}

void logSent(int mid, const std::string& how, std::string_view json) {
  console(format("Sent to web 0x%04x%s -- %s", mid, how, json));
}

void logReceived(const HttpReply& reply, size_t longest) {
  console(format("Received from web code(%d) -- %s", reply.status, reply.body.substr(0, longest)));
}

void logFailure(int mid, const std::string& json) {
  console(format("Web request failed, mid = %d, params = %s", mid, json));
}

}  // namespace

Backend& backend() { return singleton<Backend>(); }

Backend::Backend() {
  listen(event::APP_ENTER_FOREGROUND_EVENT, *this,
         [this](const Event&) { networkIsBack_ = clock().passed() + patience; });
}

void Backend::askQuietly(const std::function<void()>& work) {
  const bool before = std::exchange(asksQuietly_, true);
  fenced("a quiet request", work);
  asksQuietly_ = before;
}

void Backend::request(int mid, Value params, Callback callback, Value userdata,
                      bool skipRetryPrompt, bool showLoading) {
  if (isGMOperation(mid)) return gameMasterRequest(mid, std::move(params));
  if (isChatRoomMessage(mid)) {
    Ref<ChatRoom> room = roomOfChannel(params["channel"]);
    if (room) room->send(mid, std::move(params));
    return;
  }
  // Requests that a reload causes fail quietly. They have no key, so that a failure starts no
  // further reload, which would ask the same again, for ever. Those that the server answers only
  // once keep their key, or the answer would be lost with its reply.
  const bool isKeyless = followsReload_ && !isToldOnlyOnce(mid);
  std::string key = isKeyless ? "" : keyFor(mid, params);
  webRequest({mid, std::move(params), std::move(callback), std::move(userdata),
              skipRetryPrompt || followsReload_ || asksQuietly_, showLoading && !asksQuietly_,
              std::move(key), asksQuietly_, clock().passed()});
}

std::string Backend::keyFor(int mid, const Value& params) {
  const std::string first = unconfirmed_.takeKey(mid, params);
  if (first.empty()) return newKey();
  resync().markOutOfDate();  // the reply and a login under way may both include its effect
  return first;
}

std::string Backend::newKey() {
  if (run_.empty()) run_ = generateUUID();
  return run_ + "-" + std::to_string(++lastNumber_);
}

Value Backend::withSession(Value message) const {
  message.set("token", token_);
  message.set("region", region_);
  return message;
}

void Backend::webRequest(Request request) {
  if (isUpload(request.mid) && !canUpload(request.params)) return;
  if (request.showLoading) loading().add(1.5);
  resync().sendOrHold(request.showLoading, [this, request] { send(request); });
}

void Backend::send(Request request) {
  HttpRequest form = webForm(request);
  ++underWay_;
  const int64_t place = order_.nextPlace();
  const bool isAnsweredAnew = request.key.empty();
  if (request.firstPlace == 0 || isAnsweredAnew) request.firstPlace = place;
  http().send(std::move(form), *this,
              [this, place, request = std::move(request)](const HttpReply& reply) {
                isOvertaken_ = order_.isOvertaken(request.firstPlace);
                if (reply.arrived()) onArrival(request, place, reply);
                if (!needsRestart_) {
                  followsReload_ = request.key.empty();
                  asksQuietly_ = request.isQuiet;
                  fenced("a reply", [&] {
                    if (reply.arrived()) return onReply(request, reply);
                    onNoReply(request);
                  });
                  followsReload_ = asksQuietly_ = isOvertaken_ = false;
                }
                if (needsRestart_ && request.showLoading) loading().reset();
                --underWay_;
                resync().proceed();
              });
}

HttpRequest Backend::webForm(const Request& request) const {
  Value params = withSession(request.params);
  if (request.params.has("region")) params.set("region", request.params["region"]);
  params.set("mid", request.mid);
  params.set("v_", program().version);
  params.set("app_v", host().getVersionName());
  params.set("platform", host().platform());
  if (const Value keys = unconfirmedKeys(); keys.size() > 0) params.set("unheard", keys);
  const std::string json = toJson(params);

  HttpRequest form;
  form.url = program().serverUrl.empty() ? tables::misc->webAPIURL : program().serverUrl;
  form.gzip = true;
  if (!request.key.empty()) form.headers["Idempotency-Key"] = request.key;
  size_t length = 0;
  if (isUpload(request.mid)) {
    form.timeout = longTimeout;
    form.parts.push_back(
        {.name = params["form_name"].text(), .text = {}, .path = params["file_path"].text()});
    for (const auto& [name, value] : params.fields()) {
      form.parts.push_back({.name = name, .text = value.text()});
    }
    // The server expects these after all others, with the session's own region.
    params.set("region", region_);
    for (const char* name : {"mid", "token", "region", "v_"}) {
      form.parts.push_back({.name = name, .text = params[name].text()});
    }
  } else if (isDeflated(request.mid)) {
    form.timeout = longTimeout;
    form.parts.push_back({.name = "payload", .text = deflated(json)});
    length = form.parts.front().text.size();
  } else {
    const std::string payload = urlEncode(json);
    form.body = "payload=" + payload;
    length = payload.size();
  }
  logSent(request.mid, format(" (payload length: %d)", length), json.substr(0, 8192));
  return form;
}

// The keys of requests whose answers the server has to keep, since they may be sent again.
Value Backend::unconfirmedKeys() const {
  Value keys = unconfirmed_.keys();
  for (const Request& request : unanswered_) keys.add(request.key);
  return keys;
}

void Backend::onArrival(const Request& request, int64_t place, const HttpReply& reply) {
  resync().endOutage();
  lostLoads_.erase(request.mid);
  // The server may answer a retry with what it has kept from the first try, perhaps from yesterday.
  constexpr double recent = 60;
  const bool isOld = clock().passed() > request.firstTry + recent;
  if (order_.noteArrival(place, reply.body) || isOld) resync().markOutOfDate();
}

void Backend::onReply(const Request& request, const HttpReply& reply) {
  logReceived(reply, 3000);
  std::optional<Value> answer = parseJson(reply.body);
  if (reply.status != 200) return giveUp(request, answer.value_or(Value()));
  const bool isPlain =
      answer && (answer->isList() || answer->isText()) && isAnsweredPlainly(request.mid);
  // Some servers write a reply without fields as a list.
  if (answer && answer->isList() && answer->empty() && !isPlain) answer = Value::record();
  if (!answer || !(answer->isRecord() || isPlain)) {
    console(format("The reply to mid %d isn't a record", request.mid));
    return giveUp(request);
  }
  const bool refused = isRefusal(*answer);
  if (request.mid == mid::RETRIEVE_TOKEN && !refused) {
    applySession(*answer);
    login_ = request.params;
  }
  // What a reply carries besides its own fields counts for a refusal too.
  handleExtras(*answer);
  if (needsRestart_) return;
  // Only once: to other servers the code may mean any refusal.
  const bool wasNeverDone = (*answer)["error_code"].toInt() == UnconfirmedRequests::neverDone;
  if (wasNeverDone && !request.key.empty() && !request.isAskedAnew) {
    Request anew = request;
    anew.key = newKey();
    anew.isAskedAnew = true;
    return send(std::move(anew));
  }
  if (refused) return complete(request, error::ERROR, *answer);
  if (std::optional<int> event = eventOf(request.mid)) {
    dispatchEvent(*event, {{"params", *answer}, {"userdata", request.userdata}});
  }
  complete(request, error::OK, *answer);
}

void Backend::applySession(const Value& reply) {
  token_ = reply["token"];
  region_ = reply["region"];
  logURL_ = reply["log_url"].text();
  unconfirmed_.clear();
}

void Backend::handleExtras(const Value& reply) {
  if (reply.has("v_")) {
    needsRestart_ = true;
    askForNewVersion(reply["is_appstore"].maybeNumber() != 0);
  }
  if (reply.has("gm_url")) GMURL_ = reply["gm_url"].text();
  askQuietly([&] { applyExtras(reply); });
}

void Backend::complete(const Request& request, int code, const Value& reply) {
  if (needsRestart_) return;
  if (request.showLoading) loading().remove();
  if (!request.callback) return;
  const std::vector<Ref<Object>> before = prompts().shown();
  fenced("a request's callback", [&] { request.callback(code, reply, request.userdata); });
  if (!isRefusal(reply) || isInBackground(request.mid)) return;
  if (request.isQuiet && reply["error_msg"].text().empty()) return;
  // The caller may have told the player in words of its own.
  const auto isNew = [&](const Ref<Object>& one) { return !isInTable(before, one); };
  showRefusal(reply, std::ranges::any_of(prompts().shown(), isNew));
}

void Backend::onNoReply(const Request& request) {
  logFailure(request.mid, toJson(request.params));
  if (isToldOnlyOnce(request.mid) && !request.showLoading) {
    constexpr double pause = 5;
    scheduler().once(pause, *this, [this, request] { webRequest(request); });
    return;
  }
  if (isInBackground(request.mid)) return giveUp(request);
  const bool followsReload = request.key.empty();
  const double patientUntil = followsReload ? request.firstTry + patience : networkIsBack_;
  const bool hasTime = request.isQuiet || !request.skipRetryPrompt;
  if (hasTime && clock().passed() < patientUntil) {  // phones need a moment for it
    ++underWay_;
    scheduler().once(1, *this, [this, request] {
      --underWay_;
      send(request);
    });
    return;
  }
  // If no later reply has come either, reloads: a window would go on offering what is done already.
  constexpr int maxTries = 5;  // the server may never answer this one
  if (followsReload && !isOvertaken_ && ++lostLoads_[request.mid] <= maxTries) {
    resync().markOutOfDate();
  }
  if (request.skipRetryPrompt) return giveUp(request);
  if (request.showLoading) loading().remove();
  unanswered_.push_back(request);
  if (unanswered_.size() == 1) askForRetry();
}

void Backend::askForRetry() {
  Prompt prompt{.text = tr("RETRY_PROMPT_ON_REQUEST_FAILURE")};
  prompt.right = tr("RETRY_PROMPT");
  prompt.onRight = [this] {
    // Cleared last, since each request also names the keys of those that are still to be sent.
    const std::vector<Request> again = unanswered_;
    for (const Request& request : again) webRequest(request);
    unanswered_.clear();
  };
  prompt.onLeft = [this] {
    for (Request& request : std::exchange(unanswered_, {})) {
      request.showLoading = false;  // its sign was removed when the player was asked
      giveUp(request);
    }
    resync().proceed();
  };
  prompts().show(std::move(prompt));
}

// The server may have carried it out anyway.
void Backend::giveUp(const Request& request, const Value& reply) {
  const bool isUnconfirmed =
      !request.key.empty() && !isInBackground(request.mid) && !isRefusal(reply);
  if (isUnconfirmed) {
    unconfirmed_.add(request.mid, request.params, request.key);
    // Or the player would repeat what the window still offers.
    if (!isToldOnlyOnce(request.mid)) {
      resync().markOutOfDate(request.showLoading || !request.skipRetryPrompt);
    }
  }
  complete(request, error::ERROR, reply);
  if (isUnconfirmed && !request.skipRetryPrompt) dispatchEvent(event::REQUEST_UNCONFIRMED);
}

// Called because of something that the server has sent, so the network is back.
void Backend::markOutOfDate() {
  resync().endOutage();
  resync().markOutOfDate();
  resync().proceed();
}

bool Backend::isIdle() const { return underWay_ == 0 && unanswered_.empty() && !needsRestart_; }

void Backend::askForLogin(std::function<void(const Value& login)> done) {
  http().send(webForm({.mid = mid::RETRIEVE_TOKEN, .params = login_, .key = newKey()}), *this,
              [this, done = std::move(done), old = token_](const HttpReply& reply) {
                logReceived(reply, 3000);
                const Value login = parseJson(reply.body).value_or(Value());
                if (reply.status != 200 || isRefusal(login) || !login.has("token")) return done({});
                // The server may now accept only the new token, even if this login was put off.
                if (token_ == old) token_ = login["token"];
                done(login);
              });
}

// Without any message to the player.
void Backend::applyLogin(const Value& login) {
  applySession(login);
  followsReload_ = true;
  handleExtras(login);
  askQuietly([&] {
    if (needsRestart_) return;
    dispatchEvent(event::LOGIN_RELOADED, {{"params", login}});
    dispatchEvent(event::OUTDATED);
  });
  followsReload_ = false;
}

void Backend::gameMasterRequest(int mid, Value params) {
  if (GMURL_.empty()) return;
  const std::string json = toJson(params.set("mid", mid));
  logSent(mid, "", json);
  HttpRequest form;
  form.url = GMURL_;
  form.body = "payload=" + urlEncode(json);
  http().send(std::move(form), *this, [this, mid, json](const HttpReply& reply) {
    if (!reply.arrived()) return logFailure(mid, json);
    logReceived(reply, std::string::npos);
    std::optional<Value> answer = parseJson(reply.body);
    if (reply.status == 200 && answer) handleExtras(*answer);
  });
}

void Backend::log(LogKind kind, const Value& data, std::function<void(bool)> done) {
  if (data.isNothing() || logURL_.empty()) return done(false);
  HttpRequest form;
  form.url = logURL_;
  form.timeout = longTimeout;
  form.gzip = true;
  if (kind == ErrorRows) {
    form.parts = {{.name = "payload", .text = deflated(data.text())}};
  } else {
    form.parts = {{.name = "app_v", .text = host().getVersionName()},
                  {.name = "v", .text = program().version},
                  {.name = "token", .text = token_.text()},
                  {.name = data["filename"].text(),
                   .text = {},
                   .path = data["path"].text(),
                   .type = "multipart/form-data"}};
  }
  http().send(std::move(form), *this,
              [done = std::move(done)](const HttpReply& reply) { done(reply.status == 200); });
}

}  // namespace vyn
