#include "game/battle/rules/select_target.h"

#include "names/HeroType.h"
#include "tests/game/battle/rules/small_fights.h"

namespace vyn {
namespace {

// The user stands at 300 and faces right; its next skill reaches 150 and is 200 wide.
class TargetRules : public SmallFights {
 protected:
  using Places = std::vector<double>;

  TargetRules() {
    write("skill", "id type distance scope\n2 1 150 200\n3 1 90 500\n4 4 0 120");
    write("buff", "id time\n40010081 100");
    user = &stand(TeamType::A, 300, 1, plain({2}));
    stand(TeamType::A, 100, 0.5);
    stand(TeamType::A, 380, 0.5);
    stand(TeamType::B, 250, 0.9);
    FighterRecord mage = dummy();
    mage.heroType = HeroType::WISE;
    stand(TeamType::B, 400, 0.2, mage);
    stand(TeamType::B, 520, 1);
    stand(TeamType::B, 310, 0);
  }

  Fighter& stand(int team, double x, double life, FighterRecord record = dummy()) {
    Fighter& fighter = field.join(std::move(record), team, {x, 0});
    fighter.setHp(fighter.getHpLimit() * life);
    return fighter;
  }
  TargetQuery query() { return {*user, field.teamA, field.teamB, field.dice}; }
  static Places placesOf(const Fighters& fighters) {
    Places places;
    for (const Fighter* fighter : fighters) places.push_back(fighter->getX());
    return places;
  }
  static Places chosen(std::string_view rule, const TargetQuery& query) {
    return placesOf(selectTarget(TargetRule::named(rule), query).targets);
  }

  Field field{{}, 1, false};
  Fighter* user;
};

TEST_F(TargetRules, EachFindsItsOwn) {
  field.teamA[1]->updateEnergyTo(1000);
  field.teamA[2]->updateEnergyTo(400);
  field.teamB[2]->updateEnergyTo(1000);
  user->queueSpecialSkill(3, field.teamB[2]);
  const std::pair<const char*, Places> cases[] = {{"A1", {380}},
                                                  {"A2", {300, 100, 380}},
                                                  {"A4", {100}},
                                                  {"A5", {380}},
                                                  {"A6", {}},
                                                  {"A8", {300, 100, 380}},
                                                  {"A9", {380}},
                                                  {"A13", {300}},
                                                  {"A14", {300}},
                                                  {"A16", {300, 380, 100}},
                                                  {"A17", {100}},
                                                  {"A18", {100}},
                                                  {"A19", {520, 300, 380}},
                                                  {"A23", {520}},
                                                  {"A25", {380}},
                                                  {"A28", {380}},
                                                  {"B1", {400}},
                                                  {"B2", {250, 400, 520}},
                                                  {"B4", {400}},
                                                  {"B5", {400}},
                                                  {"B6", {400, 520}},
                                                  {"B7", {400}},
                                                  {"B8", {250, 400}},
                                                  {"B9", {400}},
                                                  {"B10", {400}},
                                                  {"B13", {300}},
                                                  {"B14", {520}},
                                                  {"B15", {400, 520}},
                                                  {"B16", {250, 400, 520}},
                                                  {"B17", {520}},
                                                  {"B18", {520}},
                                                  {"B19", {520, 400}},
                                                  {"B23", {520}},
                                                  {"B24", {250, 400}},
                                                  {"B24", {}},
                                                  {"B25", {520}},
                                                  {"B27", {400}},
                                                  {"AB2", {100}},
                                                  {"AB7", {}},
                                                  {"D4", {400}},
                                                  {"0", {}},
                                                  {"B11", {}}};
  for (const auto& [rule, places] : cases) EXPECT_EQ(chosen(rule, query()), places) << rule;
  EXPECT_EQ(placesOf(selectTarget(TargetRule::named("AB6"), query()).second), Places({400, 520}));
}

TEST_F(TargetRules, ThereAreFiftyEight) {
  int count = 0;
  for (auto group : {TargetRule::A, TargetRule::B, TargetRule::AB, TargetRule::C, TargetRule::D}) {
    for (int number = 0; number < 40; ++number) count += isTargetRule({group, number});
  }
  EXPECT_EQ(count, 58);
}

TEST_F(TargetRules, ASkillBringsItsOwnReachAndScope) {
  TargetQuery forSkill = query();
  forSkill.skill = &skillRow(3);
  EXPECT_EQ(chosen("B1", forSkill), Places());
  EXPECT_EQ(chosen("B7", forSkill), Places({400, 250, 520}));
  EXPECT_EQ(chosen("A5", forSkill), Places({380}));
}

TEST_F(TargetRules, MoonlightIsSpreadFirstAndThenSought) {
  for (int i : {0, 2}) addUntimedBuffs(field, {MOON_LIGHT_BUFF}, *user, *field.teamB[i]);
  for (int i = 0; i < 10; ++i) EXPECT_EQ(chosen("B26", query()), Places({400}));
  EXPECT_EQ(chosen("B27", query()), Places({520}));
  addUntimedBuffs(field, {MOON_LIGHT_BUFF}, *user, *field.teamB[1]);
  EXPECT_EQ(chosen("B26", query()).size(), 1);
}

TEST_F(TargetRules, AChainGoesOnAndABounceMayComeBack) {
  AttackUnit unit(field, *user, *field.teamB[1], skillRow(2), 0);
  unit.resetTarget(*field.teamB[2]);
  TargetQuery forUnit = query();
  forUnit.attackUnit = &unit;
  EXPECT_EQ(chosen("B9", forUnit), Places({250}));
  EXPECT_EQ(chosen("B10", forUnit), Places({400}));
  EXPECT_EQ(chosen("B8", forUnit), Places());
}

TEST_F(TargetRules, UnitsOfAreasAndPaths) {
  MoveUnit unit(field, *user, skillRow(3));
  TargetQuery forUnit = query();
  forUnit.moveUnit = &unit;
  unit.setDesition(500, {});
  const std::pair<const char*, Places> cases[] = {
      {"C5", {400, 520}},       {"C8", {250, 400, 520}}, {"C11", {400}},      {"C11", {}},
      {"C12", {400, 250, 520}}, {"C20", {250, 520}},     {"C21", {400, 520}}, {"C22", {}}};
  for (const auto& [rule, places] : cases) EXPECT_EQ(chosen(rule, forUnit), places) << rule;

  unit.skill = &skillRow(4);
  EXPECT_EQ(chosen("C8", forUnit), Places({300, 380}));
  unit.manualTargets = Fighters();
  EXPECT_EQ(chosen("C3", forUnit), Places());
}

}  // namespace
}  // namespace vyn
