#include "base/tables/hero.h"

#include "base/names/constants.h"

namespace vyn {

HeroTable::HeroTable() {
  for (int id : parseKind("partner")) {
    if (id < NORMAL_HERO_END_ID) heroIds_.push_back(id);
    if (id < AWAKEN_HERO_START_ID) originHeroIds_.push_back(id);
  }
  petIds_ = parseKind("pet");
  activityHeroIds_ = parseKind("activity_partner");
  superHeroIds_ = parseKind("super_partner", {{"equipment", "white"}});
  parseKind("monster");
  refuseRepeats("%s duplicated");

  placeAtTreasures(heroIds_);
  placeAtTreasures(superHeroIds_);
  for (int pet : petIds_) {
    if (getEgg(pet) != 0) petOfEgg_[getEgg(pet)] = pet;
  }
}

std::vector<int> HeroTable::parseKind(const std::string& file, Renamed columns) {
  auto before = static_cast<ptrdiff_t>(ids().size());
  parse(file, "id", columns);
  return {ids().begin() + before, ids().end()};
}

void HeroTable::placeAtTreasures(const std::vector<int>& heroes) {
  for (int id : heroes) {
    bool isAwakened = beforeAwaken(id) != 0;
    if (treasureLocation(id) != 0 && !isAwakened) {
      treasureHeroes_[treasureLocation(id)].push_back(id);
    }
  }
}

const std::string& HeroTable::className(int id) const {
  const std::string& name = className_(id);
  if (name.empty()) throw Error("invalid class name of table id " + std::to_string(id));
  return name;
}

double HeroTable::getHeroAttrGrow(int id, int heroType, int star) const {
  const std::vector<double>& grows = superGrows_(id, star);
  if (!grows.empty()) return nth(grows, heroType);
  switch (heroType) {
    case HeroType::STRENGTH:
      return strengthGrows_(id, star);
    case HeroType::WISE:
      return wiseGrows_(id, star);
    case HeroType::AGILE:
      return agileGrows_(id, star);
    default:
      return 0;
  }
}

double HeroTable::getHeroMainAttr(int id, int heroType, int star, int level) const {
  return heroType > HeroType::AGILE ? 0 : level * getHeroAttrGrow(id, heroType, star);
}

int HeroTable::getSkill(int id, int slot) const {
  auto changed = changedSkills_.find({id, slot});
  if (changed != changedSkills_.end()) return changed->second;
  return nth(skills_(id, slot), 1);
}

std::vector<int> HeroTable::getSkill(int id) const {
  std::vector<int> skills;
  for (int slot = 1; slot <= skills_.count(); ++slot) skills.push_back(getSkill(id, slot));
  return skills;
}

std::map<int, std::vector<int>> HeroTable::equipList(int id) const {
  std::map<int, std::vector<int>> lists;
  for (int color = 1; color <= MAX_HERO_COLOR; ++color) {
    if (!equipList(id, color).empty()) lists[color] = equipList(id, color);
  }
  return lists;
}

std::vector<double> HeroTable::attrRates(int id) const {
  std::vector<double> rates;
  for (int index = 1; index <= attrRate.count(); ++index) rates.push_back(attrRate(id, index));
  return rates;
}

std::vector<int> HeroTable::getSkillTable(int id, int slot) const {
  if (slot == 0) return plainAttacks_(id);
  return slot >= 1 && slot <= skills_.count() ? skills_(id, slot) : TableList<int>();
}

std::vector<int> HeroTable::getTableItemId(int id, int n) const {
  std::vector<int> items;
  readCell(nth(itemLists_(id), n), items);
  return items;
}

std::vector<double> HeroTable::ofAllTypes(const NumberedColumn<double>& column, int id) {
  return {column(id, HeroType::STRENGTH), column(id, HeroType::WISE), column(id, HeroType::AGILE)};
}

HeroTable::Voice HeroTable::getSingleVoiceInfo(int id, int slot) const {
  return {voiceSounds_(id, slot), voiceWords_(id, slot), voiceTimes_(id, slot)};
}

std::vector<HeroTable::Voice> HeroTable::clickVoices(int id) const {
  std::vector<Voice> voices;
  for (int slot = 1; slot <= 5; ++slot) {
    if (!voiceWords_(id, slot).empty()) voices.push_back(getSingleVoiceInfo(id, slot));
  }
  return voices;
}

std::vector<HeroTable::Voice> HeroTable::getAllVoiceInfo(int id) const {
  std::vector<Voice> voices;
  for (int slot = 1; slot <= voiceWords_.count(); ++slot) {
    voices.push_back(getSingleVoiceInfo(id, slot));
  }
  return voices;
}

template <class T>
static std::vector<T> each(const std::vector<HeroTable::Voice>& voices, T HeroTable::Voice::*part) {
  std::vector<T> parts;
  for (const HeroTable::Voice& voice : voices) parts.push_back(voice.*part);
  return parts;
}

std::vector<std::string> HeroTable::clickDialog(int id) const {
  return each(clickVoices(id), &Voice::dialog);
}

std::vector<std::string> HeroTable::dialogSounds(int id) const {
  return each(clickVoices(id), &Voice::sound);
}

std::vector<double> HeroTable::soundTimes(int id) const {
  return each(clickVoices(id), &Voice::time);
}

std::vector<int> HeroTable::getAllHeroes() const {
  std::vector<int> all = heroIds_;
  all.insert(all.end(), superHeroIds_.begin(), superHeroIds_.end());
  return all;
}

std::vector<int> HeroTable::getWholeHeroes() const {
  std::vector<int> all = originHeroIds_;
  all.insert(all.end(), superHeroIds_.begin(), superHeroIds_.end());
  return all;
}

std::map<int, int> HeroTable::getStoneTable() const {
  std::map<int, int> stones;
  for (const std::vector<int>& ids : {heroIds_, petIds_, superHeroIds_}) {
    for (int id : ids) stones[id] = stoneID(id);
  }
  return stones;
}

std::map<int, int> HeroTable::getPartnerDistanceType() const {
  std::map<int, int> types;
  for (const std::vector<int>& ids : {heroIds_, petIds_, activityHeroIds_, superHeroIds_}) {
    for (int id : ids) types[id] = distanceType(id);
  }
  return types;
}

}  // namespace vyn
