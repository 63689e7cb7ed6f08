#pragma once

#include <array>
#include <map>
#include <optional>
#include <set>

#include "base/requests/ask.h"

namespace engine {
class Label;
}

namespace vyn {

// One attribute of a rune. Ratios count in parts of DECIMAL_BASE.
struct RuneAttr {
  int id = 0, value = 0;

  std::string valueText() const;  // "+15%" or "+1500"
  // Without a label of its own the value follows the name.
  void outputToLabel(engine::Label& name, engine::Label* value = nullptr) const;
};

// A rune: a main attribute that grows with its level, an extra one, and up to four more.
class Rune : public Object {
 public:
  static constexpr int maxLevel = 15;

  // What the record lacks stays as it is.
  void populate(const Value& record);
  Value toParams() const;
  std::string toString() const { return toJson(toParams()); }

  int getRuneID() const { return runeID_; }
  int getTableID() const { return tableID_; }
  int getStar() const { return star_; }
  int getLevel() const { return level_; }
  int getRarity() const { return rarity_; }  // 1 to 5
  int getSlot() const;
  int getSetID() const;
  bool isNew = false;

  RuneAttr getMainAttr() const { return mainAt(level_); }
  RuneAttr getExtraAttr() const { return extra_.value_or(RuneAttr()); }
  RuneAttr getBonusAttr(int position) const;  // 1 to 4
  std::string getNextMainAttrValue() const;   // "" at the last level

  std::string getName() const;
  Color getColor() const;                  // of its name
  Ref<Node> getIcon(bool isCircle) const;  // empty without a background

  int getUnequipPrice() const;
  int getPowerupPrice() const;
  int64_t getSellPrice() const;
  void powerup(Done done = {});

 private:
  RuneAttr mainAt(int level) const;

  int runeID_ = -1, tableID_ = 0, star_ = 0, level_ = 0, rarity_ = 0, mainAttr_ = 0;
  std::optional<RuneAttr> extra_;
  std::array<std::optional<RuneAttr>, 4> bonuses_;
};

// Runes by their sets, each set in the order of slot, star, rarity and id. A rune whose set the
// table doesn't know is kept under that number all the same.
class RuneBag {
 public:
  void populate(const Value& reply);  // its `list` replaces everything
  void addRune(const Ref<Rune>& rune);
  Ref<Rune> addRuneWithRuneInfo(const Value& record);  // it counts as new
  Ref<Rune> getRune(int runeID) const;                 // empty when there is none
  Ref<Rune> removeRune(int runeID);

  const std::vector<Ref<Rune>>& runesOf(int set) const;
  bool hasNewRunes(int set) const { return setsWithNews_.contains(set); }
  int count() const;

 private:
  std::map<int, std::vector<Ref<Rune>>> sets_;
  std::set<int> setsWithNews_;
};

}  // namespace vyn
