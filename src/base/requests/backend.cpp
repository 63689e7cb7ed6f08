#include "base/requests/backend.h"

#include <cstdio>
#include <zlib.h>

#include "base/console.h"
#include "base/events.h"
#include "base/requests/loading.h"
#include "base/requests/messages.h"
#include "base/requests/prompts.h"
#include "base/requests/reply_extras.h"
#include "engine/fence.h"
#include "engine/files.h"
#include "engine/one.h"

namespace vyn {
namespace {

constexpr double longTimeout = 30;

bool isUpload(int mid) { return mid == mid::UPLOAD_SPACE_AVATAR; }

// These are long and go out compressed.
bool isDeflated(int mid) {
  switch (mid) {
    case mid::ARENA_FIGHT_RESULT:
    case mid::PEAK_START_FIGHT:
    case mid::TREASURE_SAVE_BATTLE_RESULT:
    case mid::REARENA_END_FIGHT:
    case mid::REGION_FIGHT_RESULT:
    case mid::CONQUER_SCHOOL_FIGHT_RESULT:
    case mid::SAVE_FURNITURES:
      return true;
    default:
      return false;
  }
}

std::string deflated(std::string_view text) {
  uLongf size = compressBound(text.size());
  std::string packed(size, '\0');
  compress(reinterpret_cast<Bytef*>(packed.data()), &size,
           reinterpret_cast<const Bytef*>(text.data()), text.size());
  packed.resize(size);
  return packed;
}

std::string messageNumber(int mid) {
  char text[16];
  std::snprintf(text, sizeof text, "0x%04x", mid);
  return text;
}

// A reply is a refusal when it carries an error code; servers also send 0 for "none".
bool isRefusal(const Value& reply) {
  const Value& code = reply["error_code"];
  return !code.isNothing() && code.maybeNumber() != 0;
}

}  // namespace

Backend& backend() { return theOne<Backend>(); }

void Backend::request(int mid, Value params, Callback callback, Value userdata,
                      bool skipRetryPrompt, bool showLoading) {
  if (isGMOperation(mid)) return gameMasterRequest(mid, std::move(params));
  webRequest({mid, std::move(params), std::move(callback), std::move(userdata), skipRetryPrompt,
              showLoading});
}

void Backend::webRequest(Request request) {
  if (isUpload(request.mid)) {
    const Value& path = request.params["file_path"];
    if (!request.params.has("form_name") || !request.params.has("file_name") || path.isNothing()) {
      return;
    }
    if (!files().exists(path.view())) {
      return console("File path is not exists. filePath = " + path.text());
    }
  }
  if (request.showLoading) loading().add(1.5);
  HttpRequest post = webForm(request);
  http().send(std::move(post), *this, [this, request = std::move(request)](const HttpReply& reply) {
    if (needsRestart_) return stopWaiting(request);
    if (reply.arrived()) {
      onReply(request, reply);
    } else {
      onSilence(request);
    }
  });
}

HttpRequest Backend::webForm(const Request& request) const {
  Value params = request.params;
  params.set("mid", request.mid);
  params.set("token", token_);
  if (!params.has("region")) params.set("region", region_);
  params.set("v_", program_.version);
  params.set("app_v", program_.appVersion);
  params.set("platform", program_.platform);
  const std::string json = toJson(params);

  HttpRequest form{.url = program_.webAPIURL, .gzip = true};
  size_t length = 0;
  if (isUpload(request.mid)) {
    form.timeout = longTimeout;
    form.parts.push_back(
        {.name = params["form_name"].text(), .text = {}, .path = params["file_path"].text()});
    for (const auto& [name, value] : params.fields()) {
      form.parts.push_back({.name = name, .text = value.text()});
    }
  } else if (isDeflated(request.mid)) {
    form.timeout = longTimeout;
    form.parts.push_back({.name = "payload", .text = deflated(json)});
    length = form.parts.front().text.size();
  } else {
    const std::string payload = urlEncode(json);
    length = payload.size();
    form.body = "payload=" + payload;
  }
  console("Sent to web " + messageNumber(request.mid) +
          " (payload length: " + std::to_string(length) + ") -- " + json.substr(0, 8192));
  return form;
}

void Backend::onReply(const Request& request, const HttpReply& reply) {
  console("Received from web code(" + std::to_string(reply.status) + ") -- " +
          reply.body.substr(0, 3000));
  std::optional<Value> answer = parseJson(reply.body);
  if (reply.status != 200 || !answer)
    return complete(request, error::ERROR, answer.value_or(Value()));

  // What a reply carries besides its own fields counts for a refusal too.
  const bool refused = isRefusal(*answer);
  if (request.mid == mid::RETRIEVE_TOKEN && !refused) {
    token_ = (*answer)["token"];
    region_ = (*answer)["region"];
    logURL_ = (*answer)["log_url"].text();
  }
  takeExtras(*answer);
  if (needsRestart_) return stopWaiting(request);
  std::optional<int> event = eventOf(request.mid);
  if (event && !refused) {
    dispatchEvent(*event, {{"params", *answer}, {"userdata", request.userdata}});
  }
  complete(request, refused ? error::ERROR : error::OK, *answer);
}

void Backend::complete(const Request& request, int code, const Value& reply) {
  if (request.showLoading) loading().remove();
  if (!request.callback) return;
  fenced("a request's callback", [&] { request.callback(code, reply, request.userdata); });
  if (isRefusal(reply)) showRefusal(reply);
}

void Backend::onSilence(const Request& request) {
  console("Web request failed, mid = " + std::to_string(request.mid) +
          ", params = " + toJson(request.params));
  // Chat rooms try again by themselves.
  if (request.skipRetryPrompt || request.mid == mid::LOAD_CHAT_ROOM_INFO) {
    return complete(request, error::ERROR, {});
  }
  if (request.showLoading) loading().remove();
  unanswered_.push_back(request);
  if (unanswered_.size() == 1) askForRetry();
}

void Backend::askForRetry() {
  Prompt prompt{.text = "RETRY_PROMPT_ON_REQUEST_FAILURE"};
  prompt.right = "RETRY_PROMPT";
  prompt.onRight = [this] {
    for (Request& request : std::exchange(unanswered_, {})) webRequest(std::move(request));
  };
  prompt.left = "CANCEL";
  prompt.onLeft = [this] {
    for (Request& request : std::exchange(unanswered_, {})) {
      request.showLoading = false;  // its sign went when the question came
      complete(request, error::ERROR, {});
    }
  };
  prompts().show(std::move(prompt));
}

void Backend::gameMasterRequest(int mid, Value params) {
  if (GMURL_.empty()) return;
  params.set("mid", mid);
  const std::string json = toJson(params);
  console("Sent to web " + messageNumber(mid) + " -- " + json);
  HttpRequest form{.url = GMURL_, .body = "payload=" + urlEncode(json)};
  http().send(std::move(form), *this, [this, mid, json](const HttpReply& reply) {
    if (!reply.arrived()) {
      return console("Web request failed, mid = " + std::to_string(mid) + ", params = " + json);
    }
    console("Received from web code(" + std::to_string(reply.status) + ") -- " + reply.body);
    std::optional<Value> answer = parseJson(reply.body);
    if (reply.status == 200 && answer) takeExtras(*answer);
  });
}

void Backend::takeExtras(const Value& reply) {
  if (reply.has("v_")) needsRestart_ = true;
  if (reply.has("gm_url")) GMURL_ = reply["gm_url"].text();
  applyExtras(reply);
}

void Backend::showRefusal(const Value& reply) {
  std::string text = reply["error_msg"].text();
  if (!text.empty()) prompts().show({.text = text});
}

void Backend::stopWaiting(const Request& request) {
  if (request.showLoading) loading().reset();
}

}  // namespace vyn
