#include "base/data/lists.h"
#include "game/modes/trials/trial_tables.h"
#include "game/state/progress/campaign_tables.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/mid.h"
#include "server/answers/modes/stages.h"
#include "server/deeds.h"
#include "server/veteran.h"

// Trials open on their days of the week, and the challenges take turns. Each can be won a few
// times a day, and a level opens once the one before it is won.
namespace server {
using vyn::CampaignType, vyn::mid;

DAILY_RESET("trial_wins") { return Value::record(); }
DAILY_RESET("challenge_wins") { return 0; }

namespace {

int trialWeekday(const World& world) { return static_cast<int>((dayOf(world.now()) + 3) % 7) + 1; }

int challengeOfTheDay(const World& world) {
  const std::vector<int>& all = vyn::tables::challenge->ids();
  return all.empty() ? 0 : vyn::inTurn(all, dayOf(world.now()));
}

Value triesRecord(const Value& player, int id, const std::vector<int>& stages, bool isOpen, int max,
                  int wins) {
  int last = 0;
  for (int stage : stages) {
    last = stage;
    if (starOf(player, stage) == 0) break;
  }
  return {{"id", id},
          {"is_open", isOpen ? 1 : 0},
          {"max_times", max},
          {"left_times", std::max(max - wins, 0)},
          {"last_id", last}};
}

Value trialRecord(const Value& player, const World& world, int type) {
  const vyn::TrialConfigTable& rows = *vyn::tables::trialConfig;
  const bool isReached = type < vyn::firstCloudTrial ||
                         isInTable(openFunctions(player), vyn::FunctionID::ID_CLOUD_CITY);
  return triesRecord(player, type, rows.trials(type),
                     isReached && isInTable(rows.openDates(type), trialWeekday(world)),
                     rows.dailyLimit(type), player["trial_wins"][std::to_string(type)].toInt());
}

Value challengeRecord(const Value& player, const World& world, int id) {
  const vyn::ChallengeConfigTable& rows = *vyn::tables::challenge;
  return triesRecord(player, id, rows.challenges(id), id == challengeOfTheDay(world),
                     Value(rows.dailyLimit(id)).toInt(), player["challenge_wins"].toInt());
}

Value starRecord(const Value& player, int stage) {
  return {{"campaign_id", stage}, {"star", starOf(player, stage)}};
}

void checkTrialStage(const Value& player, World& world, int stage, int times) {
  const int type = vyn::trialOfStage(stage);
  const Value record = type ? trialRecord(player, world, type)
                            : challengeRecord(player, world, vyn::challengeOfStage(stage));
  if (record["is_open"] != 1 || record["left_times"].toInt() < times ||
      stage > record["last_id"].toInt()) {
    throw Refusal{notPossible};
  }
}

void countTrialWins(Value& player, World& world, int stage, int times, Value& reply) {
  if (const int type = vyn::trialOfStage(stage)) {
    Value& wins = player.edit("trial_wins").edit(std::to_string(type));
    wins = wins.toInt() + times;
    if (type <= CampaignType::WUMIAN) {
      countDeed(player, {type <= CampaignType::WU ? "drill_won" : "cave_won", type, stage, times});
    }
    reply.set("trial", trialRecord(player, world, type));
  } else {
    player.set("challenge_wins", player["challenge_wins"].toInt() + times);
    countDeed(player, {"challenge_won", CampaignType::CHALLENGE, stage, times});
    reply.set("challenge", challengeRecord(player, world, vyn::challengeOfStage(stage)));
  }
  reply.edit("campaigns").add(starRecord(player, stage));
}

const Registered<StageKind> trialStages{
    {{CampaignType::WEI, CampaignType::SHU, CampaignType::WU, CampaignType::MOMIAN,
      CampaignType::WUMIAN, CampaignType::CLOUD_LADDER, CampaignType::CLOUD_ROAD,
      CampaignType::CLOUD_TEMPLE, CampaignType::CHALLENGE},
     checkTrialStage,
     countTrialWins}};

}  // namespace

ANSWER(mid::LOAD_TRIAL_INFOS) {
  Value trials, challenges;
  for (int type : vyn::tables::trialConfig->ids()) {
    trials.edit("trials").add(trialRecord(player, world, type));
    for (int stage : vyn::tables::trialConfig->trials(type)) {
      trials.edit("campaigns").add(starRecord(player, stage));
    }
  }
  const int today = challengeOfTheDay(world);
  challenges.edit("challenges").add(challengeRecord(player, world, today));
  for (int stage : vyn::tables::challenge->challenges(today)) {
    challenges.edit("campaigns").add(starRecord(player, stage));
  }
  return {{"trial_info", trials}, {"challenge_info", challenges}};
}

static void winTrialLevels(Value& player, int count) {
  for (int stage : vyn::tables::campaign->ids()) {
    const int level = vyn::tables::campaign->trialLv(stage);
    if (level < 1) continue;
    const int stars = level > count ? 0 : level == 2 ? 2 : 3;
    player.edit("stage_stars").set(std::to_string(stage), stars > 0 ? Value(stars) : Value());
  }
}

VETERAN(trials, Features) { winTrialLevels(player, 2); }

// "given trials_won 4": the first four levels of each.
PREPARATION(trials_won) { winTrialLevels(player, words[0].toInt()); }

// "given trial_day 7": the next Sunday, unless it is one.
PREPARATION(trial_day) {
  world.moveClock((words[0].toInt() - trialWeekday(world) + 7) % 7 * OneDaySec);
}

}  // namespace server
