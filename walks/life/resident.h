#pragma once

#include <random>

#include "base/registered.h"
#include "walks/beginner.h"
#include "walks/life/judge.h"
#include "walks/life/manner.h"

namespace vyn {

// Whether these words take away friends or belongings, or end the game.
bool isDestructive(const std::string& words);

// A player who lives with the game: reads the screen, and does what it says. What is done in a
// visit, and how, are habits.
class Resident {
 public:
  Resident(Playthrough& game, Judge& judge, Diary& diary, Memory& memory, Memory& today,
           Manner manner);

  void logIn();
  // All habits, one after the other.
  void visit(uint32_t whims);

  // -- For habits

  // Taps what is seen there and isn't covered. Returns whether it was.
  bool tap(const Control& control, Doing doing = Doing::Taps);
  bool tap(std::string_view place);
  bool tapAt(std::string_view place);                // whatever takes the touch there
  void take(const std::vector<std::string>& steps);  // of a walk
  bool sees(std::string_view place) const { return seenAt(place).has_value(); }
  // A short text was the answer to it today, and nothing has changed beside it since.
  bool wasRefused(const Control& control) const;
  // Follows the guide, listens to stories, fights, and answers what is asked, until nothing comes
  // by itself any more; but for that, the windows stay as they are.
  void answerAll();
  bool tapAndAnswer(const Control& control, Doing doing = Doing::Taps);
  bool tapAndAnswer(std::string_view place);
  void goHome();
  // By the button of this id at home. Returns false where it leads nowhere.
  bool enter(const std::string& homeButton);
  void stepBack();
  void wait(double seconds);

  // How many were sent since the app has started.
  size_t requests() const { return game.wire().exchanges.size(); }
  // Of fights, in this life.
  int won() const { return memory.count("fights", "won"); }
  int lost() const { return memory.count("fights", "lost"); }
  bool chance(double share);
  size_t anyOf(size_t count);

  Playthrough& game;
  Judge& judge;
  Diary& diary;
  Memory &memory, &today;
  const Manner manner;

 private:
  bool answerUntil(const std::function<bool()>& isOver);
  void read();
  bool takeTurn(int patience);
  bool answer();
  void answerQuestion(const BaseWindow& question);
  void readResult();

  Beginner beginner_;
  Doing last_ = Doing::Waits;
  std::mt19937 whims_;
  int triesToSetOut_ = 0;
  std::string lastRead_;
  bool seesResult_ = false;  // of a fight
};

// What such a player does in a visit. Each stands in a file of walks/life/habits:
//
//   static const Registered<Habit> friends{{"friends", 40, [](Resident& player) {
//     if (player.enter("friends")) Search(player, Search::Care::Quick).look();
//   }}};
struct Habit {
  const char* name;
  int order;
  void (*live)(Resident& player);
};

}  // namespace vyn
