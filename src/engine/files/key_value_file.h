#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Texts by key, kept in one file. A change is a line added at its end, so saving costs little
// however much the file holds, and a kill at any moment leaves every line that was saved.
class KeyValueFile {
 public:
  // Reads what is there. A file that is missing or damaged gives what can be read of it.
  explicit KeyValueFile(std::string path);

  // Empty for a missing key.
  std::string_view text(std::string_view key) const;
  bool has(std::string_view key) const;
  bool isEmpty() const { return texts_.empty(); }
  // The keys with this prefix, in order.
  std::vector<std::string> keys(std::string_view beginning) const;
  // In memory, until the next save.
  void set(std::string_view key, std::string_view text);
  void remove(std::string_view key);

  // Adds the changes to the file. They survive a crash, but perhaps not a loss of power.
  bool save();
  // Writes the whole file again, and returns when it is on the disk.
  bool rewrite();

  // The file wasn't there, or parts of it are damaged: more may have been saved than is known now.
  // It stays so until rewrite().
  bool isLost() const { return lost_; }

 private:
  void load();
  bool take(std::string_view line);

  std::string path_;
  std::map<std::string, std::string, std::less<>> texts_;
  std::string unsaved_;  // lines to add
  bool lost_ = false;
};

}  // namespace engine
