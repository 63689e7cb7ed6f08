#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "game/arenas/arena/opponent.h"
#include "game/arenas/records/fight_reports.h"
#include "game/guide/guide_tables.h"
#include "game/guide/guide_widgets.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/state/progress/story_data.h"
#include "game/tasks/rank_list/rank_list.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/CheckMiddleRed.h"
#include "names/FBShareType.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/RankType.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"
#include "names/SubRankType.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {
namespace {

// The player's rank and defence, three opponents, and the tickets.
class ArenaWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("arena_rule", {{"bestRank", arena_.getBestRank()}, {"rank", arena_.getRank()}});
    }});
    showSelf();
    addGreeter();
    onTap("rank_button", [this] { openRanks(); });
    onTap("record_button", [this] { openRecords(); });
    onTap("award_button", [] { openFeature("shop", {{"shop_type", ShopType::ARENA}}); });
    onTap("refresh_btn", [this] { openWindow("arena_refresh"); });
    onTap("change_button", [this] { useTicketButton(); });
    listen(event::ARENA_DEFENSE_UPDATE, *this,
           [this](const Event& event) { saveDefense(event["params"]); });
    listen(event::ARENA_ENEMY_UPDATE, *this, [this](const Event&) { updateEnemyListView(); });
    listen(event::ARENA_TICKET_UPDATE, *this, [this](const Event&) { refreshTicket(); });
    listen(event::CHECK_MIDDLE_RED_MARK, *this,
           [this](const Event& event) { onRedMark(event["params"].toInt()); });
    setShown({{"red_point_arena", model<FightReports>().arenaRedMarkEnable}});
    updateRank();
    refreshTicket();
    loadHeroListView();
    updateEnemyListView();
  }

  void didOpen(const Value&) override {
    if (selfPlayer().playerName.empty()) openWindow("edit_player_name");
    playGuide();
  }

  // -- The page

  const ArenaSide& side() const { return arena_; }

  static LayoutHost& addPart(Node& place, std::string_view layout) {
    BaseNode& part = place.add(make<BaseNode>());
    part.loadRes(layout);
    return part;
  }

  void showSelf() {
    SelfPlayer& self = selfPlayer();
    setTexts({{"lbl_name", self.playerName}});
    setPlayerAvatar(*node("avatar_panel"),
                    {.avatarId = static_cast<int>(self.getMyCurrentAvatarID()),
                     .avatarFrameId = static_cast<int>(self.avatarFrame),
                     .level = self.lev,
                     .conquerLev = self.conquerLev,
                     .conquerLoopID = self.conquerLoopID,
                     .showLevel = true,
                     .isNew = true});
  }

  // Stands where the opponents would, when nobody is left to beat.
  void addGreeter() {
    const auto setting = [](const char* key) { return tables::misc->getValue(key); };
    HeroAnimation& figure = node("npc")->add(make<HeroAnimation>(
        setting("arena_hero_id").toInt(), setting("arena_first_hero_model").toInt(),
        setting("arena_hero_scaling").number()));
    figure.setPosition(node("npc")->contentSize().width / 2, 0);
    figure.idle();
    onTap("npc", [this, &figure] {
      if (std::exchange(npcAction_, true)) return;
      figure.win(false, [this, &figure] {
        npcAction_ = false;
        figure.idle();
      });
    });
  }

  void updateRank() {
    node("rank_pos")->removeAllChildren();
    node("rank_pos")->add(colorNumLabel(arena_.getRank(), "yellow1")).setAnchor({1, 0});
  }

  void onRedMark(int mark) {
    if (mark == CheckMiddleRed::ARENA_CANCEL) setShown({{"red_point_arena", false}});
    if (mark != CheckMiddleRed::ARENA) return;
    setShown({{"red_point_arena", true}});
    arena_.loadArenaInfo(ifOk([this] {
      updateRank();
      updateEnemyListView();
    }));
  }

  void openRanks() {
    RankList& ranks = model<RankList>();
    ranks.resetSpecialSubList(RankType::PK, SubRankType::ARENA_MODE_RANK_INFO, arena_.modeType != 0,
                              2);
    ranks.loadRankList({SubRankType::ARENA_RANK}, true, ifOk([this, &ranks] {
                         openWindow("new_rank_list", {{"rank_type", RankType::PK},
                                                      {"sub_type", SubRankType::ARENA_RANK},
                                                      {"rankData", ranks.getRankList()}});
                       }));
  }

  void openRecords() {
    Ask(*this, mid::LOAD_ARENA_FIGHT_RECORDS).onOk([this](const Value& reply) {
      openWindow("new_arena_record", {{"records", reply["records"]}});
    });
  }

  // -- The defence

  void loadHeroListView() {
    defense_ = arena_.getDefenseFormation();
    countdown("lbl_adjust", [this] { return adjustLockLeft(); },
              {.format =
                   [](int64_t left) {
                     return left > 0 ? tr("ARENA_ADJUST_LBL") + std::to_string(left) + "s" : "";
                   },
               .atZero = AtZero::Clear});
    updateHeroListView();
  }

  int64_t adjustLockLeft() const {
    constexpr int64_t lock = 10;
    const int64_t passed = serverTime().getServerTime() - arena_.setFormationTime;
    return passed < tables::misc->arenaAdjustmentTime ? std::max<int64_t>(lock - passed, 0) : 0;
  }

  Ref<Pet> defensePet() const { return selfPlayer().getPetByID(defense_.petId); }

  // Answers the place for the member's icon.
  Node& addSlot(const std::string& name, const Ref<Unit>& member, bool isLocked) {
    node(name)->removeAllChildren();
    LayoutHost& slot = addPart(*node(name), "windows/arena/defense_slot");
    slot.setTexts({{"name", member ? member->getName() : ""}});
    slot.setShown({{"add", !member && !isLocked}, {"lock", isLocked}, {"no_partner", !member}});
    slot.onTap("background", [this, isLocked] {
      isLocked ? toast(tr("ARENA_ADJUST_NOT_OPEN1")) : editDefense();
    });
    return *slot.node("icon");
  }

  void updateHeroListView() {
    const Ref<Pet> pet = defensePet();
    int64_t force = pet ? pet->getZhandouli() : 0;
    for (size_t i = 0; i < MAX_TEAM_MEMBER_NUM; ++i) {
      const Ref<Hero> hero = i < defense_.heros.size() ? defense_.heros[i] : Ref<Hero>();
      Node& icon = addSlot("hero" + std::to_string(i + 1), hero, false);
      if (!hero) continue;
      setAvatarBorderNewUI(*hero, icon);
      force += hero->getZhandouli();
    }
    Node& icon = addSlot("pet", pet, !selfPlayer().isFuncOpen(FunctionID::ID_PET));
    if (pet) setPetAvatarNewUI(icon, pet, {.hideName = true});
    setTexts({{"force_val", force}});
  }

  void editDefense() {
    if (adjustLockLeft() > 0 && !FRONT_ARENA_BATTLE) return toast(tr("ARENA_ADJUST_TIP"));
    Value ids = Value::list();
    for (const Ref<Hero>& hero : defense_.heros) ids.add(hero->getHeroID());
    Value params{
        {"type", SelectTeamType::ARENA_DEFENSE}, {"selected", ids}, {"preHeros", defense_.heros}};
    if (const Ref<Pet> pet = defensePet()) {
      params.edit("prePet").add(pet);
      params.edit("petSelect").add(pet);
    }
    if (arena_.isSealHeroOpen) params.set("sealHeroID", arena_.sealHeroID);
    openWindow("arena_select_team", params);
  }

  void saveDefense(const Value& params) {
    if (!params.has("defenseHeroes")) return;
    arena_.saveArenaDefenderData(params);
    arena_.setFormationTime = serverTime().getServerTime();
    loadHeroListView();
  }

  // -- The opponents

  static OpponentTeam teamOf(const Value& enemy, const Value& formation) {
    return OpponentTeam(formation, {.isRobot = isRobotID(enemy["table_id"]),
                                    .bookShelfLev = enemy["book_shelf_lev"].toInt(),
                                    .conquerLev = formation["conquer_lev"].toInt()});
  }

  void updateEnemyListView() {
    const Value& enemies = side().enemies;
    setShown({{"greeter", enemies.empty()}});
    for (size_t i = 0; i < 3; ++i) {
      Node& place = *node("enemy_pos" + std::to_string(i + 1));
      place.removeAllChildren();
      if (enemies.empty()) continue;
      initEnemyCell(addPart(place, "windows/arena/enemy_item"), enemies[i]);
    }
  }

  void initEnemyCell(LayoutHost& card, const Value& enemy) {
    card.setShown({{"no_enemy", enemy.empty()}, {"enemy", !enemy.empty()}});
    if (enemy.empty()) return;
    const OpponentTeam team = teamOf(enemy, enemy);
    card.setTexts(
        {{"name", enemy["player_name"].text()}, {"rank", enemy["rank"]}, {"force", team.force}});
    setTeam(*card.node("team"), team.heroes, {},
            {.petPlace = TeamStrip::PetPlace::None, .cell = 46, .gap = 3});
    PlayerAvatar avatar = PlayerAvatar::of(enemy);
    avatar.isNew = avatar.showLevel = true;
    avatar.level = enemy["lev"].toInt();
    avatar.playerInfo = {};
    setPlayerAvatar(*card.node("face"), avatar);
    card.onTap("face", [this, enemy] { showEnemyTeam(enemy); });
    card.onTap("challenge_button", [this, enemy] { challenge(enemy); });
  }

  void askFormation(const Value& enemy, std::function<void(const Value& formation)> got) {
    Ask(*this, mid::query_arena_formation,
        {{"other_player_id", playerIDInRegion(enemy["table_id"])}})
        .onOk(std::move(got));
  }

  void showEnemyTeam(const Value& enemy) {
    askFormation(enemy, [this, enemy](const Value& formation) {
      const OpponentTeam team = teamOf(enemy, formation);
      Value shown = enemy;
      shown.set("name", enemy["player_name"])
          .set("level", enemy["lev"])
          .set("guild", enemy["guild_name"])
          .set("force", team.force)
          .set("heroes", team.heroes)
          .set("pet", formation["pet"])
          .set("player_id", playerIDInRegion(enemy["table_id"]));
      openWindow("arena_team_info", {{"is_red", true}, {"team", shown}});
    });
  }

  void challenge(const Value& enemy) {
    if (guideFightHand_) std::exchange(guideFightHand_, {})->removeFromParent();
    if (!challengeTimeDeal()) return;
    const int tickets = side().leftTime;
    const bool isCoolingDown = side().coolDownLeft() > 0;
    askFormation(enemy, [=, this](const Value& formation) {
      if (!mayChallenge(tickets, isCoolingDown)) return;
      const Value who{{"enemy_id", enemy["table_id"].integer()}};
      const Value title = enemy.has("title_info") ? enemy["title_info"] : Value::record();
      Value params{{"is_avenge", 0},
                   {"withRobot", isRobotID(enemy["table_id"])},
                   {"fighterInfo", Value(who).set("enemy_title_info", title)}};
      if (arena_.isSealHeroOpen) params.set("sealHeroID", enemy["ban_hero_id"]);
      prepareChallenge(*this, who, teamOf(enemy, formation), params);
    });
  }

  void playGuide() override {
    StoryData& story = StoryData::get();
    if (story.getGuideID() != GuideStoryType::GUIDE_ARENA_START || side().enemies.size() < 3)
      return;
    Node& target = *node("enemy_pos3")->find("challenge_button");
    guideFightHand_ = make<GuideHand>();
    guideFightHand_->setPosition(target.position());
    guideFightHand_->setText(tables::guide->desc(story.getGuideID()), {-80, 40}, 50, 30);
    target.parent()->addChild(guideFightHand_);
    story.setGuideID(GuideStoryType::GUIDE_ARENA_END, true);
    story.persist();
  }

  // -- The tickets

  enum class Offer { Tickets, Reset, Enemies };

  Offer offer() const {
    const SelfPlayer& self = selfPlayer();
    if (side().leftTime <= 0 && tables::vip->numArena(self.vip) > side().buyNum) {
      return Offer::Tickets;
    }
    const bool mayReset = tables::vip->arenaReset(self.vip) || self.privilegeLeftCardEnd > 0;
    return mayReset && side().coolDownLeft() > 0 ? Offer::Reset : Offer::Enemies;
  }

  int price() const {
    return offer() == Offer::Tickets ? tables::refreshCost->buyArenaCost(side().buyNum + 1)
                                     : tables::misc->arenaRefreshCost;
  }

  void refreshTicket() {
    const bool isCoolingDown = side().coolDownLeft() > 0;
    setTexts({{"text_remain_num", format("%d/5", side().leftTime)},
              {"text_cost", price()},
              {"change_button", tr(offer() == Offer::Tickets ? "ARENA_BUY_TIME"
                                   : offer() == Offer::Reset ? "ARENA_RESET_TXT"
                                                             : "ARENA_CHANGE_ENEMY")}});
    setShown({{"crystal_panel", offer() != Offer::Enemies},
              {"count_down", isCoolingDown},
              {"lbl_challenge", isCoolingDown}});
    countdown("count_down", [this] { return side().coolDownLeft(); },
              {.format =
                   [](int64_t left) {
                     return format("%02d:%02d", left % 3600 / 60, left % 60) + tr("LATER");
                   },
               .ended = [this] { refreshTicket(); }});
  }

  void useTicketButton() {
    const int cost = price();
    switch (offer()) {
      case Offer::Tickets: {
        const Value lines =
            Value::list({tr("ARENA_BUY_TIMES1", side().buyNum + 1), tr("ARENA_BUY_TIMES2", cost)});
        return payCrystals(*this, {.price = cost, .question = lines},
                           [this] { arena_.buyTicket(); });
      }
      case Offer::Reset:
        return payCrystals(*this, {.price = cost, .question = tr("ARENA_RESET_ALERT", cost)},
                           [this] { arena_.resetTimer(); });
      case Offer::Enemies:
        if (arena_.getRank() == 1) toast(tr("ARENA_FIRST_TIPS2"));
        return arena_.refreshEnemies();
    }
  }

  Arena& arena_ = model<Arena>();
  ArenaDefense defense_;
  Ref<GuideHand> guideFightHand_;
  bool npcAction_ = false;
};
WINDOW(ArenaWindow)

