#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/value.h"
#include "server/web.h"

// The far end of the wire, for one player: it keeps what the player has, and refuses what the
// player can't do. A feature answers in a file of its own in server/answers:
//
//   STARTS_WITH("heros") { return Value::list({{{"partner_id", 1}, {"table_id", 10101}}}); }
//
//   ANSWER(mid::LOAD_HEROS) { return {{"heros", player["heros"]}}; }
//
//   ANSWER(mid::ARENA_BUY_TICKET) {
//     pay(player, "crystal", 50);
//     ...
//   }
//
// Giving and taking is in server/belongings.h.
namespace server {
using engine::Value;

// Ends an answer: the client gets the code and the player keeps everything. A client shows the text
// in an alert that restarts the game, and without one the text of the code.
struct Refusal {
  int code;
  std::string text = {};
};
constexpr int unknownRequest = 1, sessionEnded = 2;

class Game {
 public:
  struct Settings {
    std::string folder = {};     // keeps the state; a game without one forgets it
    std::string downloads = {};  // what clients can fetch
    std::string address = "http://127.0.0.1:9000";
    int chatPort = 9001;
    double secondsToAnswer = 0;         // as if the server were far away
    std::function<int64_t()> now = {};  // seconds since 1970; the machine's time when absent
  };
  Game() : Game(Settings()) {}
  explicit Game(Settings settings);

  // Asks as the web API is asked, without any wire. Everything but the way to a token needs the
  // token that the last login gave.
  Value ask(int mid, const Value& request = {});
  // The same for whole web requests: questions, downloads and logs.
  Response answer(const Request& request);

  // For those who answer.
  const Settings& settings() const { return settings_; }
  int64_t now() const;
  std::string newToken();
  bool isToken(const std::string& token) const;
  // The reply to another question, as the login gathers them; nothing when no feature answers it.
  Value partOfLogin(int mid);
  // Tells everybody in a chat room, as soon as the answer is through.
  void push(int room, int mid, const Value& message) { pushed_.push_back({room, mid, message}); }

  struct Push {
    int room, mid;
    Value message;
  };
  std::vector<Push> takePushed() { return std::exchange(pushed_, {}); }

  Value player;

 private:
  Value askKnown(int mid, const Value& request);
  void passTime();
  Response download(const std::string& path) const;
  Response keepLog(const Request& request) const;
  void save() const;

  Settings settings_;
  Value known_;  // the player as the client knows it
  std::vector<Push> pushed_;
};

using Answer = Value (*)(const Value& request, Value& player, Game& game);
using Beginning = Value (*)();
struct AddAnswer {
  AddAnswer(int mid, Answer answer, bool needsToken);
};
struct AddBeginning {
  AddBeginning(const char* field, Beginning beginning, bool eachDay);
};

// Runs before every answer, for what changes with time.
struct AsTimePasses {
  explicit AsTimePasses(void (*change)(Value& player, int64_t now));
};
// Adds a field to every reply, unless there is nothing to tell. `known` is what the player had at
// the last reply; the login tells everything itself.
struct ToldWithReplies {
  using Tell = Value (*)(const Value& known, const Value& player);
  ToldWithReplies(const char* field, Tell tell);
};

}  // namespace server

// Several files are compiled as one, so a line number wouldn't make a name unique.
#define SERVER_NAME(name, number) name##number
#define SERVER_ANSWER(mid, needsToken, number)                                                   \
  static ::server::Value SERVER_NAME(answer, number)(const ::server::Value&, ::server::Value&,   \
                                                     ::server::Game&);                           \
  static const ::server::AddAnswer SERVER_NAME(add, number)(mid, &SERVER_NAME(answer, number),   \
                                                            needsToken);                         \
  static ::server::Value SERVER_NAME(answer, number)(                                            \
      [[maybe_unused]] const ::server::Value& request, [[maybe_unused]] ::server::Value& player, \
      [[maybe_unused]] ::server::Game& game)

// Answers a question: `request` is what the client sent, `player` is what the player has.
#define ANSWER(mid) SERVER_ANSWER(mid, true, __COUNTER__)
// The same for what is asked before the login.
#define ANSWER_ANYBODY(mid) SERVER_ANSWER(mid, false, __COUNTER__)
#define SERVER_BEGINNING(field, eachDay, number)                \
  static ::server::Value SERVER_NAME(beginning, number)();      \
  static const ::server::AddBeginning SERVER_NAME(add, number)( \
      field, &SERVER_NAME(beginning, number), eachDay);         \
  static ::server::Value SERVER_NAME(beginning, number)()

// What the player has under this name before anything has happened.
#define STARTS_WITH(field) SERVER_BEGINNING(field, false, __COUNTER__)
// The same for what begins anew each day: STARTS_DAY_WITH("arena_left") { return 5; }
#define STARTS_DAY_WITH(field) SERVER_BEGINNING(field, true, __COUNTER__)
