#include "server/web.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <stdexcept>

#include "engine/files/compress.h"
#include "engine/network/http.h"

namespace server {
namespace {

constexpr std::string_view lineEnd = "\r\n", headEnd = "\r\n\r\n";
constexpr size_t largestHead = 64 << 10, largestBody = 16 << 20;

std::string lowerCase(std::string_view text) {
  std::string lower(text);
  std::transform(lower.begin(), lower.end(), lower.begin(),
                 [](unsigned char c) { return std::tolower(c); });
  return lower;
}

// Returns what stands before the mark, and moves `text` past it.
std::string_view cut(std::string_view& text, std::string_view mark) {
  size_t end = std::min(text.find(mark), text.size());
  std::string_view before = text.substr(0, end);
  text.remove_prefix(std::min(end + mark.size(), text.size()));
  return before;
}

std::map<std::string, std::string> headersOf(std::string_view lines) {
  std::map<std::string, std::string> headers;
  while (!lines.empty()) {
    std::string_view text = cut(lines, lineEnd);
    std::string name = lowerCase(cut(text, ":"));
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    headers[name] = text;
  }
  return headers;
}

int64_t number(std::string_view text, int64_t otherwise) {
  int64_t value = otherwise;
  std::from_chars(text.data(), text.data() + text.size(), value);
  return value;
}

std::map<std::string, std::string> partsOf(std::string_view body, const std::string& boundary) {
  std::map<std::string, std::string> fields;
  const std::string mark = "\r\n--" + boundary;
  cut(body, "--" + boundary);
  while (body.starts_with(lineEnd)) {
    body.remove_prefix(lineEnd.size());
    std::string_view part = cut(body, mark);
    std::string about = headersOf(cut(part, headEnd))["content-disposition"];
    std::string_view name = about;
    cut(name, "; name=\"");
    fields[std::string(cut(name, "\""))] = part;
  }
  return fields;
}

const char* meaningOf(int status) {
  switch (status) {
    case 200:
      return "OK";
    case 206:
      return "Partial Content";
    case 404:
      return "Not Found";
    case 416:
      return "Range Not Satisfiable";
    default:
      return "Bad Request";
  }
}

}  // namespace

std::string Request::header(const std::string& name) const {
  auto place = headers.find(name);
  return place == headers.end() ? "" : place->second;
}

std::map<std::string, std::string> Request::fields() const {
  std::string type = header("content-type");
  constexpr std::string_view mark = "boundary=";
  if (size_t place = type.find(mark); place != type.npos)
    return partsOf(body, type.substr(place + mark.size()));

  std::map<std::string, std::string> fields;
  std::string_view rest = body;
  while (!rest.empty()) {
    std::string name(cut(rest, "="));
    // The update check sends its JSON as it is, where a "&" or "%" means nothing.
    if (rest.starts_with("{")) {
      fields[name] = rest;
      break;
    }
    fields[name] = engine::urlDecode(cut(rest, "&"));
  }
  return fields;
}

std::optional<Request> takeRequest(std::string& bytes) {
  size_t end = bytes.find(headEnd);
  if (std::min(end, bytes.size()) > largestHead) throw std::runtime_error("the head is too long");
  if (end == bytes.npos) return std::nullopt;
  std::string_view head(bytes.data(), end);
  std::string_view line = cut(head, lineEnd);
  Request request;
  request.method = cut(line, " ");
  std::string_view address = cut(line, " ");
  request.path = engine::urlDecode(cut(address, "?"));
  if (!line.starts_with("HTTP/1.")) throw std::runtime_error("the request isn't HTTP/1.1");
  request.headers = headersOf(head);
  if (request.headers.contains("transfer-encoding"))
    throw std::runtime_error("the body has no Content-Length");

  size_t length =
      static_cast<size_t>(std::max<int64_t>(0, number(request.header("content-length"), 0)));
  if (length > largestBody) throw std::runtime_error("the body is too long");
  size_t start = end + headEnd.size();
  if (bytes.size() - start < length) return std::nullopt;
  request.body = bytes.substr(start, length);
  bytes.erase(0, start + length);
  return request;
}

Response pieceFor(const Request& request, Response whole) {
  std::string wanted = request.header("range");
  constexpr std::string_view unit = "bytes=";
  if (whole.status != 200 || !wanted.starts_with(unit)) return whole;
  std::string_view range = std::string_view(wanted).substr(unit.size());
  const auto size = static_cast<int64_t>(whole.body.size());
  int64_t first = number(cut(range, "-"), 0);
  int64_t last = std::min(number(range, size - 1), size - 1);
  std::string total = "/" + std::to_string(size);
  if (first < 0 || first > last) return {416, "", whole.type, "bytes *" + total};
  whole.status = 206;
  whole.range = "bytes " + std::to_string(first) + "-" + std::to_string(last) + total;
  whole.body = whole.body.substr(static_cast<size_t>(first), static_cast<size_t>(last - first + 1));
  return whole;
}

std::string bytesOf(const Request& request, Response response) {
  bool zips =
      response.status == 200 && request.header("accept-encoding").find("gzip") != std::string::npos;
  if (zips) response.body = engine::gzipped(response.body);
  std::string bytes =
      "HTTP/1.1 " + std::to_string(response.status) + " " + meaningOf(response.status);
  bytes += "\r\nContent-Type: " + response.type;
  bytes += "\r\nContent-Length: " + std::to_string(response.body.size());
  if (zips) bytes += "\r\nContent-Encoding: gzip";
  if (!response.range.empty()) bytes += "\r\nContent-Range: " + response.range;
  return bytes.append(headEnd) + response.body;
}

}  // namespace server
