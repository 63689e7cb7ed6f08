#include "game/events/anniversaries/fifth/fifth_anniversary.h"

#include "base/tables/misc.h"
#include "base/text/text.h"
#include "game/battle/rules/battle_const.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "game/state/player/self_player.h"
#include "names/Activities.h"

namespace vyn {

MODEL(FifthAnniversaryModel)

FifthAnniversaryModel::FifthAnniversaryModel() : EventModel(Activities::FifthAnniversary) {}

void FifthAnniversaryModel::takeParts(const Value& parts) {
  Value now = record();
  for (const char* part : {"mono_info", "gacha_info", "party_info", "boss_info"}) {
    if (parts.has(part)) now.edit("details").set(part, parts[part]);
  }
  takeRecord(now);
}

// -- The board

void FifthAnniversaryModel::grantsLegs(Ask& ask) {
  const auto onTheWay = [](const Value& reply) {
    Value all = Value::list();
    for (const Value& leg : reply["move_info"]) {
      for (const Value& award : leg["awards"]) all.add(award);
    }
    return all;
  };
  ask.grant(onTheWay, Show::ByCaller);
}

// -- The machine

void FifthAnniversaryModel::payWithTokens(Ask& ask, int draws) {
  const int token = tables::misc->getValue("fifth_anni_gacha_item").toInt();
  const int64_t paid = std::min<int64_t>(draws, selfPlayer().getBackpack().getItemNumByID(token));
  if (paid > 0) ask.spend(token, paid);
}

void FifthAnniversaryModel::payRefresh(Ask& ask) {
  ask.spend(tables::misc->getValue("fifth_anni_gacha_reset_item").toInt(), 1);
}

// -- The boss

// The reply is the boss_info itself, among what all replies may have.
void FifthAnniversaryModel::getBossInfo(Done done) {
  ask(mid::FIFTH_ANNI_BOSS_GET_INFO)
      .onOk([this](const Value& reply) {
        Value info = bossInfo();
        for (const auto& [field, before] : bossInfo().fields()) info.set(field, reply[field]);
        takeParts({{"boss_info", info}});
      })
      .thenOrQuietly(std::move(done));
}

void FifthAnniversaryModel::startFight(const Value& team, Done done) {
  ask(mid::FIFTH_ANNI_BOSS_START_FIGHT, team).then(std::move(done));
}

void FifthAnniversaryModel::fightResult(const Value& result, Done done) {
  ask(mid::FIFTH_ANNI_BOSS_FIGHT_RESULT, result)
      .accept(battleConst::errorIdFightExist)
      .then(std::move(done));
}

// -- The party

int FifthAnniversaryModel::getCelebrationLev() const {
  return 1 + static_cast<int>(getReceivePoint() / tables::partyMisc->pointsPerLevel);
}

int FifthAnniversaryModel::getCelebrationExp() const {
  return static_cast<int>(getReceivePoint() % tables::partyMisc->pointsPerLevel);
}

void FifthAnniversaryModel::partySendGift(int64_t player, const Presents& presents,
                                          int64_t showPoint, Done done) {
  std::vector<int> rows, counts;
  for (const auto& [row, count] : presents) {
    rows.push_back(row);
    counts.push_back(count);
  }
  Ask request = ask(mid::FIFTH_ANNI_PARTY_SEND_GIFT, {{"to_player", player},
                                                      {"ids", joinText(rows, "|")},
                                                      {"nums", joinText(counts, "|")},
                                                      {"show_point", showPoint}});
  for (const auto& [row, count] : presents) {
    request.spend(tables::fifthAnniPartyGift->itemId(row), count);
  }
  request.then(std::move(done));
}

}  // namespace vyn
