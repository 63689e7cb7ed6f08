#include "game/events/minigames/fish/gambling/fish_gambling.h"

#include "base/windows/scenes.h"
#include "game/battle/modes/battle_params.h"
#include "game/events/minigames/fish/fights/fish_fight.h"
#include "game/events/minigames/fish/gambling/gambling_tables.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/BattleType.h"

namespace vyn {

MODEL(FishGambling)

FishGambling::FishGambling() : EventModel(Activities::FISH) {}

int64_t FishGambling::now() const { return serverTime().getServerTime() - start_; }

const Value& FishGambling::of(const char* part, int match) const {
  return info_[part][fishCalendar::roundOf(match) - 1][fishCalendar::stageOf(match) - 1];
}

fishCalendar::Side FishGambling::side(int match, int side) const {
  const Value& entry = of("base_info", match)[side - 1];
  return {entry["fish_id"].toInt(), entry["bet"].integer(tables::fishMisc->initialGold)};
}

std::pair<double, double> FishGambling::odds(int match) const {
  return fishCalendar::odds(side(match, 1), side(match, 2));
}

int64_t FishGambling::stake(int match, int side) const {
  return of("player_info", match)[side - 1].integer();
}

int FishGambling::winner(int match) const { return of("game_info", match).toInt(); }

int FishGambling::round() const { return info_["stage_info"]["round"].toInt(); }

int64_t FishGambling::silver() const { return itemCount(tables::fishMisc->silverCoin); }

bool FishGambling::canBet(int match) const {
  return side(match, 1).fish && side(match, 2).fish && fishCalendar::isBetting(match, now()) &&
         winner(match) == 0 && silver() > 0;
}

void FishGambling::loadInfo(Done done) {
  ask(mid::ACTIVITY_FISHING_GET_INFO)
      .onOk([this](const Value& reply) {
        update(start_, reply["start_time"]);
        update(info_, reply["fish_fight_info"]);
        changed();
        if (backend().isOvertaken()) loadInfo({});  // a bet may have been answered in the meantime
      })
      .thenOrQuietly(done);
}

void FishGambling::loadPools(Done done) {
  ask(mid::FISH_FIGHT_BET_INFO)
      .onOk([this](const Value& reply) {
        info_.set("base_info", reply);
        changed();
      })
      .then(done);
}

void FishGambling::bet(int match, int side, int64_t coins, Done done) {
  const int round = fishCalendar::roundOf(match), stage = fishCalendar::stageOf(match);
  ask(mid::FISH_FIGHT_BET, {{"round", round}, {"stage", stage}, {"side", side}, {"bet", coins}})
      .spend(tables::fishMisc->silverCoin, coins)
      .onOk([=, this](const Value& reply) {
        info_.set("base_info", reply);
        Value& own = info_.edit("player_info")
                         .edit(static_cast<size_t>(round) - 1)
                         .edit(static_cast<size_t>(stage) - 1)
                         .edit(static_cast<size_t>(side) - 1);
        own = own.integer() + coins;
        changed();
      })
      .then(done);
}

void FishGambling::buyCoins(int64_t count, Done done) {
  ask(mid::FISH_FIGHT_BUY, {{"num", count}})
      .grant(tables::fishMisc->silverCoin, count, Show::ByCaller)
      .then(done);
}

void FishGambling::pledge(int item, int64_t count, Done done) {
  const int each = tables::activityFishGamblingPledge->coinNumByItem(item);
  ask(mid::FISH_FIGHT_EXCHANGE, {{"items", Value::list({{{"table_id", item}, {"num", count}}})}})
      .spend(item, count)
      .grant(tables::fishMisc->silverCoin, count * each, Show::ByCaller)
      .then(done);
}

void FishGambling::watch(int match) {
  const Value which{{"round", fishCalendar::roundOf(match)},
                    {"stage", fishCalendar::stageOf(match)}};
  ask(mid::FISH_FIGHT_REPORT, which).onOk([](const Value& reply) {
    const std::optional<Value> report = parseJson(reply[0]["content"].text());
    if (!report || !FishFight::ofReport(*report)) {
      closeWindow("toast");
      return toast(tr("ARENA_RECORD_OUT_OF_DATE"));
    }
    setReturnWindow("fish_gambling_main");
    director().pushScene(makeScene(
        "FishBattleCreate", {{"battleType", BattleType::ReplayReport}, {"reportData", *report}}));
  });
}

}  // namespace vyn
