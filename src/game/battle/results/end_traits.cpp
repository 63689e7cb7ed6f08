#include "game/battle/results/end_traits.h"

#include "base/data/config_table.h"
#include "base/names/names.h"

namespace vyn {
namespace {

// Rows are known by the name of their CampaignType.
struct BattleEndTable : ConfigTable {
  std::map<int, EndTraits> byType;

  BattleEndTable() {
    parseNamed("battle_end", "campaign_type");
    for (const std::string& name : names()) {
      const std::optional<int> type = valueOf("CampaignType", name);
      if (!type) throw Error("battle_end: no campaign type is called " + name);
      byType[*type] = read(name);
    }
  }

 private:
  EndTraits read(const std::string& row) const {
    auto number = [&](const char* column) { return Column<int>(this, column)(row); };
    auto flag = [&](const char* column) { return number(column) != 0; };
    return {.style = static_cast<EndTraits::Style>(std::clamp(number("style"), 0, 3)),
            .isAlwaysWon = flag("always_won"),
            .hidesEffects = flag("no_effects"),
            .hidesWinData = flag("no_win_data"),
            .hidesStageExp = flag("no_stage_exp"),
            .hidesTimeOut = flag("no_time_out"),
            .hidesLoseData = flag("no_lose_data"),
            .hasEqualHeroes = flag("equal_heroes"),
            .hidesReplay = flag("no_replay"),
            .watchesRegionReplay = flag("region_replay"),
            .ranksOwnSide = flag("ranked_data"),
            .hidesSaveTeam = flag("no_save_team"),
            .enemyColor = number("enemy_color"),
            .isFoughtHidden = flag("hidden"),
            .hasOwnMusic = flag("own_music"),
            .returnsTo = Column<std::string>(this, "returns_to")(row)};
  }
};
constinit Lazy<BattleEndTable> battleEndTable;

}  // namespace

const EndTraits& endTraitsOf(int campaignType) {
  return lookUp(battleEndTable->byType, campaignType);
}

}  // namespace vyn
