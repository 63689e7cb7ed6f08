#include "base/names/constants.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/arenas/region.h"
#include "server/answers/arenas/series.h"
#include "server/answers/social/friends.h"
#include "server/deeds.h"

// The one live match, as the field "region_room": both say that they are ready and take turns
// choosing their teams, and then the server fights. The server also chooses for a player who lets a
// turn pass.
namespace server::region {
using vyn::draftTurnCount, vyn::draftTurns, vyn::mid;

namespace {

constexpr int secondsToGetReady = 20, secondsForATurn = 30, secondsOfRival = 2,
              secondsToAnnounce = 3;

// The heroes that the player hasn't chosen yet: the defence first, and then by their stars.
std::vector<int> heroesLeft(const Value& player, const std::vector<int>& chosen) {
  const std::vector<int> defence = player["region_defence"]["formation"].integers();
  std::vector<Value> heroes = player["heros"].items();
  std::ranges::stable_sort(heroes, std::greater(), [&](const Value& hero) {
    return std::pair(std::ranges::count(defence, hero["partner_id"].toInt()), hero["star"].toInt());
  });
  std::vector<int> ids;
  for (const Value& hero : heroes) {
    const int id = hero["partner_id"].toInt();
    if (!isInTable(chosen, id)) ids.push_back(id);
  }
  return ids;
}

// Nothing for one that the player doesn't have, or a pet that hasn't hatched.
Value ownRecord(const Value& records, const char* key, int64_t id) {
  Value record = records[placeIn(records, key, id)];
  if (record.empty() || record["is_born"].toInt(1) != 1) return {};
  record.remove("player_id");
  return record;
}

Value sideOfPlayer(const Value& player, const std::vector<int>& heroIDs, int64_t petID) {
  Value team = Value::list();
  for (int id : heroIDs) {
    if (const Value hero = ownRecord(player["heros"], "partner_id", id)) team.add(hero);
  }
  return {{"info", ownInfo(player)},
          {"team", team},
          {"pet", ownRecord(player["pets"], "pet_id", petID)}};
}

class Room {
 public:
  Room(Value& player, World& world)
      : player_(player), world_(world), room_(player["region_room"]) {}

  void open(int rivalNumber, bool playerIsA, int matchStage) {
    room_ = {{"room_key", std::to_string(world_.now()) + "_" + std::to_string(rivalNumber)},
             {"rival", rivalSide(rivalNumber)},
             {"is_A", playerIsA},
             {"match_stage", matchStage},
             {"rival_due", world_.now() + secondsOfRival},
             {"end_time", world_.now() + secondsToGetReady}};
    tell();
  }

  void advance() {
    const int64_t late = world_.now() - room_["end_time"].integer();
    if (!isDrafting() && late > 0 && isCasual()) return leave();
    if (!isDrafting() && late > 0) return finishUnseen();
    if (late > secondsForATurn) return finishUnseen();
    if (!isDrafting()) {
      if (room_["rival_ready"] || world_.now() < room_["rival_due"].integer()) return;
      room_.set("rival_ready", true);
      return onReady();
    }
    if (late < 0) return;
    chooseForTurn();
    endTurn();
  }

  void sayReady() {
    if (isDrafting()) return;
    room_.set("own_ready", true);
    onReady();
  }

  void pick(int ofTurn, const std::vector<int>& picks) {
    if (!isDrafting() || ofTurn != turn() || !isOwnTurn()) throw Refusal{matchIsOver};
    if (draftTurns[turn()].heroes == 0) {
      const int pet = picks.empty() ? 0 : picks[0];
      if (pet != 0 && !ownRecord(player_["pets"], "pet_id", pet)) throw Refusal{notPossible};
      room_.set("pet_id", pet);
      return endTurn();
    }
    if (picks.size() != std::min(draftTurns[turn()].heroes, left().size())) {
      throw Refusal{notPossible};
    }
    for (int id : picks) {
      if (!isInTable(left(), id)) throw Refusal{notPossible};
      room_.edit("heros").add(id);
    }
    endTurn();
  }

 private:
  bool isCasual() const { return room_["match_stage"].toInt() == 0; }
  bool isDrafting() const { return room_.has("turn"); }
  int turn() const { return room_["turn"].toInt(); }
  bool isSideA() const { return static_cast<bool>(room_["is_A"]); }
  bool isOwnTurn() const { return draftTurns[turn()].isOfSideA == isSideA(); }
  std::vector<int> left() const { return heroesLeft(player_, room_["heros"].integers()); }

  void onReady() {
    if (room_["own_ready"] && room_["rival_ready"]) {
      room_.set("turn", 0);
      setTime(secondsToAnnounce);
    }
    tell();
  }

  void setTime(int extra = 0) {
    room_.set("end_time", world_.now() + extra + (isOwnTurn() ? secondsForATurn : secondsOfRival));
  }

