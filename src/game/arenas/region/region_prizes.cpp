#include "game/arenas/region/region_prizes.h"

#include "game/arenas/common/rank_rule_window.h"
#include "game/arenas/region/region_arena.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"

namespace vyn {

// Rows of the asset table.
static constexpr int crownCoinAsset = -19, regionCoinAsset = -48;

std::vector<Reward> dailyPrizeOfLevel(int level) {
  const RegionArenaAwardTable& prizes = *tables::regionArenaAward;
  const int id = prizes.idOfLevel(level);
  std::vector<Reward> rewards =
      getFormatItemsByIdNums(prizes.getRegionItem(id), prizes.getRegionItemNum(id));
  rewards.insert(rewards.begin(), {regionCoinAsset, prizes.getRegionCoin(id)});
  return rewards;
}

std::vector<Reward> seasonPrizeOfBand(int id, int level) {
  const RegionArenaNewAwardTable& prizes = *tables::regionArenaNewAward;
  const RegionArenaAwardTable& ofLevels = *tables::regionArenaAward;
  const int gold = prizes.getRegionMana(id) + ofLevels.getRegionMana(ofLevels.idOfLevel(level));
  std::vector<Reward> rewards =
      getFormatItemsByIdNums(prizes.getRegionItem(id), prizes.getRegionItemNum(id));
  rewards.insert(rewards.begin(), {{regionCoinAsset, prizes.getRegionCoin(id)}, {MANA_ICON, gold}});
  for (int item : {prizes.getFrameId(id), prizes.getSkinId(id)}) {
    if (item != 0) rewards.push_back({item, 1});
  }
  return rewards;
}

std::vector<Reward> casualPrizeOfBand(int id) {
  return {{CRYSTAL_ICON, tables::regionCasualGift->getCrystal(id)},
          {MANA_ICON, tables::regionCasualGift->getMana(id)}};
}

std::vector<Reward> playoffPrizeOfBand(int id) {
  return {{CRYSTAL_ICON, tables::newRegionAward->getCrystal(id)},
          {crownCoinAsset, tables::newRegionAward->getToken(id)}};
}

namespace {

class RegionArenaRuleWindow : public RankRuleWindow {
  void layout(const Value&) override {
    const RegionArena& region = model<RegionArena>();
    setTitle(tr("REGION_ARENA_TITLE"));
    addSection("REGION_ARENA_RANKED", "REGION_ARENA_RULE");
    addNotices();
    addLevels(tables::regionArenaLevel->idOfStars(region.getStar()));
    addHeading(tr("REGION_ARENA_SEASON_PRIZE"));
    const int level = tables::regionArenaLevel->getPlayerArenaLevel(region.getStar());
    addBands(tables::regionArenaNewAward->bands,
             [level](int id) { return seasonPrizeOfBand(id, level); },
             {.ownRank = region.getPlayerRank()});
    addSection("REGION_ARENA_CASUAL", "REGION_CASUAL_RULE");
    addBands(tables::regionCasualGift->bands, casualPrizeOfBand, {});
    addSection("REGION_ARENA_PLAYOFFS", "PLAYOFFS_RULE");
    addBands(tables::newRegionAward->bands, playoffPrizeOfBand, {});
  }

  void addNotices() {
    const RegionArenaNoticeTable& notices = *tables::regionArenaNotice;
    for (int order = 1; const auto item = notices.getNoticeItemByOrder(order); ++order) {
      addRewards(*notices.getNoticeDescByOrder(order), {{*item, 1}});
    }
  }

  void addLevels(int own) {
    const RegionArenaLevelTable& levels = *tables::regionArenaLevel;
    addHeading(tr("REGION_ARENA_DAILY_PRIZE"));
    for (int id : levels.ids()) {
      addRewards(levels.getName(id), dailyPrizeOfLevel(levels.getlevel(id)), id == own);
    }
  }
};
WINDOW(RegionArenaRuleWindow)

}  // namespace
}  // namespace vyn
