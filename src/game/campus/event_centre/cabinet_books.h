#pragma once

#include <map>
#include <vector>

#include "engine/core/value.h"

namespace vyn {

// The cabinet's books, sorted by how far the player is with each. A part of EventCentre.
class CabinetBooks {
 public:
  struct Book {
    int id = 0, star = 0;
    int type = 0;               // of BookType
    std::map<int, int> skills;  // their levels

    bool isFinished() const;
  };

  std::map<int, Book> allBooks;
  // The ids of the books of a BookType, in the order in which they are shown.
  const std::vector<int>& booksOf(int type) const;
  int skillLevel(int skill) const;

  // Puts each book on the shelf that follows from the bag and from its skills. Shelves are sorted
  // by stars, with the books in the bag first.
  void sortBook();
  // A skill has risen by one level.
  void levUp(int skill);

 protected:
  // {book: {skill: {lev}}}
  void applyBooks(const engine::Value& bookInfo);
  // {skill: {lev}}, after a study has ended.
  void applySkills(int book, const engine::Value& skills);
  // Also updates the skill's hero.
  void setSkillLevel(int skill, int level);

 private:
  Book* studiedBook(int id);

  std::map<int, std::vector<int>> lists_;
};

}  // namespace vyn
