#include "game/home/level_up_window.h"

#include <deque>

#include "base/models/events.h"
#include "base/models/on_login.h"
#include "base/tables/function_open.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "base/windows/window_manager.h"
#include "engine/core/singleton.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "game/state/player/player_table.h"
#include "names/event.h"

namespace vyn {
namespace {

// Shows each part of the game as it opens, in whichever scene the player is.
class Openings : public Object {
 public:
  Openings() {
    listen(event::NEW_FUNC_OPEN, *this,
           [this](const Event& event) { show(event["params"].toInt()); });
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event&) { showNext(); });
  }

 private:
  void show(int funcID) {
    if (tables::functionOpen->isPopUp(funcID) != 1) return;
    bool isShown = withWindow<LevelUpWindow>("levelup", [funcID](LevelUpWindow& window) {
      window.addFuncID({{"funcID", funcID}});
    });
    if (isShown) return;
    waiting_.push_back(funcID);
    showNext();
  }

  // One after the other.
  void showNext() {
    if (waiting_.empty() || WindowManager::get().isWindowOpen("function_show")) return;
    const int funcID = waiting_.front();
    waiting_.pop_front();
    openWindow("function_show", {{"funcID", funcID}});
  }

  std::deque<int> waiting_;
};
const OnLogin showOpenings{[](const Value&) { singleton<Openings>(); }};

}  // namespace

WINDOW(LevelUpWindow)

void LevelUpWindow::willOpen(const Value& params) {
  const Value& values = params["vals"];
  const int64_t oldLev = values["oldLev"].integer(), newLev = values["newLev"].integer();
  addBlockLayer({.color = {20, 16, 40, 225}});
  // With the new number, and after most of a victory's fanfare.
  after(0.65, [] { playSound("train_lv_up"); });
  setTexts({{"energy",
             tr("LEVEL_UP_ENERGY", values["newEnergy"].integer() - values["oldEnergy"].integer())},
            {"heroes", tr("LEVEL_UP_HEROES", tables::player->heroMaxLev(newLev))}});
  celebrate(static_cast<int>(oldLev), static_cast<int>(newLev));
  for (int id : values["newFuncIDs"].integers()) {
    if (tables::functionOpen->isPopUp(id) == 1) addFuncID({{"funcID", id}});
  }
}

void LevelUpWindow::celebrate(int oldLev, int newLev) {
  auto show = [this](double number) {
    label("level")->setText(std::to_string(std::lround(number)));
  };
  show(oldLev);
  node("badge")->setScale(0.3f);
  node("badge")->run(ease(Ease::BackOut, scaleTo(0.35, 1)));
  label("level")->run(sequence(delay(0.3), count(0.35, oldLev, newLev, show),
                               ease(Ease::SineOut, scaleTo(0.1, 1.35f)),
                               ease(Ease::SineIn, scaleTo(0.15, 1))));
}

void LevelUpWindow::addFuncID(const Value& params) {
  const int id = params["funcID"].toInt();
  if (!shown_.insert(id).second) return;
  auto entry = make<Node>();
  auto picture = make<Sprite>(tables::functionOpen->functionPic(id));
  picture->setAnchor({0.5f, 0.5f});
  auto name = make<Label>(tables::functionOpen->name(id), 20);
  name->setOutline({43, 36, 64}, 2);
  name->setPosition({0, -46});
  picture->setName("function_" + std::to_string(id));
  onTap(*picture, [this, id] {
    close([id] { vyn::openWindow("function_open", {{"open_ids", std::vector{id}}}); });
  });
  entry->addChild(picture);
  entry->addChild(name);
  entry->setScale(0);
  entry->run(sequence(delay(0.5 + 0.12 * static_cast<double>(shown_.size())),
                      ease(Ease::BackOut, scaleTo(0.25, 1))));
  node("functions")->addChild(entry);
  placeFunctions();
}

void LevelUpWindow::placeFunctions() {
  const auto& entries = node("functions")->children();
  const float gap = std::min(140.f, 700.f / static_cast<float>(entries.size()));
  node("opened")->setVisible(true);
  node("opened")->setContentSize(
      {std::max(560.f, gap * static_cast<float>(entries.size()) + 200), 108});
  float x = -gap * static_cast<float>(entries.size() - 1) / 2;
  for (const Ref<Node>& entry : entries) {
    entry->setPosition({x, 0});
    x += gap;
  }
}

}  // namespace vyn
