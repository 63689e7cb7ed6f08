#include "base/figures/hero_animation.h"
#include "base/phone/identity.h"
#include "base/pictures/placing.h"
#include "base/tables/misc.h"
#include "base/windows/base_scene.h"
#include "game/battle/modes/battle_mode.h"
#include "game/battle/results/fight_stats.h"
#include "game/battle/results/send_result.h"
#include "game/battle/rules/stars.h"
#include "game/battle/team/rent_heroes.h"
#include "game/battle/team/select_team_window.h"
#include "game/coop/adventure/adventure_tables.h"
#include "game/coop/adventure/adventure_views.h"
#include "game/coop/adventure/defense/adventure_defense.h"
#include "game/coop/rooms/room_windows.h"
#include "game/home/restore.h"
#include "game/social/chat/chat_message.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"
#include "names/AdventureEventType.h"
#include "names/CampaignType.h"
#include "names/TeamType.h"

namespace vyn {
namespace {

// Spreads `count` cells of a layout over a row.
std::vector<Ref<LayoutHost>> spreadCells(Node& row, const char* layout, int count) {
  const float step = row.contentSize().width / static_cast<float>(count);
  std::vector<Ref<LayoutHost>> cells;
  for (int index = 0; index < count; ++index) {
    const Ref<BaseNode> cell = make<BaseNode>();
    cell->loadRes(layout);
    cell->setAnchor(0.5f, 0);
    cell->setPosition(step * (static_cast<float>(index) + 0.5f), 0);
    row.addChild(cell);
    cells.push_back(cell);
  }
  return cells;
}

// -- The room

// "adventure_defense": the monsters, the members and what there is to win.
class AdventureDefenseWindow : public RoomChatWindow {
  void willOpen(const Value& params) override;
  void showState() override;
  void initRoom();
  void setMonsterStatus();
  void addMonsters();
  void showMember(int place);
  void openMemberPopup(int place, const Node& avatar);
  void leave();

  AdventureDefense& room_ = model<AdventureDefense>();
  std::vector<Ref<LayoutHost>> monsters_, members_;
  bool hasToldEnd_ = false;
};

WINDOW(AdventureDefenseWindow)

void AdventureDefenseWindow::willOpen(const Value&) {
  showGiftItems(*node("rewards"), tables::adventureDefense->gift(room_.campaignID()), 0.125f);
  setShown({{"btn_invite", room_.isSelfMaster()}});
  onTap("btn_invite", [this] {
    openBeside("adventure_defense_invite", {{"table_id", AdventureEventType::DEFENSE}});
  });
  onTap("btn_rule", [this] {
    openWindow("text_rule", {{"rule", "ADVENTURE_MONSTER_RULES_TEXT"},
                             {"title_name", "ADVENTURE_MONSTER_RULES_TITLE"}});
  });
  onTap("close", [this] { leave(); });
  addMonsters();
  members_ = spreadCells(*node("members"), "windows/adventure/defense/member", room_.places);
  addChat(room_);
  room_.releaseHeldMonster();
  follow(room_);
}

void AdventureDefenseWindow::showState() {
  initRoom();
  setMonsterStatus();
}

void AdventureDefenseWindow::addMonsters() {
  monsters_ = spreadCells(*node("monsters"), "windows/adventure/defense/monster", room_.positions);
  for (int pos = 1; pos <= room_.positions; ++pos) {
    LayoutHost& cell = *nth(monsters_, pos);
    cell.onTap("area", [this, pos] {
      openWindow("adventure_defense_monster_detail", {{"pos", pos}});
    });
    const int modelID = nth(tables::adventureDefense->models(room_.campaignID()), pos);
    if (modelID == 0) continue;
    HeroAnimation& figure = cell.node("figure")->add(make<HeroAnimation>(0, modelID, 1.0f));
    figure.setScale(tables::model->uiScale(modelID) * 0.8f);
    figure.idle();
  }
}

void AdventureDefenseWindow::setMonsterStatus() {
  for (int pos = 1; const Ref<LayoutHost>& cell : monsters_) {
    const std::string& victor = room_.monster(pos++).defeatedBy;
    cell->setShown({{"defeated", !victor.empty()}, {"area", victor.empty()}});
    cell->setTexts({{"killer", inOneLine(victor)}});
    for (const Ref<Node>& figure : cell->node("figure")->children()) {
      if (!victor.empty()) figure.as<HeroAnimation>()->setGrayScale(1);
    }
  }
  if (!room_.checkDefenseisFinish() || std::exchange(hasToldEnd_, true)) return;
  // There is one alert at a time.
  closeWindow("adventure_defense_player_info");
  withdrawQuestion();
  notice(tr("ADVENTURE_MONSTER_TIP_3"), [this] {
    room_.clearDefenseTeamInfo();
    room_.closeDefenseWindow();
  });
}

void AdventureDefenseWindow::initRoom() {
  for (int place = 1; place <= room_.places; ++place) showMember(place);
}

void AdventureDefenseWindow::showMember(int place) {
  LayoutHost& cell = *nth(members_, place);
  const Value member = room_.getPlayerInfo(place);
  Node& avatar = *cell.node("avatar");
  avatar.removeAllChildren();
  cell.setShown({{"empty", !member}, {"avatar", !!member}, {"master", place == 1}});
  cell.setTexts({{"name", inOneLine(member["player_name"].text())}});
  if (!member) return;
  if (place == 1) return setPlayerAvatar(avatar, PlayerAvatar::of(member));
  PlayerAvatar face = playerBadge(member);
  if (!room_.isSelfMaster()) face.playerInfo = member;
  setPlayerAvatar(avatar, face);
  if (!room_.isSelfMaster()) return;
  buttonScaleAnim(avatar);
  cell.onTap(avatar, [this, place, &avatar] { openMemberPopup(place, avatar); });
}

void AdventureDefenseWindow::openMemberPopup(int place, const Node& avatar) {
  const Value member = room_.getPlayerInfo(place);
  if (!member) return;
  const Point face = fromWorld(avatar.toWorld(middleOf(avatar)));
  openWindow("adventure_defense_player_info",
             {{"player_info", member}, {"x", face.x}, {"y", face.y + 100}});
}

// The master's room stays on the server, and is found again on the board.
void AdventureDefenseWindow::leave() {
  const auto forget = [&room = room_] {
    room.clearDefenseTeamInfo();
    closeWindow("adventure_defense");
  };
  if (room_.isSelfMaster()) return forget();
  askPlayer(tr("ILLUSION_TEAM_TIPS_8"), [this, forget] { room_.exitRoom({room_, forget}); });
}

// -- One monster

// "adventure_defense_monster_detail": the monster at the param `pos`, and who is fighting it.
class AdventureDefenseMonsterDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override;
  void showState() override { layout(); }
  void willClose(const Value& params) override;
  void layout();
  void showEnemies();
  void challenge();