  void chooseForTurn() {
    const size_t count = draftTurns[turn()].heroes;
    if (!isOwnTurn()) {
      if (count == 0) {
        room_.set("rival_pet", true);
      } else {
        room_.set("rival_heros", room_["rival_heros"].integer() + count);
      }
    } else if (count == 0) {
      room_.set("pet_id", player_["region_defence"]["pet_id"]);
    } else {
      const std::vector<int> best = left();
      for (size_t i = 0; i < std::min(count, best.size()); ++i) room_.edit("heros").add(best[i]);
    }
  }

  void endTurn() {
    room_.set("turn", turn() + 1);
    if (turn() < draftTurnCount) {
      setTime();
      return tell();
    }
    room_.set("record_id", fight());
    tell();
    leave();
  }

  void finishUnseen() {
    for (; turn() < draftTurnCount; room_.set("turn", turn() + 1)) chooseForTurn();
    fight();
    leave();
  }

  Value ownSide() const {
    return sideOfPlayer(player_, room_["heros"].integers(), room_["pet_id"].integer());
  }

  int64_t fight() {
    const Value own = ownSide(), other = room_["rival"];
    const Value match = isSideA() ? fightBestOfThree(own, other) : fightBestOfThree(other, own);
    if (isCasual()) return keepCasualMatch(player_, match, world_.now());
    const bool hasWon = winnerOf(match)["info"]["player_id"] == player_["player_id"];
    countFights(player_, vyn::CampaignType::PLAYOFFS, 0, 1, hasWon);
    return keepPlayoffMatch(player_, room_["match_stage"].toInt(), match);
  }

  void leave() { player_.remove("region_room"); }

  static Value shown(const Value& side, size_t heroes, bool hasPet, const Value& isReady) {
    const auto looks = [](const Value& record) -> Value {
      return {{"partner_id", record["partner_id"]},
              {"table_id", record["table_id"]},
              {"star", record["star"]}};
    };
    Value team = Value::list();
    for (size_t i = 0; i < std::min(heroes, side["team"].size()); ++i) {
      team.add(looks(side["team"][i]));
    }
    return {{"player_info", side["info"]},
            {"is_ready", isReady ? 1 : 0},
            {"heros", team},
            {"pet", hasPet && side["pet"] ? looks(side["pet"]) : Value()}};
  }

  void tell() {
    player_.set("region_room", room_);
    const Value own = shown(ownSide(), vyn::MAX_TEAM_MEMBER_NUM, true, room_["own_ready"]);
    const Value other = shown(room_["rival"], static_cast<size_t>(room_["rival_heros"].toInt()),
                              room_.has("rival_pet"), room_["rival_ready"]);
    world_.pushNotice(vyn::NoticeType::PLAYOFFS, {{"room_key", room_["room_key"]},
                                                  {"match_stage", room_["match_stage"]},
                                                  {"is_casual", isCasual()},
                                                  {"is_open", isDrafting() ? 1 : 0},
                                                  {"stage", turn()},
                                                  {"end_time", room_["end_time"]},
                                                  {"record_id", room_["record_id"]},
                                                  {"A", isSideA() ? own : other},
                                                  {"B", isSideA() ? other : own}});
  }

  Value& player_;
  World& world_;
  Value room_;
};

const Registered<EachSecond> liveMatchGoesOn{{advanceRoom}};

}  // namespace

bool hasRoom(const Value& player) { return player.has("region_room"); }

void openRoom(Value& player, World& world, int rivalNumber, bool playerIsA, int stage) {
  Room(player, world).open(rivalNumber, playerIsA, stage);
}

void advanceRoom(Value& player, World& world) {
  if (hasRoom(player)) Room(player, world).advance();
}

Value fightBestOfThree(const Value& sideA, const Value& sideB) {
  return fightMatch({vyn::CampaignType::REGION_ARENA, 3, true}, sideA, sideB);
}

Value fightWithoutPlayer(const Value& player, int rivalNumber, bool playerIsA) {
  std::vector<int> best = heroesLeft(player, {});
  best.resize(std::min<size_t>(best.size(), vyn::MAX_TEAM_MEMBER_NUM));
  const Value own = sideOfPlayer(player, best, player["region_defence"]["pet_id"].integer());
  const Value other = rivalSide(rivalNumber);
  return playerIsA ? fightBestOfThree(own, other) : fightBestOfThree(other, own);
}

// Without `is_ready` and `picks` the client only confirms that it has received a notice.
ANSWER(mid::PLAYOFFS_CONFIRM_SELECT_TEAM) {
  if (!request.has("is_ready") && !request.has("picks")) return Value::record();
  if (!hasRoom(player) || player["region_room"]["room_key"] != request["room_key"]) {
    throw Refusal{matchIsOver};
  }
  Room room(player, world);
  if (request.has("picks")) {
    room.pick(request["stage"].toInt(), request["picks"].integers());
  } else {
    room.sayReady();
  }
  return Value::record();
}

}  // namespace server::region
