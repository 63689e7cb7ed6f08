#include "game/heroes/library/library_rules.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/heroes/library/library_gift_table.h"
#include "game/heroes/library/library_tables.h"
#include "names/SchoolStoryUnlockConditionTypes.h"

namespace vyn {

int favorOfGift(int hero, int item) {
  const std::optional<int> kind = tables::libraryGift->getItemLikeType(item);
  int favor = tables::item->getAmour(item);
  if (kind == tables::hero->giftLikeType(hero)) favor += tables::misc->libraryGiftRight;
  if (kind == tables::hero->giftDislikeType(hero)) favor += tables::misc->libraryGiftWrong;
  return favor;
}

int64_t giftsToFillFavor(int hero, int item, int favorDegree) {
  const int favor = favorOfGift(hero, item);
  if (favor <= 0) return INT64_MAX;
  const int missing = std::max(tables::misc->libraryFavorLimit - favorDegree, 0);
  return (missing + favor - 1) / favor;
}

int LibraryProgress::levelInAnyForm(int tableID) const {
  return std::max(levelOfHero(tableID), levelOfHero(tables::hero->afterAwaken(tableID)));
}

bool LibraryProgress::opensTalk(int talk) const {
  using Kind = SchoolStoryUnlockConditionTypes;
  const LibraryTalkTable& table = *tables::libraryTalkTable;
  int place = 0;
  for (int kind : table.getUnlockConditionTypes(talk)) {
    const int hero = nth(table.getUnlockHero(talk), ++place);
    const int number = nth(table.getUnlockParam(talk), place);
    if (kind == Kind::ownHero && hero > 0 && levelInAnyForm(hero) == 0) return false;
    if (kind == Kind::heroLev && levelInAnyForm(hero) < std::max(number, 1)) return false;
    if (kind == Kind::playerLev && lev < number) return false;
    if (kind == Kind::nomalChapter && chapter <= number) return false;
  }
  return true;
}

std::vector<bool> LibraryProgress::memoryConditions(int memory) const {
  const LibraryCGTable& table = *tables::libraryCG;
  std::vector<bool> met;
  for (int kind : table.getUnlockTypes(memory)) {
    const int id = nth(table.getUnlockIDs(memory), static_cast<int>(met.size()) + 1);
    met.push_back((kind == table.Skin && hasSkin(id)) ||
                  (kind == table.HeroInAnyForm && levelInAnyForm(id) > 0) ||
                  (kind == table.ThatVeryHero && levelOfHero(id) > 0));
  }
  return met;
}

}  // namespace vyn
