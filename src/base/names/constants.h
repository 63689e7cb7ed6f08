#pragma once

#include <cstddef>
#include <string_view>

// The fixed numbers of the game's rules. What designers may tune stands in the tables instead:
// see base/tables/misc.h for single values. Named numbers that come in families are in base/names.
namespace vyn {

// A short list that is counted from 1, as ids, levels and colours are. Any other position gives an
// empty value.
template <class T, size_t count>
struct OneBased {
  T items[count];
  constexpr T operator[](int position) const {
    return position >= 1 && position <= static_cast<int>(count) ? items[position - 1] : T();
  }
  constexpr int size() const { return static_cast<int>(count); }
};
template <class T, class... More>
OneBased(T, More...) -> OneBased<T, 1 + sizeof...(More)>;

// -- What a point of a main attribute is worth to a hero

inline constexpr double STRENGTH_HP_RATE = 18;       // hit points
inline constexpr double STRENGTH_HUJIA_RATE = 0.14;  // armour
inline constexpr double WISE_AP_RATE = 2.4;          // magic attack
inline constexpr double WISE_MOKANG_RATE = 0.1;      // magic resistance
inline constexpr double AGILE_AD_RATE = 0.4;         // physical attack
inline constexpr double AGILE_HUJIA_RATE = 0.07;     // armour
inline constexpr double AGILE_AD_BAOJI_RATE = 0.4;   // physical critical hits
inline constexpr double AGILE_GONGSU_RATE = 3;       // attack speed
// What each colour level above the first adds to the attributes.
inline constexpr double JINJIE_ATTR_RATE = 2;

// -- The same for a pet

inline constexpr double STRENGTH_HP_RATE_PET = 24;
inline constexpr double STRENGTH_HUJIA_RATE_PET = 0.14;
inline constexpr double STRENGTH_AD_RATE_PET = 1.7;
inline constexpr double WISE_AP_RATE_PET = 2.1;
inline constexpr double WISE_MOKANG_RATE_PET = 0.21;
inline constexpr double AGILE_HUJIA_RATE_PET = 0.2;
inline constexpr double AGILE_AD_BAOJI_RATE_PET = 0.6;

// -- Limits

inline constexpr int HERO_TOTAL_STARS = 5;
inline constexpr int SUPER_HERO_TOTAL_STARS = 8;
inline constexpr int PET_TOTAL_STARS = 5;
inline constexpr int MAX_STAR_LEVEL =
    5;  // a super hero's stars above are shown in pink, from 1 again
inline constexpr int MAX_HERO_COLOR = 16;
inline constexpr int MAX_SKILL_LEV = 150;
inline constexpr int MAX_TEAM_MEMBER_NUM = 5;   // heroes in a team
inline constexpr int MAX_PET_NUMBER = 1;        // pets in a team
inline constexpr int MAX_ITEM_NUM = 6;          // equipment slots of a hero
inline constexpr int MAX_ELEMENT_ITEM_NUM = 4;  // element slots of a hero
inline constexpr int ElementCoreIndex = 1;      // the core's slot among them
inline constexpr int MAX_ITEM_QUALITY_NUM = 5;
inline constexpr int HunqiMaxLev = 20;  // of a spirit equipment
inline constexpr int VIP_WEEK_LIMIT = 5;
inline constexpr int VIP_UP_LIMIT = 6;

// -- What counts as a whole where integers express a share. These are real numbers, so that
// dividing by them keeps the fraction.

inline constexpr double DECIMAL_BASE = 10000;        // of rates in tables: 2500 is a quarter
inline constexpr double ENERGY_DECIMAL_BASE = 1000;  // a fighter's energy never rises above it
inline constexpr double BAR_DECIMAL_BASE = 100;
inline constexpr double PERCENT_BASE = 100;

// -- Time, in seconds

inline constexpr int OneDaySec = 86400;
inline constexpr int timeZone = 8;  // hours that the server's calendar is ahead of UTC
inline constexpr int TMP_SHOP_LAST_TIME = 3600;
inline constexpr int TimeGap = 7200;  // between two practices

// -- Screens

inline constexpr int AvatarWidth = 96;       // of an avatar's picture
inline constexpr int HunqiDefualtSize = 96;  // the side of a spirit equipment's icon
inline constexpr int MailPerLoadNum = 20;

// -- Hero ids. Those from AWAKEN_HERO_START_ID on are awakened: less AWAKEN_HERO_DIFF they are the
// same hero before.

inline constexpr int NORMAL_HERO_START_ID = 10001000;
inline constexpr int NORMAL_HERO_END_ID = 12000000;
inline constexpr int AWAKEN_HERO_START_ID = 11001000;
inline constexpr int AWAKEN_HERO_DIFF = 1000000;

// -- Rules by a hero's colour (EquipQuality)

// White, green, blue, purple, orange, red: the part of a frame's name, and the skill slot
// (SKILL_INDEX) that opens with the colour.
inline constexpr OneBased Color2Quality{1, 2, 2, 3, 3, 3, 4, 4, 4, 4, 4, 5, 5, 5, 6, 6};
// What follows the hero's name.
inline constexpr OneBased<std::string_view, MAX_HERO_COLOR> Color2Level{
    "", "", "+1", "", "+1", "+2", "", "+1", "+2", "+3", "+4", "", "+1", "+2", "", "+1"};
// The same colours for the newer frames, which share their numbers with NewQuality.
inline constexpr OneBased Color2NewQuality{3, 4, 4, 5, 5, 5, 6, 6, 6, 6, 6, 7, 7, 7, 8, 8};

// -- Rules by skill slot (SKILL_INDEX): the levels that a skill has before it is first trained.
// The server counts without them.

inline constexpr OneBased SKILL_EXTRA{0, 0, 10, 20, 30, 40};
inline constexpr OneBased PET_SKILL_EXTRA{0, 0, 10, 20, 30, 40};

// -- Rules by star: the pieces that raise a hero to that star, and those that call a hero who
// begins with it.

inline constexpr OneBased StarLevelSuipian{10, 20, 50, 100, 150, 200, 250, 300};
inline constexpr OneBased TotalStarSuipian{10, 30, 80, 180, 330, 530, 780, 1080};

// What the price of a skill's next level is multiplied by.
namespace SkillUpgradeDiscount {
inline constexpr double NOT_DISCOUNT = 1, EIGHT_DISCOUNT = 0.8, FIVE_DISCOUNT = 0.5,
                        FOUR_DISCOUNT = 0.4;
}

// -- The battle that a mode fights when the stage names none: its maps and music

namespace MapBattleID {
inline constexpr int STORY = 10000;
inline constexpr int ARENA = 111001;
inline constexpr OneBased MARCH{112001, 112002, 112003, 112004, 112005, 112006, 112007, 112008,
                                112009, 112010, 112011, 112012, 112013, 112014, 112015};
inline constexpr OneBased TREASURE{113001, 113002, 113003};
inline constexpr int PEAK_ARENA = 114001;
inline constexpr int FERROW_ENEMY = 9526100;
inline constexpr int SNOW_ACTIVITY = 9700000;
}  // namespace MapBattleID

// -- The story battle

inline constexpr int BATTLE_ACTION_NEED_PROGRESS = 1000;
inline constexpr int ANGLE_HERO_GROUP = 12000;
// A hit that takes more than this share of the hit points shows that it hurts.
inline constexpr double SHOW_HURT_EFFECT_RATE = 0.08;
inline constexpr double MIN_ATTACK_SPEED = 0.2;
inline constexpr double MAX_ATTACK_SPEED = 5;
inline constexpr int KILL_RE_MP = 300;                // energy for a kill
inline constexpr int PAOWUXIAN_BASIC_DISTANCE = 600;  // of a thrown missile
inline constexpr OneBased BattleRmp{1.0, 1.0, 1.0, 1.1, 1.2};

// Skills and buffs with rules of their own
inline constexpr int COPY_BUFFS = 50010041;  // its hits may add COPY_BUFFS_DHARM
inline constexpr int COPY_BUFFS_DHARM =
    40010041;  // as long as fewer than MAX_COPY_DHARMS are there
inline constexpr int MAX_COPY_DHARMS = 6;
inline constexpr int JUMO_ORB = 30010044;        // no ally in front: it has JUMO_JINZHAN's range
inline constexpr int JUMO_JINZHAN = 10000126;    // its melee form
inline constexpr int JUMO_YUANCHENG = 10000125;  // its ranged form
inline constexpr int VIP_BUFF1 = 40010019;
inline constexpr int VIP_BUFF2 = 40010020;
inline constexpr int VIP_BUFF_MAX_NUM = 3;
inline constexpr int AXE_HELIX = 20010051;      // strikes back all around
inline constexpr int AXE_SKILL = 20010052;      // finishes off the weak
inline constexpr int REVENGE_SKILL = 20010061;  // changes places with the target
inline constexpr int REVENGE_SKILL_GREEN = 20010062;
inline constexpr int SOUL_SONG_SKILL = 20010071;  // works on after its owner has fallen
inline constexpr int MOON_LIGHT_BUFF = 40010081;
inline constexpr int MOON_LIGHT_SELF_BUFF = 40010082;

// Monsters that the story battle treats in their own way
inline constexpr int MonsterIDQuenlow = 10001006;
inline constexpr int monsterDravost = 90000001;
inline constexpr int monsterTelvaro = 90000002;
inline constexpr int monsterDrevan = 90000004;
inline constexpr int monsterTamsel = 90000005;
inline constexpr int monsterOrrick = 90000007;
inline constexpr int monsterCalveth = 90000008;

// Whether arena fights run on the device alone, without sending the server a result.
inline constexpr bool FRONT_ARENA_BATTLE = false;

// -- The dormitory

// A resident takes a place like a piece of furniture, under this item id that no furniture has.
inline constexpr int DormRoomGirlItemID = 999999;

// -- Texts that the server knows

namespace specialGuide {
inline constexpr std::string_view March = "18";
}
// The language of the build, and the edition that has its own rules.
inline constexpr std::string_view LANGUAGE_VERSION = "tw";
namespace LanguageVersion {
inline constexpr std::string_view CN = "cn";
}

}  // namespace vyn
