#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "base/data/lists.h"
#include "base/names/constants.h"
#include "base/registered.h"
#include "engine/core/value.h"
#include "server/save_file.h"
#include "server/web.h"

// The far end of the wire, for one player: it keeps what the player has, and refuses what the
// player can't do. A feature answers in a file of its own in server/answers:
//
//   INITIAL_VALUE("heros") { return Value::list({{{"partner_id", 1}, {"table_id", 10101}}}); }
//
//   ANSWER(mid::LOAD_HEROS) { return {{"heros", player["heros"]}}; }
//
//   ANSWER(mid::ARENA_BUY_TICKET) {
//     pay(player, "crystal", 50);
//     ...
//   }
//
// Giving and taking is in server/belongings.h, counting for tasks in server/deeds.h, and the
// feature's part of the veteran in server/veteran.h.
namespace server {
using engine::Value;
using vyn::isInTable, vyn::OneDaySec, vyn::Registered;

// Ends an answer: the client gets the code and the player keeps everything. A client shows the text
// in an alert that restarts the game, and without one the text of the code.
struct Refusal {
  int code;
  std::string text = {};
};
constexpr int unknownRequest = 1, sessionEnded = 2, cannotSave = 20'003;

class World {
 public:
  struct Settings {
    std::string folder = {};     // keeps the state; a game without one forgets it
    std::string downloads = {};  // what clients can fetch
    std::string address = "http://127.0.0.1:9000";
    int chatPort = 9001;
    double replyDelay = 0;              // as if the server were far away
    std::function<int64_t()> now = {};  // seconds since 1970; the machine's time when absent
    // What a player who has never played in a region begins with, besides what all begin with.
    std::function<void(World&)> initNewPlayer = {};
  };
  World() : World(Settings()) {}
  explicit World(Settings settings);

  // Asks as the web API is asked, without a network. Every request after the login needs the token
  // that the last login gave. A request with the `key` of an earlier one is a retry: it gets the
  // same reply, and isn't carried out again.
  Value ask(int mid, const Value& request = {}, const std::string& key = {});
  // The same for whole web requests: messages, downloads and logs.
  Response answer(const Request& request);

  // For those who answer.
  const Settings& settings() const { return settings_; }
  int64_t now() const;
  // Moves the game's clock further ahead of the machine's, permanently.
  void moveClock(int64_t seconds);
  // Brings the player up to now. It happens before every answer.
  void passTime();
  // What follows from a change of the player. It happens after every answer.
  void followUp();
  // Lets the others on this server do something by themselves, at most once in a second.
  void tick();
  std::string newToken();
  bool isToken(const std::string& token) const;
  // The reply to another message, as the login gathers them; nothing when no feature answers it.
  Value replyForLogin(int mid);
  // From now on the player is the one of this region, as the game left them, or a new one.
  void enterRegion(int region);
  // Sends a message to everybody in a chat room, once the answer has succeeded.
  void push(int room, int mid, const Value& message) { pushed_.push_back({room, mid, message}); }
  // Sends a message to the player alone. Each such push has a number, and the login and the chat
  // room send the latest number: so a client knows whether it has missed any, and which came first
  // when one brings something and the login says how much there is.
  void pushToPlayer(int mid, Value message);
  void pushNotice(int noticeType, const Value& params = Value::record());
  int64_t lastPushNumber() const { return lastPushNumber_; }

  struct Push {
    int room, mid;
    Value message;
  };
  // What is saved: the player, those of other regions, and the replies that a retry may ask for.
  Value state() const;
  std::vector<Push> takePushed() { return std::exchange(pushed_, {}); }

  Value player;

 private:
  Value askKnown(int mid, const Value& request);
  void addMissingFields();
  void turnDay(int64_t from, int64_t to);
  bool tellNews(int mid, const std::string& key, Value& reply);
  void addNews(Value& reply);
  void keepReply(int mid, const std::string& key, const Value& reply, const Value& unheard);
  Response download(const std::string& path) const;
  Response keepLog(const Request& request) const;
  bool save();

