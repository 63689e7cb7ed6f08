#pragma once

#include "base/vyn.h"

namespace vyn {

// What the centre shows for one activity: the picture and the texts of its row, the time left, its
// steps and entries (activity.h).
//
// A page is made for each listed activity and draws nothing until it is shown. It is shown and
// hidden any number of times, and hidden last of all.
class ActivityPage : public Object {
 public:
  ActivityPage(int activity, Ref<Node> parent) : activity_(activity), parent_(std::move(parent)) {}

  // The parent's x for an activity without its own background; with one, it is 0.
  static constexpr float noBackgroundX = 400;

  // Whether the activity has a page: it has a row whose is_show is odd, and on a computer it isn't
  // one for phones only.
  static bool exists(int activity);

  // Draws the page into its parent, which is empty then. Without its own background the page uses
  // the centre's.
  void show(bool noBackground);
  // Stops its timers and listeners.
  void hide();
  // Redraws it after a window has changed the record.
  void update();

  // Its sign in the list, and the picture on its page: those of its row, or else its own below
  // images/events.
  static std::string signOf(int activity);
  static std::string pictureOf(int activity);

  // A gift's items, skin fragments, crystals and gold, from the container's left edge and as high
  // as it is, each with its tips. Without a gap they stand a quarter of that height apart.
  static void rewardFormat(Node& container, int gift, float gap = -1);

 private:
  const int activity_;
  const Ref<Node> parent_;
  Ref<Node> view_;  // while it is shown
};

}  // namespace vyn
