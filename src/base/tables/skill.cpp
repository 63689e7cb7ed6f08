#include "base/tables/skill.h"

namespace vyn {

int SkillTable::skinSkill(int id, int skinIndex) const {
  int skill = nth(skinSkill_(id), skinIndex);
  return skill > 0 ? skill : id;
}

}  // namespace vyn
