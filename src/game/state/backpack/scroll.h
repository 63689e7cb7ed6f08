#pragma once

#include "base/data/config_table.h"
#include "base/vyn.h"

namespace vyn {

// The ways to summon a hero, by ScrollID and beyond.
struct ScrollTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"}, icon{this, "icon"};
  Column<int> minStar{this, "min_star"}, maxStar{this, "max_star"};  // of the heroes that may come
  Column<int> perfectStar{this, "perfect_star"};
  // The price. Gold below 0 means that it isn't sold.
  Column<int> social{this, "social"}, crystal{this, "crystal"}, mana{this, "mana"};
  ScrollTable() { parse("scroll"); }

  // By a hero's table id: the stars that it comes with, and the pieces that summon it.
  static int initialStar(int hero);
  static int piece(int hero);
};
TABLE(ScrollTable, scroll)

// A number of scrolls of one kind, or of pieces of one hero.
class Scroll {
 public:
  // The record has a scroll_id, and perhaps num and hero_id.
  explicit Scroll(const Value& record);
  // Compares the kind, not the number.
  bool operator==(const Scroll& other) const {
    return scrollID_ == other.scrollID_ && heroID_ == other.heroID_;
  }

  int getScrollID() const { return scrollID_; }
  int64_t getScrollNum() const { return num_; }
  int getHeroID() const { return heroID_; }  // a table id; 0 without a hero
  int getHeroPiece() const { return ScrollTable::piece(heroID_); }

  const std::string& getName() const { return tables::scroll->name(scrollID_); }
  const std::string& getDesc() const { return tables::scroll->desc(scrollID_); }
  const std::string& getIcon() const;  // the path of its picture
  int getMinStar() const { return tables::scroll->minStar(scrollID_); }
  int getMaxStar() const { return tables::scroll->maxStar(scrollID_); }
  int getPerfectStar() const { return tables::scroll->perfectStar(scrollID_); }

  int getCostType() const { return price().first; }  // of ScrollCostType
  int getCost() const { return price().second; }

 private:
  std::pair<int, int> price() const;

  int scrollID_, heroID_;
  int64_t num_;
};

}  // namespace vyn
