#pragma once

namespace vyn {

// For whichever garden is on the screen now.
void reopenGarden();

}  // namespace vyn
