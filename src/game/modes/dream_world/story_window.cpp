#include "base/data/lists.h"
#include "base/pictures/effect.h"
#include "game/campus/dormitory/dorm_tables.h"
#include "game/guide/story/talk_window.h"
#include "game/modes/dream_world/dream_world.h"
#include "game/modes/dream_world/explore_window.h"
#include "game/ui/window.h"
#include "names/event.h"

namespace vyn {
namespace {

// One dialogue of the dream world, with its choices. At the end it reports the lines that were
// shown as the outcome of the map's event. Its params:
//
//   dialogueID
//   notSendMid   it belongs to no event
//   showBG       over a picture of its own
//   callback     at the end
class DreamWorldStoryWindow : public TalkWindow {
  void willOpen(const Value& params) override {
    TalkWindow::willOpen(params);
    params_ = params;
    line_ = nth(lines_.getStoryIDsByDialogueID(params["dialogueID"].toInt()), 1);
    node("bg")->setVisible(static_cast<bool>(params["showBG"]));
    onTap("touch", [this] { tap(); }, {.scale = PressScale(), .sound = "none"});
    after(1, [this] { takesTaps_ = true; });
  }

  void willClose(const Value&) override {
    showBattleWindows(true);
    events().send({event::DIALOG_COMPLETE, {}});
  }

  void tap() {
    if (!takesTaps_ || node("list")->visible()) return;
    effect_ ? onEffectEnded() : nextPlay();
  }

  void nextPlay() override { lines_.has(line_) ? update() : finish(); }

  void update() {
    dialogueIDs_.push_back(line_);
    const Place side = lines_.position(line_) == 1 ? Left : Right;
    showLine(withPlayerName(lines_.dialog(line_)));
    showName(side, withPlayerName(lines_.name(line_)));
    const Ref<Node> speaker = setPortrait(side, nth(lines_.img(line_), 1));
    lightSpeaker(side);

    const std::string& expression = tables::expression->expression(lines_.expression(line_));
    if (speaker && !expression.empty()) effect_ = createEffect(expression, 2);
    if (!effect_) return playSpeak();
    node("bottom")->setVisible(false);
    effect_->setName("effect");
    effect_->setPosition(speaker->position() + Point{side == Left ? 150.f : -150.f, 520});
    node("roles")->addChild(effect_, 2);
    effect_->play([this] { onEffectEnded(); });
  }

  void onEffectEnded() {
    if (!effect_) return;
    effect_->setVisible(false);
    std::exchange(effect_, {})->run(removeSelf());
    playSpeak();
  }

  void playSpeak() {
    const std::vector<int>& next = lines_.turnID(line_);
    const bool isChoice = next.size() > 1;
    setShown({{"bottom", true}, {"list", isChoice}, {"more", !isChoice}});
    if (!isChoice) {
      line_ = nth(next, 1);
      return;
    }
    list("list")->show(next, [this](LayoutHost& cell, int option) {
      cell.setTexts({{"txt", withPlayerName(lines_.buttonChoose(option))}});
      cell.onTap("btn", [this, option] {
        node("list")->setVisible(false);
        line_ = option;
        nextPlay();
      });
    });
  }

  void finish() {
    DreamWorld& dream = model<DreamWorld>();
    DreamWorld::MapInfo& info = dream.getMapInfo();
    if (!params_["notSendMid"] && info.grid_id) {
      info.extra_data = {{"dialogue_ids", dialogueIDs_}, {"story_id", params_["dialogueID"]}};
      dream.dealEvent(info, {dream, [] {
                               withWindow<DreamWorldExploreWindow>(
                                   "dream_world_explore", [](auto& map) { map.gridEvent(); });
                             }});
    }
    params_["callback"]();
    close();
  }

  const DreamWorldStoryTable& lines_ = *tables::dreamWorldStoryTable;
  Value params_;
  int line_ = 0;  // the one that is shown; once that waits for a tap, the next
  std::vector<int> dialogueIDs_;
  Ref<SpineEffect> effect_;  // while it plays
  bool takesTaps_ = false;
};
WINDOW(DreamWorldStoryWindow)

}  // namespace
}  // namespace vyn
