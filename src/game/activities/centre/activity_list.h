#pragma once

#include "base/models/model.h"

namespace vyn {

// The activities that the server runs for a time, by their number in Activities. They come with the
// login.
class ActivityList : public BaseModel {
 public:
  void takeActivities(const Value& reply) { activities_ = reply["list"]; }

  // Its record, with its own state in `details`; nothing when the server hasn't told of it.
  const Value& getActivityInfo(int activity) const;
  // Whether the player can take part.
  bool isActivityOpen(int activity) const;

 private:
  Value activities_;
};

}  // namespace vyn
