#pragma once

#include "base/models/model.h"

namespace vyn {

// The player's tries at the endless defence, and how often each trial was fought.
class Incubus : public BaseModel {
 public:
  void loadIncubusInfos(Done done);
  void buyTimes(Done done);
  void sweep(int trial, Done done);
  Value getInfoById(int id) const;  // nothing for a trial that has none

  int times = 0, buyPre = 0;  // left and bought today
  Value infos;                // {id, count, best}: `best` is the most waves that were cleared

 private:
  void applyTimes(const Value& reply);
};

}  // namespace vyn
