#pragma once

#include "base/vyn.h"
#include "engine/widgets/button.h"

namespace vyn {

// Shows whether a button of the style "tab" is the chosen one, by its picture and the colour of its
// texts. A TabBar does so by itself.
void showChosen(Button& tab, bool isChosen);

}  // namespace vyn
