#include "base/tables/misc.h"
#include "base/text/progress.h"
#include "base/widgets/price_button.h"
#include "game/activities/quizzes/answer_button.h"
#include "game/arenas/common/report_replay.h"
#include "game/battle/rules/battle_table.h"
#include "game/battle/team/select_team_window.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/festivals/summer/summer.h"
#include "game/events/festivals/summer/summer_tables.h"
#include "game/home/restore.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"

// The quiz stair: a question on each step, and on some of them the Pond King.
namespace vyn {
namespace {

// "summer_quiz"
class SummerQuizWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("summer_quiz_rule"); }});
    follow(summer_);
    answers_ = AnswerButton::addTo(*this, [this](int place) { answer(place); });
    onTap("ranks", [this] { showRanks(); });
    onTap("revive", [this] { revive(); });
    onTap("fight", [this] { fight(); });
  }

  // An answer shows for a moment what it was worth.
  bool mayShowState() const override { return !isLocked_; }

  void showState() override {
    const Value& climb = summer_.climb();
    const int step = summer_.nowPos();
    const bool isOpen = Summer::isQuizTime(serverTime().getSecondsOfDay());
    const bool isOver = Summer::isOver(climb), hasSlipped = Summer::hasSlipped(climb);
    const bool isClimbing = isOpen && !isOver && !hasSlipped;
    const int battle = isOver ? 0 : Summer::bossAt(step);
    setShown({{"question_part", isClimbing && battle == 0},
              {"boss_part", isClimbing && battle != 0},
              {"slip_part", isOpen && !isOver && hasSlipped},
              {"rest_part", !isOpen || isOver}});
    setTexts({{"point", climb["point"].toInt()},
              {"step", progressText(step, Summer::steps())},
              {"rest", tr(!isOver                      ? "SUMMER_QUIZ_CLOSED"
                          : summer_.isPlayedTomorrow() ? "SUMMER_QUIZ_DONE"
                                                       : "SUMMER_QUIZ_DONE_FOR_GOOD")}});
    showTime(isOpen);
    showStair(step);
    if (battle != 0) showBoss(battle);
    if (hasSlipped) showSlip(climb["revive_at"].integer());
    showQuestion(climb["question"].toInt());
  }

  void showTime(bool isOpen) {
    setShown({{"time", isOpen || summer_.opensQuizAgain()}});
    countdown("time", Summer::nextQuizChange(),
              {.text = isOpen ? "SUMMER_QUIZ_ENDS" : "SUMMER_QUIZ_BEGINS",
               .style = DurationStyle::TwoUnits,
               .ended = [this] { after(1, [this] { showState(); }); }});
  }

  // The steps behind the player are lit, and a crown shows where the Pond King waits.
  void showStair(int now) {
    Node& stair = *node("stair");
    stair.removeAllChildren();
    const int count = Summer::steps();
    const float gap = stair.contentSize().width / static_cast<float>(count);
    for (int step = 1; step <= count; ++step) {
      const char* look = step < now ? "passed" : Summer::bossAt(step) != 0 ? "king" : "step";
      Sprite& stone = stair.add(make<Sprite>(format("windows/summer/%s.png", look)));
      stone.setAnchor(0.5f, 0.5f);
      stone.setPosition(gap * (static_cast<float>(step) - 0.5f), 30);
      if (step != now) continue;
      Node& face = stair.add(make<Node>());
      face.setContentSize({52, 52});
      face.setAnchor(0.5f, 0.5f);
      face.setPosition(stone.position() + Point{0, 44});
      showFace(face, selfPlayer());
    }
  }

  void showQuestion(int question) {
    setTexts({{"question", tables::activitySummerQuiz->question(question)}});
    for (int place = 1; place <= std::ssize(answers_); ++place) {
      answerAt(place).show(tables::activitySummerQuiz->getAnswer(question, place));
    }
  }
  AnswerButton& answerAt(int place) { return *answers_.at(static_cast<size_t>(place - 1)); }

  void answer(int place) {
    if (std::exchange(isLocked_, true)) return;
    answerAt(place).mark(AnswerButton::Chosen);
    const auto judge = [this, place](const Value& reply) {
      after(1.2, [this] { goOn(); });
      const int right = reply["right_answer"].toInt();
      if (right < 1 || right > std::ssize(answers_)) return;
      playSound(right == place ? "quiz_right" : "quiz_wrong");
      answerAt(place).mark(AnswerButton::Wrong);
      answerAt(right).mark(AnswerButton::Right);
    };
    summer_.anserQuiz(place, ifOk(judge, [this] { goOn(); }));
  }
  void goOn() {
    isLocked_ = false;
    showState();
  }

  void showSlip(int64_t until) {
    const int cost = tables::misc->summerQuizReviveCost;
    const bool isUp = until <= serverTime().getServerTime();
    PriceButton& revive = *node<PriceButton>("revive");
    revive.setTitle(tr(isUp ? "SUMMER_QUIZ_GO_ON" : "SUMMER_QUIZ_REVIVE"));
    revive.setStyle(isUp ? "green" : "gold");
    if (isUp) {
      revive.hidePrice();
    } else {
      revive.setPrice(cost);
    }
    stopCountdown("slip_time");
    setTexts({{"slip_time", tr("SUMMER_QUIZ_UP")}});
    if (isUp) return;
    countdown("slip_time", until,
              {.text = "SUMMER_QUIZ_WAIT", .style = DurationStyle::TwoUnits, .ended = [this] {
                 showState();
               }});
  }

  void revive() {
    const bool isUp = summer_.climb()["revive_at"].integer() <= serverTime().getServerTime();
    if (isUp) return summer_.quizRevive();
    if (checkFunds({{CRYSTAL_ICON, tables::misc->summerQuizReviveCost}})) summer_.quizRevive();
  }

  // -- The Pond King

  void showBoss(int battle) {
    if (std::exchange(shownBattle_, battle) == battle) return;
    node("boss")->removeAllChildren();
    const int king = nth(tables::battle->fight1(battle), 1);
    showStageModel(*node("boss"), {}, king, 2.2f);
  }

  void fight() {
    const int battle = Summer::bossAt(summer_.nowPos());
    openWindow(WindowName::SelectTeamWnd, {{"type", SelectTeamType::SUMMER},
                                           {"campaignType", CampaignType::SUMMER_FIGHT_BOSS},
                                           {"battleID", battle}});
  }

  void showRanks() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "summer_quiz_ranks"},
        [this](Done done) { summer_.getQuizRankList(std::move(done)); },
        [this](const Value&) {
          return rankingFromReply(summer_.quizRankInfo(), "point", tr("ACTIVITY_RANK_POINTS"),
                                  summer_.climb()["point"].integer());
        });
  }

  Summer& summer_ = model<Summer>();
  std::vector<Ref<AnswerButton>> answers_;
  int shownBattle_ = 0;
  bool isLocked_ = false;
};
WINDOW(SummerQuizWindow)

