#include "base/data/lists.h"
#include "base/figures/hero_animation.h"
#include "base/pictures/placing.h"
#include "base/tables/hero.h"
#include "base/widgets/frames.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/campaign/map_page.h"
#include "game/modes/campaign/stage_guide.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/player/redmark.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/TaskType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The campaign's map: one chapter of one page, as a chain of isles. It opens with {chapter_type},
// perhaps with a chapter, or with {isStoneCampaign, chapter, campaignID, campaignType} at a stage.
// A page that is_loaded isn't asked for again.
//
// The isles are named "stage_1", "stage_2" and so on; "current" lies on the one to win next.
class MapWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override;
  void afterCompleteOpenWindow() override;
  void didOpen(const Value&) override { playGuide(); }
  void loadState(Done loaded) override;
  void showState() override;
  void playGuide() override;
  void updateChapter();

 private:
  void choosePage(const MapPage& page, const Value& params);
  void showChapter(int chapter);
  void turnTo(int chapter, bool isAtAskedStop = false);
  void rememberPlace();
  void openAskedStop(const Value& params);
  bool leadsOnTo(const MapPage& page) const;
  void addStop(const MapStop& stop, int number);
  void addTrail(const MapStop& from, const MapStop& to);
  void addTraveller(const MapStop& stop, const MapStop* from);
  void driftClouds();

  WorldMap& world_ = model<WorldMap>();
  std::vector<const MapPage*> pages_;
  const MapPage* page_ = nullptr;
  int chapter_ = 0;
  bool isAtAskedStop_ = false, hasOpened_ = false;
};
WINDOW(MapWindow)

constexpr Point travellerBeside{-50, -2};

bool isRefused(const MapPage& page) { return page.refusal && !page.refusal().empty(); }

// Tells the player why not.
bool mayShow(const MapPage& page) {
  if (!isRefused(page)) return true;
  toast(page.refusal());
  return false;
}

void MapWindow::willOpen(const Value& params) {
  addTopSidebar(*this, {.rule = "MAP_RULE", .ruleTitle = "CAMPAIGN"});
  const int type = params[params["isStoneCampaign"] ? "campaignType" : "chapter_type"].toInt();
  std::vector<std::string> titles;
  size_t first = 0;
  for (const MapPage& page : Registered<MapPage>::all()) {
    if (page.type == type) first = pages_.size();
    pages_.push_back(&page);
    titles.push_back(tr(page.title));
  }
  tabs("pages")->look.size = {128, 58};
  tabs("pages")->setTabs(titles, [this](size_t tab) { choosePage(*pages_[tab], {}); });
  for (const Ref<Button>& tab : tabs("pages")->tabs()) {
    Sprite& lock = addPicture(*tab, "images/ui/lock.png", {0.5f, 0.5f}, {12, 29}, 1);
    lock.setName("lock");
    lock.setScale(0.6f);
  }
  node("onwards")->run(newIconAnimation());
  tabs("pages")->setGuard([this](size_t tab) { return mayShow(*pages_[tab]); });
  setShown({{"tasks", hasFeature("map_task")}});
  onTap("tasks", [] { openFeature("map_task"); });
  auto markTasks = [this](const Event&) {
    showRedPoint(*node("tasks"), model<Redmark>().isRedmark(FunctionID::MISSION, TaskType::STORY));
  };
  markTasks({});
  listen(event::BACKEND_REDMARK, *this, markTasks);
  onTap("previous", [this] { turnTo(chapter_ - 1); });
  onTap("next", [this] { turnTo(chapter_ + 1); });
  listen(event::MAP_DETAIL_UPDATE, *this, [this](const Event&) { updateChapter(); });
  // A player who loses the guild loses its page.
  listen(event::DRINK_NOTIF, *this, [this](const Event&) {
    if (page_ && WindowManager::isReady(*this) && !mayShow(*page_)) choosePage(*pages_.front(), {});
  });
  driftClouds();
  if (isRefused(*pages_[first])) return choosePage(*pages_.front(), {});
  choosePage(*pages_[first], params);
}

// From the last normal stage the way goes on among the elite ones.
bool MapWindow::leadsOnTo(const MapPage& page) const {
  const std::vector<MapStop> stops =
      page.type == CampaignType::SUPER ? page.stops(page.lastChapter()) : std::vector<MapStop>();
  return page_->type == CampaignType::NORMAL && areNormalStagesWon() && !isRefused(page) &&
         isInTable(stops, MapStop::Open, &MapStop::state);
}

// The first page loads and shows itself.
void MapWindow::loadState(Done loaded) {
  if (!hasOpened_) return loaded();
  world_.loadWorldMap(ifOk([this, loaded] {
    if (page_ && page_->load) return page_->load(loaded);
    loaded();
  }));
}

void MapWindow::showState() {
  if (std::exchange(hasOpened_, true)) updateChapter();
}

