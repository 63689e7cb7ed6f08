#include "base/tables/skill.h"

namespace vyn {

int SkillTable::skinSkill(int id, int skinIndex) const {
  const std::vector<int>& skills = skinSkill_(id);
  bool there = skinIndex >= 1 && skinIndex <= static_cast<int>(skills.size());
  int skill = there ? skills[static_cast<size_t>(skinIndex - 1)] : 0;
  return skill > 0 ? skill : id;
}

}  // namespace vyn
