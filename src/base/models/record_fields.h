#pragma once

#include <span>
#include <variant>

#include "base/requests/ask.h"

namespace vyn {

// Ties the members of a class to the fields of the records that the servers send. One list reads
// whole records, takes over changes, and writes records back:
//
//   constexpr RecordField<Pet> fields[] = {{&Pet::star, "star"}, {&Pet::level, "lev", 1}};
//
//   readRecord(fields, pet, record);
template <class Owner>
struct RecordField {
  using Member = std::variant<int Owner::*, int64_t Owner::*, std::string Owner::*,
                              std::vector<int> Owner::*, Value Owner::*>;
  Member member;
  const char* name;
  int otherwise = 0;  // for a number that a whole record lacks; lists and texts are empty then
};

// From a whole record: what it lacks gets its default.
template <class Owner, class Fields>
void readRecord(const Fields& fields, Owner& owner, const Value& record) {
  for (const RecordField<Owner>& field : fields) {
    std::visit(
        [&](auto member) {
          auto& held = owner.*member;
          if constexpr (std::is_integral_v<std::decay_t<decltype(held)>>) {
            held = field.otherwise;
          } else {
            held = {};
          }
          update(held, record[field.name]);
        },
        field.member);
  }
}

// From a record of changes: what it lacks stays.
template <class Owner, class Fields>
void readChanges(const Fields& fields, Owner& owner, const Value& changes) {
  for (const RecordField<Owner>& field : fields) {
    std::visit([&](auto member) { update(owner.*member, changes[field.name]); }, field.member);
  }
}

template <class Owner, class Fields>
void writeRecord(const Fields& fields, const Owner& owner, Value& record) {
  for (const RecordField<Owner>& field : fields) {
    std::visit([&](auto member) { record.set(field.name, Value(owner.*member)); }, field.member);
  }
}

}  // namespace vyn
