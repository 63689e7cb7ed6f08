#include "dev/force_exporter.h"

#include <cmath>
#include <fstream>
#include <set>

#include "base/console.h"
#include "base/names/constants.h"
#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/skill.h"
#include "base/text/text.h"
#include "game/state/backpack/item.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/pet.h"
#include "names/AttributeType.h"
#include "names/SKILL_INDEX.h"

namespace vyn {
namespace {

constexpr int topLevel = 100, topBookshelf = 80, topEnchanting = 5, topSkillLevel = 110;

int starsOf(int hero) { return isSuperHero(hero) ? 10 : MAX_STAR_LEVEL; }
int colorsOf(int hero) { return isSuperHero(hero) ? 1 : MAX_HERO_COLOR; }

std::vector<int> exportedHeroes() { return tables::hero->getWholeHeroes(); }

std::vector<int> exportedPets() {
  std::vector<int> pets = tables::hero->getPetsIgnoreShow();
  std::erase_if(pets, [](int pet) { return tables::hero->beforeAwaken(pet) != 0; });
  return pets;
}

// Each counts from 1; the last one changes fastest.
template <class Visit>
void forEachState(int levels, int stars, int thirds, Visit visit) {
  for (int level = 1; level <= levels; ++level) {
    for (int star = 1; star <= stars; ++star) {
      for (int third = 1; third <= thirds; ++third) visit(level, star, third);
    }
  }
}

// Every way to fill some slots; the last one changes fastest.
std::vector<std::vector<int>> fillingsOf(int slots) {
  std::vector<std::vector<int>> fillings(size_t{1} << slots);
  for (size_t bits = 0; bits < fillings.size(); ++bits) {
    for (int slot = slots - 1; slot >= 0; --slot) fillings[bits].push_back(bits >> slot & 1);
  }
  return fillings;
}

// Whole numbers and texts as they are, powers with six decimals.
std::string fieldOf(const std::string& text) { return text; }
std::string fieldOf(int number) { return std::to_string(number); }
std::string fieldOf(double power) { return std::to_string(power); }

template <class First, class... Others>
std::string rowOf(const First& first, const Others&... others) {
  return (fieldOf(first) + ... + ("\t" + fieldOf(others))) + "\n";
}

void tellPart(const std::string& what, double power) { console(what + " is " + fieldOf(power)); }

}  // namespace

ForceExporter& ForceExporter::get() {
  static ForceExporter exporter;
  return exporter;
}

void ForceExporter::save() {
  console("save basic hero force");
  saveBaseForce();
  console("save basic equip force");
  saveEquipForce();
  verify();
}

void ForceExporter::savePet() {
  console("save basic pet force");
  savePetBaseForce();
  console("save pet equip force");
  savePetEquipForce();
  console("finished");
  verify();
}

// -- Values

double ForceExporter::calcBasicForce(int id, int level, int star, int color) {
  return Hero::from({{"table_id", id}, {"lev", level}, {"star", star}, {"color", color}})
      ->getBasicForce();
}

double ForceExporter::calcBookForce(int id, int level, int star, int book) {
  return Hero::from({{"table_id", id}, {"lev", level}, {"star", star}, {"book_shelf_lev", book}})
      ->getBookShelfForce();
}

double ForceExporter::calcPetBasicForce(int id, int level, int star, int color) {
  return Pet::from({{"table_id", id}, {"lev", level}, {"star", star}, {"color", color}})
      ->getBasicForce();
}

std::optional<double> ForceExporter::calcEquipForce(int id, int color, const Numbers& equips,
                                                    int twice) {
  Value record{{"table_id", id}, {"color", color}, {"equips", equips}};
  if (twice == 1) {
    if (tables::hero->afterAwaken(id) <= 0) return {};
    record.set("table_id", tables::hero->afterAwaken(id)).set("twice_awake_stage", 3);
  }
  return Hero::from(record)->getEquipForce();
}

double ForceExporter::calcPetEquipForce(int id, int color, const Numbers& equips) {
  return Pet::from({{"table_id", id}, {"color", color}, {"equips", equips}})->getEquipForce();
}

double ForceExporter::calcFumoForce(const Item& item, int level) {
  double force = 0;
  for (const auto& [type, value] : item.getFumoByLevel(level)) {
    if (type >= 1 && type <= AttributeType::TOTAL_ATTR_NUM)
      force += value * tables::attr->attrScore(type);
  }
  return force;
}

double ForceExporter::calcSkillForce(int skill, int level) {
  return tables::skill->initPower(skill) + tables::skill->stepPower(skill) * level;
}

// -- Rows

std::string ForceExporter::calcBasicForceRow(int id, int level, int star, int color) {
  return rowOf(id, level, star, color, calcBasicForce(id, level, star, color));
}

std::string ForceExporter::calcBookForceRow(int id, int level, int star, int book) {
  return rowOf(id, level, star, book, calcBookForce(id, level, star, book));
}

std::string ForceExporter::calcPetBasicForceRow(int id, int level, int star, int color) {
  return rowOf(id, level, star, color, calcPetBasicForce(id, level, star, color));
}

std::string ForceExporter::calcEquipForceRow(int id, int color, const Numbers& equips, int twice) {
  const std::optional<double> force = calcEquipForce(id, color, equips, twice);
  return force ? rowOf(id, color, joinText(equips, "|"), twice, *force) : "";
}

std::string ForceExporter::calcPetEquipForceRow(int id, int color, const Numbers& equips) {
  return rowOf(id, color, joinText(equips, "|"), calcPetEquipForce(id, color, equips));
}

std::string ForceExporter::calcSkillForceRow(int id, int slot, int skill, int level) {
  return rowOf(id, slot, level, calcSkillForce(skill, level));
}

// -- Files

bool ForceExporter::write(const std::string& name, const std::string& text) const {
  std::ofstream file(folder + "/" + name + ".csv", std::ios::binary);
  if (file << text << std::flush) return true;
  console("error in writing record");
  return false;
}

bool ForceExporter::writeEach(const Numbers& ids, const std::string& name, const char* head,
                              const std::function<void(int, std::string&)>& addRows) const {
  return std::ranges::all_of(ids, [&](int id) {
    console("table id : " + std::to_string(id));
    std::string text = head;
    addRows(id, text);
    return write(name + std::to_string(id), text);
  });
}

bool ForceExporter::saveBaseForce() {
  const char* head = "英雄ID\t等級\t星級\t顏色\t基本戰力\ntable_id\tlevel\tstar\tcolor\tforce\n";
  return writeEach(exportedHeroes(), "force_base_", head, [](int id, std::string& rows) {
    forEachState(topLevel, starsOf(id), colorsOf(id), [&](int level, int star, int color) {
      rows += calcBasicForceRow(id, level, star, color);
    });
  });
}

bool ForceExporter::saveBookForce() {
  const char* head = "英雄ID\t等級\t星級\t图书架\t基本戰力\ntable_id\tlevel\tstar\tbook\tforce\n";
  return writeEach(exportedHeroes(), "force_book_", head, [](int id, std::string& rows) {
    forEachState(topLevel, MAX_STAR_LEVEL, topBookshelf, [&](int level, int star, int book) {
      rows += calcBookForceRow(id, level, star, book);
    });
  });
}

bool ForceExporter::saveHeroAttr() {
  const char* head =
      "英雄ID\t等級\t星級\t武力\t法术\t灵巧\ntable_id\tlevel\tstar\tstrength\twise\tagile\n";
  return writeEach(exportedHeroes(), "hero_attr_", head, [](int id, std::string& rows) {
    forEachState(topLevel, MAX_STAR_LEVEL, 1, [&](int level, int star, int) {
      auto of = [&](int type) { return tables::hero->getHeroMainAttr(id, type, star, level); };
      rows += rowOf(id, level, star, of(AttributeType::STRENGTH), of(AttributeType::WISE),
                    of(AttributeType::AGILE));
    });
  });
}

bool ForceExporter::savePetBaseForce() {
  const char* head = "宠物ID\t等級\t星級\t顏色\t基本戰力\ntable_id\tlevel\tstar\tcolor\tforce\n";
  return writeEach(exportedPets(), "force_pet_base_", head, [](int id, std::string& rows) {
    forEachState(topLevel, PET_TOTAL_STARS, MAX_HERO_COLOR, [&](int level, int star, int color) {
      rows += calcPetBasicForceRow(id, level, star, color);
    });
  });
}

bool ForceExporter::saveEquipForce() {
  const char* head =
      "英雄ID\t顏色\t裝備\t是否二觉\t基本戰力\ntable_id\tcolor\tequip\tis_twice\tforce\n";
  return writeEach(exportedHeroes(), "force_equip_", head, [](int id, std::string& rows) {
    for (int color = 1; color <= colorsOf(id); ++color) {
      for (const Numbers& equips : fillingsOf(MAX_ITEM_NUM)) {
        for (int twice : {0, 1}) rows += calcEquipForceRow(id, color, equips, twice);
      }
    }
  });
}

bool ForceExporter::savePetEquipForce() {
  const char* head = "宠物ID\t顏色\t裝備\t基本戰力\ntable_id\tcolor\tequip\tforce\n";
  return writeEach(exportedPets(), "force_pet_equip_", head, [](int id, std::string& rows) {
    for (int color = 1; color <= MAX_HERO_COLOR; ++color) {
      for (const Numbers& equips : fillingsOf(3)) rows += calcPetEquipForceRow(id, color, equips);
    }
  });
}

bool ForceExporter::saveEquipFumoForce() {
  std::set<int> items;
  for (int id : exportedHeroes()) {
    console("heroID:" + std::to_string(id));
    for (int color = 1; color <= colorsOf(id); ++color) {
      const Numbers worn = Hero::from({{"table_id", id}, {"color", color}})->getEquipIDs();
      items.insert(worn.begin(), worn.end());
    }
    items.insert(tables::hero->awakeTwiceItem(tables::hero->afterAwaken(id)));
  }
  items.erase(0);
  std::string text = "裝備ID\t附魔等級\t戰力\ntable_id\tfumo_level\tforce\n";
  for (int item : items) {
    for (int level = 1; level <= topEnchanting; ++level) {
      text += rowOf(item, level, calcFumoForce(*Item::of(item), level));
    }
  }
  return write("force_fumo", text);
}

bool ForceExporter::saveSkillForce() {
  std::string text = "英雄ID\t技能索引\t等級\t戰力\ntable_id\tskill_index\tlevel\tforce\n";
  for (int id : exportedHeroes()) {
    console("table id : " + std::to_string(id));
    for (int slot = 1; slot <= SKILL_INDEX::Awake; ++slot) {
      const int skill = tables::hero->getSkill(id, slot);
      for (int level = 1; skill > 0 && level <= topSkillLevel; ++level) {
        text += calcSkillForceRow(id, slot, skill, level);
      }
    }
  }
  return write("force_skill", text);
}

// -- Comparing

void ForceExporter::verify() {
  verifyHero(10001001, 10, 2, 3, {1, 0, 0, 1, 0, 1}, {0, 0, 1, 0, 2, 1}, {10, 6, 1, 1});
}

void ForceExporter::verifyHero(int id, int level, int star, int color, const Numbers& equips,
                               const Numbers& fumoLevels, const Numbers& skills) {
  Numbers allSkills = skills;
  allSkills.resize(SKILL_INDEX::TotalNum);
  const Ref<Hero> hero = Hero::from({{"table_id", id},
                                     {"lev", level},
                                     {"star", star},
                                     {"color", color},
                                     {"equips", equips},
                                     {"fumo_levels", fumoLevels},
                                     {"skills", allSkills}});
  console("Force is " + std::to_string(hero->getZhandouli()) + "\n\n");
  tellPart("basic force", hero->getBasicForce());
  tellPart("equip force", hero->getEquipForce());
  tellPart("skill force", hero->getSkillForce());
  console("\n");

  const double basic = calcBasicForce(id, level, star, color);
  const double equip = *calcEquipForce(id, color, equips);
  double fumo = 0, skill = 0;
  for (int slot = 1; const Ref<Item>& item : hero->getEquipList(color)) {
    if (nth(equips, slot) > 0) fumo += calcFumoForce(*item, nth(fumoLevels, slot));
    ++slot;
  }
  for (int slot = 1; int skillLevel : skills) {
    const int skillID = tables::hero->getSkill(id, slot++);
    if (skillLevel > 0 && skillID > 0) skill += calcSkillForce(skillID, skillLevel);
  }
  tellPart("basic", basic);
  tellPart("equip", equip);
  tellPart("fumo", fumo);
  tellPart("total equip", equip + fumo);
  tellPart("skill", skill);
  console("total force is " +
          std::to_string(std::llround(std::ceil(basic + equip + fumo + skill))));
}

}  // namespace vyn
