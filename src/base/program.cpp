#include "base/program.h"

#include "engine/one.h"

namespace vyn {

Program& program() { return engine::theOne<Program>(); }

}  // namespace vyn
