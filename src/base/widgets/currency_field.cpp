#include "base/widgets/currency_field.h"

#include "engine/scene/action.h"

namespace vyn {

CurrencyField::CurrencyField(std::string_view path, std::function<void()> more) {
  loadRes("windows/common/currency");
  icon = picture("icon");
  count = label("count");
  plus = button("more");
  icon->setPicture(path);
  plus->setVisible(more != nullptr);
  if (more) {
    onTap(*plus, std::move(more));
    return;
  }
  count->setPosition(count->position() + Point{10, 0});
  count->setShrinkWidth(108);
}

void CurrencyField::show(const std::string& text) {
  if (count->text() == text) return;
  count->setText(text);
  if (std::exchange(hasShown_, true)) {
    count->stopActions();
    count->run(sequence(scaleTo(0.3, 1.5f), scaleTo(0.3, 1)));
  }
}

}  // namespace vyn
