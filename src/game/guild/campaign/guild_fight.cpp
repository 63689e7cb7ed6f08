#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/select_team_window.h"
#include "game/guild/campaign/campaign_tables.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/members/guild_hall.h"
#include "game/shops/energy/energy.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"
#include "names/mid.h"

// A member's fight on a stage of the guild's campaign, from the choice of the team to its result.
namespace vyn {
namespace {

// -- Before

// The stage is the player's only while the countdown runs, so the window goes with it.
class GuildSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    battleID = tables::teamCampaign->fightID(campaignID);
  }

  void willOpen(const Value& params) override {
    SelectTeamWindow::willOpen(params);
    closeOnGuildLoss(*this);
    const int64_t end = serverTime().getServerTime() + params["prepareTime"].toInt();
    countdown_ = startCountdown(end, *this, [this](int64_t seconds) {
      secondsLeft_ = seconds;
      initTextOfList();
      if (seconds == 0) after(0, [this] { giveUp(); });
    });
  }

  void initTextOfList() override {
    showLine(tr("GUILD_PREPARE_TIME", secondsToString(static_cast<double>(secondsLeft_))));
  }

  void giveUp() {
    if (battleBegan) return;  // the server decides
    closeWithAllAbove(*this);
    toast(tr("GUILD_PREPARE_OVER"));
  }

  void requestFight(BattleParams battle) override {
    if (selfPlayer().getEnergy() < tables::teamCampaign->energyCost(campaignID)) {
      battleBegan = false;
      return offerEnergy(*this);
    }
    Value& request = battle.edit("fightParams");
    request.set("chapter_id", params_["guildChapterID"]).set("copy_id", campaignID);
    const auto refused = [this](const Value& reply) {
      battleBegan = false;
      if (secondsLeft_ == 0 || reply["error_code"].toInt() == battleConst::errorIdTimeEnd) giveUp();
    };
    model<GuildCampaign>().getPrepareCount(
        request, ifOk([this, battle](const Value& reply) { fight(battle, reply); }, refused));
  }

  // The reply has the monsters' latest state: a mate's fight may have ended after the stage was
  // shown.
  void fight(BattleParams battle, const Value& reply) {
    countdown_.cancel();
    const Value& status =
        reply.has("monster_status") ? reply["monster_status"] : params_["monsterStatus"];
    Value waves = Value::list();
    for (const Value& monsters : status) waves.add(woundedWave(monsters));
    if (!waves.empty()) battle.set("herosB", waves);
    battle.set("currentGroup", reply["current_index"]);
    enterBattle(battle.set("guildNormalDrop", reply["normal_drop"]));
  }

  // Monsters are numbered by their place in the wave.
  static Value woundedWave(const Value& monsters) {
    Value wave = Value::list();
    for (const Value& monster : monsters) {
      const Ref<Hero> hero =
          Hero::fromTable(monster["table_id"].toInt(), {{"partner_id", wave.size() + 1}});
      hero->notes.set("healthStatus", monster);
      wave.add(hero);
    }
    return wave;
  }

  Timer countdown_;
  int64_t secondsLeft_ = 0;
};
SELECT_TEAM(GuildSelectTeam, SelectTeamType::GUILD)

// guildNormalDrop is a list of {index, hero_id, item_id}: who of which wave carries what.
void giveGuildDrops(Fight& fight, BattleSetup& setup) {
  for (int wave = 1; std::vector<FighterRecord> & enemies : setup.waves) {
    for (FighterRecord& enemy : enemies) {
      for (const Value& drop : fight.params["guildNormalDrop"]) {
        if (drop["index"].toInt() == wave && drop["hero_id"].integer() == enemy.heroID) {
          enemy.dropItems.push_back(drop["item_id"].toInt());
        }
      }
    }
    ++wave;
  }
}

// -- After

// The life of all enemies: none in the waves behind, and all of it in those ahead.
struct EnemyLives {
  explicit EnemyLives(const Battle& battle) {
    for (int wave = 1; wave <= battle.waveCount(); ++wave) {
      if (wave == battle.wave()) {
        for (const Fighter* enemy : battle.team(TeamType::B)) {
          if (enemy->isHero()) add(enemy->record(), wave, enemy->getHp(), enemy->hasReborned());
        }
        continue;
      }
      for (const FighterRecord& enemy : battle.setup().waves[wave - 1]) {
        add(enemy, wave, wave < battle.wave() ? 0 : enemy.getHpLimit(false), false);
      }
    }
  }

  void add(const FighterRecord& enemy, int wave, double hp, bool isReborn) {
    statuses.add(
        {{"hero_id", enemy.heroID}, {"hp", hp}, {"is_reborn", isReborn ? 1 : 0}, {"index", wave}});
    total += enemy.getHpLimit(false);
    current += hp;
  }

  Value statuses = Value::list();
  double total = 0, current = 0;
};

void guildResult(Fight& fight, bool) {
  const Value& begun = fight.params["fightParams"];
  const EnemyLives lives(fight.battle());
  const double harm = bossDamage(fight).harmSum;
  Value request{{"total_damage", harm},
                {"star", fight.getBattleStar()},
                {"chapter_id", begun["chapter_id"]},
                {"copy_id", begun["copy_id"]},
                {"current_index", fight.battle().wave()},
                {"formation", begun["formation"]},
                {"pet_id", petIDOf(fight)},
                {"enemy_status", lives.statuses}};
  addRentHero(request, fight);
  const Value progress{{"totalHp", lives.total}, {"currentHp", lives.current}, {"totalHarm", harm}};

  submitResult(fight, mid::GUILD_FIGHT_RESULT, request,
               [&fight, progress, harm](const Value& reply) {
                 fight.rewards.add(reply["normal_drop"]);
                 fight.rewards.setWindowParams({{"mana", reply["coin_award"]},
                                                {"guildItems", reply["guild_drop"]},
                                                {"data", progress}});
                 const Value& award = reply["rank_award"];
                 if (award["crystal"].integer() <= 0 && award["guild_coin"].integer() <= 0) {
                   return finishAfter(fight, 2);
                 }
                 finishAfterWindow(fight, "guild_top_damage_award", Value(award).set("harm", harm));
               });
}

const Registered<BattleMode> guildMode{
    {.types = {CampaignType::GUILD}, .setUp = giveGuildDrops, .result = guildResult}};

}  // namespace
}  // namespace vyn
