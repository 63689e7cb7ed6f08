#include "game/campus/event_centre/cabinet_books.h"

#include "base/tables/item.h"
#include "game/campus/event_centre/centre_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/BookType.h"

namespace vyn {
namespace {

int typeOf(const CabinetBooks::Book& book) {
  const CabinetBookTable& table = *tables::cabinetBookTable;
  if (table.type(book.id) == CabinetBookTable::creatureBook) return BookType::CREATS;
  if (itemCount(book.id) > 0 && table.type(book.id) == CabinetBookTable::skillBook) {
    return book.isFinished() ? BookType::OVER : BookType::WORKING;
  }
  const int64_t pieces = itemCount(table.piece(book.id));
  if (pieces == 0) return BookType::UNCOLLECTED;
  return pieces >= tables::item->itemNum(table.piece(book.id)) ? BookType::WORKING
                                                               : BookType::PIECE;
}

}  // namespace

bool CabinetBooks::Book::isFinished() const {
  return std::ranges::all_of(skills, [this](const auto& skill) { return skill.second == star; });
}

const std::vector<int>& CabinetBooks::booksOf(int type) const { return lookUp(lists_, type); }

int CabinetBooks::skillLevel(int skill) const {
  return lookUp(lookUp(allBooks, tables::cabinetSkillTable->skillbook(skill)).skills, skill);
}

void CabinetBooks::applyBooks(const Value& bookInfo) {
  const CabinetBookTable& table = *tables::cabinetBookTable;
  allBooks.clear();
  for (int id : table.getIds()) {
    const Value& skills = bookInfo[std::to_string(id)];
    if (skills.isNothing() || table.isHide(id) != 0) continue;
    Book& book = allBooks[id] = {.id = id, .star = table.star(id)};
    for (int skill : table.skillId(id)) {
      book.skills[skill] = itemCount(id) > 0 ? skills[std::to_string(skill)]["lev"].toInt() : 0;
    }
  }
  sortBook();
}

void CabinetBooks::sortBook() {
  constexpr int behindTheHeld = 10;
  lists_.clear();
  for (auto& [id, book] : allBooks) {
    book.type = typeOf(book);
    lists_[book.type].push_back(id);
  }
  for (auto& [type, ids] : lists_) {
    const bool heldFirst = type == BookType::WORKING || type == BookType::CREATS;
    std::ranges::stable_sort(ids, {}, [&](int id) {
      return allBooks[id].star + (heldFirst && itemCount(id) == 0 ? behindTheHeld : 0);
    });
  }
}

void CabinetBooks::levUp(int skill) {
  const CabinetSkillTable& table = *tables::cabinetSkillTable;
  const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(table.partner(skill));
  if (studiedBook(table.skillbook(skill))) {
    setSkillLevel(skill, skillLevel(skill) + 1);
  } else if (hero && allBooks.empty()) {  // the hero knows the level before the books are loaded
    hero->updateBookSkill(skill, hero->skillBook()[std::to_string(skill)].toInt() + 1);
  }
}

void CabinetBooks::applySkills(int book, const Value& skills) {
  if (!studiedBook(book)) return;
  for (int skill : tables::cabinetBookTable->skillId(book)) {
    const Value& told = skills[std::to_string(skill)];
    if (told.has("lev")) setSkillLevel(skill, told["lev"].toInt());
  }
}

void CabinetBooks::setSkillLevel(int skill, int level) {
  const CabinetSkillTable& table = *tables::cabinetSkillTable;
  if (const Ref<Hero> hero = selfPlayer().getHeroIgnoreAwaken(table.partner(skill))) {
    hero->updateBookSkill(skill, level);
  }
  if (Book* book = studiedBook(table.skillbook(skill))) {
    book->skills[skill] = level;
    sortBook();
  }
}

CabinetBooks::Book* CabinetBooks::studiedBook(int id) {
  const auto found = allBooks.find(id);
  if (found == allBooks.end()) return nullptr;
  Book& book = found->second;
  return book.type == BookType::WORKING || book.type == BookType::CREATS ? &book : nullptr;
}

}  // namespace vyn
