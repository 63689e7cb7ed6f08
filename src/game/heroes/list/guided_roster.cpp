#include "game/heroes/list/guided_roster.h"

#include "base/data/lists.h"
#include "game/guide/guide_window.h"
#include "game/guide/guided_heroes.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

using Guide = GuideStoryType;

bool isStepIn(int first, int end) { return guideStep() >= first && guideStep() < end; }
bool isStepAmong(std::initializer_list<int> steps) { return isInTable(steps, guideStep()); }

bool checkGuideIntoHero() {
  return isStepIn(Guide::GUIDE_EQUIP_START, Guide::GUIDE_EQUIP_END) ||
         isStepIn(Guide::GUIDE_SKILL_START, Guide::GUIDE_SKILL_END) ||
         isStepAmong({Guide::GUIDE_LEVUP_ONE, Guide::GUIDE_LEVUP_START, Guide::GUIDE_STONE_ONE,
                      Guide::GUIDE_STONE_END, Guide::GUIDE_EQUIP_JINJIE_THREE});
}

bool checkGuideCloseWnd() {
  return isStepAmong({Guide::GUIDE_EQUIP_END, Guide::GUIDE_LEVUP_FOUR,
                      Guide::GUIDE_EQUIP_JINJIE_NINE, Guide::ACTIVITY_START,
                      Guide::GUIDE_FIGHT_6_START});
}

struct GuideMove {
  int from, to;
  int log = 0;  // of StatID
  bool saves = false;
};

// Makes the move that begins at the guide's current step. Returns whether there is one.
bool makeGuideMove(std::initializer_list<GuideMove> moves, bool force = false) {
  const auto move = std::ranges::find(moves, guideStep(), &GuideMove::from);
  if (move == moves.end()) return false;
  if (move->log) selfPlayer().sendOperationLog(move->log);
  StoryData::get().setGuideID(move->to, force);
  if (move->saves) StoryData::get().persist();
  return true;
}

void setIDBeforeGuideWnd() {
  if (isStepIn(Guide::GUIDE_SKILL_START, Guide::GUIDE_SKILL_END)) {
    return StoryData::get().setGuideID(Guide::GUIDE_SKILL_ONE, true);
  }
  makeGuideMove({{Guide::GUIDE_LEVUP_END, Guide::ACTIVITY_START, StatID::ID_LEVUP_5},
                 {Guide::ACTIVITY_START, Guide::ACTIVITY_ONE}},
                true);
}

void setIDAfterGuideWnd() {
  if (guideStep() < Guide::GUIDE_EQUIP_END) {
    return StoryData::get().setGuideID(Guide::GUIDE_EQUIP_TWO);
  }
  makeGuideMove(
      {{Guide::GUIDE_LEVUP_ONE, Guide::GUIDE_LEVUP_TWO, StatID::ID_LEVUP_1},
       {Guide::GUIDE_EQUIP_JINJIE_THREE, Guide::GUIDE_EQUIP_JINJIE_FOUR, StatID::ID_JINJIE_4},
       {Guide::GUIDE_SKILL_ONE, Guide::GUIDE_SKILL_TWO},
       {Guide::GUIDE_EQUIP_JINJIE_NINE, Guide::GUIDE_EQUIP_JINJIE_END, StatID::ID_JINJIE_10, true},
       {Guide::ACTIVITY_ONE, Guide::ACTIVITY_THREE, 0, true},
       {Guide::GUIDE_FIGHT_6_START, Guide::GUIDE_FIGHT_6_ONE, 0, true}});
}

}  // namespace

void GuidedRoster::playGuide() {
  if (checkGuideIntoHero()) {
    setIDBeforeGuideWnd();
    pointAtHero();
    setIDAfterGuideWnd();
  } else if (checkGuideCloseWnd()) {
    setIDBeforeGuideWnd();
    showGuideWnd(*node("top_sidebar")->find("return_btn"),
                 {.hand = Side::Below, .tip = {300, 500}, .mirrored = true});
    setIDAfterGuideWnd();
  } else if (guideStep() == Guide::GUIDE_LEVUP_END) {
    setIDBeforeGuideWnd();
    showOnlyDialogGuide();
  }
}

void GuidedRoster::pointAtHero() {
  const Ref<Node> card = cardForGuide(
      isStepAmong({Guide::GUIDE_LEVUP_ONE, Guide::GUIDE_STONE_ONE}) ? pieceHeroID : firstHeroID);
  if (!card) return;
  showGuideWnd(*card,
               {.hand = Side::Right,
                .tip = {480, 200},
                .mirrored = !isStepAmong({Guide::GUIDE_EQUIP_JINJIE_THREE, Guide::GUIDE_LEVUP_ONE}),
                .isRound = false});
}

void GuidedRoster::showOnlyDialogGuide() {
  closeWindow("guide");
  openAnew("guide_only_dialog", {{"tipPosition", {{"x", 300}, {"y", 300}}},
                                 {"right", true},
                                 {"callback", [this] { playGuide(); }}});
}

void GuidedRoster::didClose(const Value&) {
  closeWindow("guide");
  const bool goesOn = makeGuideMove(
      {{Guide::GUIDE_EQUIP_END, Guide::GUIDE_FIGHT_2_START, StatID::ID_CLICK_BACK3, true},
       {Guide::ACTIVITY_THREE, Guide::ACTIVITY_THREE},
       {Guide::GUIDE_EQUIP_JINJIE_END, Guide::GUIDE_FIGHT_5_START, 0, true},
       {Guide::GUIDE_FIGHT_6_ONE, Guide::GUIDE_FIGHT_6_ONE}});
  Value params = Value::record();
  if (goesOn) {
    dispatchEvent(event::PLAY_GUIDE, {{"params", {{"guide_id", guideStep()}}}});
    params.set("quickAction", true);
  }
  dispatchEvent(event::MAIN_SCENE_ACTION_START, {{"params", params}});
}

}  // namespace vyn
