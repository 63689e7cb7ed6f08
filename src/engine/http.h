#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/object.h"

namespace engine {

// One question to a web server. With parts it goes out as multipart form data, else with `body`.
struct HttpRequest {
  struct Part {
    std::string name;
    std::string text;         // any bytes, sent with their length
    std::string path = {};    // instead of a text: the file to send
    std::string type = {};    // content type of the file
  };
  std::string url;
  std::string method = "POST";
  std::string body = {};
  std::string bodyType = "application/x-www-form-urlencoded";
  std::vector<Part> parts = {};
  double timeout = 10;  // seconds
  bool gzip = false;    // ask for a compressed reply; it arrives unpacked
};

struct HttpReply {
  int status = 0;    // 0: no reply came, see `problem`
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

// The network of this run. A test, or the device, says what it is.
Http& http();
void setHttp(std::unique_ptr<Http> http);

// Escapes everything but letters, digits and -_.~
std::string urlEncode(std::string_view text);
std::string urlDecode(std::string_view text);

}  // namespace engine
