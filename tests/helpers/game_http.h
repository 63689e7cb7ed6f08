#pragma once

#include "engine/files/files.h"
#include "engine/network/http.h"
#include "server/game.h"

namespace server {

// Asks the game's server without a wire: setHttp(std::make_unique<FakeHttp>(answersOf(game))).
inline std::function<engine::HttpReply(const engine::HttpRequest&)> answersOf(Game& game) {
  return [&game](const engine::HttpRequest& sent) {
    std::string path = sent.url.substr(std::min(sent.url.find('/', 8), sent.url.size()));
    Request request{sent.method, path, {{"content-type", sent.bodyType}}, sent.body};
    if (auto key = sent.headers.find("Idempotency-Key"); key != sent.headers.end()) {
      request.headers["idempotency-key"] = key->second;
    }
    const std::string boundary = "----";
    if (!sent.parts.empty())
      request.headers["content-type"] = "multipart/form-data; boundary=" + boundary;
    for (const auto& part : sent.parts) {
      request.body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + part.name +
                      "\"\r\n\r\n";
      request.body +=
          (part.path.empty() ? part.text : engine::files().read(part.path).value_or("")) + "\r\n";
    }
    if (!sent.parts.empty()) request.body += "--" + boundary + "--";
    Response response = game.answer(request);
    return engine::HttpReply{response.status, response.body, ""};
  };
}

}  // namespace server
