#pragma once

#include <zip.h>

#include <filesystem>
#include <string>

#include "engine/files/files.h"

namespace engine {

// The bytes of an archive that holds one file, which isn't packed any smaller.
inline std::string archiveWith(const std::string& path, const std::string& text) {
  const std::string file =
      std::filesystem::temp_directory_path() / ("archive" + std::to_string(getpid()) + ".zip");
  zip_t* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
  const zip_int64_t place =
      zip_file_add(archive, path.c_str(), zip_source_buffer(archive, text.data(), text.size(), 0),
                   ZIP_FL_ENC_UTF_8);
  zip_set_file_compression(archive, static_cast<zip_uint64_t>(place), ZIP_CM_STORE, 0);
  zip_close(archive);
  std::string bytes = files().read(file).value();
  removeFile(file);
  return bytes;
}

}  // namespace engine
