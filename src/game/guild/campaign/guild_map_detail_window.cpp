#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "base/text/format.h"
#include "game/battle/modes/fight_kinds.h"
#include "game/battle/team/rent_heroes.h"
#include "game/guild/campaign/campaign_rules.h"
#include "game/guild/campaign/campaign_tables.h"
#include "game/guild/campaign/guild_campaign.h"
#include "game/guild/members/guild_hall.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/progress/campaign_tables.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The first boss goes to the end.
Value::List resortMonsterStatusByBoss(Value::List monsters) {
  const auto boss = std::ranges::find_if(monsters, [](const Value& monster) {
    return tables::hero->boss(monster["table_id"].toInt()) == 1;
  });
  if (boss != monsters.end()) std::rotate(boss, boss + 1, monsters.end());
  return monsters;
}

// From 0 to 1; nothing for one that has fallen.
std::optional<double> lifeLeftOf(const Value& monster) {
  if (monster["health"].toInt() == 0 && !monster.has("hp")) return 1;
  const double hp = monster["hp"].number();
  if (hp <= 0) return {};
  const double full = tables::hero->getInitialAttr(monster["table_id"].toInt(), AttributeType::HP);
  return hp < full ? hp / full : 1;
}

// A stage of the guild's campaign: the wave that is next, with the wounds that the members before
// have left it, and who is fighting it now. See showGuildStage() for its params.
class GuildMapDetailWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    campaignID_ = params["campaignID"].toInt();
    campaignType_ = params["campaignType"].toInt();
    chapter_ = params["chapter"].toInt();
    waveIndex_ = params["waveIndex"].toInt(1);
    monsterStatus_ = params["monster_status"];
    isOpen_ = params["isOpen"];
    isWin_ = params["isWin"];
    challengeTimes_ = params["challengeTimes"].toInt();
    fightStage_ = params["fightStage"].toInt();
    fighter_ = {
        {"player_id", params["fightPlayerID"]}, {"player_name", params["fightPlayerName"]},
        {"lev", params["fightPlayerLev"]},      {"avatar_id", params["fightPlayerAvatar"]},
        {"conquer_lev", params["conquer_lev"]}, {"conquer_loop_id", params["conquer_loop_id"]}};

    closeOnGuildLoss(*this);
    listen(event::GUILD_FIGHT_NOTICE, *this,
           [this](const Event& event) { onGuildFightNotice(event.params()); });
    onTap("start", [this] { start(); });
    onTap("all_server_btn", [this] { openAllServerRank(); });
    offerDebuffHint();
    showDrops();
  }

  void reloadState(Done loaded) override {
    campaign_.loadGuildMapDetail(
        {{"copy_id", campaignID_}, {"chapter_id", chapter_}},
        loaded.after(*this, [this](const Value& reply) { applyDetail(reply); }));
  }

  void showState() override {
    initPrepareWindow();
    const bool isWon = isWin_.toInt() == 1, isClosed = isOpen_.toInt(1) == 0;
    setTexts({{"title", stages_.campaignName(campaignID_)},
              {"txt_desc", stages_.campaignDesc(campaignID_)},
              {"txt_wave", tr("GUILD_CAMPAIGN_DETAIL", waveIndex_)},
              {"txt_energy", stages_.energyCost(campaignID_)},
              {"left_times", tr("MAP_TRIES", std::max(dailyGuildStageFights - challengeTimes_, 0),
                                dailyGuildStageFights)},
              {"no_fight", tr(isWon ? "GUILD_STAGE_WON" : "GUILD_STAGE_CLOSED")}});
    const bool canFight = !isWon && !isClosed;
    setShown({{"start", canFight}, {"terms", canFight}, {"no_fight", !canFight}});
    showMonsters();
    if (std::exchange(shownWave_, waveIndex_) != waveIndex_) updateModelContainer();
  }

  void showMonsters() {
    const Value::List monsters = resortMonsterStatusByBoss(monsterStatus_[waveIndex_ - 1].items());
    list("panel_enemy")
        ->show(monsters, [this, last = monsters.size() - 1](LayoutHost& cell, const Value& monster,
                                                            size_t index) {
          showMonster(cell, monster, static_cast<int>(index) + 1, index == last);
        });
  }

  void showMonster(LayoutHost& cell, const Value& monster, int place, bool isBoss) const {
    const int id = monster["table_id"].toInt();
    Node& face = *cell.node(isBoss ? "boss_face" : "face");
    justSetAvatar(id, face);
    justSetAvatarBorderAndStar(face, nth(stages_.monsterQualitys(campaignID_, waveIndex_), place),
                               nth(stages_.monsterStar(campaignID_, waveIndex_), place));
    addTips(face, {{"id", id},
                   {"lev", monster["lev"]},
                   {"quality", monster["color"]},
                   {"name", tables::hero->name(id)},
                   {"desc", tables::hero->getDes(id)},
                   {"isHero", true},
                   {"isBoss", isBoss}});

    const std::optional<double> life = lifeLeftOf(monster);
    cell.setShown({{"face", !isBoss},
                   {"boss_face", isBoss},
                   {"dead_mask", !life},
                   {"hp_ground", life.has_value()}});
    cell.node("dead_mask")->setContentSize(face.contentSize());
    cell.node("dead_txt")->setPosition(middleOf(face));
    if (!life) return;
    fillBar(*cell.node("hp_bar"), *life);
    cell.setTexts({{"hp_txt", format("%d%%", static_cast<int>(*life * 100))}});
  }

  void showDrops() {
    std::vector<Reward> drops;
    for (int item : stages_.itemDisplay(campaignID_)) drops.push_back({item});
    drops.push_back({MANA_ICON});
    showRewards(*node("panel_equip"), drops, {.gap = 12, .align = 0});
  }

  void updateModelContainer() {
    const std::vector<int>& monsters = stages_.monsterDisplay(campaignID_, waveIndex_);
    showStageModel(*node("model_container"), stages_.smallBg(campaignID_),
                   monsters.empty() ? 0 : monsters.back());
  }

  void offerDebuffHint() {
    Node& hand = *node("hand");
    hand.setVisible(tables::campaign->chapter(campaignID_) >= tables::misc->energyReduceChapter);
    hand.touch().listen([&hand](Touch& touch) {
      if (touch.phase == Touch::Phase::Moved) return;
      closeWindow("toast", {.immediately = true});
      if (touch.phase != Touch::Phase::Began) return;
      const Rect place = hand.worldBounds();
      vyn::openWindow("toast", {{"message", tr("CAMPAIGN_DEBUFF_TIP")},
                                {"stays", true},
                                {"textSize", 24},
                                {"position", {{"x", place.x}, {"y", place.top() + 10}}}});
    });
  }

  // -- Who is at it

  int64_t prepareTime() const { return campaign_.getPrepareTime(campaignID_).value_or(0); }

  void initPrepareWindow() {
    if (prepareTime() <= 0 || isWin_.toInt() == 1) return hidePrepareWindow();
    const int64_t id = fighter_["player_id"].integer();
    const bool isOwn = id == selfPlayer().playerID, isOther = id > 0 && !isOwn;
    if (isOwn && fightStage_ == GuildFightStage::Fighting) return;

    Value shown = fighter_;
    if (!isOther) {
      shown.set("player_name", selfPlayer().playerName).set("lev", selfPlayer().lev);
      shown.set("avatar_id", selfPlayer().getMyCurrentAvatarID());
    }
    setShown({{"prepare", true}, {"drops", false}});
    node("avtar_container")->removeAllChildren();
    setPlayerInfoContainer(*node("prepare"), shown, {.opensCard = false});
    const std::string doing = tr(isOther ? "GUILD_DETAIL_TIP2" : "GUILD_DETAIL_TIP");
    setTexts({{"prepare_txt", doing}});
    prepareTimer_.cancel();
    prepareTimer_ = every(1, [this, doing, ticks = 0u]() mutable {
      setTexts({{"prepare_txt", doing + std::string(++ticks % 4, '.')}});
      if (prepareTime() <= 0) hidePrepareWindow();
    });
  }

  void hidePrepareWindow() {
    setShown({{"prepare", false}, {"drops", true}});
    prepareTimer_.cancel();
  }

  void onGuildFightNotice(const Value& notice) {
    if (notice["player_id"].integer() == selfPlayer().playerID) return;
    if (notice["copy_id"].toInt() != campaignID_) return;
    campaign_.loadGuildMapDetail(notice, ifOk([this](const Value& reply) {
                                   applyDetail(reply);
                                   showState();
                                 }));
  }

  void applyDetail(const Value& reply) {
    const int64_t holder = reply["current_fight_player"].integer();
    if (holder > 0 && reply["last_fight_time"].integer() > 0) {
      campaign_.applyPrepareTime(reply, campaignID_);
      // The badge belongs to the one who was there first.
      if (holder != fighter_["player_id"].integer()) fighter_ = {{"player_id", holder}};
      for (const char* field : {"player_name", "lev", "avatar_id"}) {
        fighter_.set(field, reply["fight_info"][field]);
      }
    }
    update(waveIndex_, reply["current_index"]);
    update(challengeTimes_, reply["challenge_times"]);
    monsterStatus_ = reply["monster_status"];
    isOpen_ = reply["is_open"];
    isWin_ = reply["is_win"];
  }

  // -- The buttons

  void start() {
    if (challengeTimes_ >= dailyGuildStageFights) return toast(tr("GUILD_CAMPAIGN_TRY_END"));
    if (isGuildRestTime(serverTime().getSecondsOfDay()))
      return toast(tr("GUILD_CAMPAIGN_REST_TIP"));
    campaign_.getPrepareCount(
        {{"copy_id", campaignID_}}, ifOk([this](const Value& reply) {
          const int64_t holder = reply["current_fight_player"].integer();
          if (holder <= 0 || holder == selfPlayer().playerID) return selectTeam();
          toast(tr("GUILD_WAIT_FIGHT", reply["fight_info"]["player_name"].text()));
        }));
  }

  void selectTeam() {
    selectTeamWithRent(*this,
                       {{"type", SelectTeamType::GUILD},
                        {"guildChapterID", chapter_},
                        {"campaignID", campaignID_},
                        {"campaignType", campaignType_},
                        {"prepareTime", prepareTime()},
                        {"monsterStatus", monsterStatus_}},
                       [this] {
                         if (isMapWindowCampaignType(campaignType_)) close();
                       });
  }

  void openAllServerRank() {
    campaign_.loadAllDamageRank(
        {{"copy_id", campaignID_}}, ifOk([this] {
          openWindow("all_server_rank", {{"chapter_id", chapter_}, {"campaignID", campaignID_}});
        }));
  }

  const TeamCampaignTable& stages_ = *tables::teamCampaign;
  GuildCampaign& campaign_ = model<GuildCampaign>();
  int campaignID_ = 0, campaignType_ = 0, chapter_ = 0, waveIndex_ = 1, shownWave_ = 0;
  int challengeTimes_ = 0, fightStage_ = 0;
  Value monsterStatus_, isOpen_, isWin_;
  Value fighter_;  // as a player's record
  Timer prepareTimer_;
};
WINDOW(GuildMapDetailWindow)

}  // namespace
}  // namespace vyn
