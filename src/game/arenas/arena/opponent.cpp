#include "game/arenas/arena/opponent.h"

#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/SelectTeamType.h"
#include "names/mid.h"

namespace vyn {
namespace {

Value withEquipList(Value record) {
  if (record["equips"].isText()) record.set("equips", splitToNumber(record["equips"].text(), '|'));
  return record;
}

}  // namespace

OpponentTeam::OpponentTeam(const Value& record, const Rule& rule) {
  const auto add = [&](const Value& sent, const Value& key) {
    Value copy = withEquipList(sent).set("book_shelf_lev", std::max(rule.bookShelfLev, 0));
    if (rule.isRobot) copy.set("table_id", sent["partner_id"]).set("partner_id", key);
    const Ref<Hero> hero = Hero::from(copy);
    if (rule.conquerLev > 0) hero->setConquerSchoolLev(rule.conquerLev);
    if (sent["is_leader"].toInt() > 0) hero->notes.set("isLeader", true);
    force += rule.isRobot ? hero->getZhandouli() : hero->getForce();
    heroes.push_back(hero);
  };
  const Value& sent = record["heros"];
  if (sent.isList()) {
    for (const Value& hero : sent) add(hero, static_cast<int>(heroes.size()) + 1);
  } else {
    for (const auto& [key, hero] : sent.fields()) add(hero, Value(key).integer());
  }
  if (record["pet"].empty()) return;
  pet = Pet::from(withEquipList(record["pet"]));
  force += pet->getZhandouli();
}

bool isRobotID(const Value& tableID) { return !tableID.isNothing() && tableID.integer() <= 25000; }

int64_t playerIDInRegion(const Value& tableID) {
  return tableID.integer() + selfPlayer().region * 100'000;
}

bool mayChallenge(int tickets, bool isCoolingDown) {
  if (tickets > 0 && !isCoolingDown) return true;
  toast(tickets <= 0 ? tr("TRIAL_LEFT_TIMES", 0) : tr("TIME_TOO_EARLY"));
  return false;
}

void prepareChallenge(BaseWindow& asker, const Value& request, const OpponentTeam& enemy,
                      Value params) {
  params.set("showEnemy", true)
      .set("type", SelectTeamType::ARENA)
      .set("campaignType", CampaignType::ARENA)
      .set("enemyHeroes", enemy.heroes)
      .set("oldBestRank", model<Arena>().getBestRank());
  if (enemy.pet) params.set("enemyPets", enemy.pet);
  params.edit("fighterInfo").set("my_id", selfPlayer().playerID);
  Ask(asker, mid::ARENA_PRE_FIGHT, request).onOk([&asker, params](const Value&) {
    asker.openWindow("arena_select_team", params);
  });
}

}  // namespace vyn
