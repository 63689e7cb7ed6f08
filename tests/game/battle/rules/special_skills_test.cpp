#include "names/HunqiSuitID.h"
#include "tests/game/battle/rules/small_fights.h"

namespace vyn {
namespace {

// Skills that the rules know by their ids, entrances, and the suits of spirit equipment.
class SpecialSkills : public SmallFights {
 protected:
  // The frame, the skill and the target's id of each hit in the next ticks.
  using Hits = std::vector<std::tuple<int, int, int>>;
  static Hits hits(Battle& battle, int ticks) {
    Hits seen;
    for (const auto& [frame, hit] : watch<battleEvent::Hit>(battle, ticks)) {
      seen.emplace_back(frame, hit.skillID, hit.target->id());
    }
    return seen;
  }
  void writeSkills(const std::string& columns, const std::string& rows) {
    write("skill", "id type select_type attack_index unit_num ad " + columns + "\n" + rows);
  }
  static std::string row(int id, const std::string& rest) {
    return std::to_string(id) + " " + rest + "\n";
  }
  FighterRecord wearing(int suit, FighterRecord record) {
    write("spirit_suit", "id attr_4_rate attr_4_buff\n1001 5000 ~\n1004 10000 7\n1006 100 ~");
    record.spiritSuit = suit;
    return record;
  }

