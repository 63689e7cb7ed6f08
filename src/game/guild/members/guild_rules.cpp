#include "game/guild/members/guild_rules.h"

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/social/chat/writing/filter_word_manager.h"

namespace vyn {

bool isValidGuildText(const std::string& text, int min, int max) {
  const int letters = utf8len(text);
  return letters >= min && letters <= max && text == trimString(text) &&
         std::ranges::none_of(text, [](unsigned char byte) { return byte < ' '; }) &&
         !FilterWordManager().warningStrGsub(text).replaced;
}

bool isValidGuildName(const std::string& name) {
  return isValidGuildText(name, tables::misc->guildNameMinCharNum,
                          tables::misc->guildNameMaxCharNum);
}

}  // namespace vyn
