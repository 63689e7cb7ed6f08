#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/vyn.h"

namespace vyn {

// One file that is fetched from a server while the game runs.
struct FileJob {
  std::string url;
  std::string target;  // a full path; missing folders are made
  std::string md5;
};

using BytesReceived = std::function<void(int64_t bytes)>;
// NotThere: the server answered, but doesn't have this file.
enum class Fetched { Whole, NotNow, NotThere };
using FetchEnd = std::function<void(Fetched)>;

// Makes one attempt. The file stands in its place only once it is whole and has its MD5. Whoever
// asks for a file that is already on its way shares that download.
void fetchFile(const FileJob& job, Object& owner, BytesReceived progress, FetchEnd done);

}  // namespace vyn
