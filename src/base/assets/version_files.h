#pragma once

#include <functional>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/vyn.h"

// Which of the game's files belong to its version, and which of them are still on the server.
// Version lists ("version.json") name them all; the index of lazy files
// (engine/device/lazy_files.h) has those that must be fetched before they are used.
namespace vyn {

// Where updates are unpacked and fetched files are kept; ends with "/".
std::string versionUpdatePath();

// Deletes all that updates and downloads have brought: the next start is like the app's first.
void dropUpdates();

struct VersionEntry {
  std::string path;  // "res/web/images/a.png"
  std::string version, md5;
  int64_t size = 0;
  bool isLazy = true;  // not shipped and in no pack, so fetched when it is needed
};

// Nothing when there is no such list. A damaged one is reported, and deleted where we may. Entries
// that would leave the update folder are reported and left out.
std::optional<std::vector<VersionEntry>> readVersionList(const std::string& path);

// The full path of the installed version's list; empty when there is none.
std::string installedVersionList();
// Goes through the files that a list names. It may be a list or a record.
void eachVersionEntry(const Value& list, const std::function<void(const Value& entry)>& take);

// A file's key in the index.
std::string lazyFileKey(std::string_view path);

// Keeps the index in step with the version that is installed.
class VersionFiles : public Object {
 public:
  VersionFiles();
  // A newer app has come with files of its own, which replace what older updates brought.
  void pkgVersionCheck();
  // Finds the list of the installed version, and fills the index unless that was done before on
  // this device. `done` gets false when that couldn't be saved.
  void seed(std::function<void(bool saved)> done);
  // An update was unpacked: its new and changed files are still on the server. Returns false when
  // that couldn't be saved.
  bool takeOverUpdate();
  // Whether seed() still has work to do, for which the start of the game must wait.
  static bool needsSeed();

 private:
  std::set<std::string> known_;  // path and MD5 of all files of the installed version
};

}  // namespace vyn
