#include "game/state/player/bottom_marks.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/awakening.h"
#include "game/state/player/self_player.h"
#include "names/event.h"

namespace vyn {

MODEL(BottomMarks)

bool canEquipSomething(const Ref<Hero>& hero) {
  for (int slot = 1; slot <= MAX_ITEM_NUM; ++slot) {
    if (!hero->canEquipItem(slot)) continue;
    const int item = hero->getEquipByIndex(slot)->getTableID();
    if (tables::item->isAwakenItem(item) != 1 || !needsAwakeMission(*hero)) return true;
  }
  return false;
}

namespace {

bool waitsToBeSummoned(int tableID) {
  SelfPlayer& player = selfPlayer();
  const bool hasPieces = player.getBackpack().getItemNumByID(tables::hero->stoneID(tableID)) > 0;
  if (!hasPieces || player.getHeroIgnoreAwaken(tableID)) return false;
  Ref<Hero> hero = make<Hero>();
  hero->initUnCollected(tableID);
  return hero->canSummon();
}

}  // namespace

void BottomMarks::setActivity(bool flag) {
  isActivity_ = flag;
  refreshActivityRedMark();
}

void BottomMarks::refreshActivityRedMark() {
  for (int name : {event::MAIN_SCENE_BOTTOM_NOTIFY, event::REfRESH_ACTIVITIES_NOTIFY}) {
    dispatchEvent(name, {{"params", {{"index", Friends}, {"show", isActivity_}}}});
  }
}

void BottomMarks::setInvite(bool flag) {
  if (std::exchange(isInviteAward_, flag) != flag) refreshFriendRedMark();
}

void BottomMarks::refreshFriendRedMark() {
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY, {{"params", {{"index", Friends}}}});
}

void BottomMarks::checkEquipableAndSummon() {
  if (selfPlayer().hasBackpack()) heroes_.checkSoon();
}

bool BottomMarks::canEquipOrSummon() {
  return std::ranges::any_of(selfPlayer().getHeros(), canEquipSomething) ||
         std::ranges::any_of(tables::hero->getOriginHeroIds(), waitsToBeSummoned);
}

void BottomMarks::tellOfHeroes() {
  dispatchEvent(event::MAIN_SCENE_BOTTOM_NOTIFY,
                {{"params", {{"index", Heroes}, {"show", hasHeroNews()}}}});
}

}  // namespace vyn
