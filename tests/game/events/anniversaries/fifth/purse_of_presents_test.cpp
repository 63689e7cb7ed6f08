#include <gtest/gtest.h>

#include <map>
#include <numeric>

#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/event_calendar_table.h"
#include "game/events/anniversaries/fifth/board/board_tables.h"
#include "game/events/anniversaries/fifth/boss/boss_tables.h"
#include "game/events/anniversaries/fifth/gacha/gacha_tables.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "game/ui/rewards/reward.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The kinds of rewards whose amount is limited for an event.
enum class Kind { Crystals, Gold, Energy, Pieces, Cocoas, Sweeps, Other };

std::pair<Kind, double> worthOf(const Reward& reward) {
  const auto count = static_cast<double>(reward.count);
  switch (reward.id) {
    case -1:
      return {Kind::Crystals, count};
    case -2:
      return {Kind::Gold, count};
    case -13:
      return {Kind::Energy, count};
    case 50001001:
      return {Kind::Cocoas, count / 5};
    case 50001002:
      return {Kind::Cocoas, count};
    case 50001004:
      return {Kind::Cocoas, count * 5};
    case 50001013:
      return {Kind::Sweeps, count};
    default:
      return {reward.id / 1000 == 50020 ? Kind::Pieces : Kind::Other, count};
  }
}

// All that A Hundred Presents gives to a player who comes every day, does everything, wins each
// ranking, strikes all last blows, and always wishes for the same.
class PurseOfPresents : public testing::Test {
 protected:
  PurseOfPresents() { engine::files().setSearchFolders({engine::contentFolder()}); }

  static int days() { return tables::eventCalendar->days(Activities::FifthAnniversary); }

  void add(int gift, double times = 1) {
    for (const Reward& reward : rewardsOfGift(gift)) {
      const auto [kind, worth] = worthOf(reward);
      all_[kind] += worth * times;
      items_[reward.id] += static_cast<double>(reward.count) * times;
    }
  }

  void addParty() {
    add(tables::activities->dailyGift(Activities::FifthAnniversary), days());
    for (int award : tables::fifthAnniPartyAward->ids()) {
      add(tables::fifthAnniPartyAward->giftId(award));
    }
    add(tables::partyMisc->collectionReward);
    add(tables::fifthAnniPartyRank->gift(1));
  }

  void addGuest() {
    for (int award : tables::fifthAnniBossPersonAward->ids()) {
      add(tables::fifthAnniBossPersonAward->giftId(award));
    }
    for (int life : tables::fifthAnniBoss->ids()) {
      add(tables::fifthAnniBoss->award(life));
      for (int award : tables::fifthAnniBossServerAward->getIds()) {
        add(tables::fifthAnniBossServerAward->giftId(award));
      }
    }
    add(tables::fifthAnniBossRank->gift(1));
  }

  // Each lap stops at the gate; elsewhere each field is as likely as any other.
  void addBoard() {
    const FifthAnniMonopolyMisc& misc = *tables::fifthAnniMonopolyMisc;
    const double throws = misc.throwsADay * days(), laps = throws * 3.5 / misc.cells;
    for (int cell : tables::fifthAnniMonopolyMap->ids()) {
      const int kind = tables::fifthAnniMonopolyMap->typeId(cell);
      const std::vector<int>& weights = tables::fifthAnniMonopolyAward->weight(kind);
      const double sum = std::accumulate(weights.begin(), weights.end(), 0.0);
      const double stops = cell == 1 ? laps : throws / misc.cells;
      for (size_t i = 0; i < weights.size(); ++i) {
        const int gift = tables::fifthAnniMonopolyAward->param(kind)[i];
        if (gift != 0) add(gift, stops * weights[i] / sum);
      }
    }
    if (laps >= misc.lapsForGift) add(misc.gift);
  }

  // The most of one kind that this many eggs can bring.
  static double eggsFullOf(Kind wanted, double eggs) {
    const FifthAnniGachaMisc& misc = *tables::fifthAnniGachaMisc;
    double max = 0;
    for (int pool = 1; pool <= misc.commonPool; ++pool) {
      std::vector<double> worths;
      for (int row : tables::fifthAnniGacha->getPoolItems(pool)) {
        const auto [kind, worth] = worthOf(rewardsOfGift(tables::fifthAnniGacha->giftId(row))[0]);
        worths.push_back(kind == wanted ? worth : 0);
      }
      std::ranges::sort(worths, std::greater());
      if (pool != misc.commonPool) worths.resize(static_cast<size_t>(nth(misc.picks, pool)));
      const double sum = std::accumulate(worths.begin(), worths.end(), 0.0);
      max += eggs * nth(misc.rates, pool) / 100 * sum / static_cast<double>(worths.size());
    }
    return max;
  }

  std::map<Kind, double> all_;
  std::map<int, double> items_;
};

TEST_F(PurseOfPresents, TheWholeFeastGivesNoMoreThanALargeEventMay) {
  addParty();
  addGuest();
  addBoard();
  const double corn = items_[tables::fifthAnniGachaMisc->item];
  EXPECT_GE(corn, 25) << "with less corn, the hen would hardly lay";
  const std::pair<Kind, double> purse[] = {{Kind::Crystals, 250}, {Kind::Gold, 350'000},
                                           {Kind::Energy, 60},    {Kind::Pieces, 60},
                                           {Kind::Cocoas, 155},   {Kind::Sweeps, 45}};
  for (const auto& [kind, max] : purse) {
    const double got = all_[kind] + eggsFullOf(kind, corn);
    EXPECT_LE(got, max) << static_cast<int>(kind);
    EXPECT_GE(got, max / 2) << static_cast<int>(kind) << ": a feast should feel like one";
  }
}

// Corn can be bought without end, so it must never pay for itself.
TEST_F(PurseOfPresents, NoCrystalsAndNoCornComeOutOfAnEgg) {
  for (int row : tables::fifthAnniGacha->ids()) {
    for (const Reward& reward : rewardsOfGift(tables::fifthAnniGacha->giftId(row))) {
      EXPECT_NE(reward.id, -1);
      EXPECT_NE(reward.id, tables::fifthAnniGachaMisc->item);
    }
  }
}

}  // namespace
}  // namespace vyn
