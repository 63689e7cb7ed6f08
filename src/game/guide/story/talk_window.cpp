#include "game/guide/story/talk_window.h"

#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "engine/scene/keys.h"
#include "game/ui/icons/blink.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr std::string_view playerMark = "=playername=";

}  // namespace

void TalkWindow::willOpen(const Value&) {
  onTap("touch", [this] { nextPlay(); }, {.scale = PressScale(), .sound = "none"});
  tapWithKey(Key::Return, *node("touch"));
}

TalkWindow::Place TalkWindow::placeOf(int position) {
  return position >= 1 && position <= 3 ? static_cast<Place>(position - 1) : Nowhere;
}

void TalkWindow::showLine(const std::string& line) {
  node("talk")->setVisible(true);
  label("text")->setText(line);
  if (expression_) std::exchange(expression_, {})->removeFromParent();
}

void TalkWindow::showName(Place side, const std::string& name) {
  setShown({{"name_box1", side == Left}, {"name_box2", side == Right}});
  setTexts({{"label_name1", name}, {"label_name2", name}});
}

Ref<Node> TalkWindow::setPortrait(Place place, const std::string& path) {
  Portrait& shown = portraits_[place];
  if (shown.path == path) return shown.node;
  if (shown.node) shown.node->removeFromParent();
  shown = {path, {}};
  if (path.empty()) return {};

  const float aside = static_cast<float>(tables::misc->storyCardDistance);
  const float fromMiddle = place == Left ? -aside : place == Right ? aside : 0;
  Sprite& picture = node("roles")->add(make<SpriteLoader>(path, DefaultImageType::HOME_CARD));
  picture.setName(place == Left ? "left" : place == Right ? "right" : "middle");
  picture.setAnchor(0.5f, 0);
  picture.setPosition(node("roles")->contentSize().width / 2 + fromMiddle, 0);
  if (place == Right) picture.setScaleX(-1);  // all are drawn facing right
  startBlinking(picture, path);
  picture.setOpacity(0);
  picture.run(fadeIn(0.15));
  return shown.node = picture;
}

void TalkWindow::highlightSpeaker(Place speaker) {
  for (Place place : {Left, Right, Middle}) {
    if (!portrait(place)) continue;
    portrait(place)->setColor(place == speaker ? Color() : Color{135, 128, 165});
    portrait(place)->setZ(place == speaker);
  }
}

void TalkWindow::showExpression(Place speaker, const std::string& effect) {
  if (effect.empty() || speaker == Nowhere || !portrait(speaker)) return;
  const Ref<SpineEffect> sign = createEffect(effect, 1.6f);
  if (!sign) return;
  sign->setPosition(portrait(speaker)->position() + Point{speaker == Right ? -150.f : 150.f, 520});
  sign->play({}, true);
  expression_ = node("roles")->add(sign, 2);
}

void TalkWindow::allowSkipping() {
  node("skip")->setVisible(true);
  onTap("skip", [this] { onEnded(); });
}

void TalkWindow::offer(const std::vector<std::string>& captions,
                       std::function<void(size_t choice)> chosen) {
  constexpr float gap = 29;
  Node& area = *node("mid");
  area.removeAllChildren();
  float y = area.contentSize().height;
  for (size_t choice = 0; choice < captions.size(); ++choice) {
    BaseNode& item = addLayout(area, "windows/story/select_item");
    item.setName("choice_" + std::to_string(choice + 1));
    item.setPosition(0, y -= item.contentSize().height + gap);
    item.setTexts({{"btn_select", captions[choice]}});
    onTap(*item.node("btn_select"), [chosen, choice] { chosen(choice); });
  }
}

void TalkWindow::showBattleWindows(bool shown) {
  for (const char* name : {"battle_top", "battle_bottom"}) {
    // The window itself is shown again whenever another one comes or goes.
    withWindow(name, [shown](BaseWindow& window) { window.contentView()->setVisible(shown); });
  }
}

std::string TalkWindow::getPlayerName() {
  return selfPlayer().playerName.empty() ? " " : selfPlayer().playerName;
}

std::string TalkWindow::speakerOf(const std::string& name) {
  return name.find(playerMark) == name.npos ? name : getPlayerName();
}

std::string TalkWindow::withPlayerName(std::string line) {
  const std::string name = getPlayerName();
  for (size_t at = 0; (at = line.find(playerMark, at)) != line.npos; at += name.size()) {
    line.replace(at, playerMark.size(), name);
  }
  return line;
}

}  // namespace vyn
