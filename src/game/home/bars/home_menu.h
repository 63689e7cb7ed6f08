#pragma once

#include <vector>

#include "base/windows/widget.h"
#include "game/home/home_button.h"

namespace vyn {

using HomeButtons = std::vector<const HomeButton*>;

// A picture with a name below it, as the bars and the menu show a button.
Ref<BaseNode> makeHomeButton(const std::string& id, const std::string& picture,
                             const std::string& name);
bool hasNews(const HomeButtons& buttons);  // any that is open

// Lets the player choose among the buttons that share an isle, or for which a bar has no room.
// Those that open later are grey and say when.
void openHomeMenu(const std::string& title, const HomeButtons& buttons);

}  // namespace vyn
