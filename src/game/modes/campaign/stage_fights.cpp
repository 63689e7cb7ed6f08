#include "base/tables/translation.h"
#include "base/text/text.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/finish_battle.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/team/select_team_window.h"
#include "game/modes/trials/trial_tables.h"
#include "game/state/backpack/item.h"
#include "game/state/player/self_player.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/ui/rewards/reward.h"
#include "names/CampaignType.h"
#include "names/ChallengeType.h"
#include "names/GuideStoryType.h"
#include "names/SelectSpType.h"
#include "names/SelectTeamType.h"
#include "names/TeamType.h"
#include "names/mid.h"

// The fights of the campaign table's stages and of the chapters' bosses, from the team's choice to
// their result.
namespace vyn {
namespace {

// -- Before

// One Item for each drop, with the enemy who carries it.
Value placeDrops(const Value& items, int stage, int battleID) {
  constexpr int64_t maxOfOne = 99;
  const Item::Stage where{battleID, tables::campaign->itemDisplay(stage),
                          tables::campaign->monsterDisplay(stage),
                          tables::battle->monsters(battleID), tables::battle->dropWeight(battleID)};
  Value drops = Value::list();
  for (const Reward& drop : rewardsOf(items)) {
    for (int64_t i = 0; i < std::min(drop.count, maxOfOne); ++i) {
      const Ref<Item> item = Item::of(drop.id);
      item->initDrop(where);
      drops.add(item);
    }
  }
  return drops;
}

// The gold in even shares, by wave and slot.
Value shareGold(int64_t gold, const Value& waves) {
  int64_t carriers = 0;
  for (const Value& wave : waves) carriers += static_cast<int64_t>(wave.size());
  Value shares = Value::list();
  for (const Value& wave : waves) {
    Value ofWave = Value::list();
    for (size_t slot = 0; slot < wave.size(); ++slot) {
      const int64_t share = gold / carriers--;
      gold -= share;
      ofWave.add(share);
    }
    shares.add(ofWave);
  }
  return shares;
}

// The hero that a challenge is about: the one that its battle names, if the team has that one. Else
// the front hero has to make the kills, and the rearmost to survive.
void markChallengeHero(const std::vector<Ref<Hero>>& team, int battleID) {
  const BattleTable& battles = *tables::battle;
  const auto mark = [&](const char* note, int tableID, const Ref<Hero>& standIn) {
    const auto named = std::ranges::find_if(
        team, [&](const Ref<Hero>& hero) { return hero->getFirstTableID() == tableID; });
    (named != team.end() ? *named : standIn)->notes.set(note, true);
  };
  if (battles.modeType(battleID) == ChallengeType::KillSteal) {
    mark("isChallengeKillSteal_", battles.killingHero(battleID), team.front());
  } else if (battles.modeType(battleID) == ChallengeType::Protect) {
    mark("isChallengeProtected_", battles.protectedHero(battleID), team.back());
  }
}

class StageSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    if (tables::battle->modeType(getBattleID().battleID) != ChallengeType::OneHeroKillAll) return;
    selectSpType = SelectSpType::SINGLE;
    noPreset = true;
  }

  // The last team would be too many for a lone hero's fight, and that one too few for the next.
  bool checkCanLoadPreFormation() const override { return selectSpType != SelectSpType::SINGLE; }

  void requestFight(BattleParams battle) override {
    if (!tables::campaign->has(campaignID)) return enterBattle(battle);
    Ask(*this, mid::FIGHT, battle["fightParams"])
        .then(ifStarted([this, battle, team = selectedHeros()](const Value& reply) {
          markChallengeHero(team, battle["battleID"].toInt());
          enterBattle(complete(battle, reply));
        }));
  }

  BattleParams complete(BattleParams battle, const Value& reply) const {
    const BattleTable& battles = *tables::battle;
    const int id = battle["battleID"].toInt();
    battle.set("drops", placeDrops(reply["items"], campaignID, id));
    battle.set("dropMana", shareGold(reply["mana"].toInt(), battle["herosB"]));
    if (const int step = guideStep(); step < GuideStoryType::GUIDE_CAMPAIGN_END) {
      battle.set("isGuide", true);
    } else if (step == GuideStoryType::GUIDE_FIGHT_2_FOUR) {
      const std::vector<int>& shown = tables::campaign->monsterDisplay(campaignID);
      battle.set("guideMonsterID", shown.empty() ? 0 : shown.back());
    }
    if (battles.modeType(id)) battle.set("challengeType", battles.modeType(id));
    if (model<WorldMap>().starOf(campaignID) > 0) return battle;
    battle.set("isPartnerdrop", !tables::campaign->storyDropPartner(campaignID).empty());
    battle.set("isEscapeStory", battles.escapeEnemy(id) > 0);
    battle.set("preBattleShow", battles.preBattleShow(id));
    return battle.set("stories", Value::list({battles.storyBefore(id), battles.storyLose(id),
                                              battles.storyVictory(id)}));
  }
};
SELECT_TEAM(StageSelectTeam, SelectTeamType::CAMPAIGN)

