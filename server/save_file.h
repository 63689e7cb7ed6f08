#pragma once

#include <string>

#include "engine/core/value.h"

namespace server {

// The file in which the server keeps its state, with a spare copy beside it.
class SaveFile {
 public:
  // Without a path nothing is kept.
  explicit SaveFile(std::string path) : path_(std::move(path)) {}

  // The record that was saved last; an empty one when there is no file. A damaged file is moved
  // aside, and the spare copy takes its place.
  engine::Value load() const;
  // False when the disk didn't take it: the file is then as it was.
  bool save(const engine::Value& state) const;

 private:
  std::string spare() const { return path_ + ".spare"; }

  std::string path_;
};

}  // namespace server
