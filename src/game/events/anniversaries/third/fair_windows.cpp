#include "base/names/constants.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "base/windows/music.h"
#include "game/activities/centre/award_list.h"
#include "game/events/anniversaries/third/fair.h"
#include "game/events/anniversaries/third/third_anniversary.h"
#include "game/events/anniversaries/third/third_tables.h"
#include "game/events/common/loaded_ranking.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/typed_text.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// "third_anni_main": the fair ground, with the guest of the day in its middle.
class ThirdAnniMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.rule = "THIRD_ANNI_RULE", .ruleTitle = "THIRD_ANNI_TITLE"});
    follow(fair_);
    countdown(
        "time", fair_.period().end,
        {.text = "THIRD_ANNI_ENDS", .style = DurationStyle::TwoUnits, .atZero = AtZero::Close});
    onTap("boss_btn", [this] { openWindow("third_anniversary_boss"); });
    onTap("hammer_btn", [this] { openWindow("third_diglett_main"); });
    onTap("wish_btn", [this] { openWindow("third_anni_wish"); });
    onTap("bag_btn", [this] { openBags(); });
    onTap("mission_btn", [this] { fair_.loadMissionInfo(ifOk([this] { openMissions(); })); });
    onTap("diary_btn", [this] { openWindow("third_anni_diary"); });
    playMusic(*this, "third_fair_bgm");
  }

  void showState() override {
    const int boss = fair_.getBossID();
    if (std::exchange(shownBoss_, boss) != boss) showStageModel(*node("guest"), {}, boss, 1.2f);
    showNews(*this, fair_.news());
  }

  // -- Three bags, of which one may be opened each day

  void openBags() {
    const auto bags = [this] {
      const std::string wait =
          tr(fair_.isPlayedTomorrow() ? "THIRD_ANNI_BAG_TOMORROW" : "ACTIVITY_NO_MORE");
      std::vector<BoardCell> cells;
      for (int bag = 1; bag <= fair::bags; ++bag) {
        const bool isOpened = fair_.openedBag() == bag;
        cells.push_back({.id = bag,
                         .reward = {.picture = format("windows/activities/1408/bag_%d.png", bag)},
                         .name = tr(format("THIRD_ANNI_BAG_%d", bag)),
                         .lock = fair_.openedBag() != 0 && !isOpened ? wait : "",
                         .isDone = isOpened});
      }
      return cells;
    };
    openBoard(
        *this,
        {.title = "THIRD_ANNI_BAGS",
         .note =
             [this] {
               return tr(fair_.openedBag() == 0 ? "THIRD_ANNI_BAG_NOTE" : "THIRD_ANNI_BAG_OPENED");
             },
         .follows = &fair_,
         .window = "third_anni_bags"},
        {.cells = bags,
         .tap = [this](const BoardCell& bag,
                       Done done) { fair_.getLuckybagAward(bag.id, std::move(done)); },
         .cell = "windows/activities/1408/bag",
         .columns = fair::bags});
  }

  void openMissions() {
    openClaims(
        *this,
        {.title = "THIRD_ANNI_MISSIONS",
         .follows = &fair_,
         .load = [this](Done loaded) { fair_.loadMissionInfo(std::move(loaded)); },
         .window = "third_anni_missions"},
        {.rows = [this] { return claimsOf(fair_.activity, "third_anni_missions"); },
         .claim = [this](const Claim& row,
                         Done done) { fair_.getMissionReward(row.id - fair::missions, done); },
         .readyFirst = true});
  }

  ThirdAnniversaryModel& fair_ = model<ThirdAnniversaryModel>();
  int shownBoss_ = 0;
};
WINDOW(ThirdAnniMainWindow)

