#include "server/answers/arenas/fight_records.h"

#include "server/people.h"

namespace server {

Value FightRecords::add(Value& player, Value record, int64_t now) const {
  const int id = player[key]["last_record"].toInt() + 1;
  record.set("id", id).set("record_id", id).set("time", now);
  record.set("report_key", std::string(key) + "_" + std::to_string(now) + "_" + std::to_string(id));
  Value records = Value::list().add(record);
  for (const Value& older : all(player)) {
    if (records.size() < max) records.add(older);
  }
  player.edit(key).set("last_record", id).set("records", records);
  return record;
}

Value FightRecords::find(const Value& player, const char* field, const Value& wanted) const {
  for (const Value& record : all(player)) {
    if (record[field].text() == wanted.text()) return record;
  }
  return {};
}

Value FightRecords::listed(const Value& player) const {
  Value records = Value::list();
  for (const Value& record : all(player)) records.add(asClientsGet(record));
  return records;
}

Value asClientsGet(Value record) {
  record.remove("kept");
  return record;
}

Value duelRecord(const Value& player, const Value& rival, bool isAttack, bool hasWon,
                 const std::string& attacker, const std::string& defender) {
  Value record{{"is_attack", isAttack ? 1 : 0}, {"win", hasWon ? 1 : 0}};
  const auto addSide = [&record](const std::string& side, const Value& who) {
    record.set(side + "name", who["player_name"].text())
        .set(side + "avatar", who["avatar_id"].integer())
        .set(side + "avatar_frame", who["avatar_frame_id"].integer());
    for (const char* field : {"lev", "conquer_lev", "conquer_loop_id"}) {
      record.set(side + field, who[field].integer());
    }
  };
  addSide(isAttack ? attacker : defender, asOthersSee(player));
  addSide(isAttack ? defender : attacker, rival);
  return record;
}

Value reportList(const Value& text) { return Value::list().add({{"content", text}}); }

}  // namespace server
