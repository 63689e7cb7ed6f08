#include "base/tables/misc.h"
#include "base/tables/translation.h"
#include "base/windows/features.h"
#include "game/events/anniversaries/fifth/fifth_anniversary.h"
#include "game/events/anniversaries/fifth/gacha/gacha_tables.h"
#include "game/events/anniversaries/fifth/party/party_tables.h"
#include "game/state/backpack/item_count.h"
#include "tests/game/activities/centre/kept_reply.h"

namespace vyn {
namespace {

FifthAnniversaryModel& feast() { return model<FifthAnniversaryModel>(); }
Value row(std::initializer_list<Value> values) { return Value::list(values); }

const Value board{{"mono_info", {{"pos", 3}, {"move_time", 2}, {"round", 1}}}};
const Value wishes{{"gacha_info", {{"is_locked", 1}, {"pool_1", row({1})}}}};
const Value guest{
    {"boss_hp", 900},  {"boss_kill", 1},      {"diffculty", 1},          {"stage", 1},
    {"buy_time", 0},   {"challenge_time", 0}, {"is_award", row({0, 0})}, {"point", 40},
    {"is_fighting", 0}};
const Value hall{
    {"party_info", {{"send_point", 100}, {"receive_point", 90'000}, {"is_award", row({0, 0})}}}};

Value wishesNow() { return row({feast().isGachaLock(), feast().getPoolItems(1)}); }
Value hitsTaken() { return feast().bossAwardInfo(); }
Value firstGoal() { return feast().getPartyIsAward(1); }

const KeptReply feastReplies[] = {
    {"ItsGames",
     Activities::FifthAnniversary,
     Value::record(),
     mid::FIFTH_ANNI_GET_INFO,
     {{"mono_info", {{"pos", 3}}},
      {"gacha_info", {{"is_locked", 1}}},
      {"party_info", {{"send_point", 7}}},
      {"boss_info", guest}},
     [] { feast().getInfo(); },
     [] {
       return row({feast().monopolyPos(), feast().isGachaLock(), feast().getSendPoint(),
                   feast().bossPoint()});
     },
     row({3, true, 7, 40})},
    {"AThrowBeyondTheGate",
     Activities::FifthAnniversary,
     {{"mono_info", {{"pos", 18}, {"move_time", 2}, {"round", 1}}}},
     mid::FIFTH_ANNI_MONOPOLY_MOVE,
     {{"move_info", row({{{"move", 3}, {"award_id", 1}}, {{"move", 2}, {"award_id", 1}}})}},
     [] { feast().monopolyMove(); },
     [] {
       return row({feast().monopolyPos(), feast().monopolyTimes(), feast().monopolyCircles()});
     },
     row({3, 1, 2})},
    {"LockedWishes",
     Activities::FifthAnniversary,
     {{"gacha_info", {{"is_locked", 0}}}},
     mid::FIFTH_ANNI_GACHA_LOCK_POOL,
     Value::record(),
     [] { feast().gachaLockPool("3|7|12", "21", "31"); },
     wishesNow,
     row({true, row({3, 7, 12})})},
    {"FreedWishes", Activities::FifthAnniversary, wishes, mid::FIFTH_ANNI_GACHA_REFRESH_POOL,
     Value::record(), [] { feast().gachaRefreshPool(); }, wishesNow, row({false, row({})})},
    {"BoughtCorn", Activities::FifthAnniversary, wishes, mid::FIFTH_ANNI_GACHA_BUY_DRAW_ITEM,
     Value::record(), [] { feast().gachaBuyDrawItem(10); },
     [] { return itemCount(tables::misc->getValue("fifth_anni_gacha_item").toInt()); }, 10},
    {"TheUninvitedGuest", Activities::FifthAnniversary, Value::record(),
     mid::FIFTH_ANNI_BOSS_GET_INFO, guest, [] { feast().getBossInfo(); },
     [] {
       return row({feast().bossInfo()["boss_hp"], feast().bossPoint()});
     },
     row({900, 40})},
    {"ABoughtChallenge",
     Activities::FifthAnniversary,
     {{"boss_info", guest}},
     mid::FIFTH_ANNI_BOSS_BUY_CHALLENGE_TIME,
     Value::record(),
     [] { feast().buyChallengeTime(); },
     [] {
       return row({feast().bossChallengeTime(), feast().bossBuyTime()});
     },
     row({1, 1})},
    {"AnAwardForHittingHim",
     Activities::FifthAnniversary,
     {{"boss_info", guest}},
     mid::FIFTH_ANNI_BOSS_GET_AWARD,
     {{"awards", Value::list()}},
     [] { feast().getAward(2); },
     hitsTaken,
     row({0, 1})},
    {"AllAwardsForHittingHim",
     Activities::FifthAnniversary,
     {{"boss_info", guest}},
     mid::FIFTH_ANNI_BOSS_GET_ALL_AWARD,
     {{"info", {{"is_award", row({1, 1})}}}},
     [] { feast().getAllAward(); },
     hitsTaken,
     row({1, 1})},
    {"AGivenPresent", Activities::FifthAnniversary, hall, mid::FIFTH_ANNI_PARTY_SEND_GIFT,
     Value::record(),
     [] {
       feast().partySendGift(301, {{1, 2}}, 70, {});
     },
     [] { return feast().getSendPoint(); }, 170},
    {"ATakenPrizeOfTheParty",
     Activities::FifthAnniversary,
     hall,
     mid::FIFTH_ANNI_PARTY_GET_AWARD,
     {{"awards", Value::list()}},
     [] { feast().partyGetAward(1); },
     firstGoal,
     true},
    {"AllPrizesOfTheParty",
     Activities::FifthAnniversary,
     hall,
     mid::FIFTH_ANNI_PARTY_GET_ALL_AWARDS,
     {{"awards", Value::list()}},
     [] { feast().partyGetAllAwards(); },
     firstGoal,
     true}};
INSTANTIATE_TEST_SUITE_P(AHundredPresents, ReplyKeptTest, testing::ValuesIn(feastReplies),
                         nameOfKept);

class FeastRepliesTest : public ActivityTest {};

TEST_F(FeastRepliesTest, TheFigureStaysWhereItHasWalked) {
  run({timed(Activities::FifthAnniversary, board)});
  server.on(mid::FIFTH_ANNI_MONOPOLY_MOVE, {{"move_info", row({{{"move", 4}, {"award_id", 1}}})}});
  open("fifth_anni_monopoly");
  tap("pos_dice");
  passTime(8);
  tap("fifth_anni_story/touch");
  passTime(1);
  EXPECT_EQ(node("figure")->position(), node("pos_7")->position());
  EXPECT_EQ(text("txt_chat"), tr("ACTIVITY_1232_MONOPOLY_2", 1));
}

TEST_F(FeastRepliesTest, WishesThatArentLockedYetAreShown) {
  const int wish = tables::fifthAnniGacha->getPoolItems(1)[0];
  run({timed(Activities::FifthAnniversary,
             {{"gacha_info", {{"is_locked", 0}, {"pool_1", row({wish})}}}})});
  open("fifth_anni_gacha");
  EXPECT_FALSE(isShown("pool_items_1/slot_1/egg"));
}

TEST_F(FeastRepliesTest, TheCollectionOfPresentsBringsItsPrizeOnce) {
  run({timed(Activities::FifthAnniversary, hall)});
  const Value all(std::vector<int>(tables::fifthAnniPartyGift->ids().size(), 1));
  server.on(mid::FIFTH_ANNI_PARTY_GET_COLLECTION_INFO, {{"collect_status", all}, {"is_award", 0}});
  server.on(mid::FIFTH_ANNI_PARTY_GET_COLLECTION_AWARD, {{"awards", Value::list()}});
  openFeature("fifth_anni_party_backpack");
  passTime(1);
  EXPECT_TRUE(isShown("fifth_anni_party_backpack/red_point"));
  tap("fifth_anni_party_backpack/btn_get");
  EXPECT_FALSE(isShown("fifth_anni_party_backpack/red_point"));
}

}  // namespace
}  // namespace vyn
