#include "base/pictures/labels.h"

#include "base/pictures/placing.h"
#include "engine/core/text.h"

namespace vyn {

Ref<Label> createLabel(float fontSize, Color color) {
  Ref<Label> label = make<Label>("", fontSize);
  label->setTextColor(color);
  label->setAnchor(0, 0.5f);
  return label;
}

Ref<Label> createLabel(std::string_view text, std::string_view style) {
  Ref<Label> label = createLabel();
  label->setStyle(style);
  label->setText(text);
  return label;
}

void formatAllLabels(Node& node, const std::function<void(Label&)>& format) {
  for (const Ref<Node>& child : node.children()) {
    if (Ref<Label> label = child.as<Label>()) format(*label);
    formatAllLabels(*child, format);
  }
}

float stringDisplayHeight(std::string_view text, float fontSize, float maxWidth) {
  Ref<Label> label = make<Label>(text, fontSize);
  label->setWrapWidth(maxWidth);
  return label->contentSize().height;
}

static std::string pictureOf(char sign) {
  if (sign == '.') return "p";
  if (sign == '%') return "per";
  return {sign};
}

Ref<Node> colorNumLabel(double number, const std::string& style, const NumberLook& look) {
  Ref<Node> row = make<Node>();
  Size size;
  for (char sign : numberText(number) + (look.percent ? "%" : "")) {
    if (size.width > 0) size.width += look.dis;
    const std::string picture = "images/color_num/" + style + "_" + pictureOf(sign) + ".png";
    const Size digit = addPicture(*row, picture, {0, 0}, {size.width, 0}).contentSize();
    size = {size.width + digit.width, std::max(size.height, digit.height)};
  }
  row->setContentSize(size);
  return row;
}

}  // namespace vyn
