#pragma once

#include <memory>

namespace vyn {

// The loading sign. It counts what is being waited for, and is shown until the last is done.
class Loading {
 public:
  virtual ~Loading() = default;
  virtual void add(double delay) = 0;  // seconds until it may show
  virtual void remove() = 0;
  virtual void reset() = 0;  // nobody waits any more
};

// Shows nothing until setLoading() was called.
Loading& loading();
void setLoading(std::unique_ptr<Loading> loading);

}  // namespace vyn
