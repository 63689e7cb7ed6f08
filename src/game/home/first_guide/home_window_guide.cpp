// How the windows of the home screen point at their buttons.

#include "base/models/events.h"
#include "base/names/window_names.h"
#include "base/tables/function_open.h"
#include "base/tables/hero.h"
#include "base/tables/translation.h"
#include "base/windows/base_scene.h"
#include "base/windows/window_manager.h"
#include "game/guide/guide_widgets.h"
#include "game/guide/guide_window.h"
#include "game/home/bars/home_window.h"
#include "game/home/first_guide/first_guide.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr const char* homeWindows[] = {"main_scene_middle", "main_scene_top", "main_scene_bottom",
                                       "main_scene_left"};

// The button itself, or the isle or the menu behind which it is.
Ref<Node> wayToButton(const std::string& id) {
  const HomeButton* button = HomeButton::withId(id);
  const bool isOnIsle = button && button->bar == HomeBar::Picture;
  Ref<Node> found;
  for (const char* name : homeWindows) {
    withWindow(name, [&](BaseWindow& window) {
      if (!found) found = window.getButtonByName(isOnIsle ? button->placeName() : id);
    });
  }
  return found;
}

Ref<Node> nextTapTo(const std::string& id) {
  Ref<Node> inMenu;
  withWindow("home_menu", [&](BaseWindow& menu) { inMenu = menu.find(id); });
  return inMenu ? inMenu : wayToButton(id);
}

constexpr const char* gold = "coin_btn";  // is no HomeButton

std::string buttonOfFunction(int function) {
  if (function == FunctionID::ID_GOLD_HAND) return gold;
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.function == function && button.exists()) return button.id;
  }
  return "";
}

std::string_view windowBehind(const std::string& button) {
  if (button == gold) return WindowName::goldenHand;
  const HomeButton* known = HomeButton::withId(button);
  return known ? known->featureName() : std::string_view();
}

// Stays with a button, even when its bar is rebuilt, and lets touches through to it.
class HomeHand : public Node {
 public:
  HomeHand(std::string button, const std::string& text, int id)
      : id(id), button_(std::move(button)) {
    hand_->setText(text, {});
    addChild(hand_);
    setAnchor(0.5f, 0.5f);
    setVisible(false);
    eachFrame([this](double) { follow(); });
  }
  const int id;  // of the function or the hero

 private:
  void follow() {
    const Ref<Node> button = wayToButton(button_);
    setVisible(button && button->isShown());
    if (!visible()) return;
    const Rect bounds = button->worldBounds();
    const Point middle = parent()->fromWorld(bounds.middle());
    setContentSize({bounds.width, bounds.height});
    setPosition(middle);
    hand_->setPosition(bounds.width / 2, bounds.height / 2);
    // There is no room for the hand below the bottom bar, nor beside the right one.
    const bool isAtBottom = middle.y < 100;
    const bool isAtRight = middle.x > stageSize().width - 100;
    hand_->contentView()->setScale(isAtRight ? -1 : 1, isAtBottom ? -1 : 1);
    placeBubble(middle, isAtBottom ? 110 : 60);
  }

  // At this height above the button's middle, but kept on the screen.
  void placeBubble(Point middle, float above) {
    Node& bubble = *hand_->node("tip_container");
    const Size size = bubble.contentSize(), stage = stageSize();
    const float left = std::clamp(middle.x - size.width / 2, 8.f, stage.width - size.width - 8);
    constexpr float topBars = 90;
    const bool isBelow = middle.y + above + size.height > stage.height - topBars;
    bubble.setPosition(left - middle.x, isBelow ? -110 - size.height : above);
    Node& tail = *bubble.find("tip_arrow");
    tail.setPosition(middle.x - left, isBelow ? size.height + 8 : -8);
    tail.setRotation(isBelow ? 180 : 0);
  }

  std::string button_;
  Ref<GuideHand> hand_ = make<GuideHand>();
};

std::string handName(std::string_view button) { return "hand_" + std::string(button); }

}  // namespace

void HomeWindow::playGuide() {
  StoryData& story = StoryData::get();
  const Lesson* lesson = lessonAt(story.getGuideID());
  if (!lesson || lesson->button.empty()) return;
  const bool isOnIsle = HomeButton::withId(lesson->button)->bar == HomeBar::Picture;
  showGuideWnd([lesson] { return nextTapTo(lesson->button); },
               {.hand = isOnIsle ? Side::Right : Side::Above, .tip = {640, 300}});
  story.setGuideID(lesson->next);
}

void HomeWindow::playFunctionGuide(int id) {
  StoryData& story = StoryData::get();
  if (story.getGuideID() < GuideStoryType::GUIDE_END) return;
  if (tables::hero->hasHero(id)) {
    return showGuideHand("heroes", tr("GUIDE_CAN_SUMMON", tables::hero->name(id)), id);
  }
  // The arena shows the first fight itself.
  if (id == FunctionID::ID_ARENA && !story.awaitsVisit()) {
    story.setGuideID(GuideStoryType::GUIDE_ARENA_START, true);
    story.persist();
  }
  showGuideHand(buttonOfFunction(id), tr("GUIDE_FUNCTION_OPEN", tables::functionOpen->name(id)),
                id);
}

// One hand at a time. The function of a hand that gives way still waits for its turn.
void HomeWindow::showGuideHand(const std::string& button, const std::string& text, int id) {
  updateButtons();  // one that has just opened comes with the next frame
  const Ref<Node> target = wayToButton(button);
  // The left bar is asked for no guides: the top one, which lies above it, shows them.
  const HomeButton* known = HomeButton::withId(button);
  const HomeBar bar = known && known->bar != HomeBar::Left ? known->bar : HomeBar::Right;
  if (!target || bar != bar_) return;
  for (const char* name : homeWindows) {
    withWindow<HomeWindow>(name, [](HomeWindow& window) {
      if (const Ref<Node> hand = std::exchange(window.hand_, {})) hand->removeFromParent();
    });
  }
  hand_ = make<HomeHand>(button, text, id);
  hand_->setName(handName(button));
  addChild(hand_, 1);
  onTap(*hand_, [this, button] { after(0, [this, button] { removeGuideHand(button); }); },
        {.swallow = false, .scale = PressScale(), .sound = "none"});
}

void HomeWindow::removeGuideHand(std::string_view button) {
  if (!hand_ || hand_->name() != handName(button)) return;
  StoryData::get().removeFuncID(hand_.as<HomeHand>()->id);
  std::exchange(hand_, {})->removeFromParent();
  for (int waiting : std::vector(StoryData::get().getFuncIDs())) {
    dispatchEvent(event::PLAY_FUNC_GUIDE,
                  {{"params", {{"guide_id", GuideStoryType::OPEN_FUNCTION_START + waiting}}}});
  }
}

void HomeWindow::endFunctionGuide(std::string_view window) {
  // The hero who could be summoned may have come another way.
  withWindow<HomeWindow>("main_scene_bottom", [](HomeWindow& home) {
    if (home.hand_ && selfPlayer().getHeroIgnoreAwaken(home.hand_.as<HomeHand>()->id))
      home.removeGuideHand("heroes");
  });
  for (int waiting : std::vector(StoryData::get().getFuncIDs())) {
    const std::string button = buttonOfFunction(waiting);
    if (windowBehind(button) != window) continue;
    for (const char* name : homeWindows) {
      withWindow<HomeWindow>(name, [&](HomeWindow& home) { home.removeGuideHand(button); });
    }
    StoryData::get().removeFuncID(waiting);
  }
}

}  // namespace vyn