void MapWindow::choosePage(const MapPage& page, const Value& params) {
  const auto show = [this, &page, params] {
    // The page may have been lost while it was loading.
    if (!mayShow(page)) return choosePage(*pages_.front(), {});
    page_ = &page;
    tabs("pages")->highlight(std::ranges::find(pages_, page_) - pages_.begin());
    const int last = std::max(page.lastChapter(), 1);
    const int current = page.currentChapter ? page.currentChapter() : last;
    // A win that has opened a stage leads on to it.
    const bool leadsOn = tables::campaign->fightType(world_.newOpenCampaignId) == page.type;
    const int asked = leadsOn ? tables::campaign->chapter(world_.newOpenCampaignId)
                              : params["chapter"].toInt(current);
    turnTo(std::clamp(asked, 1, last), params["isStoneCampaign"] && !leadsOn);
    if (WindowManager::isReady(*this)) playGuide();
    if (isAtAskedStop_) after(0.3, [this, params] { openAskedStop(params); });
  };
  if (page.load && !params["is_loaded"]) return page.load(always(show));
  show();
}

void MapWindow::openAskedStop(const Value& params) {
  for (const MapStop& stop : page_->stops(chapter_)) {
    if (stop.id == params["campaignID"].toInt()) page_->open(stop, params);
  }
}

void MapWindow::turnTo(int chapter, bool isAtAskedStop) {
  isAtAskedStop_ = isAtAskedStop;
  showChapter(chapter);
  rememberPlace();
}

void MapWindow::afterCompleteOpenWindow() { rememberPlace(); }

// After a battle the map comes back as it was left. A stage that the player came for is open again.
void MapWindow::rememberPlace() {
  if (!page_ || isAtAskedStop_ || !WindowManager::isReady(*this)) return;
  WindowManager::get().addWindowHistory(name(),
                                        {{"chapter_type", page_->type}, {"chapter", chapter_}}, {});
}

void MapWindow::playGuide() {
  if (page_) stageGuide::playOnMap(*this);
}

void MapWindow::updateChapter() {
  if (page_) showChapter(chapter_);
}

void MapWindow::showChapter(int chapter) {
  const ChapterTable& chapters = *tables::chapter;
  if (std::exchange(chapter_, chapter) != chapter && !chapters.backdrop(chapter).empty()) {
    node<PageFrame>("background")->setBackdrop(chapters.backdrop(chapter));
  }
  setTexts({{"chapter_num", tr("TEAM_CHAPTER", chapter)},
            {"chapter_name",
             page_->chapterName ? page_->chapterName(chapter) : chapters.name(chapter)}});
  setShown({{"previous", chapter > 1},
            {"next", chapter < page_->lastChapter()},
            {"night", page_->type != CampaignType::NORMAL},
            {"signpost", true}});
  const auto hasNewsFrom = [this](int from, int to) {
    for (int other = from; other <= to; ++other) {
      if (page_->hasNewsIn && page_->hasNewsIn(other)) return true;
    }
    return false;
  };
  showRedPoint(*node("previous"), hasNewsFrom(1, chapter - 1));
  showRedPoint(*node("next"), hasNewsFrom(chapter + 1, page_->lastChapter()));
  for (size_t tab = 0; tab < pages_.size(); ++tab) {
    Button& button = tabs("pages")->tab(tab);
    showRedPoint(button, pages_[tab]->hasNews && pages_[tab]->hasNews());
    button.childByName("lock")->setVisible(isRefused(*pages_[tab]));
  }
  node("onwards")->setVisible(
      std::ranges::any_of(pages_, [this](const MapPage* page) { return leadsOnTo(*page); }));
  node("bar")->removeAllChildren();
  if (page_->makeBar) node("bar")->addChild(page_->makeBar(chapter));

  node("board")->removeAllChildren();
  const std::vector<MapStop> stops = page_->stops(chapter);
  for (size_t i = 0; i < stops.size(); ++i) {
    addStop(stops[i], static_cast<int>(i) + 1);
    if (i > 0) addTrail(stops[i - 1], stops[i]);
  }
  const auto current = std::ranges::find(stops, MapStop::Open, &MapStop::state);
  const auto left = std::ranges::find(stops, world_.oldCampaignId, &MapStop::id);
  if (current != stops.end()) {
    const bool arrives = current->id == world_.newOpenCampaignId && left != stops.end();
    addTraveller(*current, arrives ? &*left : nullptr);
  }
  world_.newOpenCampaignId = world_.oldCampaignId = 0;
}

