#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Finds the game's files. A path such as "images/logo.png" is looked for in several folders, so
// that files from an update replace those that the game shipped with.
class Files {
 public:
  // Searched in this order; each ends with "/".
  void setSearchFolders(std::vector<std::string> folders) { folders_ = std::move(folders); }
  const std::vector<std::string>& searchFolders() const { return folders_; }

  // The full path, or nothing when no folder has it. A full path is returned as it is.
  std::optional<std::string> find(std::string_view path) const;
  bool exists(std::string_view path) const { return find(path).has_value(); }
  std::optional<std::string> read(std::string_view path) const;
  // The paths of all files in or below a folder with this ending, each once, in alphabetical order.
  std::vector<std::string> list(std::string_view folder, std::string_view ending) const;

 private:
  std::vector<std::string> folders_;
};
Files& files();

// For full paths. Writing makes missing folders, and replaces the old file only once the new one is
// whole on the disk: a kill at any moment leaves one of the two.
bool writeFile(const std::string& path, std::string_view bytes);
bool makeFolder(const std::string& path);
bool removeFile(const std::string& path);
// Full paths of the files in a folder, by name; none for a folder that isn't there.
std::vector<std::string> listFiles(const std::string& folder);
// In lower-case hexadecimal; nothing for a file that can't be read.
std::optional<std::string> md5OfFile(const std::string& path);
std::string md5(std::string_view bytes);

// Whether a path that came from outside stays inside the folder that it is joined to: it is
// relative, and has no "..", backslash or drive.
bool staysInside(std::string_view path);

}  // namespace engine
