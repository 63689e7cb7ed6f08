#pragma once

#include "server/world.h"

namespace server {

// The player's last fights of one kind, the newest first, in the player's field `key`. A record's
// field `kept` is the server's own, for the reports and who the rival was; clients don't get it.
//
//   constexpr FightRecords peakRecords{.key = "peak"};
//   peakRecords.add(player, {{"is_win", 1}, {"kept", {{"reports", texts}}}}, world.now());
struct FightRecords {
  const char* key;
  size_t max = 10;

  // Adds `id` and `record_id`, which are the same, `time` and `report_key`, and returns the record.
  Value add(Value& player, Value record, int64_t now) const;
  const Value& all(const Value& player) const { return player[key]["records"]; }
  // Nothing when it is gone.
  Value find(const Value& player, const char* field, const Value& wanted) const;
  Value listed(const Value& player) const;  // all, as clients get them
};

// Registered by the other arenas: the chat asks for the fights of all arenas by one message. `find`
// returns a duelRecord() with its `report`, or nothing for an id that isn't its own.
struct SharedFights {
  Value (*find)(const Value& player, const Value& id);
};

Value asClientsGet(Value record);
// A record with is_attack, win and both sides' name, avatar, avatar_frame, lev, conquer_lev and
// conquer_loop_id after their prefixes.
Value duelRecord(const Value& player, const Value& rival, bool isAttack, bool hasWon,
                 const std::string& attacker = "attack_", const std::string& defender = "defend_");
// A report's text in the form in which it is sent.
Value reportList(const Value& text);

}  // namespace server
