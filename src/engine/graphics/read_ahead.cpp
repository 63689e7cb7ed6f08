#include "engine/graphics/read_ahead.h"

#include <filesystem>
#include <fstream>

#include "engine/core/background.h"
#include "engine/files/file_index.h"
#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"

namespace engine {
namespace {

FileIndex::Entry learn(const std::filesystem::path& file) {
  const std::string ending = file.extension();
  if (ending == ".png" || ending == ".jpg") {
    const Pixels size = readPictureSize(file);
    return {file, size.width, size.height};
  }
  constexpr std::string_view texts[] = {".tsv", ".layout", ".json", ".atlas", ".fnt", ".plist"};
  constexpr size_t longest = 1 << 24;
  if (std::ranges::count(texts, ending)) std::ifstream(file, std::ios::binary).ignore(longest);
  return {file};
}

}  // namespace

std::shared_ptr<const FileIndex::Entries> learnFiles(const std::vector<std::string>& folders,
                                                     const Stop& stop) {
  auto entries = std::make_shared<FileIndex::Entries>();
  std::error_code error;
  for (const std::string& folder : folders) {
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
      if (stop) return entries;
      if (!entry.is_regular_file(error)) continue;
      const auto [known, isNew] = entries->try_emplace(entry.path().native().substr(folder.size()));
      if (isNew) known->second = learn(entry.path());
    }
  }
  return entries;
}

void readAhead(Object& owner) {
  preparePictures();
  auto entries = std::make_shared<std::shared_ptr<const FileIndex::Entries>>();
  const std::vector<std::string> folders = files().searchFolders();
  inBackground(
      owner,
      [entries, folders](const Stop& stop) {
        *entries = learnFiles(folders, stop);
        leavePictures();
      },
      [entries, folders] { fileIndex().fill(folders, *entries); });
}

}  // namespace engine
