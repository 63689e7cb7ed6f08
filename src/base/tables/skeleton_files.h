#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The two files of a figure or an effect.
struct SkeletonFiles {
  std::string skeleton, atlas;
  bool empty() const { return skeleton.empty(); }
};

// Two columns of a table that name them.
class SkeletonColumn {
 public:
  SkeletonColumn(const ConfigTable* table, const char* skeleton, const char* atlas)
      : skeleton_(table, skeleton), atlas_(table, atlas) {}
  // Empty for a row that isn't there.
  SkeletonFiles operator()(int64_t id) const { return {skeleton_(id), atlas_(id)}; }

 private:
  Column<std::string> skeleton_, atlas_;
};

}  // namespace vyn
