#include "base/windows/message_box.h"

#include "base/models/events.h"
#include "base/tables/media.h"
#include "base/tables/system_color.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/windows/window_manager.h"
#include "engine/scene/keys.h"
#include "names/ColorMode.h"
#include "names/CommonAlertType.h"
#include "names/event.h"
#include "names/ui_align.h"
#include "names/ui_valign.h"

namespace vyn {
namespace {

const std::string indent(8, ' ');
const std::string cancelPicture = "windows/button/btn195_1.png";
const std::string bluePicture = "windows/button/btn195_2.png";
const std::string greenPicture = "windows/button/btn195_green.png";
const std::string orangePicture = "windows/button/btn_orange_italic.png";

std::string textOr(const Value& text, std::string_view key) {
  return text.isNothing() ? tr(key) : text.text();
}

Align alignOf(const Value& value) {
  switch (value.integer()) {
    case ui_align::CENTER:
      return Align::Center;
    case ui_align::RIGHT:
      return Align::Right;
    default:
      return Align::Left;
  }
}

VerticalAlign verticalAlignOf(const Value& value) {
  switch (value.integer()) {
    case ui_valign::TOP:
      return VerticalAlign::Top;
    case ui_valign::BOTTOM:
      return VerticalAlign::Bottom;
    default:
      return VerticalAlign::Middle;
  }
}

// Makes the letters smaller until the wrapped text is no higher than the box.
void fit(Label& label, Size box) {
  constexpr float smallest = 10;
  label.setWrapWidth(box.width);
  while (label.contentSize().height > box.height && label.fontSize() > smallest) {
    label.setFontSize(label.fontSize() - 1);
  }
  label.setContentSize(box);
}

// Unless it is said otherwise, actions run after the close: then they may open the next box.
Ref<BaseWindow> ask(int type, Value text, Value action, Value settings) {
  const int before = settings["rcallBefore"].toInt(0);
  const int colorMode = settings["colorMode"].toInt();
  if (!settings.has("lcallBefore")) settings.set("lcallBefore", 0);
  return CommonAlertWindow::open(type, std::move(text), std::move(action), std::move(settings),
                                 before, colorMode);
}

}  // namespace

Ref<BaseWindow> confirm(Value text, Value action, Value settings) {
  return ask(CommonAlertType::TWO_BTN, std::move(text), std::move(action), std::move(settings));
}

Ref<BaseWindow> notice(Value text, Value action, Value settings) {
  return ask(CommonAlertType::ONE_BTN, std::move(text), std::move(action), std::move(settings));
}

Ref<BaseWindow> errorAlert(const Value& reply, const std::string& text, Value action) {
  playSound("error");
  const std::string& meaning = tables::message->getContent(reply["error_code"].integer());
  if (!meaning.empty()) return notice(meaning, std::move(action));
  return notice(text.empty() ? tr("NETWORK_DELAY") : text, std::move(action));
}

void MessageBox::press(const Answer& answer) {
  if (!WindowManager::isReady(*this)) return;
  Value about{{"params", answer.params}, {"window", this}};
  if (answer.before == 1 && answer.callback(about)) return;
  if (answer.before != 0) return close();
  close([callback = answer.callback, about] { callback(about); });
}

void MessageBox::agree(const Answer& answer) {
  if (WindowManager::isReady(*this)) dispatchEvent(event::ALERT_RIGHT_BUTTON);
  press(answer);
}

Ref<BaseWindow> CommonAlertWindow::open(int type, Value text, Value callback, Value params,
                                        int rcallBefore, int colorMode, Ref<Node> label) {
  params.set("type", type);
  params.set("txt", std::move(text));
  if (label) params.set("label", label);
  params.set("rcallback", std::move(callback));
  params.set("rcallBefore", rcallBefore);
  params.set("colorMode", colorMode);
  dispatchEvent(event::ALERT_ASKED, {{"params", params}});
  return vyn::openWindow("common_alert", params);
}

CommonAlertWindow::Style CommonAlertWindow::style(const Value& params) const {
  int colorMode = params["colorMode"].toInt();
  if (colorMode == 0) colorMode = ColorMode::BLUE;
  return {.title = textOr(params["title"], "TIP"),
          .colorMode = colorMode,
          .type = params["type"].toInt(CommonAlertType::TWO_BTN),
          .leftPicture = cancelPicture,
          .rightPicture = colorMode == ColorMode::BLUE    ? bluePicture
                          : colorMode == ColorMode::GREEN ? greenPicture
                                                          : orangePicture,
          .indents = true,
          .followsAlignment = true};
}

AlertGreenWindow::Style AlertGreenWindow::style(const Value& params) const {
  Style style = CommonAlertWindow::style(params);
  style.title = params["title"].text();
  style.colorMode = params["colorMode"].toInt(ColorMode::GREEN);
  bool isActivity = style.colorMode == ColorMode::ACTIVITY;
  if (isActivity) style.type = CommonAlertType::TWO_BTN;
  style.rightPicture = isActivity                               ? orangePicture
                       : style.type == CommonAlertType::TWO_BTN ? greenPicture
                                                                : bluePicture;
  style.indents = style.followsAlignment = false;
  return style;
}

void CommonAlertWindow::willOpen(const Value& params) {
  const Style style = this->style(params);
  const std::string& theme = tables::systemColor->alertBG(style.colorMode);
  if (!theme.empty()) picture("theme")->setPicture(theme);
  label("title")->setText(style.title);
  if (style.colorMode == ColorMode::ACTIVITY) {
    label("title")->setTextColor({93, 55, 29});
    label("title")->setOutline({255, 244, 216}, 2.5f);
  }
  showText(params, style);
  showButtons(params, style);

  if (params["touchClose"]) {
    addBlockLayer();
  } else {
    addBlockLayerWithNoTouchEvent();
  }
  params["addNewComponent"](this);
  hideContents();
}

void CommonAlertWindow::hideContents() {
  std::ranges::copy_if(background()->children(), std::back_inserter(hidden_), [](const auto& part) {
    return part->visible() && part->name() != "panel" && part->name() != "theme";
  });
  for (const Ref<Node>& part : hidden_) part->setVisible(false);
}

void CommonAlertWindow::didOpen(const Value&) {
  for (const Ref<Node>& part : hidden_) part->setVisible(true);
}

void CommonAlertWindow::showText(const Value& params, const Style& style) {
  const Ref<Node> container = node("container");
  const Size space = container->contentSize();
  const VerticalAlign vertical =
      style.followsAlignment ? verticalAlignOf(params["valign"]) : VerticalAlign::Middle;
  const float top = vertical == VerticalAlign::Top ? 1 : 0.5f;

  Ref<Node> shown = params["label"].as<Node>();
  const Ref<Label> text = label("text");
  text->setVisible(!shown);
  if (shown) {
    container->addChild(shown);
  } else {
    const Value& written = params["txt"];
    const Align align = alignOf(params["align"]);
    const bool indents = style.indents && align == Align::Left;
    std::vector<std::string> lines =
        written.isList() ? written.texts() : splitText(written.text(), '\n');
    if (indents && (written.isList() || !params["showBegin"])) {
      for (std::string& line : lines) line.insert(0, indent);
    }
    text->setText(joinText(lines, "\n"));
    text->setAlign(align, vertical);
    fit(*text, {static_cast<float>(params["width"].number(space.width)),
                static_cast<float>(params["height"].number(space.height))});
    if (!style.followsAlignment) text->setContentSize({});
    shown = text;
  }
  shown->setAnchor(0.5f, top);
  shown->setPosition(space.width / 2, space.height * top);
}

void CommonAlertWindow::showButtons(const Value& params, const Style& style) {
  const Value& about = params["callbackParams"];
  auto before = [&](const char* name) { return params[name].toInt(1); };
  const Answer left{params["lcallback"], before("lcallBefore"), about};
  const Answer right{params["rcallback"], before("rcallBefore"), about};
  auto prepare = [&](const std::string& name, const std::string& picture,
                     const std::string& caption, std::function<void()> press) {
    button(name)->setPictures(picture);
    label(name + "_caption")->setText(caption);
    onTap(name, std::move(press));
    if (name != "left") tapWithKey(Key::Return, *node(name));
    // A left button with a name of its own is another action, and no way back.
    if (name != "right" && !(name == "left" && params.has("leftName"))) {
      tapWithKey(Key::Back, *node(name));
    }
  };
  prepare("left", style.leftPicture, textOr(params["leftName"], "CANCEL"),
          [this, left] { press(left); });
  prepare("right", style.rightPicture, textOr(params["rightName"], "OK"),
          [this, right] { agree(right); });
  prepare("middle", style.rightPicture, textOr(params["middleName"], "OK"),
          [this, right] { press(right); });
  const bool hasTwo = style.type == CommonAlertType::TWO_BTN;
  node("left")->setVisible(hasTwo);
  node("right")->setVisible(hasTwo);
  node("middle")->setVisible(!hasTwo);
}

WINDOW(CommonAlertWindow)
WINDOW(AlertGreenWindow)

}  // namespace vyn
