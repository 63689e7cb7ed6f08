#include "walks/web_requests.h"

#include "engine/files/compress.h"
#include "engine/files/files.h"
#include "server/world.h"

namespace vyn {

Value paramsOf(const HttpRequest& request) {
  if (request.parts.empty()) {
    return parseJson(urlDecode(request.body.substr(request.body.find('=') + 1))).value_or(Value());
  }
  if (request.parts.front().name == "payload") {
    return parseJson(inflated(request.parts.front().text).value_or("")).value_or(Value());
  }
  Value params;
  for (const HttpRequest::Part& part : request.parts) params.set(part.name, part.text);
  return params;
}

HttpReply replyOf(server::World& world, const HttpRequest& sent) {
  const std::string path = sent.url.substr(std::min(sent.url.find('/', 8), sent.url.size()));
  server::Request request{sent.method, path, {{"content-type", sent.bodyType}}, sent.body};
  if (auto key = sent.headers.find("Idempotency-Key"); key != sent.headers.end()) {
    request.headers["idempotency-key"] = key->second;
  }
  const std::string boundary = "----";
  for (const auto& part : sent.parts) {
    request.body +=
        "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + part.name + "\"\r\n\r\n";
    request.body += (part.path.empty() ? part.text : files().read(part.path).value_or("")) + "\r\n";
  }
  if (!sent.parts.empty()) {
    request.headers["content-type"] = "multipart/form-data; boundary=" + boundary;
    request.body += "--" + boundary + "--";
  }
  const server::Response response = world.answer(request);
  return {response.status, response.body, ""};
}

}  // namespace vyn
