#include "base/windows/alert_window.h"

#include "base/models/events.h"
#include "base/text/colors.h"
#include "base/text/text.h"
#include "base/windows/window_manager.h"
#include "engine/scene/keys.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "names/AlertType.h"
#include "names/event.h"
#include "names/ui_align.h"

namespace vyn {
namespace {

struct Captions {
  std::string yes, no;  // no second button without a picture
};

Captions captionsOf(const Value& params) {
  auto chosen = [&](const char* field, const char* usual) {
    return params.has(field) ? params[field].text() : std::string(usual);
  };
  const std::string yes = chosen("yesText", "images/text/txt_sure.png");
  switch (params["alertType"].integer()) {
    case AlertType::CONFIRM:
      return {yes, ""};
    case AlertType::AGREE_REJECT:
      return {"images/text/txt_agree.png", "images/text/txt_reject.png"};
    case AlertType::DRAGON_BOAT2:
      return {yes, "windows/activities/1104/main/change_team_text.png"};
    case AlertType::LOTTERY:
      return {"windows/activities/1116/hand_choose.png", "windows/activities/1116/auto_choose.png"};
    case AlertType::LOTTERY_CONSUME:
      return {"windows/activities/1148/hand_choose.png", "windows/activities/1148/auto_choose.png"};
    case AlertType::BUYTEN_BUYONE:
      return {"windows/stick_bless_word/main_wnd/word_ten.png",
              "windows/stick_bless_word/main_wnd/word_one.png"};
    default:
      return {yes, chosen("noText", "images/text/txt_cancel.png")};
  }
}

}  // namespace

Ref<BaseWindow> AlertWindow::open(int alertType, Value message, Value callback, Value params) {
  params.set("alertType", alertType);
  params.set("message", std::move(message));
  params.set("callback", std::move(callback));
  dispatchEvent(event::ALERT_ASKED, {{"params", params}});
  return vyn::openWindow("alert", params);
}

void AlertWindow::close(Value closed) { closeWindow("alert", {.closed = std::move(closed)}); }

void AlertWindow::willOpen(const Value& params) {
  showGuide = static_cast<bool>(params["showGuide"]);
  showMessage(params);
  showButtons(params);
  if (params["alertType"] == Value(AlertType::BUYTEN_BUYONE)) {
    addBlockLayer();
    node("line")->setVisible(false);
  } else {
    addBlockLayerWithNoTouchEvent({0, 0, 0, 0});
  }
}

void AlertWindow::didClose(const Value&) {
  if (showGuide) closeWindow("guide");
}

// The panel is as high as the text needs.
void AlertWindow::showMessage(const Value& params) {
  const Ref<Label> message = label("message");
  message->setText(joinText(params["message"].texts(), "\n"));
  message->setTextColor(convertHex2RGB(params["color"].text()).value_or(Color{68, 69, 77, 255}));
  const int64_t align = params["align"].integer();
  message->setAlign(align == ui_align::CENTER  ? Align::Center
                    : align == ui_align::RIGHT ? Align::Right
                                               : Align::Left);
  constexpr float minText = 110, around = 190;
  const float height = std::max(message->contentSize().height, minText);
  const Ref<Node> panel = node("bg");
  panel->setContentSize({panel->contentSize().width, height + around});
  node("buttons")->setPosition(0, -(height + around) / 2);
  message->setPosition(0, 50);
}

void AlertWindow::showButtons(const Value& params) {
  const Captions captions = captionsOf(params);
  const bool hasTwo = !captions.no.empty();
  const float shift = hasTwo ? (node("yes")->contentSize().width + 18) / 2 : 0;
  auto show = [&](const char* name, const std::string& caption, float x, bool answer) {
    const Ref<Node> button = node(name);
    button->setPosition(x, button->position().y);
    picture(std::string("txt_") + name)->setPicture(caption);
    const Answer told{[answer, callback = params["callback"]] { callback(answer); }, 0};
    onTap(name, [this, answer, told] {
      if (!answer) return press(told);
      if (showGuide) closeWindow("guide");
      agree(told);
    });
  };
  show("yes", captions.yes, shift, true);
  tapWithKey(Key::Return, *node("yes"));
  tapWithKey(Key::Back, *node(hasTwo ? "no" : "yes"));
  node("no")->setVisible(hasTwo);
  if (hasTwo) show("no", captions.no, -shift, false);
}

WINDOW(AlertWindow)

}  // namespace vyn
