#include "engine/files/files.h"

#include <fcntl.h>
#include <openssl/evp.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

#include "engine/core/singleton.h"
#include "engine/files/file_index.h"
#include "engine/files/growing_file.h"

namespace engine {
namespace fs = std::filesystem;

Files& files() { return singleton<Files>(); }

std::optional<std::string> Files::find(std::string_view path) const {
  std::error_code error;
  if (path.empty()) return std::nullopt;
  if (path.front() == '/') {
    if (fs::is_regular_file(path, error)) return std::string(path);
    return std::nullopt;
  }
  if (auto known = fileIndex().entry(path)) {
    return known->file.empty() ? std::nullopt : std::optional(known->file);
  }
  for (const std::string& folder : folders_) {
    std::string full = folder + std::string(path);
    if (fs::is_regular_file(full, error)) return full;
  }
  return std::nullopt;
}

std::optional<std::string> Files::read(std::string_view path) const {
  std::optional<std::string> full = find(path);
  if (!full) return std::nullopt;
  const int file = ::open(full->c_str(), O_RDONLY);
  if (file < 0) return std::nullopt;
  const off_t size = ::lseek(file, 0, SEEK_END);
  std::string bytes(static_cast<size_t>(std::max<off_t>(size, 0)), '\0');
  const bool whole = ::pread(file, bytes.data(), bytes.size(), 0) == size;
  ::close(file);
  return whole ? std::optional(std::move(bytes)) : std::nullopt;
}

std::vector<std::string> Files::list(std::string_view folder, std::string_view ending) const {
  std::set<std::string> paths;
  std::error_code error;
  for (const std::string& root : folders_) {
    for (const fs::directory_entry& entry :
         fs::recursive_directory_iterator(root + std::string(folder), error)) {
      const std::string& path = entry.path().native();
      if (path.ends_with(ending) && entry.is_regular_file(error)) {
        paths.insert(path.substr(root.size()));
      }
    }
  }
  return {paths.begin(), paths.end()};
}

bool makeFolder(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return fs::is_directory(path, error);
}

bool removeFile(const std::string& path) {
  std::error_code error;
  return fs::remove(path, error);
}

std::vector<std::string> listFiles(const std::string& folder) {
  std::vector<std::string> paths;
  std::error_code error;
  for (const auto& entry : fs::directory_iterator(folder, error)) {
    if (entry.is_regular_file(error)) paths.push_back(entry.path());
  }
  std::ranges::sort(paths);
  return paths;
}

bool writeFile(const std::string& path, std::string_view bytes) {
  fs::path folder = fs::path(path).parent_path();
  if (!folder.empty() && !makeFolder(folder)) return false;
  std::string fresh = path + ".new";
  GrowingFile file;
  const bool whole = file.open(fresh) && file.truncate(0) && file.write(bytes) && file.finish();
  std::error_code error;
  if (whole) fs::rename(fresh, path, error);
  if (whole && !error) return true;
  fs::remove(fresh, error);
  return false;
}

namespace {

class Digest {
 public:
  Digest() { EVP_DigestInit_ex(context_.get(), EVP_md5(), nullptr); }
  void add(std::string_view bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }
  std::string hex() {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(context_.get(), digest, &size);
    std::string text;
    for (unsigned i = 0; i < size; ++i) {
      text += "0123456789abcdef"[digest[i] >> 4];
      text += "0123456789abcdef"[digest[i] & 15];
    }
    return text;
  }

 private:
  std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_{EVP_MD_CTX_new(),
                                                                   EVP_MD_CTX_free};
};

}  // namespace

std::string md5(std::string_view bytes) {
  Digest digest;
  digest.add(bytes);
  return digest.hex();
}

std::optional<std::string> md5OfFile(const std::string& path) {
  std::ifstream stream(path, std::ios::binary);
  if (!stream) return std::nullopt;
  Digest digest;
  std::string piece(1 << 16, '\0');
  while (stream) {
    stream.read(piece.data(), static_cast<std::streamsize>(piece.size()));
    digest.add({piece.data(), static_cast<size_t>(stream.gcount())});
  }
  return stream.bad() ? std::nullopt : std::optional(digest.hex());
}

bool staysInside(std::string_view path) {
  if (path.empty() || path.front() == '/' ||
      path.find_first_of(std::string_view("\\:\0", 3)) != path.npos) {
    return false;
  }
  for (size_t start = 0; start <= path.size();) {
    size_t end = std::min(path.find('/', start), path.size());
    if (path.substr(start, end - start) == "..") return false;
    start = end + 1;
  }
  return true;
}

}  // namespace engine
