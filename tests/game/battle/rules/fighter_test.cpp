#include "game/battle/rules/fighter/buff_table.h"
#include "names/AttackType.h"
#include "names/HeroType.h"
#include "tests/game/battle/rules/small_fights.h"

namespace vyn {
namespace {

class OneFighter : public SmallFights {
 protected:
  Fighter& make(FighterRecord record) { return field.join(std::move(record), TeamType::A, {}); }
  static void lay(Fighter& fighter, int buffID, int level = 0, int start = 0) {
    Buff buff(buffID, start, level, 0, &fighter, &fighter);
    buff.setShowEffect();
    fighter.addBuff(buff);
  }
  static std::vector<int> nextSkills(Fighter& fighter, int count) {
    std::vector<int> ids;
    for (; count > 0; --count, fighter.setSkillIndex()) ids.push_back(fighter.checkNextSkill().id);
    return ids;
  }

  Field field{{}, 1, false};
};

TEST_F(OneFighter, BuffsChangeAttributesByAmountShareAndMainAttribute) {
  write("buff",
        "id attr init step_attr\n1 5 40 2\n2 5 1500p 100p\n3 3 100 ~\n4 1 1000p ~\n5 5 -25000p ~");
  FighterRecord record = plain();
  record.heroType = HeroType::AGILE;
  record.attributes[AttributeType::AD] = 1000;
  Fighter& fighter = make(record);
  for (int id : {1, 2, 3, 4}) lay(fighter, id, 5);
  EXPECT_DOUBLE_EQ(fighter.getAD(), 1390);
  EXPECT_DOUBLE_EQ(fighter.getHuJia(), 7);
  EXPECT_EQ(fighter.getHpLimit(), 10000);
  lay(fighter, 5);
  EXPECT_DOUBLE_EQ(fighter.getAD(), 190);
}

TEST_F(OneFighter, BuffsCoverOrStack) {
  write("buff", "id time is_cover\n1 10 ~\n2 10 0\n40010019 10 0");
  Fighter& fighter = make(plain());
  for (int start = 0; start < 4; ++start) {
    for (int id : {1, 2, VIP_BUFF1}) lay(fighter, id, 0, start);
  }
  auto counts = [&](int frame) {
    field.frame = frame;
    fighter.updateBuffEffect();
    return std::vector{fighter.getBuffNumByID(1), fighter.getBuffNumByID(2),
                       fighter.getBuffNumByID(VIP_BUFF1)};
  };
  EXPECT_EQ(counts(10), std::vector({1, 4, 3}));
  EXPECT_EQ(counts(13), std::vector({1, 1, 3}));
  EXPECT_EQ(counts(14), std::vector({0, 0, 0}));
}

TEST_F(OneFighter, ShieldsTakeTheirKindNewestFirst) {
  write("buff",
        "id time d_harm d_harm_type harm_to_hp d_harm_last\n"
        "1 99 100 9 ~ ~\n2 99 30 1 0.5 ~\n3 99 500 2 ~ ~\n4 99 50 9 ~ 1");
  Fighter& fighter = make(plain());
  for (int id : {1, 2, 3, 4}) lay(fighter, id);
  const auto [left, restored] = fighter.getDHarmBuff(300, AttackType::AD);
  EXPECT_EQ(left, 170);
  EXPECT_EQ(restored, 15);
  fighter.updateBuffEffect();
  EXPECT_EQ(fighter.buffs().size(), 2);
  EXPECT_EQ(fighter.getLastDHarmBuff(60, AttackType::AP), 10);
}

TEST_F(OneFighter, BuffsMoveTheirBearerAlongTheirCurve) {
  write("buff", "id time yx x y\n1 20 1 100 40\n2 10 6 100 ~\n3 10 3 100 ~\n4 0 4 70 ~");
  auto buff = [](int id) { return Buff(id, 0, 0, 0, nullptr, nullptr); };
  for (auto [frame, step] : {std::pair{0, 8.0}, {10, 0.0}, {20, -8.0}, {21, 0.0}}) {
    EXPECT_DOUBLE_EQ(buff(1).getMoveByY(frame), step);
  }
  EXPECT_EQ(buff(2).getMoveByX(4), 20);
  EXPECT_EQ(buff(2).getMoveByX(5), -20);
  EXPECT_EQ(buff(3).getMoveByX(5), 10);
  EXPECT_EQ(buff(4).getMoveByX(0), 70);
  EXPECT_EQ(buff(4).getMoveByX(1), 0);
}

TEST_F(OneFighter, TheBuffTableReadsItsOddColumns) {
  write("buff", "id time init energy_limit cover_limit can_miss\n1 5 p 5000p 3 2\n2 ~ 30 5000 0 ~");
  const DBuffTable& table = *tables::dbuff;
  EXPECT_TRUE(table.init(1).isRate);
  EXPECT_EQ(table.init(2).value, 30);
  EXPECT_EQ(std::vector({table.energyLimit(1), table.energyLimit(2), table.energyLimit(3)}),
            std::vector({0.5, 1., 1.}));
  EXPECT_EQ(std::vector({table.CoverLimit(1), table.CoverLimit(2)}), std::vector({3, 999}));
  EXPECT_EQ(std::vector({table.canMiss(1), table.canMiss(2), table.hasBuff(2)}),
            std::vector({false, true, false}));
}

TEST_F(OneFighter, ItPlaysItsOpeningThenItsCircleAndSkipsWhatIsLockedOrForbidden) {
  write("skill", "id type orb\n2 2 ~\n3 2 ~\n4 1 ~\n5 1 6\n6 1 ~");
  write("buff", "id time ap_unable\n1 99 1");
  FighterRecord record = with(plain({2, 3, 5}), 6);
  record.startCircle = {4, 1};
  record.skills.push_back({3, std::nullopt});
  Fighter& fighter = make(record);
  EXPECT_EQ(nextSkills(fighter, 6), std::vector({4, 1, 2, 6, 2, 6}));
  lay(fighter, 1);
  EXPECT_EQ(nextSkills(fighter, 2), std::vector({6, 6}));

  record.circle = {3, 3};
  record.startCircle = {};
  EXPECT_EQ(nextSkills(make(record), 2).size(), 2) << "all locked";
}

TEST_F(OneFighter, TheStrongerPushWinsTickByTick) {
  Fighter& fighter = make(plain());
  fighter.pushMoveStack(4, 100);
  fighter.pushMoveStack(2, -120);
  fighter.pushMoveStack(0, 500);
  EXPECT_EQ(fighter.moveStack, std::deque<double>({-60, -60, 25, 25}));
}

}  // namespace
}  // namespace vyn
