#include "engine/http.h"

#include <cstdio>
#include <cstdlib>

#include "engine/one.h"

namespace engine {
namespace {

struct Slot {
  std::unique_ptr<Http> http;
};

bool isPlain(char letter) {
  return (letter >= 'a' && letter <= 'z') || (letter >= 'A' && letter <= 'Z') ||
         (letter >= '0' && letter <= '9') ||
         std::string_view("-_.~").find(letter) != std::string_view::npos;
}

}  // namespace

Http& http() {
  if (!theOne<Slot>().http) throw Error("there is no network");
  return *theOne<Slot>().http;
}

void setHttp(std::unique_ptr<Http> http) { theOne<Slot>().http = std::move(http); }

std::string urlEncode(std::string_view text) {
  std::string encoded;
  for (char letter : text) {
    if (isPlain(letter)) {
      encoded += letter;
    } else {
      char escape[4];
      std::snprintf(escape, sizeof escape, "%%%02X", static_cast<unsigned char>(letter));
      encoded += escape;
    }
  }
  return encoded;
}

std::string urlDecode(std::string_view text) {
  std::string decoded;
  for (size_t at = 0; at < text.size(); ++at) {
    if (text[at] == '%' && at + 2 < text.size()) {
      decoded +=
          static_cast<char>(std::strtol(std::string(text.substr(at + 1, 2)).c_str(), nullptr, 16));
      at += 2;
    } else {
      decoded += text[at];
    }
  }
  return decoded;
}

}  // namespace engine
