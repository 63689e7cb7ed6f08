#include "base/tables/hero.h"
#include "names/NoticeType.h"
#include "server/answers/events/festivals/snow/winter.h"
#include "server/answers/social/friends.h"
#include "server/belongings.h"
#include "server/veteran.h"

// How the player's snowman grows and dresses.
namespace server {
namespace {

using vyn::Activities, vyn::ActivityHero, vyn::mid;
namespace snowman = vyn::snowman;

Value newSnowman(const Value& player) {
  return vyn::ActivityHero::fromTable(snowman::tableID)
      ->toParams()
      .set("player_id", player["player_id"])
      .set("partner_id", snowman::tableID);
}

const Registered<ServedActivity> growing{
    {.id = Activities::SnowActivity, .begin = [](const Value& player, World&) -> Value {
       return {{"base_info", {{"effect_id", 0}}},
               {"snowman_info", newSnowman(player)},
               {"unlock_effects", Value::list()}};
     }}};

void keep(World& world, const ActivityHero& hero) {
  Value& details = activityDetails(world, Activities::SnowActivity);
  const bool hasRisen = details["snowman_info"]["lev"].toInt() < hero.getLevel();
  details.set("snowman_info", hero.toParams());
  unlockEffects(world);
  if (hasRisen) meetOthers(world);
}

}  // namespace

void unlockEffects(World& world) {
  Value& details = detailsForGameEnd(world, Activities::SnowActivity);
  const vyn::ActivitySnowEffectTable& effects = *vyn::tables::activitySnowEffect;
  for (int id : effects.ids()) {
    const bool isDeserved = snowman::progressOf(details, id) >= effects.req(id);
    if (!isDeserved || holdsId(details["unlock_effects"], id)) continue;
    details.edit("unlock_effects").add(id);
    world.pushNotice(vyn::NoticeType::SNOW_UNLOCK_EFFECT,
                     {{"unlock_effect_ids", details["unlock_effects"]}});
  }
}

ANSWER(mid::SNOW_ACTIVITY_ADD_EXP) {
  const Value& details = activityDetails(world, Activities::SnowActivity);
  const Ref<ActivityHero> hero = snowman::of(details);
  const int64_t snow = request["item_num"].integer();
  if (snow < 1 || hero->getLevel() >= snowman::highestLevel) throw Refusal{notPossible};
  takeItem(player, vyn::tables::hero->levelItem(snowman::tableID), snow);
  hero->addExp(snow * vyn::tables::hero->levelItemExp(snowman::tableID), snowman::highestLevel);
  hero->setColor(snowman::colorAt(hero->getLevel()));
  keep(world, *hero);
  return {{"exp", hero->getExp()}, {"color", hero->getColor()}};
}

ANSWER(mid::SNOW_ACTIVITY_ADD_ATTR) {
  Value record = activityDetails(world, Activities::SnowActivity)["snowman_info"];
  const Ref<ActivityHero> hero = ActivityHero::from(record);
  const std::vector<int> lumps = request["attr_nums"].integers();
  std::vector<int> points = hero->promoteAttrs();
  points.resize(vyn::tables::hero->promoteAttr(snowman::tableID).size());
  int64_t used = 0;
  for (size_t i = 0; i < lumps.size(); ++i) {
    const int room = snowman::roomFor(*hero, static_cast<int>(i) + 1);
    if (lumps[i] < 0 || lumps[i] > room) throw Refusal{notPossible};
    if (lumps[i] > 0) points[i] += lumps[i];
    used += lumps[i];
  }
  if (used == 0) throw Refusal{notPossible};
  takeItem(player, vyn::tables::hero->attrItem(snowman::tableID), used);
  keep(world, *ActivityHero::from(record.set("promote_attrs", points)));
  return {{"promote_attrs", points}};
}

ANSWER(mid::SNOW_ACTIVITY_EQUIP_EFFECT) {
  Value& details = activityDetails(world, Activities::SnowActivity);
  const int effect = request["effect_id"].toInt();
  if (effect != 0 && !holdsId(details["unlock_effects"], effect)) throw Refusal{notPossible};
  details.edit("base_info").set("effect_id", effect);
  return {{"base_info", details["base_info"]}};
}

// "given snowman 40": at this level, with half of his coal.
PREPARATION(snowman) {
  const int level = words[0].toInt(1);
  const Ref<ActivityHero> hero = snowman::of(activityDetails(world, Activities::SnowActivity));
  hero->addExp(hero->totalExp(level - 1) - hero->getExp(), level);
  hero->setColor(snowman::colorAt(level));
  keep(world, *ActivityHero::from(hero->toParams().set("promote_attrs", std::vector(5, 20))));
}

}  // namespace server
