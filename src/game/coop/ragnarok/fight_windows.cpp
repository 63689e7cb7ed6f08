#include "base/tables/hero.h"
#include "base/windows/add_layout.h"
#include "game/activities/centre/activity_list.h"
#include "game/battle/results/event_endings.h"
#include "game/battle/results/send_result.h"
#include "game/battle/team/select_team_window.h"
#include "game/coop/ragnarok/ragnarok.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "game/coop/rooms/room_windows.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/skill_row.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/RagnarokType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

const std::string fightFolder = "windows/activities/1203/ragnarok/";

// "ragnarok_battle": the three giants with the life that they have left, and who fights each.
class RagnarokBattleWindow : public RoomChatWindow {
  void willOpen(const Value&) override {
    for (int position = 1; position <= ragnarok_.giants; ++position) addGiant(position);
    if (ragnarok_.chat) addChat(ragnarok_.chat);
    setShown({{"chat_drawer", static_cast<bool>(ragnarok_.chat)}});
    countdown("time", [this] { return std::max<int64_t>(ragnarok_.secondsLeft(), 0); },
              {.format = Ragnarok::createTimeStr});
    onTap("close", [this] { leave(); });
    follow(ragnarok_);
  }

  bool isTeam() const { return ragnarok_.getType() == RagnarokType::TEAM; }

  void addGiant(int position) {
    BaseNode& cell = addLayout(*node("giant_" + std::to_string(position)), fightFolder + "giant");
    giants_.push_back(Ref<LayoutHost>(&cell));
    const int monster = ragnarok_.getMonsterStatus()[position - 1]["monster_id"].toInt();
    cell.setTexts({{"name", tables::hero->name(monster)}});
    showStageModel(*cell.node("figure"), {}, monster, position == 1 ? 2.1f : 1.7f);
    cell.onTap("area", [this, position] { choose(position); });
  }

  void showState() override {
    if (ragnarok_.getType() == 0) return;
    for (int position = 1; position <= ragnarok_.giants; ++position) showGiant(position);
    setTexts({{"tip", tr(isTeam() ? "RAGNAROK_FIGHT_TOGETHER" : "RAGNAROK_FIGHT_ALONE")}});
  }

  void showGiant(int position) {
    LayoutHost& cell = *nth(giants_, position);
    const bool isDead = ragnarok_.isDead(position);
    const int64_t life = ragnarok_.lifeOf(position), left = ragnarok_.lifeLeft(position);
    fillBar(*cell.node("bar"), isDead || life == 0 ? 0 : static_cast<double>(left) / life);
    cell.setShown({{"dead", isDead},
                   {"pointer", !isDead && isTeam() && ragnarok_.getPos() == position},
                   {"weakened", position == 1 && !isDead && !ragnarok_.getBuffs().empty()},
                   {"player", isTeam()},
                   {"fighting", ragnarok_.isFighting(position)}});
    if (!isTeam()) return;
    const Value player = ragnarok_.getPlayerInfoByPos(position);
    cell.node("avatar")->removeAllChildren();
    if (player) setPlayerAvatar(*cell.node("avatar"), PlayerAvatar::of(player));
    cell.setTexts({{"player_name", inOneLine(player["player_name"].text())},
                   {"fallen", tr("RAGNAROK_FALLEN", ragnarok_.getHeroDeadNum(position))}});
  }

  // In a room each member has a giant of their own.
  void choose(int position) {
    if (ragnarok_.isDead(position)) return toast(tr("RAGNAROK_GIANT_SLEEPS"));
    if (isTeam() && position != ragnarok_.getPos()) return toast(tr("RAGNAROK_NOT_YOURS"));
    ragnarok_.setPos(position);
    openWindow("ragnarok_battle_detail");
  }

  void leave() {
    if (isTeam()) {
      return askPlayer(tr("ILLUSION_TEAM_TIPS_8"),
                       [this] { ragnarok_.exitRoom(ifOk([this] { close(); })); });
    }
    askPlayer(tr("RAGNAROK_GIVE_UP"), [this] { ragnarok_.singleEnd(); });
  }

  Ragnarok& ragnarok_ = model<Ragnarok>();
  std::vector<Ref<LayoutHost>> giants_;
};
WINDOW(RagnarokBattleWindow)

// "ragnarok_battle_detail": the giant at the player's position.
class RagnarokBattleDetailWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const int position = ragnarok_.getPos();
    const int monster = ragnarok_.getMonsterStatus()[position - 1]["monster_id"].toInt();
    showStageModel(*node("figure"), {}, monster, 1.3f);
    std::vector<int> skills;
    for (int slot = 1; slot <= 4; ++slot) skills.push_back(tables::hero->getSkill(monster, slot));
    showSkills(*node("skills"), skills);
    setTexts({{"name", tables::hero->name(monster)}});
    onTap("fight", [this] { chooseTeam(); });
    follow(ragnarok_);
  }

  void showState() override {
    if (ragnarok_.getType() == 0) return;
    const int position = ragnarok_.getPos();
    const int64_t life = ragnarok_.lifeOf(position), left = ragnarok_.lifeLeft(position);
    fillBar(*node("bar"), life == 0 ? 0 : static_cast<double>(left) / life);
    const char* tip = position != 1                  ? "RAGNAROK_GIANT_TIP"
                      : ragnarok_.getBuffs().empty() ? "RAGNAROK_BOSS_TIP"
                                                     : "RAGNAROK_BOSS_WEAKENED";
    setTexts({{"life", format("%'d/%'d", left, life)}, {"tip", tr(tip)}});
    setShown({{"tip", position == 1 || !ragnarok_.isDead(1)}});
  }

  void chooseTeam() {
    const int battle =
        tables::ragnarokBoss->battleId(ragnarok_.getType(), ragnarok_.getPos()).value_or(0);
    openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::RAGNAROK},
                                           {"campaignType", CampaignType::RAGNAROK},
                                           {"battleID", battle}});
    close();
  }

  Ragnarok& ragnarok_ = model<Ragnarok>();
};
WINDOW(RagnarokBattleDetailWindow)

