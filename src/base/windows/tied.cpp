#include "base/windows/tied.h"

namespace vyn {

Value tied(Object& owner, Value function) {
  if (!function.isFunction()) return function;
  return Value::Function(
      [tie = Tie(owner), function = std::move(function)](const Value& arguments) {
        Ref<Object> alive = tie.owner();
        return alive ? function(arguments) : Value();
      });
}

}  // namespace vyn
