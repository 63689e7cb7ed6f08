#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/core/object.h"

namespace vyn {

// A list from a table. Rows are written by hand, so an entry may be missing. Reading it throws an
// Error, which ends one callback instead of the game.
template <class T>
class TableList : public std::vector<T> {
 public:
  using std::vector<T>::vector;
  TableList() = default;
  TableList(std::vector<T> list) : std::vector<T>(std::move(list)) {}

  const T& operator[](size_t place) const {
    if (place < this->size()) return this->data()[place];
    throw engine::Error("entry " + std::to_string(place + 1) +
                        " is missing from a table's list of " + std::to_string(this->size()));
  }
  const T& front() const { return (*this)[0]; }
  const T& back() const { return (*this)[this->size() - 1]; }
};

}  // namespace vyn