// "third_anni_wish": a wish takes a coin. Others' wishes float on the water, the player's too.
class ThirdAnniWishWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(fair_);
    node<EditBox>("wish")->setMaxLength(tables::misc->activityAnniversaryWishWordLimit);
    onTap("btn_wish", [this] { makeWish(); });
    onTap("btn_coin", [this] { fair_.getWishingCoin(); });
    every(1, [this] { showCoinsThere(); });
  }

  void didOpen(const Value&) override { loadWishes(); }

  void showState() override {
    setTexts({{"coins", fair_.wishingCoins()}});
    showCoinsThere();
    showNextGift();
    showClaims(*this, {.rows = [this] { return claimsOf(fair_.activity, name()); },
                       .claim = [this](const Claim& row,
                                       Done done) { fair_.getWishingpoolAwards(row.id, done); }});
  }

  // More turn up while the player looks on.
  void showCoinsThere() {
    const int coins = fair_.coinsByPool();
    setTexts({{"coins_there", coins > 0 ? tr("THIRD_ANNI_COINS_THERE", coins) : nextCoins()}});
    button("btn_coin")->setEnabled(coins > 0);
  }

  std::string nextCoins() const {
    int wait = OneDaySec;
    for (double time : tables::misc->activityAnniversaryWishTime) {
      wait = std::min(wait, serverTime().secondsUntil(static_cast<int>(time)));
    }
    const int64_t next = serverTime().getServerTime() + wait;
    if (next >= fair_.period().end) return tr("THIRD_ANNI_LAST_COIN_GONE");
    return tr("THIRD_ANNI_NO_COINS_THERE", date("%H:%M", next));
  }

  // It shimmers in the water.
  void showNextGift() {
    const ActivityAnniWishingpoolTable& gifts = *tables::activityAnniWishingpool;
    node("next_gift")->removeAllChildren();
    for (int row : gifts.ids()) {
      if (gifts.getWishTimes(row) <= fair_.wishes()) continue;
      return setItemBorder(*node("next_gift"), gifts.getIcon(row), {.hideBg = true});
    }
  }

  void loadWishes() {
    fair_.getWishingpoolList(ifOk([this](const Value& reply) {
      const Value& wishes = reply["wish_list"];
      list("wishes")->show(std::vector<Value>(wishes.begin(), wishes.end()),
                           [](LayoutHost& cell, const Value& wish) {
                             cell.setTexts({{"name", wish["player_name"]}, {"wish", wish["wish"]}});
                           });
      list("wishes")->scrollTo(0);
    }));
  }

  void makeWish() {
    const std::string& wish = node<EditBox>("wish")->text();
    if (wish.find_first_not_of(' ') == std::string::npos) return toast(tr("THIRD_ANNI_NO_WISH"));
    if (!checkLegible(wish)) return;
    if (fair_.wishingCoins() < 1) return toast(tr("THIRD_ANNI_NO_COIN"));
    fair_.getWishingpool(wish, ifOk([this] {
                           node<EditBox>("wish")->setText("");
                           playSound("pool_coin");
                           toast(tr("THIRD_ANNI_WISHED"));
                           loadWishes();
                         }));
  }

  ThirdAnniversaryModel& fair_ = model<ThirdAnniversaryModel>();
};
WINDOW(ThirdAnniWishWindow)

// "third_anni_diary": the torn sentence, what brings its words, and what whole parts of it bring.
class ThirdAnniDiaryWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(fair_);
    onTap("btn_rule", [this] {
      openWindow("third_anni_diary_rule",
                 {{"title_name", "THIRD_ANNI_DIARY"}, {"rule", "THIRD_ANNI_DIARY_RULE"}});
    });
    onTap("btn_rank", [this] {
      openLoadedRanking(*this, {.title = "RANKING_LIST", .window = "third_anni_word_rank"},
                        std::cref(fair_.getCollectRank), [](const Value& reply) {
                          return rankingFromReply(reply, "words", tr("THIRD_ANNI_WORDS"));
                        });
    });
  }

  void loadState(Done loaded) override { fair_.getDiaryInfo(std::move(loaded)); }

  void showState() override {
    list("words")->show(words_.ids(), [this](LayoutHost& cell, int word) {
      const int64_t count = fair::wordsHad(fair_.details(), word);
      cell.setTexts({{"word", count > 0 ? words_.word(word) : "?"},
                     {"count", count > 1 ? countText(count) : ""}});
      cell.onTap(cell, [this, word] {
        toast(tr("THIRD_ANNI_WORD_WAY", words_.getWay(word), words_.rate(word)));
      });
    });
    setTexts({{"score", tr("THIRD_ANNI_WORD_SCORE", fair::allWordsHad(fair_.details()))}});
    showClaims(*this, {.rows = [this] { return claimsOf(fair_.activity, name()); },
                       .claim = [this](const Claim& row,
                                       Done done) { fair_.claim(row.id, std::move(done)); },
                       .readyFirst = true,
                       .decorate =
                           [](LayoutHost& cell, const Claim& row) {
                             cell.setShown({{"scrap", row.id > fair::finds}});
                           }});
  }

  ThirdAnniversaryModel& fair_ = model<ThirdAnniversaryModel>();
  const ThirdAnniversaryWordTable& words_ = *tables::thirdAnniversaryWord;
};
WINDOW(ThirdAnniDiaryWindow)

class ThirdAnniDiaryRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::thirdAnniWordRank);
  }
};
WINDOW(ThirdAnniDiaryRuleWindow)

// "cake_rule": how the cakes of the days are shared out.
class CakeRuleWindow : public RuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen(
        {{"title_name", "ANNIVERSARY_CAKE_RULE_TITLE"}, {"rule", "ANNIVERSARY_CAKE_RULE_TEXT"}});
  }
};
WINDOW(CakeRuleWindow)

}  // namespace
}  // namespace vyn
