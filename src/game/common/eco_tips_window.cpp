#include "base/tables/gift.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/windows/base_window.h"
#include "engine/label.h"
#include "engine/sound.h"
#include "engine/sprite.h"

namespace vyn {
namespace {

// The window "eco_tips": what a kind of money is good for. Its params are `name`, `des`, `num`,
// `backendName` (the money's name in the eco_type table) and `noBlock` for an opener that closes it
// by itself.
class EcoTipsWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    sound().play(tables::sound->getSound("ui_tips"));
    picture("item")->setPicture(tables::ecoType->getEcoPath(params["backendName"].text()));
    setTexts({{"name", params["name"]},
              {"num", tr("HAS_NUM", params["num"].integer())},
              {"desc", params["des"]}});
    const float height = label("desc")->contentSize().height + 120;
    const Size panel{node("container")->contentSize().width, height};
    setContentSize(panel);
    node("container")->setContentSize(panel);
    node("head")->setPosition(0, height);
    // Any tap closes it, also one on the panel.
    if (!params["noBlock"]) addBlockLayer({.color = {0, 0, 0, 0}, .z = 2});
  }
};

WINDOW(EcoTipsWindow)

}  // namespace
}  // namespace vyn
