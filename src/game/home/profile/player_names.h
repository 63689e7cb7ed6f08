#pragma once

#include <deque>

#include "base/data/config_table.h"
#include "base/models/model.h"
#include "base/registered.h"

// What a player may be called.
namespace vyn {

// Words for names, by their type: 1 comes first, 2 last.
struct RandomNameTable : ConfigTable {
  Column<int> nameType{this, "name_type"};
  Column<std::string> nameTxt{this, "text"};
  RandomNameTable() { parse("random_name"); }

  std::vector<std::string> nameClassified(int type) const;
};
TABLE(RandomNameTable, randomName)

// Registered by the feature that has the list of banned words.
struct BadWords {
  bool (*occurIn)(const std::string& text);
};

// Both return why a name is refused, and nothing for a good one. The first name of the picture book
// has only letters and digits, of which those beyond ASCII count twice. Any later one has any
// characters, and each counts once.
std::string checkName(const std::string& name);
std::string checkNewName(const std::string& name);

// Renames the player, and keeps the names that the server has proposed.
class EditPlayerName : public BaseModel {
 public:
  void editPlayerName(const Value& params, Done done);
  void getGenerateName(Done done);

  std::deque<std::string> nameList;  // those that haven't been shown yet
};

}  // namespace vyn
