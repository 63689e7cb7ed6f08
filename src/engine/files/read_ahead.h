#pragma once

#include "engine/core/object.h"

namespace engine {

// Has the system read, beside the game's thread, what the game asks for within frames: texts, and
// of pictures the beginning, which tells their size. It then has them in its memory, so that no
// frame waits for a disk that is busy with a download.
void readAhead(Object& owner);

}  // namespace engine
