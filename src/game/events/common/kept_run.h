#pragma once

#include <functional>
#include <string>

#include "base/requests/ask.h"

namespace vyn {

// A game that is paid when it begins and brings something when it ends. Either may go unheard, or
// the program may end between the two, so the device keeps what was reached. Nothing is paid twice
// then, and nothing is lost:
//
//   KeptRun race{{.owner = *this,
//                 .name = "regatta_race",
//                 .isBegun = [this] { return details().has("race"); },
//                 .end = [this](const Value& points, Done done) { endRace(points, done); }}};
//
//   race.endKept();     // when its window opens
//   race.next(always([this] { askForTickets(); }), always([this] { row(); }));
//   race.keep(points);  // while it is played, from its first moment on
class KeptRun {
 public:
  struct Setup {
    Object& owner;
    std::string name;               // on the device
    std::function<bool()> isBegun;  // the server waits for its end, and it isn't on the screen
    // With the server's reply; without one there was nothing to be told.
    std::function<void(const Value& reached, Done done)> end;
  };
  explicit KeptRun(Setup setup) : setup_(std::move(setup)) {}

  void keep(const Value& reached);

  // Ends a run that broke off with what was kept of it, and goes on unless the server is silent.
  void endKept(Done goOn = {});
  // After that another one may begin. If the beginning of the last one went unheard, `play` is
  // called instead: it is paid.
  void next(Done begin, Done play);
  bool isUnheard() const;

 private:
  Value kept() const;  // nothing until it is played
  void store(const Value& reached);

  const Setup setup_;
  Value last_;
};

}  // namespace vyn
