#include <cmath>

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/state/attributes/battle_context.h"
#include "game/state/attributes/book_tables.h"
#include "game/state/attributes/derived.h"
#include "game/state/attributes/favor_tables.h"
#include "game/state/attributes/listed_attrs.h"
#include "game/state/attributes/sources.h"
#include "game/state/backpack/item.h"
#include "game/state/backpack/item_count.h"
#include "game/state/hero/hero.h"
#include "game/state/player/self_player.h"
#include "names/HeroAttribute.h"

// A hero's attributes. The order of the terms affects the result.
namespace vyn {
namespace {
using sources::For;

// All sources of a hero, each worked out once.
struct HeroSheet {
  const Hero& hero;
  const AttrValues initial = sources::initial(hero), lower = sources::previousEquipment(hero),
                   equip = sources::equipment(hero), enchant = sources::enchantments(hero),
                   skill = sources::skills(hero), practice = sources::practice(hero),
                   books = sources::skillBooks(hero), conquer = sources::conquerSchool(hero),
                   feed = sources::feeding(hero), courses = sources::courses(hero),
                   breach = sources::breach(hero), album = sources::album(hero, For::Battle),
                   element = sources::elements(hero, For::Battle), spirit = sources::spirits(hero),
                   shownInscriptions = sources::inscriptions(hero, For::Show),
                   battleInscriptions = sources::inscriptions(hero, For::Battle);

  double main(int t) const {
    double sum = hero.getGrowAttr(hero.getTableID(), t, hero.getStar(), hero.getLevel()) +
                 sources::colorTerm(hero.getColor()) + initial[t] + lower[t] + equip[t] +
                 enchant[t];
    if (!hero.hasSuperRules()) sum = sum + element[t] + spirit[t];
    return sum + practice[t] + books[t] + shownInscriptions[t] + conquer[t] + courses[t] +
           breach[t];
  }

  double derived(int t) const {
    auto of = [this](int type) { return main(type); };
    return std::floor(derivedForHero(t, hero.getHeroType(), of) + initial[t]);
  }

  double derivedFromSkills(int t) const {
    return derivedForHero(t, hero.getHeroType(), [this](int type) { return skill[type]; });
  }

