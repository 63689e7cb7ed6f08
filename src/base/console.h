#pragma once

#include <string>
#include <string_view>

namespace vyn {

// Writes a line to the developers' log in debug builds, after the folder that it comes from.
// Session and login tokens in it are blanked.
void console(std::string_view line, std::string_view file = __builtin_FILE());

// From here on only lines of these folders or files are shown, such as "requests,shops". An empty
// text shows all.
void setConsoleFilter(std::string_view names);

// The text with the value of each "token" and "..._token" field of JSON replaced by "***".
std::string redactTokens(std::string_view text);

}  // namespace vyn
