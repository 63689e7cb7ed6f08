#include "game/activities/centre/activity_fields.h"

#include "base/text/text.h"

namespace vyn {

const Value& entryAt(const Value& entries, int64_t position) {
  if (entries.isRecord()) return entries[std::to_string(position)];
  return entries[position < 1 ? entries.size() : static_cast<size_t>(position - 1)];
}

namespace {

// One flag of "1|0|1", without splitting the text: red marks ask for every flag.
Value flagAt(std::string_view flags, int64_t position) {
  if (flags.empty() || position < 1) return {};
  while (--position > 0) {
    const size_t mark = flags.find('|');
    if (mark == flags.npos) return {};
    flags.remove_prefix(mark + 1);
  }
  return flags.substr(0, flags.find('|'));
}

Value partAt(const Value& holder, std::string_view name) {
  if (holder.isText()) return flagAt(holder.view(), Value(name).integer());
  return holder.isList() ? entryAt(holder, Value(name).integer()) : holder[name];
}

void setPart(Value& holder, std::string_view name, Value part) {
  constexpr int maxFlags = 1000;
  const int number = Value(name).toInt();
  const bool isKey = number < 1 || number > maxFlags;
  // A number here is only a placeholder, and an empty map may come as a list.
  if (holder.isNumber() || (isKey && holder.isList() && holder.empty())) holder = {};
  if (!holder.isList() && !holder.isText()) {
    holder.set(name, std::move(part));
    return;
  }
  if (isKey) return;  // it has no place in a list
  const auto position = static_cast<size_t>(std::max(number, 1));
  Value parts = flagsIn(holder);
  while (parts.size() < position) parts.add(0);
  parts.edit(position - 1) = std::move(part);
  holder = holder.isText() ? Value(joinText(parts.texts(), "|")) : parts;
}

}  // namespace

Value fieldAt(const Value& details, std::string_view path) {
  const size_t dot = path.find('.');
  const Value part = partAt(details, path.substr(0, dot));
  return dot == path.npos ? part : fieldAt(part, path.substr(dot + 1));
}

void setField(Value& details, std::string_view path, Value value) {
  const size_t dot = path.find('.');
  if (dot != path.npos) {
    Value part = partAt(details, path.substr(0, dot));
    setField(part, path.substr(dot + 1), std::move(value));
    value = std::move(part);
  }
  setPart(details, path.substr(0, dot), std::move(value));
}

void addToField(Value& details, std::string_view path, int64_t count) {
  const Value before = fieldAt(details, path);
  if (before.isNothing() && count < 0) return;
  const int64_t after = before.integer() + count;
  setField(details, path, count < 0 ? std::max<int64_t>(after, 0) : after);
}

Value leftOf(int64_t all, const Value& used) {
  return used.isNothing() ? Value() : Value(std::max<int64_t>(all - used.integer(), 0));
}

Value flagsIn(const Value& field) { return field.isList() ? field : Value(split(field.text())); }

bool areAllClaimed(const Value& field) {
  if (field.isNothing()) return false;
  return std::ranges::none_of(flagsIn(field), [](const Value& flag) { return hasValue(flag, 0); });
}

}  // namespace vyn
