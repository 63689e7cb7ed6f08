#include "game/battle/modes/fight_setup.h"

#include "engine/core/random.h"
#include "game/battle/modes/auto_status.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/modes/battle_traits.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/report.h"
#include "game/state/attributes/battle_context.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/unit.h"
#include "names/BattleType.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

using Carry = BattleTraits::Carry;
using Records = std::vector<FighterRecord>;

// While this exists, heroes compute their attributes for this kind of fight.
struct ScopedBattleContext {
  ScopedBattleContext(int battleType, Value report) {
    battleContext() = {battleType, std::move(report)};
  }
  ~ScopedBattleContext() { battleContext().clear(); }
};

void carryOver(FighterRecord& record, const Value& status, Carry carry) {
  if (!status || carry == Carry::Nothing) return;
  if (status["health"].toInt() != 1 && carry != Carry::Any) {
    if (carry == Carry::MarkedOrEnergy) record.energy = status["mp"].number();
    return;
  }
  record.hp = status["hp"].maybeNumber();
  record.hasReborn = status["is_reborn"].toInt() > 0;
  record.risesAgain = carry == Carry::LifeOnly;
  if (carry != Carry::LifeOnly) record.energy = status["mp"].number();
}

class SetupBuilder {
 public:
  explicit SetupBuilder(const Fight& fight)
      : fight_(fight), params_(fight.params), traits_(fight.traits()) {}