void loadArena(Done done) { model<Arena>().loadArenaInfo(done); }

// Who has come among the best ten is asked to tell of it.
void reopenArena(const LeftWindow&, const Value&) {
  constexpr int best = 10;
  Arena& arena = model<Arena>();
  const int before = std::exchange(arena.oldBestRank, arena.getBestRank()).value_or(0);
  const Ref<BaseWindow> window = openWindow("arena");
  if (window && selfPlayer().fbShareOpen > 0 && before > best && arena.getBestRank() <= best) {
    window->after(0.5, [] { openWindow("fb_share", {{"type", FBShareType::ARENA}}); });
  }
}

const Registered<Feature> wayToArena{
    {.name = "arena", .function = FunctionID::ID_ARENA, .load = loadArena}};
const Registered<HomeButton> arenaButton{
    {.id = "arena",
     .place = "arena",
     .order = 10,
     .text = "ARENA_REPORT_DESC",
     .picture = "images/icon/function/arena.png",
     .function = FunctionID::ID_ARENA,
     .hasNews = [] { return model<FightReports>().arenaRedMarkEnable; }}};
const Registered<Restore> arenaAfterBattle{{.names = {"arena"},
                                            .order = 1,
                                            .load =
                                                [](Done done) {
                                                  model<FightReports>().markArenaReportsSeen();
                                                  loadArena(done);
                                                },
                                            .open = reopenArena}};

}  // namespace
}  // namespace vyn
