#include "engine/widgets/check_box.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/maps/event_map_window.h"
#include "game/activities/maps/stage_panel.h"
#include "game/coop/ragnarok/ragnarok.h"
#include "game/coop/ragnarok/ragnarok_rules.h"
#include "game/coop/ragnarok/ragnarok_tables.h"
#include "game/coop/rooms/room_windows.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/modes/common/dialogue_window.h"
#include "game/ui/dialogs/people_list.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/RagnarokType.h"
#include "names/SelectTeamType.h"

// The ways into the fjord: its map, the rooms, and what else waits there.
namespace vyn {
namespace {

// When the running fight ends, or 0 without one. A player whose game was interrupted comes back
// without paying again.
int64_t fightEnd() {
  const Value& fight = activityList().details(Activities::Ragnarok)["fight"];
  if (!fight) return 0;
  return fight["start_time"].integer() + ragnarok::setting("boss_time_limit").integer();
}
bool isFightOn() { return serverTime().getServerTime() < fightEnd(); }

bool mayFight() {
  if (!Ragnarok::checkTicket()) toast(tr("RAGNAROK_BOSS_TEAM_26"));
  return Ragnarok::checkTicket() && model<Ragnarok>().checkEnergy();
}

// "ragnarok_main"
class RagnarokMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("ragnarok_rule",
                 {{"title_name", "RAGNAROK_RULE_TITLE"}, {"rule", "RAGNAROK_RULE"}});
    }});
    for (int position = 1;
         const auto& [place, share] :
         {std::pair{"alone_giant", 1.6f}, {"rooms_wolf", 1.0f}, {"rooms_deep", 1.0f}}) {
      const auto giant = tables::ragnarokBoss->monsterId(RagnarokType::SINGLE, position++);
      showStageModel(*node(place), {}, giant.value_or(0), share);
    }
    setTexts({{"rooms_tip", tr("RAGNAROK_TOGETHER_TIP", energy())}});
    onTap("map", [this] { ragnarok_.enterMap(); });
    onTap("alone", [this] {
      if (isFightOn() || mayFight()) ragnarok_.singleEnter();
    });
    onTap("rooms", [this] {
      if (ragnarok_.isFuncOpen()) return openFeature("ragnarok_rooms");
      toast(tr("RAGNAROK_BOSS_TEAM_35"));
    });
    onTap("btn_shop", [this] { ragnarok_.enterShop(); });
    onTap("btn_ice", [this] { ragnarok_.enterGachaShop(); });
    onTap("btn_tasks", [] { openFeature("ragnarok_task"); });
    onTap("btn_rank", [this] { ragnarok_.enterRank(); });
    follow(ragnarok_);
  }

  void showState() override {
    const Backpack& bag = selfPlayer().getBackpack();
    setTexts({{"tickets", bag.getItemNumByID(ragnarok::ticket())},
              {"runes", bag.getItemNumByID(ragnarok::rune())},
              {"lights", bag.getItemNumByID(ragnarok::light())}});
    setShown({{"rooms_lock", !ragnarok_.isFuncOpen()},
              {"tasks_mark", hasReadyStep(stepsOf(Activities::Ragnarok, "ragnarok_task"))}});
    showAlone();
  }

  void showAlone() {
    stopCountdown("alone_tip");
    if (!isFightOn()) return setTexts({{"alone_tip", tr("RAGNAROK_ALONE_TIP", energy())}});
    const auto goesOn = [](int64_t left) {
      return tr("RAGNAROK_ALONE_GOES_ON", Ragnarok::createTimeStr(left));
    };
    countdown("alone_tip", fightEnd(), {.format = goesOn, .ended = [this] { showAlone(); }});
  }
  static int energy() { return ragnarok::setting("boss_energy_cost").toInt(); }

  Ragnarok& ragnarok_ = model<Ragnarok>();
};
WINDOW(RagnarokMainWindow)

class RagnarokRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    const RagnarokRankTable& table = *tables::ragnarokRank;
    for (const auto& [title, prizes] :
         {std::pair{"RAGNAROK_SCORE", &table.score}, {"RAGNAROK_CARRY", &table.carry}}) {
      addHeading(tr(title));
      addRankGifts(*prizes);
    }
  }
};
WINDOW(RagnarokRuleWindow)

// -- The map

const Registered<BattleMode> fjordFights{
    mapFight({.type = CampaignType::RAGNAROK_MAP,
              .mid = mid::RAGNAROK_FIGHT_RESULT,
              .ended = [](const MapResult& result) { model<Ragnarok>().lastFight = result; }})};

const Registered<ReopenAfterBattle> fjordAfterFight{
    {.names = {"activity_ragnarok_map"},
     .load = [](Done done) { activityList().loadActivities(done); },
     .open =
         [](const SuspendedWindow&, const Value&) {
           model<Ragnarok>().reopenMainWindow();
           model<Ragnarok>().enterMap();
         }}};

class RagnarokMapWindow : public EventMapWindow {
  void willOpen(const Value&) override {
    open({.stages = *tables::ragnarokMapCampaign,
          .folder = "windows/activities/1203/map/",
          .info = ragnarok_.mapInfo,
          .activity = Activities::Ragnarok,
          .bagItems = {ragnarok::ticket(), ragnarok::light()},
          .openStage = [this](int stage, int star) {
            openWindow(
                "activity_ragnarok_map_detail",
                {{"campaignID", stage}, {"star", star}, {"callback", [this] { showBag(); }}});
          }});
    if (const auto fight = std::exchange(ragnarok_.lastFight, {})) {
      playResult(fight->stage, fight->told["star"].toInt());
    }
  }

  void didOpen(const Value&) override {
    if (ragnarok_.mapInfo["base_info"]["first_enter"].toInt() != 1) return;
    playFirstEntry();
    ragnarok_.firstEnterMap(
        ifOk([this] { ragnarok_.mapInfo.edit("base_info").set("first_enter", 0); }));
  }

  Ragnarok& ragnarok_ = model<Ragnarok>();
};
WINDOW(RagnarokMapWindow)

class RagnarokMapDetailWindow : public StagePanelWindow {
 public:
  RagnarokMapDetailWindow()
      : StagePanelWindow({.stages = *tables::ragnarokMapCampaign,
                          .campaignType = CampaignType::RAGNAROK_MAP,
                          .teamType = SelectTeamType::RAGNAROK_MAP,
                          .sweepItem = ragnarok::setting("sweep_item").toInt(),
                          .tellsStories = false}) {}
};
WINDOW(RagnarokMapDetailWindow)

class RagnarokMapStoryWindow : public DialogueWindow {
 public:
  RagnarokMapStoryWindow() : DialogueWindow(*tables::ragnarokMapStory) {}
  void willOpen(const Value& params) override {
    DialogueWindow::willOpen(params);
    node<Sprite>("bg")->setPicture("images/maps/map_images/fjord.png");
  }
};
WINDOW(RagnarokMapStoryWindow)

// -- The rooms

struct RagnarokInviteWindow : RoomInviteWindow {
  RagnarokInviteWindow() : RoomInviteWindow(model<Ragnarok>()) {}
};
WINDOW(RagnarokInviteWindow)

// Mates say that they are ready before the master can start.
class RagnarokPrepareWindow : public RoomPrepareWindow {
 public:
  RagnarokPrepareWindow() : RoomPrepareWindow(model<Ragnarok>(), "ragnarok_invite") {}

 private:
  void willOpen(const Value& params) override {
    RoomPrepareWindow::willOpen(params);
    setShown({{"public", ragnarok_.isSelfMaster()}, {"btn_prepare", true}, {"waiting", false}});
    node<CheckBox>("btn_public")->onChange([this](bool on) {
      ragnarok_.setRoomType(on, always([this] { showState(); }));
    });
    if (!ragnarok_.isSelfMaster()) onTap("btn_prepare", [this] { ragnarok_.prepareRoom(); });
  }

