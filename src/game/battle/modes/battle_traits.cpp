#include "game/battle/modes/battle_traits.h"

#include "base/data/config_table.h"
#include "base/names/names.h"

namespace vyn {
namespace {

// Rows are known by the name of their CampaignType.
struct BattleTraitsTable : ConfigTable {
  std::map<int, BattleTraits> byType;

  BattleTraitsTable() {
    parseNamed("battle_traits", "campaign_type");
    for (const std::string& name : names()) {
      const std::optional<int> type = valueOf("CampaignType", name);
      if (!type) throw Error("battle_traits: no campaign type is called " + name);
      byType[*type] = read(name);
    }
  }

 private:
  bool flag(const std::string& row, const char* column) const {
    return Column<int>(this, column)(row) != 0;
  }
  // The words are in the order of the enum; an empty cell means its first member.
  template <class Enum>
  Enum word(const std::string& row, const char* column,
            std::initializer_list<std::string_view> words) const {
    const std::string cell = Column<std::string>(this, column)(row);
    const auto found = std::ranges::find(words, cell);
    if (found == words.end())
      throw Error("battle_traits: unknown " + std::string(column) + " '" + cell + "'");
    return static_cast<Enum>(found - words.begin());
  }

  BattleTraits read(const std::string& row) const {
    auto carry = [&](const char* column) {
      return word<BattleTraits::Carry>(row, column,
                                       {"", "marked", "any", "life_only", "or_energy"});
    };
    return {.carryA = carry("carry_a"),
            .carryB = carry("carry_b"),
            .hiddenCarryA = carry("hidden_carry_a"),
            .hiddenCarryB = carry("hidden_carry_b"),
            .takesCurrentGroup = flag(row, "current_group"),
            .repeatsFirstWave = flag(row, "first_wave_only"),
            .takesBuffs = flag(row, "buffs"),
            .takesSchool = flag(row, "school"),
            .takesAssist = !flag(row, "no_assist"),
            .hasMedicine = flag(row, "medicine"),
            .forcesAuto = flag(row, "forces_auto"),
            .pausable = word<BattleTraits::Pause>(row, "pausable", {"", "in_replays", "never"}),
            .pauseButton = word<BattleTraits::PauseButton>(
                row, "pause_button", {"", "in_replays", "late_in_replays", "if_watched", "never"}),
            .hidesSpeed = flag(row, "no_speed"),
            .topCounter = word<BattleTraits::TopCounter>(row, "stage", {"", "nothing", "score"})};
  }
};
constinit Lazy<BattleTraitsTable> battleTraitsTable;

}  // namespace

const BattleTraits& traitsOf(int campaignType) {
  return lookUp(battleTraitsTable->byType, campaignType);
}

}  // namespace vyn