  // The detail screen's list leaves out the books, and uses the inscriptions' display values.
  double total(int t, For use) const {
    if (isMainAttr(t)) return main(t) + skill[t];
    const bool fights = use == For::Battle;
    const double book = fights ? books[t] : 0;
    const double inscriptions = fights ? battleInscriptions[t] : shownInscriptions[t];
    if (isDerivedAttr(t)) {
      return derived(t) + lower[t] + equip[t] + enchant[t] + skill[t] + derivedFromSkills(t) +
             practice[t] + book + inscriptions + conquer[t] + feed[t] + courses[t] + breach[t] +
             album[t] + element[t] + spirit[t];
    }
    if (t == AttributeType::ENERGY_RATE && fights) return 1;
    if (t <= AttributeType::TOTAL_ATTR_NUM) {
      return lower[t] + initial[t] + equip[t] + enchant[t] + skill[t] + practice[t] + book +
             inscriptions + conquer[t] + courses[t] + breach[t] + album[t] + element[t] + spirit[t];
    }
    return initial[t] + skill[t] + practice[t] + book + (fights ? inscriptions : 0) + conquer[t];
  }
};

}  // namespace

// -- Sums

AttrValues Hero::getTotalAttrs() const {
  const HeroSheet sheet{*this};
  AttrValues totals;
  for (int type = 1; type <= AttrValues::lastType; ++type) {
    totals.set(type, sheet.total(type, For::Battle));
  }
  return totals;
}

double Hero::getTotalAttrWithOutBook(int type) const {
  return HeroSheet{*this}.total(type, For::Show);
}

ListedAttrs listedAttrsOf(const Hero& hero) {
  const HeroSheet sheet{hero};
  ListedAttrs listed;
  listed.ofBooks = sheet.books;
  listed.bonus = sheet.enchant + sheet.equip + sheet.skill + sheet.practice +
                 sheet.shownInscriptions + sheet.conquer + sheet.album + sheet.element +
                 sheet.spirit;
  for (int type = 1; type <= AttrValues::lastType; ++type) {
    listed.total.set(type, sheet.total(type, For::Battle));
    listed.withoutBooks.set(type, sheet.total(type, For::Show));
    listed.bonus.add(type, sheet.derivedFromSkills(type) + hero.getBookShelfAttr(type));
  }
  return listed;
}

double Hero::getMainAttr(int type) const { return HeroSheet{*this}.main(type); }

double Hero::getDerivedAttr(int type) const { return HeroSheet{*this}.derived(type); }

double Hero::getSkill2Attr(int type) const { return HeroSheet{*this}.derivedFromSkills(type); }

double Hero::getAttribute(int kind) const {
  static const std::map<int, int> types = {
      {HeroAttribute::HP_LIMIT, AttributeType::HP},
      {HeroAttribute::ATTACK, AttributeType::AD},
      {HeroAttribute::DEFENCE, AttributeType::HUJIA},
      {HeroAttribute::SPEED, AttributeType::SPEED},
      {HeroAttribute::CRIT_RATE, AttributeType::AD_BAOJI},
      {HeroAttribute::CRIT_DAMAGE_RATE, AttributeType::AD_BAOJIHARM},
      {HeroAttribute::RESIST, AttributeType::MOKANG},
      {HeroAttribute::ACCURACY, AttributeType::MINGZHONG}};
  return getTotalAttr(lookUp(types, kind));
}

void Hero::setupBattleAttrInfo() {
  if (!isPet_) Unit::setupBattleAttrInfo();
}

int Hero::getExtraSkillLevel() const {
  constexpr int t = AttributeType::ADD_SKILL;
  return static_cast<int>(getEquipAttr(t) + getJinjieEquipAttr(t) + getSkillBookAttr(t) +
                          getPracticeAwardAttr(t) + getInscriptionAttr(t) +
                          getConquerSchoolAttr(t) + getCoursesAttr(t) + getWhiteAlbumAttr(t));
}

// -- Growth

double Hero::getGrowAttr(int tableID, int type, int star, int level) const {
  return tables::hero->getHeroMainAttr(tableID, type, star, level) *
             (1 + getFavorAttrGrowth() + getHouseAttrGrowthByType(type)) +
         getBookShelfAttr(type);
}

double Hero::getFavorAttrGrowth() const { return tables::libraryAmour->attr(getFavorLev()); }

double Hero::getHouseAttrGrowthByType(int type) const { return sources::houseGrowth(*this)[type]; }

double Hero::getFavorAttrGrowByType(int type) const {
  return getAttrGlow(type) * getFavorAttrGrowth();
}

double Hero::getHouseAttrGrowByType(int type) const {
  return getAttrGlow(type) * getHouseAttrGrowthByType(type);
}

double Hero::getBookShelfAttr(int type) const {
  if (bookshelfLev == 0) return 0;
  return nth(tables::bookShelfTable->attribute(bookshelfLev), type) * 0.01 *
         tables::hero->getHeroMainAttr(tableID_, type, star_, level_);
}

// -- One source at a time

double Hero::getEquipEnhanceAttr(int type) const { return sources::enhancedEquipment(*this)[type]; }

double Hero::getEquipEnhanceAttrByType(int type, const Item& item, int level) {
  return item.getEnhanceEquipAttrByLevel(type, level);
}

double Hero::getSkillBookAttr(int type) const { return sources::skillBooks(*this)[type]; }

double Hero::getHouseEquipAttr(int type) const { return sources::houseEquipment(*this)[type]; }

double Hero::getFeedAttr(int type) const { return sources::feeding(*this)[type]; }

double Hero::getCoursesAttr(int type) const { return sources::courses(*this)[type]; }

double Hero::getConquerSchoolAttr(int type) const { return sources::conquerSchool(*this)[type]; }

double Hero::getStoneEvolutionAttr(int type) const { return sources::breach(*this)[type]; }

double Hero::getWhiteAlbumAttr(int type) const { return sources::album(*this, For::Battle)[type]; }

double Hero::getElementAttr(int type) const { return sources::elements(*this, For::Battle)[type]; }

double Hero::getElementAttrJustForShow(int type) const {
  return sources::elements(*this, For::Show)[type];
}

double Hero::getSpiritEquipsAttr(int type) const { return sources::spirits(*this)[type]; }

double Hero::getInscriptionAttr(int type) const {
  return sources::inscriptions(*this, For::Show)[type];
}

double Hero::getBattleInscriptionAttr(int type) const {
  return sources::inscriptions(*this, For::Battle)[type];
}

double Hero::getInscriptionSuitAttr(int type) const {
  return sources::inscriptionSuit(*this)[type];
}

double Hero::getInscriptionAttrByType(int type, int itemID) {
  return lookUp(tables::item->attrs(itemID), type);
}

double Hero::getBattleInscriptionAttrByType(int type, int itemID) {
  return lookUp(tables::item->attrsBattle(itemID), type);
}

int Hero::getFerrowBookSkillNum() const {
  constexpr int firstBook = 50000001, lastBook = 50000025;
  const Value& reported =
      battleContext().reportData["ferrow_book_skill_num"][std::to_string(playerID_)];
  if (!reported.isNothing()) return reported.toInt();
  int books = 0;
  for (int book = firstBook; book <= lastBook; ++book) {
    if (itemCount(book) > 0) ++books;
  }
  return books;
}

}  // namespace vyn
