#pragma once

#include "base/text/colors.h"
#include "base/windows/base_window.h"

namespace vyn {

// Explains something on a page that scrolls. Any feature opens it with two keys of translations and
// perhaps a RuleStyle:
//
//   openWindow("new_text_rule", {{"title_name", "ARENA_RULE_TITLE"}, {"rule", "ARENA_RULE"}});
//
// A window that shows more derives from it, with the layout windows/messages/rule, and adds rows in
// layout(). One with rewards derives from RewardRuleWindow.
class RuleWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didClose(const Value& params) override;

 protected:
  // Adds the text of the param `rule`.
  virtual void layout(const Value& params);
  void setTitle(std::string_view title) { label("title_text")->setText(title); }
  // A paragraph for each piece of the text.
  void addText(std::string_view text, char separator = '\n');
  void addParagraph(std::string_view text);
  void addHeading(std::string_view text);
  void addDivider();
  void addRow(const Ref<Node>& row);

  static constexpr float width = 714;  // of paragraphs and rows

 private:
  void showStyle(int style);
  void addLabel(const Ref<Label>& label);

  Color textColor_;
  Value callback_;
};

}  // namespace vyn
