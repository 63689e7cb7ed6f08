#pragma once

#include "base/data/config_table.h"
#include "base/data/lists.h"

namespace vyn {

// The books of the event centre's cabinet, by their items.
struct CabinetBookTable : ConfigTable {
  static constexpr int skillBook = 1, creatureBook = 2;

  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<int> type{this, "type", skillBook};
  Column<int> star{this, "star"};  // the last level of each of its skills
  Column<std::vector<int>> skillId{this, "skill_id"}, relevantHero{this, "relevant_hero"};
  Column<int> author{this, "author"}, skillPage{this, "skillpage"};
  Column<int> piece{this, "piece"};  // the item that it is assembled from
  Column<int> isHide{this, "is_hide"};

  CabinetBookTable() { parse("event_centre_cabinetbook"); }

  const std::vector<int>& getIds() const { return ids(); }
  // All heroes that have a book, without duplicates.
  std::vector<int> getHeros() const {
    std::vector<int> heroes;
    for (int book : ids()) {
      for (int hero : relevantHero(book)) {
        if (!isInTable(heroes, hero)) heroes.push_back(hero);
      }
    }
    return heroes;
  }
  std::vector<int> getHeroBook(int hero) const {
    std::vector<int> books = ids();
    std::erase_if(books, [&](int book) { return !isInTable(relevantHero(book), hero); });
    return books;
  }
};

TABLE(CabinetBookTable, cabinetBookTable)

}  // namespace vyn
