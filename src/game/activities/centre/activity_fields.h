#pragma once

#include "base/vyn.h"

// Reading an activity's record. A field that is missing is never 0 here: an award of which the
// server says nothing doesn't wait to be taken.
namespace vyn {

inline int activityOf(const Value& record) { return record["table_id"].toInt(); }
inline bool hasValue(const Value& field, int number) { return field.maybeNumber() == number; }
inline bool isOpenRecord(const Value& record) { return hasValue(record["is_open"], 1); }
inline bool isPermanent(const Value& record) { return hasValue(record["days"], -1); }

// What a list holds at a position from 1, or a map under that number.
const Value& entryAt(const Value& entries, int64_t position);

// Fields that lie deeper, by their path: "base_info.times", "is_awards.3". A number is a position
// from 1 in a list or in a text such as "0|1|0", or a key of a map.
Value fieldAt(const Value& details, std::string_view path);
void setField(Value& details, std::string_view path, Value value);
// An unknown count can't be lowered, and a known one only to 0: some may have been added untold.
void addToField(Value& details, std::string_view path, int64_t count);

// What is left or counted, to be shown; nothing while the server hasn't told it.
inline Value countOf(const Value& entries) {
  return entries.isNothing() ? Value() : Value(entries.size());
}
template <class Counts>
Value countOf(const Value& entries, const Counts& counts) {
  return entries.isNothing() ? Value() : Value(std::ranges::count_if(entries, counts));
}
Value leftOf(int64_t all, const Value& used);

// Award flags as a list, whether they came as one or as the text "1|0|0".
Value flagsIn(const Value& field);
// Whether there are flags, and none of them says that its award is still to be taken.
bool areAllClaimed(const Value& field);

}  // namespace vyn
