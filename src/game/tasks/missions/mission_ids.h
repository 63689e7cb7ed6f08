#pragma once

#include <array>

namespace vyn {

// The rows of the mission table that the code treats specially.
struct MissionIDs {
  struct DAILY {
    enum Value {
      CRYSTAL_TO_GOLD = 10001,
      CAMPAIGN_COUNT = 10002,
      SUPER_CAMPAIGN_COUNT = 10003,
      TIME_CAVE_COUNT = 10004,
      EXERCISE_COUNT = 10005,
      MARCH_COUNT = 10006,
      ARENA_BATTLE_COUNT = 10007,
      SKILL_UP_COUNT = 10008,
      RUNE_POWERUP = 10009,
      RUN_SUMMON = 10010,
      LUNCH = 10011,
      DINNER = 10012,
      LATE_SUPPER = 10013,
      MONTH_CARD = 10014,
      GET_CRYSTAL = 10015,
      GET_SWEEP_CARD = 10016,
      WEEK_CARD = 10017,
      TREASURE = 10018,
      ACTIVITY_UNLIMIT_CHALLENGE = 10019,
      ACTIVITY_BREADFAST = 10020,
      ACTIVITY_LUNCH = 10021,
      ACTIVITY_DINNER = 10022,
      ACTIVITY_LATE_SUPPER = 10023,
      SKY = 10024,
      HAOGAN = 10025,
      TEA_TALK = 10026,
      TIMETRAVEL = 10027,
      INSCRIPTION_FIRST = 10028,
      INSCRIPTION_FINAL = 10029,
      RANDOM_TASK = 10030,
      ENERGY_MONTH_CARD = 10035,
      PRIVILEGE_MONTH_CARD = 10036,
    };
  };
  struct MISSION {
    static constexpr std::array PLAYER_LEVEL{20001, 20002, 20003, 20004};
    static constexpr std::array PLAYER_LEVEL_BIG{20005, 20006, 20007, 20008};
  };

  static constexpr bool isMeal(int id) {
    return (id >= DAILY::LUNCH && id <= DAILY::LATE_SUPPER) ||
           (id >= DAILY::ACTIVITY_BREADFAST && id <= DAILY::ACTIVITY_LATE_SUPPER);
  }
  static constexpr bool bringsEnergy(int id) {
    return isMeal(id) || id == DAILY::ENERGY_MONTH_CARD;
  }
  // The row that says what the mission pays.
  static constexpr int payingRow(int id) {
    return id == DAILY::MONTH_CARD ? int{DAILY::GET_CRYSTAL} : id;
  }
  // These stay in the list when their reward is taken.
  static constexpr bool isCard(int id) {
    return id == DAILY::MONTH_CARD || id == DAILY::WEEK_CARD || id == DAILY::ENERGY_MONTH_CARD ||
           id == DAILY::PRIVILEGE_MONTH_CARD;
  }
};

}  // namespace vyn
