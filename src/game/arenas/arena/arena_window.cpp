#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/tables/refresh_cost.h"
#include "base/tables/vip.h"
#include "base/time/minute_clock.h"
#include "base/widgets/price_button.h"
#include "base/windows/add_layout.h"
#include "game/arenas/arena/arena_mode.h"
#include "game/arenas/arena/challenge.h"
#include "game/arenas/common/greeter.h"
#include "game/arenas/records/fight_reports.h"
#include "game/guide/guide_tables.h"
#include "game/guide/guide_widgets.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/progress/story_data.h"
#include "game/tasks/rank_list/rank_list.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/icons/pet_icon.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/team_strip.h"
#include "game/ui/window.h"
#include "names/ArenaModeType.h"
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

// The player's rank and defence, three opponents, and the tickets: those of the ordinary arena, or
// those of its mode. The param `back` takes the place of closing.
class ArenaWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    TopSidebar bar{.onRule = [this] { openRules(); }};
    if (params.has("back")) bar.back = [back = params["back"]] { back(); };
    addTopSidebar(*this, bar);
    showSelf();
    addGreeter(*this, "npc");
    onTap("rank_button", [this] { openRanks(); });
    onTap("record_button", [this] { openRecords(); });
    onTap("award_button", [] { openFeature("shop", {{"shop_type", ShopType::ARENA}}); });
    onTap("refresh_btn", [this] { openWindow("arena_refresh"); });
    onTap("schedule_btn", [this] { openSchedule(); });
    onTap("change_mode_btn", [this] { showMode(modeType_ == 0); });
    onTap("change_button", [this] { useTicketButton(); });
    listen(event::ARENA_DEFENSE_UPDATE, *this,
           [this](const Event& event) { onDefenseChosen(event["params"]); });
    listen(event::EDIT_NAME_FINISHED, *this, [this](const Event&) { showSelf(); });
    follow(arena_);
    listen(event::CHECK_MIDDLE_RED_MARK, *this,
           [this](const Event& event) { onRedMark(event["params"].toInt()); });
    setShown({{"red_point_arena", model<FightReports>().arenaRedMarkEnable}});
    addAdjustCDTimer();
  }

  void loadState(Done loaded) override {
    BaseWindow::loadState(loaded.after(*this, [this] { loadMode(); }));
  }

  void showState() override { updateMode(); }

  void didOpen(const Value&) override {
    if (selfPlayer().playerName.empty()) openWindow("edit_player_name");
    playGuide();
  }

  // -- The ordinary arena and its mode

  ArenaSide& side() const { return modeType_ ? arena_.mode : arena_; }
  int rank() const { return modeType_ ? arena_.mode.rank : arena_.getRank(); }

  void loadMode() {
    arena_.loadModeInfo(ifOk([this] {
      isShowArenaMode_ = tables::arenaMode->has(arena_.modeType);
      arrangeSwitches();
      if (arena_.windowIsMode) showMode(isShowArenaMode_);
    }));
  }

  void showMode(bool isMode) {
    arena_.windowIsMode = isMode;
    modeType_ = isMode ? arena_.modeType : 0;
    updateMode();
  }

  void updateMode() {
    setTexts({{"label_mode_name",
               modeType_ ? tables::arenaMode->title(modeType_) : tr("ARENA_REPORT_DESC")}});
    setShown({{"lbl_adjust", modeType_ == 0}});
    updateRank();
    refreshTicket();
    updateHeroListView();
    updateEnemyListView();
  }

  // A button that stands alone takes the whole row. The one for new opponents hides while the free
  // button offers the same, or when all who are ahead are shown already.
  void arrangeSwitches() {
    constexpr float gap = 6;
    const bool mayRefresh =
        modeType_ == 0 && offer() != Offer::Enemies && std::ssize(side().enemies) < rank() - 1;
    setShown({{"refresh_btn", mayRefresh}, {"change_mode_btn", isShowArenaMode_}});
    const std::string& mode = tables::arenaMode->title(arena_.modeType);
    setTexts({{"refresh_btn", tr("ARENA_CHANGE_ENEMY")},
              {"change_mode_btn", modeType_ ? tr("ARENA_LEAVE_MODE")
                                            : tr("ARENA_TO_MODE", mayRefresh ? "\n" : " ", mode)}});
    const Size row = node("switches")->contentSize();
    const float width = mayRefresh && isShowArenaMode_ ? (row.width - gap) / 2 : row.width;
    const auto place = [&](const char* name, float middle) {
      node(name)->setContentSize({width, row.height});
      node(name)->setPosition(middle, row.height / 2);
    };
    place("refresh_btn", width / 2);
    place("change_mode_btn", row.width - width / 2);
  }

  // -- The page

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

  void updateRank() {
    node("rank_pos")->removeAllChildren();
    node("rank_pos")->add(colorNumLabel(rank(), "yellow1")).setAnchor({1, 0});
  }

  void onRedMark(int mark) {
    if (mark == CheckMiddleRed::ARENA_CANCEL) setShown({{"red_point_arena", false}});
    if (mark != CheckMiddleRed::ARENA) return;
    setShown({{"red_point_arena", true}});
    loadState({});
  }

  void openRules() {
    if (modeType_) {
      openWindow("arena_mode_rule", {{"rank", rank()}, {"modeType", modeType_}});
    } else {
      openWindow("arena_rule", {{"bestRank", arena_.getBestRank()}, {"rank", rank()}});
    }
  }

  void openSchedule() {
    arena_.loadModeSchedule(ifOk([this](const Value& reply) {
      openWindow("arena_mode_schedule", {{"infos", reply}});
    }));
  }

  void openRanks() {
    RankList& ranks = model<RankList>();
    ranks.resetSpecialSubList(RankType::PK, SubRankType::ARENA_MODE_RANK_INFO, isShowArenaMode_, 2);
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

  ArenaDefense defense() const {
    return modeType_ ? arena_.getMDefenseFormation() : arena_.getDefenseFormation();
  }

  void addAdjustCDTimer() {
    constexpr int64_t lock = 10;
    const int64_t passed = serverTime().getServerTime() - arena_.setFormationTime;
    adjustCountDownOn_ = passed < tables::misc->arenaAdjustmentTime;
    const auto caption = [this](int64_t left) {
      if (left <= 0 || modeType_) adjustCountDownOn_ = false;
      return adjustCountDownOn_ ? tr("ARENA_ADJUST_LBL") + std::to_string(left) + "s" : "";
    };
    countdown("lbl_adjust", arena_.setFormationTime + lock, {.format = caption});
  }

  // `locked` is the key of the reason, if the slot is locked.
  LayoutHost& addSlot(const std::string& name, const Ref<Unit>& member, const char* locked) {
    node(name)->removeAllChildren();
    LayoutHost& slot = addLayout(*node(name), "windows/arena/defense_slot");
    writeNarrowName(*slot.label("name"), member ? member->getName() : "");
    slot.setShown(
        {{"add", !member && !locked}, {"lock", locked != nullptr}, {"no_partner", !member}});
    slot.onTap("background", [this, locked] {
      if (locked) return toast(tr(locked));
      editDefense();
    });
    return slot;
  }

  // A team of one or three stands in the middle, and a phantom's one hero fills all places.
  void showDefender(const std::vector<Ref<Hero>>& heroes, size_t place) {
    const size_t margin = modeType_ == ArenaModeType::SINGLE   ? 2
                          : modeType_ == ArenaModeType::TRIPLE ? 1
                                                               : 0;
    const bool isLocked = place < margin || place >= MAX_TEAM_MEMBER_NUM - margin;
    const size_t index = modeType_ == ArenaModeType::PHANTOM ? 0 : place - margin;
    const Ref<Hero> hero = !isLocked && index < heroes.size() ? heroes[index] : Ref<Hero>();
    LayoutHost& slot =
        addSlot(format("hero%d", place + 1), hero, isLocked ? "ARENA_ADJUST_NOT_OPEN1" : nullptr);
    if (!hero) return;
    setAvatarBorderNewUI(*hero, *slot.node("icon"));
    slot.setShown(
        {{"leader", modeType_ == ArenaModeType::LEAD && hero->getHeroID() == arena_.mLeadId}});
  }

  void updateHeroListView() {
    const ArenaDefense team = defense();
    for (size_t place = 0; place < MAX_TEAM_MEMBER_NUM; ++place) showDefender(team.heros, place);

    const Ref<Pet> pet = selfPlayer().getPetByID(team.petId);
    const bool hasPetPlace = modeType_ ? tables::arenaMode->isPet(modeType_) > 0
                                       : selfPlayer().isFuncOpen(FunctionID::ID_PET);
    LayoutHost& slot = addSlot("pet", pet, hasPetPlace ? nullptr : "ARENA_ADJUST_NOT_OPEN1");
    if (pet) setPetAvatarNewUI(*slot.node("icon"), pet, {.hideName = true});

    const int64_t force = teamPower(team.heros, pet);
    setTexts({{"force_val", force * (modeType_ == ArenaModeType::PHANTOM ? 5 : 1)}});
  }

  void editDefense() {
    if (!modeType_ && adjustCountDownOn_ && !FRONT_ARENA_BATTLE) {
      return toast(tr("ARENA_ADJUST_TIP"));
    }
    const ArenaDefense team = defense();
    const int type = modeType_ ? SelectTeamType::ARENA_MODE_DEFENSE : SelectTeamType::ARENA_DEFENSE;
    Value params{{"type", type}, {"selected", Value::list()}, {"preHeros", team.heros}};
    for (const Ref<Hero>& hero : team.heros) params.edit("selected").add(hero->getHeroID());
    if (const Ref<Pet> pet = selfPlayer().getPetByID(team.petId)) {
      params.edit("prePet").add(pet);
      params.edit("petSelect").add(pet);
    }
    if (modeType_) addModeRules(params, modeType_, arena_.subMode);
    if (arena_.isSealHeroOpen) params.set("sealHeroID", arena_.sealHeroID);
    openWindow(selectionWindow(type), params);
  }

  // The mode's defence comes without heroes: it has been saved already.
  void onDefenseChosen(const Value& params) {
    if (params.has("defenseHeroes")) {
      arena_.saveArenaDefenderData(params);
      arena_.setFormationTime = serverTime().getServerTime();
    }
    addAdjustCDTimer();
    updateHeroListView();
  }

  // -- The opponents

  static OpponentTeam teamOf(const Value& enemy, const Value& formation) {
    return OpponentTeam(formation, {.isRobot = isRobotID(enemy["table_id"]),
                                    .bookShelfLev = enemy["book_shelf_lev"].toInt(),
                                    .conquerLev = formation["conquer_lev"].toInt()});
  }

  void updateEnemyListView() {
    const Value& enemies = side().enemies;
    setShown({{"greeter", enemies.empty()}, {"enemy_heading", !enemies.empty()}});
    for (size_t i = 0; i < 3; ++i) {
      Node& place = *node("enemy_pos" + std::to_string(i + 1));
      place.removeAllChildren();
      if (enemies.empty()) continue;
      initEnemyCell(addLayout(place, "windows/arena/enemy_item"), enemies[i]);
    }
  }

  void initEnemyCell(LayoutHost& card, const Value& enemy) {
    card.setShown({{"no_enemy", enemy.empty()}, {"enemy", !enemy.empty()}});
    if (enemy.empty()) return;
    const OpponentTeam team = teamOf(enemy, enemy);
    card.setTexts(
        {{"name", enemy["player_name"].text()}, {"rank", enemy["rank"]}, {"force", team.force}});
    const TeamStrip looks{.petPlace = TeamStrip::PetPlace::None, .cell = 46, .gap = 3};
    Node& strip = *card.node("team");
    strip.setContentSize({team.heroes.size() * (looks.cell + looks.gap) - looks.gap, looks.cell});
    setTeam(strip, team.heroes, {}, looks);
    setPlayerAvatar(*card.node("face"), playerBadge(enemy, true));
    card.onTap("face", [this, enemy] { showEnemyTeam(enemy); });
    card.onTap("challenge_button", [this, enemy] { challenge(enemy); });
  }

  void askFormation(const Value& enemy, std::function<void(const Value& formation)> got) {
    Ask(*this, modeType_ ? mid::ARENA_MODE_QUERY_FORMATION : mid::query_arena_formation,
        {{"other_player_id", playerIDInRegion(enemy["table_id"])}})
        .onOk([&side = side(), enemy, got](const Value& formation) {
          side.applyFormation(enemy["table_id"], formation);
          got(formation);
        });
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
    const bool isCoolingDown = side().cooldownLeft() > 0;
    const int mode = modeType_;
    askFormation(enemy, [=, this](const Value& formation) {
      if (!mayChallenge(tickets, isCoolingDown)) return;
      const Value& id = enemy["table_id"];
      const Value title = enemy.has("title_info") ? enemy["title_info"] : Value::record();
      Value params{{"is_avenge", 0},
                   {"fighterInfo",
                    {{"enemy_id", mode ? playerIDInRegion(id) : id.integer()},
                     {"enemy_title_info", title}}}};
      if (!mode && arena_.isSealHeroOpen) params.set("sealHeroID", enemy["ban_hero_id"]);
      prepareChallenge(*this, mode, {{"enemy_id", id}}, teamOf(enemy, formation), params);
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
    return mayReset && side().cooldownLeft() > 0 ? Offer::Reset : Offer::Enemies;
  }

  int price() const {
    return offer() == Offer::Tickets ? tables::refreshCost->buyArenaCost(side().buyNum + 1)
                                     : tables::misc->arenaRefreshCost;
  }

  void refreshTicket() {
    const bool isCoolingDown = side().cooldownLeft() > 0;
    setTexts({{"text_remain_num", format("%d/%d", side().leftTime, ArenaSide::fullTickets)},
              {"change_button", tr(offer() == Offer::Tickets ? "ARENA_BUY_TIME"
                                   : offer() == Offer::Reset ? "ARENA_RESET_TXT"
                                                             : "ARENA_CHANGE_ENEMY")}});
    arrangeSwitches();
    PriceButton& button = *node<PriceButton>("change_button");
    if (offer() == Offer::Enemies) {
      button.hidePrice();
    } else {
      button.setPrice(price());
    }
    setShown({{"count_down", isCoolingDown}, {"lbl_challenge", isCoolingDown}});
    countdown("count_down", [this] { return side().cooldownLeft(); },
              {.format = [](int64_t left) { return minuteClock(left % 3600) + tr("LATER"); },
               .ended = [this] { refreshTicket(); }});
  }

  void useTicketButton() {
    const int cost = price();
    switch (offer()) {
      case Offer::Tickets: {
        const Value lines =
            Value::list({tr("ARENA_BUY_TIMES1", side().buyNum + 1), tr("ARENA_BUY_TIMES2", cost)});
        return vyn::offer(*this, {.cost = {{CRYSTAL_ICON, cost}}, .words = lines}, [this] {
          if (modeType_) return arena_.buyModeTicket();
          arena_.buyTicket();
        });
      }
      case Offer::Reset:
        return vyn::offer(*this,
                          {.cost = {{CRYSTAL_ICON, cost}},
                           .words = tr("ARENA_RESET_ALERT", cost),
                           .until = serverTime().getServerTime() + side().cooldownLeft()},
                          [this] {
                            if (modeType_) return arena_.resetModeTime();
                            arena_.resetTimer();
                          });
      case Offer::Enemies:
        if (rank() == 1) toast(tr("ARENA_FIRST_TIPS2"));
        if (modeType_) return arena_.refreshModeEnemies();
        return arena_.refreshEnemies();
    }
  }

  Arena& arena_ = model<Arena>();
  int modeType_ = 0;  // that is shown; 0 for the ordinary arena
  bool isShowArenaMode_ = false, adjustCountDownOn_ = false;
  Ref<GuideHand> guideFightHand_;
};
WINDOW(ArenaWindow)

void loadArena(Done done) { model<Arena>().loadArenaInfo(done); }

// A new best rank is celebrated, and a player who has reached the top ten is asked to share it.
void reopenArena(const SuspendedWindow&, const Value&) {
  constexpr int top = 10;
  Arena& arena = model<Arena>();
  const int best = arena.getBestRank();
  const int before = std::exchange(arena.oldBestRank, best).value_or(0);
  const Ref<BaseWindow> window = openWindow("arena");
  if (!window || best >= before) return;
  window->after(0.5, [before, best, reward = arena.getRankReward(before, best)] {
    openWindow("highest_record", {{"oldRank", before}, {"newRank", best}, {"reward", reward}});
    if (selfPlayer().fbShareOpen > 0 && before > top && best <= top) {
      openWindow("fb_share", {{"type", FBShareType::ARENA}});
    }
  });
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
const Registered<ReopenAfterBattle> arenaAfterBattle{
    {.names = {"arena"}, .order = 1, .load = loadArena, .open = reopenArena}};

}  // namespace
}  // namespace vyn