  Battle battle = open();
};

TEST_F(SpecialSkills, TheHelixAnswersABlowButNoMagicAndThenRests) {
  write("battle_config", "key value\ncounter_helix_rate 1\ncounter_helix_cd 100");
  writeSkills("pretime scope", row(AXE_HELIX, "1 B8 1 1 10000 3 150") + "2 2 B1 1 1 10000 0 ~");
  Battle battle = open();
  putA(battle, plain(), 420);
  putA(battle, plain({2}), 100);
  putB(battle, with(dummy(), AXE_HELIX), 500);
  Hits answers = hits(battle, 140);
  std::erase_if(answers, [](auto& hit) { return std::get<1>(hit) != AXE_HELIX; });
  EXPECT_EQ(answers, Hits({{12, AXE_HELIX, 1}, {132, AXE_HELIX, 1}}));
}

TEST_F(SpecialSkills, RevengeChangesPlacesAndBitesWhomItHasMoved) {
  writeSkills("pretime", row(REVENGE_SKILL, "1 B17 1 1 10000 0") +
                             row(REVENGE_SKILL_GREEN, "1 B1 1 1 10000 0"));
  const Fighter& avenger = putA(battle, with(plain({REVENGE_SKILL}), REVENGE_SKILL_GREEN), 200);
  putB(battle, dummy(), 600);
  const Fighter& farthest = putB(battle, dummy(), 900);
  EXPECT_EQ(hits(battle, 3), Hits({{2, REVENGE_SKILL, 3}}));
  EXPECT_EQ(std::pair(avenger.getX(), avenger.getFlipX()), std::pair(900.0, true));
  EXPECT_EQ(std::pair(farthest.getX(), farthest.getFlipX()), std::pair(200.0, false));
  EXPECT_EQ(hits(battle, 40), Hits({{32, REVENGE_SKILL_GREEN, 3}}));
}

TEST_F(SpecialSkills, ACopySpreadsWhatTheFirstTargetBearsAtItsLevel) {
  writeSkills("scope buffs", row(COPY_BUFFS, "2 C12 1 1 10000 400 7") +
                                 row(COPY_BUFFS_DHARM, "2 A13 0 1 10000 ~ ~"));
  write("buff", "id time can_copy\n7 100 0\n8 100 1\n9 100 0");
  FighterRecord copier = with(with(plain({COPY_BUFFS}), COPY_BUFFS_DHARM), 5, 12);
  copier.energySkill = 5;
  const Fighter& caster = putA(battle, copier, 200);
  const Fighter& first = putB(battle, dummy(), 600);
  const Fighter& beside = putB(battle, dummy(), 700);
  battle.addBuffs(first, {8, 9}, caster);
  EXPECT_EQ(hits(battle, 10), Hits({{2, COPY_BUFFS, 2},
                                    {2, COPY_BUFFS, 3},
                                    {4, COPY_BUFFS_DHARM, 2},
                                    {4, COPY_BUFFS_DHARM, 3}}));
  ASSERT_TRUE(beside.isHasBuffByID(8));
  EXPECT_EQ(beside.getBuffByID(8)->getLevel(), 12);
  EXPECT_FALSE(beside.isHasBuffByID(9));
}

TEST_F(SpecialSkills, TheSoulSongSoundsAfterItsSingerHasFallen) {
  writeSkills("pretime", row(SOUL_SONG_SKILL, "2 B2 0 1 10000 12"));
  write("buff", "id time remove_skill\n" + row(7, "0 " + std::to_string(SOUL_SONG_SKILL)));
  FighterRecord singer = dummy(50);
  singer.buffs = {7};
  putA(battle, plain(), 420);
  putB(battle, singer, 500);
  EXPECT_EQ(hits(battle, 200), Hits({{7, blow, 2}, {21, SOUL_SONG_SKILL, 1}}));
}

TEST_F(SpecialSkills, ASongThatAWaveCutShortIsNotHeardInTheNext) {
  writeSkills("pretime", row(SOUL_SONG_SKILL, "2 B2 0 1 10000 50"));
  write("buff", "id time remove_skill\n" + row(7, "0 " + std::to_string(SOUL_SONG_SKILL)));
  FighterRecord singer = dummy();
  singer.buffs = {7};
  Battle battle(setupOf({singer, dummy()}, {{dummy()}, {dummy()}}));
  battle.setAutoA(true);
  battle.updateHp(*battle.getFighterByIndex("A|1"), 0);
  play(battle, 5);
  battle.updateHp(*battle.getFighterByIndex("B|1"), 0);
  EXPECT_EQ(hits(battle, 400), Hits());
  EXPECT_EQ(battle.wave(), 2);
}

TEST_F(SpecialSkills, AnEntranceRushesInStrikesAndStandsWithoutWalkingIn) {
  writeSkills("pretime enter_speed enter_duration enter_delay_duration",
              "2 1 B1 1 1 10000 4 15 10 50");
  FighterRecord rusher = with(dummy(), 2);
  rusher.enterSkill = 2;
  Battle battle(setupOf({rusher}, {{dummy()}}));
  EXPECT_EQ(hits(battle, 100), Hits({{15, 2, 2}}));
  EXPECT_EQ(battle.fighter(1)->getX(), -100 + 10 * 15);
}

TEST_F(SpecialSkills, TheBlowAfterAnAimedSkillFindsItsOwnTarget) {
  writeSkills("pretime", "2 1 B1 1 1 10000 0\n3 1 B1 1 1 10000 0");
  FighterRecord charged = with(plain({3}), 2);
  charged.energySkill = 2;
  charged.energy = 1000;
  const Fighter& caster = putA(battle, charged, 200);
  putB(battle, dummy(), 500);
  const Fighter& far = putB(battle, dummy(), 900);
  battle.fireEnergySkill(caster, {std::vector{far.id()}, far.position, {}, false});
  const Hits seen = hits(battle, 100);
  ASSERT_EQ(seen.size(), 2);
  EXPECT_EQ(std::get<2>(seen[1]), 2);
}

TEST_F(SpecialSkills, OneSuitPassesThroughArmour) {
  FighterRecord armoured = dummy();
  armoured.attributes[AttributeType::HUJIA] = 25;
  const Fighter& wearer = putA(battle, wearing(HunqiSuitID::CHUANTOU, plain()), 420);
  const Fighter& other = putA(battle, wearing(HunqiSuitID::RECOVER, plain()), 430);
  putB(battle, armoured, 500);
  play(battle, 20);
  EXPECT_NEAR(wearer.harms, 50, 0.01);
  EXPECT_NEAR(other.harms, 33.33, 0.01);
}

TEST_F(SpecialSkills, OneSuitHoldsItsTargetAndBreaksItsSkill) {
  writeSkills("pretime", "2 1 B1 1 1 10000 20");
  write("buff", "id time move_unable ad_unable ap_unable\n7 24 1 1 1");
  const Fighter& wearer = putA(battle, wearing(HunqiSuitID::KONGCHANG, plain()), 420);
  const Fighter& target = putB(battle, plain({2}), 500);
  play(battle, 10);
  EXPECT_TRUE(target.isBattleUnable());
  play(battle, 30);
  EXPECT_FALSE(target.isBattleUnable());
  EXPECT_EQ(wearer.bearHarms, 0);
}

TEST_F(SpecialSkills, OneSuitClosesWoundsButRaisesNobody) {
  const Fighter& wearer = putA(battle, wearing(HunqiSuitID::RECOVER, dummy()), 200);
  battle.updateHp(wearer, 9750);
  play(battle, 31);
  EXPECT_EQ(wearer.getHp(), 9950);
  play(battle, 60);
  EXPECT_EQ(wearer.getHp(), 10000);
  battle.updateHp(wearer, 0);
  play(battle, 60);
  EXPECT_TRUE(wearer.isDeath());
}

}  // namespace
}  // namespace vyn
