#include "server/save_file.h"

#include <cstdio>
#include <filesystem>

#include "engine/files/files.h"
#include "engine/files/growing_file.h"
#include "server/changes.h"

namespace server {
namespace {

// Begins each line of changes. No other line can begin so, even if somebody formats the file.
constexpr std::string_view andThen = "\n+";

std::optional<engine::Value> recordIn(const std::string& path) {
  const std::string text = engine::files().read(path).value_or("");
  size_t end = text.find(andThen);
  std::optional<engine::Value> state = engine::parseJson(text.substr(0, end));
  while (state && end != text.npos) {
    const size_t begin = end + andThen.size();
    end = text.find(andThen, begin);
    const auto changes = engine::parseJson(text.substr(begin, end - begin));
    // The last line was cut off by a kill, before its changes were sent to anybody.
    if (!changes && end == text.npos) break;
    state = changes ? std::optional(withChanges(*state, *changes)) : std::nullopt;
  }
  return state && state->isRecord() ? state : std::nullopt;
}

// Returns the new name; what was moved aside earlier stays.
std::string moveAside(const std::string& path) {
  std::string aside = path + ".damaged";
  for (int number = 2; std::filesystem::exists(aside); ++number) {
    aside = path + ".damaged" + std::to_string(number);
  }
  std::filesystem::rename(path, aside);
  return aside;
}

}  // namespace

SaveFile::~SaveFile() {
  if (length_ > lengthOfWhole_) writeWhole(saved_);
}

engine::Value SaveFile::load() {
  if (path_.empty()) return engine::Value::record();
  std::error_code ignored;
  const bool isThere = std::filesystem::exists(path_, ignored);
  if (!isThere && !std::filesystem::exists(spare(), ignored)) return engine::Value::record();
  if (std::optional<engine::Value> saved = recordIn(path_)) return *saved;

  // A kill or a full disk may have taken it between the two steps below.
  const std::string fate =
      isThere ? "is damaged and was moved to " + moveAside(path_) : "is missing";
  const std::optional<engine::Value> copy = recordIn(spare());
  std::fprintf(stderr, "server: %s %s; %s\n", path_.c_str(), fate.c_str(),
               copy ? "restoring it from the backup copy" : "the player starts over");
  if (!copy) return engine::Value::record();
  if (!save(*copy)) throw engine::Error(path_ + " can't be restored from " + spare());
  return *copy;
}

bool SaveFile::save(const engine::Value& state) {
  if (path_.empty()) return true;
  if (!addChanges(state) && !writeWhole(state)) return false;
  saved_ = state;
  return true;
}

// False until this run has written the whole, and when the changes have grown so long that it is
// time to write it again.
bool SaveFile::addChanges(const engine::Value& state) {
  constexpr int64_t max = 4'000'000;  // bytes, which are read within a moment
  if (saved_.isNothing() || length_ - lengthOfWhole_ > max) return false;
  const std::string line = std::string(andThen) + engine::toJson(changesBetween(saved_, state));
  if (!addLine(path_, line)) return false;
  // A copy that has missed a line is written again from the start.
  if (!addLine(spare(), line)) {
    if (const auto all = engine::files().read(path_)) engine::writeFile(spare(), *all);
  }
  length_ += std::ssize(line);
  return true;
}

// Appends only to a file that is as this run has left it, and leaves it so when the whole line
// can't be written.
bool SaveFile::addLine(const std::string& path, const std::string& line) const {
  engine::GrowingFile file;
  if (!file.open(path) || file.size() != length_) return false;
  // Only the copy needn't be on the disk at once.
  if (file.truncate(length_) && file.write(line) && (path != path_ || file.finish())) return true;
  file.truncate(length_);
  return false;
}

bool SaveFile::writeWhole(const engine::Value& state) {
  const std::string text = engine::toJson(state);
  if (!engine::writeFile(path_, text)) return false;
  engine::writeFile(spare(), text);
  length_ = lengthOfWhole_ = std::ssize(text);
  return true;
}

}  // namespace server
