#include "base/tables/translation.h"
#include "game/activities/centre/award_list.h"
#include "game/events/specials/ferrow/ferrow_festival.h"
#include "game/events/specials/ferrow/ferrow_tables.h"
#include "game/events/specials/ferrow/road.h"
#include "game/state/backpack/item_count.h"
#include "names/FerrowBoxType.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

FerrowFestival& road() { return model<FerrowFestival>(); }

const Value walker{{"table_id", 1}, {"hp", 1}, {"max_hp", 2}, {"init_id", 1}};
const Value party{{"member_infos", Value::list({walker})}};
Value baseAt(int event) { return {{"event_id", event}, {"energy", 5}}; }
Value recordAt(int event) { return {{"base_info", baseAt(event)}}; }

Value eventNow() { return road().getEventID(); }
Value walkers() { return road().getMemberInfos().size(); }
Value eventOnMap() { return road().getMapPointByIndex(2)["event_id"].toInt(); }

KeptReply atLighthouse(const char* name, int mid, Value reply, std::function<void()> ask,
                       std::function<Value()> read = eventNow, Value then = 2) {
  const Value passed{{"event_id", 3}, {"state", ferrow::Passed}},
      unseen{{"event_id", 0}, {"state", ferrow::Unseen}};
  const Value before = recordAt(1)
                           .set("map_info", {{"points", Value::list({passed, unseen, unseen})}})
                           .set("boss_info", {{"hp", 9}})
                           .set("note_info", {{"cur_select", 1}});
  return {name,
          Activities::FerrowFestival,
          before,
          mid,
          std::move(reply),
          std::move(ask),
          std::move(read),
          std::move(then)};
}

const KeptReply lighthouseReplies[] = {
    atLighthouse(
        "TheParty", mid::FERROW_SELECT_TEAM, party, [] { road().setSelectTeam({}); }, walkers, 1),
    atLighthouse(
        "TheFriends", mid::FERROW_SET_EXTRA_PARTNER, party, [] { road().setExtraPartner({}); },
        walkers, 1),
    atLighthouse("TheStart", mid::FERROW_START_ADVENTURE, recordAt(2),
                 [] { road().startAdventure(); }),
    atLighthouse("TheWayHome", mid::FERROW_RESET_ADVENTURE, recordAt(2),
                 [] { road().resetAdventure(); }),
    atLighthouse("ASkippedRoad", mid::FERROW_SKIP_ADVENTURE, recordAt(2),
                 [] { road().skipAdventure(); }),
    atLighthouse("AGuide", mid::FERROW_SWEEP, recordAt(2), [] { road().sweep(); }),
    atLighthouse("TheNextPoint", mid::FERROW_GET_EVENT, baseAt(2), [] { road().getEvent(); }),
    atLighthouse(
        "TheNextPointOnTheMap", mid::FERROW_GET_EVENT, baseAt(2), [] { road().getEvent(); },
        eventOnMap),
    atLighthouse("WhatTheFogHid", mid::FERROW_SELECT_BRANCH, {{"event_id", 2}},
                 [] { road().selectBranch(); }),
    atLighthouse("AChoice", mid::FERROW_SELECT_DIALOG, recordAt(2), [] { road().selectDialog(1); }),
    atLighthouse("TheEndOfATalk", mid::FERROW_END_DIALOG, recordAt(2),
                 [] { road().endCurDialog(1, 1, {}); }),
    atLighthouse(
        "TheEndOfTheRoad", mid::FERROW_END_DIALOG, recordAt(2).set("is_complete", 1),
        [] { road().endCurDialog(1, 1, {}); }, [] { return road().checkIsComplete(); }, true),
    atLighthouse("AWayRound", mid::FERROW_CHECK_AVOID_DAMAGE, recordAt(2),
                 [] { road().checkAvoidDamage(); }),
    atLighthouse("ADangerPassed", mid::FERROW_AVOID_DAMAGE, recordAt(2),
                 [] { road().avoidDamage(true); }),
    atLighthouse(
        "AHealedOne", mid::FERROW_USE_ITEM, party, [] { road().useItem(0, 1); }, walkers, 1),
    atLighthouse("ALookAhead", mid::FERROW_ADVENTURE_SPY, recordAt(2), [] { road().spy(); }),
    atLighthouse("Energy", mid::FERROW_RECOVER_ENERGY, recordAt(2),
                 [] { road().recoverEnergy(FerrowFestival::Crystals, 1); }),
    atLighthouse("TheLantern", mid::FERROW_SELECT_VIP, baseAt(2), [] { road().selectVip(1); }),
    atLighthouse("AStall", mid::FERROW_BUY_SHOP_ITEMS, baseAt(2),
                 [] { road().buyShopItems(0, 1); }),
    atLighthouse("NotesOfASkill", mid::FERROW_EXCHANGE_SKILL_BOOK, recordAt(2),
                 [] { road().exchangeSkillBook(50000001); })};
INSTANTIATE_TEST_SUITE_P(Lighthouse, ReplyKeptTest, testing::ValuesIn(lighthouseReplies),
                         nameOfKept);

Value bossLife() { return road().getLocalBossInfo()["hp"].toInt(); }
Value chosenNote() { return road().getLocalNoteInfo()["cur_select"].toInt(); }

