#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The lines of the guild's log, by GuildLogType. Each takes a player's name.
struct GuildDataTable : ConfigTable {
  Column<std::optional<std::string>> words{this, "words"};
  GuildDataTable() { parse("guild_data"); }
};
TABLE(GuildDataTable, guildData)

}  // namespace vyn
