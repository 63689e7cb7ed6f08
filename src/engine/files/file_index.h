#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {

// Keeps in memory what lies in the folders of files(), so that finding a file needs no disk access.
// Until it has been filled, and for other folders, it knows nothing. Any thread may ask.
class FileIndex {
 public:
  struct Entry {
    std::string file;           // the full path; empty for one that isn't there
    int width = 0, height = 0;  // of a picture, in pixels, where that is known
  };
  using Entries = std::unordered_map<std::string, Entry>;  // by the path in those folders

  void fill(std::vector<std::string> folders, std::shared_ptr<const Entries> entries);
  std::optional<Entry> entry(std::string_view path) const;
  // To be called after a file in one of the folders was written or deleted.
  void renew(const std::string& path);

 private:
  mutable std::mutex lock_;
  std::vector<std::string> folders_;
  std::shared_ptr<const Entries> entries_;
  std::map<std::string, Entry, std::less<>> renewed_;
};
FileIndex& fileIndex();

}  // namespace engine