void MapWindow::addStop(const MapStop& stop, int number) {
  BaseNode& isle = node("board")->add(make<BaseNode>(), 1);
  isle.loadRes("windows/campaign/stop");
  isle.setName("stage_" + std::to_string(number));
  isle.setAnchor(0.5f, isle.node("lawn")->position().y / isle.contentSize().height);
  isle.setPosition(stop.place);
  isle.setTexts({{"name", stop.name}});
  isle.setShown({{"stars", stop.stars && stop.state == MapStop::Won},
                 {"lock", stop.state == MapStop::Locked},
                 {"lantern", stop.state == MapStop::Won},
                 {"halo", stop.state == MapStop::Open}});
  showStars(isle, stop.stars.value_or(0));
  if (stop.prize) setItemBorder(*isle.node("prize"), stop.prize);

  Node& lawn = *isle.node("lawn");
  Sprite& ground = addPicture(lawn, stop.isle, {0.5f, 0.35f}, {}, -1);
  ground.setScale(0.92f);
  if (stop.state == MapStop::Locked) ground.setColor({176, 168, 204, 255});
  if (stop.guard && stop.state != MapStop::Won) {
    HeroAnimation& guard = lawn.add(makeMonsterFigure(stop.guard, 0.68f));
    guard.setPosition(28, -2);
    guard.flipX(true);
    if (stop.state == MapStop::Locked) guard.setMaskColor({0.5f, 0.46f, 0.66f, 1});
  }
  isle.node("halo")->run(highlightAnimation());
  // Each floats at its own pace.
  const double swing = 1.7 + 0.23 * (number % 4);
  if (stop.state != MapStop::Open) {
    lawn.run(forever(sequence(ease(Ease::SineInOut, moveBy(swing, {0, 5})),
                              ease(Ease::SineInOut, moveBy(swing, {0, -5})))));
  }
  onTap(isle, [this, stop] {
    isAtAskedStop_ = false;
    rememberPlace();
    page_->open(stop, {});
  });
}

// A string of lights, which burn as far as the player has come.
void MapWindow::addTrail(const MapStop& from, const MapStop& to) {
  const Point way = to.place - from.place;
  const int lights = static_cast<int>(std::hypot(way.x, way.y) / 22);
  const bool isLit = to.state != MapStop::Locked;
  for (int i = 1; i < lights; ++i) {
    const float share = static_cast<float>(i) / lights;
    const Point place{from.place.x + way.x * share,
                      from.place.y + way.y * eased(Ease::SineInOut, share)};
    addPicture(*node("board"), isLit ? "images/maps/light_on.png" : "images/maps/light_off.png",
               {0.5f, 0.5f}, place);
  }
}

// The player's own figure stands where the way goes on, and leaps there from a stage just won.
void MapWindow::addTraveller(const MapStop& stop, const MapStop* from) {
  Node& board = *node("board");
  Node& current = board.add(make<Node>(), 2);
  current.setName("current");
  current.setContentSize({140, 140});
  current.setAnchor(0.5f, 0.35f);
  current.setPosition(stop.place);
  Sprite& arrow = addPicture(current, "images/maps/pointer.png", {0.5f, 0}, {70, 142});
  arrow.run(newIconAnimation());

  const int avatar = static_cast<int>(selfPlayer().getMyCurrentAvatarID());
  constexpr int lamplighter = 10001001;
  HeroAnimation& traveller =
      board.add(makeMonsterFigure(tables::hero->has(avatar) ? avatar : lamplighter, 0.52f), 2);
  const Point goal = stop.place + travellerBeside;
  traveller.setPosition(from ? from->place + travellerBeside : goal);
  if (!from) return;
  const Point start = traveller.position(), rise{0, 150};
  traveller.run(sequence(delay(0.5), call([&traveller] { traveller.walk(true); }),
                         ease(Ease::SineInOut, bezierTo(0.9, start + rise, goal + rise, goal)),
                         call([&traveller] { traveller.idle(); })));
}

void MapWindow::driftClouds() {
  for (double seconds = 23; const Ref<Node>& cloud : node("clouds")->children()) {
    seconds += 7;
    cloud->run(forever(sequence(ease(Ease::SineInOut, moveBy(seconds, {220, 0})),
                                ease(Ease::SineInOut, moveBy(seconds, {-220, 0})))));
  }
}

bool hasMapNews() {
  return std::ranges::any_of(Registered<MapPage>::all(),
                             [](const MapPage& page) { return page.hasNews && page.hasNews(); });
}

const Registered<Feature> wayToMap{
    {.name = "map_window", .load = [](Done done) { model<WorldMap>().loadWorldMap(done); }}};

const Registered<HomeButton> mapButton{{.id = "campaign",
                                        .bar = HomeBar::Bottom,
                                        .order = 1000,
                                        .text = "CAMPAIGN",
                                        .picture = "images/icon/function/campaign.png",
                                        .feature = "map_window",
                                        .hasNews = hasMapNews}};

// A guide that goes on at home keeps the player there.
const Registered<ReopenAfterBattle> mapAfterBattle{
    {.names = {"map_window"}, .order = 15, .open = [](const SuspendedWindow& map, const Value&) {
       const int step = guideStep();
       if (!WindowManager::get().isWindowOpen("guide") ||
           (step >= GuideStoryType::GUIDE_FIGHT_3_END &&
            step <= GuideStoryType::GUIDE_MISSION_TWO)) {
         openWindow(map.name, map.params, map.opened);
       }
     }}};

}  // namespace

void updateChapter() {
  withWindow<MapWindow>("map_window", [](MapWindow& map) { map.updateChapter(); });
}

}  // namespace vyn
