#include "game/state/player/player_record.h"

#include "base/models/record_fields.h"
#include "base/names/constants.h"
#include "base/time/server_time.h"

namespace vyn {
namespace {

using Field = RecordField<PlayerRecord>;

// These change with nearly every reply.
constexpr Field changing[] = {
    {&PlayerRecord::mana, "mana"},
    {&PlayerRecord::crystal, "crystal"},
    {&PlayerRecord::vip, "vip"},
    {&PlayerRecord::luckyCoin, "lucky_coin"},
    {&PlayerRecord::arena_coin, "arena_coin"},
    {&PlayerRecord::march_coin, "march_coin"},
    {&PlayerRecord::top_coin, "top_coin"},
    {&PlayerRecord::guild_coin, "guild_coin"},
    {&PlayerRecord::region_coin, "region_coin"},
    {&PlayerRecord::kingCoin, "king_coin"},
    {&PlayerRecord::honorCoin, "honor_coin"},
    {&PlayerRecord::academyCoin, "god_war_coin"},
    {&PlayerRecord::friendshipCoin, "friendship_coin"},
    {&PlayerRecord::summonCoin, "summon_coin"},
    {&PlayerRecord::brannocCoin, "brannoc_coin"},
    {&PlayerRecord::illusionCoin, "paradise_coin"},
    {&PlayerRecord::teamDungeonCoin, "team_dungeon_coin"},
    {&PlayerRecord::tutorCoin, "tutor_coin"},
    {&PlayerRecord::skinCoin, "skin_coin"},
    {&PlayerRecord::friendMedal, "friend_medal"},
    {&PlayerRecord::skinFragment, "skin_fragment"},
    {&PlayerRecord::glue, "glue"},
    {&PlayerRecord::iceCore, "ice_core"},
    {&PlayerRecord::spiritStone, "spirit_stone"},
    {&PlayerRecord::social, "social"},
    {&PlayerRecord::glory, "glory"},
    {&PlayerRecord::occultTicket, "occult_ticket"},
    {&PlayerRecord::magicEnergy, "magic_energy"},
    {&PlayerRecord::magicDust, "magic_dust"},
    {&PlayerRecord::magicLiquid, "magic_liquid"},
    {&PlayerRecord::magicExp, "magic_exp"},
    {&PlayerRecord::degreeCer, "degree_cer"},
    {&PlayerRecord::graduateCer, "graduate_cer"},
    {&PlayerRecord::patentCer, "patent_cer"},
    {&PlayerRecord::point, "point"},
    {&PlayerRecord::energy, "energy"},
    {&PlayerRecord::spiritEnergy, "spirit_energy"},
    {&PlayerRecord::skillPoint, "skill_point"},
    {&PlayerRecord::invitation, "invitation"},
    {&PlayerRecord::conquerLev, "conquer_lev"},
    {&PlayerRecord::conquerLoopID, "conquer_loop_id", 1},
    {&PlayerRecord::conquerRegion, "conquer_region"},
};

// Only the whole record contains these.
constexpr Field lasting[] = {
    {&PlayerRecord::uid, "uid"},
    {&PlayerRecord::region, "region"},
    {&PlayerRecord::regionName, "region_name"},
    {&PlayerRecord::playerType, "player_type"},
    {&PlayerRecord::mainSceneType, "main_scene_type"},
    {&PlayerRecord::exp, "exp"},
    {&PlayerRecord::expMulti, "boss_incr_exp", 3},
    {&PlayerRecord::maxTeamLev, "max_lev"},
    {&PlayerRecord::maxHeroColor, "max_color"},
    {&PlayerRecord::charge, "charge"},
    {&PlayerRecord::vipAwards, "vip_awards"},
    {&PlayerRecord::funcIDs, "func_ids"},
    {&PlayerRecord::lastEnergy, "energy_time"},
    {&PlayerRecord::maxEnergy, "max_energy"},
    {&PlayerRecord::lastSpiritEnergy, "spirit_energy_time"},
    {&PlayerRecord::lastSkillPoint, "skill_time"},
    {&PlayerRecord::lastInvitation, "invitation_time"},
    {&PlayerRecord::maxInvitation, "max_invitation"},
    {&PlayerRecord::buyManaTimes, "buy_mana_times"},
    {&PlayerRecord::buyEnergyTimes, "buy_energy_times"},
    {&PlayerRecord::buySpiritEnergyTimes, "buy_spirit_energy_times"},
    {&PlayerRecord::buySkillTimes, "buy_skill_times"},
    {&PlayerRecord::buyGlueTimes, "buy_glue_times"},
    {&PlayerRecord::monthCardStart, "month_card_start"},
    {&PlayerRecord::monthCardEnd, "month_card_end"},
    {&PlayerRecord::avatarId, "avatar_id"},
    {&PlayerRecord::avatarFrame, "avatar_frame_id"},
    {&PlayerRecord::titleInfo, "title_info"},
    {&PlayerRecord::bubbleInfo, "bubble_info"},
    {&PlayerRecord::guildID, "guild_id"},
    {&PlayerRecord::formation, "formation"},
    {&PlayerRecord::maxHeroNumLimit_, "max_hero_num", 9999},  // without a limit there is room
    {&PlayerRecord::isComment, "is_commented", 1},
    {&PlayerRecord::commentOpen, "comment_open"},
    {&PlayerRecord::fbShareOpen, "fbshare_open"},
    {&PlayerRecord::arenaBeatFlag, "arena_beat_flag"},
    {&PlayerRecord::firstMainTouch, "first_main_touch"},
    {&PlayerRecord::crabTimes, "crab_times"},
    {&PlayerRecord::guideFuncList, "guide_function_ids"},
    {&PlayerRecord::reloadGuideID, "guide_return_id"},
};

// Purchased cards that are still valid. Every purchase sends all of them again.
constexpr Field cards[] = {
    {&PlayerRecord::privilegeLeftCardEnd, "privilege_month_card_end"},
    {&PlayerRecord::leftCardDay, "left_card_day"},
    {&PlayerRecord::leftWeekCardDay, "left_week_card_day"},
    {&PlayerRecord::leftEnergyMonthCardDay, "left_month_tili_day"},
    {&PlayerRecord::privilegeLeftCardDay, "privilege_left_card_day"},
};

int64_t startOfToday() { return serverTime().getServerTime() - serverTime().getSecondsOfDay(); }

}  // namespace

void PlayerRecord::read(const Value& record) {
  readRecord(changing, *this, record);
  readRecord(lasting, *this, record);
  applyCards(record);
  farthestAwakeCampaignID = petGuideId = 0;
}

Value PlayerRecord::changingFields() const {
  Value fields;
  writeRecord(changing, *this, fields);
  return fields;
}

void PlayerRecord::applyCards(const Value& record) {
  readRecord(cards, *this, record);
  cardsCountedOn = startOfToday();
}

// The privilege card ends at an exact time, the others at the end of their last day.
void PlayerRecord::countCardDays() {
  if (!serverTime().canGetServerTime()) return;
  const int64_t today = startOfToday(), before = std::exchange(cardsCountedOn, today);
  // Values that came before the clock was set belong to today.
  const int64_t passed = before > 0 ? std::max<int64_t>(today - before, 0) / OneDaySec : 0;
  for (int* days : {&leftCardDay, &leftWeekCardDay, &leftEnergyMonthCardDay}) {
    *days = static_cast<int>(std::max<int64_t>(*days - passed, 0));
  }
  // If the card had already ended when the days were set, they don't depend on its end.
  if (privilegeLeftCardEnd <= before) return;
  const int64_t left = privilegeLeftCardEnd - serverTime().getServerTime();
  privilegeLeftCardDay = static_cast<int>(std::max<int64_t>(left + OneDaySec - 1, 0) / OneDaySec);
}

void PlayerRecord::applyCounters(const Value& counters) { readChanges(lasting, *this, counters); }

void PlayerRecord::applyChanges(const Value& economy) { readChanges(changing, *this, economy); }

}  // namespace vyn
