#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/activities/centre/activity.h"
#include "game/home/daily_popup.h"
#include "game/home/home_button.h"
#include "game/state/player/summon_hero_params.h"
#include "game/tasks/sign_in/sign_in.h"
#include "game/tasks/sign_in/sign_in_partner_table.h"
#include "game/ui/rewards/dimmed.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// The window "sign_in": the month's awards, a stamp on each that was taken, and the hero of the
// month. Its params, each of which may be missing:
//
//   signResponse   the reply of SignIn::sign(), when the player has just been signed in
//   callback       called once it has closed
class SignInWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    heroPlace_ = node("hero")->position();
    onTap("sign_btn", [this] { signIn_.sign(ifOk([this](const Value& reply) { stamp(reply); })); });
  }

  void didOpen(const Value& params) override {
    if (params.has("signResponse")) stamp(params["signResponse"]);
  }
  void didClose(const Value&) override { callback_(); }

 private:
  void showState() override { update(); }

  void update() {
    const bool canSign = signIn_.canSign();
    setTexts({{"title", tr("SIGN_IN_MONTH", tr("MONTH_" + std::to_string(monthNumber())))},
              {"times", tr("SIGN_IN_TIMES", signIn_.signTimes)}});
    setShown({{"sign_btn", canSign}, {"signed", !canSign}});
    showHero();
    list("days")->show(signIn_.signAwards.items(),
                       [this](LayoutHost& cell, const Value& award, size_t index) {
                         showDay(cell, award, static_cast<int>(index) + 1);
                       });
  }

  int monthNumber() const { return std::clamp(signIn_.signMonth, 1, 12); }

  void showHero() {
    const int id = signIn_.signPartnerID;
    const SignInPartnerTable& table = *tables::signInPartner;
    const bool isKnown = !table.icon(id).empty();
    setShown({{"hero", isKnown}, {"hero_plate", isKnown}});
    if (!isKnown) return;
    Sprite& hero = *picture("hero");
    hero.setPicture(table.icon(id));
    hero.setPosition(heroPlace_ +
                     Point{static_cast<float>(table.x(id)), static_cast<float>(table.y(id))});
    const bool isSkin = signIn_.signPartnerIsSkin == 1 || table.isSkin(id) == 1;
    setTexts({{"hero_name", isSkin ? tables::item->name(id) : tables::hero->name(id)},
              {"hero_day", isSkin || signIn_.signHeroPos <= signIn_.signTimes
                               ? tr(isSkin ? "SIGN_IN_SKIN" : "SIGN_IN_HERO")
                               : tr("SIGN_IN_HERO_DAY", signIn_.signHeroPos)}});
  }

  void showDay(LayoutHost& cell, const Value& award, int day) {
    const bool isTaken = day <= signIn_.signTimes;
    cell.setTexts({{"day", day}});
    cell.setShown(
        {{"next", signIn_.canSign() && day == signIn_.signTimes + 1}, {"stamp", isTaken}});
    showRewards(*cell.node("icon"),
                {{award["award_item_id"].toInt(), award["award_item_num"].integer(1)}});
    setDimmed(*cell.node("icon"), isTaken);
  }

  // The awards are the player's already.
  void stamp(const Value& reply) {
    update();
    constexpr double seconds = 0.25;
    if (const Ref<LayoutHost> today =
            list("days")->cell(static_cast<size_t>(signIn_.signTimes - 1))) {
      Node& mark = *today->node("stamp");
      mark.setScale(2.5f);
      mark.run(ease(Ease::QuadIn, scaleTo(seconds, 1)));
    }
    after(seconds, [awards = reply["awards"]] {
      // The hero of the month is presented before the list.
      if (const Value hero = summonHeroParams(awards)) vyn::openWindow("summon_hero", hero);
      selfPlayer().showRewards(awards);
    });
  }

  SignIn& signIn_ = model<SignIn>();
  Point heroPlace_;
  Value callback_;
};
WINDOW(SignInWindow)

bool isSignDue() { return model<SignIn>().canSign(); }

const Registered<Feature> signInFeature{
    {.name = "sign_in", .load = [](Done done) { model<SignIn>().loadSignInfo(std::move(done)); }}};

const Registered<HomeButton> signInButton{{.id = "sign_in",
                                           .bar = HomeBar::Left,
                                           .order = 10,
                                           .text = "SIGN_IN_TITLE",
                                           .picture = "images/icon/function/sign_in.png",
                                           .hasNews = isSignDue}};

// The day's first visit signs the player in automatically.
void greetWithSignIn(const Value& next) {
  Scene& home = *director().runningScene();
  const auto goOn = [next, &home] {
    if (home.isRunning()) next();
  };
  const auto open = [next, &home](const Value& reply) {
    if (home.isRunning()) openWindow("sign_in", {{"signResponse", reply}, {"callback", next}});
  };
  model<SignIn>().loadSignInfo({home, [next, open, goOn, &home] {
                                  if (!isSignDue()) return void(next());
                                  model<SignIn>().sign(doneIfOk(home, open, goOn));
                                }});
}
const Registered<DailyPopup> signInGreeting{{DailyPopup::SignIn, greetWithSignIn}};

// -- Its page in the activity centre

const Registered<Activity> signInPage{
    {.id = Activities::DailySignIn,
     .entries = {{.text = "SIGN_IN_OPEN",
                  .feature = "sign_in",
                  .hasNews = [](const ActivityFacts&) { return isSignDue(); }}},
     .status = [](const Value&) { return tr("SIGN_IN_TIMES", model<SignIn>().signTimes); }}};

}  // namespace
}  // namespace vyn
