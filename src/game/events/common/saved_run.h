#pragma once

#include <functional>
#include <string>

#include "game/activities/centre/event_model.h"

namespace vyn {

// A game that is paid for when it begins and brings something when it ends. Either request may stay
// unconfirmed, or the program may end between the two, so the device saves what was reached.
// Nothing is paid twice then, and nothing is lost:
//
//   SavedRun race{{.event = *this,
//                  .place = "race",
//                  .name = "regatta_race",
//                  .end = [this](const Value& points, Done done) { endRace(points, done); }}};
//
//   race.endInterrupted();  // when its window opens
//   race.next(always([this] { askForTickets(); }), always([this] { row(); }));
//   race.begin({{"boat", 3}});  // once it is paid for
//   race.keep(points);          // while it is played, from its first moment on
//   race.finish();              // when the server has taken its end
class SavedRun {
 public:
  struct Setup {
    EventModel& event;
    // The field of the event's details that holds the run whose end the server is waiting for, or
    // 0. If the server doesn't send it, the device relies on what it has kept.
    std::string place;
    std::string name;  // on the device
    // Sends the end. `done` gets the server's reply, or none when there was nothing to send.
    std::function<void(const Value& reached, Done done)> end;
    std::function<bool()> isPlayed = [] { return false; };  // it is still on the screen
  };
  explicit SavedRun(Setup setup) : setup_(std::move(setup)) {}

  void begin(Value run);
  void keep(const Value& reached);
  void finish();

  // Ends an interrupted run with what was kept of it. Calls `goOn` unless the server doesn't reply.
  void endInterrupted(Done goOn = {});
  // The same, and then calls `begin` for the next run. If the start of the last one wasn't
  // confirmed, it calls `play` instead, since that run is already paid for.
  void next(Done begin, Done play);
  bool isUnconfirmed() const;

 private:
  Value told() const;
  Value kept() const;  // nothing until it is played
  void store(const Value& reached) const;

  const Setup setup_;
  Value last_;  // that was kept
};

}  // namespace vyn
