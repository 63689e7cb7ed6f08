#include <functional>

#include "base/names/constants.h"
#include "base/phone/store.h"
#include "base/text/localizer.h"
#include "game/activities/centre/activity_fields.h"
#include "game/shops/battle_pass/battle_pass_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/bought_tries.h"
#include "server/deeds.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// All that is sold as "one more": tries, turns, plots, fights. What was bought is still there on
// the next day, or the question says that it is for today.
namespace server {
namespace {

using vyn::Activities, vyn::CampaignType, vyn::mid;

struct OneMore {
  const char* name;
  int buy;
  Value request = {};
  int look;  // the request whose reply says at `place` how many there are
  Value asked = {};
  std::string place;
  int64_t brings = 1;
  std::function<void(World& world)> prepare = {};
  int days = 1;
};

std::function<void(World&)> given(const std::string& name, const Value& words = Value::list()) {
  return [=](World& world) { prepare(world, name, words); };
}

// A turn or fight of an event, which its details count.
OneMore inEvent(const char* name, int activity, int buy, const Value& request,
                const std::string& place, int64_t brings = 1) {
  return {.name = name,
          .buy = buy,
          .request = request,
          .look = mid::LOAD_SINGLE_ACTIVITY,
          .asked = {{"activity_id", activity}},
          .place = "details." + place,
          .brings = brings};
}

OneMore ofBoss(const char* name, int type) {
  return {.name = name,
          .buy = mid::NIAN_BOSS_BUY_TIMES,
          .request = {{"campaign_type", type}},
          .look = mid::NIAN_BOSS,
          .asked = {{"campaign_type", type}},
          .place = "challenge_times"};
}

const OneMore all[] = {
    {.name = "arena tickets",
     .buy = mid::ARENA_BUY_TICKET,
     .look = mid::LOAD_ARENA,
     .place = "left_time",
     .brings = 5,
     .prepare = given("arena_tickets", Value::list({0}))},
    {.name = "tickets of the arena's mode",
     .buy = mid::ARENA_MODE_BUY_TICKET,
     .look = mid::ARENA_MODE_INFO,
     .place = "left_time",
     .brings = 5,
     .prepare = given("arena_tickets", Value::list({0}))},
    {.name = "challenges at the peak",
     .buy = mid::BUY_PEAK_TIMES,
     .look = mid::LOAD_PEAK_ARENA,
     .place = "base_info.left_times",
     .brings = 10,
     .prepare = given("peak_used", Value::list({10}))},
    {.name = "challenges at the old peak",
     .buy = mid::OLD_PEAK_BUY_TIMES,
     .look = mid::OLD_PEAK_LOAD_INFO,
     .place = "self_info.challenge_times",
     .brings = 5,
     .prepare = given("old_peak_times", Value::list({0}))},
    {.name = "illusion",
     .buy = mid::ILLUSION_BUY_TIMES,
     .look = mid::ILLUSION_LOAD_INFO,
     .place = "challenge_times"},
    {.name = "endless defence",
     .buy = mid::INCUBUS_BUY_TIMES,
     .look = mid::INCUBUS_LOAD_INFO,
     .place = "left_times"},
    {.name = "world boss",
     .buy = mid::WORLD_BOSS_BUY_TIMES,
     .look = mid::WORLD_BOSS,
     .place = "challenge_times"},
    ofBoss("nian", CampaignType::NIAN_BOSS),
    ofBoss("thief", CampaignType::THIEF_BOSS),
    {.name = "conquered school",
     .buy = mid::BUY_CONQUER_TIMES,
     .look = mid::GET_CONQUER_SCHOOL_INFO,
     .place = "info.left_times",
     .prepare =
         [](World& world) {
           world.player.set("privilege_month_card_end", world.now() + 20 * OneDaySec);
         }},
    {.name = "sweeps of the tower's summits",
     .buy = mid::PET_CAMPAIGN_BUY_SUPER,
     .look = mid::PET_CAMPAIGN_LOAD_INFO,
     .place = "super.sweep_info.left_times",
     .prepare = given("tower_floor", Value::list({1000}))},
    {.name = "search points",
     .buy = mid::TREASURE_BUY_SP,
     .look = mid::TREASURE_LOAD_SP_INFO,
     .place = "sp",
     .brings = 5},
    {.name = "a found treasure",
     .buy = mid::TREASURE_LOAD_MATCH_INFO,
     .look = mid::TREASURE_LOAD_INFO,
     .place = "match_info"},
    {.name = "a round of practice",
     .buy = mid::PRACTICE,
     .request = {{"partner_id", 1}, {"style", 1}, {"locks", Value::list({0, 0, 0})}},
     .look = mid::GET_PRACTICE_INFO,
     .place = "outcomes"},
    {.name = "a plot of the garden",
     .buy = mid::GARDEN_BUY_FIELD,
     .look = mid::GET_GARDEN_INFO,
     .place = "field_num",
     .days = 15},
    inEvent("Turn Two Cards", Activities::CARD_MATCH, mid::GET_ACTIVITY_REWARD,
            {{"activity_id", Activities::CARD_MATCH}, {"buy_turns", 1}}, "turns", 5),
    inEvent("Capsule Machine", Activities::GaCha, mid::GET_ACTIVITY_REWARD,
            {{"activity_id", Activities::GaCha}, {"award_id", 101}}, "times"),
    inEvent("below the blossoms", Activities::SakuraCampaign, mid::GET_ACTIVITY_REWARD,
            {{"activity_id", Activities::SakuraCampaign}, {"award_id", 1}}, "bought_fights"),
    inEvent("Lantern Regatta", Activities::DragonBoat, mid::DRAGON_BOAT_BUY_TIMES, {}, "times"),
    inEvent("uninvited guest", Activities::FifthAnniversary,
            mid::FIFTH_ANNI_BOSS_BUY_CHALLENGE_TIME, {}, "boss_info.challenge_time"),
    inEvent("road to the lighthouse", Activities::FerrowFestival, mid::FERROW_RECOVER_ENERGY,
            {{"recover_type", 2}, {"num", 1}}, "base_info.energy", 50),
    [] {
      OneMore partner =
          inEvent("a partner in Wings over the Isles", Activities::FlappyBird,
                  mid::FLAPPY_BIRD_UNLOCK_HERO, {{"hero_idx", 2}}, "base_info.status.2");
      partner.days = 15;
      return partner;
    }(),
    [] {
      OneMore stroke =
          inEvent("Bubble Reef", Activities::BEACH, mid::BUY_ATTACK_TIMES, {}, "can_attack_times");
      stroke.prepare = given("reef_guest", Value::list({1}));
      return stroke;
    }(),
};

class SleptOver : public ServerAlone {
 protected:
  // How many are left after a number of days.
  int64_t left(const OneMore& offer) {
    sleep(offer.days);
    const Value found = vyn::fieldAt(ask(offer.look, offer.asked), offer.place);
    return found.isRecord() ? !found.empty() : found.isList() ? std::ssize(found) : found.integer();
  }

