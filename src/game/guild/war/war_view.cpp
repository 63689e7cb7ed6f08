#include "game/guild/war/war_view.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/guild/war/war_tables.h"
#include "game/state/hero/teams/teams.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/team_strip.h"
#include "names/GuildWarPath.h"

namespace vyn {

std::string ownColour() { return model<GuildWar>().isBlue() ? "blue" : "red"; }
std::string enemyColour() { return model<GuildWar>().isBlue() ? "red" : "blue"; }

std::string pathName(int path) {
  if (path == GuildWarPath::TOP) return tr("TOP_PATH");
  return tr(path == GuildWarPath::MID ? "MID_PATH" : "BOTTOM_PATH");
}

std::string warCountdown(int64_t target) {
  const int64_t shown = std::max<int64_t>(target - serverTime().getServerTime() + 60, 0);
  const int64_t days = shown / OneDaySec, hours = shown % OneDaySec / 3600;
  const int64_t minutes = shown % 3600 / 60;
  return days > 0 ? tr("ACTIVITY_LEFT_TIME", days, hours, minutes)
                  : tr("GUILD_WAR_LEFT_TIME", hours, minutes);
}

std::string standInName() { return tr("GUILD_BATTLE_NAME"); }

std::string standInIcon() {
  const std::vector<std::string>& icons = tables::misc->teamIcons;
  return icons.empty() ? "" : icons.front();
}

std::string enemyName() {
  const std::optional<GuildWar::Enemy>& enemy = model<GuildWar>().warEnemy;
  return enemy && enemy->guildId != 0 ? enemy->name : standInName();
}

WarTeam::WarTeam(const std::string& formation, int petId) {
  for (int id : splitToNumber(formation, '|')) {
    if (Ref<Hero> hero = selfPlayer().getHeroByID(id)) heroes.push_back(hero);
  }
  if (petId != 0) pet = selfPlayer().getPetByID(petId);
}

int64_t WarTeam::power() const { return teamPower(heroes, pet); }

void WarTeam::show(Node& row) const {
  setTeam(
      row, heroes, pet,
      {.petPlace = TeamStrip::PetPlace::NextToHeroes, .cell = row.contentSize().height, .gap = 6});
}

void showWarPlayer(Node& container, const Value& entry, const char* frameField) {
  setPlayerAvatar(container, playerBadge({{"avatar_id", entry["player_avatar"]},
                                          {"avatar_frame_id", entry[frameField]},
                                          {"lev", entry["player_lev"]},
                                          {"conquer_lev", entry["player_conquer_lev"]},
                                          {"conquer_loop_id", entry["player_conquer_loop_id"]}}));
}

std::vector<Reward> placeRewards(int place, std::optional<int64_t> coins) {
  std::vector<Reward> rewards;
  if (coins) rewards.push_back({WAR_COIN_ICON, *coins});
  const std::vector<int>& items = tables::guildBattleGiftTable->giftItem(place);
  const std::vector<int>& counts = tables::guildBattleGiftTable->giftNum(place);
  for (size_t i = 0; i < items.size(); ++i) {
    rewards.push_back({items[i], i < counts.size() ? counts[i] : 1});
  }
  return rewards;
}

}  // namespace vyn
