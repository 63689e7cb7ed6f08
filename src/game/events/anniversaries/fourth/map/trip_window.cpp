#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "base/windows/widget.h"
#include "game/activities/maps/map_fight.h"
#include "game/activities/maps/map_view.h"
#include "game/events/anniversaries/fourth/fourth_anniversary.h"
#include "game/events/anniversaries/fourth/map/trip.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/CampaignType.h"

namespace vyn {
namespace {

constexpr float pageWidth = 1280;
const std::string folder = "windows/anniversary4th/story_map/";

// Its reply lists gold, the heroes' experience and goods together.
void gainOfTrip(Fight& fight, const Value& reply) {
  Value goods = Value::list();
  for (const Value& award : reply["awards"]) {
    if (award["type"] != "exp") {
      goods.add(award);
      continue;
    }
    Value exps = Value::list();
    for (int id : splitToNumber(fight.params["formation"].text(), '|')) {
      const Ref<Hero> hero = selfPlayer().getHero(id);
      if (hero)
        exps.add({{"partner_id", id}, {"exp", hero->getExp() + award["item_num"].integer()}});
    }
    fight.rewards.addCommon({{"exps", exps}});
  }
  fight.rewards.add(goods);
}

const Registered<BattleMode> tripFights{mapFight(
    {.type = CampaignType::FOURTH_ANNI_MAP,
     .mid = mid::FOURTH_ANNI_MAP_BATTLE,
     .ended =
         [](const MapResult& result) { model<FourthAnniversary>().onBattleEnd = result.isOver; },
     .heroesField = "formation",
     .addRewards = gainOfTrip})};

const Registered<ReopenAfterBattle> tripAfterFight{
    {.names = {"fourth_annni_map"}, .open = [](const SuspendedWindow&, const Value&) {
       openFeature("activities", {{"default_table_id", Activities::FourthAnniversary}});
       model<FourthAnniversary>().enterMap();
     }}};

// The balloon trip: a map of two pages and two modes. In the normal one a story leads along one of
// two ways; the hard points branch off from those that were won there.
class FourthAnniversaryMap : public Preloaded<> {
  void willOpen(const Value&) override {
    follow(event_);
    onTap("btn_left", [this] { turnTo(0); });
    onTap("btn_right", [this] { turnTo(1); });
    onTap("btn_shop", [this] { event_.enterMapShop(); });
    onTap("btn_restart", [this] { offerRestart(); });
    onTap("btn_mode", [this] { switchMode(); });
    const MiscTable& misc = *tables::misc;
    showMapSkins(*node("list_item"), misc.getValue("activity_anni4_campaign_skin").integers());
    const double more = misc.getValue("activity_anni4_campaign_skin_add").number() * 100;
    setTexts({{"txt_tips", tr("FOURTH_ANNI_MAP_BONUS", std::lround(more))}});
    placePage();
  }

  void didOpen(const Value&) override {
    if (const Trip now = trip(); !isHardMode() && isStoryDue(now)) tellStory(now);
  }

  void didClose(const Value&) override { event_.onBattleEnd = false; }

  void reloadState(Done loaded) override { event_.fourthAnniInfo(std::move(loaded)); }

  Trip trip() const { return Trip(event_.details()["act_campaign"]); }
  bool isHardMode() const { return event_.mapMode == FourthAnniversary::HardMap; }

  // -- Drawing

  bool mayShowState() const override { return !isTelling_; }

  void showState() override {
    const Trip now = trip();
    drawMap(now, isHardMode() || !isStoryDue(now));
    showMode(now);
    if (isHardMode()) return showStarAwards();
    showProgress();
  }

  // The road to the `newest` point is animated, and the point itself pops up at its end.
  void drawMap(const Trip& now, bool hasNext, int newest = 0) {
    Node& board = *node("points");
    board.removeAllChildren();
    std::vector<int> shown = now.shown(isHardMode(), hasNext);
    // The point to which the story has led. The server may not send it until the map is loaded
    // again.
    const bool isAhead = !isHardMode() && revealed_ != 0 && revealed_ == now.next();
    if (isAhead && !isInTable(shown, revealed_)) shown.push_back(revealed_);
    for (int point : shown) {
      const int last = table_.lastCampaignId(point);
      if (last != 0)
        addRoad(board, {placeOf(table_, last), placeOf(table_, point), point == newest,
                        roadTo(now, point)});
      BaseNode& node = addPoint(board, now, point);
      if (point != newest) continue;
      node.setVisible(false);
      node.run(sequence(delay(1), show(), call([&node] { popIn(*node.node("body")); })));
    }
  }