// "summer_quiz_rule": with the prizes of a day's ranking.
class SummerQuizRuleWindow : public RewardRuleWindow {
  void willOpen(const Value&) override {
    RuleWindow::willOpen({{"title_name", "SUMMER_QUIZ_TITLE"}, {"rule", "SUMMER_QUIZ_RULE"}});
  }
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    const ActivitySummerQuizRewardTable& prizes = *tables::activitySummerQuizReward;
    for (int row : prizes.ids()) {
      std::vector<Reward> rewards = rewardsOf(prizes.item(row), prizes.itemNum(row));
      rewards.insert(rewards.begin(), {CRYSTAL_ICON, prizes.diamond(row)});
      addRewards(rankTitle(nth(prizes.range(row), 1), nth(prizes.range(row), 2)), rewards);
    }
  }
};
WINDOW(SummerQuizRuleWindow)

// The server fights, and the player watches.
class SummerSelectTeam : public SelectTeamWindow {
  void requestFight(BattleParams battle) override {
    model<Summer>().fightQuizBoss(
        battle["fightParams"], ifStarted([this, battle](const Value& reply) {
          const std::optional<BattleParams> watched = recordReplayParams(
              reply["battle_report"], {{"campaignType", CampaignType::SUMMER_FIGHT_BOSS},
                                       {"battleID", battle["battleID"]},
                                       {"is_replay", false}});
          if (watched) return enterBattle(*watched);
          close();
        }));
  }
};
SELECT_TEAM(SummerSelectTeam, SelectTeamType::SUMMER)

const Registered<ReopenAfterBattle> backToTheStair{
    {.names = {"summer_quiz"},
     .open = [](const SuspendedWindow&, const Value&) { openFeature("summer_quiz"); }}};

}  // namespace
}  // namespace vyn
