// Precompiled for the game, the server and the tests: what nearly every feature includes anyway.
// A change to any of these builds everything again, so no header of src/game belongs here, and no
// list of names that features add to.
#include "base/data/config_table.h"
#include "base/models/events.h"
#include "base/models/model.h"
#include "base/requests/ask.h"
#include "base/windows/window_manager.h"
#include "engine/pch.h"
#include "engine/scene/action.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