  static std::string roadTo(const Trip& now, int point) {
    if (!now.isOnWay(point)) return "images/maps/road_grey.png";
    return Trip::branchOf(point) == 1 ? "images/maps/road_blue.png" : "images/maps/road.png";
  }

  BaseNode& addPoint(Node& board, const Trip& now, int point) {
    BaseNode& node = addMapPoint(board, folder + "point", table_, point);

    const bool isHard = Trip::isHard(point);
    const int branch = Trip::branchOf(point);
    node.setShown({{"bg_clear", !isHard && now.stars(point) != 0},
                   {"level_blue", branch == 1 && now.isOnWay(point)},
                   {"level_yellow", branch == 2 && now.isOnWay(point)},
                   {"arrow", !isHard && point == now.next()}});
    for (int star = 1; star <= 3; ++star) {
      node.node("star" + std::to_string(star))->setVisible(isHard && now.stars(point) >= star);
    }
    if (!isHard && !now.isOnWay(point)) GrayNode(*node.node("body"));
    bob(*node.node("arrow"));
    node.onTap("body", [this, point] { tapPoint(point); });
    return node;
  }

  void tapPoint(int point) {
    event_.onBattleEnd = false;
    if (event_.stage() != 1) return toast(tr("SAKURA_CLOSED"));
    if (const std::string refusal = trip().refusal(point); !refusal.empty()) {
      return toast(tr(refusal));
    }
    auto open = [this, point] {
      openWindow("fourth_annni_map_detail", {{"campaignID", point}, {"star", trip().stars(point)}});
    };
    if (Trip::isHard(point)) return open();
    openWindow("fourth_annni_map_story",
               {{"dialogueID", table_.preWarStory(point)}, {"callback", open}});
  }

  // -- The story after a fight

  // Also due if the player hasn't chosen a way after the start and still can.
  bool isStoryDue(const Trip& now) const {
    const bool isAtFork = now.current() == Trip::start() && now.stars(Trip::start()) != 0;
    return isAtFork ? now.branch() == 0 && event_.stage() == 1
                    : event_.onBattleEnd && now.current() != Trip::start();
  }

  void tellStory(const Trip& before) {
    isTelling_ = true;
    auto goOn = [this] {
      isTelling_ = false;
      event_.onBattleEnd = false;
      revealNext();
    };
    openWindow("fourth_annni_map_story",
               {{"dialogueID", table_.victoryStory(before.current())}, {"callback", goOn}});
  }

  void revealNext() {
    const Trip now = trip();
    revealed_ = now.next();
    if (pageOf(revealed_) > event_.mapState) turnTo(1);
    showProgress();
    drawMap(now, true, now.value(revealed_) == 0 ? revealed_ : 0);
  }

  // -- Pages and modes

  // One at the very edge is seen from the first page, too.
  int pageOf(int point) const { return placeOf(table_, point).x > pageWidth + 60 ? 1 : 0; }

  static Point canvasAt(int page) { return {static_cast<float>(page) * -pageWidth, 0}; }
  // Where no isle lies.
  static Point awardsAt(int page) { return {page == 0 ? 16.f : 784.f, 8}; }

  void placePage() {
    node("canvas")->setPosition(canvasAt(event_.mapState));
    node("pos_award")->setPosition(awardsAt(event_.mapState));
    setShown({{"btn_left", event_.mapState == 1}, {"btn_right", event_.mapState == 0}});
  }

  void turnTo(int page) {
    event_.mapState = page;
    setShown({{"btn_left", false}, {"btn_right", false}});
    node("pos_award")->run(ease(Ease::SineInOut, moveTo(0.5, awardsAt(page))));
    node("canvas")->run(sequence(ease(Ease::SineInOut, moveTo(0.5, canvasAt(page))),
                                 call([this] { placePage(); })));
  }

  void showMode(const Trip& now) {
    const bool isHard = isHardMode(), isNew = now.isHardOpen() && !hasHardStars();
    setTexts({{"btn_mode", tr(isHard ? "MAP_WINDOW_TYPE_1" : "MAP_WINDOW_TYPE_2")}});
    setShown({{"btn_mode", now.isHardOpen()},
              {"red_p", (isNew && !isHard) || now.isAwardDue(!isHard)},
              {"btn_restart", !isHard},
              {"night", isHard}});
  }

