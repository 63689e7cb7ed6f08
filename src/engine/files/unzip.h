#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/core/object.h"

namespace engine {

// Unpacks archives without holding up a frame. An archive with a member that would leave the
// folder, or with a link, is refused before anything is written.
class UnzipUtils {
 public:
  // RESULT_NO_MEMORY also means a full disk.
  enum Result { RESULT_SUCCESS = 0, RESULT_FAILED = 1, RESULT_NO_MEMORY = 2 };

  // Bytes of the archive worked through since the last call; over the whole archive they add up to
  // its size.
  using Progress = std::function<void(int64_t bytes)>;
  // `detail` is the system's error number, or 0.
  using Done = std::function<void(int code, int detail)>;

  // Replaces files that exist. Both callbacks run on the game's thread, and neither once the owner
  // is gone.
  static void unzipFile(const std::string& zip, const std::string& folder, Object& owner,
                        Progress onProgress, Done onDone);
};

}  // namespace engine
