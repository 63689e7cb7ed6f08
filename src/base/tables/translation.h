#pragma once

#include <functional>

#include "base/data/config_table.h"
#include "base/text/format.h"

namespace vyn {

// Every text that the game shows, by its key. The rows stand in translation.tsv, one
// for each feature. In a text "|" is a line break.
struct TranslationTable : ConfigTable {
  Column<std::string> translation{this, "translation", lines};
  TranslationTable() {
    parseNamed("translation", "name");
    refuseRepeats("Duplicate translation for key: %s");
  }
};

// What the servers' numbers mean: results of requests and notices. Empty for one without a row.
struct MessageTable : ConfigTable {
  Column<std::string> getContent{this, "content"};
  MessageTable() { parse("message"); }
};

TABLE(TranslationTable, translation)
TABLE(MessageTable, message)

// Is called with each key that should be shown but has no row.
struct MissingTextListener {
  std::function<void(std::string_view key)> hear;
};
const std::string& textOfKey(std::string_view key);

// The text of a key with the values filled in: tr("RENAME_COST", 100). Without values the text
// comes as it stands; a key without a text gives an empty one.
template <class... Values>
std::string tr(std::string_view key, const Values&... values) {
  const std::string& text = textOfKey(key);
  if constexpr (sizeof...(values) == 0) return text;
  return format(text, values...);
}

}  // namespace vyn
