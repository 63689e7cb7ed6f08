#pragma once

#include <cstdio>
#include <deque>
#include <string>

#include "engine/graphics/screen.h"

namespace vyn {

// What happens in a life, a line each, and pictures of it where there is a screen.
class Diary {
 public:
  // Writes "diary.txt" and the pictures into this folder, or nothing at all without one.
  explicit Diary(std::string folder = {}, engine::Screen* screen = nullptr);
  Diary(const Diary&) = delete;
  ~Diary();

  void beginDay(int day) { day_ = day; }
  void write(const std::string& line);
  void takePicture(const std::string& name);

  const std::string& folder() const { return folder_; }
  std::string now() const;     // "day 3, 19:34"
  std::string lately() const;  // the last lines

 private:
  std::string folder_;
  engine::Screen* screen_ = nullptr;
  std::FILE* file_ = nullptr;
  std::deque<std::string> last_;
  int day_ = 1, pictures_ = 0;
};

}  // namespace vyn
