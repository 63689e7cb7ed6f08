#pragma once

#include <map>
#include <optional>
#include <set>

#include "base/models/model.h"

namespace vyn {

// The red marks that the server decides on, for each part of the game (FunctionID). The login and
// any reply may bring them; screens check again on BACKEND_REDMARK.
class Redmark : public BaseModel {
 public:
  // Whether it has this mark (of `redmark`), or any.
  bool isRedmark(int funcID, std::optional<int> mark = {}) const;
  // Entries {function_id, redmark_list}, as a list or by name. Other parts keep their marks.
  void onUpdate(const Value& update);
  // For a model that knows that a mark is outdated. The model notifies the screens itself.
  void removeMark(int funcID, int mark) { redmarkMap_[funcID].erase(mark); }

 private:
  void applyEntry(const Value& entry);

  std::map<int, std::set<int>> redmarkMap_;
};

}  // namespace vyn
