#include <gtest/gtest.h>

#include <map>

#include "game/events/minigames/cards/scratch/scratch_card.h"
#include "names/Activities.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// What the games of the calendar give to somebody who plays them every day, against what an event
// of their size may give.
namespace server {
namespace {

using vyn::Activities;
using vyn::mid;

class MinigamePurseTest : public ServerAlone {
 protected:
  void begin(int activity) {
    prepare(world, "event", Value::list({activity}));
    ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", activity}});
    before_ = world.player;
  }
  // Dice decide the winnings, so won() returns the average of these rounds.
  template <class Play>
  void playRounds(int activity, const Play& play) {
    begin(activity);
    const Value before = before_;
    for (rounds_ = 0; rounds_ < 20; ++rounds_) {
      begin(activity);
      play();
    }
    before_ = before;
  }

  int64_t won(int item) const {
    return (itemCount(world.player, item) - itemCount(before_, item)) / rounds_;
  }
  int64_t won(const char* money) const {
    return (world.player[money].integer() - before_[money].integer()) / rounds_;
  }
  // At least half of `max`, or nobody would play.
  void expectGold(int64_t max) const {
    constexpr int littlePurse = 50199001;
    const int64_t gold = won("mana") + 500 * won(littlePurse);
    EXPECT_TRUE(gold <= max && gold >= max / 2) << gold;
  }
  void expectSmall() const {
    expectGold(35'000);
    EXPECT_LE(won("crystal"), 20);
    EXPECT_LE(won(50001002), 15);
    EXPECT_LE(won(50001013), 5);
  }

  Value before_;
  int rounds_ = 1;
};

// Fields that multiply one another are rare and bring much, so many rounds make the average.
TEST_F(MinigamePurseTest, ScratchAndSee) {
  begin(Activities::ScratchCard);
  for (int day = 0; day < 5; ++day, sleep()) ask(mid::BUY_LUCKY_COINS, {{"id", 1}});
  const int64_t fields = won("lucky_coin") / vyn::ScratchCard::price();
  begin(Activities::ScratchCard);
  rounds_ = 100;
  world.player.set("lucky_coin", fields * rounds_ * vyn::ScratchCard::price());
  for (int64_t field = 0; field < fields * rounds_; ++field) {
    if (field > 0 && field % 9 == 0) ask(mid::CHANGE_CARDS_GROUP);
    ask(mid::SHUFFLE_SCRATCH_CARD, {{"place", field % 9 + 1}});
  }
  expectSmall();
}

// Somebody who forgets nothing.
TEST_F(MinigamePurseTest, TurnTwoCards) {
  playRounds(Activities::CARD_MATCH, [this] {
    std::map<int, int> seen;  // by place
    Value lastDeal;
    const auto turn = [&](int place) {
      const Value reply =
          ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", 1161}, {"award_id", 0}, {"place", place}});
      seen[place] = reply["card_id"].toInt();
    };
    for (int day = 0; day < 7; ++day, sleep()) {
      for (int turns = 0; turns < 10; ++turns) {
        const Value open = world.player["activities"]["1161"]["details"]["open"];
        const Value& deal = world.player["activities"]["1161"]["details"]["deal"];
        if (std::exchange(lastDeal, deal) != deal) seen.clear();
        const auto unseen = [&] {
          int place = 1;
          while (seen.contains(place)) ++place;
          return place;
        };
        const auto partnerOf = [&](int place) {
          for (const auto& [other, card] : seen) {
            if (other != place && card == seen[place] && !open.has(std::to_string(other)))
              return other;
          }
          return 0;
        };
        int first = 0;
        for (const auto& [place, card] : std::map(seen)) {
          if (!open.has(std::to_string(place)) && partnerOf(place)) first = place;
        }
        if (first == 0) first = unseen();
        turn(first);
        const int partner = partnerOf(first);
        turn(partner ? partner : unseen());
      }
    }
  });
  expectSmall();
}

TEST_F(MinigamePurseTest, TheGreatPillowFight) {
  playRounds(Activities::Sandbag, [this] {
    for (int day = 0; day < 7; ++day, sleep()) {
      for (int played = 0; played < 3; ++played) {
        ask(mid::SANDBAG_ENTER);
        std::vector<int> caught = ask(mid::SANDBAG_START)["gifts"].integers();
        world.moveClock(30);
        caught.pop_back();  // one is always too high
        ask(mid::SANDBAG_RESULT, {{"score", 500}, {"balls", caught}});
      }
    }
  });
  expectSmall();
}

TEST_F(MinigamePurseTest, WingsOverTheIsles) {
  for (bool pays : {false, true}) {
    begin(Activities::FlappyBird);
    if (pays) grant(world.player, {{50198001, 1}});
    for (int day = 0; day < 10; ++day, sleep()) {
      for (int flight = 0; flight < 3; ++flight) {
        ask(mid::FLAPPY_BIRD_START_GAME, {{"hero_idx", 1}});
        world.moveClock(20 + 2 * day);
        const int gates = 5 + 2 * day;
        ask(mid::FLAPPY_BIRD_END_GAME, {{"hero_idx", 1},
                                        {"score", gates * 120},
                                        {"cross_num", gates},
                                        {"skill_num", 1},
                                        {"coin", 1}});
      }
      const Value missions = world.player["activities"]["1404"]["details"]["mission_list"];
      for (const Value& mission : missions) {
        tryTo(mid::FLAPPY_BIRD_GET_AWARD, {{"id", mission["mission_id"]}});
      }
      tryTo(mid::FLAPPY_BIRD_POINT_AWARD);
    }
    const Value details = world.player["activities"]["1404"]["details"];
    // With money: the gold and the pieces twice.
    expectGold(pays ? 260'000 : 130'000);
    EXPECT_LE(won("crystal"), 100);
    EXPECT_LE(won("energy"), 20);
    EXPECT_EQ(won(50198002), pays ? 2 : 1) << "boxes of 20 pieces";
    sleep();
    sleep();
  }
}

}  // namespace
}  // namespace server
