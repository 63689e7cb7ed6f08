#include "base/widgets/chosen_tab.h"

namespace vyn {

void showChosen(Button& tab, bool isChosen) {
  tab.setHighlighted(isChosen);
  for (const Ref<Node>& child : tab.children()) {
    if (child.as<Label>()) child->setStyle(isChosen ? "on_chosen_tab" : "on_tab");
  }
}

}  // namespace vyn
