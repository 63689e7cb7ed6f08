#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

// The little of HTTP/1.1 that the game speaks.
namespace server {

struct Request {
  std::string method;
  std::string path;                            // decoded, without what follows a "?"
  std::map<std::string, std::string> headers;  // names in lower case
  std::string body;

  std::string header(const std::string& name) const;
  // What a form holds, whichever way it was sent; a file counts with its content.
  std::map<std::string, std::string> fields() const;
};

struct Response {
  int status = 200;
  std::string body = {};
  std::string type = "application/json";
  std::string range = {};  // "bytes 100-199/200" for a piece of a file
};

// Takes the first whole request out of what has arrived; nothing while a part is missing. Throws an
// error for bytes that aren't a request, or one that is too long.
std::optional<Request> takeRequest(std::string& bytes);

// The piece of the body that the request asks for, if it asks for one.
Response pieceFor(const Request& request, Response whole);

// Ready to be sent, compressed if the client accepts that.
std::string bytesOf(const Request& request, Response response);

}  // namespace server
