#include "game/tasks/sign_in/sign_in.h"

#include "base/requests/push.h"
#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "game/activities/centre/activity_marks.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/player/missing_rewards.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

MODEL(SignIn)

static const OnPush signInAtLogin{Push::LoginPart, mid::LOAD_SIGN_INFO, [](const Value& info) {
                                    model<SignIn>().loadSignInfoEvent(info);
                                  }};

void SignIn::onRegister() {
  registerEvent(event::NEW_DAY, [this](const Event&) {
    once_.forget();
    setSignIn(0);
  });
}

void SignIn::loadSignInfoEvent(const Value& info) {
  signAwards = info["awards"];
  signPartnerID = info["partner_id"].toInt();
  signTimes = info["sign_times"].toInt();
  signMonth = info["month"].toInt();
  signPartnerIsSkin = info["is_skin"].toInt();

  constexpr int heroAward = -1;  // as an item's type
  const auto hero = std::ranges::find_if(signAwards.items(), [](const Value& award) {
    const int id = award["award_item_id"].toInt();
    return tables::item->type(id) == heroAward || tables::hero->has(id);
  });
  if (hero != signAwards.end()) signHeroPos = static_cast<int>(hero - signAwards.begin()) + 1;

  once_.setLoaded();
  setSignIn(info["is_signed"].toInt());
}

void SignIn::sign(Done done) {
  ask(mid::SIGN, Value::record())
      .grant("awards", Show::ByCaller)
      .onOk(reloadIfRewardsMissing)
      .onOk([this](const Value& reply) {
        signTimes = reply["sign_times"].toInt(signTimes + 1);
        setSignIn(1);
        activityMarks().refreshRedMark();
      })
      .then(std::move(done));
}

void SignIn::setSignIn(int value) {
  isSigned = value;
  model<BottomMarks>().refreshActivityRedMark();
}

}  // namespace vyn
