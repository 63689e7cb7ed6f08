#pragma once

#include "base/text/colors.h"
#include "base/windows/base_window.h"

namespace vyn {

// Explains something on a page that scrolls. Any feature opens it with two keys of translations and
// perhaps a RuleStyle:
//
//   openWindow("new_text_rule", {{"title_name", "ARENA_RULE_TITLE"}, {"rule", "ARENA_RULE"}});
//
// A window that shows more below the text derives from it and adds rows in layout().
class RuleWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void didClose(const Value& params) override;

 protected:
  // Each line of the translation is a paragraph.
  virtual void layout(const Value& params);
  void addParagraph(std::string_view text);
  void addRow(const Ref<Node>& row);

  static constexpr float width = 714;  // of paragraphs and rows

 private:
  void showStyle(int style);

  Color textColor_;
  Value callback_;
};

}  // namespace vyn
