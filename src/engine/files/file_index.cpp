#include "engine/files/file_index.h"

#include <filesystem>

#include "engine/core/singleton.h"
#include "engine/files/files.h"

namespace engine {

FileIndex& fileIndex() { return singleton<FileIndex>(); }

void FileIndex::fill(std::vector<std::string> folders, std::shared_ptr<const Entries> entries) {
  std::lock_guard hold(lock_);
  folders_ = std::move(folders);
  entries_ = std::move(entries);
}

std::optional<FileIndex::Entry> FileIndex::entry(std::string_view path) const {
  const bool hasDetours = path.find("//") != path.npos || path.find("./") != path.npos;
  if (path.starts_with('/') || hasDetours) return std::nullopt;
  std::lock_guard hold(lock_);
  if (!entries_ || folders_ != files().searchFolders()) return std::nullopt;
  if (auto renewed = renewed_.find(path); renewed != renewed_.end()) return renewed->second;
  auto known = entries_->find(std::string(path));
  return known == entries_->end() ? Entry() : known->second;
}

void FileIndex::renew(const std::string& path) {
  Entry entry;
  for (const std::string& folder : files().searchFolders()) {
    std::error_code error;
    if (!entry.file.empty() || !std::filesystem::is_regular_file(folder + path, error)) continue;
    entry.file = folder + path;
  }
  std::lock_guard hold(lock_);
  renewed_[path] = std::move(entry);
}

}  // namespace engine
