#include "game/battle/rules/battle.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"
#include "server/answers/guild/campaign/campaign.h"
#include "server/veteran.h"

// The mates come to the campaign in turns. Each visit holds the stage as a player's would, and is
// a real fight against what is left of its monsters.
namespace server::guild_campaign {
using vyn::GuildFightStage;
namespace tables = vyn::tables;

namespace {

constexpr int secondsBetweenVisits = 600, secondsToChoose = 25, secondsToFight = 100;
// Fights take the server's time, so only the last few of a long absence are played.
constexpr int maxMissedVisits = 18;
// The player may be looking at the campaign for this long after a request.
constexpr int secondsWatched = 1800;

Value& campaignOf(Value& player) { return player.edit("guild_campaign"); }

void beginCampaign(Value& player, int64_t now) {
  const int64_t lastHandOut = now / secondsBetweenHandOuts * secondsBetweenHandOuts;
  player.set("guild_campaign", {{"guild_id", player["guild_id"]},
                                {"next_step", now + secondsBetweenVisits},
                                {"next_hand_out", lastHandOut + secondsBetweenHandOuts}});
}

// A guild that others lead was under way before the player came.
void joinCampaign(Value& player, int64_t now) {
  beginCampaign(player, now);
  if (player["guild_job"].toInt() == vyn::GuildJob::Leader) return;
  startChapter(player, 1, player["guild_join_time"].integer() - OneDaySec);
}

// The one to fight on next, of the highest chapter that has one; 0 for none.
int frontStage(const Value& player) {
  int front = 0;
  for (int stage : tables::teamCampaign->ids()) {
    if (isStageOpen(player, stage) && !isStageWon(player, stage)) front = stage;
  }
  return front;
}

int clearedChapters(const Value& player) { return player["guild_campaign"]["cleared"].toInt(); }

// The next chapter. When all are cleared, one whose shop the player came too late for, or the last.
// Chapters above the player's level have to wait.
int chapterAfter(const Value& player, int cleared) {
  const int next = cleared + 1;
  int last = tables::teamDungeonSelect->getLastChapter();
  while (last > 1 && player["lev"].toInt() < tables::teamCampaign->openLevByChapter(last)) --last;
  if (next <= last) return next;
  int chapter = 1;
  while (chapter < last && hasSeenStart(player, chapter)) ++chapter;
  return chapter;
}

bool isLed(const Value& player) { return player["guild_job"].toInt() != vyn::GuildJob::Leader; }

bool canPayFor(const Value& player, int chapter) {
  return player["guild_huoyue"].integer() >= tables::teamDungeonSelect->dungeonOpen(chapter);
}

// A made-up leader opens the next chapter.
void leadOn(Value& player, World& world, int64_t time) {
  const int chapter = chapterAfter(player, clearedChapters(player));
  if (!isLed(player) || !canPayFor(player, chapter)) return;
  spendHuoyue(player, tables::teamDungeonSelect->dungeonOpen(chapter));
  startChapter(player, chapter, time);
  // Tells those who are looking at one of its stages.
  for (int stage : tables::teamCampaign->stagesOf(chapter)) {
    setHold(player, world, stage, matesOf(player).front(), {});
  }
}

// Mates leave the last stage to the player until the guild can go on after it, so that there is
// something to fight on each day.
bool isSpared(const Value& player, int stage) {
  const int chapter = tables::teamCampaign->chapter(stage);
  const int next = chapterAfter(player, std::max(clearedChapters(player), chapter));
  return isLed(player) && tables::teamCampaign->stagesOf(chapter).back() == stage &&
         !canPayFor(player, next);
}

std::optional<int> nextVisitor(Value& player, int stage) {
  const std::vector<int> mates = matesOf(player);
  const size_t last = player["guild_campaign"]["turn"].toInt();
  for (size_t turn = last + 1; turn <= last + mates.size(); ++turn) {
    const int mate = mates[turn % mates.size()];
    if (neighbour(mate)["lev"].toInt() < tables::teamCampaign->openLv(stage)) continue;
    if (fightsToday(player, stage, mate) >= vyn::dailyGuildStageFights) continue;
    campaignOf(player).set("turn", turn % mates.size());
    return mate;
  }
  return {};
}

void queueUp(Value& player, int mate, int chapter, int64_t time) {
  const std::vector<int>& items = tables::teamDungeonSelect->itemDisplay(chapter);
  if (items.empty() || awaitedBy(player, mate) != 0) return;
  joinQueue(player, mate, items[(mate + dayOf(time)) % items.size()]);
}

void fightAsMate(Value& player, World& world, int stage, int mate, int64_t time) {
  const Value before = hpOf(player, stage);
  vyn::BattleSetup setup;
  setup.rules = vyn::BattleRules::of(vyn::CampaignType::GUILD);
  setup.rules.autoA = true;
  setup.seed = static_cast<uint32_t>(time + mate);
  for (const Ref<Unit>& unit : unitsOfMate(mate)) setup.teamA.push_back(vyn::recordOf(*unit));
  setup.waves = vyn::wavesOf(tables::teamCampaign->fightID(stage));
  setup.firstWave = waveOf(before);
  for (size_t wave = 0; wave < setup.waves.size(); ++wave) {
    for (size_t place = 0; place < setup.waves[wave].size(); ++place) {
      setup.waves[wave][place].heroID = static_cast<int64_t>(place);
      setup.waves[wave][place].hp = before[wave][place].number();
    }
  }
  const vyn::Battle battle = vyn::simulateBattle(std::move(setup));

  Value after = before;
  const size_t last = battle.wave() - 1;
  for (size_t wave = 0; wave < last; ++wave) after.edit(wave) = Value::List(before[wave].size(), 0);
  for (const vyn::Fighter* enemy : battle.team(vyn::TeamType::B)) {
    if (!enemy->isHero()) continue;
    Value& hp = after.edit(last).edit(static_cast<size_t>(enemy->record().heroID));
    hp = std::clamp(std::ceil(enemy->getHp()), 0.0, hp.number());
  }
  takeFight(player, world, stage, mate, after, static_cast<int64_t>(sumOf(before) - sumOf(after)),
            time);
}

// Each of the three steps of a visit returns the seconds until the next.
int arrive(Value& player, World& world, int64_t time) {
  if (frontStage(player) == 0) leadOn(player, world, time);
  const int stage = frontStage(player);
  if (stage == 0 || isRestTime(time) || isSpared(player, stage) || holdOf(player, stage, time)) {
    return secondsBetweenVisits;
  }
  const std::optional<int> mate = nextVisitor(player, stage);
  if (!mate) return secondsBetweenVisits;
  queueUp(player, *mate, tables::teamCampaign->chapter(stage), time);
  campaignOf(player).set("visited", stage);
  setHold(player, world, stage, *mate,
          {{"stage", GuildFightStage::Preparing}, {"last_fight_time", time}});
  return secondsToChoose;
}

int takeStep(Value& player, World& world, int64_t time) {
  const int stage = player["guild_campaign"]["visited"].toInt();
  if (stage == 0) return arrive(player, world, time);
  // An officer may have started the chapter over meanwhile.
  Value hold = holdOf(player, stage, time);
  const int mate = hold["member"].toInt(self);
  if (mate != self && hold["stage"].toInt() == GuildFightStage::Preparing) {
    countFight(player, stage, mate);
    setHold(player, world, stage, mate,
            hold.set("stage", GuildFightStage::Fighting).set("start_fight_time", time));
    return secondsToFight;
  }
  if (mate != self) fightAsMate(player, world, stage, mate, time);
  campaignOf(player).remove("visited");
  return secondsBetweenVisits - secondsToChoose - secondsToFight;
}

// Visits and hand-outs, in the order of their times.
void doWhatIsDue(Value& player, World& world) {
  const int64_t now = world.now();
  for (;;) {
    const Value& campaign = player["guild_campaign"];
    int64_t step = campaign["next_step"].integer();
    // The last mate who came while the player was away has left again.
    constexpr int64_t missed = maxMissedVisits * secondsBetweenVisits + secondsBetweenVisits / 2;
    if (!campaign.has("visited")) step = std::max(step, now - missed);
    const int64_t handing = campaign["next_hand_out"].integer();
    if (std::min(step, handing) > now) break;
    if (handing <= step) {
      handOut(player, handing);
      // Nothing changes before the next visit, so neither is there more to hand out.
      const int64_t idle = std::min(step, now) - handing;
      campaignOf(player).set(
          "next_hand_out", handing + (idle / secondsBetweenHandOuts + 1) * secondsBetweenHandOuts);
    } else {
      campaignOf(player).set("is_behind", now - step > secondsToFight);
      const int seconds = takeStep(player, world, step);
      campaignOf(player).set("next_step", step + seconds).remove("is_behind");
    }
  }
}

// While nobody looks, all this waits for the next request, unless the player is due a reward.
const Registered<EachSecond> matesAtWork{{[](Value& player, World& world) {
  const Value& campaign = player["guild_campaign"];
  if (!isInGuild(player) || !(campaign["guild_id"] == player["guild_id"])) return;
  const bool isRewardDue =
      campaign["next_hand_out"].integer() <= world.now() && awaitedBy(player, self) != 0;
  if (isRewardDue || world.now() < campaign["watched_until"].integer()) doWhatIsDue(player, world);
}}};

const Registered<OnLeavingGuild> leftCampaign{
    {[](Value& player, World&) { player.remove("guild_campaign"); }}};

// Sets the stage's monsters to a share of their life, as after a fight of this member.
void wound(Value& player, World& world, int stage, int member, double share, int64_t time) {
  Value lives = maxHpOf(stage);
  double toTake = sumOf(lives) * (1 - share);
  for (size_t wave = 0; wave < lives.size(); ++wave) {
    for (size_t place = 0; place < lives[wave].size(); ++place) {
      Value& hp = lives.edit(wave).edit(place);
      const double taken = share > 0 ? std::min(hp.number(), std::floor(toTake)) : hp.number();
      hp = hp.number() - taken;
      toTake -= taken;
    }
  }
  const int strength = recordOfMember(player, member)["lev"].toInt();
  const auto damage = static_cast<int64_t>(sumOf(maxHpOf(stage)) * strength / 800);
  campaignOf(player).set("is_behind", true);
  takeFight(player, world, stage, member, lives, damage, time);
  campaignOf(player).remove("is_behind");
}

int firstMate(const Value& player) {
  const std::vector<int> mates = matesOf(player);
  if (mates.empty()) throw engine::Error("the player has no mates in a guild");
  return mates.front();
}

}  // namespace

void catchUp(Value& player, World& world) {
  requireGuild(player);
  if (!(player["guild_campaign"]["guild_id"] == player["guild_id"]))
    joinCampaign(player, world.now());
  doWhatIsDue(player, world);
  campaignOf(player).set("watched_until", world.now() + secondsWatched);
}

// The percent of their life that the monsters of the stage in front have left.
PREPARATION(guild_stage_life) {
  wound(player, world, frontStage(player), firstMate(player), words[0].number() / 100, world.now());
}

// Starts the chapter of this stage over, and wins all stages before it.
PREPARATION(guild_stage) {
  const int chapter = tables::teamCampaign->chapter(words[0].toInt());
  startChapter(player, chapter, world.now());
  for (int stage : tables::teamCampaign->stagesOf(chapter)) {
    if (stage < words[0].toInt()) wound(player, world, stage, firstMate(player), 0, world.now());
  }
}

// A mate comes to the stage in front.
PREPARATION(guild_visit) {
  campaignOf(player).set("next_step", world.now());
  catchUp(player, world);
}

// The guild has cleared the first chapter, and stands at the second stage of the next.
VETERAN(guild_campaign, Features) {
  const int64_t begun = world.now() - 3 * OneDaySec;
  const std::vector<int> mates = matesOf(player);
  if (mates.empty()) return;
  beginCampaign(player, world.now());
  size_t turn = 0;
  const auto nextMate = [&] { return mates[turn++ % mates.size()]; };
  startChapter(player, 1, begun);
  for (int stage : tables::teamCampaign->stagesOf(1)) {
    wound(player, world, stage, nextMate(), 0, begun + OneDaySec);
  }
  for (int item : tables::teamDungeonSelect->itemDisplay(1)) joinQueue(player, nextMate(), item);
  handOut(player, begun + OneDaySec + secondsBetweenHandOuts);

  startChapter(player, 2, begun + 2 * OneDaySec);
  for (double share : {0.6, 0.3, 0.0, 0.95, 0.85}) {
    wound(player, world, frontStage(player), nextMate(), share, world.now() - 3600);
  }
  const std::vector<int>& items = tables::teamDungeonSelect->itemDisplay(2);
  for (int place : {1, 1, 1, 3}) joinQueue(player, nextMate(), vyn::nth(items, place));
}

}  // namespace server::guild_campaign
