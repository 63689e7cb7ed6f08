#pragma once

#include "game/activities/centre/activity.h"
#include "game/activities/draws/prize_pool.h"

namespace vyn {

struct BoardCell;

// A draw of an event. This row is all that the server needs, and also a window with all prizes and
// their true chances, and the presentation of what was drawn:
//
//   const Registered<EventDraw> letters{{.activity = Activities::LOVELETTER,
//                                        .pool = poolOfLetters, .prize = inLetter}};
//   const Registered<Activity> page{
//       drawPage({.id = Activities::LOVELETTER,
//                 .counts = {{"times", deed::came}},
//                 .entries = {drawEntry()}})};
//
// A draw takes a ticket, which is an item, or else a try, which the details count. It is requested
// with GET_ACTIVITY_REWARD, with its mode as sub_award_id. The reply has the `rows` that were
// drawn, and the pool's new state.
struct EventDraw {
  // Up to ten are drawn at once. A second pool of one activity has the modes 3 and 4.
  enum Mode { One = 1, Ten = 2 };

  int activity;
  PrizePool (*pool)(const ActivityFacts& facts);
  Reward (*prize)(int row);
  // The actual prize, if a row holds several things. Only the server calls it.
  Reward (*choose)(int row, const ActivityFacts& facts) = nullptr;
  int (*stars)(int row) = nullptr;
  int (*rarity)(int row) = nullptr;  // 2 is rare, and 3 more than that
  // For a row that holds several things: how the window with all prizes names and shows it.
  void (*look)(BoardCell& cell) = nullptr;

  int (*ticket)() = nullptr;
  std::string tries = "times";
  int number = 1;                         // of this pool
  int vip = 0;                            // only from this level on
  std::vector<std::string> counted = {};  // numbers in the details that each draw raises by one
  void (*afterwards)(Value& details, int row) = nullptr;  // once for each prize

  std::string title = {};              // if not the event's name
  std::string window = "event_draw";   // an EventDrawWindow; for openPrizes() a ReadyWindow
  std::string result = "draw_result";  // a DrawResultWindow, or "" if there may be money
  // A text about the drawn rows, shown before their prizes.
  std::string (*told)(const std::vector<int>& rows, const ActivityFacts& facts) = nullptr;
  std::string sentence = "DRAW_RESULT";
  struct ExtraButton {
    std::string caption, feature;
  };
  ExtraButton extraButton = {};

  static const EventDraw* of(int activity, int number = 1);
  std::string place() const { return "pool_" + std::to_string(number); }  // of the pool's state
  OptionalCount left(const ActivityFacts& facts) const;
  // Counts `count` draws, which have brought these rows, in the event's details.
  void countDrawn(Value& details, int64_t count, const std::vector<int>& rows) const;
  // How many draws are made for the player when the event ends, with the prizes sent by mail.
  // Tickets are kept.
  int64_t leftAtEnd(const ActivityFacts& facts) const {
    return ticket || facts.vip < vip ? 0 : left(facts).value_or(0);
  }
  // How many are drawn if this number of tickets or tries is left.
  static int countOf(Mode mode, int64_t left);

  // -- For the local player

  PrizePool ownPool() const;
  OptionalCount left() const;
  // If the server hasn't sent how many are left, it decides.
  bool hasDraws() const { return left().value_or(1) > 0; }
  std::string textOfLeft() const;  // "Brass keys: 3", or nothing
  bool mayDraw() const;            // tells the player what is missing
  // When it is done, the prizes are in the bag but haven't been shown.
  void draw(Mode mode, Done done) const;
  void drawAndShow(Mode mode) const;
  void show(const Value& reply) const;  // what a draw has brought
  // All prizes with their chances.
  std::vector<BoardCell> prizes() const;
  void openPrizes() const;  // only to look at

 private:
  void takeOver(const Value& reply) const;
};

// The page of an activity with a draw: it shows what is left, and has a red mark for tries.
Activity drawPage(Activity page);
ActivityEntry drawEntry();
// A step that sells one more ticket for crystals, `limit` times a day.
AwardStep ticketStep(const std::string& text, int item, int64_t price, int limit);

// For tables whose rows have their chance as `rate`, and perhaps a minimum VIP level.
template <class Table>
PrizePool poolByRate(const Table& table) {
  PrizePool pool;
  for (int row : table.ids()) pool.prizes.push_back({.id = row, .weight = table.rate(row)});
  return pool;
}
template <class Table>
PrizePool poolByRate(const Table& table, const Column<int>& vipLimit, int vip) {
  PrizePool pool = poolByRate(table);
  std::erase_if(pool.prizes, [&](const Prize& prize) { return vipLimit(prize.id) > vip; });
  return pool;
}
// "2.5%"
std::string chanceText(double chance);

}  // namespace vyn
