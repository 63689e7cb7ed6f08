#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// One request to a web server. With parts it is sent as multipart form data, otherwise with `body`.
struct HttpRequest {
  struct Part {
    std::string name;
    std::string text;       // any bytes, sent with their length
    std::string path = {};  // instead of a text: the file to send
    std::string type = {};  // content type of the file
  };
  std::string url = {};
  std::string method = "POST";  // or "GET"
  std::string body = {};
  std::string bodyType = "application/x-www-form-urlencoded";
  std::vector<Part> parts = {};
  std::map<std::string, std::string> headers = {};
  size_t largestReply = 32 << 20;  // bytes, unpacked; a longer one counts as none
  double timeout = 10;             // seconds
  bool gzip = false;               // ask for a compressed reply; it arrives unpacked
  // Gets how much of the reply has arrived; `total` is 0 while it isn't known.
  using Progress = std::function<void(int64_t done, int64_t total)>;
  Progress onProgress = {};
};

struct HttpReply {
  int status = 0;  // 0: no reply came, see `problem`
  std::string body = {};
  std::string problem = {};
  bool arrived() const { return status != 0; }
};

// Talks to web servers. Replies come on the game's thread, never inside send().
class Http {
 public:
  using Done = std::function<void(const HttpReply& reply)>;
  virtual ~Http() = default;
  // The reply is dropped when the owner is gone by then.
  virtual void send(HttpRequest request, Object& owner, Done done) = 0;
};

// The network of this run; a test puts its own in its place.
Http& http();
void setHttp(std::unique_ptr<Http> http);

// Escapes everything but letters, digits and -_.~ and back. A plus sign is itself, not a blank.
std::string urlEncode(std::string_view text);
std::string urlDecode(std::string_view text);

}  // namespace engine
