#include "game/battle/rules/fighter/fighter_record.h"

#include "base/data/lists.h"
#include "base/tables/battle_config.h"
#include "base/tables/hero.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/rules/rows.h"
#include "game/state/hero/activity_hero.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "game/state/hero/skins/skin_tables.h"
#include "names/SKILL_INDEX.h"
#include "names/summonMonsterType.h"

namespace vyn {
namespace {

std::vector<FighterRecord::SkillLevel> skillLevelsOf(const Unit& unit) {
  std::vector<FighterRecord::SkillLevel> levels;
  for (int slot = 0; slot <= SKILL_INDEX::TotalNum; ++slot) {
    const int id = slot == 0 ? tables::hero->pugong(unit.getTableID()) : unit.getSkillId(slot);
    if (id <= 0) continue;
    const int level = unit.getSkillLevelByID(id);
    levels.push_back({id, level > 0 ? std::optional(level) : std::nullopt});
  }
  return levels;
}

// The skin that it wears may bring a passive skill, at the hero's own level.
void addSkinSkill(const Hero& hero, FighterRecord& record) {
  const SkinSkillTable& skins = *tables::skinSkill;
  for (int skin : skins.ids()) {
    const int skill = skins.getSkillID(skin);
    if (skill <= 0 || skins.getModelID(skin) != hero.getSkinId()) continue;
    record.skills.push_back({skill, record.level});
    return record.buffSkills.push_back(skill);
  }
}

FighterRecord withoutSummons(Unit& unit) {
  const HeroTable& table = *tables::hero;
  const int id = unit.getTableID();
  FighterRecord record;
  record.tableID = id;
  record.modelID = unit.getModelID();
  record.level = unit.getLevel();
  record.heroType = unit.getHeroType();
  record.summonType = unit.isPet() ? summonMonsterType::Pet : table.summonType(id);
  record.isBoss = table.boss(id) > 0;
  record.distance = table.distance(id);
  record.interval = table.interval(id);
  record.speed = table.speed(id);
  record.delaySkill = table.delaySkill(id);

  unit.setupBattleAttrInfo();
  for (int type = 1; type <= AttributeType::TOTAL_ATTR_NUM; ++type) {
    record.attributes[static_cast<size_t>(type)] = unit.getBattleAttr(type);
  }
  record.skills = skillLevelsOf(unit);
  record.energySkill = unit.getSkillId(SKILL_INDEX::Energy);
  record.enterSkill = unit.enterSkill();
  record.circle = unit.getCircle();
  record.startCircle = unit.getStartCircle();
  record.buffSkills = table.buffSkill(id);
  record.spiritSuit = unit.getSpiritSuitID().fourPiece;
  record.energy = table.initMp(id);

  if (auto* hero = dynamic_cast<Hero*>(&unit)) {
    record.heroID = hero->getHeroID();
    addSkinSkill(*hero, record);
  } else if (auto* pet = dynamic_cast<Pet*>(&unit)) {
    record.heroID = pet->getPetID();
  } else if (auto* guest = dynamic_cast<ActivityHero*>(&unit)) {
    record.heroID = guest->getHeroID();
    record.isMainRole = true;
    if (guest->getEffectBuffID() > 0) record.buffs = {guest->getEffectBuffID()};
  }
  record.hero = unit.toParams();
  record.unit = Value(&unit);
  return record;
}

// A skill, and all that may come of it.
void gatherSkills(int skillID, std::vector<int>& found) {
  if (skillID <= 0 || isInTable(found, skillID)) return;
  found.push_back(skillID);
  const SkillRow& skill = skillRow(skillID);
  for (int child : skill.children) gatherSkills(child, found);
  for (int variant : skill.randomOrb) gatherSkills(variant, found);
  for (int other : {skill.orb, skill.buffOrbSkill}) gatherSkills(other, found);
  for (int buffID : skill.buffs) gatherSkills(buffRow(buffID).removeSkill, found);
}

// At its summoner's level, and with its summoner's levels for the skills that both have.
FighterRecord summonedBy(const FighterRecord& summoner, int monsterID) {
  FighterRecord record = withoutSummons(*Hero::fromTable(monsterID, {{"level", summoner.level}}));
  if (record.summonType == summonMonsterType::None) record.summonType = summonMonsterType::Monster;
  for (FighterRecord::SkillLevel& skill : record.skills) {
    if (summoner.getSkillLvByID(skill.id) > 0) skill.level = summoner.getSkillLvByID(skill.id);
  }
  return record;
}

void addSummons(FighterRecord& record) {
  std::vector<int> skills;
  for (const FighterRecord::SkillLevel& skill : record.skills) gatherSkills(skill.id, skills);
  for (const auto* list : {&record.circle, &record.startCircle, &record.buffSkills}) {
    for (int skillID : *list) gatherSkills(skillID, skills);
  }
  gatherSkills(record.enterSkill, skills);
  for (int skillID : skills) {
    for (int monsterID : skillRow(skillID).summonMonster) {
      const bool isKnown = isInTable(record.summons, monsterID, &FighterRecord::tableID);
      if (!isKnown && tables::hero->hasHero(monsterID)) {
        record.summons.push_back(summonedBy(record, monsterID));
      }
    }
  }
}

}  // namespace

double FighterRecord::getHpLimit(bool isArena) const {
  return attributes[AttributeType::HP] * (isArena ? tables::battleConfig->arenaHpIncrease : 1);
}

std::optional<int> FighterRecord::getSkillLvByID(int skillID) const {
  for (const SkillLevel& skill : skills) {
    if (skill.id == skillID) return skill.level;
  }
  return 0;
}

FighterRecord recordOf(Unit& heroOrPet) {
  FighterRecord record = withoutSummons(heroOrPet);
  addSummons(record);
  return record;
}

FighterRecord monsterRecord(int tableID, const Value& params) {
  if (ActivityHero::isRow(tableID)) return recordOf(*ActivityHero::fromTable(tableID, params));
  return recordOf(*Hero::fromTable(tableID, params));
}

std::vector<std::vector<FighterRecord>> wavesOf(int battleID) {
  std::vector<std::vector<FighterRecord>> waves;
  for (const std::vector<int>& monsterIDs : tables::battle->monsters(battleID)) {
    if (monsterIDs.empty()) continue;
    std::vector<FighterRecord>& wave = waves.emplace_back();
    for (int monsterID : monsterIDs) {
      wave.push_back(monsterRecord(monsterID));
      wave.back().buffs = tables::battle->extraMonsterBuffers(battleID);
    }
  }
  return waves;
}

Value unitOfReport(const Value& hero, int summonType) {
  if (!tables::hero->hasHero(hero["table_id"].toInt())) return {};
  if (summonType == summonMonsterType::Pet) return Pet::from(hero);
  if (ActivityHero::isRow(hero["table_id"].toInt())) return ActivityHero::from(hero);
  return Hero::from(hero);
}

std::optional<FighterRecord> recordOfReport(const Value& hero, int summonType) {
  const Ref<Unit> unit = unitOfReport(hero, summonType).as<Unit>();
  return unit ? std::optional(recordOf(*unit)) : std::nullopt;
}

}  // namespace vyn
