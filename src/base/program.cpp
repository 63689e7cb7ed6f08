#include "base/program.h"

#include "engine/core/singleton.h"

namespace vyn {

Program& program() { return engine::singleton<Program>(); }

}  // namespace vyn
