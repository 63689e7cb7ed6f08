#pragma once

#include "base/data/config_table.h"

// What developers can type into the chat:
//
//   @debug              frame statistics and the memory in use; in every run
//   @mana 100           changes the player on the server; all such stand in the table gm_command
//   @guide              ends the first guide
//   @report             replays res/battle_report/report.txt of the writable folder
//   @get_guild_hp 5 2   writes the HP of the monsters of battles 5 to 7 into guid_hp.txt there
//   !exf  !pexf  !exp   export the power of heroes, of pets, and the models' points
//   !spine_check zh_tw  names the skeletons that are missing
//   !battle test        opens the battle test
namespace vyn {

// By the number of the request.
struct GmCommandTable : ConfigTable {
  Column<std::vector<std::string>> words{this, "words"}, fields{this, "fields"};
  Column<std::string> rule{this, "rule"}, textField{this, "text"};
  GmCommandTable() { parse("gm_command"); }

  int idOf(const std::string& word) const;  // 0 for none
};
TABLE(GmCommandTable, gmCommand)

}  // namespace vyn
