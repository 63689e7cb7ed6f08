#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/files/key_value_file.h"

namespace engine {

// The index of files that the game may use but that are still on the server. A file with an entry
// has to be downloaded first.
class LazyFileManager {
 public:
  // Reads what earlier runs saved. Before, the index is empty and takes nothing.
  void init();
  // The index was lost or damaged, so a missing entry no longer means that the file is here. It
  // then has to be filled again, and saved by flush().
  bool isLost() const { return file().isLost(); }

  // Empty when there is no entry.
  std::string getStringForKey(std::string_view key) const {
    return file_ ? std::string(file_->text(key)) : "";
  }
  bool isEmpty() const { return !file_ || file_->isEmpty(); }
  // The keys with this prefix that have an entry.
  std::vector<std::string> keys(std::string_view beginning) const {
    return file_ ? file_->keys(beginning) : std::vector<std::string>();
  }
  // Seen at once by later reads, saved by the next flush.
  void setStringForKeyNoFlush(std::string_view key, std::string_view text) {
    file().set(key, text);
  }
  void deleteValueForKeyNoFlush(std::string_view key) { file().remove(key); }

  // Returns when the whole index is on the disk. For many changes at once.
  bool flush() { return file().rewrite(); }
  // Saves what has changed since the last time; costs nothing when nothing has.
  bool tryFlush() { return !file_ || file_->save(); }

 private:
  KeyValueFile& file() const;
  std::unique_ptr<KeyValueFile> file_;
};
LazyFileManager& lazyFileManager();

}  // namespace engine
