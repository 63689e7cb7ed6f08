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
  // Called once the player has been told: closes what has to go along with the window.
  virtual void endEvent();

  Value eventInfo;

 private:
  void willOpen(const Value& params) final;
  void willClose(const Value&) final { timer_.cancel(); }
  void startTimeCount(int eventId);

  Timer timer_;
};

// Shows a figure without a ground, as high as the container, in place of its content. Without an
// index a hero has the look that the player chose. Both return the model.
int updateCardContainer(int cardID, Node& container);
int updateCardContainer(const Hero& hero, Node& container, std::optional<int> skinIndex = {});
// Of CardStatus: a skin that is worn takes precedence over an awakening.
int getInitialCardState(const Hero& hero);

// Shows a gift's items without their counts, as high as the row, with `gap` of that height between
// them. A reward that is no item leaves its place empty.
void showGiftItems(Node& row, int gift, float gap);
// The same for one item, in place of what the container holds.
void showAdventureItem(Node& container, int item);

// Lets the host's "btn_add_friend" ask a player, or say why it can't. A robot always seems to have
// got the request.
void bindAddFriendButton(LayoutHost& host, int64_t playerID, std::string name,
                         bool isRobot = false);

}  // namespace vyn
