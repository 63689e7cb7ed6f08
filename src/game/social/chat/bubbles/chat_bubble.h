#pragma once

#include <map>
#include <vector>

#include "base/models/model.h"

namespace vyn {

// The chat bubbles that the player owns, permanently or for a time, and the one in use.
class ChatBubble : public BaseModel {
 public:
  static int defaultBubble();

  void loadBubble(Done done = {});
  void apartBubbleList(const Value& list);
  // `changed` runs when there is something new to show: the choice, or that its time is over.
  void setBubble(int id, Done changed = {});
  int getBubbleID() const;

  struct Owned {
    int id;
    int64_t time;  // seconds left; below 0 for one that never ends or has ended
  };
  std::vector<Owned> getBubbles() const;
  std::vector<int> getLockBubbles() const;

 private:
  std::map<int, int64_t> bubbles_;  // their ends; 0 or less is never
};

}  // namespace vyn