  AdventureDefense& room_ = model<AdventureDefense>();
  int pos_ = 0, battleID_ = 0;
  float restingX_ = 0;
  bool hasAsked_ = false;
};

WINDOW(AdventureDefenseMonsterDetailWindow)

void AdventureDefenseMonsterDetailWindow::willOpen(const Value& params) {
  pos_ = std::clamp(params["pos"].toInt(), 1, room_.positions);
  battleID_ = nth(tables::adventureDefense->battleId(room_.campaignID()), pos_);
  restingX_ = background()->position().x;
  onTap("btn_challenge", [this] { challenge(); });
  showEnemies();
  follow(room_);
}

void AdventureDefenseMonsterDetailWindow::showEnemies() {
  const Value waves = monstersOf(battleID_);
  const auto wave = std::ranges::find_if(waves, [](const Value& one) { return !one.empty(); });
  if (wave == waves.end()) return;
  for (float place = 0; const Value& enemy : *wave) {
    Node& cell = node("enemies")->add(make<Node>());
    cell.setContentSize({90, 90});
    cell.setPosition(95 * place++, 0);
    setAvatarBorderWithLevelAndHp(*enemy.as<Hero>(), cell);
  }
}

void AdventureDefenseMonsterDetailWindow::layout() {
  const AdventureDefense::Monster& monster = room_.monster(pos_);
  const bool isBusy = monster.busyType != 0;
  const int tries = tables::misc->adventureDefenseChallengeTimesLimit - monster.challengeTimes;
  setTexts({{"tries", tr("ADVENTURE_MONSTER_TRIES", std::max(tries, 0))}});
  setShown({{"busy", isBusy}});
  background()->setPosition(restingX_ - (isBusy ? 117 : 0), background()->position().y);
  if (!isBusy) return;
  const Value holder = room_.getPlayerInfoByID(monster.holderID);
  setTexts({{"busy_name", inOneLine(holder["player_name"].text())}});
  node("busy_avatar")->removeAllChildren();
  if (holder) setPlayerAvatar(*node("busy_avatar"), PlayerAvatar::of(holder));
}

void AdventureDefenseMonsterDetailWindow::challenge() {
  const AdventureDefense::Monster& monster = room_.monster(pos_);
  if (monster.busyType > 0) return toast(tr("ADVENTURE_CHALLENGE_TIP"));
  if (monster.challengeTimes >= tables::misc->adventureDefenseChallengeTimesLimit) {
    return toast(tr("ADVENTURE_CHALLENGE_LIMIT"));
  }
  if (!monster.defeatedBy.empty()) return toast(tr("ADVENTURE_MONSTER_DEFEATED"));
  room_.addChallengeTimes(pos_);
  hasAsked_ = true;
  room_.prepareRoomFight(pos_, ifOk([this] {
                           selectTeamWithRent(*this,
                                              {{"type", SelectTeamType::ADVENTURE_DEFENSE},
                                               {"campaignType", CampaignType::ADVENTURE_DEFENSE},
                                               {"campaignID", battleID_},
                                               {"battleID", battleID_},
                                               {"monster_pos", pos_}},
                                              [this] {
                                                hasAsked_ = false;
                                                close();
                                              });
                         }));
}

// The server may hold the monster for the player already, though no team was chosen.
void AdventureDefenseMonsterDetailWindow::willClose(const Value&) {
  if (hasAsked_ && room_.hasRoom()) room_.quitRoomFight(pos_);
}

// -- The members

struct AdventureDefenseInviteWindow : RoomInviteWindow {
  AdventureDefenseInviteWindow() : RoomInviteWindow(model<AdventureDefense>()) {}
};
WINDOW(AdventureDefenseInviteWindow)

// "adventure_defense_player_info": what the master can do about the member in `player_info`. It
// stands on the screen's point `x`, `y`.
class AdventureDefensePlayerInfoWindow : public RoomWindow {
  void willOpen(const Value& params) override {
    const Value& member = params["player_info"];
    const int64_t id = member["player_id"].integer();
    const std::string name = inOneLine(member["player_name"].text());
    addBlockLayer({.color = {0, 0, 0, 0}});
    closeWhenStale();  // the member may have left
    standOn({static_cast<float>(params["x"].number()), static_cast<float>(params["y"].number())});
    setPlayerAvatar(*node("avatar"), PlayerAvatar::of(member));
    setLev(*node("level"), {.lev = member["lev"].toInt(),
                            .conquerLev = member["conquer_lev"].toInt(),
                            .loopID = member["conquer_loop_id"].toInt()});
    setTexts({{"name", name},
              {"region", regionText(getPlayerRegion(id))},
              {"guild", inOneLine(member["guild_name"].text())}});
    bindAddFriendButton(*this, id, name);
    onTap("btn_kick", [this, id, name] { kick(id, name); });
  }

