#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "base/data/config_table.h"
#include "base/models/model.h"

namespace vyn {

// The words that nobody may write for others to read.
struct NameTable : ConfigTable {
  NameTable() { parseNamed("name", "name"); }
  const std::deque<std::string>& getNames() const { return names(); }
};
TABLE(NameTable, names)

// Finds banned words, in a time that grows with the text and not with their number. The shortest
// word that fits counts, and blanks inside it or before it don't hide it.
class FilterWordManager : public BaseModel {
 public:
  FilterWordManager() : FilterWordManager(tables::names->getNames()) {}
  explicit FilterWordManager(const std::deque<std::string>& words);

  struct Filtered {
    std::string text;  // with a "*" for each letter of a banned word
    bool replaced = false;
  };
  Filtered warningStrGsub(std::string_view text) const;

 private:
  // The position behind the banned word that begins here; 0 when none does.
  size_t endOfWord(const std::vector<std::string_view>& letters, size_t first) const;

  // A tree of the words' letters. Its nodes are numbered, the root with 0.
  std::unordered_map<uint64_t, uint32_t> children_;  // by node and letter
  std::vector<bool> endsWord_{false};
};

}  // namespace vyn
