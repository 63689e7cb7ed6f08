#pragma once

#include "base/requests/ask.h"
#include "game/state/hero/hero.h"

namespace vyn {

// Puts an item's skin on its hero, or makes it the hero's own first. `done` is called in any case,
// and the reply's remove_item says whether the item was used up.
void useSkin(const Ref<Hero>& hero, int item, Done done = {});

}  // namespace vyn
