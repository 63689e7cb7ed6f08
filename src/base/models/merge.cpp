#include "base/models/merge.h"

namespace vyn {

void tableMerge(engine::Value& target, const engine::Value& source) {
  for (const auto& [name, value] : source.fields()) {
    if (value.isRecord() && target[name].isRecord()) {
      tableMerge(target.edit(name), value);
    } else {
      target.set(name, value);
    }
  }
}

}  // namespace vyn
