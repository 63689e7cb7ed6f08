#include "base/windows/rule_window.h"

#include "base/tables/rule_style.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/widgets/list_view.h"
#include "names/RuleStyle.h"

namespace vyn {

void RuleWindow::willOpen(const Value& params) {
  callback_ = params["callback"];
  label("title_text")->setText(tr(params["title_name"].text()));
  showStyle(params["style"].toInt(RuleStyle::YELLOW));
  layout(params);
}

void RuleWindow::didClose(const Value&) { callback_(); }

void RuleWindow::showStyle(int style) {
  const RuleStyleTable& table = *tables::ruleStyle;
  textColor_ = convertHex2RGB(table.textColor(style)).value_or(Color{});
  label("title_text")->setTextColor(convertHex2RGB(table.titleColor(style)).value_or(Color{}));
  picture("ribbon")->setPicture(table.ribbon(style));
  const Ref<Sprite> paper = picture("paper");
  paper->setPicture(table.res(style));
  const std::vector<int>& middle = table.capInsets(style);
  if (middle.size() != 4) return;
  const Size size = paper->pictureSize();
  const auto x = static_cast<float>(middle[0]), y = static_cast<float>(middle[1]);
  paper->setSlice(x, size.height - y - static_cast<float>(middle[3]),
                  size.width - x - static_cast<float>(middle[2]), y);
}

void RuleWindow::layout(const Value& params) {
  for (const std::string& line : splitText(tr(params["rule"].text()), '\n')) addParagraph(line);
}

void RuleWindow::addParagraph(std::string_view text) {
  Ref<Label> label = make<Label>(text, 22);
  label->setTextColor(textColor_);
  label->setWrapWidth(width);
  Ref<Node> row = make<Node>();
  const float height = label->contentSize().height + 20;
  row->setContentSize({width, height});
  label->setAnchor(0, 0.5f);
  label->setPosition(0, height / 2);
  row->addChild(label);
  addRow(row);
}

void RuleWindow::addRow(const Ref<Node>& row) { node<ListView>("detail_container")->push(row); }

WINDOW(RuleWindow)

}  // namespace vyn
