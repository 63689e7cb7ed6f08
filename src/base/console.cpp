#include "base/console.h"

#include <cstdio>

#include "engine/device/host.h"

namespace vyn {
namespace {

size_t skipBlanks(std::string_view text, size_t at) {
  return std::min(text.find_first_not_of(" \t\r\n", at), text.size());
}

// Behind the JSON value that begins here. A text that was cut off ends with the line.
size_t endOfValue(std::string_view text, size_t at) {
  if (at == text.size() || text[at] != '"')
    return std::min(text.find_first_of(",}]", at), text.size());
  for (++at; at < text.size() && text[at] != '"'; ++at) {
    if (text[at] == '\\') ++at;
  }
  return std::min(at + 1, text.size());
}

}  // namespace

std::string withoutTokens(std::string_view text) {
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

void console(std::string_view line) {
  if (!engine::host().isDebug()) return;
  std::string safe = withoutTokens(line);
  std::fprintf(stdout, "%s\n", safe.c_str());
}

}  // namespace vyn
