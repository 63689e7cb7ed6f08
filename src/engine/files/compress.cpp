#include "engine/files/compress.h"

#include <zlib.h>

#include "engine/core/object.h"

namespace engine {
namespace {

constexpr int largestWindow = 15, asGzip = 16, eitherKind = 32;

z_stream reading(std::string_view bytes) {
  z_stream stream{};
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
  stream.avail_in = static_cast<uInt>(bytes.size());
  return stream;
}

std::string packed(std::string_view bytes, int window) {
  z_stream stream = reading(bytes);
  constexpr int usualMemory = 8;
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, window, usualMemory,
                   Z_DEFAULT_STRATEGY) != Z_OK) {
    throw Error("no memory is left to compress a text");
  }
  std::string result(deflateBound(&stream, stream.avail_in), '\0');
  stream.next_out = reinterpret_cast<Bytef*>(result.data());
  stream.avail_out = static_cast<uInt>(result.size());
  deflate(&stream, Z_FINISH);
  result.resize(stream.total_out);
  deflateEnd(&stream);
  return result;
}

}  // namespace

std::string deflated(std::string_view bytes) { return packed(bytes, largestWindow); }
std::string gzipped(std::string_view bytes) { return packed(bytes, largestWindow + asGzip); }

std::optional<std::string> inflated(std::string_view bytes, size_t largest) {
  z_stream stream = reading(bytes);
  if (inflateInit2(&stream, largestWindow + eitherKind) != Z_OK) return std::nullopt;
  std::string result;
  int state = Z_OK;
  while (state == Z_OK && result.size() <= largest) {
    char piece[1 << 14];
    stream.next_out = reinterpret_cast<Bytef*>(piece);
    stream.avail_out = sizeof(piece);
    state = inflate(&stream, Z_NO_FLUSH);
    result.append(piece, sizeof(piece) - stream.avail_out);
  }
  inflateEnd(&stream);
  if (state != Z_STREAM_END || result.size() > largest) return std::nullopt;
  return result;
}

}  // namespace engine
