#pragma once

#include <span>
#include <string>
#include <vector>

#include "walks/playthrough.h"

// The way to a window, as a line of a walks.txt beside the feature's window table:
//
//   golden_hand: coin
//   ctn_use_window: via golden_hand, ctn_use_btn
//   vip_recharge.poor: given has vip 0, crystal        another state of a window that has a walk
//   back from battle_top: pause, leave                 where the way back is no node "close"
//
// It begins at home, as the veteran, and ends when the window (or the scene) of its name is there.
// A step is a place to tap (walks/finger.h), WINDOW/NODE where the node is called like a step, or
// one of
//
//   via WALK               that walk first
//   home ID                the HomeButton of this id, wherever it stands
//   hold PLACE             the finger stays down, as for tips
//   drag PLACE X Y         type PLACE TEXT
//   wait SECONDS           until WINDOW [SECONDS]        go_home
//   sleep 2h               also 90s, 5m, 3d, or up to "20:00" or "friday 20:00" of the game's day
//   prepare NAME WORDS     a PREPARATION of the server (server/veteran.h)
//   push MID {JSON}        notice NOTICE_TYPE {JSON}     the server sends it unasked
//   refuse MID             lose MID                      the next such request
//   lose_reply MID         the server carries it out, but the client gets no reply
//   open WINDOW {JSON}     only for a window to which nothing in the game leads
//   shut WINDOW            the way back from such a one, if it has none of its own
//
// and before the login, wherever they stand:
//
//   given NAME WORDS       a PREPARATION, such as "has crystal 0", "level 12", "items 50001013 5"
//   at friday 20:00        newcomer
//
// The login itself is left out, unless it is said: "to_login" stops at the login window, and
// "log_in" leaves open what greets the player.
namespace vyn {

struct Walk {
  std::string name;    // "vip_recharge.poor"
  std::string folder;  // "shops/recharge"
  std::vector<std::string> written;

  std::string window() const { return name.substr(0, name.find('.')); }
  // All steps in the order in which they are taken. The first `borrowed` ones only lead to where
  // this walk's own begin.
  struct Route {
    std::vector<std::string> steps;
    size_t borrowed = 0;
    size_t early = 0;          // of which this many come before the login
    bool beginsAtHome = true;  // as the veteran finds it
  };
  Route route() const;
  // Waits for the window.
  void arrive(Playthrough& game) const;
  void take(Playthrough& game) const;
};

const std::vector<Walk>& allWalks();
const Walk& walkNamed(std::string_view name);  // throws when there is none
// The way back is the first of these whose first step can be taken.
std::vector<std::vector<std::string>> waysBackFrom(const std::string& window);

// Logs in first, where a step needs that.
void takeSteps(Playthrough& game, std::span<const std::string> steps);
bool isTap(const std::string& step);
// The scene and the windows, for messages.
std::string whereAmI();

// A feature's own step stands in a file of walks/features:
//
//   static const Registered<WalkStep> fight{{"fight_out", [](Playthrough& game, Words) {
//     game.waitUntil([] { return isFightOver(); }, "the end of the fight", 300);
//   }}};
using Words = std::span<const std::string>;
struct WalkStep {
  const char* name;
  void (*take)(Playthrough& game, Words words);
  size_t minWords = 0;
  enum When { BeforeLogin, AsLogin, AfterLogin } when = AfterLogin;
};

}  // namespace vyn
