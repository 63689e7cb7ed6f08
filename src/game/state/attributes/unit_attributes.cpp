#include <cmath>

#include "base/tables/hero.h"
#include "game/state/attributes/sources.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/unit.h"

// Attributes that are calculated the same way for heroes and pets.
namespace vyn {

double Unit::getTotalAttr(int type) const { return getTotalAttrs()[type]; }

int64_t Unit::getShownAttr(int type) const {
  return static_cast<int64_t>(std::ceil(std::max(getTotalAttr(type), 0.0)));
}

double Unit::getAttrGlow(int type) const {
  return tables::hero->getHeroAttrGrow(tableID_, type, star_);
}

double Unit::getMaxHP() const { return getDerivedAttr(AttributeType::HP); }
double Unit::getAD() const { return getDerivedAttr(AttributeType::AD); }
double Unit::getAP() const { return getDerivedAttr(AttributeType::AP); }
double Unit::getHujia() const { return getDerivedAttr(AttributeType::HUJIA); }
double Unit::getMokang() const { return getDerivedAttr(AttributeType::MOKANG); }
double Unit::getADBaoji() const { return getDerivedAttr(AttributeType::AD_BAOJI); }

double Unit::getSkillAttr(int type) const { return sources::skills(*this)[type]; }
double Unit::skillAttr2HP() const { return getSkill2Attr(AttributeType::HP); }
double Unit::skillAttr2AD() const { return getSkill2Attr(AttributeType::AD); }
double Unit::skillAttr2AP() const { return getSkill2Attr(AttributeType::AP); }
double Unit::skillAttr2Hujia() const { return getSkill2Attr(AttributeType::HUJIA); }
double Unit::skillAttr2Mokang() const { return getSkill2Attr(AttributeType::MOKANG); }
double Unit::skillAttr2Baoji() const { return getSkill2Attr(AttributeType::AD_BAOJI); }

double Unit::getEquipAttr(int type) const { return sources::equipment(*this)[type]; }
double Unit::getJinjieEquipAttr(int type) const { return sources::previousEquipment(*this)[type]; }
double Unit::getEquipFumoAttr(int type) const { return sources::enchantments(*this)[type]; }

double Unit::getEquipAttrByType(int type, const Item& item) { return lookUp(item.getAttr(), type); }

double Unit::getEquipFumoAttrByType(int type, const Item& item) {
  return lookUp(item.getFumoAttr(), type);
}

double Unit::getEquipFumoAttrByLevel(int type, const Item& item, int level) {
  return lookUp(item.getFumoByLevel(level), type);
}

void Unit::setupBattleAttrInfo() {
  const AttrValues totals = getTotalAttrs();
  totalAttrs_.clear();
  for (int type = 1; type <= AttributeType::TOTAL_ATTR_NUM; ++type) {
    totalAttrs_.push_back(totals[type]);
  }
}

double Unit::getBattleAttr(int type) {
  if (totalAttrs_.empty()) setupBattleAttrInfo();
  return nth(totalAttrs_, type);
}

}  // namespace vyn
