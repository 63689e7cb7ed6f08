#include "base/widgets/input_box.h"

namespace vyn {
using engine::EditEvent;

CommonInputBox::CommonInputBox(engine::Size size, std::string_view picture, std::string usualText)
    : EditBox(size, picture) {
  setCapitalFirst(true);
  setFontSize(24);
  setTextColor({68, 69, 77});
  setPlaceholderColor({115, 103, 85});
  setText(usualText);
  EditBox::onEdit([this, usualText = std::move(usualText)](EditEvent event) {
    if (event == EditEvent::Began) setText("");
    if (event == EditEvent::Return && text().empty()) setText(usualText);
    listener_(event);
  });
}

}  // namespace vyn
