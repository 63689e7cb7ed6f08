#include "game/activities/centre/activities_table.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/centre/award_list.h"
#include "game/activities/centre/welfare.h"
#include "game/home/daily_popup.h"
#include "game/home/home_button.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

// The gifts of a player's first days, in windows of their own that greet the player at home.
namespace vyn {
namespace {

// An activity's picture, text and awards. The param `callback` is called once it has closed.
class LoginGiftWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    listen(event::MAIN_TOP_ACTIVITIES, *this, [this](const Event&) { update(); });
  }
  void didClose(const Value&) override { callback_(); }

 protected:
  void showActivity(int activity) {
    activity_ = activity;
    const ActivitiesTable& table = *tables::activities;
    if (!table.res(activity).empty()) picture("picture")->setPicture(table.res(activity));
    setTexts({{"subtitle", table.title(activity)}, {"rules", table.desc(activity)}});
    update();
    scrollToOpenAward(*list("awards"), activity);
  }

 private:
  void update() {
    showAwardList(*this, activity_, [this] { update(); });
    model<Welfare>().refreshWalfareRedMark();
  }

  int activity_ = 0;
  Value callback_;
};

// -- The welfare activities

std::vector<int> openWelfare() {
  std::vector<int> open;
  for (const Value& record : activityList().getActivitiesList()) {
    const int id = activityOf(record);
    if (tables::activities->walfareShow(id) == 1 && activityList().isActivityOpen(id)) {
      open.push_back(id);
    }
  }
  return open;
}

// The window "walfare_activities": a tab for each of them.
class WalfareActivitiesWindow : public LoginGiftWindow, public WelfareView {
 public:
  void willOpen(const Value& params) override {
    LoginGiftWindow::willOpen(params);
    std::vector<std::string> names;
    for (int id : activities_) names.push_back(tables::activities->name(id));
    TabBar& bar = *tabs("pages");
    bar.look.size.width = 240;
    bar.setTabs(names, [this](size_t tab) {
      showActivity(activities_[tab]);
      model<Welfare>().setSeen(activities_[tab]);
    });
    if (!activities_.empty()) bar.choose(0);
  }

  void updateRedMark() override {
    const std::vector<Ref<Button>>& all = tabs("pages")->tabs();
    for (size_t i = 0; i < all.size(); ++i) {
      constexpr Point inside{-18, -18};  // the bar cuts off what sticks out
      showRedPoint(*all[i], model<Welfare>().isMarked(activities_[i]), inside);
    }
  }

 private:
  const std::vector<int> activities_ = openWelfare();
};
WINDOW(WalfareActivitiesWindow)

const Registered<HomeButton> welfareButton{
    {.id = "walfare_activities",
     .bar = HomeBar::Right,
     .order = 5,
     .text = "WELFARE_TITLE",
     .picture = "images/icon/function/gifts.png",
     .isShown = [] { return !openWelfare().empty(); },
     .hasNews = [] { return model<Welfare>().walfareRedMark(); }}};

// -- Seven days, one after the other

// The window "seven_day_login". It ignores the record in its params, as the model has it already.
class SevenDayLoginWindow : public LoginGiftWindow {
 public:
  void willOpen(const Value& params) override {
    LoginGiftWindow::willOpen(params);
    setTexts({{"title", tables::activities->name(Activities::SevenDayLogin)}});
    showActivity(Activities::SevenDayLogin);
  }
};
WINDOW(SevenDayLoginWindow)

bool isDayWaiting(const Value& record) {
  return record["details"]["award_id"].integer() < record["details"]["login_day"].integer();
}

const Registered<HomeButton> sevenDayButton{
    {.id = "seven_day_login",
     .bar = HomeBar::Right,
     .order = 6,
     .text = "SEVEN_DAY_LOGIN_TITLE",
     .picture = "images/activities/sign_week.png",
     .isShown = [] { return activityList().isActivityOpen(Activities::SevenDayLogin); },
     .hasNews =
         [] { return isDayWaiting(activityList().getActivityInfo(Activities::SevenDayLogin)); }}};

// -- As the day's greetings

// Reloads an open activity, and shows its window if the new record passes the test.
auto greeting(int activity, const char* window, bool (*isDue)(const Value& record)) {
  return [=](const Value& next) {
    if (!activityList().isActivityOpen(activity)) return void(next());
    Scene& home = *director().runningScene();
    const auto goOn = [=, &home] {
      if (home.isRunning()) next();
    };
    const auto greet = [=, &home](const Value& record) {
      if (!isDue(record)) return goOn();
      if (home.isRunning()) openWindow(window, {{"response", record}, {"callback", next}});
    };
    activityList().loadSingleActivity(activity, doneIfOk(home, greet, goOn));
  };
}

const Registered<DailyPopup> welfareGreeting{
    {DailyPopup::Welfare,
     greeting(Activities::NewSevenDayLogin, "walfare_activities", isOpenRecord)}};
const Registered<DailyPopup> sevenDayGreeting{
    {DailyPopup::SevenDayLogin,
     greeting(Activities::SevenDayLogin, "seven_day_login", isDayWaiting)}};

}  // namespace

void onOpenSevenDayLogin() {
  const bool isLed =
      WindowManager::get().isWindowOpen("guide") || guideStep() < GuideStoryType::GUIDE_END;
  if (isLed) return;
  const Value nothingFollows = [] {};
  if (activityList().isActivityOpen(Activities::NewSevenDayLogin)) {
    greeting(Activities::NewSevenDayLogin, "walfare_activities", isOpenRecord)(nothingFollows);
  } else {
    greeting(Activities::SevenDayLogin, "seven_day_login", isDayWaiting)(nothingFollows);
  }
}

}  // namespace vyn
