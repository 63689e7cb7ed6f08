#include "game/coop/ragnarok/ragnarok_rules.h"

#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "game/state/hero/standards/hero_standard.h"
#include "game/state/hero/unit.h"
#include "names/RagnarokType.h"

namespace vyn {

// -- The tables

const RagnarokBossTable::Giants* RagnarokBossTable::ofType(int type) const {
  if (type == RagnarokType::SINGLE) return &single_;
  return type == RagnarokType::TEAM ? &team_ : nullptr;
}

std::optional<int> RagnarokBossTable::battleId(int type, int position) const {
  const Giants* giants = ofType(type);
  return giants ? std::optional(giants->battleId(position)) : std::nullopt;
}

std::optional<int> RagnarokBossTable::monsterId(int type, int position) const {
  const Giants* giants = ofType(type);
  return giants ? std::optional(giants->monsterId(position)) : std::nullopt;
}

std::optional<int> RagnarokGachaTable::getIdByInfo(int item, int count) const {
  std::optional<int> found;
  for (int id : ids()) {
    if (getItemIdById(id) == item && getItemNumById(id) == count) found = id;
  }
  return found;
}

// -- What both sides know

Value ragnarok::setting(const char* name) {
  return tables::misc->getValue(std::string("activity_ragnarok_") + name);
}

int64_t ragnarok::lifeOf(int giant) {
  return static_cast<int64_t>(tables::hero->getInitialAttr(giant, AttributeType::HP));
}

bool ragnarok::areRoomsOpen(const Value& stages) {
  return stages[std::to_string(unlockStage())]["star"].toInt() != 0;
}

PrizePool ragnarok::ice() {
  PrizePool pool;
  for (int row : tables::ragnarokGacha->ids()) {
    pool.prizes.push_back({.id = row, .weight = 1.0 * tables::ragnarokGacha->rate(row)});
  }
  return pool;
}

void ragnarok::strengthen(Unit& unit) {
  using Rows = std::vector<HeroStandard::Row>;
  const auto isAwaken = [](const Unit& one) { return one.isAwaken(); };
  static const HeroStandard heroes{.first = HeroStandard::IfPossible,
                                   .second = HeroStandard::IfPossible,
                                   .includesSkillExtra = true,
                                   .keepsBetterSkills = true};
  static const HeroStandard superHeroes{
      .rows = Rows{{{}, {100, 100, 80, 60, 0, 0}, {31, 31, 31, 31, 31, 31}}},
      .color = 0,
      .enchanting = HeroStandard::Kept,
      .includesSkillExtra = true,
      .keepsBetterSkills = true,
      .keepsBetterGear = true};
  static const HeroStandard pets{.rows = Rows{{isAwaken, {90, 90, 70, 50, 30}, {1, 1, 1}},
                                              {{}, {90, 90, 70, 50, 0}, {0, 1, 1}}},
                                 .first = HeroStandard::IfPossible,
                                 .includesSkillExtra = true,
                                 .keepsBetterSkills = true};
  (unit.isPet() ? pets : isSuperHero(unit.getTableID()) ? superHeroes : heroes).apply(unit);
}

}  // namespace vyn