  BattleSetup build(int battleType) const {
    BattleSetup setup;
    setup.rules = BattleRules::of(fight_.campaignType(), battleType);
    setup.rules.addRulesOfBattle(fight_.battleID());
    setup.rules.rentFlag = static_cast<bool>(params_["rentFlag"]);
    setup.seed = static_cast<uint32_t>(params_["seed"].integer(dice().whole(1, 2'000'000'000)));
    add(setup.teamA, fight_.heroes(TeamType::A), TeamType::A);
    add(setup.teamA, fight_.pets(TeamType::A), TeamType::A);
    setup.waves = waves();
    add(setup.petsB, fight_.pets(TeamType::B), TeamType::B);
    if (!fight_.isHidden()) addWhatIsWatchedOnly(setup);
    return setup;
  }

 private:
  FighterRecord recordFor(Unit& unit, int teamType) const {
    FighterRecord record = recordOf(unit);
    const Carry carryA = fight_.isHidden() ? traits_.hiddenCarryA : traits_.carryA;
    const Carry carryB = fight_.isHidden() ? traits_.hiddenCarryB : traits_.carryB;
    carryOver(record, unit.notes["healthStatus"], teamType == TeamType::A ? carryA : carryB);
    record.isChallengeKillSteal = static_cast<bool>(unit.notes["isChallengeKillSteal_"]);
    record.isChallengeProtected = static_cast<bool>(unit.notes["isChallengeProtected_"]);
    if (fight_.isReplayReport()) {
      record.reportDieCount = unit.getReportData()["die_count"].toInt();
    } else {
      // The player's own hero must not carry these into another mode.
      for (const char* note : {"healthStatus", "isChallengeKillSteal_", "isChallengeProtected_"}) {
        unit.notes.remove(note);
      }
    }
    return record;
  }

  void add(Records& side, const Value& units, int teamType) const {
    for (const Value& entry : units) {
      if (Ref<Unit> unit = entry.as<Unit>()) side.push_back(recordFor(*unit, teamType));
    }
  }

  std::vector<Records> waves() const {
    const Value& given = params_["herosB"];
    std::vector<Records> waves(given.isList() && !fight_.isHidden() ? given.size() : 1);
    for (size_t i = 0; i < waves.size(); ++i) {
      if (i > 0 && traits_.repeatsFirstWave) {
        waves[i] = waves[0];
      } else {
        add(waves[i], given.isList() ? given[i] : fight_.heroes(TeamType::B), TeamType::B);
      }
      addDrops(waves[i], static_cast<int>(i) + 1);
    }
    return waves;
  }

  void addDrops(Records& enemies, int wave) const {
    for (int slot = 1; FighterRecord & enemy : enemies) {
      enemy.dropMana = params_["dropMana"][wave - 1][slot - 1].toInt();
      enemy.dropItems.clear();
      for (const Value& drop : params_["drops"]) {
        const Ref<Item> item = drop.as<Item>();
        if (item && item->drop_.wave == wave && item->drop_.position == slot) {
          enemy.dropItems.push_back(item->getTableID());
        }
      }
      ++slot;
    }
  }

  void addWhatIsWatchedOnly(BattleSetup& setup) const {
    setup.rules.isAssist = static_cast<bool>(params_["isAssist"]);
    setup.rules.autoA =
        setup.rules.autoA || traits_.forcesAuto ||
        db::record<CampaignAutoStatus>().getCampaignAutoStatus(fight_.campaignType());
    if (traits_.takesCurrentGroup && params_["pvp"].toInt() != 1) {
      const int last = std::max(static_cast<int>(setup.waves.size()), 1);
      setup.firstWave = std::clamp(params_["currentGroup"].toInt(1), 1, last);
    }
    if (fight_.campaignType() == CampaignType::CHALLENGE) {
      setup.challenge = Challenge::of(params_["challengeType"].toInt(), fight_.battleID());
    }
    if (Ref<Unit> school = params_["sceneFighter"].as<Unit>(); school && traits_.takesSchool) {
      setup.school = SchoolFighter{recordOf(*school)};
    }
    if (traits_.takesBuffs) addGivenBuffs(setup.teamA);
    for (Records& wave : setup.waves) addMonsterBuffs(wave);
    addMonsterBuffs(setup.petsB);
    if (setup.rules.end == EndRule::MainRoles) addMainRoles(setup);
  }

  void addGivenBuffs(Records& side) const {
    for (FighterRecord& record : side) {
      record.buffs = params_["xixueBuff"].integers();
      if (!params_["addBuffHeros"][std::to_string(record.tableID)]) continue;
      for (int buffID : params_["add_buff_ids"].integers()) record.buffs.push_back(buffID);
    }
  }

  void addMonsterBuffs(Records& side) const {
    for (FighterRecord& record : side) {
      record.buffs = tables::battle->extraMonsterBuffers(fight_.battleID());
    }
  }

  // They fight in place of the pets.
  void addMainRoles(BattleSetup& setup) const {
    auto join = [this](Records& side, const char* key, int teamType) {
      if (Ref<Unit> role = params_[key].as<Unit>()) {
        side.push_back(recordFor(*role, teamType));
        side.back().isMainRole = true;
      }
    };
    std::erase_if(setup.teamA, [](const FighterRecord& record) {
      return record.summonType == summonMonsterType::Pet;
    });
    setup.petsB.clear();
    join(setup.teamA, "main_role_a", TeamType::A);
    for (Records& wave : setup.waves) join(wave, "main_role_b", TeamType::B);
  }

  const Fight& fight_;
  const BattleParams& params_;
  const BattleTraits& traits_;
};

BattleSetup liveSetup(Fight& fight, int battleType) {
  BattleSetup setup = SetupBuilder(fight).build(battleType);
  if (fight.mode().setUp) fight.mode().setUp(fight, setup);
  return setup;
}

std::optional<BattleSetup> replaySetup(Fight& fight) {
  const BattleParams& params = fight.params;
  const Value report = decodedReport(params.has("reports") ? params["reports"][fight.round() - 1]
                                                           : params["report"]);
  const ScopedBattleContext context(BattleType::ReplayReport, report);
  BattleSetup given = liveSetup(fight, BattleType::ReplayReport);
  std::optional<BattleSetup> setup = replayOf(report, fight.campaignType());

  // A report that doesn't record how it was fought is fought again. The params' heroes may hold
  // more than it does, such as the life with which they began.
  const bool isRecorded = setup && !setup->teamA.empty() && !setup->teamA[0].reportDieCount;
  const bool hasSides = !given.teamA.empty() && !given.waves.empty() && !given.waves[0].empty();
  if (!isRecorded && hasSides) {
    given.reportStar = report["star"].toInt();
    setup = std::move(given);
  }
  if (!setup) return {};
  const Value& stars = params["reportStar"];
  const Value& star = stars.isRecord() ? stars["team" + std::to_string(fight.round())] : stars;
  setup->reportStar = std::clamp(star.toInt(*setup->reportStar), 0, 3);
  return setup;
}

}  // namespace

Value decodedReport(const Value& report) {
  const Value& content = report.has("content") ? report["content"] : report;
  return content.isText() ? parseJson(content.view()).value_or(Value()) : content;
}

std::optional<BattleSetup> setupOf(Fight& fight) {
  if (fight.isReplayReport()) return replaySetup(fight);
  const int battleType = fight.isHidden() ? BattleType::CreateReport : BattleType::Normal;
  const ScopedBattleContext context(battleType, {});
  return liveSetup(fight, battleType);
}

}  // namespace vyn
