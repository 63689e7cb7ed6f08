#pragma once

#include <charconv>

#include "engine/core/value.h"

namespace vyn {

// Servers send numbered amounts as a record with the numbers as names, or as a list when they run
// from 1 without a gap. Calls visit(int number, double amount) for each.
template <class Visit>
void forEachEntry(const engine::Value& entries, Visit visit) {
  int number = 0;
  for (const engine::Value& amount : entries) visit(++number, amount.number());
  for (const auto& [name, amount] : entries.fields()) {
    number = 0;
    std::from_chars(name.data(), name.data() + name.size(), number);
    visit(number, amount.number());
  }
}

}  // namespace vyn
