#pragma once

#include "base/vyn.h"

namespace vyn {

// What the centre shows for one activity. Most activities need no class of their own: the plain
// page shows the picture and the texts of the activity's row, the time left, its steps and entries
// (activity.h).
//
// A page is made for each listed activity and draws nothing until it is shown. It is shown and
// hidden any number of times, and hidden last of all.
class ActivityPage : public Object {
 public:
  struct Params {
    int idx = 0;  // the activity's position in the model's list, from 1
    int tableID = 0;
    Ref<Node> parent;
  };
  explicit ActivityPage(Params params) : params_(std::move(params)) {}

  // Where the parent stands for an activity without a background of its own; with one, at 0.
  static constexpr float noBackgroundX = 400;

  // Whether there is one for this activity: it has a row, whose is_show is odd.
  static bool exists(int activity);
  static Ref<ActivityPage> create(Params params);

  // Draws the page into its parent, which is empty then. Without a background of its own the page
  // stands on the centre's.
  virtual void show(bool noBackground) = 0;
  // Stops its timers and listeners.
  virtual void hide() {}
  // Draws again what the record says, after a window has written into it.
  virtual void update() {}
  // Whether the activity counts for the red marks.
  virtual bool isShow() const { return isShownByTable(tableID()); }
  static bool isShownByTable(int activity);

  // Its sign in the list, and the picture on its page: those of its row, or else its own below
  // images/events.
  static std::string signOf(int activity);
  static std::string pictureOf(int activity);

  // A gift's items, skin fragments, crystals and gold, from the container's left edge and as high
  // as it is, each with its tips. Without a gap they stand a quarter of that height apart.
  static void rewardFormat(Node& container, int gift, float gap = -1);

  int tableID() const { return params_.tableID; }
  int idx() const { return params_.idx; }
  const Value& activity() const;  // the model's record

 protected:
  Node& parent() const { return *params_.parent; }

 private:
  Params params_;
};

}  // namespace vyn
