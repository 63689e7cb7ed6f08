#include "base/assets/version_files.h"

#include <filesystem>

#include "base/version.h"
#include "engine/core/background.h"
#include "engine/core/fence.h"
#include "engine/device/host.h"
#include "engine/device/lazy_files.h"
#include "engine/device/user_defaults.h"
#include "engine/files/files.h"

namespace vyn {
namespace {

constexpr std::string_view listName = "version.json", updatedList = "src_64/version.json";

// What this device remembers of the index.
constexpr std::string_view allSeeded = "__version_json_init__",
                           windowsSeeded = "__version_json_init_web_windows__", yes = "success";

std::string currentList() { return versionUpdatePath() + std::string(listName); }

std::string shippedList() {
  return std::string(host().platform() == Host::Windows ? "source/" : "src_64/") +
         std::string(listName);
}

bool makeCurrent(const std::string& list) {
  return writeFile(currentList(), files().read(list).value_or(""));
}

// Where an update's packs put the file; what is fetched one by one lies at its own path.
std::string localCopy(const VersionEntry& file) {
  std::string path = versionUpdatePath() + file.path;
  for (size_t at; (at = path.find("/web/")) != path.npos;) path.erase(at, 4);
  return path;
}

bool isWindowOrSound(const VersionEntry& file) {
  return file.path.find("/web/windows/") != std::string::npos ||
         file.path.find("/web/sound/") != std::string::npos;
}

void markAsLazy(const VersionEntry& file) {
  lazyFileManager().setStringForKeyNoFlush(lazyFileKey(file.path),
                                           toJson({{"version", file.version},
                                                   {"size", file.size},
                                                   {"md5", file.md5},
                                                   {"path", file.path}}));
}

// A file that now comes with updates may have been fetched by itself before. That copy would hide
// the new one.
void removeOldCopy(const VersionEntry& file) {
  const std::string fetched = versionUpdatePath() + file.path;
  if (md5OfFile(fetched) != file.md5) removeFile(fetched);
}

struct LocalFile {
  std::string path, md5;
};

// For each file whether it is missing here. Copies of another version are deleted.
std::vector<bool> findMissing(const std::vector<LocalFile>& wanted) {
  std::vector<bool> missing;
  for (const auto& [path, md5] : wanted) {
    std::optional<std::string> found = md5OfFile(path);
    missing.push_back(found != md5);
    if (found && missing.back()) removeFile(path);
  }
  return missing;
}

}  // namespace

std::string versionUpdatePath() { return host().supportFolder() + host().getPackageName() + "/"; }

void dropUpdates() {
  // The version goes first, so that a kill in between still leads to the updates.
  for (std::string_view key : {USER_DEFAULTS_VERSION_KEY, allSeeded, windowsSeeded}) {
    userDefaults().remove(key);
  }
  std::error_code ignored;
  std::filesystem::remove_all(versionUpdatePath(), ignored);
}

std::string installedVersionList() {
  return files().find(currentList()).value_or(files().find(shippedList()).value_or(""));
}

void eachVersionEntry(const Value& list, const std::function<void(const Value&)>& take) {
  auto takeFile = [&](const Value& entry) {
    if (entry.has("path")) take(entry);
  };
  for (const Value& entry : list) takeFile(entry);
  for (const auto& [name, entry] : list.fields()) takeFile(entry);
}

std::optional<std::vector<VersionEntry>> readVersionList(const std::string& path) {
  std::optional<std::string> text = files().read(path);
  if (!text) return std::nullopt;
  std::optional<Value> list = parseJson(*text);
  if (!list || !(list->isList() || list->isRecord())) {
    reportError(path + " isn't a version list");
    if (path.starts_with(versionUpdatePath())) removeFile(path);
    return std::nullopt;
  }
  std::vector<VersionEntry> entries;
  eachVersionEntry(*list, [&](const Value& entry) {
    VersionEntry file{entry["path"].text(), entry["version"].text(), entry["md5"].text(),
                      entry["size"].integer(), entry["force"].integer() != 1};
    if (staysInside(file.path)) return entries.push_back(std::move(file));
    reportError(path + " names '" + file.path + "', which lies outside of the game's files");
  });
  return entries;
}

std::string lazyFileKey(std::string_view path) {
  std::string key = "__lazy__";
  for (char letter : path) {
    if (letter == '/') {
      key += "___";
    } else {
      key += letter;
    }
  }
  return key;
}

VersionFiles::VersionFiles() {
  if (!lazyFileManager().isLost()) return;
  userDefaults().remove(allSeeded);
  userDefaults().remove(windowsSeeded);
}

void VersionFiles::pkgVersionCheck() {
  const std::string installed = userDefaults().text(USER_DEFAULTS_VERSION_KEY);
  const std::string app = host().getVersionName();
  if (installed.empty() || Version(app) <= Version(installed) || !readVersionList(shippedList())) {
    return;
  }
  std::error_code ignored;
  for (const char* folder : {"res/windows", "res/sound"}) {
    std::filesystem::remove_all(versionUpdatePath() + folder, ignored);
  }
  if (makeCurrent(shippedList())) userDefaults().setText(USER_DEFAULTS_VERSION_KEY, app);
}

bool VersionFiles::needsSeed() {
  return userDefaults().text(allSeeded).empty() &&
         (files().exists(currentList()) ||
          files().exists(versionUpdatePath() + std::string(updatedList)));
}

void VersionFiles::seed(std::function<void(bool)> done) {
  std::optional<std::vector<VersionEntry>> list;
  for (const std::string& path :
       {currentList(), versionUpdatePath() + std::string(updatedList), shippedList()}) {
    list = readVersionList(path);
    if (!list) continue;
    if (path != currentList() && !makeCurrent(path)) return done(false);
    break;
  }
  if (!list) return done(true);
  for (const VersionEntry& file : *list) known_.insert(file.path + file.md5);

  const bool all = userDefaults().text(allSeeded).empty();
  if (!all && !userDefaults().text(windowsSeeded).empty()) return done(true);
  std::erase_if(*list, [all](const VersionEntry& file) {
    return !file.isLazy || !(all || isWindowOrSound(file));
  });
  std::vector<LocalFile> wanted;
  for (const VersionEntry& file : *list) wanted.push_back({localCopy(file), file.md5});
  inBackground(
      *this, [wanted = std::move(wanted)] { return findMissing(wanted); },
      [done = std::move(done), list = std::move(*list)](const std::vector<bool>& missing) {
        for (size_t i = 0; i < list.size(); ++i) {
          if (missing[i]) markAsLazy(list[i]);
        }
        const bool saved = lazyFileManager().flush();
        if (saved) {
          userDefaults().setText(allSeeded, yes);
          userDefaults().setText(windowsSeeded, yes);
        }
        done(saved);
      });
}

bool VersionFiles::takeOverUpdate() {
  const std::string update = versionUpdatePath() + std::string(updatedList);
  auto list = readVersionList(update);
  if (!list) return true;
  for (const VersionEntry& file : *list) {
    if (known_.contains(file.path + file.md5)) continue;
    if (file.isLazy) {
      markAsLazy(file);
    } else {
      removeOldCopy(file);
    }
  }
  // In this order: once the list is the current one, its files no longer count as new.
  if (!lazyFileManager().flush() || !makeCurrent(update)) return false;
  userDefaults().setText(allSeeded, yes);
  return true;
}

}  // namespace vyn
