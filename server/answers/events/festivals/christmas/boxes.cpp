#include "names/Activities.h"
#include "server/answers/activities/draws.h"

namespace server {

static const Draws christmasBoxes{vyn::Activities::Christmas};

}  // namespace server
