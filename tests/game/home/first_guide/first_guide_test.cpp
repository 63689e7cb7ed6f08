// A new player's way, by taps alone, in good and in bad weather.
#include <gmock/gmock.h>

#include "base/names/names.h"
#include "game/guide/guided_heroes.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/story_data.h"
#include "names/GuideStoryType.h"
#include "server/belongings.h"
#include "tests/fixtures/veteran_test.h"
#include "walks/beginner.h"

namespace vyn {
namespace {

class FirstGuide : public VeteranTest {
 protected:
  using Step = GuideStoryType;
  static int step() { return StoryData::get().getGuideID(); }
  static bool hasWonTheChapter() {
    return StoryData::get().getStageID() >= StoryData::FIRST_MAP_LAST_STAGE && isHome();
  }

  void startForTheFirstTime() {
    resetAll(Who::Newcomer);
    prepare("first_start");
    beginner.logIn();
  }

  // Returns which steps were shown.
  std::set<int> winTheChapter() {
    std::set<int> shown;
    beginner.playUntil([&] {
      if (Beginner::isGuided()) shown.insert(step());
      return hasWonTheChapter();
    });
    return shown;
  }

  Beginner beginner{*this};
};

TEST_F(FirstGuide, LeadsANewPlayerToTheEndOfTheFirstChapter) {
  startForTheFirstTime();
  // One step from the middle or the end of each lesson.
  EXPECT_THAT(
      winTheChapter(),
      testing::IsSupersetOf<int>(
          {Step::GUIDE_SUMMON_CRYSTAL_THREE, Step::GUIDE_CAMPAIGN_RESULT, Step::GUIDE_EQUIP_FIVE,
           Step::GUIDE_FIGHT_2_SEVEN, Step::GUIDE_FIGHT_3_END, Step::GUIDE_MISSION_THREE,
           Step::GUIDE_STONE_END, Step::GUIDE_LEVUP_END, Step::ACTIVITY_SEVEN,
           Step::GUIDE_FIGHT_4_FOUR, Step::GUIDE_EQUIP_JINJIE_NINE, Step::GUIDE_FIGHT_5_END,
           Step::GUIDE_SKILL_FIVE, Step::GUIDE_SKILL_SEVEN, Step::GUIDE_FIGHT_6_ONE}));
  EXPECT_EQ(player()["guide_id"].toInt(), Step::GUIDE_END);
  EXPECT_EQ(asked(mid::FIGHT_RESULT).size(), 7) << "no fight is lost";
  EXPECT_EQ(asked(mid::FIGHT).back()["formation"].text().size(), std::string("1|2|3|4|5").size());
  const Ref<Hero> first = selfPlayer().getHeroIgnoreAwaken(firstHeroID);
  EXPECT_EQ(first->getColor(), 2);
  EXPECT_GT(first->getSkillLevel(1), 1);
}

TEST_F(FirstGuide, OnceSkippedItNeverComesBack) {
  startForTheFirstTime();
  beginner.playUntil([] { return step() >= Step::GUIDE_EQUIP_START && Beginner::isGuided(); });
  play("guide/click_node, \"OK\"");
  kill();
  beginner.logIn();
  bool wasGuided = false;
  beginner.playUntil([&] { return (wasGuided |= isOpen("guide")), hasWonTheChapter(); });
  EXPECT_FALSE(wasGuided);
}

TEST_F(FirstGuide, ATaskThatBringsNoHeroLeadsOnToTheNextFight) {
  startForTheFirstTime();
  server::grantHero(player(), pieceHeroID);
  kill();
  beginner.logIn();
  beginner.playUntil([] { return step() >= Step::GUIDE_MISSION_END; });
  EXPECT_EQ(step(), Step::GUIDE_MISSION_END);
  beginner.playUntil([] { return step() >= Step::GUIDE_LEVUP_ONE; }, false);
  EXPECT_EQ(StoryData::get().getStageID(), 101004);
}

TEST_F(FirstGuide, APlayerWithoutGoldForTheSkillsIsLetGo) {
  startForTheFirstTime();
  beginner.playUntil([] { return step() >= Step::GUIDE_SKILL_START; });
  prepare("has", Value::list({Value("mana"), Value(0)}));
  bool wasRefused = false;
  beginner.playUntil([&] {
    wasRefused |= isOpen("common_alert");
    return step() >= Step::GUIDE_END;
  });
  EXPECT_FALSE(wasRefused);
}

TEST_F(FirstGuide, APlayerWhoRisesQuicklyIsStillTaughtTheSkills) {
  startForTheFirstTime();
  beginner.playUntil([] { return StoryData::get().getStageID() >= 101003; });
  prepare("level", Value::list({Value(12)}));
  EXPECT_TRUE(winTheChapter().contains(Step::GUIDE_SKILL_FIVE));
}

// The way from one visit at home to the next, with all that can go wrong on it.
class GuideInBadWeather : public FirstGuide {
 protected:
  struct Leg {
    Value player;  // at its beginning
    int goal = Step::GUIDE_END;
    std::set<int> steps = {}, requests = {};
  };

