#include "game/events/specials/war_camp/war_camp.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

WarCamp& war() { return model<WarCamp>(); }

constexpr int fallenHero = 7, companion = 3;
const Value army{
    {"base_info", {{"group_id", 2}, {"coin", 5}, {"score", 40}}},
    {"map_infos", Value::list({{{"map_id", 1}, {"camp", 1}, {"hp", 90}}})},
    {"team_infos", Value::list({{{"team_id", 1},
                                 {"map_id", 1},
                                 {"partner_ids", Value::list({fallenHero})},
                                 {"pet_id", companion}}})},
    {"partner_infos",
     Value::list({{{"partner_id", fallenHero}, {"team_id", 1}, {"health", 2}, {"hp", 0}}})},
    {"pet_infos", Value::list({{{"pet_id", companion}, {"team_id", 1}}})}};
const Value takenCity{{"map_info", {{"map_id", 1}, {"camp", 2}, {"hp", 100}}},
                      {"team_info", {{"team_id", 1}, {"map_id", 1}}},
                      {"base_info", {{"group_id", 2}, {"score", 45}}}};
const Value awake{{"partner_infos", Value::list({{{"partner_id", fallenHero}, {"health", 1}}})}};

Value camp() { return war().getCampType(); }
Value holder() { return war().getMapInfoByMapID(1)["camp"].toInt(); }
Value teams() { return war().teamInfos().size(); }
Value fallen() { return war().getDieHeros().size(); }
Value companionsTeam() { return war().details()["pet_infos"][0]["team_id"].toInt(); }

KeptReply inWar(const char* name, int mid, Value reply, std::function<void()> ask,
                std::function<Value()> read, Value then) {
  return {name,           Activities::WarCamp, army,           mid, std::move(reply),
          std::move(ask), std::move(read),     std::move(then)};
}

const KeptReply warReplies[] = {
    {"TheCamp",
     Activities::WarCamp,
     Value::record(),
     mid::WAR_CAMP_APPLY,
     {{"base_info", {{"group_id", 2}}}},
     [] { war().apply(2); },
     camp,
     2},
    {"TheMap", Activities::WarCamp, Value::record(), mid::WAR_CAMP_GET_INFOS, army,
     [] { war().getInfos(); }, holder, 1},
    inWar(
        "NoTeamsAnyMore", mid::WAR_CAMP_GET_INFOS, {{"map_infos", army["map_infos"]}},
        [] { war().getInfos(); }, teams, 0),
    inWar(
        "ANewTeam", mid::WAR_CAMP_NEW_TEAM,
        {{"team_infos", Value::list({{{"team_id", 2}, {"map_id", 3}}})}},
        [] { war().createNewTeam({}, {}); }, teams, 2),
    inWar(
        "AChangedTeam", mid::WAR_CAMP_MODIFY_TEAM,
        {{"team_infos", Value::list({{{"team_id", 1}, {"map_id", 1}, {"pet_id", 4}}})},
         {"pet_infos", Value::list({{{"pet_id", companion}, {"team_id", 0}}})}},
        [] {
          war().modifyTeam({{"team_id", 1}}, {});
        },
        companionsTeam, 0),
    inWar(
        "ADissolvedTeam", mid::WAR_CAMP_DEL_TEAM, Value::record(), [] { war().delTeam(1); }, teams,
        0),
    inWar(
        "ThePetOfADissolvedTeam", mid::WAR_CAMP_DEL_TEAM, Value::record(), [] { war().delTeam(1); },
        companionsTeam, 0),
    inWar(
        "AMarch", mid::WAR_CAMP_MOVE_TEAM, Value::record(), [] { war().moveTeam(1, 3); },
        [] { return war().getTeamById(1)["map_id"].toInt(); }, 3),
    inWar(
        "ATakenCity", mid::WAR_CAMP_FIGHT_BOSS, takenCity, [] { war().fightBoss(1, 1, {}); },
        holder, 2),
    inWar(
        "TheCityBeforeTheFight", mid::WAR_CAMP_FIGHT_BOSS, takenCity,
        [] { war().fightBoss(1, 1, {}); }, [] { return war().getOldBossMapInfo()["camp"].toInt(); },
        1),
    inWar(
        "WhatAFightHasDone", mid::WAR_CAMP_FIGHT_BOSS, takenCity, [] { war().fightBoss(1, 1, {}); },
        [] { return war().getDamageResult(); }, {{"damage", 90}, {"score", 5}, {"is_taken", true}}),
    inWar(
        "ATeamThatHasFallen", mid::WAR_CAMP_FIGHT_ENEMY, {{"team_info", {{"team_id", 1}}}},
        [] { war().fightEnemy(1, 1, 1, {}); }, teams, 0),
    inWar(
        "WhoWasInATeamThatHasFallen", mid::WAR_CAMP_FIGHT_ENEMY,
        {{"partner_infos", army["partner_infos"]}, {"team_info", {{"team_id", 1}}}},
        [] { war().fightEnemy(1, 1, 1, {}); },
        [] { return war().getOldHeroStatus(fallenHero)["team_id"]; }, 0),
    inWar(
        "AWokenHero", mid::WAR_CAMP_REBORN_HERO, awake, [] { war().rebornHero(fallenHero); },
        fallen, 0),
    inWar(
        "AWokenTeam", mid::WAR_CAMP_REBORN_TEAM, awake, [] { war().rebornTeam(1); }, fallen, 0),
    inWar(
        "CoinsAfterAPurchase", mid::WAR_CAMP_BUY_ITEM, {{"group_id", 2}, {"coin", 2}},
        [] { war().buyItem(1, 1); }, [] { return war().coins(); }, 2)};
INSTANTIATE_TEST_SUITE_P(War, ReplyKeptTest, testing::ValuesIn(warReplies), nameOfKept);

}  // namespace
}  // namespace vyn
