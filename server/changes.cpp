#include "server/changes.h"

#include <algorithm>

namespace server {
namespace {
using engine::Value;

Value changedFields(const Value& before, const Value& after) {
  Value changes = Value::record();
  for (const auto& [name, value] : after.fields()) {
    if (before[name] != value) changes.set(name, changesBetween(before[name], value));
  }
  for (const auto& [name, value] : before.fields()) {
    if (!after.has(name)) changes.set(name, changesBetween(value, {}));
  }
  return changes;
}

// The id by which a report, a letter, a kept reply or a house is recognised after a change in it.
const Value& idIn(const Value& item) {
  for (const char* id : {"key", "house_id"}) {
    if (item.has(id)) return item[id];
  }
  return item["id"];
}

// Where the item stood before. Most items keep their order, so `next` is tried first.
size_t placeBefore(const Value& before, const Value& item, size_t next) {
  const Value& id = idIn(item);
  const auto isSame = [&](const Value& old) { return id ? idIn(old) == id : old == item; };
  if (isSame(before[next])) return next;
  return static_cast<size_t>(std::ranges::find_if(before, isSame) - before.begin());
}

Value changedItems(const Value& before, const Value& after) {
  Value items = Value::list();
  size_t next = 0;
  for (const Value& item : after) {
    const size_t place = placeBefore(before, item, next);
    const bool isLikeBefore = place < before.size() && before[place] == item;
    items.add(isLikeBefore ? place : Value::list({place, changesBetween(before[place], item)}));
    next = place + 1;
  }
  return {{"items", items}};
}

Value withChangedItems(const Value& before, const Value& changes) {
  Value items = Value::list();
  for (const Value& item : changes["items"]) {
    const Value& place = item.isList() ? item[0] : item;
    const Value& old = before[static_cast<size_t>(place.integer())];
    items.add(item.isList() ? withChanges(old, item[1]) : old);
  }
  return items;
}

}  // namespace

Value changesBetween(const Value& before, const Value& after) {
  if (before.isRecord() && after.isRecord()) return changedFields(before, after);
  if (before.isList() && after.isList()) return changedItems(before, after);
  return Value::list({after});
}

Value withChanges(const Value& before, const Value& changes) {
  if (changes.isList()) return changes[0];
  if (before.isList()) return withChangedItems(before, changes);
  Value after = before.isRecord() ? before : Value::record();
  for (const auto& [name, change] : changes.fields()) {
    after.set(name, withChanges(before[name], change));
  }
  return after;
}

}  // namespace server