  void showState() override {
    if (ragnarok_.getRoomID() == 0) return;
    RoomPrepareWindow::showState();
    const bool isReady = ragnarok_.isReady(selfPlayer().playerID);
    node<CheckBox>("btn_public")->setOn(ragnarok_.roomIsPublic());
    setTexts({{"btn_prepare", tr(ragnarok_.isSelfMaster() ? "ROOM_START"
                                 : isReady                ? "ROOM_NOT_READY"
                                                          : "ROOM_GET_READY")}});
  }

  bool isReady(int place) const override {
    return ragnarok_.isReady(ragnarok_.getPlayerInfo(place)["player_id"].integer());
  }

  void start() override {
    if (!isReady(2) || !isReady(3)) return toast(tr("ILLUSION_TEAM_TIPS_16"));
    if (ragnarok_.checkEnergy()) ragnarok_.teamEnter();
  }

  Ragnarok& ragnarok_ = model<Ragnarok>();
};
WINDOW(RagnarokPrepareWindow)

// A room was opened or joined.
Done entering() {
  const auto enter = [] {
    closeWindow("ragnarok_rooms");
    openWindow("ragnarok_prepare");
  };
  return doneIfOk(model<Ragnarok>(), enter, [] { toast(tr("RAGNAROK_BOSS_TEAM_27")); });
}

void joinRoom(const Value& host, const Done&) {
  Ragnarok& ragnarok = model<Ragnarok>();
  const int64_t room = host["room_id"].integer();
  if (!mayFight()) return;
  if (!ragnarok.checkCanJoinRoom(room)) return toast(tr("RAGNAROK_BOSS_TEAM_5"));
  ragnarok.enterRoom(room, true, entering());
}

// Lists the rooms that are looking for members, with the ways to one's own.
void openRooms(const Value& list) {
  Ragnarok& ragnarok = model<Ragnarok>();
  openPeople(ragnarok,
             {.title = "RAGNAROK_ROOMS",
              .buttons = {{.caption = "RAGNAROK_QUICK_JOIN",
                           .action =
                               [&ragnarok] {
                                 if (mayFight()) ragnarok.quicklyEnterRoom(entering());
                               }},
                          {.caption = "RAGNAROK_OPEN_ROOM",
                           .action =
                               [&ragnarok] {
                                 if (mayFight()) ragnarok.createHouse({}, entering());
                               },
                           .style = "blue"}},
              .window = "ragnarok_rooms"},
             {.people = [list](size_t) { return std::vector<Value>(list.begin(), list.end()); },
              .act = joinRoom,
              .caption = "RAGNAROK_JOIN",
              .note = [](const Value& host) { return tr("RAGNAROK_ROOM_FORCE", host["force"]); },
              .empty = "RAGNAROK_NO_ROOMS"});
}

const Registered<Feature> rooms{
    {.name = "ragnarok_rooms",
     .load = [](Done done) { model<Ragnarok>().getRoomList(done); },
     .open = [](const Value&, const Value& reply) { openRooms(reply["room_list"]); }}};

}  // namespace

void Ragnarok::reopenMainWindow() {
  openWindow("activities", {{"default_table_id", Activities::Ragnarok}});
  openWindow("ragnarok_main");
  getInfo();
}

void Ragnarok::enterMap() {
  ask(mid::RAGNAROK_CAMP_INFO).onOk([this](const Value& reply) {
    applyMapInfo(mapInfo, lastFight, reply, *tables::ragnarokMapCampaign);
    const auto open = [] { openWindow("activity_ragnarok_map"); };
    if (mapInfo["base_info"]["first_enter"].toInt() != 1) return open();
    openWindow("activity_ragnarok_map_story",
               {{"showBG", true}, {"dialogueID", 10'001}, {"callback", open}});
  });
}

}  // namespace vyn