// "ragnarok_battle_win": what the giants have left behind, which the player has already.
class RagnarokBattleWinWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    showRewards(*node("rewards"), rewardsOf(params["awards"]));
    onTap("ok", [this] { close(); });
  }
};
WINDOW(RagnarokBattleWinWindow)

// All heroes in full strength, but for those who have fallen.
class RagnarokSelectTeam : public SelectTeamWindow {
  void readParams(const Value& params) override {
    SelectTeamWindow::readParams(params);
    for (const Ref<Hero>& hero : ragnarok_.getHeros()) {
      const int64_t id = hero->getHeroID();
      if (!ragnarok_.checkHeroIsDead(id)) continue;
      heroStatus_.edit("self_list").set(std::to_string(id), {{"health", 1}, {"hp", 0}, {"mp", 0}});
    }
  }

  Heroes getHeros() const override { return ragnarok_.getHeros(); }
  Pets getPets() const override { return ragnarok_.getPets(); }
  void updatePresetTeams(std::vector<SavedTeams::Team>& teams) const override {
    teams = ragnarok_.getPresetTeams();
  }

  // The last team, with its heroes as strong as they are here.
  void initPreHeros(bool hidden) override {
    for (Ref<Hero>& own : preHeros_) own = sameOf(ragnarok_.getHeros(), own, &Hero::getHeroID);
    SelectTeamWindow::initPreHeros(hidden);
  }
  void initPrePets(bool hidden) override {
    for (Ref<Pet>& own : prePet_) own = sameOf(ragnarok_.getPets(), own, &Pet::getPetID);
    SelectTeamWindow::initPrePets(hidden);
  }
  template <class One, class ID>
  static Ref<One> sameOf(const std::vector<Ref<One>>& all, const Ref<One>& own, ID id) {
    const auto same = std::ranges::find_if(
        all, [&](const Ref<One>& one) { return std::invoke(id, *one) == std::invoke(id, *own); });
    return same == all.end() ? own : *same;
  }

  // The giant keeps its wounds.
  void requestFight(BattleParams battle) override {
    if (const Ref<Hero> giant = battle["herosB"][0][0].as<Hero>()) {
      giant->notes.set("healthStatus", {{"health", 1}, {"hp", ragnarok_.getEnemyHp()}, {"mp", 0}});
    }
    battle.edit("fightParams").set("pos", ragnarok_.getPos());
    enterBattle(battle);
  }
  void prepareReturn() override { setReturnWindow("ragnarok_battle"); }

  Ragnarok& ragnarok_ = model<Ragnarok>();
};
SELECT_TEAM(RagnarokSelectTeam, SelectTeamType::RAGNAROK)

// -- The battle

const Fighter* firstOf(const Fight& fight, int teamType) {
  for (const Fighter* fighter : fight.battle().team(teamType)) {
    if (fighter->isHero()) return fighter;
  }
  return nullptr;
}

// A player who leaves has done no damage, and loses nobody.
Value giantReport(const Fight& fight, bool exited) {
  const int64_t left = model<Ragnarok>().getEnemyHp();
  const Fighter* giant = firstOf(fight, TeamType::B);
  int64_t damage = 0;
  if (giant && !exited) {
    damage = giant->getHp() < 1 ? left : static_cast<int64_t>(left - giant->getHp());
  }
  std::string standing;
  for (const Fighter* hero : fight.battle().team(TeamType::A)) {
    if (!hero->isHero()) continue;
    if (!standing.empty()) standing += "|";
    standing += hero->isDeath() && !exited ? "0" : "1";
  }
  return {{"damage", std::max<int64_t>(damage, 0)},
          {"formation", fight.params["fightParams"]["formation"]},
          {"hero_status", standing},
          {"pos", fight.params["fightParams"]["pos"]}};
}

// The end window opens whatever becomes of the result, which isn't sent if the whole fight is over.
void giantResult(Fight& fight, bool exited) {
  const auto finish = [&fight](const Value&) {
    finishAfter(fight, 2, [&fight] { finishRagnarok(fight); });
  };
  if (model<Ragnarok>().getType() == 0 || model<Ragnarok>().isFinished()) return finish({});
  model<Ragnarok>().reportBattle(giantReport(fight, exited), whenRecorded(fight, finish, finish));
}

const Registered<BattleMode> giantFights{
    {.types = {CampaignType::RAGNAROK},
     .setUp =
         [](Fight&, BattleSetup& setup) {
           const Ragnarok& ragnarok = model<Ragnarok>();
           for (std::vector<FighterRecord>& wave : setup.waves) {
             for (FighterRecord& enemy : wave) {
               // The giant's full life at the fjord, so that both bars agree.
               enemy.attributes[AttributeType::HP] = ragnarok::lifeOf(enemy.tableID);
               if (ragnarok.getPos() != 1) continue;
               std::ranges::copy(ragnarok.getBuffs(), std::back_inserter(enemy.buffs));
             }
           }
         },
     .result = giantResult}};

const Registered<ReopenAfterBattle> giantsAfterBattle{
    {.names = {"ragnarok_battle"},
     .load = [](Done done) { activityList().loadActivities(done); },
     .open =
         [](const SuspendedWindow&, const Value&) {
           model<Ragnarok>().reopenMainWindow();
           model<Ragnarok>().checkIsEnd([] { openWindow("ragnarok_battle"); });
         }}};

}  // namespace
}  // namespace vyn
