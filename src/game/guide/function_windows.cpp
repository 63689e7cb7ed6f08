#include "base/assets/asset_loader.h"
#include "base/data/lists.h"
#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/function_open.h"
#include "game/home/home_button.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"

// The windows that announce a part of the game that has opened.
namespace vyn {
namespace {

// A row names a picture of its own, or gives the path of the function's icon.
void showFunctionPicture(Node& place, int function) {
  const std::string& name = tables::functionOpen->functionPic(function);
  const bool isPath = name.find('/') != name.npos;
  place.removeAllChildren();
  if (name.empty()) return;
  Node& picture = place.add(make<SpriteLoader>(
      isPath ? name : "windows/function_show/" + name + ".png", DefaultImageType::COMMON_TITLE,
      SpriteLoader::Settings{.fitNode = &place}));
  picture.setAnchor(0.5f, 0.5f);
  picture.setPosition(middleOf(place));
}

// The name of the home screen's button that leads to it; empty for none.
std::string homeButtonOf(int function) {
  switch (function) {
    case FunctionID::MISSION:
      return "task";
    case FunctionID::EVOLVE:
      return "heroes";
    case FunctionID::SHOP:
      return "shop";
    case FunctionID::ARENA:
      return "arena";
    case FunctionID::DUNGON:
    case FunctionID::ID_SUPER_CAMPAGIN:
      return "campaign";
  }
  for (const HomeButton& button : Registered<HomeButton>::all()) {
    if (button.function == function) return button.placeName();
  }
  return "";
}

}  // namespace

// "function_show": light gathers, and the function `funcID` appears in it. Any tap closes it.
class FunctionShowWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int function = params["funcID"].toInt();
    onTap("background", [this] { close(); }, {.scale = PressScale(), .sound = "ui_close_window"});
    showFunctionPicture(*node("pic_pos"), function);
    setTexts({{"name", tables::functionOpen->name(function)},
              {"txt", tables::functionOpen->functionDesc(function)}});
    variant_ = "texiao0" + std::to_string(tables::functionOpen->fxNum(function));
    gathering_ = addEffect("pic1_pos", 1);
    halo_ = addEffect("pic1_pos", 1);
    rays_ = addEffect("pic2_pos", 2);
    sparks_ = addEffect("pic3_pos", 3);
    every(director().frameInterval(), [this] { showFrame(totalCount_++); });
  }

  Ref<SpineEffect> addEffect(std::string_view place, int number) {
    const Ref<SpineEffect> effect =
        createEffect(format("skeletons/ui_effect/function_show/gongnengtanchuang%d", number));
    if (effect) node(place)->add(effect).setVisible(false);
    return effect;
  }

  void showFrame(int frame) {
    constexpr int gathered = 15, revealed = 36;
    auto begin = [](const Ref<SpineEffect>& effect, std::string_view animation) {
      if (!effect) return;
      effect->setVisible(true);
      effect->play({}, true, {}, animation);
    };
    if (frame == 0) {
      begin(gathering_, "texiao01");
    } else if (frame == gathered + 1) {
      setShown({{"pic_pos", true}, {"name", true}, {"txt", true}});
      begin(rays_, variant_);
      begin(sparks_, "texiao");
    } else if (frame == revealed + 1) {
      begin(halo_, "texiao02");
    } else if (frame == revealed + 2 && gathering_) {
      gathering_->setVisible(false);
    }
  }

  Ref<SpineEffect> gathering_, halo_, rays_, sparks_;
  std::string variant_;
  int totalCount_ = 0;
};
WINDOW(FunctionShowWindow)

// "function_open": shows the functions `open_ids` one after the other. With each tap a light flies
// to where that one is found at home. Its `callback` runs once it has closed.
class FunctionOpenWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    openIDs_ = params["open_ids"].integers();
    callback_ = params["callback"];
    start_ = node("effect_container")->position();
    if (openIDs_.empty()) return;
    addBlockLayer({.closes = false});
    Sprite& light = node("effect_container")->add(make<Sprite>());
    light.setAnchor(0.5f, 0.5f);
    light.setScale(2.6f);
    light.run(forever(animate(loadAnimation("zhanduo01fla.swf/"))));
    show();
  }

  void didOpen(const Value&) override {
    if (openIDs_.empty()) return close();
    onTap("touch_layer", [this] { fly(); }, {.scale = PressScale()});
  }

  void didClose(const Value&) override {
    std::vector<int>& known = selfPlayer().funcIDs;
    for (int id : openIDs_) {
      if (!isInTable(known, id)) known.push_back(id);
    }
    StoryData::get().persist();
    if (callback_) callback_();
  }

  void show() {
    const int function = openIDs_[index_];
    setShown({{"touch_layer", true}, {"bg", true}, {"icon_container", true}});
    setTexts({{"name", tables::functionOpen->name(function)},
              {"desc", tables::functionOpen->functionDesc(function)}});
    showFunctionPicture(*node("icon_container"), function);
    Node& light = *node("effect_container");
    light.stopActions();
    light.setPosition(start_);
    light.setScale(1);
  }

  void fly() {
    constexpr double seconds = 0.5;
    setShown({{"touch_layer", false}, {"bg", false}, {"icon_container", false}});
    node("effect_container")->setScale(0.5f);
    node("effect_container")->run(ease(Ease::SineIn, moveTo(seconds, target())));
    after(seconds, [this] {
      if (++index_ == openIDs_.size()) return close();
      show();
    });
  }

  // Without a button the light stays where it is.
  Point target() const {
    const std::string name = homeButtonOf(openIDs_[index_]);
    for (const Ref<BaseWindow>& window : WindowManager::get().windows()) {
      const Ref<Node> button = window->getButtonByName(name);
      if (!button || !window->name().starts_with("main_scene_")) continue;
      return background()->fromWorld(button->toWorld(middleOf(*button)));
    }
    return start_;
  }

  std::vector<int> openIDs_;
  size_t index_ = 0;
  Point start_;
  Value callback_;
};
WINDOW(FunctionOpenWindow)

}  // namespace vyn
