#include "base/widgets/controls.h"

#include "base/tables/system_color.h"
#include "base/text/colors.h"
#include "base/widgets/price_button.h"
#include "engine/scene/edit_box.h"
#include "engine/scene/layout_kind.h"
#include "names/ColorMode.h"

namespace vyn {

TextButton::TextButton(std::string_view caption) {
  setStyle("blue");
  title().setStyle("caption");
  title().setAlign(Align::Center);  // of several lines
  setTitle(caption);
  TextButton::setContentSize({195, 66});
}

void TextButton::setFontSize(float size) {
  hasOwnFontSize_ = true;
  title().setFontSize(size);
}

void TextButton::setContentSize(Size size) {
  Button::setContentSize(size);
  if (!hasOwnFontSize_) title().setFontSize(std::max(std::round(size.height * 0.38f), 18.f));
  title().setShrinkWidth(size.width - 26);
  title().setPosition(size.width / 2, size.height / 2 + 3);  // the face lies above the button's lip
}

PriceLabel::PriceLabel(const std::string& money) : icon_(make<Sprite>()) {
  setAnchor(0, 0.5f);
  setStyle("body");
  setCascadeOpacity(true);
  icon_->setAnchor(1, 0.5f);
  addChild(icon_);
  setMoney(money);
}

void PriceLabel::setMoney(const std::string& money) {
  const std::string path = pictureOfMoney(money);
  icon_->setVisible(!path.empty());
  if (!path.empty()) icon_->setPicture(path);
}

void PriceLabel::drawAll(Canvas& canvas, const Affine& toScreen, const Shade& inherited) {
  const float side = std::round(fontSize() * 1.55f);
  if (icon_->contentSize() != Size{side, side}) icon_->setContentSize({side, side});
  icon_->setPosition(-6, contentSize().height / 2);
  Label::drawAll(canvas, toScreen, inherited);
}

void setDull(Button& button, bool dull) {
  button.setEnabled(!dull);
  button.touch().setEnabled(true);
}

void setButtonColors(Button& button, int colorMode) {
  const auto& colors = tables::systemColor->btnColors(colorMode > 0 ? colorMode : ColorMode::BLUE);
  if (colors.empty()) return;
  button.setTints(convertHex2RGB(colors.front()).value_or(Color{}),
                  convertHex2RGB(colors[colors.size() > 1]).value_or(Color{}));
}

static Ref<Node> makeInput(const std::string& hint) {
  Ref<EditBox> box = make<EditBox>(Size{420, 58}, "images/ui/well.png");
  box->setStyle("field");
  box->setPlaceholder(hint);
  return box;
}

static const LayoutKind priceKind(
    "price", [](const std::string& money) { return make<PriceLabel>(money); }, {}, "text");

static const LayoutKind inputKind("input", makeInput, {}, "edit");

}  // namespace vyn
