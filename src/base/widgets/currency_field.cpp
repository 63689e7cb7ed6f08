#include "base/widgets/currency_field.h"

#include "base/windows/features.h"
#include "engine/scene/action.h"

namespace vyn {

CurrencyField::CurrencyField(std::string_view picture, std::string_view more) {
  loadRes("windows/common/currency");
  this->picture("icon")->setPicture(picture);
  const std::string feature(more);
  if (hasFeature(feature)) {
    onTap("more", [feature] { openFeature(feature); });
    onTap(*this, [feature] { openFeature(feature); }, {.scale = PressScale()});
  } else {
    node("more")->setVisible(false);
  }
}

void CurrencyField::show(const std::string& count) {
  const Ref<Label> label = this->label("count");
  if (label->text() == count) return;
  label->setText(count);
  if (std::exchange(hasShown_, true)) {
    label->stopActions();
    label->run(sequence(scaleTo(0.15, 1.4f), ease(Ease::SineOut, scaleTo(0.25, 1))));
  }
}

}  // namespace vyn
