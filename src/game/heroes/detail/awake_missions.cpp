#include "game/heroes/detail/awake_missions.h"

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/awakening.h"
#include "game/state/player/bottom_marks.h"
#include "names/AwakeType.h"
#include "names/event.h"
#include "names/ui_align.h"

namespace vyn {
namespace {

void tellOfMission(HeroMainWindow& screen, const char* key) {
  screen.notice(tr(key), {}, {{"align", ui_align::CENTER}});
}

void offerMission(HeroMainWindow& screen, const char* question, int mission, int kind) {
  if (mission == 0) return tellOfMission(screen, "AWAKE_MISSION_NOT_EXIST");
  const auto begun = [kind] {
    model<BottomMarks>().checkEquipableAndSummon();
    withHeroScreen([](HeroScreen& open) { open.update(); });
    if (kind == AwakeType::HERO && WindowManager::get().isWindowOpen("hero_list")) {
      dispatchEvent(event::HERO_LIST_REFRESH);
    }
  };
  screen.confirm(
      tr(question, screen.hero()->getName()),
      [=] { awakeMissions().openAwakeTask(mission, kind, doneIfOk(selfPlayer(), begun)); },
      {{"align", ui_align::CENTER}});
}

}  // namespace

void openAwakeMission(HeroMainWindow& screen, const Item& item) {
  const AwakeMissions& missions = awakeMissions();
  const int hero = screen.hero()->getTableID();
  if (screen.hero()->getLevel() < tables::misc->awakenOpenLev) {
    return tellOfMission(screen, "AWAKE_CAN_NOT_OPEN");
  }
  if (item.getTableID() == 0 ||
      (tables::hero->isCanAwaken(hero) == 0 && tables::item->isAwakenItem(item.getTableID()))) {
    return tellOfMission(screen, "AWAKE_MISSION_NOT_EXIST");
  }
  if (missions.isHasAwakeOpen(AwakeType::HERO)) {
    return tellOfMission(screen, "CAN_NOT_OPEN_AWAKE_MISSION");
  }
  int mission = missions.isAwaking(hero, AwakeType::HERO);
  if (mission == 0) mission = missions.getMissionIDByTableIDAndStage(hero, 1);
  if (!missions.isActiveAwake(hero, AwakeType::HERO)) {
    return offerMission(screen, "FIRST_TIME_OPEN_AWAKE_MISSION", mission, AwakeType::HERO);
  }
  // A first stage that is no longer listed has been done.
  const int second = missions.getMissionIDByTableIDAndStage(hero, 2);
  if (second != 0 && !missions.isListed(mission)) mission = second;
  offerMission(screen, "OPEN_AWAKE_MISSION_AGAIN", mission, AwakeType::HERO);
}

// The server identifies the second awakening by the mission of the first.
void openAwakeTwiceMission(HeroMainWindow& screen) {
  const int hero = screen.hero()->getTableID();
  int mission = awakeMissions().isActiveAwake(hero, AwakeType::HERO);
  if (mission == 0) mission = awakeMissions().getMissionIDByTableIDAndStage(hero, 1);
  offerMission(screen, "AWAKE_TWICE_ALERT_TXT", mission, AwakeType::HERO_TWICE);
}

}  // namespace vyn