  Settings settings_;
  SaveFile file_;
  struct Client {
    Value known;  // the player as the client knows it
    // The latest replies that must not get lost, as {"key", "reply"}. They are saved with the
    // player, so that a retry finds them after a restart too.
    Value kept;
    std::string lastLogin;  // its key
  } client_;
  std::vector<Push> pushed_;
  int64_t lastPushNumber_ = 0;
  int64_t lastTick_ = 0;
};

using Answer = Value (*)(const Value& request, Value& player, World& world);
using InitialValue = Value (*)();
struct AddAnswer {
  AddAnswer(int mid, Answer answer, bool needsToken);
};
enum class Renewal { Never, Daily, Weekly };
struct AddInitialValue {
  AddInitialValue(const char* field, InitialValue beginning, Renewal renewal);
};

bool resetsDaily(const std::string& field);  // by DAILY_RESET
Value dailyResetValues();

// The game's day begins at 05:00 UTC, and its week with Monday's day. Both are counted from 1970.
constexpr int64_t dayOf(int64_t time) { return (time - 5 * 3600) / OneDaySec; }
constexpr int64_t startOfDay(int64_t day) { return day * OneDaySec + 5 * 3600; }
constexpr int64_t weekOfDay(int64_t day) { return (day + 3) / 7; }

// Runs once when a new day or week has begun, however many have `passed` since the player was last
// here. What is reset with them still has its old value:
//
//   static const Registered<AtNewDay> prizes{{[](Value& player, World& world, int64_t passed) {}}};
struct AtNewDay {
  void (*turn)(Value& player, World& world, int64_t passed);
};
struct AtNewWeek {
  void (*turn)(Value& player, World& world, int64_t passed);
};
// Runs while the server does, even when nobody asks: for what other players do and push. One that
// fails is logged with its place, changes nothing, and holds up no other.
struct EachSecond {
  void (*run)(Value& player, World& world);
  const char* file = __builtin_FILE();
  int line = __builtin_LINE();
};
// Runs after every answer, for pushes about what it has changed.
struct AfterAnswer {
  void (*run)(Value& player, World& world);
};
// Runs with each reply that can carry news, for pushes about what has changed since the last one,
// when the player was as `known`.
struct OnClientSync {
  void (*run)(const Value& known, World& world);
};
// Runs before every answer, for what changes with time.
struct AsTimePasses {
  explicit AsTimePasses(void (*change)(Value& player, int64_t now));
};
// Adds a field to every reply, unless the function returns nothing. `known` is the player at the
// last reply; the login contains everything anyway.
struct SyncedField {
  SyncedField(const char* field, Value (*tell)(const Value& known, const Value& player));
  SyncedField(const char* field, Value (*tell)(const Value& known, World& world));
};

}  // namespace server

// Several files are compiled as one, so a line number wouldn't make a name unique.
#define SERVER_NAME(name, number) name##number
#define SERVER_ANSWER(mid, needsToken, number)                                                   \
  static ::server::Value SERVER_NAME(answer, number)(const ::server::Value&, ::server::Value&,   \
                                                     ::server::World&);                          \
  static const ::server::AddAnswer SERVER_NAME(add, number)(mid, &SERVER_NAME(answer, number),   \
                                                            needsToken);                         \
  static ::server::Value SERVER_NAME(answer, number)(                                            \
      [[maybe_unused]] const ::server::Value& request, [[maybe_unused]] ::server::Value& player, \
      [[maybe_unused]] ::server::World& world)

// Answers a message: `request` is what the client sent, `player` is what the player has.
#define ANSWER(mid) SERVER_ANSWER(mid, true, __COUNTER__)
// The same for what is asked before the login.
#define ANSWER_BEFORE_LOGIN(mid) SERVER_ANSWER(mid, false, __COUNTER__)
#define SERVER_INITIAL_VALUE(field, renewal, number)               \
  static ::server::Value SERVER_NAME(beginning, number)();         \
  static const ::server::AddInitialValue SERVER_NAME(add, number)( \
      field, &SERVER_NAME(beginning, number), renewal);            \
  static ::server::Value SERVER_NAME(beginning, number)()

// What the player has under this name before anything has happened.
#define INITIAL_VALUE(field) SERVER_INITIAL_VALUE(field, ::server::Renewal::Never, __COUNTER__)
// The same for what is reset each day: DAILY_RESET("arena_left") { return 5; }
#define DAILY_RESET(field) SERVER_INITIAL_VALUE(field, ::server::Renewal::Daily, __COUNTER__)
#define WEEKLY_RESET(field) SERVER_INITIAL_VALUE(field, ::server::Renewal::Weekly, __COUNTER__)
