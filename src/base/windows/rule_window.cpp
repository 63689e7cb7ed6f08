#include "base/windows/rule_window.h"

#include "base/pictures/labels.h"
#include "base/tables/rule_style.h"
#include "base/tables/translation.h"
#include "base/text/text.h"
#include "base/widgets/frames.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/widgets/list_view.h"
#include "names/RuleStyle.h"

namespace vyn {

void RuleWindow::willOpen(const Value& params) {
  callback_ = params["callback"];
  if (params.has("title_name")) setTitle(tr(params["title_name"].text()));
  showStyle(params["style"].toInt(RuleStyle::YELLOW));
  layout(params);
  fitDialogTo(*node<ListView>("detail_container"));
}

void RuleWindow::didClose(const Value&) { callback_(); }

void RuleWindow::showStyle(int style) {
  const RuleStyleTable& table = *tables::ruleStyle;
  textColor_ = convertHex2RGB(table.textColor(style)).value_or(Color{});
  label("title_text")->setTextColor(convertHex2RGB(table.titleColor(style)).value_or(Color{}));
  picture("theme")->setPicture(table.ribbon(style));
  const Ref<Sprite> paper = picture("panel");
  paper->setPicture(table.res(style));
  const std::vector<int>& middle = table.capInsets(style);
  if (middle.size() != 4) return;
  const Size size = paper->pictureSize();
  const auto x = static_cast<float>(middle[0]), y = static_cast<float>(middle[1]);
  paper->setSlice(x, size.height - y - static_cast<float>(middle[3]),
                  size.width - x - static_cast<float>(middle[2]), y);
}

// Paragraphs end at the text's lines, or at the param `split`.
void RuleWindow::layout(const Value& params) {
  const std::string separator = params["split"].text();
  addText(tr(params["rule"].text()), separator.empty() ? '\n' : separator.front());
}

void RuleWindow::addText(std::string_view text, char separator) {
  for (const std::string& piece : splitText(text, separator)) addParagraph(piece);
}

void RuleWindow::addParagraph(std::string_view text) {
  const Ref<Label> label = make<Label>(text, 22);
  label->setTextColor(textColor_);
  addLabel(label);
}

void RuleWindow::addHeading(std::string_view text) { addLabel(createLabel(text, "heading")); }

void RuleWindow::addDivider() {
  const Ref<Node> row = make<Node>();
  row->setContentSize({width, 28});
  Sprite& line = row->add(make<Sprite>());
  line.setStyle("divider");
  line.setAnchor(0.5f, 0.5f);
  line.setPosition(width / 2, 14);
  addRow(row);
}

void RuleWindow::addLabel(const Ref<Label>& label) {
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

// The window "new_text_rule": the text and nothing else.
class NewTextRuleWindow : public RuleWindow {};

WINDOW(NewTextRuleWindow)

// The window "activity_gacha_rule": the same, with the key of its title as `title`.
class ActivityGachaRuleWindow : public RuleWindow {
  void layout(const Value& params) override {
    setTitle(tr(params["title"].text()));
    RuleWindow::layout(params);
  }
};

WINDOW(ActivityGachaRuleWindow)

}  // namespace vyn
