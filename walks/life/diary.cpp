#include "walks/life/diary.h"

#include <filesystem>

#include "base/names/constants.h"
#include "base/text/format.h"
#include "base/vyn.h"
#include "engine/core/time.h"
#include "walks/picture.h"

namespace vyn {

Diary::Diary(std::string folder, engine::Screen* screen)
    : folder_(std::move(folder)), screen_(screen) {
  if (folder_.empty()) return;
  std::filesystem::create_directories(folder_);
  file_ = std::fopen((folder_ + "/diary.txt").c_str(), "w");
  if (!file_) throw Error(folder_ + "/diary.txt can't be written");
}

Diary::~Diary() {
  if (file_) std::fclose(file_);
}

std::string Diary::now() const {
  const int minute = static_cast<int>(std::fmod(clock().wall(), OneDaySec)) / 60;
  return format("day %d, %02d:%02d", day_, minute / 60, minute % 60);
}

void Diary::write(const std::string& line) {
  constexpr size_t remembered = 8;
  last_.push_back(now() + "  " + line);
  if (last_.size() > remembered) last_.pop_front();
  if (!file_) return;
  std::fprintf(file_, "%s\n", last_.back().c_str());
  std::fflush(file_);  // for those who watch it, or look for the cause of a crash
}

std::string Diary::lately() const {
  std::string lines;
  for (const std::string& line : last_) lines += "    " + line + "\n";
  return lines;
}

void Diary::takePicture(const std::string& name) {
  if (!screen_) return;
  const std::string file = format("%04d_day%03d_%s.png", ++pictures_, day_, name);
  savePicture(*screen_, folder_ + "/" + file);
  write("  " + file);
}

}  // namespace vyn
