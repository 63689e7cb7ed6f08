#pragma once

#include <set>
#include <string>
#include <vector>

#include "walks/life/diary.h"
#include "walks/life/eyes.h"
#include "walks/life/memory.h"
#include "walks/playthrough.h"

namespace vyn {

// What the player has done last. IsLed: follows a guide, fights or listens.
enum class Doing { Waits, IsLed, Taps, Claims, Leaves };

// Looks over the player's shoulder, and finds what a player would complain about.
class Judge {
 public:
  Judge(Playthrough& game, Diary& diary, Memory& memory, Memory& today)
      : game_(game), diary_(diary), memory_(memory), today_(today) {}

  void beginVisit();
  // Whatever is said until the next tap counts as the answer to this one.
  void beginTap(const std::string& button);
  // To be called after each action, and while time passes: judges what has appeared since.
  void look(Doing last);
  // A lit button was tapped, and nothing has changed.
  void reportNoReaction(const Control& button);
  // All that this place leads to was tapped today, and it is still marked. `marksThere` are those
  // that were left behind it.
  void reportStaleMark(const std::string& place, std::set<std::string> marksThere);
  void complain(const std::string& where, const std::string& what);
  // What the client and the server don't agree on, and what has gone wrong unseen.
  void compare();

  // A few lines each: when, where, what, and what went before.
  const std::vector<std::string>& faults() const { return faults_; }

 private:
  void hear(const std::string& toast, Doing last);
  void see(const Ref<BaseWindow>& window, Doing last);
  void seeOpenByItself(const BaseWindow& window, const std::string& words);
  void seeGuide();
  void read();
  void countUnasked(const std::string& name, const std::string& words);
  void countQuestion(const std::string& name, const std::string& words);

  Playthrough& game_;
  Diary& diary_;
  Memory &memory_, &today_;
  std::vector<Weak<BaseWindow>> seen_;
  Weak<BaseWindow> toast_;
  std::string guide_, button_;
  size_t exchangesBefore_ = 0;  // the last tap
  std::vector<std::string> faults_;
};

}  // namespace vyn
