#include "base/phone/identity.h"

#include "base/console.h"
#include "base/tables/misc.h"
#include "engine/core/singleton.h"
#include "engine/device/bridge.h"
#include "engine/device/host.h"

namespace vyn {
namespace {

constexpr int64_t playersInRegion = 100'000, robotsInRegion = 25'000, guildsInRegion = 1'000'000;

// The publisher's page on the social network. Each build has its own.
constexpr const char* socialPage = "1000000000000001";

// uid, region, playerID, playerName and lev as texts.
Value::List playerTexts() {
  Value player = trackedFacts().player();
  Value::List texts;
  for (const char* field : {"uid", "region", "playerID", "playerName", "lev"}) {
    texts.push_back(player.has(field) ? player[field].text() : "nil");
  }
  return texts;
}

Value::List withEvent(std::string_view event) {
  Value::List arguments = playerTexts();
  arguments.insert(arguments.begin(), event);
  return arguments;
}

}  // namespace

TrackedFacts& trackedFacts() { return singleton<TrackedFacts>(); }

int getPlayerRegion(const Value& playerID) {
  return static_cast<int>(playerID.integer() / playersInRegion);
}

int getGuildRegion(const Value& guildID) {
  return static_cast<int>(guildID.integer() / guildsInRegion);
}

std::string regionText(int region) { return region > 0 ? "S" + std::to_string(region) : ""; }

bool checkPlayerIsRobot(const Value& playerID) {
  if (playerID.isNothing()) return false;
  int64_t id = playerID.integer();
  return (id > playersInRegion ? id % playersInRegion : id) < robotsInRegion;
}

int getChannel() {
  if (!isAndroid()) return 0;
  return bridge().call("getChannel").value_or(0).toInt();
}

void tracking(std::string_view event, std::string_view extra) {
  console("tracking " + std::string(event));
  if (isAndroid()) {
    Value::List arguments = withEvent(event);
    arguments.push_back(extra);
    bridge().call("tracking", arguments);
  } else if (isIOS()) {
    Value::List player = playerTexts();
    bridge().call("startCustomTrack", {{"user_id", player[0]},
                                       {"server_id", player[1]},
                                       {"player_id", player[2]},
                                       {"player_name", player[3]},
                                       {"player_lev", player[4]},
                                       {"trackName", event}});
  }
}

void fbTracking(std::string_view event) {
  console("tracking " + std::string(event));
  if (isAndroid()) {
    tracking(event);
    bridge().call("fbTracking", withEvent(event));
  } else if (isIOS() && event == "LEVEL_ACHIEVED") {
    bridge().call("sendAchievedLevel", {{"level", 10}});
  } else if (isIOS() && event == "TUTORIAL_COMPLETION") {
    bridge().call("sendFinishTutorialMsg", Value::record());
  } else if (isIOS()) {
    bridge().call("startFBTrack", {{"eventName", event}});
  }
}

void FBDianZan() {
  if (isAndroid()) {
    bridge().call("fbPraise", Value::list({tables::misc->fb_link, socialPage}));
  } else if (isIOS()) {
    bridge().call("initZanView", Value::record());
  }
}

}  // namespace vyn
