#include "game/campus/event_centre/cabinet_books.h"

#include "base/tables/item.h"
#include "game/campus/event_centre/centre_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/BookType.h"

namespace vyn {
namespace {

int typeOfBook(int id, const Value& skills) {
  const CabinetBookTable& table = *tables::cabinetBookTable;
  if (table.type(id) == CabinetBookTable::creatureBook) return BookType::CREATS;
  if (itemCount(id) > 0 && table.type(id) == CabinetBookTable::skillBook) {
    const bool isOver = std::ranges::all_of(skills.fields(), [&](const Value::Field& skill) {
      return skill.second["lev"].toInt() == table.star(id);
    });
    return isOver ? BookType::OVER : BookType::WORKING;
  }
  const int64_t pieces = itemCount(table.piece(id));
  if (pieces == 0) return BookType::UNCOLLECTED;
  return pieces >= tables::item->itemNum(table.piece(id)) ? BookType::WORKING : BookType::PIECE;
}

}  // namespace

bool CabinetBooks::Book::isFinished() const {
  return std::ranges::all_of(skills, [this](const auto& skill) { return skill.second == star; });
}

const std::vector<int>& CabinetBooks::booksOf(int type) const { return lookUp(lists_, type); }

int CabinetBooks::skillLevel(int skill) const {
  return lookUp(lookUp(allBooks, tables::cabinetSkillTable->skillbook(skill)).skills, skill);
}

void CabinetBooks::takeBooks(const Value& bookInfo) {
  const CabinetBookTable& table = *tables::cabinetBookTable;
  allBooks.clear();
  lists_.clear();
  for (int id : table.getIds()) {
    const Value& skills = bookInfo[std::to_string(id)];
    if (skills.isNothing() || table.isHide(id) != 0) continue;
    Book& book = allBooks[id] = {id, table.star(id), typeOfBook(id, skills), {}};
    for (int skill : table.skillId(id)) {
      book.skills[skill] = itemCount(id) > 0 ? skills[std::to_string(skill)]["lev"].toInt() : 0;
    }
    lists_[book.type].push_back(id);
  }
}

void CabinetBooks::sortBook() {
  constexpr int behindTheHeld = 10;
  for (auto& [type, ids] : lists_) {
    const bool heldFirst = type == BookType::WORKING || type == BookType::CREATS;
    std::ranges::stable_sort(ids, {}, [&](int id) {
      return allBooks[id].star + (heldFirst && itemCount(id) == 0 ? behindTheHeld : 0);
    });
  }
}

void CabinetBooks::levUp(int skill) {
  if (studiedBook(tables::cabinetSkillTable->skillbook(skill))) {
    setSkillLevel(skill, skillLevel(skill) + 1);
  }
}

void CabinetBooks::takeSkills(int book, const Value& skills) {
  if (!studiedBook(book)) return;
  for (int skill : tables::cabinetBookTable->skillId(book)) {
    const Value& told = skills[std::to_string(skill)];
    if (told.has("lev")) setSkillLevel(skill, told["lev"].toInt());
  }
  sortBook();
}

void CabinetBooks::setSkillLevel(int skill, int level) {
  const CabinetSkillTable& table = *tables::cabinetSkillTable;
  if (const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(table.partner(skill))) {
    hero->updateBookSkill(skill, level);
  }
  if (Book* book = studiedBook(table.skillbook(skill))) {
    book->skills[skill] = level;
    shelveIfFinished(*book);
  }
}

CabinetBooks::Book* CabinetBooks::studiedBook(int id) {
  const auto found = allBooks.find(id);
  if (found == allBooks.end()) return nullptr;
  Book& book = found->second;
  return book.type == BookType::WORKING || book.type == BookType::CREATS ? &book : nullptr;
}

void CabinetBooks::shelveIfFinished(Book& book) {
  if (book.type != BookType::WORKING || !book.isFinished()) return;
  std::erase(lists_[BookType::WORKING], book.id);
  book.type = BookType::OVER;
  lists_[BookType::OVER].push_back(book.id);
  sortBook();
}

}  // namespace vyn
