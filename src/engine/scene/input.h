#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/keys.h"
#include "engine/scene/touch.h"

namespace engine {

class EditBox;

// Two taps in a row that go back or claim something free are both meant, unless something new has
// come up.
enum class TapKind { Other, LeadsBack, Gives };
struct TapMeaning {
  TapKind kind = TapKind::Other;
  std::string words = {};  // on the button, without their numbers
  bool waits = false;      // it only keeps touches away until a reply is there
};

// What the player does comes in here, from the loop of a desktop, from a phone or from a test, and
// goes to the nodes of the running scene. Points are in the world, so in units from bottom left.
class Input : public Object {
 public:
  void touchBegan(int finger, Point point);
  void touchMoved(int finger, Point point);
  void touchEnded(int finger, Point point);
  // The system took the finger away, for a call or a gesture of its own.
  void touchCancelled(int finger);
  void cancelAllTouches();
  bool isTouched() const { return !contacts_.empty(); }  // a finger is down
  // The screen will be changing for this many seconds, during which taps do nothing. Near the last
  // tap they do nothing for a moment longer, since the second half of a double tap was meant for
  // what was there before. Such an early touch may still drag a list.
  void noteScreenChange(double seconds, bool bringsNew);
  // The same where a tap on this node has changed what it shows, as when the rows move up.
  void noteContentChange(const Node& node);
  // What has just appeared can be tapped at once, since nothing is decided there.
  void allowTaps() {
    held_.clear();
    lastLift_ = {};
  }
  // `meaningOf` returns what a tap on a node does: some taps count even right after another.
  void setTapMeanings(std::function<TapMeaning(Node&)> meaningOf) {
    meaningOfTap_ = std::move(meaningOf);
  }
  // The mouse's wheel scrolls what lies under the mouse; steps above 0 lead back to the beginning.
  void wheelTurned(Point point, float steps);

  // `selecting` is for keys that move the caret while shift is held.
  void keyPressed(Key key, bool selecting = false);
  // Taps there on behalf of a key, and returns whether the node, or something on it, has taken the
  // tap.
  bool tapByKey(const Node& node, Point at);
  void textEntered(std::string_view text);
  // What an input method has put together so far, before the player accepts it.
  void textComposed(std::string_view text);
  // What the clipboard gets.
  std::string selectedText() const;
  // The keyboard to show; nothing while no text is edited.
  std::optional<Keyboard> keyboard() const;

  // Edits this box; an empty one ends the editing.
  void edit(const Ref<EditBox>& box);
  Ref<EditBox> edited() const;
  // Whether the touch that has just ended had put the keyboard away.
  bool hasEndedTyping() const { return hasEndedTyping_; }

 protected:
  ~Input() override;

 private:
  friend class TouchArea;

  // A node that took the touch, and those of its listeners that still follow it.
  struct Claim {
    Ref<Node> node;
    std::vector<Ref<TouchListener>> listeners;
    bool isOver = false;
  };
  // A finger on the screen.
  struct Contact {
    Touch touch;
    std::vector<std::shared_ptr<Claim>> claims;
    bool isTakenOver = false, isOver = false;
    bool hasEndedTyping = false;
    // Perhaps the second half of a double tap. It taps nothing, but once it moves it may drag
    // lists.
    bool isEarly = false;
    bool hasBegun = false;
    bool waits = false;  // for a reply: no node gets it
  };

  // Where a finger was lifted last, and when by the clock.
  struct Lift {
    Point point;
    double seconds = -1;
    std::vector<Weak<Node>> nodes = {};  // that got the touch
    TapMeaning meaning = {};
  };
  // A place where touches before `until` count as the second half of a double tap. Another finger's
  // taps don't change that.
  struct Hold {
    Point point;
    double until;
  };
  static constexpr int ofKeys = -2;  // the number of the finger that keys tap with

  void noteLift(const Contact& contact, Point point);
  void holdLastPlace(double atLeast = 0);
  bool isAccidental(Point point) const;
  TapMeaning meaningAt(Point point) const;
  bool isOtherButton(const TapMeaning& tap) const;
  bool isMeant(const TapMeaning& tap) const;
  std::shared_ptr<Contact> contact(int finger) const;
  void begin(Contact& contact);
  void forget(const std::shared_ptr<Contact>& contact);
  // offer() returns whether the touch ends at the node, report() whether one of its listeners took
  // it.
  bool offer(Contact& contact, const Ref<Node>& node);
  bool report(Contact& contact, const std::shared_ptr<Claim>& claim, Touch::Phase phase);
  void end(Contact& contact, Claim& claim);
  void cancel(Contact& contact, std::shared_ptr<Claim> claim);
  void cancelWhere(const std::function<bool(const Node&)>& isMeant);
  void cancelUnreachable();

  std::vector<std::shared_ptr<Contact>> contacts_;
  Lift lastLift_;
  std::vector<Hold> held_;
  Timer watch_, change_;
  Weak<EditBox> edited_;
  bool hasEndedTyping_ = false;
  std::function<TapMeaning(Node&)> meaningOfTap_ = [](Node&) { return TapMeaning(); };
};
Input& input();

}  // namespace engine