// The boss comes with the wounds of the fights before.
class ChapterBossSelectTeam : public SelectTeamWindow {
  void requestFight(BattleParams battle) override {
    const int chapter = battle["chapter"].toInt();
    const ChapterEvent& wounds = lookUp(model<WorldMap>().chapterEvents, chapter);
    if (const Ref<Hero> boss = battle["herosB"][0][0].as<Hero>(); boss && wounds.val > 0) {
      boss->notes.set("healthStatus",
                      {{"health", 1}, {"hp", wounds.record - wounds.val}, {"mp", 0}});
    }
    enterBattle(battle.set("chapter_id", chapter));
  }
};
SELECT_TEAM(ChapterBossSelectTeam, SelectTeamType::CHAPTER_BOSS)

// -- After

Value stageResultRequest(const Fight& fight) {
  const Value& params = fight.params;
  const int star = fight.getBattleStar();
  Value request{{"campaign_id", fight.campaignID()},
                {"star", star},
                {"campaign_type", fight.campaignType()},
                {"formation", params["formation"]}};
  request.set("pet_id", ownPetIDOf(fight));
  if (fight.getAwakeMissionResult()) {
    if (params.has("awakeMissionID")) {
      request.set("awake_mission", params["awakeMissionID"]);
    } else {
      request.set("pet_awaken_mission", params["petAwakeMissionID"]);
    }
  }
  if (params["isAssist"] && params.has("assistID") && star > 0) {
    request.set("assist_partner", nth(tables::campaign->assistPartner(fight.campaignID()),
                                      params["assistID"].toInt()));
  }
  return request;
}

void gainOfStage(Fight& fight, const Value& reply) {
  if (fight.getBattleStar() > 0) fight.rewards.add(fight.params["drops"]);
  fight.rewards.add(reply["items"], FightRewards::Before);
  fight.rewards.add(reply["assist_awards"], FightRewards::InPopup);
}

void tellBrokenRule(Fight& fight) {
  const int challenge = challengeOfStage(fight.campaignID());
  if (challenge == 0 || !fight.battle().isWin() || fight.getBattleStar() > 0) return;
  const std::string& rule = tables::challenge->challengeTypedes(challenge);
  fight.rewards.setWindowParams({{"reason", tr("DEFEAT_BY_RULE") + "\n" + rule}});
}

void campaignResult(Fight& fight, bool exited) {
  tellBrokenRule(fight);
  submitResult(fight, mid::FIGHT_RESULT, stageResultRequest(fight),
               [&fight, exited](const Value& reply) {
                 model<WorldMap>().applyResult(reply, fight.campaignID());
                 gainOfStage(fight, reply);
                 if (exited) return;
                 // What the guest hero leaves is seen before the end window.
                 if (reply["items"].empty() && !reply["assist_awards"].empty()) {
                   closeWindow("levelup");
                   return selfPlayer().showRewards(fight.rewards.take(FightRewards::InPopup),
                                                   {fight, [&fight] { finishAfter(fight, 1); }});
                 }
                 finishAfter(fight, 2);
               });
}

void hiddenCampaignResult(Fight& fight) {
  std::vector<int64_t> team;
  for (const Value& hero : fight.heroes(TeamType::A)) team.push_back(hero.as<Hero>()->getHeroID());
  const Value request{{"campaign_id", fight.campaignID()},
                      {"star", fight.getBattleStar()},
                      {"campaign_type", fight.campaignType()},
                      {"formation", joinText(team, "|")},
                      {"pet_id", petIDOf(fight).integer()}};
  submitResult(fight, mid::FIGHT_RESULT, request, [&fight](const Value& reply) {
    model<WorldMap>().applyProgress(Value(reply).set("chapter_event", {}).set("challenge", {}));
    gainOfStage(fight, reply);
    finishAfter(fight, 2);
  });
}

const Registered<BattleMode> stageMode{
    {.result = campaignResult, .leavesEarly = true, .hiddenResult = hiddenCampaignResult}};

// The boss hardly ever falls in one fight. Once its wounds have felled it, it comes back unhurt.
void tellWounds(Fight& fight, double harm, const Value& boss) {
  const double life = boss["record"].number(), wounds = boss["val"].number();
  const double percent = 100 * shareOf(harm, life);
  if (percent <= 0) return;
  if (wounds <= 0 || wounds >= life)
    return fight.rewards.setWindowParams({{"reason", tr("MAP_BOSS_FALLEN")}});
  fight.rewards.setWindowParams(
      {{"hint", tr("MAP_BOSS_HURT", format("%.1f%%", std::max(percent, 0.1)))}});
}

void chapterBossResult(Fight& fight, bool exited) {
  if (exited) return;
  const double harm = bossDamage(fight).harmSum;
  Value request{{"formation", fight.params["formation"]},
                {"total_damage", harm},
                {"chapter_id", fight.params["chapter_id"]}};
  addRentHero(request, fight);
  addRentPet(request, fight);
  submitResult(
      fight, mid::FIGHT_CHAPTER_BOSS, request.set("pet_id", petIDOf(fight)),
      [&fight, harm](const Value& reply) {
        model<WorldMap>().handleChapterEvent(reply);
        tellWounds(fight, harm, reply["chapter_event"]);
        fight.rewards.add(reply["items"], FightRewards::Before);
        finishAfter(fight, 2);
      },
      [&fight](const Value&) { finishBattle(fight); });
}
const Registered<BattleMode> chapterBossMode{
    {.types = {CampaignType::CHAPTER_BOSS}, .result = chapterBossResult, .leavesEarly = true}};

}  // namespace
}  // namespace vyn
