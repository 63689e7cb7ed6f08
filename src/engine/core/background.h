#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/core/object.h"

// Work beside the game's thread, and the way back to it. Objects and Values belong to the game's
// thread alone: another thread gets plain data and gives plain data back.
namespace engine {

// Where other threads leave messages for the game. They are handled once a frame, in order, also
// while the app is in the background.
class Mailbox : public Object {
 public:
  using Letter = std::function<void()>;

  // The side of the other threads. It may outlive the mailbox; its messages are then never handled.
  class Slot {
   public:
    void post(Letter letter);

   private:
    friend class Mailbox;
    std::mutex lock_;
    std::vector<Letter> letters_;
  };

  Mailbox();
  const std::shared_ptr<Slot>& slot() const { return slot_; }
  // Handles no more messages, not even those that have arrived.
  void close();

 private:
  void open();

  std::shared_ptr<Slot> slot_ = std::make_shared<Slot>();
  bool closed_ = false;
};

// Set when the run ends, so that long work breaks off.
using Stop = std::atomic<bool>;

void inBackground(Object& owner, std::function<void(const Stop&)> work, std::function<void()> done);

// Works on another thread, then passes the result to `done` on the game's thread, unless the owner
// is gone by then:
//   inBackground(*this, [path] { return md5OfFile(path); }, [this](auto md5) { ... });
template <class Work, class Done>
requires std::is_invocable_v<Work>
void inBackground(Object& owner, Work work, Done done) {
  auto result = std::make_shared<std::optional<std::invoke_result_t<Work>>>();
  inBackground(
      owner, [work = std::move(work), result](const Stop&) mutable { result->emplace(work()); },
      [done = std::move(done), result]() mutable { done(std::move(**result)); });
}

}  // namespace engine
