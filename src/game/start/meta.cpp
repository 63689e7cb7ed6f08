#include "game/start/meta.h"

namespace vyn {

RECORD(Meta, "meta")

Meta::Meta() : SingleRow(db::openGameData(), "meta") { load(); }

}  // namespace vyn
