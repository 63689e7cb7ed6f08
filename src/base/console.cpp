#include "base/console.h"

#include <cstdio>

#include "base/text/text.h"
#include "engine/device/host.h"

namespace vyn {
namespace {

size_t skipBlanks(std::string_view text, size_t at) {
  return std::min(text.find_first_not_of(" \t\r\n", at), text.size());
}

// The end of the JSON value that begins at `at`. A text that was cut off ends with the line.
size_t endOfValue(std::string_view text, size_t at) {
  if (at == text.size() || text[at] != '"')
    return std::min(text.find_first_of(",}]", at), text.size());
  for (++at; at < text.size() && text[at] != '"'; ++at) {
    if (text[at] == '\\') ++at;
  }
  return std::min(at + 1, text.size());
}

std::vector<std::string>& shownNames() {
  static std::vector<std::string> names;
  return names;
}

// The path below src, such as "/base/requests/backend.cpp".
std::string_view withinSources(std::string_view file) {
  const size_t sources = file.rfind("src/");
  return sources == file.npos ? file : file.substr(sources + 3);
}

}  // namespace

std::string redactTokens(std::string_view text) {
  constexpr std::string_view name = "token\"";
  std::string safe;
  size_t copied = 0;
  for (size_t found = text.find(name); found != text.npos; found = text.find(name, copied)) {
    size_t colon = skipBlanks(text, found + name.size());
    safe.append(text, copied, colon - copied);
    copied = colon;
    if (colon == text.size() || text[colon] != ':') continue;
    safe += ":\"***\"";
    copied = endOfValue(text, skipBlanks(text, colon + 1));
  }
  return safe.append(text, copied);
}

void console(std::string_view line, std::string_view file) {
  if (!engine::host().isDebug()) return;
  const std::string_view place = withinSources(file);
  const auto isFrom = [place](const std::string& name) {
    return place.find("/" + name) != place.npos;
  };
  if (!shownNames().empty() && std::ranges::none_of(shownNames(), isFrom)) return;
  const std::string folder(place.substr(0, place.rfind('/')));
  std::fprintf(stdout, "%s: %s\n", folder.c_str(), redactTokens(line).c_str());
}

void setConsoleFilter(std::string_view names) { shownNames() = split(names, ','); }

}  // namespace vyn
