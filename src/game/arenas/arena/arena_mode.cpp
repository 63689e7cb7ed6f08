#include "game/arenas/arena/arena_mode.h"

#include <algorithm>

#include "base/tables/hero.h"
#include "base/text/format.h"
#include "names/ArenaModeType.h"
#include "names/SelectSpType.h"

namespace vyn {
namespace {

std::string withLineBreaks(std::string text) {
  std::ranges::replace(text, '|', '\n');
  return text;
}

}  // namespace

std::string ArenaModeTable::rule(int id) const { return withLineBreaks(rule_(id)); }

std::string ArenaModeTable::description(int id) const {
  if (id != ArenaModeType::BAN) return withLineBreaks(desc(id));
  std::string names;
  for (int hero : banList(id)) {
    if (hero != 0) names += (names.empty() ? "" : ", ") + tables::hero->name(hero);
  }
  return withLineBreaks(format(desc(id), names));
}

void addModeRules(Value& params, int modeType, int subMode) {
  struct Rules {
    int mode, selectSpType;
    bool noPreset, bans;
  };
  const Rules all[] = {
      {ArenaModeType::SINGLE, SelectSpType::SINGLE, true, false},
      {ArenaModeType::TRIPLE, SelectSpType::TRIPLE, true, false},
      {ArenaModeType::LEAD, SelectSpType::LEAD, false, false},
      {ArenaModeType::BAN, SelectSpType::BAN, false, true},
      {ArenaModeType::PHANTOM, SelectSpType::PHANTOM, true, true},
      {ArenaModeType::CAMP, subMode > 0 ? subMode : SelectSpType::CAMP, true, true}};
  params.set("banPet", tables::arenaMode->isPet(modeType) == 0);
  const Rules* rules = std::ranges::find(all, modeType, &Rules::mode);
  if (rules == std::end(all)) return;
  params.set("selectSpType", rules->selectSpType).set("noPreset", rules->noPreset);
  if (rules->bans) params.set("bannedHeros", tables::arenaMode->banList(modeType));
}

}  // namespace vyn
