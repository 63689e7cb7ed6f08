#pragma once

#include <vector>

// Reading lists and maps where something may be missing: nothing then reads as 0, "" or an empty
// list, and never ends the game.
namespace vyn {

// An entry of a list by its position in the data, where the first is 1.
template <class T>
const T& nth(const std::vector<T>& list, int position) {
  static const T none{};
  bool there = position >= 1 && position <= static_cast<int>(list.size());
  return there ? list[static_cast<size_t>(position - 1)] : none;
}

template <class Map, class Key>
const typename Map::mapped_type& lookUp(const Map& map, const Key& key) {
  static const typename Map::mapped_type none{};
  auto found = map.find(key);
  return found == map.end() ? none : found->second;
}

}  // namespace vyn
