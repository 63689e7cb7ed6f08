#include "server/save_file.h"

#include <cstdio>
#include <filesystem>

#include "engine/files/files.h"

namespace server {
namespace {

std::optional<engine::Value> recordIn(const std::string& path) {
  std::optional<engine::Value> saved = engine::parseJson(engine::files().read(path).value_or(""));
  return saved && saved->isRecord() ? saved : std::nullopt;
}

// Answers the new name; what was moved aside earlier stays.
std::string moveAside(const std::string& path) {
  std::string aside = path + ".damaged";
  for (int number = 2; std::filesystem::exists(aside); ++number) {
    aside = path + ".damaged" + std::to_string(number);
  }
  std::filesystem::rename(path, aside);
  return aside;
}

}  // namespace

engine::Value SaveFile::load() const {
  if (path_.empty()) return engine::Value::record();
  std::error_code ignored;
  const bool isThere = std::filesystem::exists(path_, ignored);
  if (!isThere && !std::filesystem::exists(spare(), ignored)) return engine::Value::record();
  if (std::optional<engine::Value> saved = recordIn(path_)) return *saved;

  // A kill or a full disk may have taken it between the two steps below.
  const std::string fate = isThere ? "is damaged and was moved to " + moveAside(path_) : "is gone";
  const std::optional<engine::Value> copy = recordIn(spare());
  std::fprintf(stderr, "server: %s %s; %s\n", path_.c_str(), fate.c_str(),
               copy ? "going on from the spare copy" : "the player begins anew");
  if (!copy) return engine::Value::record();
  if (!save(*copy)) throw engine::Error(path_ + " can't be restored from " + spare());
  return *copy;
}

bool SaveFile::save(const engine::Value& state) const {
  if (path_.empty()) return true;
  const std::string text = engine::toJson(state);
  if (!engine::writeFile(path_, text)) return false;
  engine::writeFile(spare(), text);
  return true;
}

}  // namespace server
