#include "game/battle/results/fight_end.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/state/backpack/item_count.h"
#include "game/state/player/self_player.h"
#include "names/TeamType.h"
#include "server/belongings.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {

// The ends of events as their folders register them, with a stand-in for each event's model.
class EventEnds : public VeteranTest {
 protected:
  static constexpr int type = 995;

  // The event's own request, which the server answers with `reply`.
  std::function<void(const Value&, Done)> model(Value reply, int code = error::OK) {
    return [this, reply, code](const Value& told, const Done& done) {
      sent.push_back(told);
      done(code, reply);
    };
  }
  void fight(FightEnd end, const std::string& outcome = "win") {
    sent.clear();
    end.types = {type};
    const Registered<BattleMode> event{makeBattleMode(end)};
    play(R"(fight 317001 {"campaignType":995,"drops":[],"dropMana":[]}, fight_out )" + outcome);
    play("until battle_" + outcome + ", wait 2");
    play("btn_return, wait 1");
  }

  std::vector<Value> sent;
};

TEST_F(EventEnds, AnExamReportsItsTeamAndForgivesAFailure) {
  const auto exam = [this](int code) -> FightEnd {
    return {.send = model({{"awards", Value::list()}}, code),
            .report = [](const Fight& fight) -> Value {
              return {{"campaign_id", fight.campaignID()},
                      {"star", fight.getBattleStar()},
                      {"alive_num", getAliveCount(fight.battle(), TeamType::A)},
                      {"hero_ids", originFormation(fight)},
                      {"hero_stars", heroStars(fight)}};
            },
            .reportsExits = false,
            .finishDelay = 0,
            .failed = [](Fight& fight, const Value&) { finishBattle(fight); }};
  };
  for (int code : {error::OK, error::ERROR}) {
    fight(exam(code));
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_EQ(sent[0]["hero_ids"].size(), 5u);
    EXPECT_EQ(sent[0]["hero_ids"][0].toInt() / 1'000'000, 10)
        << "the ID is that from before the awakening";
    EXPECT_EQ(sent[0]["hero_stars"].size(), 5u);
    EXPECT_TRUE(isHome());
  }
}

TEST_F(EventEnds, AChallengeReportsOnlyWins) {
  const FightEnd challenge{
      .send = model({}), .reportsOnlyWins = true, .reportsExits = false, .finishDelay = 0};
  fight(challenge, "lose");
  EXPECT_TRUE(sent.empty());
  fight(challenge);
  EXPECT_EQ(sent.size(), 1u);
}

// Client and server have the same bag afterwards.
TEST_F(EventEnds, WhatTheWindowListsIsCreditedWithIt) {
  constexpr int drink = 50001001;
  fight({.send =
             [this](const Value&, const Done& done) {
               done(error::OK, {{"awards", server::grant(player(), {{drink, 2}})}});
             },
         .addRewards = [](FightRewards& rewards,
                          const Value& reply) { rewards.add(reply["awards"]); }});
  EXPECT_EQ(server::itemCount(player(), drink), itemCount(drink));
}

}  // namespace
}  // namespace vyn
