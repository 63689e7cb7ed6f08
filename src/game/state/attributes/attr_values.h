#pragma once

#include <array>
#include <map>

namespace vyn {

// An amount of each attribute, by AttributeType. Types out of range are ignored, and read as 0.
class AttrValues {
 public:
  static constexpr int lastType = 63;

  double operator[](int type) const { return holds(type) ? values_[type] : 0; }
  void set(int type, double value) {
    if (holds(type)) values_[type] = value;
  }
  void add(int type, double value) {
    if (holds(type)) values_[type] += value;
  }
  void add(const std::map<int, double>& values) {
    for (const auto& [type, value] : values) add(type, value);
  }
  AttrValues& operator+=(const AttrValues& other) {
    for (int type = 0; type <= lastType; ++type) values_[type] += other.values_[type];
    return *this;
  }
  friend AttrValues operator+(AttrValues a, const AttrValues& b) { return a += b; }

  // The power that the types up to this one are worth.
  double score(int upTo) const;

 private:
  static bool holds(int type) { return type >= 1 && type <= lastType; }

  std::array<double, lastType + 1> values_{};
};

}  // namespace vyn
