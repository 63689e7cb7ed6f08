#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "base/windows/toast.h"
#include "game/activities/maps/map_view.h"
#include "game/activities/maps/stage_panel.h"
#include "game/events/festivals/all_night/all_night.h"
#include "game/events/festivals/all_night/boss/boss_tables.h"
#include "game/events/festivals/all_night/map/night_map.h"
#include "game/home/restore.h"
#include "game/modes/common/dialogue_window.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

const std::string folder = "windows/activities/1199/map/";

const Registered<BattleMode> mapFights{
    mapFight({.type = CampaignType::ALL_NIGHT_MAP,
              .mid = mid::POLAR_NIGHT_FIGHT_RESULT,
              .ended =
                  [](const MapResult& result) {
                    AllNight& night = model<AllNight>();
                    night.battleEndId = result.stage;
                    night.onBattleEnd = result.isOver;
                    night.battleResult = result.told;
                  },
              .addRewards =
                  [](Fight& fight, const Value& reply) {
                    fight.rewards.add(reply["items"]);
                    fight.rewards.setWindowParams(
                        {{"stageCost", tables::allNightCampaign->winCost(fight.campaignID())}});
                  }})};

const Registered<ReopenAfterBattle> mapAfterFight{
    {.names = {"all_night_map"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::AllNight}});
       model<AllNight>().enterMap(model<AllNight>().mapMode);
     }}};

using nightMap::hardOpener;

