#include "base/pictures/placing.h"
#include "base/windows/base_scene.h"
#include "base/windows/scenes.h"
#include "base/windows/tied.h"
#include "game/heroes/classic_view/hero_view_layers.h"
#include "game/ui/window.h"
#include "names/HeroDataSortType.h"
#include "names/HeroViewMode.h"
#include "names/event.h"

namespace vyn {
namespace {

// "hero": the heroes of the param `player` in one of two layouts, as `viewConf` says:
// {modeSwitchEnabled, viewMode, sortType}. It sends EXIT_HERO on itself when the player leaves.
class HeroWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Value& conf = params["viewConf"];
    view_->player = viewedPlayer(params);
    view_->modeSwitchEnabled = static_cast<bool>(conf["modeSwitchEnabled"]);
    view_->viewMode = conf["viewMode"].toInt(HeroViewMode::SINGLE_VIEW);
    view_->sortType = conf["sortType"].toInt();

    const std::string title =
        view_->isOwn() ? "" : tr("CLASSIC_VIEW_OF", view_->player->playerName);
    addTopSidebar(*this, {.title = title, .back = [this] {
                            events().send({event::EXIT_HERO, {}});
                          }});
    setShown({{"btn_mode", view_->modeSwitchEnabled}});
    onTap("btn_mode", [this] {
      view_->viewMode = isGrid() ? HeroViewMode::SINGLE_VIEW : HeroViewMode::LIST_VIEW;
      showLayer();
      layer_->refresh();
    });
    listen(event::HERO_UPDATE_COMPLETE, *this, [this](const Event&) { refresh(); });
    listen(event::HERO_ADDED, *this, [this](const Event&) { refresh(); });
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event& event) {
      const std::string closed = event["windowName"].text();
      if (isRunning() && (closed == "hero_slots_expand" || closed == "hero_collect")) refresh();
    });
    showLayer();
  }

  void showState() override { refresh(); }

  void didOpen(const Value&) override {
    const Ref<HeroSingleViewLayer> single = layer_.as<HeroSingleViewLayer>();
    if (single && view_->isOwn() && single->isDuringHeroGuide()) single->playGuide();
  }

  bool isGrid() const { return view_->viewMode == HeroViewMode::LIST_VIEW; }

  void showLayer() {
    node("body")->removeAllChildren();
    layer_ = isGrid() ? Ref<HeroViewLayer>(make<HeroListViewLayer>(view_))
                      : make<HeroSingleViewLayer>(view_);
    node("body")->addChild(layer_);
    setTexts({{"btn_mode", tr(isGrid() ? "CLASSIC_VIEW_SINGLE" : "CLASSIC_VIEW_LIST")}});
  }

  void refresh() {
    if (view_->heroID > 0 && !view_->selectedHero()) view_->heroID = layer_->getNextHeroID();
    layer_->refresh();
  }

  Ref<HeroView> view_ = make<HeroView>();
  Ref<HeroViewLayer> layer_;
};
WINDOW(HeroWindow)

// Loads a player's heroes and shows them in the window "hero", whose params it takes. Without any,
// it shows the player's own. The requests show the loading sign themselves; another one of the
// scene's would cover their offer to retry.
class HeroScene : public BaseScene {
 public:
  explicit HeroScene(const Value& params) : player_(viewedPlayer(params)) {
    viewConf_ = !params.empty() ? params["viewConf"]
                                : Value{{"modeSwitchEnabled", true},
                                        {"viewMode", HeroViewMode::SINGLE_VIEW},
                                        {"sortType", HeroDataSortType::BY_LEVEL}};
    const Size stage = stageSize();
    addPicture(*this, "images/scene_bg.png", {0.5f, 0.5f}, {stage.width / 2, stage.height / 2});
  }

  void onEnterTransitionFinish() override {
    BaseScene::onEnterTransitionFinish();
    player_->loadHeros(heroRequestFor(*player_), andThen([this] { loadEssences(); }));
  }

 private:
  // It goes on whether the request has succeeded or not.
  Done andThen(std::function<void()> next) {
    return {*this, [this, next](int code, const Value&) {
              if (!isRunning()) return;
              hasFailed_ |= code != error::OK;
              next();
            }};
  }

  void loadEssences() {
    if (player_.get() != &selfPlayer()) return showHeroes();
    selfPlayer().loadEssences(andThen([this] { showHeroes(); }));
  }

  void showHeroes() {
    const Ref<BaseWindow> window =
        openWindow("hero", {{"viewConf", viewConf_}, {"player", player_}});
    if (window) window->events().listen(event::EXIT_HERO, *this, [this](const Event&) { leave(); });
    if (hasFailed_ || !window) errorAlert({}, {}, tied(*this, [this] { leave(); }));
  }

  Ref<Player> player_;
  Value viewConf_;
  bool hasFailed_ = false;
};
SCENE(HeroScene)

}  // namespace
}  // namespace vyn
