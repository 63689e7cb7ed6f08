#pragma once

namespace vyn {

class BaseWindow;

// For a player who has run out of skill points: bottles from the bag, or more for crystals.
void offerSkillPoints(BaseWindow& asker);

}  // namespace vyn
