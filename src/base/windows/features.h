#pragma once

#include <string>

#include "base/registered.h"
#include "base/requests/ask.h"

// The parts of the game: which are open to the player, and the ways to them.
namespace vyn {

// -- Parts open one after the other, by the numbers of FunctionID

// Whether the server has opened it to the player.
bool isFuncOpen(int function);
// The same for something that the player tapped: when it isn't open, a short text says from when.
bool requireFunction(int function);
// "Opens at level 10."
std::string functionOpenTip(int function);

// An alert that says at which level or stage it opens; none for what is open from the start.
void functionOpenCondition(int function);

// Some parts are open only on certain days or at certain hours. Whether it is their time now, by
// the server's clock, so ask only after the login.
bool isSystemFuncOpen(int function);

// Registered by SelfPlayer, for isFuncOpen().
struct FunctionTest {
  bool (*isOpen)(int function);
};

// -- "Take me there"

// What has to happen on the way to a feature. Windows that simply open need no row.
//
//   static const Registered<Feature> arena{
//       {.name = "arena", .function = FunctionID::ID_ARENA,
//        .load = [](Done done) { model<Arena>().loadArenaInfo(done); }}};
//
//   openFeature("arena");
struct Feature {
  std::string name;  // what callers say; also the window that opens
  int function = 0;  // has to be open; 0 for what always is
  // Why the player can't go there right now; empty when nothing speaks against it.
  std::function<std::string()> refusal = {};
  std::function<void(Done done)> load = {};  // comes first
  bool opensAnyway = false;                  // even when loading has failed
  // Instead of opening the window with the params. The reply is that of loading.
  std::function<void(const Value& params, const Value& reply)> open = {};
};

// Whether there is such a feature at all, be it open to the player or not.
bool hasFeature(std::string_view name);
const Feature* featureNamed(std::string_view name);  // null for a window that simply opens
// If its window is already open, it is opened again, and what lies over it closes.
void openFeature(std::string_view name, const Value& params = {});

}  // namespace vyn
