#include "server/answers/tasks/achievements.h"

#include "game/tasks/achievements/achievement_tables.h"
#include "names/CampaignType.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/belongings.h"
#include "server/deeds.h"
#include "server/people.h"
#include "server/veteran.h"

// "achievements" holds by id the `progress` and the `times` at which its tiers were reached, and
// "achievement_awards" the last level whose award was taken.
namespace server {
using vyn::LevelAward;
using vyn::mid;

namespace {

constexpr int rivals = 50;

const vyn::AchievementTable& achievementRows() { return *vyn::tables::achievement; }
const vyn::AchievementLevelTable& levelRows() { return *vyn::tables::achievementLevel; }

const Value& achieved(const Value& player, int id) {
  return player["achievements"][std::to_string(id)];
}
Value& editAchieved(Value& player, int id) {
  return player.edit("achievements").edit(std::to_string(id));
}

int achievementPoints(const Value& player) {
  int points = 0;
  for (int id : achievementRows().ids()) {
    for (int tier = 1; tier <= std::ssize(achieved(player, id)["times"]); ++tier) {
      points += vyn::nth(achievementRows().points(id), tier);
    }
  }
  return points;
}

int pointsOfRival(int place) { return 720 - 10 * place; }

int achievementRank(int points) {
  int rank = 1;
  while (rank <= rivals && pointsOfRival(rank) >= points) ++rank;
  return rank;
}

Value standingOf(const Value& player) {
  const int points = achievementPoints(player);
  return {{"total_points", points},
          {"point_level", levelRows().getLevByPoint(points)},
          {"rank", achievementRank(points)}};
}

std::vector<int> awardStatus(const Value& player) {
  const int reached = levelRows().getLevByPoint(achievementPoints(player));
  const int taken = player["achievement_awards"].toInt(1);
  std::vector<int> status;
  for (int lev = 1; lev <= levelRows().maxLev(); ++lev) {
    status.push_back(lev <= taken     ? LevelAward::TAKEN
                     : lev <= reached ? LevelAward::DUE
                                      : LevelAward::NOT_REACHED);
  }
  return status;
}

Value addAchievement(Value record, const Value& player, int id) {
  Value::List times = achieved(player, id)["times"].items();
  times.resize(achievementRows().condition(id).size(), 0);
  return record.set("achieve_id", id)
      .set("complete_time", times)
      .set("progress", achieved(player, id)["progress"].integer());
}

// Stores when tiers were reached. Returns the achievements that have a new one.
std::vector<int> reachTiers(Value& player, int64_t now) {
  std::vector<int> risen;
  for (int id : achievementRows().ids()) {
    const std::vector<int>& targets = achievementRows().condition(id);
    const int64_t progress = achieved(player, id)["progress"].integer();
    const size_t before = achieved(player, id)["times"].size();
    size_t tiers = before;
    for (; tiers < targets.size() && progress >= targets[tiers]; ++tiers) {
      editAchieved(player, id).edit("times").add(now);
    }
    if (tiers > before) risen.push_back(id);
  }
  return risen;
}

void countForAchievements(Value& player, const Deed& done) {
  for (int id : achievementRows().ids()) {
    if (achievementRows().goal.counts(id, done))
      earn(editAchieved(player, id), "progress", done.count);
  }
}
const Registered<DeedListener> achievementDeeds{{countForAchievements}};

void announceTiers(Value& player, World& world) {
  for (int id : reachTiers(player, world.now())) {
    world.pushNotice(vyn::NoticeType::ACHIEVEMENT, addAchievement(standingOf(player), player, id));
  }
}
const Registered<AfterAnswer> achievementNotices{{announceTiers}};

}  // namespace

void countFriendlyFight(Value& player, bool isWon) {
  const int type = vyn::CampaignType::FRIEND_FIGHT;
  countForAchievements(player, {deed::fought, type});
  if (isWon) countForAchievements(player, {deed::fightWon, type});
}

Value achievementRanking(const Value& player) {
  const int points = achievementPoints(player), rank = achievementRank(points);
  auto withPoints = [&player](Value one, int score) {
    one.set("score", score).set("point_level", levelRows().getLevByPoint(score));
    return one.set("region_name", player["region_name"]);
  };
  Value list = Value::list();
  for (int place = 1; std::ssize(list) < rivals; ++place) {
    if (place == rank) list.add(withPoints(asOthersSee(player), points));
    list.add(withPoints(neighbour(place + rivals), pointsOfRival(place)));
  }
  return {{"my_rank", {{"rank", rank}, {"score", points}}}, {"rank_info", list}};
}

ANSWER(mid::LOAD_ACHIEVEMENT_INFO) {
  Value list = Value::list();
  for (int id : achievementRows().ids()) list.add(addAchievement({}, player, id));
  return {{"achieve_list", list},
          {"base_info", standingOf(player).set("award_status", awardStatus(player))}};
}

ANSWER(mid::GET_ACHIEVEMENT_AWARD) {
  const int lev = player["achievement_awards"].toInt(1) + 1;
  if (vyn::nth(awardStatus(player), lev) != LevelAward::DUE || !levelRows().hasAward(lev)) {
    throw Refusal{notPossible};
  }
  player.set("achievement_awards", lev);
  Value awards = Value::list();
  for (const Gift& gift : giftsOf(levelRows().items(lev), levelRows().itemNums(lev))) {
    awards.add(grantReward(player, gift));
  }
  return {{"awards", awards}, {"award_status", awardStatus(player)}};
}

// Nothing to do: the check follows every answer.
ANSWER(mid::CHECK_ACHIEVEMENT) { return Value::record(); }

ANSWER(mid::GET_OFFLINE_INFO) { return reachTiers(player, world.now()); }

// Each next tier is far off, so that no pop-up interrupts what is being tried.
VETERAN(achievements, Features) {
  constexpr std::pair<int, int> careers[] = {
      {100001, 5200}, {100002, 420}, {100003, 260}, {100004, 12'000'000}, {100005, 60}};
  for (const auto& [id, progress] : careers) editAchieved(player, id).set("progress", progress);
  reachTiers(player, world.now() - 9 * OneDaySec);
  player.set("achievement_awards", 2);
}

}  // namespace server
