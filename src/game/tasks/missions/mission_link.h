#pragma once

#include <string>

#include "base/vyn.h"

namespace vyn {

// Leads to where a mission is done. Each feature loads and checks for itself what it needs.
struct MissionLink {
  std::string feature = {};  // empty: the mission leads nowhere
  Value params = {};
  std::string inner = {};  // a feature that opens over the first
  bool isInGuild = false;

  static MissionLink of(int mission);
  // To the window that a goal's row names. The map opens at the stages of this kind, if it isn't 0.
  static MissionLink to(const std::string& window, int kind);
  explicit operator bool() const { return !feature.empty(); }
  void follow() const;
};

}  // namespace vyn
