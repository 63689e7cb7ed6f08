#include "game/activities/centre/activity_fields.h"

#include "base/text/text.h"

namespace vyn {

const Value& entryAt(const Value& entries, int64_t position) {
  if (entries.isRecord()) return entries[std::to_string(position)];
  return entries[position < 1 ? entries.size() : static_cast<size_t>(position - 1)];
}

Value flagsIn(const Value& field) { return field.isList() ? field : Value(split(field.text())); }

bool areAllTaken(const Value& field) {
  if (field.isNothing()) return false;
  return std::ranges::none_of(flagsIn(field), [](const Value& flag) { return hasValue(flag, 0); });
}

}  // namespace vyn
