#include "game/start/startup_alert.h"

#include "engine/scene/action.h"
#include "engine/scene/sprite.h"

namespace vyn {
namespace {

constexpr Size boxSize{450, 283};
constexpr double openingTime = 0.3;

Ref<Button> makeButton() {
  Ref<Button> button = make<Button>("images/update_btn_yes.png");
  button->title().setAnchor(0.5f, 0.45f);
  button->title().setFontSize(30);
  button->title().setShrinkWidth(150);
  button->title().setOutline({43, 36, 64}, 2.5f);
  return button;
}

}  // namespace

StartupAlert::StartupAlert() : text_(make<Label>("", 28)), yes_(makeButton()), no_(makeButton()) {
  setAnchor(0.5f, 0.5f);
  setContentSize(boxSize);
  setVisible(false);
  setName("startup_alert");
  touch().setSwallow(true);

  Ref<Sprite> frame = make<Sprite>("images/update_alert_bg.png");
  frame->setSlice(40, 40, 40, 40);
  frame->setContentSize(boxSize);
  addChild(frame);
  text_->setName("text");
  text_->setTextColor({84, 58, 52});
  text_->setAnchor(0.5f, 0.5f);
  text_->setContentSize({390, 150});
  text_->setAlign(Align::Center, VerticalAlign::Middle);
  text_->setPosition(boxSize.width / 2, 178);
  addChild(text_);
  yes_->setName("yes");
  yes_->onTap([this] { press(true); });
  addChild(yes_);
  no_->setName("no");
  no_->setPosition(boxSize.width / 2 - 98, 64);
  no_->onTap([this] { press(false); });
  addChild(no_);
}

void StartupAlert::ask(Question question) {
  if (visible()) return;
  question_ = std::move(question);
  takesAnswers_ = true;
  text_->setText(question_.text);
  yes_->setTitle(question_.yes);
  no_->setTitle(question_.no);
  no_->setVisible(!question_.no.empty());
  yes_->setPosition(boxSize.width / 2 + (question_.no.empty() ? 0 : 98), 64);
  setVisible(true);
  setScale(0);
  run(ease(Ease::BackOut, scaleTo(openingTime, 1)));
}

void StartupAlert::press(bool yes) {
  if (!takesAnswers_) return;
  if (question_.staysOpen) return question_.answer(yes);
  takesAnswers_ = false;
  run(sequence(ease(Ease::BackIn, scaleTo(openingTime, 0)), hide(), call([this, yes] {
                 auto answer = std::move(question_.answer);  // it may ask the next question
                 if (answer) answer(yes);
               })));
}

}  // namespace vyn
