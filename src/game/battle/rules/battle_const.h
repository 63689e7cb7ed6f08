#pragma once

// The fixed numbers of every fight. Times are counted in ticks.
namespace vyn::battleConst {

inline constexpr int frames = 30;                // ticks of a battle second
inline constexpr int seconds = 90 * frames;      // a wave's time limit
inline constexpr int loopsPerFrame = 200;        // a hidden fight plays one more per frame
inline constexpr int guideCampaignId = 10002;    // the first battle that isn't a guide's
inline constexpr int errorIdFightExist = 30011;  // the server has this result already
inline constexpr int errorIdTimeEnd = 30012;     // the guild boss's time is over

}  // namespace vyn::battleConst

namespace vyn {

inline constexpr int STORY_TIME_LIMIT = 1800;
inline constexpr int STORY_BATTLE_ID_BOUND = battleConst::guideCampaignId;

// Buffs that modes apply by their ids.
inline constexpr int ESCAPE_HOLD_BUFF = 40010721;  // on an enemy who is going to run away
inline constexpr int INSPIRE_BUFF = 40010900;      // on those who storm a school
inline constexpr int INSPIRE_MAGIC_BUFF = 40010901;
inline constexpr int SCHOOL_BUFF_BASE = 40010910;  // plus a ConquerSchoolBuff: on its defenders

// A place on the field: x grows to the right, y upwards.
struct Spot {
  double x = 0, y = 0;
  friend Spot operator+(Spot a, Spot b) { return {a.x + b.x, a.y + b.y}; }
  friend Spot operator-(Spot a, Spot b) { return {a.x - b.x, a.y - b.y}; }
  friend bool operator==(const Spot&, const Spot&) = default;
};

inline double shareOf(double part, double whole) { return whole > 0 ? part / whole : 0; }

}  // namespace vyn
