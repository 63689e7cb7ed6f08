#pragma once

#include <optional>

#include "base/windows/base_window.h"

// What the windows of the adventures share.
namespace vyn {

class Hero;

// The window of one adventure, whose record is the param `event_info`. It goes when the time is up.
class AdventureWindow : public BaseWindow {
 protected:
  virtual void layout() = 0;
  // The player has been told. What has to go along, before the window closes itself.
  virtual void endEvent();

  Value eventInfo;

 private:
  void willOpen(const Value& params) final;
  void willClose(const Value&) final { timer_.cancel(); }
  void startTimeCount(int eventId);

  Timer timer_;
};

// A figure without a ground, as high as the container, in place of what that holds. Without an
// index a hero has the look that the player chose. Both answer the model.
int updateCardContainer(int cardID, Node& container);
int updateCardContainer(const Hero& hero, Node& container, std::optional<int> skinIndex = {});
// Of CardStatus: a skin that is worn goes before an awakening.
int getInitialCardState(const Hero& hero);

// A gift's items without their numbers, as high as the row and `gap` of that apart. What is no item
// leaves its place empty.
void showGiftItems(Node& row, int gift, float gap);
// The same for one item, in place of what the container holds.
void showAdventureItem(Node& container, int item);

// Lets the host's "btn_add_friend" ask a player, or say why it can't. A robot always seems to have
// got the request.
void offerFriendship(LayoutHost& host, int64_t playerID, std::string name, bool isRobot = false);

}  // namespace vyn
