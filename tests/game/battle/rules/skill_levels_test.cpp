#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "base/data/lists.h"
#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/skill.h"
#include "engine/core/random.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/battle/rules/battle.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/skins/skin_tables.h"
#include "names/CampaignType.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {

// What training a skill brings, and what its text says about it. Both need only the tables.
class SkillLevels : public testing::Test {
 protected:
  SkillLevels() { files().setSearchFolders({contentFolder()}); }
  ~SkillLevels() override { endRun(); }

  // Stuns and poisons always affect a target whose level isn't above the skill's.
  static constexpr int low = 20, high = 100;

  static Ref<Unit> trained(int id, int slot, int skillLevel) {
    const Value grown{{"level", high}, {"lev", high}, {"color", 16}, {"star", 3}};
    const bool isPet = isInTable(tables::hero->getPetsIgnoreShow(), id);
    const Ref<Unit> unit =
        isPet ? Ref<Unit>(Pet::uncollected(id, grown)) : Hero::fromTable(id, grown);
    for (int other = 1; other <= SKILL_INDEX::TotalNum; ++other) {
      if (unit->getSkillId(other) > 0) unit->setSkillLevel(other, high);
    }
    unit->setSkillLevel(slot, skillLevel);
    return unit;
  }

  // How a fight between random heroes ends for everybody in it.
  std::vector<double> fateOf(Unit& unit, uint32_t seed) {
    draws.setSeed(seed);
    BattleSetup setup;
    setup.seed = seed;
    setup.rules = BattleRules::of(CampaignType::ARENA);
    setup.teamA = {recordOf(unit)};
    setup.teamA[0].energy = 1000;
    setup.waves.emplace_back();
    for (int id : draws.draw(tables::hero->getAllHeroes(), 6)) {
      std::vector<FighterRecord>& side = setup.teamA.size() < 3 ? setup.teamA : setup.waves[0];
      side.push_back(monsterRecord(id, {{"level", high}, {"color", 5}, {"star", 3}}));
      side.back().level = low;
    }
    const Battle battle = simulateBattle(std::move(setup));
    std::vector<double> fate;
    for (int id = 1; const Fighter* fighter = battle.fighter(id); ++id) {
      fate.insert(fate.end(), {fighter->getHp(), fighter->harms, fighter->bearHarms});
    }
    return fate;
  }

  // Calls check(hero or pet, slot, skill).
  template <class Check>
  static void forEachSkill(Check check) {
    std::set<int> seen;
    std::vector<int> everybody = tables::hero->getAllHeroes();
    const std::vector<int>& pets = tables::hero->getPetsIgnoreShow();
    everybody.insert(everybody.end(), pets.begin(), pets.end());
    for (int id : everybody) {
      for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
        for (int skill : tables::hero->getSkillTable(id, slot)) {
          if (skill > 0 && seen.insert(skill).second) check(id, slot, skill);
        }
      }
    }
  }

  Dice draws;
};

TEST_F(SkillLevels, NoTwoSkillsOfOneHeroHaveTheSameIcon) {
  for (const auto& ids : {tables::hero->getAllHeroes(), tables::hero->getPetsIgnoreShow()}) {
    for (int id : ids) {
      std::set<std::string> signs;
      for (int slot = 1; slot <= SKILL_INDEX::TotalNum; ++slot) {
        const int skill = nth(tables::hero->getSkillTable(id, slot), 1);
        if (skill <= 0) continue;
        EXPECT_TRUE(signs.insert(tables::skill->icon(skill)).second)
            << id << " " << tables::skill->name(skill);
      }
    }
  }
}

TEST_F(SkillLevels, ATrainedSkillDoesMore) {
  constexpr uint32_t fights = 200;
  forEachSkill([this](int id, int slot, int skill) {
    const Ref<Unit> novice = trained(id, slot, low), master = trained(id, slot, high);
    if (novice->getSkillId(slot) != skill) return;  // one that the player may choose instead
    bool differs = false;
    for (uint32_t seed = 1; seed <= fights && !differs; ++seed) {
      differs = fateOf(*novice, seed) != fateOf(*master, seed);
    }
    EXPECT_TRUE(differs) << skill << " " << tables::skill->name(skill);
  });
}

// A number at level 0, what each level adds, and whether it is per cent.
using Growth = std::tuple<double, double, bool>;

// All the numbers that grow with a skill, in the units of its text.
std::set<Growth> growthOf(int skill) {
  std::set<Growth> all;
  auto add = [&all](double init, double step, double unit = 1, bool isPercent = false) {
    auto rounded = [unit](double value) {
      return std::round(std::abs(value) * unit * 1000) / 1000;
    };
    if (step != 0) all.insert({rounded(init), rounded(step), isPercent});
  };
  for (int id : tables::skill->ids()) {
    const SkillRow& part = skillRow(id);
    if (part.father != skill) continue;
    if (part.children.empty() && part.randomOrb.empty()) add(part.init, part.step);
    add(part.mp, part.mpStep, 100 / ENERGY_DECIMAL_BASE, true);
    for (int buffID : part.buffs) {
      const BuffRow& buff = buffRow(buffID);
      add(buff.init, buff.step, buff.isRate ? 100 : 1,
          buff.isRate || tables::attr->isPercent(buff.attr));
      add(buff.baseHarm, buff.stepBase);
      add(buff.dHarm, buff.stepHarm);
      add(buff.time, buff.timeStep, 1.0 / battleConst::frames);
    }
  }
  return all;
}

TEST_F(SkillLevels, ItsTextGivesEachNumberThatGrows) {
  auto checkText = [](int skill) {
    const SkillTable& table = *tables::skill;
    std::set<Growth> told;
    for (int line = 1; line <= std::ssize(table.desc2(skill)); ++line) {
      const std::string& text = nth(table.desc2(skill), line);
      if (text.find("%d") == text.npos) continue;
      told.insert({nth(table.descNumInit(skill), line), nth(table.descNumStep(skill), line),
                   text.find("%d%") != text.npos});
    }
    EXPECT_EQ(told, growthOf(skill)) << skill << " " << table.name(skill);
  };
  forEachSkill([&](int, int, int skill) { checkText(skill); });
  for (int skin : tables::skinSkill->ids()) {
    if (const int skill = tables::skinSkill->getSkillID(skin); skill > 0) checkText(skill);
  }
}

}  // namespace
}  // namespace vyn