// The map of the hill town, with the story's route and the hard one. After a fight it announces
// what has opened, then tells the story, and then the road to the next place grows.
class AllNightMapWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    route_ = std::max(params["mapMode"].toInt(), int{AllNight::Normal});
    comesFromFight_ = night_.onBattleEnd;
    hasWon_ =
        comesFromFight_ && night_.batlleBeginStar == 0 && night_.starsOf(night_.batlleBeginId) != 0;
    follow(night_);
    onTap("btn_mode_top", [this] {
      if (!isHardOpen()) return toast(tr("MAP_WIN_FIRST", places_.campaignName(hardOpener())));
      node("btn_mode_bottom")->setVisible(!node("btn_mode_bottom")->visible());
    });
    onTap("btn_mode_bottom", [this] { switchRoute(); });
    node("btn_mode_bottom")->setVisible(false);

    const MiscTable& misc = *tables::misc;
    showMapSkins(*node("list_item"),
                 misc.getValue("activity_polar_night_campaign_skin").integers());
    const double more = misc.getValue("activity_polar_night_campaign_rate_add").number() * 100;
    setTexts({{"txt_tips", tr("FOURTH_ANNI_MAP_BONUS", std::lround(more))}});
    isTelling_ = comesFromFight_ && places_.victoryStory(night_.battleEndId) != 0;
  }

  void didOpen(const Value&) override {
    if (hasWon_) announceFunctions();
    if (isTelling_) tellVictory();
    if (night_.mapInfo()["base_info"]["first_enter"].toInt() == 1) night_.firstEnterMap();
  }

  void didClose(const Value&) override { night_.onBattleEnd = false; }

  // Each day opens a place.
  void reloadState(Done loaded) override { night_.loadMap(std::move(loaded)); }

  // -- After a fight

  void announceFunctions() {
    const auto announce = [](int function) {
      dispatchEvent(event::NEW_FUNC_OPEN, {{"params", function}});
    };
    const int won = night_.batlleBeginId;
    if (won == hardOpener()) {
      announce(FunctionID::ID_ALL_NIGHT_HARD);
    }
    if (won == nightBoss::opener()) {
      announce(FunctionID::ID_ALL_NIGHT_BOSS);
    }
  }

  // Also tells the story after a lost fight. It waits until the announcements are closed.
  void tellVictory() {
    const WindowManager& windows = WindowManager::get();
    if (windows.isWindowOpen("function_show") || windows.isWindowOpen("levelup")) {
      after(0.2, [this] { tellVictory(); });
      return;
    }
    const int story = places_.victoryStory(night_.battleEndId);
    if (story == 0) return;
    isTelling_ = true;
    openWindow("all_night_map_story", {{"dialogueID", story}, {"callback", [this] {
                                                                 isTelling_ = false;
                                                                 showState();
                                                               }}});
  }

  // -- The map

  std::vector<int> way() const {
    std::vector<int> found;
    int stage = nth(places_.startPoints(), route_);
    while (stage != 0 && night_.isStageOpen(stage) && !isInTable(found, stage)) {
      found.push_back(stage);
      stage = nth(places_.nextCampaignId(stage), 1);
    }
    return found;
  }

  bool mayShowState() const override { return !isRevealing_; }

  // While the story is told, the newest place hasn't come up yet.
  void showState() override {
    setShown({{"bg_top", route_ == AllNight::Normal},
              {"bg_bottom", route_ != AllNight::Normal},
              {"tips_reward", route_ != AllNight::Normal}});
    node("map")->removeAllChildren();
    const std::vector<int> stages = way();
    node("tips_next")
        ->setVisible(route_ == AllNight::Normal && !stages.empty() &&
                     night_.starsOf(stages.back()) != 0 &&
                     nth(places_.nextCampaignId(stages.back()), 1) != 0);
    for (int stage : stages) {
      const bool isNewest = stage == stages.back() && night_.starsOf(stage) == 0;
      if (isNewest && isTelling_) continue;
      addPlace(stage, isNewest && hasWon_ && comesFromFight_);
    }
    if (!isTelling_) comesFromFight_ = false;
    showRoutes();
    showStarAwards();
  }

  void addPlace(int stage, bool isNew) {
    Node& map = *node("map");
    if (const int last = places_.lastCampaignId(stage); last != 0) {
      const bool isHere = stage / 1000 == route_;
      addRoad(map, {placeOf(places_, last), placeOf(places_, stage), isNew,
                    isHere ? "images/maps/road.png" : "images/maps/road_grey.png"});
    }
    BaseNode& point = addMapPoint(map, folder + "map_item", places_, stage);
    const int stars = night_.starsOf(stage);
    const bool isHard = places_.isHard(stage);
    point.setShown({{"bg_clear", !isHard && stars != 0},
                    {"level_red", !isHard},
                    {"bg_pos", isHard},
                    {"arrow", !isHard && isFrontier(stage)}});
    for (int star = 1; star <= 3; ++star) {
      point.node("star" + std::to_string(star))->setVisible(isHard && stars == star);
    }
    bob(*point.node("arrow"));
    point.onTap("container", [this, stage, isHard] { tapPlace(stage, isHard); });
    if (!isNew) return;
    isRevealing_ = true;
    point.setVisible(false);
    point.run(sequence(delay(1), show(), call([this, &point] {
                         popIn(*point.node("container"), [this] { isRevealing_ = false; });
                       })));
  }

  // Whether nothing beyond it is open yet. The end of the route, once won, doesn't count.
  bool isFrontier(int stage) const {
    const std::vector<int>& next = places_.nextCampaignId(stage);
    if (night_.starsOf(stage) != 0 && nth(next, 1) == 0) return false;
    return std::ranges::none_of(next, [this](int one) { return night_.isStageOpen(one); });
  }

  void tapPlace(int stage, bool isHard) {
    night_.onBattleEnd = false;
    const auto open = [this, stage] {
      night_.mapMode = route_;
      night_.batlleBeginId = stage;
      night_.batlleBeginStar = night_.starsOf(stage);
      openWindow("all_night_map_detail", {{"star", night_.batlleBeginStar}, {"campaignID", stage}});
    };
    if (isHard) return open();
    openWindow("all_night_map_story",
               {{"dialogueID", places_.preWarStory(stage)}, {"callback", open}});
  }

  // -- Routes

  bool isHardOpen() const { return night_.starsOf(hardOpener()) != 0; }

  void showRoutes() {
    const auto show = [this](const std::string& place, int route) {
      const bool isStory = route == AllNight::Normal;
      setTexts({{"btn_mode_" + place,
                 tr(isStory ? "ACTIVITY_POLAR_NIGHT_2" : "ACTIVITY_POLAR_NIGHT_4")}});
      picture("node_mode_" + place)
          ->setPicture(folder + (isStory ? "icon_normal.png" : "icon_challenge.png"));
    };
    show("top", route_);
    show("bottom", AllNight::Normal + AllNight::Unlimit - route_);
  }

  void switchRoute() {
    route_ = AllNight::Normal + AllNight::Unlimit - route_;
    comesFromFight_ = isRevealing_ = false;
    node("btn_mode_bottom")->setVisible(false);
    showState();
  }

  // -- The stars of the hard route

  void showStarAwards() {
    node("pos_award")->removeAllChildren();
    const ActivityAllNightStarBonusTable& table = *tables::allNightCampaignStarBonus;
    const Value& base = night_.mapInfo()["base_info"];
    const bool isOneDue = table.isOneDue(base["total_star"].integer(), base["star_award"]);
    // The other route's button is hidden until that of this route is tapped.
    for (const char* button : {"btn_mode_top", "btn_mode_bottom"}) {
      showRedPoint(*node(button), isOneDue && route_ == AllNight::Normal);
    }
    if (route_ == AllNight::Normal) return;
    AwardBags bags{.steps = {},
                   .reached = base["total_star"].integer(),
                   .claim = [this](int award) { night_.getMapAward(1, award); }};
    for (int id : table.ids()) {
      const Value awards = listOf(rewardsOf(table.awardIDs(id), table.awardNums(id)));
      bags.steps.push_back({.need = table.starNums(id),
                            .content = {{"awards", awards}},
                            .isTaken = base["star_award"][id - 1].toInt() != 0});
    }
    LayoutHost& panel = showAwardBags(*node("pos_award"), folder + "star_award", bags);
    panel.setTexts({{"txt_star_num", countText(bags.reached, "x ")},
                    {"txt_process", tr(bags.isDue() ? "FOURTH_ANNI_MAP_CAN_AWARD"
                                                    : "FOURTH_ANNI_MAP_NOW_PROCESS")}});
  }

  AllNight& night_ = model<AllNight>();
  const ActivityAllNightCampaignTable& places_ = *tables::allNightCampaign;
  int route_ = AllNight::Normal;
  bool comesFromFight_ = false;  // and nothing of it was shown yet
  bool hasWon_ = false;          // that place for the first time
  bool isTelling_ = false;
  bool isRevealing_ = false;  // the newest place
};
WINDOW(AllNightMapWindow)

// The map tells its own stories, and there are no heroes for hire.
class AllNightMapDetailWindow : public StagePanelWindow {
 public:
  AllNightMapDetailWindow()
      : StagePanelWindow({.stages = *tables::allNightCampaign,
                          .campaignType = CampaignType::ALL_NIGHT_MAP,
                          .teamType = SelectTeamType::ALL_NIGHT_MAP,
                          .sweepItem = nightMap::sweepItem(),
                          .allowsRentedHeroes = false,
                          .tellsStories = false}) {}
};
WINDOW(AllNightMapDetailWindow)

class AllNightMapStoryWindow : public DialogueWindow {
 public:
  AllNightMapStoryWindow() : DialogueWindow(*tables::allNightMapStoryTable) {}
  void willOpen(const Value& params) override {
    DialogueWindow::willOpen(params);
    node<Sprite>("bg")->setPicture("windows/activities/1199/map_story/bg.png");
  }
};
WINDOW(AllNightMapStoryWindow)

}  // namespace
}  // namespace vyn
