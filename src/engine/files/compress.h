#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace engine {

// A zlib stream (RFC 1950), as servers take it.
std::string deflated(std::string_view bytes);
// The same as a gzip file.
std::string gzipped(std::string_view bytes);
// Unpacks either. Returns nothing for any other bytes, for an incomplete stream, and for one that
// would give more than `largest` bytes.
std::optional<std::string> inflated(std::string_view bytes, size_t largest = 32 << 20);

}  // namespace engine
