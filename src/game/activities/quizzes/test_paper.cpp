#include "base/data/lists.h"
#include "base/tables/misc.h"
#include "base/text/localizer.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/event_model.h"
#include "game/activities/quizzes/answer_button.h"
#include "game/activities/quizzes/quiz_tables.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/Activities.h"
#include "names/mid.h"

// Fennick's Test Paper: a paper of questions each day. The server pays for it at its end.
namespace vyn {
namespace {

int questionsOfPaper() { return tables::misc->activityTestPaperNum; }
// quiz_count goes one past the last question, and is 0 once the result was seen.
bool isPaperOpen(const Value& details) {
  const int64_t question = details["base_info"]["quiz_count"].integer();
  return question > 0 && question <= questionsOfPaper();
}

class TestPaper : public EventModel {
 public:
  TestPaper() : EventModel(Activities::TextPaperQuiz) {}

  int question() const { return baseInfo()["quiz_count"].toInt(); }
  int questionID(int question) const { return entryAt(baseInfo()["quiz_ids"], question).toInt(); }
  int answerTo(int question) const { return entryAt(baseInfo()["quiz_ans"], question).toInt(); }
  int getTrueAnswerCount() const { return tables::activityTextPaperQuiz->countRight(baseInfo()); }

  Request<int> answer{*this, mid::TEXT_PAPER_QUIZ_ANSWER, {"answer_id"}, keeps("base_info")};
  void resultWasSeen() { activityList().setDetail(activity, "base_info.quiz_count", 0); }

 private:
  const Value& baseInfo() const { return details()["base_info"]; }
};
MODEL(TestPaper)

// "text_paper_quiz": the answers are in another order each time. `callback` is called when the
// player closes it by a button.
class ActivityTextPaperQuizWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    setTexts({{"name_txt", selfPlayer().playerName}});
    showFace(*node("avtar_container"), selfPlayer());
    setParts("ACTIVITY_TEXT_PAPER_FINISH_NUM", "award_text");
    setParts("ACTIVITY_TEXT_PAPER_QUESTION", "question_text");
    buttons_ = AnswerButton::addTo(*this, [this](int place) { choose(place); });
    onTap("next_btn", [this] { update(); });
    follow(paper_);
    for (const char* button : {"close", "close_btn"}) {
      onTap(button, [this, callback = params["callback"]] {
        callback();
        close();
      });
    }
  }

  // A new day brings a new paper. The same question stays as it is: its answers keep their order.
  bool mayShowState() const override { return !isAnswered_; }
  void showState() override {
    if (paper_.questionID(paper_.question()) != shown_) update();
  }

 private:
  // A sentence with numbers in it: "#" separates the texts around them.
  void setParts(const char* key, const std::string& labels) {
    int number = 0;
    for (const std::string& part : split(tr(key), '#')) {
      setTexts({{labels + std::to_string(++number), part}});
    }
  }

  AnswerButton& buttonOf(int answer) {
    return *buttons_[static_cast<size_t>(std::ranges::find(order_, answer) - order_.begin())];
  }

  void update() {
    isAnswered_ = false;
    shown_ = paper_.questionID(paper_.question());
    const bool isOpen = isPaperOpen(paper_.details());
    setShown({{"question_container", isOpen}, {"award_container", !isOpen}, {"next_btn", false}});
    if (isOpen) return showQuestion();
    showResult();
  }

  void showQuestion() {
    engine::dice().shuffle(order_);
    const int question = paper_.question(), id = paper_.questionID(question);
    setTexts({{"question_desc", tables::activityTextPaperQuiz->question(id)},
              {"question_txt", format("%'d/%'d", question, questionsOfPaper())}});
    for (size_t place = 0; place < buttons_.size(); ++place) {
      const char letter = static_cast<char>('A' + place);
      buttons_[place]->show(letter +
                            (" " + tables::activityTextPaperQuiz->getAnswer(id, order_[place])));
    }
  }

  void choose(int place) {
    if (std::exchange(isAnswered_, true)) return;
    const int question = paper_.question();
    paper_.answer(order_[static_cast<size_t>(place - 1)], ifOk(
                                                              [this, question](const Value& reply) {
                                                                if (!reply["awards"].isNothing())
                                                                  awards_ = reply["awards"];
                                                                judge(question);
                                                              },
                                                              [this] { isAnswered_ = false; }));
  }

  void judge(int question) {
    const int right = tables::activityTextPaperQuiz->answer(paper_.questionID(question));
    const int chosen = paper_.answerTo(question);
    const auto isShown = [this](int answer) { return isInTable(order_, answer); };
    if (!isShown(right) || !isShown(chosen)) return update();  // a new day has brought a new paper
    buttonOf(right).mark(AnswerButton::Right);
    if (chosen == right) {
      after(0.2, [this] { update(); });
      return;
    }
    buttonOf(chosen).mark(AnswerButton::Wrong);
    setShown({{"next_btn", true}});
  }

  void showResult() {
    const int64_t gold = awards_[0]["mana"].integer();
    setTexts(
        {{"award_txt1", questionsOfPaper()},
         {"award_txt2", paper_.getTrueAnswerCount()},
         {"get_award_text", tr(gold > 0 ? "ALERT_AWARD_NAME" : "ACTIVITY_TEXT_PAPER_NO_AWARDS")},
         {"award_txt", gold > 0 ? tr("COIN") + countText(gold, "X") : ""}});
    if (gold > 0) Reward{.id = MANA_ICON, .count = gold}.showPlainIcon(*node("award_icon"));
    paper_.resultWasSeen();
  }

  TestPaper& paper_ = model<TestPaper>();
  std::vector<Ref<AnswerButton>> buttons_;
  std::vector<int> order_ = {1, 2, 3, 4};  // the answer's number at each place
  Value awards_;
  int shown_ = -1;  // the question; 0 for the result
  bool isAnswered_ = false;
};
WINDOW(ActivityTextPaperQuizWindow)

const Registered<Activity> fennicksPaper{
    {.id = Activities::TextPaperQuiz,
     .entries = {{.text = "QUIZ_ANSWER",
                  .feature = "text_paper_quiz",
                  .isShown = isPaperOpen,
                  .hasNews = [](const ActivityFacts&) { return true; }}},
     .status = [](const Value& details) {
       if (!details.has("base_info")) return std::string();
       if (isPaperOpen(details)) return tr("PAPER_WAITS");
       return tr(model<TestPaper>().isPlayedTomorrow() ? "PAPER_DONE" : "PAPER_LAST_DONE");
     }}};

}  // namespace
}  // namespace vyn
