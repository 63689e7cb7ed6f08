#include "game/arenas/common/opponent_team.h"

#include <algorithm>

#include "base/names/constants.h"
#include "base/text/text.h"
#include "game/state/player/self_player.h"

namespace vyn {
namespace {

Value withEquipList(Value record) {
  if (record["equips"].isText()) record.set("equips", splitToNumber(record["equips"].text(), '|'));
  return record;
}

}  // namespace

Ref<Hero> opponentHero(const Value& record, const OpponentRule& rule, const Value& key) {
  const int shelf = rule.keepsBookShelf ? record["book_shelf_lev"].toInt() : rule.bookShelfLev;
  Value copy = withEquipList(record).set("book_shelf_lev", std::max(shelf, 0));
  if (rule.isRobot) copy.set("table_id", record["partner_id"]).set("partner_id", key.integer());
  const Ref<Hero> hero = Hero::from(copy);
  if (rule.conquerLev > 0) {
    // The player's own loop is used only where the record doesn't have the opponent's.
    const bool tellsLoop = record.has("conquer_loop_id");
    hero->setConquerSchoolLev(rule.conquerLev,
                              tellsLoop ? std::optional(hero->conquerLoopID) : std::nullopt);
  }
  if (record["is_leader"].toInt() > 0) hero->notes.set("isLeader", true);
  return hero;
}

Ref<Pet> opponentPet(const Value& record) {
  return record.empty() ? Ref<Pet>() : Pet::from(withEquipList(record));
}

OpponentTeam::OpponentTeam(const Value& record, const OpponentRule& rule)
    : pet(opponentPet(record["pet"])) {
  const Value& sent = record["heros"];
  for (size_t i = 0; sent.isList() && i < sent.size(); ++i) {
    heroes.push_back(opponentHero(sent[i], rule, i + 1));
  }
  for (const auto& [key, hero] : sent.fields()) heroes.push_back(opponentHero(hero, rule, key));
  for (const Ref<Hero>& hero : heroes) {
    force += rule.isRobot ? hero->getZhandouli() : hero->getForce();
  }
  if (pet) force += pet->getZhandouli();
}

bool isRobotID(const Value& tableID) { return !tableID.isNothing() && tableID.integer() <= 25000; }

int64_t playerIDInRegion(const Value& tableID) {
  return tableID.integer() + selfPlayer().region * 100'000;
}

std::vector<int> defenseIDs(const Value& heroes) {
  std::vector<int> ids;
  for (const Value& place : heroes) {
    const Ref<Hero> hero = place.as<Hero>();
    if (hero && ids.size() < MAX_TEAM_MEMBER_NUM)
      ids.push_back(static_cast<int>(hero->getHeroID()));
  }
  return ids;
}

}  // namespace vyn
