#include <gtest/gtest.h>

#include <cmath>

#include "game/events/festivals/sakura/kitchen/kitchen_tables.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/steps.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/veteran.h"
#include "tests/fixtures/server_alone.h"

// What an ordinary player has won at the end of the events that are played with things found each
// day, against what an event of their size may give.
namespace server {
namespace {

using vyn::Activities, vyn::AwardStep, vyn::mid;

struct Purse {
  double crystals, gold, pieces, cocoas, sweeps;
};
constexpr Purse small{20, 35'000, 3, 15, 5}, middle{100, 130'000, 25, 60, 18},
    large{250, 350'000, 60, 155, 45};

// The average of what the rounds have brought. Dice scatter it, so the true average may lie three
// standard errors lower.
class Average {
 public:
  void add(double won) {
    ++rounds_;
    sum_ += won;
    squares_ += won * won;
  }
  double atLeast() const {
    const double mean = sum_ / rounds_;
    return mean - 3 * std::sqrt(std::max(squares_ / rounds_ - mean * mean, 0.0) / rounds_);
  }

 private:
  double rounds_ = 0, sum_ = 0, squares_ = 0;
};

class PlayedPurseTest : public ServerAlone {
 protected:
  PlayedPurseTest() {
    world.player.set("lev", 40).set("vip", 0).set("charge", 0);
    world.player.remove("has_all_events");
  }

  // False when it is refused.
  bool ask(int what, const Value& params) { return tryTo(what, params)["error_code"].toInt() == 0; }

  void doDeeds() {
    const auto count = [this](std::string_view name, int64_t times) {
      countDeed(world.player, {.name = name, .kind = vyn::CampaignType::NORMAL, .count = times});
    };
    count(deed::fightWon, 20);
    count(deed::spentEnergy, 120);
    count(deed::missionClaimed, 8);
    count(deed::summoned, 5);
  }
  void takeAll(int activity, bool withPoints) {
    for (bool hasTaken = true; hasTaken;) {
      hasTaken = false;
      const Value record = activityRecord(world, activity);
      for (const AwardStep& step : stepsOf(record, world.player, world.now())) {
        const bool isPaid =
            !step.cost.empty() || step.offer || (step.points.count > 0 && !withPoints);
        if (isPaid || step.state() != AwardStep::Ready) continue;
        if (!ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", activity}, {"award_id", step.id}}))
          continue;
        hasTaken = true;
        break;
      }
    }
  }

  // The average of `rounds` rounds, for events that depend on dice. `play` is a day's play.
  template <class Play>
  void expectWithin(const Purse& max, int activity, int days, const std::vector<int>& own,
                    const Play& play, int rounds = 1) {
    for (int item : own) {
      if (held(item) > 0) takeItem(world.player, item, held(item));
    }
    Average crystals, gold, pieces, cocoas, sweeps;
    for (int round = 0; round < rounds; ++round) {
      const Value before = world.player;
      prepare(world, "event", Value::list({activity}));
      ask(mid::LOAD_SINGLE_ACTIVITY, {{"activity_id", activity}});
      for (int day = 0; day < days; ++day) {
        doDeeds();
        takeAll(activity, false);
        play();
        takeAll(activity, true);
        sleep();
      }
      const auto won = [&](int item) {
        return static_cast<double>(held(item) - itemCount(before, item));
      };
      const auto money = [&](const char* name) {
        return static_cast<double>(world.player[name].integer() - before[name].integer());
      };
      double ofHeroes = 0;
      for (int hero = 1; hero <= 60; ++hero) ofHeroes += won(50'020'000 + hero);
      crystals.add(money("crystal"));
      gold.add(money("mana"));
      pieces.add(ofHeroes);
      cocoas.add(won(50001001) / 5 + won(50001002) + 5 * won(50001004));
      sweeps.add(won(50001013));
    }
    EXPECT_LE(crystals.atLeast(), max.crystals);
    EXPECT_LE(gold.atLeast(), max.gold);
    EXPECT_LE(pieces.atLeast(), max.pieces);
    EXPECT_LE(cocoas.atLeast(), max.cocoas);
    EXPECT_LE(sweeps.atLeast(), max.sweeps);
  }
};

constexpr int wish = 50182101, lamp = 50190001, sheet = 50191001, ballot = 50188001;

TEST_F(PlayedPurseTest, Kitchens) {
  std::vector<int> own;
  for (int item = 50182201; item < 50182240; ++item) own.push_back(item);
  // First one of each dish, then as many as the ingredients allow.
  const auto cookAll = [this](const vyn::CookTable& dishes, int mid) {
    std::vector<int> smallestFirst = dishes.ids();
    std::ranges::reverse(smallestFirst);
    for (int max : {1, 9}) {
      for (int dish : smallestFirst) {
        const auto isThere = [this](int item) { return held(item) > 0; };
        for (int i = 0; i < max && std::ranges::all_of(dishes.material(dish), isThere); ++i) {
          ask(mid, {{"item_id", dish}});
        }
      }
    }
  };
  expectWithin(large, Activities::Sakura, 7, own, [&] {
    cookAll(*vyn::tables::activitySakura2Cook, mid::COMPOSE_SAKURA_ITEM);
    for (int dish : vyn::tables::activitySakura2Cook->ids()) {
      while (held(dish) > 0) {
        if (!ask(mid::OPEN_SAKURA_EVENT, {{"item_id", dish}})) break;
        const Value team{{"campaign_type", vyn::CampaignType::SAKURA2_COMPETITOR},
                         {"campaign_id", 0},
                         {"formation", "1"}};
        if (!ask(mid::START_SAKURA_FIGHT, team)) continue;
        ask(mid::GET_ACTIVITY_REWARD,
            {{"activity_id", Activities::Sakura}, {"award_id", 2}, {"sub_award_id", 3}});
      }
    }
    for (int fights = 0; fights < 2; ++fights) {
      const int stage =
          activityRecord(world, Activities::Sakura)["details"]["now_campaign_id"].toInt();
      const Value fight{{"campaign_type", vyn::CampaignType::SAKURA2_WAR},
                        {"campaign_id", stage},
                        {"formation", "1"},
                        {"star", 3}};
      if (ask(mid::START_SAKURA_FIGHT, fight)) ask(mid::SAKURA_FIGHT_RESULT, fight);
    }
  });
  expectWithin(middle, Activities::Sakura2018, 7, own,
               [&] { cookAll(*vyn::tables::activitySakura3Cook, mid::SAKURA2018_COMPOSE_ITEM); });
}

TEST_F(PlayedPurseTest, StarsInTheShadow) {
  expectWithin(middle, Activities::StarTreasure, 7, {lamp}, [&] {
    for (int cell = 1; held(lamp) > 0;) {
      if (cell > 30) break;
      ask(mid::STAR_TREASURE_NEXT, {{"cell", cell}, {"tool", lamp}});
      const Value map = activityRecord(world, Activities::StarTreasure)["details"]["shadow_map"];
      if (map[cell - 1].toInt() == -1 && ask(mid::STAR_TREASURE_NEXT, {{"cell", cell}})) cell = 0;
      ++cell;
    }
  });
}

TEST_F(PlayedPurseTest, Stickers) {
  const auto stick = [&] {
    while (held(sheet) > 0) ask(mid::STICK_BLESS_WORD, {{"times", 1}});
  };
  expectWithin(middle, Activities::StickBless, 7, {sheet}, stick, 10);
}

TEST_F(PlayedPurseTest, Votes) {
  constexpr int kestrel = 10001007;
  expectWithin(middle, Activities::PopularityContest, 7, {ballot}, [&] {
    while (held(ballot) > 0) {
      ask(mid::POPULARITY_POLL,
          {{"table_id", kestrel}, {"model_id", kestrel}, {"poll_type", 1}, {"poll_num", 1}});
    }
  });
}

TEST_F(PlayedPurseTest, SmallOnes) {
  expectWithin(
      small, Activities::SAKURA_WISHES, 7, {wish},
      [&] {
        while (held(wish) > 0) ask(mid::ACTIVITY_1151_AWARD, {{"award_id", 3}});
      },
      60);
  expectWithin(
      small, Activities::SAKURA_WISHES2, 7, {wish},
      [&] {
        while (held(wish) > 0) ask(mid::CHEST_US2_AWARD, {{"award_id", 3}});
      },
      60);
  expectWithin(small, Activities::Outing, 5, {}, [&] {
    ask(mid::GET_ACTIVITY_REWARD, {{"activity_id", Activities::Outing}, {"sub_award_id", 1}});
  });
  expectWithin(small, Activities::Jigsaw, 7, {}, [&] {
    for (int piece = 1; piece <= 20; ++piece) ask(mid::Put_Jigsaw, {{"jigsaw_id", piece}});
  });
  expectWithin(small, Activities::SakuraCampaign, 7, {}, [&] {
    for (int fights = 0; fights < 2; ++fights) {
      world.player.set("energy", 100);
      for (int stage = 1; stage < 100; ++stage) {
        const Value fight{{"campaign_type", vyn::CampaignType::SAKURA_CAMPAIGN},
                          {"campaign_id", stage},
                          {"formation", "1"}};
        if (!ask(mid::START_SAKURA_FIGHT, fight)) continue;
        ask(mid::SAKURA_FIGHT_RESULT, {{"star", 3}});
        break;
      }
    }
  });
}

}  // namespace
}  // namespace server
