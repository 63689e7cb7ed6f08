#pragma once

#include <string>

#include "engine/core/value.h"

namespace server {

// The file in which the server keeps its state, with a backup copy beside it. It holds the whole
// state once, and then a journal: a line of changes for each action since.
class SaveFile {
 public:
  // Without a path nothing is kept.
  explicit SaveFile(std::string path) : path_(std::move(path)) {}
  // Leaves only the whole, which earlier versions of the game can read, too.
  ~SaveFile();

  // The record that was saved last; an empty one when there is no file. A damaged file is moved
  // aside, and the backup copy takes its place.
  engine::Value load();
  // Returns false when it couldn't be written: the file is then as it was.
  bool save(const engine::Value& state);

 private:
  std::string spare() const { return path_ + ".spare"; }
  bool addChanges(const engine::Value& state);
  bool addLine(const std::string& path, const std::string& line) const;
  bool writeWhole(const engine::Value& state);

  std::string path_;
  // What this run has saved last, and how long that has made the file.
  engine::Value saved_;
  int64_t length_ = 0, lengthOfWhole_ = 0;
};

}  // namespace server
