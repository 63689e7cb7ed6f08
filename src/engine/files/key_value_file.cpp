#include "engine/files/key_value_file.h"

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/fence.h"
#include "engine/core/value.h"
#include "engine/files/files.h"
#include "engine/files/growing_file.h"

// The first line says how many texts follow that were written together: "=key", a tab, the text.
// Later changes stand below: "+key", a tab, the text, or "-key" for one that was removed. Tabs,
// line ends, zeros and backslashes inside a text are escaped with a backslash.
namespace engine {
namespace {

void appendEscaped(std::string& lines, std::string_view text) {
  for (char letter : text) {
    switch (letter) {
      case '\t':
        lines += "\\t";
        break;
      case '\n':
        lines += "\\n";
        break;
      case '\0':
        lines += "\\0";
        break;
      case '\\':
        lines += "\\\\";
        break;
      default:
        lines += letter;
    }
  }
}

void appendLine(std::string& lines, char kind, std::string_view key, std::string_view text) {
  lines += kind;
  appendEscaped(lines, key);
  lines += '\t';
  appendEscaped(lines, text);
  lines += '\n';
}

std::string unescaped(std::string_view text) {
  std::string plain;
  plain.reserve(text.size());
  for (size_t i = 0; i < text.size(); ++i) {
    if (text[i] != '\\' || i + 1 == text.size()) {
      plain += text[i];
      continue;
    }
    char letter = text[++i];
    plain += letter == 't' ? '\t' : letter == 'n' ? '\n' : letter == '0' ? '\0' : letter;
  }
  return plain;
}

}  // namespace

KeyValueFile::KeyValueFile(std::string path) : path_(std::move(path)) { load(); }

void KeyValueFile::load() {
  std::string bytes;
  {
    std::ifstream stream(path_, std::ios::binary);
    lost_ = !stream;
    if (lost_) return;
    std::ostringstream all;
    all << stream.rdbuf();
    bytes = std::move(all).str();
  }
  size_t together = 0, lines = 0, badLine = 0;
  size_t start = 0;
  for (size_t end; (end = bytes.find('\n', start)) != bytes.npos; start = end + 1) {
    std::string_view line(bytes.data() + start, end - start);
    ++lines;
    if (lines == 1 && line.starts_with("texts ")) {
      together = static_cast<size_t>(std::max(0, Value(line.substr(6)).toInt())) + 1;
    } else if (!take(line) && badLine == 0) {
      badLine = lines;
    } else if (line.starts_with('=')) {
      --together;
    }
  }
  // The last line was cut off while it was written: later lines mustn't be appended to its rest.
  if (start < bytes.size()) std::filesystem::resize_file(path_, start);
  lost_ = badLine > 0 || together != 1;
  if (lost_) {
    reportError(path_ + ":" + std::to_string(badLine > 0 ? badLine : lines) +
                ": the file is damaged");
  } else if (lines > 2 * texts_.size() + 100) {
    rewrite();
  }
}

bool KeyValueFile::take(std::string_view line) {
  size_t tab = line.find('\t');
  bool removes = !line.empty() && line.front() == '-';
  if (line.size() < 2 || line.find('\0') != line.npos || removes != (tab == line.npos))
    return false;
  std::string key = unescaped(line.substr(1, tab - 1));
  if (removes) {
    texts_.erase(key);
  } else {
    texts_[std::move(key)] = unescaped(line.substr(tab + 1));
  }
  return true;
}

std::string_view KeyValueFile::text(std::string_view key) const {
  auto place = texts_.find(key);
  return place == texts_.end() ? std::string_view() : place->second;
}

bool KeyValueFile::has(std::string_view key) const { return texts_.contains(key); }

std::vector<std::string> KeyValueFile::keys(std::string_view beginning) const {
  std::vector<std::string> keys;
  for (auto place = texts_.lower_bound(beginning);
       place != texts_.end() && place->first.starts_with(beginning); ++place) {
    keys.push_back(place->first);
  }
  return keys;
}

void KeyValueFile::set(std::string_view key, std::string_view text) {
  texts_.insert_or_assign(std::string(key), std::string(text));
  appendLine(unsaved_, '+', key, text);
}

void KeyValueFile::remove(std::string_view key) {
  auto place = texts_.find(key);
  if (place == texts_.end()) return;
  texts_.erase(place);
  unsaved_ += '-';
  appendEscaped(unsaved_, key);
  unsaved_ += '\n';
}

bool KeyValueFile::save() {
  if (unsaved_.empty()) return true;
  GrowingFile file;
  if (!file.open(path_)) return false;
  int64_t size = file.size();
  if (!file.truncate(size) || !file.write(unsaved_)) {
    file.truncate(size);
    return false;
  }
  unsaved_.clear();
  return true;
}

bool KeyValueFile::rewrite() {
  std::string lines = "texts " + std::to_string(texts_.size()) + "\n";
  for (const auto& [key, text] : texts_) appendLine(lines, '=', key, text);
  if (!writeFile(path_, lines)) return false;
  unsaved_.clear();
  lost_ = false;
  return true;
}

}  // namespace engine
