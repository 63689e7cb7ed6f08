#include "game/start/loading_games/bridge_game.h"

#include <cmath>

#include "base/tables/translation.h"
#include "base/text/format.h"
#include "engine/scene/action.h"
#include "engine/widgets/button.h"

namespace vyn {
namespace {

std::string picture(std::string_view name) { return format("images/loading_games/%s.png", name); }

// The score grows by quarters, and is shown without trailing zeros: 20, 20.25.
std::string distance(float score) {
  std::string text = format("%.2f", score);
  text.erase(text.find_last_not_of('0') + 1);
  if (text.ends_with('.')) text.pop_back();
  return text;
}

Ref<Label> makeText(Point place, Color color) {
  Ref<Label> label = make<Label>();
  label->setAnchor(0, 0.5f);
  label->setPosition(place);
  label->setTextColor(color);
  return label;
}

}  // namespace

BridgeGame::BridgeGame()
    : world_(make<Node>()),
      floors_(make<Node>()),
      bridge_(make<Sprite>(picture("bridge1"))),
      hero_(make<Skeleton>("skeletons/heroes/pip/pip")),
      score_(make<Label>()),
      board_(make<Node>()) {
  const Size size = contentSize();
  Ref<Sprite> ground = make<Sprite>(picture("game_bg"));
  ground->setName("ground");
  ground->setContentSize(size);
  ground->touch().listen([this](Touch& touch) {
    if (touch.phase == Touch::Phase::Began) walk_.press();
    if (touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Cancelled) {
      walk_.release();
    }
  });
  addChild(ground);
  world_->addChild(floors_);
  world_->addChild(hero_);
  bridge_->setSlice(3, 3, 3, 3);
  bridge_->setAnchor(0.5f, 0);
  world_->addChild(bridge_);
  addChild(world_);

  Ref<Sprite> tip = make<Sprite>(picture("show_tip"));
  tip->setAnchor(0.5f, 0.5f);
  tip->setPosition(size.width / 2, size.height - 60);
  addChild(tip);
  Ref<Sprite> plate = make<Sprite>(picture("label_back"));
  plate->setAnchor(0.5f, 1);
  plate->setPosition(1180, 700);
  score_->setAnchor(0.5f, 0.5f);
  score_->setPosition(plate->contentSize().width / 2, plate->contentSize().height / 2);
  plate->addChild(score_);
  addChild(plate);

  board_->setPosition(size.width / 2, size.height / 2);
  addChild(board_, 1);
}

void BridgeGame::play() {
  walk_ = BridgeWalk();
  shownFrom_ = -1;
  isWalking_ = false;
  hero_->play("idle", true);
  score_->setText("0");
  show();
  steps_ = every(1.0 / BridgeWalk::stepsPerSecond, [this] { step(); });
}

void BridgeGame::step() {
  walk_.step();
  show();
  if (walk_.isOver()) openBoard();
}

void BridgeGame::show() {
  showFloors();
  world_->setPosition(-walk_.scrolled(), 0);
  const BridgeWalk::Bridge& bridge = walk_.bridge();
  bridge_->setPosition(bridge.foot, BridgeWalk::surface);
  bridge_->setContentSize({24, bridge.length});
  bridge_->setRotation(bridge.angle);
  hero_->setPosition(walk_.heroX(), walk_.heroY());
  if (isWalking_ != walk_.isWalking()) {
    isWalking_ = walk_.isWalking();
    hero_->setToSetupPose();
    hero_->play(isWalking_ ? "run" : "idle", true);
  }
  if (walk_.score() > 10 && std::fmod(walk_.score(), 10.f) < 1) showScore();
}

void BridgeGame::showFloors() {
  if (shownFrom_ == walk_.groups()[0].origin) return;
  shownFrom_ = walk_.groups()[0].origin;
  floors_->removeAllChildren();
  for (const BridgeWalk::Group& group : walk_.groups()) {
    for (const BridgeWalk::Block& block : group.blocks) {
      Ref<Sprite> floor = make<Sprite>(picture(format("floor%d", block.kind)));
      floor->setPosition(group.origin + block.start, 0);
      floors_->addChild(floor);
    }
  }
}

void BridgeGame::showScore() { score_->setText(distance(walk_.score())); }

void BridgeGame::openBoard() {
  steps_.cancel();
  showScore();
  const bool hasRecord = record_ > 0;
  const float line = hasRecord ? 200 : 170;
  const Size size{450, 300};

  Ref<Sprite> box = make<Sprite>(picture("box"));
  box->setSlice(44, 44, 44, 44);
  box->setContentSize(size);
  box->setAnchor(0.5f, 0.5f);
  Ref<Sprite> title = make<Sprite>(picture("label_end"));
  title->setAnchor(0.5f, 0.5f);
  title->setPosition(size.width / 2, size.height);
  box->addChild(title);
  auto addLine = [&](std::string_view key, float score, float y) {
    Ref<Label> name = makeText({50, y}, {84, 58, 52});
    name->setText(tr(key));
    box->addChild(name);
    Ref<Label> number = makeText({230, y}, {192, 99, 43});
    number->setText(distance(score));
    box->addChild(number);
  };
  addLine("CURRENT_SCORE", walk_.score(), line);
  if (hasRecord) addLine("RECORD_SCORE", record_, 140);
  if (walk_.score() > record_) {
    Ref<Sprite> badge = make<Sprite>(picture("new_record"));
    badge->setAnchor(0.5f, 0.5f);
    badge->setPosition(380, line);
    box->addChild(badge);
  }
  Ref<Button> replay = make<Button>(picture("middle_button1"), picture("middle_button2"));
  replay->setName("replay");
  replay->setPosition(size.width / 2, 60);
  replay->onTap([this] { closeBoard(); });
  Ref<Sprite> sign = make<Sprite>(picture("label_replay"));
  sign->setAnchor(0.5f, 0.5f);
  sign->setPosition(replay->contentSize().width / 2, replay->contentSize().height / 2);
  replay->addChild(sign);
  box->addChild(replay);

  board_->removeAllChildren();
  board_->addChild(box);
  board_->stopActions();
  board_->setScale(0);
  board_->run(ease(Ease::BackOut, scaleTo(0.3, 1)));
}

// The board may still be opening, or have been tapped before.
void BridgeGame::closeBoard() {
  board_->stopActions();
  board_->run(sequence(ease(Ease::BackIn, scaleTo(0.3, 0)), call([this] {
                         board_->removeAllChildren();
                         record_ = std::max(record_, walk_.score());
                         play();
                       })));
}

}  // namespace vyn
