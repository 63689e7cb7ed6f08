#pragma once

#include <optional>
#include <set>
#include <string>
#include <vector>

#include "base/tables/translation.h"
#include "engine/graphics/canvas.h"
#include "game/battle/results/send_result.h"
#include "walks/finger.h"
#include "walks/wire.h"

namespace vyn {

// The whole game, played by a finger: the client from its login on, and the real server in the same
// program. Nothing is drawn, and time passes only when it is told to, beginning at noon on a
// Wednesday with the same dice each time. What can't be done throws, and says why.
//
// Whatever the finger does waits up to ten seconds for its place, and returns when the windows
// stand still and the server has answered.
class Playthrough {
 public:
  // Records in memory are quicker, but don't outlast restart().
  enum class Records { InMemory, InFiles };
  explicit Playthrough(Records records);
  Playthrough(const Playthrough&) = delete;
  ~Playthrough();

  // -- Beginnings

  // Forgets everything: a new device, and the player as at the beginning.
  enum class Who { Veteran, Newcomer };
  void resetAll(Who who = Who::Veteran);
  // The next run looks again which files there are. Otherwise all runs of a program use what the
  // first has found.
  static void forgetFiles();
  void setScreenSize(Size pixels) { screen_ = pixels; }  // from the next start on
  // Up to the login window.
  void start();
  bool hasStarted() const { return hasStarted_; }
  // Starts if need be, logs in without the greetings of the day, and closes what opens at home.
  void logIn();
  // The app is killed and started again; the server and the device's files stay.
  void restart();
  void kill();  // the first half of that
  // The server is stopped and started again, and the app runs on. From the first time on the server
  // keeps its state in a file, so the next finds only what it has saved by itself.
  void restartServer();
  // Copies the device and the server's state into a folder while the app isn't running, and goes on
  // from there at that moment, in this program or another. Only with records in files.
  void saveTo(const std::string& folder) const;
  void resumeFrom(const std::string& folder, double moment);

  // -- The finger. walks/finger.h says how places are written.

  void tap(std::string_view place);
  void tap(Node& target);  // at once, or not at all
  void tapAt(Point world);
  void hold(std::string_view place);  // until release() or the next touch
  void release();
  void drag(std::string_view place, Point way);
  void type(std::string_view place, std::string_view text);
  // Opens a feature by its HomeButton, on whichever isle or bar or in whichever menu that is.
  void tapHome(std::string_view id);
  // Closes windows and leaves scenes, as a player could.
  void goHome();
  void stepBack();  // one step of that way
  // A square screen has bars above and below the stage, which take no touches.
  static Point onStage(Point fromItsCorner);
  static bool isHome();
  static bool belongsToHome(const BaseWindow& window);  // a bar there, or a toast

  // -- Time

  void passTime(double seconds);  // frame by frame
  void waitUntil(const std::function<bool()>& happened, const std::string& what,
                 double patience = 10);
  // The phone lies in a pocket; afterwards the client gets the time and what it has brought.
  void sleep(int64_t seconds);
  void settle();
  // From now on frames are also drawn. Returns the seconds of the client in the longest one since
  // the last call.
  double takeLongestFrame();

  // -- The server

  server::World& world() { return *world_; }
  // Runs a PREPARATION. A client that has logged in gets money, time and pushes.
  void prepare(const std::string& name, const Value& words = Value::list());
  Wire& wire() { return *wire_; }

  // What has gone wrong since the last call: reported errors, texts without a row, requests without
  // an answer, fights whose result was refused.
  std::vector<std::string> takeProblems();
  // Where the client's money, items, heroes, pets and events aren't the server's.
  std::vector<std::string> differences();
  std::vector<std::string> differencesNow();  // without a message that may bring news

 private:
  void noteRefusedResult();
  void beginRun(double wall);
  void endThisRun();
  void frame();
  Point pressOnceThere(std::string_view place);
  void catchUp();
  bool tryWayBack();

  const Records records_;
  const std::string folder_;
  std::string device_;
  Size screen_{1280, 720};
  std::optional<server::World> world_;
  Ref<Wire> wire_;
  bool hasStarted_ = false;
  std::optional<Point> held_;
  std::optional<Canvas> canvas_;  // while frames are measured
  double longestFrame_ = 0;
  std::set<std::string> problems_;
  size_t checkedExchanges_ = 0;
  Registered<MissingTextListener> missingTexts_;
  Registered<RefusedResultListener> refusedResults_;
};

}  // namespace vyn
