#include "server/people.h"

#include <string>

#include "base/registered.h"
#include "game/arenas/champions/league_tables.h"

namespace server {
namespace {

int home = firstHome;

// Neighbours take these levels in turn, each seven above the one before.
constexpr int lowestLevel = 20, levels = 81, levelStep = 7;

const char* firstWord(int number) {
  constexpr const char* words[] = {"Lantern", "Silver", "Quiet", "Brave",
                                   "Misty",   "Amber",  "North", "Velvet"};
  return words[number % 8];
}

// No two numbers share a name.
std::string nameOfOther(int number) {
  constexpr const char* firsts[] = {
      "Lantern", "Silver", "Quiet", "Brave",  "Misty", "Amber",  "North", "Velvet",
      "Dusky",   "Merry",  "Swift", "Copper", "Wild",  "Frosty", "Sunny", "Clever",
      "Ivory",   "Stormy", "Lucky", "Hazel",  "Noble", "Rusty",  "Shy",   "Golden",
      "Mossy",   "Bold",   "Pale",  "Sleepy", "Ruby",  "Windy",  "Little"};
  constexpr const char* seconds[] = {
      "fox",   "moth", "river", "owl",  "spark", "quill", "hare",  "wren",  "otter", "ember",
      "fern",  "lynx", "comet", "reed", "finch", "pearl", "heron", "thorn", "brook", "raven",
      "maple", "stag", "flint", "lark", "cloud", "mole",  "birch", "swan",  "bell"};
  // The counts have no common divisor, so every pair comes once before one comes again.
  const size_t index = static_cast<size_t>(number);
  const size_t round = index / (std::size(firsts) * std::size(seconds));
  const std::string first = firsts[index % std::size(firsts)];
  std::string second = seconds[index % std::size(seconds)];
  if (round == 0) return first + " " + second;

  // Then it is spelt in another way, which isn't that of the numbers beside it.
  constexpr size_t spellings = 7;
  const size_t way = (index % (std::size(firsts) * std::size(seconds)) + round) % spellings;
  const std::string mark = round > spellings ? std::to_string((round - 1) / spellings) : "";
  constexpr const char* joints[] = {"", "_", "-", " ", "", ".", "_"};
  if (way >= 3) second[0] = static_cast<char>(second[0] - 'a' + 'A');
  return first + joints[way] + second + mark;
}

}  // namespace

bool settleOthers(int region) { return std::exchange(home, region) != region; }

Value otherPlayer(int number, int lev) {
  return {{"player_id", firstIdOfOthers(home) + number},
          {"player_name", nameOfOther(number)},
          {"region", home},
          {"lev", lev},
          {"avatar_id", 10001001 + number % 12}};
}

Value neighbour(int number) {
  return otherPlayer(number, lowestLevel + number * levelStep % levels);
}

Value neighbourOfLevel(int lev, int turn) {
  constexpr int ofALevel = 8;  // the arenas' rivals have the numbers behind these
  int number = 0;
  while (number * levelStep % levels != std::clamp(lev - lowestLevel, 0, levels - 1)) ++number;
  return neighbour(number + turn % ofALevel * levels);
}

std::optional<int> numberFromID(const Value& playerID) {
  // The arenas' clients put their own region before an id.
  const int64_t number = playerID.integer() % idsInRegion - firstIdOfOthers(0);
  if (number < 0) return {};
  return static_cast<int>(number);
}

Value movedToServer(Value person, int region) {
  const int64_t id = person["player_id"].integer() % idsInRegion;
  return person.set("player_id", region * idsInRegion + id)
      .set("region", region)
      .set("region_name", vyn::tables::serverSelect->name(region));
}

Value otherWithID(const Value& playerID) {
  const std::optional<int> number = numberFromID(playerID);
  if (!number) return {};
  for (const ArenaPlayers& some : vyn::Registered<ArenaPlayers>::all()) {
    if (*number < some.first || *number >= some.first + some.count) continue;
    const Value person = some.person(*number);
    if (person["player_id"].integer() == playerID.integer()) return person;
  }
  return neighbour(*number);
}

Value asOthersSee(const Value& player) {
  Value seen;
  for (const char* field : {"player_id", "player_name", "region", "lev", "avatar_id",
                            "avatar_frame_id", "conquer_lev", "conquer_loop_id"}) {
    seen.set(field, player[field]);
  }
  return seen;
}

Value otherGuild(int number) {
  constexpr const char* words[] = {"owls", "kettles", "stars", "pages", "foxes", "bells", "oaks"};
  return {{"guild_id", 4000 + number},
          {"name", std::string(firstWord(number)) + " " + words[number % 7]},
          {"icon", 1 + number % 12},
          {"region", home}};
}

Value ownGuild(const Value& player) {
  if (player["guild_id"].integer() == 0) return Value::record();
  return Value(player["guild"]).set("huoyue", player["guild_huoyue"]);
}

}  // namespace server
