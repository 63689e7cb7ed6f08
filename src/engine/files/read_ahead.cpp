#include "engine/files/read_ahead.h"

#include <filesystem>
#include <fstream>

#include "engine/core/background.h"
#include "engine/files/files.h"

namespace engine {
namespace {

void touch(const std::filesystem::path& file) {
  constexpr std::string_view texts[] = {".tsv", ".layout", ".json", ".atlas", ".fnt", ".plist"};
  constexpr size_t beginning = 4096, whole = 1 << 24;
  const bool isText = std::ranges::find(texts, file.extension().string()) != std::end(texts);
  std::ifstream stream(file, std::ios::binary);
  stream.ignore(isText ? whole : beginning);
}

}  // namespace

void readAhead(Object& owner) {
  inBackground(
      owner,
      [folders = files().searchFolders()](const Stop& stop) {
        std::error_code error;
        for (const std::string& folder : folders) {
          for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
            if (stop) return;
            if (entry.is_regular_file(error)) touch(entry.path());
          }
        }
      },
      [] {});
}

}  // namespace engine