  std::vector<Leg> findLegs() {
    startForTheFirstTime();
    std::vector<Leg> legs{{player()}};
    size_t heard = wire().exchanges.size();
    beginner.playUntil([&] {
      for (; heard < wire().exchanges.size(); ++heard) {
        legs.back().requests.insert(wire().exchanges[heard].mid);
      }
      const bool isAtHome = isOpen("main_scene_bottom") && isOpen("guide") &&
                            WindowManager::get().windows().size() == 6;
      if (isAtHome && !legs.back().steps.contains(step())) {
        legs.back().goal = step();
        legs.push_back({Value(player()).set("guide_id", step())});
      }
      legs.back().steps.insert(step());
      return step() >= Step::GUIDE_END;
    });
    EXPECT_GE(legs.size(), 10);
    return legs;
  }

  // Calls `mishap` before each turn of the player.
  void walk(const Leg& leg, const std::string& what, const std::function<void()>& mishap,
            bool mayBeLetGo = false) {
    SCOPED_TRACE(what + " on the way to " + std::to_string(leg.goal));
    resetAll(Who::Newcomer);
    player() = leg.player;
    beginner.logIn();
    try {
      beginner.playUntil(
          [&] { return mishap(), step() >= leg.goal && isOpen("main_scene_bottom"); }, !mayBeLetGo);
    } catch (const Error& error) {
      ADD_FAILURE() << error.what();
    }
    EXPECT_THAT(takeProblems(), testing::IsEmpty());
  }

  void forEachRequest(const std::function<void(const Leg&, int mid, std::string name)>& test) {
    for (const Leg& leg : findLegs()) {
      for (int mid : leg.requests) {
        if (mid != mid::SEND_OPERATION_LOG) test(leg, mid, std::string(nameOf("mid", mid)));
      }
    }
    resetAll();
  }

  static std::function<void()> once(std::function<void()> mishap) {
    return [mishap]() mutable {
      if (mishap) std::exchange(mishap, {})();
    };
  }
};

TEST_F(GuideInBadWeather, GoesOnAfterTheAppWasKilledAtAnyStep) {
  for (const Leg& leg : findLegs()) {
    for (int last : leg.steps) {
      bool wasKilled = false;
      walk(leg, "killed at " + std::to_string(last), [&] {
        if (step() < last || std::exchange(wasKilled, true)) return;
        kill();
        beginner.logIn();
      });
      EXPECT_THAT(differences(), testing::IsEmpty()) << last;
    }
  }
}

TEST_F(GuideInBadWeather, CanBeSkippedWhereverThatIsOffered) {
  for (const Leg& leg : findLegs()) {
    for (int last : leg.steps) {
      walk(leg, "skipped at " + std::to_string(last), [&] {
        if (step() == last && isShown("guide/click_node")) play("guide/click_node, \"OK\"");
      });
    }
  }
}

TEST_F(GuideInBadWeather, GoesOnAfterAnyRequestWasRefused) {
  forEachRequest([this](const Leg& leg, int mid, const std::string& name) {
    walk(leg, name + " refused", once([&] { wire().refuseOnce(mid); }));
  });
}

TEST_F(GuideInBadWeather, GoesOnAfterAnyReplyWasLost) {
  forEachRequest([this](const Leg& leg, int mid, const std::string& name) {
    auto loseReply = [](const auto& ask) { return ask(), HttpReply{0, "", "timed out"}; };
    walk(leg, name + " lost", once([&] { wire().interceptOnce(mid, loseReply); }));
    EXPECT_THAT(differences(), testing::IsEmpty()) << name;
  });
}

TEST_F(GuideInBadWeather, LetsThePlayerGoWhenARequestIsRefusedEachTime) {
  forEachRequest([this](const Leg& leg, int mid, const std::string& name) {
    walk(
        leg, name + " always refused", [&] { wire().refuseOnce(mid); }, true);
  });
}

}  // namespace
}  // namespace vyn
