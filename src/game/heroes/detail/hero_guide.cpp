// The steps that the guides take on the hero's detail screen.
#include "game/guide/guide_window.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/heroes/detail/hero_rules.h"
#include "game/heroes/detail/skills/skill_training.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"

namespace vyn {
namespace {

using Step = GuideStoryType;

struct HeroGuideStep {
  int at;
  const char* control;
  Point tip;
  int next = 0, log = 0;
};

constexpr HeroGuideStep heroGuideSteps[] = {
    {Step::GUIDE_EQUIP_TWO, "equip_container5", {900, 300}, Step::GUIDE_EQUIP_THREE},
    {Step::GUIDE_EQUIP_FIVE, "return_btn", {450, 500}},
    {Step::GUIDE_LEVUP_FOUR, "return_btn", {450, 500}, Step::GUIDE_LEVUP_END, StatID::ID_LEVUP_4},
    {Step::GUIDE_EQUIP_JINJIE_EIGHT,
     "return_btn",
     {450, 500},
     Step::GUIDE_EQUIP_JINJIE_NINE,
     StatID::ID_JINJIE_9},
    {Step::GUIDE_LEVUP_TWO,
     "button_jingyan",
     {900, 350},
     Step::GUIDE_LEVUP_THREE,
     StatID::ID_LEVUP_2},
    {Step::GUIDE_SKILL_TWO, "button_jineng", {800, 150}},
    {Step::GUIDE_EQUIP_JINJIE_FOUR,
     "button_yijian",
     {800, 300},
     Step::GUIDE_EQUIP_JINJIE_FIVE,
     StatID::ID_JINJIE_5}};

}  // namespace

void HeroMainWindow::playGuide() {
  StoryData& story = StoryData::get();
  const int at = story.getGuideID();
  const auto step = std::ranges::find(heroGuideSteps, at, &HeroGuideStep::at);
  if (step == std::end(heroGuideSteps)) {
    if (at > Step::GUIDE_SKILL_TWO && at < Step::GUIDE_SKILL_END) pointAtSkills(at);
    return;
  }
  showGuideWnd(*find(step->control), {.hand = Side::Left, .tip = step->tip});
  if (step->next) story.setGuideID(step->next);
  if (step->log) selfPlayer().sendOperationLog(step->log);
}

void HeroMainWindow::pointAtSkills(int step) {
  // A player who left in the middle comes back to the first page.
  if (tab_ != Tab::Skills) showTab(Tab::Skills);
  const int slot = step == Step::GUIDE_SKILL_FIVE ? 2 : 1;
  const bool canRise =
      hero()->getSkillLevel(slot) > 0 && SkillTraining::isBelowLimit(*hero(), slot);
  if (step != Step::GUIDE_SKILL_SIX) {
    if (selfPlayer().mana < SkillTraining::priceOf(*hero(), slot)) return endSkillLesson();
    if (!canRise) return passSkillStep(step);
  }
  // The highlight is narrow, since the price is beside the button.
  GuideOptions how{.hand = Side::Below, .tip = {500, 350}, .mirrored = true, .size = {100, 50}};
  Ref<Node> control;
  if (step == Step::GUIDE_SKILL_SIX) {
    control = node("next_hero");
    how.tip = {1100, 200};
    how.mirrored = false;
    how.hand = Side::Left;
  } else {
    const bool isSecond = slot == 2;
    if (isSecond) how.tip = {500, 250};
    if (const Ref<Node> row = find(isSecond ? "skill_2" : "skill_1"))
      control = row->find("jiadian");
  }
  if (!control) return;
  if (const auto guide = vyn::openAnew("guide").as<GuideWindow>()) guide->setStencil(*control, how);
}

// The skill can rise no further, though points are left.
void HeroMainWindow::passSkillStep(int step) {
  if (step == Step::GUIDE_SKILL_SEVEN) return endSkillLesson();
  StoryData::get().setGuideID(step < Step::GUIDE_SKILL_FIVE ? Step::GUIDE_SKILL_FIVE
                                                            : Step::GUIDE_SKILL_SIX);
  playGuide();
}

// Also called when the player is short of gold: a button that only refuses teaches nothing.
void HeroMainWindow::endSkillLesson() {
  StoryData& story = StoryData::get();
  story.setGuideID(Step::GUIDE_SKILL_END);
  story.persist();
  isPlaySkillEndGuide = true;
  showGuideWnd(*find("return_btn"), {.hand = Side::Left, .tip = {450, 500}});
}

void HeroMainWindow::didClose(const Value&) {
  closeWindow("guide");
  StoryData& story = StoryData::get();
  const int at = story.getGuideID();
  const int next = at < Step::GUIDE_EQUIP_END                           ? Step::GUIDE_EQUIP_END
                   : at == Step::GUIDE_SKILL_END && isPlaySkillEndGuide ? Step::GUIDE_FIGHT_6_START
                                                                        : 0;
  if (next) {
    story.setGuideID(next);
    story.persist();
  }
  if (next || at == Step::GUIDE_LEVUP_END || at == Step::GUIDE_EQUIP_JINJIE_NINE) {
    withWindow("hero_list", [](BaseWindow& list) { list.playGuide(); });
  }
}

bool HeroMainWindow::checkIfSatisfyGuide(int kind) {
  constexpr int elements = 2, inscriptions = 3;
  if (kind == inscriptions) return hero()->isInscriptionOpen();
  return kind == elements && isElementEquipOpen(*hero()) && !hasSeenElements(*hero());
}

}  // namespace vyn
