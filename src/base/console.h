#pragma once

#include <string>
#include <string_view>

namespace vyn {

// A line for developers, shown in debug builds. Session and login tokens in it are blanked.
void console(std::string_view line);

// The text with the value of each "token" and "..._token" field of JSON replaced by "***".
std::string withoutTokens(std::string_view text);

}  // namespace vyn
