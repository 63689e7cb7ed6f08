#include "game/social/friends/player_row.h"
#include "game/social/friends/social_system.h"
#include "game/social/friends/social_views.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

constexpr int secondsForAnswer = 30;

std::string fightModeText(int mode) {
  return tr(mode == FriendFightMode::EqualFooting ? "FRIEND_FIGHT_EQUAL" : "FRIEND_FIGHT_OWN");
}

std::string fightRoundsText(int rounds) {
  return tr(rounds > 1 ? "FRIEND_FIGHT_BEST_OF_THREE" : "FRIEND_FIGHT_ONE_ROUND");
}

// The window "social_system_select_mode" {friend}: the terms of a challenge.
class FriendFightTermsWindow : public BaseWindow {
  static constexpr int modes[] = {FriendFightMode::OwnStrength, FriendFightMode::EqualFooting};
  static constexpr int rounds[] = {1, 3};

  void willOpen(const Value& params) override {
    showPlayerRow(*this, params["friend"], {.opensCard = false});
    tabs("modes")->setTabs({fightModeText(modes[0]), fightModeText(modes[1])}, [this](size_t tab) {
      setTexts({{"about", tr(tab == 0 ? "FRIEND_FIGHT_OWN_TIP" : "FRIEND_FIGHT_EQUAL_TIP")}});
    });
    tabs("rounds")->setTabs({fightRoundsText(rounds[0]), fightRoundsText(rounds[1])},
                            [](size_t) {});
    tabs("modes")->choose(0);
    tabs("rounds")->choose(0);
    onTap("challenge_btn", [this, params] {
      model<SocialSystem>().compare({{"player_id", params["friend"]["player_id"]},
                                     {"mode", modes[*tabs("modes")->chosen()]},
                                     {"rounds", rounds[*tabs("rounds")->chosen()]}},
                                    ifOk([this, params] {
                                      vyn::openWindow("social_system_waiting", params);
                                      close();
                                    }));
    });
  }
};
WINDOW(FriendFightTermsWindow)

// The window "social_system_waiting" {friend}: until the friend has answered.
class FriendFightWaitingWindow : public BaseWindow, public ChallengeView {
  void willOpen(const Value& params) override {
    showPlayerRow(*this, params["friend"], {.opensCard = false});
    countdown("state", serverTime().getServerTime() + secondsForAnswer,
              {.text = "FRIEND_FIGHT_WAITING", .style = DurationStyle::Clock, .ended = [this] {
                 endWith("FRIEND_FIGHT_NO_ANSWER");
               }});
    onTap("close_btn", [this, id = params["friend"]["player_id"]] {
      if (isWaiting_) model<SocialSystem>().rejectFriendFight({{"player_id", id}});
      close();
    });
  }

  void setHasRefusedShow() override { endWith("FRIEND_FIGHT_REFUSED"); }

  void endWith(const char* text) {
    isWaiting_ = false;
    stopCountdown("state");
    setTexts({{"state", tr(text)}, {"close_btn", tr("OK")}});
  }

  bool isWaiting_ = true;
};
WINDOW(FriendFightWaitingWindow)

// The window "social_system_mode_info" {player_info, mode, rounds}: a friend's challenge. With a
// `record_id` it says that the friend has accepted the player's own.
class FriendFightOfferWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    closeWindow("social_system_waiting");
    closeWhenStale();  // a challenge is accepted once
    mode_ = params["mode"].toInt();
    recordID_ = params["record_id"].integer();
    const Value who{{"player_id", params["player_info"]["player_id"]}};
    showPlayerRow(*this, params["player_info"], {.opensCard = false});
    setTexts({{"state", tr(recordID_ ? "FRIEND_FIGHT_ACCEPTED" : "FRIEND_FIGHT_CHALLENGED")},
              {"terms", fightModeText(mode_) + ", " + fightRoundsText(params["rounds"].toInt())}});
    onTap("close_btn", [this, who] {
      if (!recordID_) social_.rejectFriendFight(who);
      close();
    });
    onTap("accept_btn", [this, who] {
      if (recordID_) return watch();
      social_.acceptFrientFight(who, ifOk([this](const Value& reply) {
                                  recordID_ = reply["record_id"].integer();
                                  watch();
                                }));
    });
  }

  void watch() {
    social_.startBattle(recordID_, ifOk([this](const Value& reply) {
                          if (!social_.canShowRound(reply)) return toast(tr("SERIES_NO_REPORT"));
                          auto& history = social_.retainHistoryTmp;
                          history = WindowManager::get().getWindowHistory();
                          std::erase_if(history, [](const WindowManager::Entry& entry) {
                            return entry.name != "social_system";
                          });
                          vyn::openWindow("region_arena_loading",
                                          social_.setBattleParams(reply, 1, mode_));
                          close();
                        }));
  }

  SocialSystem& social_ = model<SocialSystem>();
  int mode_ = 0;
  int64_t recordID_ = 0;
};
WINDOW(FriendFightOfferWindow)

}  // namespace
}  // namespace vyn
