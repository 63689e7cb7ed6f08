#include "game/events/minigames/fish/fights/fish_battle_window.h"

#include "base/pictures/effect.h"
#include "base/pictures/placing.h"
#include "base/text/marked_text.h"
#include "base/windows/base_scene.h"
#include "game/battle/view/bar_motion.h"
#include "game/events/minigames/fish/fights/fish_pictures.h"
#include "game/events/minigames/fish/fights/fish_table.h"
#include "game/ui/window.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

constexpr std::string_view effects = "skeletons/ui_effect/activity_fish_fight/";
constexpr int redFrame = 6, blueFrame = 3;  // qualities in the colours of the sides' marks

// The node's name for a side, such as "name_1".
std::string of(std::string_view what, int side) {
  return std::string(what) + (side == TeamType::A ? "1" : "2");
}

}  // namespace

WINDOW(FightFishBattleWindow)

void FightFishBattleWindow::willOpen(const Value& params) {
  const Ref<Node> frame = node("list");
  messages_ = make<ListView>(frame->contentSize());
  frame->addChild(messages_);
  onTap("return_btn", [this] { leave(); }, {.sound = "ui_close_window"});

  const int fish[] = {params["fighterATableID"].toInt(), params["fighterBTableID"].toInt()};
  for (int side : {TeamType::A, TeamType::B}) {
    const int id = fish[side - 1];
    setTexts({{of("name_", side), tables::activityFish->name(id)}});
    const bool isRed = side == TeamType::A;
    showFishIcon(*node(isRed ? "bg_red" : "bg_blue"), id, false, isRed ? redFrame : blueFrame);
    showFishSkill(*node(of("node_skill_", side)), id);
    setHPProgress(1, side);
  }
  if (Ref<SpineEffect> reef = createEffect(std::string(effects) + "zhandouchangjing")) {
    reef->play({}, true, {}, "texiao01");
    node("bg")->addChild(reef);
  }
}

void FightFishBattleWindow::addMessage(const std::string& text, int side) {
  constexpr float line = 28, left = 49, mark = 29;
  const std::vector<std::string> lines = split(text);
  const float height = line * static_cast<float>(lines.size());
  Ref<Node> message = make<Node>();
  message->setContentSize({messages_->contentSize().width, height});
  float y = height - line / 2;
  if (side) {
    const char* color = side == TeamType::A ? "red" : "blue";
    addPicture(*message, format("windows/fight_fish_battle/block_%s.png", color), {0.5f, 0.5f},
               {mark, y});
  }
  for (const std::string& words : lines) {
    Node& row = message->add(getColorlabel({.size = 18, .color = {222, 230, 240}}, words));
    row.setAnchor(0, 0.5f);
    row.setPosition(left, y);
    y -= line;
  }
  messages_->push(message);
  messages_->scrollTo(messages_->lastPosition());
}

void FightFishBattleWindow::setHPProgress(double fraction, int side) {
  const std::string bar = of("hp_", side);
  setShown({{bar + "_green", fraction >= 0.5},
            {bar + "_yellow", fraction >= 0.25 && fraction < 0.5},
            {bar + "_red", fraction < 0.25}});
  for (const char* color : {"_green", "_yellow", "_red"}) {
    setBarProgress(*node<Gauge>(bar + color), fraction, true);
  }
}

void FightFishBattleWindow::addEndEffect() {
  static constexpr double farewell = 30;
  auto wait = [this] { after(farewell, [this] { leave(); }); };
  const Ref<SpineEffect> blow = createEffect(std::string(effects) + "ko");
  if (!blow) return wait();
  const Size stage = stageSize();
  blow->setPosition(stage.width / 2, stage.height / 2 + 150);
  addChild(blow, 10);
  blow->play(wait, false, {}, "texiao01");
}

void FightFishBattleWindow::leave() {
  if (const Ref<BaseScene> scene = director().runningScene().as<BaseScene>()) scene->leave();
}

}  // namespace vyn
