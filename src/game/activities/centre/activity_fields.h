#pragma once

#include "base/vyn.h"

// Reading an activity's record. A missing field is never read as 0 here: an award that the server
// doesn't mention can't be claimed.
namespace vyn {

inline int activityOf(const Value& record) { return record["table_id"].toInt(); }
inline bool hasValue(const Value& field, int number) { return field.maybeNumber() == number; }
inline bool isOpenRecord(const Value& record) { return hasValue(record["is_open"], 1); }
inline bool isPermanent(const Value& record) { return hasValue(record["days"], -1); }

// What a list holds at a position from 1, or a map under that number.
const Value& entryAt(const Value& entries, int64_t position);

// Nested fields, by their path: "base_info.times", "is_awards.3". A number is a position from 1 in
// a list or in a text such as "0|1|0", or a key of a map.
Value fieldAt(const Value& details, std::string_view path);
void setField(Value& details, std::string_view path, Value value);
// An unknown count isn't lowered, and a known one only down to 0: the server may have added some
// without sending the count.
void addToField(Value& details, std::string_view path, int64_t count);

// A remaining or counted number to be shown; nothing while the server hasn't sent it.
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
// Whether there are flags, and none of them has an award that is still to be claimed.
bool areAllClaimed(const Value& field);

}  // namespace vyn
