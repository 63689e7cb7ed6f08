#pragma once

#include <functional>
#include <string>
#include <string_view>

// Where the loop calls into the game (a touch, a timer, a reply, an event), it calls through a
// fence. What the callback throws is reported with its trail, and the game goes on.
namespace engine {

// Names what is being worked on, for as long as the scope lasts: Trail here("window", name);
// The texts must outlive it.
class Trail {
 public:
  explicit Trail(std::string_view what, std::string_view name = {});
  ~Trail();
  Trail(const Trail&) = delete;
  Trail& operator=(const Trail&) = delete;
  // One line for each place, innermost first.
  static std::string now();

 private:
  std::string_view what_, name_;
  Trail* outer_;
};

// Is called when its thread enters and leaves such places, to record what takes time.
class TrailWatch {
 public:
  virtual void entered() = 0;
  virtual void leaving() = 0;  // while the place still stands in Trail::now()

 protected:
  ~TrailWatch() = default;
};
void watchTrails(TrailWatch* watch);

// Hears of every reported error, which the console shows as well. A new listener replaces the one
// before.
using ErrorListener = std::function<void(const std::string& sentence, const std::string& trail)>;
void onError(ErrorListener listener);

// Reports an error that was handled on the spot, such as a file that had to be skipped.
void reportError(const std::string& sentence, const std::string& trail = Trail::now());

// How many errors were reported since the program began: tests expect none.
int errorCount();

// Reports the exception that is being handled. Only for use inside a catch block.
void reportCaught() noexcept;

// Runs one callback. Returns false if it threw.
template <class Callback>
bool fenced(std::string_view what, Callback&& callback) noexcept {
  Trail here(what);
  try {
    callback();
    return true;
  } catch (...) {
    reportCaught();
    return false;
  }
}

}  // namespace engine
