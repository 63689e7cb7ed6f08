#include "base/features.h"
#include "game/player/self_player.h"

namespace vyn {

static const Registered<FunctionTest> openToPlayer{
    {[](int function) { return selfPlayer().isFuncOpen(function); }}};

}  // namespace vyn