  static inline int64_t spent = 0;  // crystals, as events count them
  const Registered<DeedListener> counter{{[](Value&, const Deed& done) {
    if (done.name == deed::spentCrystals) spent += done.count;
  }}};
};

TEST_F(SleptOver, WhatWasBoughtIsStillThere) {
  const Value veteran = world.player;
  for (const OneMore& offer : all) {
    SCOPED_TRACE(offer.name);
    world.player = veteran;
    if (offer.prepare) offer.prepare(world);
    ask(offer.look, offer.asked);
    const Value evening = world.player;
    const int64_t without = left(offer);
    world.player = evening;
    ask(offer.buy, offer.request);
    EXPECT_EQ(left(offer) - without, offer.brings);
  }
}

TEST_F(SleptOver, WhatAnEventDidNotSeeUsedIsPaidBackAndWasNeverSpent) {
  const Value veteran = world.player;
  for (const OneMore& offer : all) {
    const bool isOfEvent = offer.look == mid::LOAD_SINGLE_ACTIVITY && offer.days == 1;
    // At the end, the machine plays unused turns by itself.
    if (!isOfEvent || offer.place == "details.times") continue;
    SCOPED_TRACE(offer.name);
    world.player = veteran;
    if (offer.prepare) offer.prepare(world);
    const int64_t before = world.player["crystal"].integer();
    spent = 0;
    ask(offer.buy, offer.request);
    const int64_t price = before - world.player["crystal"].integer();
    EXPECT_EQ(spent, 0);
    sleep(30);
    int64_t back = 0;
    for (const Value& letter : world.player["mails"]) {
      if (!letter["content"].view().starts_with("What you bought")) continue;
      back += letter["attach"][0]["num"].integer();
    }
    EXPECT_GT(price, 0);
    EXPECT_EQ(back, price);
  }
}

TEST_F(SleptOver, WhatWasBoughtForAnEventIsSpentWithItsUse) {
  const BoughtTries turns{"turns"};
  Value details;
  spent = 0;
  const int64_t before = world.player["crystal"].integer();
  buyTries(turns, details, world.player, 5, 50);
  EXPECT_EQ(world.player["crystal"].integer(), before - 50);
  useTries(turns, details, world.player, 1);  // a free one
  EXPECT_EQ(spent, 0);
  useTries(turns, details, world.player, 0, 2);
  EXPECT_EQ(spent, 20);
  EXPECT_THROW(buyTries(turns, details, world.player, 1, before), Refusal);
}

TEST_F(SleptOver, WhatAFundPaysBackWasNeverSpent) {
  const int64_t before = world.player["crystal"].integer();
  spent = 0;
  ask(mid::BUY_FUND);
  for (int fund : {Activities::Selvane, Activities::MonthFundAward, Activities::FundNew}) {
    ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", fund}, {"award_id", 100}});
  }
  EXPECT_LT(world.player["crystal"].integer(), before - 800);
  EXPECT_EQ(spent, 0);
}

// Throws for the board game, tickets, and the crystals in letters: of the arena, and of a card.
TEST_F(SleptOver, DaysAwayStillBringWhatTheyPromise) {
  const auto promised = [this] {
    int64_t crystals = 0;
    for (const Value& letter : world.player["mails"]) {
      const std::string title = letter["title"].text();
      if (title != "Your arena prize" && title != "Month card") continue;
      for (const Value& entry : letter["attach"]) {
        if (entry["item"].text() == "crystal") crystals += entry["num"].integer();
      }
    }
    const Value feast =
        ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", Activities::FifthAnniversary}})["details"];
    return std::vector{crystals, feast["mono_info"]["move_time"].integer(),
                       world.player["occult_ticket"].integer()};
  };
  prepare(world, "board", Value::list({1, 0}));
  world.player.set("month_card_end", world.now() + 20 * OneDaySec).set("occult_ticket", 0);
  world.player.edit("arena").set("attack_at", world.now());
  promised();
  const Value evening = world.player;
  for (int day = 0; day < 3; ++day) {
    sleep();
    promised();
  }
  const std::vector<int64_t> daily = promised();
  world.player = evening;
  sleep(3);
  EXPECT_EQ(promised(), daily);
  EXPECT_GE(daily[0], 300);
  EXPECT_EQ(daily[1], 15);
}

TEST_F(SleptOver, WhatADaysPurchasesEarnNeedsNoClaim) {
  const auto letters = [this](std::string_view title) {
    return std::ranges::count_if(world.player["mails"].items(), [title](const Value& letter) {
      return letter["title"].view() == title && !letter["attach"].empty();
    });
  };
  ask(mid::ACTIVITIES);
  for (int day = 0; day < 4; ++day) {
    charge(world.player, 300);
    sleep();
  }
  EXPECT_EQ(letters("Daily Crystal Tea"), 4);
  EXPECT_EQ(letters("A Thank-You Each Day"), 4);
  EXPECT_EQ(letters("The Spring Spirit's Plan"), 4);
  const Value plan = ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", Activities::Goddess}});
  EXPECT_GE(plan["details"]["total_point"].integer(), 60);
}

TEST_F(SleptOver, APassPaysWhatItOwesWhenItsSeasonEnds) {
  const auto letters = [this] {
    return std::ranges::count(world.player["mails"].items(), Value("Season pass"),
                              [](const Value& letter) { return letter["title"]; });
  };
  const auto pass = [this] { return world.player["battle_pass"]; };
  world.moveClock(vyn::tables::passSeason->at(world.now()).end - world.now() - 1);
  world.passTime();
  EXPECT_EQ(letters(), 0);
  const int64_t season = pass()["season"].integer();
  sleep();
  sleep();
  EXPECT_EQ(letters(), 1);
  EXPECT_GT(pass()["season"].integer(), season);
  EXPECT_EQ(pass()["base"]["point"].integer(), 0);
}

// It was sold when a season was to last until 2030.
TEST_F(SleptOver, ALongSeasonsSeniorPassIsGoodInLaterOnes) {
  const auto pass = [this] { return world.player["battle_pass"]; };
  world.player.edit("battle_pass").set("season", 1'672'531'200);
  world.player.edit("battle_pass").edit("base").set("is_advanced", 1).set("point", 9'900);
  sleep();
  EXPECT_EQ(pass()["base"]["point"].integer(), 9'900);
  world.moveClock(vyn::tables::passSeason->at(world.now()).end - world.now());
  world.passTime();
  EXPECT_EQ(pass()["base"]["point"].integer(), 0);
  EXPECT_EQ(pass()["base"]["is_advanced"].integer(), 1);
}

TEST_F(SleptOver, APassOutlivesAWrongClockAndPaysOnce) {
  constexpr int64_t season = 63 * vyn::OneDaySec;
  const auto pass = [this] { return world.player["battle_pass"]; };
  const auto visit = [this](std::initializer_list<int64_t> moves) {
    for (const int64_t seconds : moves) {
      world.moveClock(seconds);
      world.passTime();
    }
  };
  ask(vyn::buyWithPlayMoney, {{"charge_id", vyn::tables::passSeason->seniorCharge}});
  visit({season, -season});
  const Value paid = pass()["base"];
  EXPECT_EQ(paid["adv_awarded_lev"], Value(vyn::tables::passSeason->levelOf(640)));
  const int64_t beforeTheFirst = 1'600'000'000 - world.now();
  for (const int64_t wrong : {-season, beforeTheFirst}) {
    visit({wrong, -wrong});
    EXPECT_EQ(pass()["base"], paid) << wrong;
  }
  visit({season, season, -2 * season});
  EXPECT_EQ(pass()["base"]["is_advanced"].integer(), 1);

  // The next season, whose last day was seen, has missions from its first day on.
  const int64_t next = vyn::tables::passSeason->at(world.now()).end - world.now();
  const int64_t lastDay = next + season - 1;
  visit({lastDay, -lastDay, next});
  EXPECT_EQ(pass()["base"]["is_advanced"].integer(), 0);
  EXPECT_EQ(pass()["first_week"].integer(), weekOfDay(dayOf(world.now())));
}

TEST_F(SleptOver, WhatEndsWithTheDaySaysSo) {
  for (const char* question :
       {"MAP_RESET_QUESTION", "BRANNOC_BUY_WALK", "GARDEN_HANDLE_TIP_TEXT1"}) {
    EXPECT_NE(vyn::tr(question).find("today"), std::string::npos) << question;
  }
}

}  // namespace
}  // namespace server
