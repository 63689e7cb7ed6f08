#pragma once

#include "base/vyn.h"
#include "names/storyABTest.h"

namespace vyn {

// What the server sends about the local player: money, counters, cards and marks. Screens read
// these members by name. The login brings all of them; afterwards every reply brings those that
// have changed.
struct PlayerRecord {
  std::string uid;  // of the account
  int64_t region = 0;
  std::string regionName;
  int playerType = 0;  // sent with each chat message
  int mainSceneType = 0;

  int64_t exp = 0;  // since the first level
  int expMulti = 0;
  int maxTeamLev = 0;    // the highest player level that the server allows so far
  int maxHeroColor = 0;  // the same for the colours of heroes
  int vip = 0;
  int64_t charge = 0;  // all that was ever paid
  Value vipAwards;
  std::vector<int> funcIDs;  // the open parts of the game; ask isFuncOpen()

  // -- Money

  int64_t mana = 0;  // gold
  int64_t crystal = 0;
  int64_t luckyCoin = 0, arena_coin = 0, march_coin = 0, top_coin = 0, guild_coin = 0;
  int64_t region_coin = 0, kingCoin = 0, honorCoin = 0, academyCoin = 0, friendshipCoin = 0;
  int64_t summonCoin = 0, brannocCoin = 0, illusionCoin = 0, teamDungeonCoin = 0, tutorCoin = 0;
  int64_t skinCoin = 0, friendMedal = 0, skinFragment = 0, glue = 0, iceCore = 0;
  int64_t spiritStone = 0, social = 0, glory = 0, occultTicket = 0;
  int64_t magicEnergy = 0, magicDust = 0, magicLiquid = 0, magicExp = 0;
  int64_t degreeCer = 0, graduateCer = 0, patentCer = 0;
  int64_t point = 0;

  // -- What regenerates over time, and the server time at which the last one came; 0 while it is
  // full. SelfPlayer has getters that bring these up to date first.

  int64_t energy = 0, lastEnergy = 0, maxEnergy = 0;
  int64_t spiritEnergy = 0, lastSpiritEnergy = 0;
  int64_t skillPoint = 0, lastSkillPoint = 0;
  int64_t invitation = 0, lastInvitation = 0, maxInvitation = 0;

  // -- Bought today

  int buyManaTimes = 0, buyEnergyTimes = 0, buySpiritEnergyTimes = 0, buySkillTimes = 0;
  int buyGlueTimes = 0;
  void setBuyGlueTimes(int times) { buyGlueTimes = times; }

  // -- Cards that were paid for: days left, or the time at which they begin and end

  int64_t monthCardStart = 0, monthCardEnd = 0, privilegeLeftCardEnd = 0;
  int leftCardDay = 0, leftWeekCardDay = 0, leftEnergyMonthCardDay = 0, privilegeLeftCardDay = 0;
  int64_t cardsCountedOn = 0;  // the first second of the day to which these belong

  // -- How others see the player

  int64_t avatarId = 0;     // the picture's number
  int64_t avatarFrame = 0;  // the frame's row
  Value titleInfo;          // title_id, unique_id, end_time
  Value bubbleInfo;         // of chat messages: bubble_id, end_time
  int64_t guildID = 0;      // 0 without a guild

  // -- Heroes

  std::string formation;  // the arena's team: ids joined by "|"
  const std::string& getFormation() const { return formation; }
  int maxHeroNumLimit_ = 0;  // the number of hero slots
  int farthestAwakeCampaignID = 0;

  // -- The school that is conquered

  int conquerLev = 0, conquerLoopID = 0, conquerRegion = 0;

  // -- Marks and offers

  int isComment = 0;  // 0 until the player has rated the game
  int commentOpen = 0, fbShareOpen = 0;
  int arenaBeatFlag = 0, firstMainTouch = 0, crabTimes = 0;
  Value guideFuncList;  // the function guides that were played, by id
  int reloadGuideID = 0;
  int petGuideId = 0;  // how often the pets' guide has begun since the record came
  void setPetGuideId() { ++petGuideId; }
  bool hasPressHero = false, hasChangeSkill = false;  // what a guide has seen the player do
  void setPressHero(bool pressed, bool changedSkill) {
    hasPressHero = pressed;
    hasChangeSkill = changedSkill;
  }

  // -- Set by the login itself

  int storyABTest_ = storyABTest::Battle;  // how the opening story is told
  int getStoryABTestType() const { return storyABTest_; }
  bool isDebug = false, isOldTop = false;
  int readPicNotice = 0;  // 1 once the notices of the day were shown in this run

  // The money and what else changes with replies, by the server's names.
  Value changingFields() const;

 protected:
  void read(const Value& record);
  void applyChanges(const Value& economy);
  void applyCounters(const Value& counters);  // those of a new day
  void applyCards(const Value& record);
  void countCardDays();  // they run out while the game is open
};

}  // namespace vyn
