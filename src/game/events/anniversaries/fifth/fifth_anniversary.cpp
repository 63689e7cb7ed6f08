#include "game/events/anniversaries/fifth/fifth_anniversary.h"

#include "base/text/text.h"
#include "game/battle/rules/battle_const.h"
#include "game/events/anniversaries/fifth/board/board_tables.h"
#include "game/events/anniversaries/fifth/gacha/gacha_tables.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "game/state/backpack/item_count.h"
#include "names/Activities.h"

namespace vyn {

MODEL(FifthAnniversaryModel)

FifthAnniversaryModel::FifthAnniversaryModel() : EventModel(Activities::FifthAnniversary) {}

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

void FifthAnniversaryModel::moveFigure(const Value& legs) {
  int steps = 0;
  for (const Value& leg : legs) {
    steps += std::clamp(leg["move"].toInt(), 0, tables::fifthAnniMonopolyMisc->cells);
  }
  change([steps](Value& details) {
    details.set("mono_info", afterThrow(details["mono_info"], steps));
  });
}

// -- The machine

void FifthAnniversaryModel::lockPools(const std::vector<std::string>& rows) {
  Value info{{"is_locked", 1}};
  for (size_t pool = 0; pool < rows.size(); ++pool) {
    info.set("pool_" + std::to_string(pool + 1), splitToNumber(rows[pool], '|'));
  }
  activityList().setDetail(activity, "gacha_info", info);
}

void FifthAnniversaryModel::grantsTokens(Ask& ask, int count) {
  ask.grant(tables::fifthAnniGachaMisc->item, count);
}

void FifthAnniversaryModel::payWithTokens(Ask& ask, int draws) {
  const FifthAnniGachaMisc& misc = *tables::fifthAnniGachaMisc;
  const int64_t paid = misc.priceOf(draws, itemCount(misc.item)).first;
  if (paid > 0) ask.spend(misc.item, paid);
}

void FifthAnniversaryModel::payRefresh(Ask& ask) {
  ask.spend(tables::fifthAnniGachaMisc->resetItem, 1);
}

// -- The boss

// The reply is the boss_info itself.
void FifthAnniversaryModel::getBossInfo(Done done) {
  ask(mid::FIFTH_ANNI_BOSS_GET_INFO)
      .onOk(keeps(Kept{"", "boss_info"}))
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
  request
      .onOk([this, showPoint](const Value&) {
        change([showPoint](Value& details) {
          addToField(details, "party_info.send_point", showPoint);
        });
      })
      .then(std::move(done));
}

void FifthAnniversaryModel::applyReached() {
  change([](Value& details) {
    for (int award : tables::fifthAnniPartyAward->ids()) {
      if (!party::isReached(details["party_info"], award)) continue;
      setField(details, "party_info.is_award." + std::to_string(award), 1);
    }
  });
}

}  // namespace vyn
