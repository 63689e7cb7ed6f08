#include "names/mid.h"
#include "server/answers/guild/campaign/campaign.h"

// The best fights of the guild in a chapter, and those of all servers on a stage.
namespace server::guild_campaign {
using vyn::mid;
namespace tables = vyn::tables;

namespace {

constexpr int placesOfAllServers = 5;
constexpr int crystalsForRecord = 50, guildCoinsForRecord = 200;

// A made-up player of the top levels, from a made-up guild.
int championOf(int stage, int place) {
  int number = 100 + stage % 100 * 40 + place * 13;
  while (neighbour(number)["lev"].toInt() < 90) ++number;
  return number;
}

Value withGuild(int number) {
  return neighbour(number).set("guild_name", otherGuild(number % guildsInRegion)["name"]);
}

// Theirs stay below the stage's whole life, so that each can be beaten.
int64_t damageOfChampion(int stage, int place) {
  constexpr double ofStrongTeam = 440'000;
  const double best = std::min(sumOf(maxHpOf(stage)) * 2 / 3, ofStrongTeam);
  return static_cast<int64_t>(best * (1.07 - 0.07 * place)) + 7919LL * stage * place % 5000;
}

Value allServerRanking(const Value& player, int stage) {
  Value::List entries;
  for (int place = 1; place <= placesOfAllServers; ++place) {
    const int number = championOf(stage, place);
    entries.push_back(withGuild(number)
                          .set("damage", damageOfChampion(stage, place))
                          .set("partners", teamOfMate(number)["heros"]));
  }
  if (const Value& own = player["guild_stage_records"][keyOf(stage)]) {
    entries.push_back(asOthersSee(player)
                          .set("guild_name", ownGuild(player)["name"])
                          .set("damage", own["damage"])
                          .set("partners", own["partners"]));
  }
  std::ranges::stable_sort(entries, std::greater(),
                           [](const Value& entry) { return entry["damage"].integer(); });
  entries.resize(placesOfAllServers);
  for (int rank = 1; Value & entry : entries) entry.set("rank", rank++);
  return entries;
}

// The guild that cleared the whole chapter in the shortest time.
Value fastestGuild(const Value& player, int chapter) {
  const int64_t theirs = 25 * 3600 + 17 * 60 * chapter;
  const Value& run = chapterOf(player, chapter);
  const int64_t ours = run["win_time"].integer() - run["start_time"].integer();
  return run.has("win_time") && ours < theirs
             ? ownGuild(player).set("cost_time", ours)
             : otherGuild(chapter % guildsInRegion).set("cost_time", theirs);
}

}  // namespace

std::vector<std::pair<int, int64_t>> rankingOf(const Value& player, int chapter) {
  std::vector<std::pair<int, int64_t>> ranking;
  for (const auto& [key, damage] : chapterOf(player, chapter)["best"].fields()) {
    const int member = Value(key).toInt();
    if (isMember(player, member)) ranking.emplace_back(member, damage.integer());
  }
  std::ranges::stable_sort(ranking, std::greater(), &std::pair<int, int64_t>::second);
  return ranking;
}

Value takeRecord(Value& player, int stage, int64_t damage, const Value& partners) {
  if (damage <= player["guild_stage_records"][keyOf(stage)]["damage"].integer()) return {};
  player.edit("guild_stage_records")
      .set(keyOf(stage), {{"damage", damage}, {"partners", partners}});
  if (damage <= damageOfChampion(stage, 1)) return {};
  earn(player, "crystal", crystalsForRecord);
  earn(player, "guild_coin", guildCoinsForRecord);
  return {{"crystal", crystalsForRecord}, {"guild_coin", guildCoinsForRecord}};
}

ANSWER(mid::GUILD_CHAPTER_DAMAGE_RANK) {
  catchUp(player, world);
  Value list = Value::list();
  for (const auto& [member, damage] : rankingOf(player, request["chapter_id"].toInt())) {
    list.add(recordOfMember(player, member).set("rank", list.size() + 1).set("damage", damage));
  }
  return {{"rank_list", list}};
}

ANSWER(mid::GUILF_ALL_SERVER_DAMAGE_RANK) {
  catchUp(player, world);
  const int stage = stageOf(request);
  constexpr int64_t firstKills = 1'672'531'200;  // the first day of 2023
  return {{"fast_boss_killer", fastestGuild(player, tables::teamCampaign->chapter(stage))},
          {"boss_killer",
           withGuild(championOf(stage, 2)).set("time", firstKills + stage % 100 * OneDaySec)},
          {"rank_list", allServerRanking(player, stage)}};
}

}  // namespace server::guild_campaign
