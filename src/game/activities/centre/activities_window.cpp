#include "base/assets/asset_download.h"
#include "base/assets/preload.h"
#include "base/names/constants.h"
#include "base/phone/identity.h"
#include "base/pictures/sprite_loader.h"
#include "engine/files/files.h"
#include "game/activities/announce/activity_board_detail.h"
#include "game/activities/announce/notice_board.h"
#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_centre.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_guide.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/activity_marks.h"
#include "game/activities/centre/activity_page.h"
#include "game/activities/centre/activity_records.h"
#include "game/activities/centre/activity_time.h"
#include "game/activities/centre/event_model.h"
#include "game/home/home_button.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/DefaultImageType.h"
#include "names/event.h"

namespace vyn {
namespace {

constexpr double slideSeconds = 0.3;
constexpr const char* commonBackground = "images/main_scene.png";

// -- Which activities are listed

bool checkIsOpen(const Value& record) {
  return isPermanent(record) ? isOpenRecord(record) : record["days"].integer() > 0;
}

// A permanent activity is removed when it has nothing more to give, or the player's time is up.
bool isUsedUp(int id, const Value& details) {
  if (hasValue(details["is_awarded"], 1)) {
    return id != Activities::SevenLogin && id != Activities::SmallMonthCard &&
           id != Activities::MonthCard;
  }
  if (areAllClaimed(details["is_awards"])) return true;
  if (!details.has("start_time") || id == Activities::SevendayGoal) return false;
  const int64_t daysOfGrace =
      id == Activities::PointExchange ? tables::activities->cutOffTime(id) : 0;
  return details["end_time"].integer() + daysOfGrace * OneDaySec <= serverTime().getServerTime();
}

// An activity stays listed a day after its end. Then it is forgotten, so that its next run is new.
bool hasVanished(const Value& record) {
  const int id = activityOf(record);
  if (!ActivityList::isLevelReached(id)) return true;
  if (isPermanent(record)) return isUsedUp(id, record["details"]);
  if (serverTime().getServerTime() - record["end_time"].integer() < OneDaySec) return false;
  ActivitiesIds& seen = db::record<ActivitiesIds>();
  if (seen.isActivityExist(selfPlayer().playerID, id)) {
    seen.deleteActivitiesId(selfPlayer().playerID, id);
  }
  return true;
}

// When each activity runs, and whether it is open.
using Schedule = std::map<int, std::tuple<int64_t, int64_t, bool>>;
Schedule scheduleOfActivities() {
  Schedule schedule;
  for (const Value& record : activityList().getActivitiesList()) {
    const ActivityTime time = ActivityTime::of(record);
    schedule[activityOf(record)] = {time.start, time.end, isOpenRecord(record)};
  }
  return schedule;
}

// When its cell next changes: with a start, an end, or the turn of the game's day.
int64_t nextChangeOf(const Value& record) {
  const int64_t now = serverTime().getServerTime();
  int64_t next = now + OneDaySec - serverTime().getSecondsOfDay();
  const ActivityTime time = ActivityTime::of(record);
  for (int64_t moment : {time.start, time.end, time.end + OneDaySec}) {
    if (moment > now) next = std::min(next, moment);
  }
  return next;
}

// -- The cells of both lists. The chosen one is larger, so what lies on it moves.

void setClick(LayoutHost& cell, bool isChosen) {
  struct Place {
    const char* node;
    Point chosen, other;
  };
  static constexpr Place places[] = {{"bg_time", {219, 40}, {193, 48}},
                                     {"red_point", {215, 104}, {190, 98}},
                                     {"icon_1", {20, 110}, {20, 102}},
                                     {"icon_2", {20, 110}, {20, 102}},
                                     {"title", {106, 14}, {95, 20}}};
  cell.setShown({{"bg_click", isChosen}, {"block", !isChosen}});
  for (const Place& place : places) {
    if (Ref<Node> node = cell.nodeByName(place.node)) {
      node->setPosition(isChosen ? place.chosen : place.other);
    }
  }
}

// On the device, or still to be fetched.
bool isGamePicture(const std::string& path) {
  return files().exists(path) || !AssetDownload::get().isFileExist(path);
}

// Most activities have only their sign, on the common plates.
void addCellPictures(LayoutHost& cell, int id) {
  const std::string stem = "images/activities/" + std::to_string(id);
  auto add = [&](const char* holder, const std::string& path, int kind, Point anchor) {
    const std::string shown = isGamePicture(path) ? path : std::string(placeholderOf(kind));
    Node& picture = cell.node(holder)->add(make<SpriteLoader>(shown, kind), -1);
    picture.setAnchor(anchor);
    picture.setPosition(0, 0);
  };
  add("container", stem + ".png", DefaultImageType::ACTIVITIY_ICON, {0, 0});
  add("bg_click", stem + "_0.png", DefaultImageType::ACTIVITIY_ICON_CLICK, {0, 0.5f});
  cell.picture("sign")->setPicture(ActivityPage::signOf(id));
}

// For the cells that are in view.
void forEachCell(CellList& list, size_t count,
                 const std::function<void(LayoutHost&, size_t)>& deed) {
  for (size_t i = 0; i < count; ++i) {
    if (const Ref<LayoutHost> cell = list.cell(i)) deed(*cell, i);
  }
}

// The window "activities", the activity centre: the list of activities at the right with the page
// of the chosen one, and on a second tab the notice board. Its param `default_table_id` says which
// activity is shown first.
class ActivitiesWindow : public BaseWindow, public ActivityCentre {
 public:
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.back = [this] { leave(); }});
    onTap("activity_btn", [this] { switchTo(Tab::Activity); });
    onTap("board_btn", [this] { loadBoard(); });
    listen(event::MAIN_SCENE_BOTTOM_NOTIFY, *this, [this](const Event&) { showMarks(); });
    for (const char* name : {"activity_show_png", "board_show_png", "right_container"}) {
      homes_[name] = node(name)->position();
    }
    activityMarks().refreshSoon();
    follow(activityList());
    // Whatever was done in a window above may count for the page, such as crystals spent.
    listen(event::ECONOMY_AFTER, *this, [this](const Event&) { mayHaveCounted_ = true; });
    listen(event::WINDOW_DID_CLOSE, *this, [this](const Event&) {
      if (chosen_ != 0 && std::exchange(mayHaveCounted_, false))
        activityList().reloadQuietly(chosen_);
    });
    switchTo(Tab::Activity);
    wanted_ = params["default_table_id"].toInt(anyActivity);
    rightLayout();
    playWindowAction();
    serverTime().every(1, *this, [this] {
      // The number of activities doesn't tell whether a new round has begun, so the schedules are
      // compared. The day counts too: at midnight "tomorrow" becomes "today".
      const int64_t now = serverTime().getServerTime();
      if (now < listedUntil_ && calendarDay(now) == listedOn_ &&
          scheduleOfActivities() == schedule_)
        return;
      refreshRedMark();
      rightLayout();
    });
  }

  void showState() override {
    closeWithEvent();
    if (pages_.contains(chosen_)) pages_.at(chosen_)->update();
  }

  void didOpen(const Value&) override {
    hasOpened_ = true;
    playGuide();
  }

  void willClose(const Value&) override {
    for (const auto& [id, page] : pages_) page->hide();
  }

  void didClose(const Value&) override {
    const bool guideGoesOn = ActivityGuide::finish();
    dispatchEvent(event::REFRESH_MAINSCENE_LEFT_LIVE2D);
    Value params = Value::record();
    if (guideGoesOn) params.set("quickAction", true);
    dispatchEvent(event::MAIN_SCENE_ACTION_START, {{"params", params}});
    closeWindow("asset_wnd");  // an activity's window may have left it open
  }

  void playGuide() override {
    if (hasOpened_) guide_.play(chosen_ != 0, [this] { return cellInView(Activities::NEW_DATE); });
  }

  void rightLayout() override {
    closeWithEvent();
    for (const auto& [id, page] : std::exchange(pages_, {})) page->hide();
    listed_.clear();
    listedUntil_ = nextChangeOf({});
    listedOn_ = calendarDay(serverTime().getServerTime());
    const Ref<Node> parent = node("left_container");
    for (const Value& record : activityList().getActivitiesList()) {
      const int id = activityOf(record);
      if (!ActivityPage::exists(id) || pages_.contains(id)) continue;
      if (!checkIsOpen(record) || hasVanished(record)) continue;
      pages_[id] = make<ActivityPage>(id, parent);
      listed_.push_back(id);
      listedUntil_ = std::min(listedUntil_, nextChangeOf(record));
    }
    schedule_ = scheduleOfActivities();
    list("right_list_container")->show(listed_, [this](LayoutHost& cell, int id) {
      initRightCell(cell, id);
    });
    if (pages_.contains(chosen_)) return showPage(chosen_);
    if (chosen_ != 0) wanted_ = anyActivity;
    chooseWanted();
  }

  void leftLayout(int position) override {
    const int id = activityOf(nth(activityList().getActivitiesList(), position));
    hideOthers(id);
    showPage(id);
  }

  void refreshRedMark() override { activityMarks().refreshRedMark(); }

  void updateActivityRedMark(int activity) override {
    forEachCell(*list("right_list_container"), listed_.size(), [&](LayoutHost& cell, size_t i) {
      if (activity == 0 || activity == listed_[i]) showMark(cell, listed_[i]);
    });
  }

  void updateRightCell(int activity) override {
    if (pages_.contains(activity)) refreshRedMark();
  }

 private:
  enum class Tab { Activity, Board };
  static constexpr int anyActivity = -1;

  // -- The activities

  void chooseWanted() {
    const auto wanted = std::ranges::find_if(listed_, [this](int id) {
      return (wanted_ == anyActivity || wanted_ == id) && id != Activities::IdrellSkin;
    });
    if (wanted == listed_.end()) return showPage(0);
    const int id = *wanted;
    if (wanted_ == id) cellInView(id);
    showPage(id);
    setOpened(id);
  }

  void initRightCell(LayoutHost& cell, int id) {
    addCellPictures(cell, id);
    const ActivityTime time = ActivityTime::of(activityList().getActivityInfo(id));
    cell.setTexts(
        {{"name", tables::activities->name(id)}, {"activity_time", time.createTimeTxt()}});
    cell.setShown({{"bg_time", !time.isForever && !time.isFinished()},
                   {"icon_1", time.isForever},
                   {"icon_2", time.isFinished()}});
    if (!cell.node("bg_time")->visible()) cell.node("heading")->setPosition(0, -13);
    if (time.isFinished()) {
      for (const char* part : {"container", "bg_click"}) GrayNode(*cell.node(part));
    }
    setClick(cell, id == chosen_);
    showMark(cell, id);
    onCellTap(cell, [this, id] { tapActivity(id); });
  }

  static void onCellTap(LayoutHost& cell, std::function<void()> action) {
    cell.onTap("container", std::move(action), {.swallow = false, .limit = {unlimited, 20}});
  }

  void tapActivity(int id) {
    setOpened(id);
    hideOthers(id);
    if (id != chosen_) showPage(id);
    if (id == Activities::FBDianZan) FBDianZan();
    if (id == Activities::NEW_DATE) playGuide();
  }

  static void setOpened(int id) {
    activityList().reloadQuietly(id);  // actions elsewhere may have counted for it
    if (activityMarks().getRedMarkMap(id).state == 0) return;
    activityMarks().clearRedMarkState(id, ActivityMarks::Opened);
  }

  void hideOthers(int kept) {
    for (const auto& [id, page] : pages_) {
      if (id != kept) page->hide();
    }
  }

  // When an event's next phase or round begins, closes what the player has opened from its page.
  void closeWithEvent() {
    if (chosen_ == 0) return;
    const BaseModel::Standing now = EventModel::standingOf(chosen_);
    if (!std::exchange(standing_, now).isSameAs(now)) closeAboveSoon(now.news);
  }

  // Shows no page for an activity that isn't listed.
  void showPage(int id) {
    chosen_ = pages_.contains(id) ? id : 0;
    standing_ = EventModel::standingOf(chosen_);
    forEachCell(*list("right_list_container"), listed_.size(),
                [this](LayoutHost& cell, size_t i) { setClick(cell, listed_[i] == chosen_); });
    node("left_container")->removeAllChildren();
    if (chosen_ == 0) return picture("bg_activity")->setPicture(commonBackground);
    // A slow download must not draw its page over one that was chosen since.
    preloadActivitiesByTableID(std::to_string(id), Done(*this, [this, id] {
                                 if (id == chosen_ && WindowManager::isReady(*this)) drawPage();
                               }));
  }

  void drawPage() {
    const std::string own = format("windows/activities/%d/%d_bg.png", chosen_, chosen_);
    const bool hasOwn = files().exists(own);
    picture("bg_activity")->setPicture(hasOwn ? own : commonBackground);
    Node& container = *node("left_container");
    container.removeAllChildren();
    container.setPosition(hasOwn ? 0 : ActivityPage::noBackgroundX, 0);
    pages_.at(chosen_)->show(!hasOwn);
    playGuide();
  }

  // Empty for an activity that isn't listed.
  Ref<Node> cellInView(int id) {
    const auto found = std::ranges::find(listed_, id);
    if (found == listed_.end()) return {};
    CellList& cells = *list("right_list_container");
    const auto index = static_cast<size_t>(found - listed_.begin());
    cells.scrollToEntry(index);
    const Ref<LayoutHost> cell = cells.cell(index);
    return cell ? cell->node("container") : Ref<Node>();
  }

  // -- Red marks

  static void showMark(LayoutHost& cell, int id) {
    cell.setShown({{"red_point", activityMarks().getRedMarkMap(id).state != 0}});
  }

  void showMarks() {
    auto mark = [this](const std::string& tab, bool isOn) {
      for (const char* look : {"_btn", "_show_png"}) {
        node(tab + look)->find("red_point")->setVisible(isOn);
      }
    };
    mark("activity", activityMarks().getActivityRedMark());
    mark("board", activityMarks().getBoardRedMark());
    updateActivityRedMark(0);
  }

  // -- The notice board

  void loadBoard() {
    if (isSwitching_ || ActivityGuide::isRunning()) return;
    if (notices_.empty()) boardLayout();
    if (notices_.empty()) return toast(tr("ACTIVITIES_BOARD_NONE"));
    switchTo(Tab::Board);
  }

  void boardLayout() {
    notices_ = model<NoticeBoard>().getBoardInfoList();
    if (notices_.empty()) return;
    list("board_item_container")->showCount(notices_.size(), [this](LayoutHost& cell, size_t i) {
      cell.setTexts({{"title", notices_[i].title}, {"date", notices_[i].start_date}});
      showNoticeState(cell, i);
      onCellTap(cell, [this, i] {
        if (i != shownNotice_) showNotice(i);
      });
    });
    showNotice(0);
  }

  void showNoticeState(LayoutHost& cell, size_t index) {
    setClick(cell, index == shownNotice_);
    cell.setShown({{"red_point", !model<NoticeBoard>().isRead(notices_[index])}});
  }

  void showNotice(size_t index) {
    shownNotice_ = index;
    Node& container = *node("board_detail_container");
    container.removeAllChildren();
    container.addChild(make<ActivityBoardDetail>(notices_[index]));
    model<NoticeBoard>().setRead(notices_[index]);
    forEachCell(*list("board_item_container"), notices_.size(),
                [this](LayoutHost& cell, size_t i) { showNoticeState(cell, i); });
    refreshRedMark();
  }

  // -- Tabs, coming and going

  void switchTo(Tab tab) {
    if (std::exchange(isSwitching_, true)) return;
    const bool isBoard = tab == Tab::Board;
    setShown({{"left_container", !isBoard},
              {"right_list_container", !isBoard},
              {"bg_activity", !isBoard},
              {"board_item_container", isBoard},
              {"board_detail_container", isBoard},
              {"bg_board", isBoard}});
    const std::string coming = isBoard ? "board" : "activity",
                      going = isBoard ? "activity" : "board";
    const Point aside{160, 0};

    node(coming + "_btn")->setVisible(false);
    Node& chosen = slideIn(coming + "_show_png", aside);
    chosen.setVisible(true);
    chosen.setScale(0.5f);
    chosen.run(scaleTo(slideSeconds, 1));
    node(going + "_show_png")
        ->run(sequence(together(moveBy(slideSeconds, aside), scaleTo(slideSeconds, 0.5f)), hide()));
    Node& other = *node(going + "_btn");
    other.setVisible(true);
    other.cascadeOpacityBelow();
    other.setOpacity(0);
    other.run(sequence(fadeIn(slideSeconds), call([this] { isSwitching_ = false; })));
    slideIn("right_container", {-376, 0});
  }

  Node& slideIn(const std::string& name, Point from) {
    Node& moved = *node(name);
    const Point home = homes_.try_emplace(name, moved.position()).first->second;
    moved.stopActions();
    moved.setPosition(home + from);
    moved.run(moveTo(slideSeconds, home));
    return moved;
  }

  void playWindowAction() {
    slideIn("top_sidebar", {0, 52});
    slideIn("left_side", {1280, 0});
  }

  void leave() {
    if (ActivityGuide::mayClose(chosen_ != 0)) close();
  }

  std::vector<int> listed_;
  int64_t listedUntil_ = 0, listedOn_ = 0;  // a moment, and a day of the player's calendar
  Schedule schedule_;                       // when the list was built
  std::map<int, Ref<ActivityPage>> pages_;  // of those listed
  int wanted_ = anyActivity;                // while none is chosen
  int chosen_ = 0;
  BaseModel::Standing standing_;  // of the chosen one, when it was last looked at
  bool mayHaveCounted_ = false;

  std::vector<NoticeBoard::Notice> notices_;  // as they were when the tab was first opened
  size_t shownNotice_ = 0;

  std::map<std::string, Point> homes_;  // of the nodes that slide
  bool isSwitching_ = false, hasOpened_ = false;
  ActivityGuide guide_{*this};
};

WINDOW(ActivitiesWindow)

// The list's data may be minutes old. If it can't be reloaded, it is shown as it is.
const Registered<Feature> centreFeature{
    {.name = "activities",
     .load = [](Done done) { activityList().loadActivities(std::move(done)); },
     .opensAnyway = true}};

const Registered<HomeButton> centreButton{{.id = "activities",
                                           .bar = HomeBar::Right,
                                           .text = "ACTIVITIES_TEXT2",
                                           .picture = "images/icon/function/activities.png",
                                           .hasNews = [] { return activityMarks().isRedMark(); }}};

}  // namespace
}  // namespace vyn
