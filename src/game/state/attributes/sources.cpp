#include "game/state/attributes/sources.h"

#include <algorithm>

#include "base/console.h"
#include "base/names/constants.h"
#include "base/tables/attr.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/tables/skill.h"
#include "game/state/attributes/album.h"
#include "game/state/attributes/battle_context.h"
#include "game/state/attributes/book_tables.h"
#include "game/state/attributes/breach_tables.h"
#include "game/state/attributes/buff_attr_table.h"
#include "game/state/attributes/conquer_tables.h"
#include "game/state/attributes/course_table.h"
#include "game/state/attributes/entries.h"
#include "game/state/attributes/favor_tables.h"
#include "game/state/attributes/house_tables.h"
#include "game/state/backpack/element_equip_table.h"
#include "game/state/backpack/enchanting_level.h"
#include "game/state/backpack/inscription_tables.h"
#include "game/state/hero/growth_tables.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/spirit_tables.h"
#include "game/state/player/self_player.h"
#include "names/BattleType.h"
#include "names/DormType.h"
#include "names/SkillType.h"

namespace vyn {

namespace {

struct Scores {
  std::array<double, AttrValues::lastType + 1> of{};
  Scores() {
    for (int type = 1; type <= AttrValues::lastType; ++type)
      of[type] = tables::attr->attrScore(type);
  }
};

}  // namespace

double AttrValues::score(int upTo) const {
  const Scores& scores = singleton<Scores>();
  double power = 0;
  for (int type = 1; type <= std::min(upTo, lastType); ++type) {
    if (values_[type] != 0) power += values_[type] * scores.of[type];
  }
  return power;
}

namespace sources {
namespace {

const Hero* asHero(const Unit& unit) { return dynamic_cast<const Hero*>(&unit); }

bool followsSuperRules(const Unit& unit) { return asHero(unit) && asHero(unit)->hasSuperRules(); }

// Calls visit(slot, item) for the filled slots of its colour.
template <class Visit>
void forEachWorn(const Unit& unit, Visit visit) {
  int slot = 0;
  for (int item : unit.getEquipIDs()) {
    if (nth(unit.getEquips(), ++slot) > 0) visit(slot, item);
  }
}

// Values that depend only on table rows are calculated once for each row of the hero table.
struct OfRows {
  std::map<int, AttrValues> initial;
  // Also by colour and awakening.
  std::map<std::tuple<int, int, int>, AttrValues> previousEquipment;
};

}  // namespace

double colorTerm(int color) { return JINJIE_ATTR_RATE * (color - 1) / 2 * color; }

// -- Of heroes and pets

AttrValues initial(const Unit& unit) {
  const auto [known, isNew] = singleton<OfRows>().initial.try_emplace(unit.getTableID());
  AttrValues& values = known->second;
  if (!isNew) return values;
  const NumberedColumn<double>& column = tables::hero->getInitialAttr;
  for (int type = 1; type <= AttrValues::lastType; ++type) {
    values.set(type, column(unit.getTableID(), type));
  }
  return values;
}

AttrValues previousEquipment(const Unit& unit) {
  if (followsSuperRules(unit)) return {};
  const auto [known, isNew] = singleton<OfRows>().previousEquipment.try_emplace(
      {unit.getTableID(), unit.getColor(), unit.awakeTwiceStage()});
  AttrValues& values = known->second;
  if (!isNew) return values;
  const ItemTable& items = *tables::item;
  const bool countsAwakeningItems = unit.isPet();
  for (int color = 1; color < std::min(unit.getColor(), MAX_HERO_COLOR + 1); ++color) {
    for (int item : unit.getEquipIDs(color)) {
      if (countsAwakeningItems || items.isAwakenItem(item) != 1) values.add(items.attrs(item));
    }
  }
  return values;
}

AttrValues equipment(const Unit& unit) {
  AttrValues values;
  const Hero* hero = asHero(unit);
  if (hero && hero->hasSuperRules()) {
    values = enhancedEquipment(*hero);
  } else {
    forEachWorn(unit, [&](int, int item) { values.add(tables::item->attrs(item)); });
  }
  if (hero) values += houseEquipment(*hero);
  return values;
}

AttrValues enchantments(const Unit& unit) {
  AttrValues values;
  if (followsSuperRules(unit)) return values;
  const std::vector<int>& levels = unit.getFumoLevels();
  forEachWorn(unit, [&](int slot, int item) {
    const int level =
        levels.empty() ? enchantingLevelOf(item, nth(unit.getFumos(), slot)) : nth(levels, slot);
    values.add(tables::item->fumoValuesByLevel(item, level));
  });
  return values;
}

AttrValues practice(const Unit& unit) {
  AttrValues values;
  values.add(unit.getPracticeAwards());
  int type = 0;
  for (int points : unit.getPractice()) values.add(++type, points);
  return values;
}

AttrValues skills(const Unit& unit) {
  AttrValues values;
  for (int skill : tables::hero->buffSkill(unit.getTableID())) {
    if (tables::skill->skillType(skill) != SkillType::BUFF_SELF) continue;
    const int level = unit.getSkillLevelByID(skill);
    if (level <= 0) continue;
    for (int buff : tables::skill->buffs(skill)) {
      const auto [value, isRate] = tables::buffAttr->getAttr(buff, level);
      if (isRate) {
        console("error : buff skill attribute type use percent increase " + std::to_string(buff));
      } else {
        values.add(tables::buffAttr->attr(buff), value);
      }
    }
  }
  return values;
}

// -- Of heroes

AttrValues enhancedEquipment(const Hero& hero) {
  AttrValues values;
  forEachWorn(hero, [&](int slot, int item) {
    const double rate = tables::superEquipEnhance->getRate(nth(hero.getEquips(), slot) - 1);
    for (const auto& [type, value] : tables::item->attrs(item)) values.add(type, value * rate);
  });
  return values;
}

AttrValues houseEquipment(const Hero& hero) {
  AttrValues values;
  if (hero.houseTableId <= 0) return values;
  if (tables::dormHouse->maintype(hero.houseTableId) == DormType::LOUNGE) return values;
  int slot = 0;
  for (int item : hero.getDormItemList()) {
    if (++slot > hero.getStar()) break;
    if (nth(hero.getHouseEquips(), slot) > 0) values.add(tables::item->attrs(item));
  }
  return values;
}

AttrValues houseGrowth(const Hero& hero) {
  AttrValues shares;
  const int house = hero.houseTableId;
  if (house <= 0) return shares;
  const DormHouseTable& houses = *tables::dormHouse;
  std::vector<double> growth;
  if (hero.houseExpandLev > 0) {
    growth = tables::dormExpand->getAttrsGrowByLev(houses.type(house), hero.houseComfort,
                                                   hero.houseExpandLev);
  }
  if (growth.empty()) {
    growth = houses.getAttrsGrowByLev(house, houses.getHouseLevByComfort(house, hero.houseComfort));
  }
  int type = 0;
  for (double perCent : growth) shares.set(++type, perCent / 100);
  return shares;
}

AttrValues skillBooks(const Hero& hero) {
  AttrValues values;
  forEachEntry(hero.skillBook(), [&](int skill, double level) {
    const CabinetSkillTable& table = *tables::cabinetSkillTable;
    values.add(table.attrIds(skill), table.attrValues(skill) * level);
  });
  return values;
}

AttrValues conquerSchool(const Hero& hero) {
  AttrValues values;
  const int level = hero.conquerSchoolLev, loop = hero.conquerLoopID;
  if (level <= 0) return values;
  const ConquerSchoolCampaignTable& stages = *tables::conquerSchoolCampaign;
  for (int region = 1; region <= stages.getRegionByLev(level, loop); ++region) {
    if (!stages.checkAttrOpen(region, level, loop)) continue;
    const std::vector<int>& types = tables::conquerSchool->attrType(region);
    const std::vector<double>& amounts = tables::conquerSchool->attrNum(region);
    int position = 0;
    for (int type : types) {
      if (++position == positionOf(types, type)) values.add(type, nth(amounts, position));
    }
  }
  return values;
}

AttrValues courses(const Hero& hero) {
  AttrValues values;
  for (const auto& [id, course] : hero.getCoursesInfo()) {
    const ObjectBookTable& table = *tables::objectBook;
    if (course.add_skill <= 0 || table.bookType(id) != 0) continue;
    int i = 0;
    for (int type : table.attr(id)) {
      ++i;
      values.add(type, nth(table.number(id), i) + course.quality * nth(table.stepUp(id), i));
    }
  }
  return values;
}

AttrValues feeding(const Hero& hero) {
  AttrValues values;
  forEachEntry(hero.getFeedAttrs(), [&](int row, double amount) {
    values.set(tables::libraryFeedAttr->attrType(row), amount);
  });
  return values;
}

AttrValues breach(const Hero& hero) {
  AttrValues values;
  const StoneEvolutionTable& table = *tables::stoneEvolution;
  const int stage = hero.getEvoStage();
  for (int type : table.attrs(stage)) {
    int points = 0;
    update(points, hero.getEvoAttrPoints()[std::to_string(type)]);
    values.set(type, table.getCumAttrByType(stage, points, type).reached);
  }
  return values;
}

AttrValues spirits(const Hero& hero) {
  AttrValues values;
  const int slots = static_cast<int>(hero.getSpiritEquips().size());
  if (slots == 0) return values;
  const SpiritTable& table = *tables::spirit;
  for (int slot = 1; slot <= slots; ++slot) {
    const Value& item = hero.getSpiritItem(slot);
    const int row = tables::spiritEquip->modelId(item["table_id"].integer());
    int option = 0;
    update(option, item["main"]);
    values.add(table.main(row, option), item["main_attr_value"].number());
    const Value &subs = item["sub"], &amounts = item["sub_attr_value"];
    for (size_t i = 0; i < subs.items().size(); ++i) {
      update(option, subs[i]);
      values.add(table.sub(row, option), amounts[i].number());
    }
  }
  for (int suit : hero.getSpiritSuitID().twoPiece) {
    values.add(tables::spiritSuit->attr2(suit), tables::spiritSuit->attr2Value(suit).value);
  }

  auto scale = [&](int type, int bonus) {
    values.set(type, values[type] * (1 + values[bonus] / DECIMAL_BASE));
  };
  scale(AttributeType::HP, AttributeType::HUNQI_HP_BONUS);
  scale(AttributeType::AD, AttributeType::HUNQI_AD_AP_BONUS);
  scale(AttributeType::AP, AttributeType::HUNQI_AD_AP_BONUS);
  scale(AttributeType::HUJIA, AttributeType::HUNQI_JIAKANG_BONUS);
  scale(AttributeType::MOKANG, AttributeType::HUNQI_JIAKANG_BONUS);
  return values;
}

// Only one complete suit counts.
AttrValues inscriptionSuit(const Hero& hero) {
  AttrValues values;
  for (const auto& [suit, isWhole] : hero.getSuitInfo()) {
    if (!isWhole) continue;
    values.add(tables::inscriptionSuit->attrs(suit));
    break;
  }
  return values;
}

AttrValues inscriptions(const Hero& hero, For use) {
  AttrValues values;
  for (int item : hero.getInscriptItems()) {
    values.add(use == For::Show ? tables::item->attrs(item) : tables::item->attrsBattle(item));
  }
  return values += inscriptionSuit(hero);
}

// If two pieces have the same attribute, only the one in the lower slot counts.
AttrValues elements(const Hero& hero, For use) {
  constexpr int ferrowsOwnPiece = 20001453;  // counts once for each of his books
  AttrValues values;
  const auto [worn, levels] = hero.getElementEquips();
  for (int slot = static_cast<int>(worn.size()); slot >= 1; --slot) {
    if (nth(worn, slot) == 0) continue;
    const ElementEquipTable& table = *tables::elementEquip;
    const int item = table.itemID(nth(worn, slot));
    double value =
        table.battleAttr(item, nth(levels, slot)).value * hero.getElementEquipActiveRate(item);
    if (use == For::Battle && item == ferrowsOwnPiece && hero.checkIsFerrow()) {
      value *= hero.getFerrowBookSkillNum();
    }
    values.set(table.attr(item), value);
  }
  return values;
}

// A battle report's album always decides the shown power, but the attributes only in its replay.
AttrValues album(const Hero& hero, For use) {
  if (hero.ownersAlbum) return *hero.ownersAlbum;
  AttrValues values;
  if (hero.getPlayerID() == 0) return values;
  const BattleContext& battle = battleContext();
  const Value& reported =
      battle.reportData["hero_collect_attr"][std::to_string(hero.getPlayerID())];
  if (!reported.empty() && (use == For::Show || battle.battleType == BattleType::ReplayReport)) {
    forEachEntry(reported, [&](int type, double amount) { values.add(type, amount); });
  } else if (hero.getPlayerID() == selfPlayer().playerID) {
    const Album& own = model<Album>();
    for (int type = 1; type <= Album::attributeCount; ++type) values.set(type, own.albumAttr(type));
  }
  return values;
}

}  // namespace sources
}  // namespace vyn
