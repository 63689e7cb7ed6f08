#include "game/state/hero/awakening.h"

#include "game/state/hero/hero.h"
#include "names/AwakeType.h"

namespace vyn {

const AwakeMissions& awakeMissions() {
  constexpr auto noMission = [](int, int) { return 0; };
  static constexpr AwakeMissions none{
      noMission, noMission, [](int) { return 0; }, [](int) { return false; }, noMission, nullptr};
  const auto& all = Registered<AwakeMissions>::all();
  return all.empty() ? none : all.back();
}

bool needsAwakeMission(const Hero& hero) {
  return !hero.isAwaken() && !awakeMissions().isAwaking(hero.getTableID(), AwakeType::HERO);
}

}  // namespace vyn
