#include "game/ui/icons/skill_row.h"

#include "base/widgets/tips.h"
#include "game/ui/icons/item_icon.h"

namespace vyn {

void showSkills(Node& container, const std::vector<int>& skills) {
  constexpr float gap = 10;
  container.removeAllChildren();
  const float side = container.contentSize().height;
  for (int skill : skills) {
    if (skill == 0) continue;
    const float x = static_cast<float>(container.children().size()) * (side + gap);
    Node& icon = container.add(make<Node>());
    icon.setContentSize({side, side});
    icon.setPosition(x, 0);
    setSkillBorder(icon, skill, {}, true);
    addTips(icon, "skill_tips", {{"id", skill}});
  }
}

}  // namespace vyn
