#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The experience that each level takes.
struct ExpTable : ConfigTable {
  Column<int64_t> exp{this, "exp"};
  Column<int64_t> totalExp{this, "total_exp"};  // from the first level to the end of this one
  explicit ExpTable(const std::string& name) { parse(name, "lv"); }
};
struct PartnerExpTable : ExpTable {
  PartnerExpTable() : ExpTable("partner_exp") {}
};
struct HeroExpTable : PartnerExpTable {
  int64_t addExp(int level) const { return exp(level); }
};

// What it costs a normal hero to reach a star, and to be summoned with it.
struct StarTable : ConfigTable {
  Column<int> evolveStar{this, "evolve_star"}, evolveNum{this, "evolve_num"};
  Column<int> evolvePrice{this, "evolve_price"};
  Column<int> summonNum{this, "summon_num"}, summonPrice{this, "summon_price"};
  StarTable() { parse("star", "star"); }
};

// The skill slots, by SKILL_INDEX.
struct SkillLevelTable : ConfigTable {
  Column<int> color{this, "color"}, start{this, "start"}, awakenSkill{this, "awaken_skill"};
  Column<int> bookOpen{this, "book_open"};  // 1: it can take a course
  SkillLevelTable() { parse("skill_level"); }
};

// What it costs to raise a skill from a level.
struct SkillPriceTable : ConfigTable {
  Column<int> gold{this, "mana"};
  SkillPriceTable() { parse("skill_price", "lev"); }
};

// Enhancing a super hero's equipment. A row serves ten levels.
struct SuperEquipEnhanceTable : ConfigTable {
  Column<double> attrIncrRatio{this, "attr_incr_ratio"};
  Column<int> needStar{this, "need_star"};
  Column<int> needNum{this, "need_num"};  // of the same item, for one level
  SuperEquipEnhanceTable() { parse("super_equip_enhance"); }

  static int rowForLevel(int level) { return (level + 9) / 10; }
  // By how much an item's attributes are multiplied at a level.
  double getRate(int level) const {
    if (level < 1) return 1;
    double rate = 2;
    const int lastRow = ids().empty() ? 0 : std::ranges::max(ids());
    for (int row = 1; row <= lastRow; ++row) {
      const double step = attrIncrRatio(row);
      for (int i = row * 10 - 9; i <= std::min(level, row * 10); ++i) rate += step;
    }
    return rate;
  }
};

// What it costs a super hero to reach a star.
struct SuperPartnerStarTable : ConfigTable {
  Column<int> starColor{this, "star_color"};
  Column<int> manaCost{this, "mana_cost"}, stoneCost{this, "stone_cost"};
  Column<int> needHeroNum{this, "need_hero_num"};
  Column<int> equipLimit{this, "equipment_limit"};  // its enhancement limit then
  SuperPartnerStarTable() { parse("super_partner_star", "star"); }
};

// What it costs to keep attributes out of a practice.
struct PracticeLockTable : ConfigTable {
  Column<std::optional<std::string>> lockStyle{this, "lock_style"};
  Column<std::optional<int>> getMana{this, "mana"};
  Column<int> getCryStal{this, "crystal"}, getBlessNum{this, "bless_num"};
  Column<int> getUpLimie{this, "up_limit"};
  PracticeLockTable() { parse("practice_lock"); }
};

// The ways to practise.
struct PracticeTypeTable : ConfigTable {
  Column<std::optional<std::string>> getStyleName{this, "style_name"};
  Column<std::optional<int>> getCurrencyType{this, "currency_type"};
  Column<std::optional<int>> getSytle{this, "currency_type"};
  Column<int> getNum{this, "currency_num"};
  Column<int> getOpenVip{this, "vip"};
  Column<int> getLowerLimit{this, "lower_limit"}, getUpLimit{this, "up_limit"};
  PracticeTypeTable() { parse("practice_type"); }
  int getTableLength() const { return static_cast<int>(size()); }
};

TABLE(PartnerExpTable, partnerExp)
TABLE(HeroExpTable, heroExp)
TABLE(StarTable, star)
TABLE(SkillLevelTable, skillLevel)
TABLE(SkillPriceTable, skillPrice)
TABLE(SuperEquipEnhanceTable, superEquipEnhance)
TABLE(SuperPartnerStarTable, superPartnerStar)
TABLE(PracticeLockTable, practiceLock)
TABLE(PracticeTypeTable, practiceType)

}  // namespace vyn
