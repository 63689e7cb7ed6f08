#include "game/guild/members/guild_cards.h"

#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "game/guild/members/guild_hall.h"
#include "game/guild/members/self_guild.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {

std::string nameOfJob(int job) {
  if (job == GuildJob::Leader) return tr("GUILD_CHIEF_TEXT");
  return tr(isOfficer(job) ? "GUILD_JOB_DEPUTY" : "GUILD_JOB_MEMBER");
}

std::string nameOfApplyType(int applyType) {
  if (applyType == GuildApplyType::Open) return tr("GUILD_APPLY_OPEN");
  return tr(applyType == GuildApplyType::Closed ? "GUILD_APPLY_CLOSED" : "GUILD_APPLY_APPROVAL");
}

std::string nameOfMember(const Value& member) {
  return member[member.has("player_name") ? "player_name" : "name"].text();
}

std::string roughDuration(int64_t seconds) {
  const int64_t unit = seconds >= OneDaySec ? OneDaySec : seconds >= 3600 ? 3600 : 60;
  return secondsToString1(static_cast<double>(std::max(seconds - seconds % unit, unit)));
}

void showPerson(LayoutHost& cell, const Value& person) {
  const bool isOnline = person["is_online"].integer() == 1;
  const int64_t away = serverTime().getServerTime() - person["last_time"].integer();
  setPlayerInfoContainer(*cell.node("person"), person, {.isGray = !isOnline});
  cell.setTexts(
      {{"name_txt", nameOfMember(person)},
       {"seen", isOnline ? tr("FRIEND_ONLINE_TEXT") : tr("GUILD_LAST_SEEN", roughDuration(away))}});
}

void showGuildCards(CellList& list, const Value& guilds,
                    std::function<void(LayoutHost&, const Value&)> more) {
  list.setCell("windows/guild/guild_row");
  list.show(guilds.items(), [more](LayoutHost& cell, const Value& guild) {
    const int64_t own = model<SelfGuild>().guild_id;
    showGuildIcon(*cell.node("icon"), guild["icon"].text());
    cell.setTexts(
        {{"rank", guild["guild_rank"]},
         {"name", guild["name"].text()},
         {"terms", tr("GUILD_TERMS", nameOfApplyType(guild["apply_type"].toInt()),
                      guild["min_allow_level"].toInt())},
         {"count",
          tr("GUILD_MEMBER_COUNT", guild["member_num"].toInt(), tables::misc->teamPeopleLimit)},
         {"huoyue", tr("GUILD_OWN_HUOYUE", num2ThousandsStr(guild["three_huoyue"].integer()))}});
    cell.setShown({{"own", guild["guild_id"].integer() == own}});
    cell.onTap("row", [guild] { openWindow("guild_detail", {{"guild_info", guild}}); });
    if (more) more(cell, guild);
  });
}

namespace {

// The card of a guild, whose fields a subclass takes from its params.
class GuildCardWindow : public BaseWindow {
 protected:
  void layout(const Value& icon, const Value& texts) {
    showGuildIcon(*node("icon"), icon.text());
    setTexts(texts);
  }
};

// {guild_info}: a guild of the lists.
class GuildDetailWindow : public GuildCardWindow {
  void willOpen(const Value& params) override {
    const Value& guild = params["guild_info"];
    layout(guild["icon"], {{"name", guild["name"].text()},
                           {"id", guild["guild_id"].text()},
                           {"rank", guild["guild_rank"]},
                           {"leader", guild["guild_leader_name"].text()},
                           {"count", guild["member_num"].text()},
                           {"huoyue", guild["three_huoyue"].integer()},
                           {"min_lev", guild["min_allow_level"].text()},
                           {"des", guild["des"].text()}});
  }
};
WINDOW(GuildDetailWindow)

// The little that is known of an opponent.
class TeamIconWindow : public GuildCardWindow {
  void willOpen(const Value& guild) override {
    setShown({{"standing", false}});
    layout(guild["guild_icon"], {{"name", guild["guild_name"].text()},
                                 {"id", guild["guild_id"].text()},
                                 {"leader", guild["guild_leader_name"].text()},
                                 {"count", guild["member_nums"].text()},
                                 {"des", guild["guild_des"].text()}});
  }
};
WINDOW(TeamIconWindow)

}  // namespace
}  // namespace vyn
