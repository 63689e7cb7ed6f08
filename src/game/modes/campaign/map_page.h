#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/registered.h"
#include "base/requests/ask.h"

namespace vyn {

// An isle on the map.
struct MapStop {
  enum State { Locked, Open, Won };

  int id = 0;
  State state = Locked;
  Point place = {};               // of its lawn
  std::string isle = {};          // its picture
  std::string name = {};          // "2-4"
  std::optional<int> stars = {};  // where there are some to win
  int guard = 0;                  // the monster that stands on it until it is won
  int prize = 0;                  // an item that hangs beside it
};

// A tab of the campaign's map. A mode with chapters of its own adds one from its .cpp:
//
//   static const Registered<MapPage> guildPage{{.type = CampaignType::GUILD, .order = 30, ...}};
struct MapPage {
  int type = 0;  // of CampaignType; the map's param chapter_type
  int order = 0;
  std::string title = {};  // a translation's key
  // Why it can't be shown now; empty when it can.
  std::function<std::string()> refusal = {};
  std::function<void(Done done)> load = {};                  // each time before it is shown
  std::function<int()> lastChapter = {};                     // that the player has reached
  std::function<int()> currentChapter = {};                  // at which it opens, if not the last
  std::function<std::string(int chapter)> chapterName = {};  // if not that of the chapter table
  std::function<std::vector<MapStop>(int chapter)> stops = {};
  // A stop was tapped, or asked for by the map's params, which are handed on then.
  std::function<void(const MapStop& stop, const Value& params)> open = {};
  // What stands along the bottom, right of the tabs: 840 by 110.
  std::function<Ref<Node>(int chapter)> makeBar = {};
  std::function<bool()> hasNews = {};
  std::function<bool(int chapter)> hasNewsIn = {};  // for the way to another chapter
};

// Whether all normal stages are won, so that the way goes on at the elite ones.
bool areNormalStagesWon();

// Refreshes the open map after something on it has changed.
void updateChapter();

}  // namespace vyn