  bool hasHardStars() const {
    return event_.details()["act_campaign"]["base_info"]["super_star"].toInt() > 0;
  }

  void switchMode() {
    event_.mapMode = isHardMode() ? FourthAnniversary::NormalMap : FourthAnniversary::HardMap;
    event_.onBattleEnd = false;
    showState();
  }

  // -- Awards

  void claim(int mode, int award) {
    event_.getMapAward(mode, award, ifOk([] {}, [] { toast(tr("FOURTH_ANNI_MAP_AWARD_FALSE")); }));
  }

  void showProgress() {
    const Trip now = trip();
    AwardBags bags{.steps = {},
                   .claim = [this](int step) { claim(FourthAnniversary::NormalMap, step); }};
    for (int id : tables::activityAnni4thCampaignProcessTable->ids()) {
      const Trip::Award award = now.award(false, id);
      bags.reached = award.reached;
      bags.steps.push_back({award.need, {{"gift_id", award.gift}}, award.isTaken});
    }
    LayoutHost& panel = showAwardBags(*node("pos_award"), folder + "progress", bags);
    panel.setTexts({{"txt_process", tr(bags.isDue() ? "FOURTH_ANNI_MAP_CAN_AWARD"
                                                    : "FOURTH_ANNI_MAP_NOW_PROCESS")}});
  }

  // The first one that isn't claimed yet, or the last one.
  int currentStarAward() const {
    const std::vector<int>& ids = tables::activityAnni4thCampaignStarsTable->ids();
    const auto open =
        std::ranges::find_if(ids, [now = trip()](int id) { return !now.award(true, id).isTaken; });
    return open != ids.end() ? *open : ids.empty() ? 0 : ids.back();
  }

  void showStarAwards() {
    node("pos_award")->removeAllChildren();
    BaseNode& panel = addLayout(*node("pos_award"), folder + "stars");
    const int id = currentStarAward();
    const Trip::Award award = trip().award(true, id);
    const auto stars = static_cast<double>(award.reached);
    panel.setTexts({{"bonus_txt", format("%'d/%d", award.reached, award.need)}});
    fillBar(*panel.node("bonus_bar"), award.need == 0 ? 0 : stars / award.need);
    if (award.isDue()) shakeOn(*panel.node("img_star"));
    panel.onTap("bonus_button", [this, id, award] {
      if (award.reached < award.need) return showStarAward(id);
      if (award.isTaken) return toast(tr("FOURTH_ANNI_MAP_NOT_AWARD"));
      claim(FourthAnniversary::HardMap, id);
    });
  }

  static void shakeOn(Node& chest) {
    constexpr double part = 0.2;
    const Action round =
        together(sequence(moveBy(part, {5, 0}), moveBy(part, {-10, 0}), moveBy(part, {5, 0})),
                 sequence(rotateBy(part, 15), rotateBy(part, -30), rotateBy(part, 15)));
    chest.run(forever(sequence(round, delay(0.6))));
  }

  // Above the chest.
  void showStarAward(int award) {
    const Ref<BaseWindow> bonus =
        vyn::openWindow("fourth_annni_map_story_bonus", {{"canAward", award}});
    if (!bonus) return;
    bonus->setPosition(awardsAt(event_.mapState) + Point{9, 132});
    bonus->resetBlockLayer();
  }

  // -- A new beginning

  void offerRestart() {
    if (event_.stage() != 1) return toast(tr("SAKURA_CLOSED"));
    auto restart = [this](const Value& isSure) {
      if (!isSure) return;
      if (trip().branch() == 0) return toast(tr("FOURTH_ANNI_MAP_NOT_STORY"));
      event_.onBattleEnd = false;
      event_.mapRestart(ifOk([this] { turnTo(0); }));
    };
    openWindow("fourth_annni_map_restart", {{"callback", restart}});
  }

  const ActivityAnni4thCampaignTable& table_ = *tables::activityAnni4thCampaignTable;
  FourthAnniversary& event_ = model<FourthAnniversary>();
  bool isTelling_ = false;
  int revealed_ = 0;  // the point that has come up last
};
WINDOW(FourthAnniversaryMap)

}  // namespace
}  // namespace vyn
