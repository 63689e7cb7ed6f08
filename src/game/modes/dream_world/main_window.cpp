#include "game/modes/dream_world/main_window.h"

#include "base/figures/hero_animation.h"
#include "base/tables/misc.h"
#include "engine/scene/director.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/state/player/redmark.h"
#include "game/ui/window.h"
#include "names/DreamWorldType.h"
#include "names/RuleStyle.h"
#include "names/event.h"

namespace vyn {

bool HotAreaWindow::isEventPossibleOnNode(const Corners& points, float x, float y) {
  bool left = true, right = true;
  for (size_t i = 0; i < points.size(); ++i) {
    const Point from = points[i], to = points[(i + 1) % points.size()];
    const float side = (to.x - from.x) * (y - from.y) - (to.y - from.y) * (x - from.x);
    left &= side >= 0;
    right &= side <= 0;
  }
  return left || right;
}

void HotAreaWindow::armHotArea(std::string_view name, Corners corners,
                               std::function<void()> action) {
  Node& picture = *node(name);
  const auto isInside = [this, corners](Point world) {
    // The background stands in the middle of the stage.
    const Size size = background()->contentSize();
    const Point own = background()->fromWorld(world);
    return isEventPossibleOnNode(corners, own.x + (director().designSize().width - size.width) / 2,
                                 own.y + (director().designSize().height - size.height) / 2);
  };
  picture.touch().setSwallow(false);
  picture.touch().listen([&picture, isInside, action](Touch& touch) {
    const bool inside = isInside(touch.point);
    if (touch.phase == Touch::Phase::Began && !inside) return touch.pass();
    if (touch.phase == Touch::Phase::Began) return picture.setScale(0.9f);
    if (touch.phase != Touch::Phase::Moved || !inside) picture.setScale(1);
    if (touch.phase == Touch::Phase::Ended && inside) action();
  });
}

void HotAreaWindow::didClose(const Value&) { dispatchEvent(event::MAIN_SCENE_ACTION_START); }

// -- The entrance

WINDOW(DreamWorldMainWindow)

void DreamWorldMainWindow::willOpen(const Value&) {
  addTopSidebar(*this);
  armHotArea("img_start", {{{63, 52}, {63, 632}, {697, 632}, {788, 52}}}, [this] { start(); });
  armHotArea("img_achievement", {{{785, 303}, {730, 628}, {1222, 628}, {1222, 303}}},
             [this] { openWindow("dream_world_task"); });
  armHotArea("img_rule", {{{820, 63}, {792, 268}, {1222, 268}, {1222, 63}}}, [this] {
    openWindow("new_text_rule", {{"rule", "ACTIVITY_DREAMWORLD_RULE_TEXT"},
                                 {"title_name", "ACTIVITY_DREAMWORLD_RULE_TITLE"},
                                 {"style", RuleStyle::BLUE}});
  });
  listen(event::BACKEND_REDMARK, *this, [this](const Event&) { showStateSoon(); });
  follow(model<DreamWorld>());
}

static bool hasDreamAwards() { return model<Redmark>().isRedmark(dreamWorldFunction, 1); }

void DreamWorldMainWindow::showState() {
  const DreamWorld& dream = model<DreamWorld>();
  setShown({{"img_start_2", dream.floor() == 2},
            {"img_start_3", dream.floor() == 3},
            {"text_start", dream.mapType <= 0},
            {"text_continue", dream.mapType > 0},
            {"red_point", hasDreamAwards()}});
  label("left_time")
      ->setText(std::to_string(dream.ticketNum) +
                tr("DREAM_WORLD_TEXT_18", dream.baseInfo["energy_cost"].toInt(),
                   tables::misc->getValue("dreamworld_energy2ticket_num").toInt()));
}

void DreamWorldMainWindow::continueWalk() {
  model<DreamWorld>().getMap(ifOk([this] { openWindow("dream_world_explore"); }));
}

void DreamWorldMainWindow::start() {
  if (model<DreamWorld>().mapType > 0) return continueWalk();
  if (model<DreamWorld>().ticketNum > 0) return openWindow("dream_world_select_mode");
  toast(tr("DREAM_WORLD_TEXT_2"));
}

namespace {

// Story or challenge: either begins with the same dialogue.
class DreamWorldSelectModeWindow : public HotAreaWindow {
  static constexpr int openingDialogue = 100000, storyFigure = 11002, challengeFigure = 11001;

  void willOpen(const Value&) override {
    addFigure("node_hero_1", storyFigure);
    addFigure("node_hero_2", challengeFigure).flipX(true);
    armHotArea("img_story", {{{154, 100}, {154, 678}, {650, 678}, {590, 100}}},
               [this] { choose(DreamWorldType::STORY); });
    armHotArea("img_challenge", {{{625, 100}, {690, 678}, {1118, 678}, {1118, 100}}},
               [this] { choose(DreamWorldType::CHALLENGE); });
    onTap("text_close", [this] { close(); });
  }

  HeroAnimation& addFigure(std::string_view place, int id) {
    HeroAnimation& figure = node(place)->add(make<HeroAnimation>(id, id));
    figure.idle();
    return figure;
  }

  void choose(int kind) {
    const auto start = [this, kind] {
      // The reply comes when this window has gone.
      withWindow("dream_world_main", [kind](BaseWindow& main) {
        model<DreamWorld>().startExplore(kind, main.ifOk([] {
          vyn::openWindow("dream_world_explore", {{"showOpenStory", true}});
        }));
      });
      close();
    };
    openWindow("dream_world_story", {{"notSendMid", true},
                                     {"showBG", true},
                                     {"dialogueID", openingDialogue},
                                     {"callback", start}});
  }
};
WINDOW(DreamWorldSelectModeWindow)

void loadDreamWorld(Done done) { model<DreamWorld>().loadInfo(done); }

const Registered<Feature> wayToDreamWorld{
    {.name = "dream_world_main", .function = dreamWorldFunction, .load = loadDreamWorld}};

const Registered<HomeButton> dreamButton{{.id = "dream_world",
                                          .place = "wonders",
                                          .order = 10,
                                          .text = "DREAM_WORLD",
                                          .picture = "images/icon/function/dream_world.png",
                                          .function = dreamWorldFunction,
                                          .feature = "dream_world_main",
                                          .hasNews = hasDreamAwards}};

const Registered<ReopenAfterBattle> dreamAfterBattle{
    {.names = {"dream_world_main"}, .load = loadDreamWorld, .open = [](auto&, auto&) {
       openWindow("dream_world_main");
       // A fight may have ended the walk.
       if (model<DreamWorld>().mapType <= 0) return;
       withWindow<DreamWorldMainWindow>("dream_world_main",
                                        [](auto& main) { main.continueWalk(); });
     }}};

}  // namespace
}  // namespace vyn