const KeptReply houseReplies[] = {
    atLighthouse(
        "AHurtBoss", mid::FERROW_FIGHT_BOSS, {{"boss_info", {{"hp", 4}}}},
        [] {
          road().fightBoss({{"damage", 5}});
        },
        bossLife, 4),
    atLighthouse(
        "TheBoss", mid::FERROW_GET_BOSS_INFO, {{"hp", 4}}, [] { road().getBossInfo(); }, bossLife,
        4),
    atLighthouse(
        "TheNotes", mid::FERROW_GET_NOTE_INFO, {{"cur_select", 3}}, [] { road().getNoteInfo(); },
        chosenNote, 3),
    atLighthouse(
        "OtherNotes", mid::FERROW_RAMDOM_TASK, {{"cur_select", 3}}, [] { road().ramdomTask(); },
        chosenNote, 3),
    atLighthouse(
        "AChosenNote", mid::FERROW_SELECT_TASK, {{"cur_select", 3}}, [] { road().selectTask(3); },
        chosenNote, 3),
    atLighthouse(
        "AWonNote", mid::FERROW_COMPLETE_TASK, {{"note_info", {{"cur_select", 0}}}},
        [] {
          road().completeTask({{"is_win", 1}});
        },
        chosenNote, 0),
    atLighthouse(
        "TheOtherChest", mid::FERROW_CHANGE_SUMMON_TYPE, Value::record(),
        [] { road().changeSummonType(FerrowBoxType::WHITE2); }, [] { return road().whiteChest(); },
        int{FerrowBoxType::WHITE2})};
INSTANTIATE_TEST_SUITE_P(SmallHouse, ReplyKeptTest, testing::ValuesIn(houseReplies), nameOfKept);

// A server may send only the events of the way, and its map.
TEST_F(ActivityTest, APartyWalksEvenIfTheServerSendsOnlyEvents) {
  constexpr int netMender = 102, biscuit = 50192011;
  server.on(mid::FERROW_BUY_SHOP_ITEMS, Value::record());
  const Value hero{{"table_id", 10001001}, {"hp", 1}, {"max_hp", 2}, {"init_id", 1}};
  run({timed(Activities::FerrowFestival,
             {{"base_info", {{"event_id", 0}}},
              {"member_infos", Value::list({hero})},
              {"map_info", {{"points", std::vector(10, Value::record())}}}})});
  Ask(*owner, mid::FERROW_BUY_SHOP_ITEMS).grant(biscuit, 2);
  server.answer();
  open("ferrow_new_adventure");
  const auto choose = [this](int choice) {
    tap("choice_" + std::to_string(choice));
    server.answer();
  };
  server.on(mid::FERROW_GET_EVENT, {{"event_id", netMender}});
  choose(1);
  server.on(mid::FERROW_SELECT_DIALOG, {{"base_info", {{"event_id", netMender}}}});
  choose(2);
  EXPECT_EQ(text("story"), tables::ferrowEventDialog->dialog(1022));
  server.on(mid::FERROW_END_DIALOG, {{"base_info", {{"event_id", 0}}}});
  choose(1);
  EXPECT_EQ(server.lastParams(mid::FERROW_END_DIALOG)["dialog_id"].toInt(), 1022);
  EXPECT_EQ(text("choice_1"), tr("FERROW_GO_ON"));
  EXPECT_EQ(itemCount(biscuit), 2) << "the biscuits are kept until the party is home";
  choose(1);
  server.on(mid::FERROW_END_DIALOG, {{"base_info", {{"event_id", 0}}}, {"is_complete", 1}});
  choose(1);
  choose(1);
  EXPECT_EQ(text("choice_1"), tr("FERROW_TO_PARTY"));
  EXPECT_EQ(itemCount(biscuit), 0);
}

TEST_F(ActivityTest, AGuideBringsThePartyHomeFromTheRoad) {
  run({timed(Activities::FerrowFestival,
             {{"base_info", {{"event_id", 0}}},
              {"map_info", {{"points", std::vector(10, Value::record())}}}})});
  ASSERT_TRUE(road().isOnRoad());
  server.on(mid::FERROW_SWEEP, {{"base_info", {{"energy", 5}}}});
  road().sweep({});
  server.answer();
  EXPECT_FALSE(road().isOnRoad());
}

// Only some servers send how often the player was there, and which chest is there.
TEST_F(ActivityTest, TheServerDecidesWhoMayBuyIfItSendsNoVisits) {
  run({timed(Activities::FerrowFestival, {{"base_info", {{"is_passed", 1}}}})});
  for (const AwardStep& step : stepsOf(Activities::FerrowFestival)) {
    if (step.shop == "ferrow_house_shop") EXPECT_TRUE(step.isOpen) << step.id;
  }
  EXPECT_EQ(road().whiteChest(), int{FerrowBoxType::WHITE});
}

// Shelter from a storm lists all that the walk has brought, and only the last of it is new.
TEST_F(ActivityTest, WhatAWalkHadBroughtBeforeAStormIsntGivenTwice) {
  constexpr int oil = 50192001;
  const Value before{{"item_id", oil}, {"item_num", 3}}, fresh{{"item_id", oil}, {"item_num", 2}};
  run({timed(Activities::FerrowFestival, {{"awards", Value::list({before})}})});
  server.on(mid::FERROW_AVOID_DAMAGE, {{"awards", Value::list({before, fresh})}});
  road().avoidDamage(true);
  server.answer();
  EXPECT_EQ(itemCount(oil), 2);
  EXPECT_EQ(road().getAwards().size(), 2u);
}

}  // namespace
}  // namespace vyn