  // The window itself stays in the middle of the screen.
  void standOn(Point foot) {
    const Point middle{stageSize().width / 2, (stageSize().height - contentSize().height) / 2};
    background()->setPosition(background()->position() + foot - middle);
  }

  void kick(int64_t id, const std::string& name) {
    if (room_.checkisBattle(id)) return toast(tr("ADVENTURE_MONSTER_CANNOT_KICK"));
    askPlayer(tr("ILLUSION_TEAM_TIPS_7", name),
              [this, id] { room_.kickMember(id, ifOk([this] { close(); })); });
  }

  AdventureDefense& room_ = model<AdventureDefense>();
};
WINDOW(AdventureDefensePlayerInfoWindow)

// -- The fight

class AdventureDefenseSelectTeam : public SelectTeamWindow {
  void prepareReturn() override { setReturnWindow("adventure_defense"); }

  // Backing out leaves the monster to the others.
  void willClose(const Value& params) override {
    SelectTeamWindow::willClose(params);
    AdventureDefense& room = model<AdventureDefense>();
    if (!battleBegan && room.hasRoom()) room.quitRoomFight(params_["monster_pos"].toInt());
  }
};
SELECT_TEAM(AdventureDefenseSelectTeam, SelectTeamType::ADVENTURE_DEFENSE)

void adventureDefenseResult(Fight& fight, bool exited) {
  Value request{{"star", fight.getBattleStar()},
                {"monster_pos", fight.params["monster_pos"]},
                {"formation", fight.params["formation"]},
                {"pet_id", petIDOf(fight)},
                {"total_damage", getTotalHarms(fight.battle(), TeamType::A)}};
  addRentPet(request, fight);
  addRentHero(request, fight);
  model<AdventureDefense>().fightRoomResult(request,
                                            whenRecorded(fight, [&fight, exited](const Value&) {
                                              if (exited) return fight.leave();
                                              finishAfter(fight, 2);
                                            }));
}

const Registered<BattleMode> defenseFights{
    {.types = {CampaignType::ADVENTURE_DEFENSE}, .result = adventureDefenseResult}};

const Registered<ReopenAfterBattle> defenseAfterBattle{
    {.names = {"adventure_defense"}, .open = [](auto&, auto&) {
       if (model<AdventureDefense>().hasRoom()) openWindow("adventure_defense");
     }}};

}  // namespace
}  // namespace vyn
