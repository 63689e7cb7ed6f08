#pragma once

#include "base/data/config_table.h"

namespace vyn {

// Inscriptions that are worth more together.
struct InscriptionSuitTable : ConfigTable {
  Column<std::string> name{this, "name"}, nameShow{this, "name_show"};
  Column<std::string> type{this, "type"};
  Column<std::vector<int>> itemID{this, "item_id"};  // the whole suit
  Column<std::vector<int>> attr{this, "attr"};
  Column<std::vector<double>> attr_num{this, "attr_num"};  // one for each attribute
  Column<double> fightingCapacity{this, "fighting_capacity"};
  Column<std::vector<int>> recommend{this, "recommend"};
  InscriptionSuitTable() { parse("inscription_suit"); }

  const std::vector<int>& getSuitIdsByType(const std::string& type) const { return ofType_(type); }

 private:
  Index<std::string> ofType_{&type};
};
TABLE(InscriptionSuitTable, inscriptionSuit)

}  // namespace vyn
