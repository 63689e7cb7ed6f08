#include "game/activities/quizzes/bell_quiz.h"

#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "game/activities/centre/activity.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/quizzes/answer_button.h"
#include "game/activities/quizzes/quiz_tables.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/window.h"
#include "names/mid.h"

namespace vyn {

int BellQuiz::runningTime(const Value& details, int64_t now) {
  for (int time = 1; time <= std::ssize(details["open_time"].items()); ++time) {
    const int64_t end = endOf(details, time);
    if (end - duration <= now && now < end) return time;
  }
  return 0;
}

std::optional<int64_t> BellQuiz::nextBell(const Value& details, int64_t now) {
  for (const Value& bell : details["open_time"]) {
    if (bell.integer() > now) return bell.integer();
  }
  return std::nullopt;
}

void BellQuiz::openSubject(Done done) {
  ask(mid::ACTIVITY_OPEN_SUBJECT, Value::record()).onOk(keeps("open_time")).then(std::move(done));
}

void BellQuiz::answerQuestion(int answer, Done done) {
  const auto items = [](const Value& reply) {
    Value items = Value::list();
    for (const Value& part : reply["award"]) {
      if (part["item"].text() == "mana") continue;
      items.add({{"item_id", part["item"].toInt()}, {"item_num", part["num"]}});
    }
    return items;
  };
  ask(mid::ACTIVITY_ANSWER_QUESTION, {{"ans_id", answer}})
      .grant(items, Show::ByCaller)
      .onOk(keeps(Kept{"subject_info", ""}))
      .onOk([this](const Value& reply) {
        if (!reply["external_award"].empty()) countExtraAwards(1);
      })
      .then(std::move(done));
}

void BellQuiz::selectExternalAward(int index, Done done) {
  ask(mid::ACTIVITY_SELECT_AWARD, {{"index", index}})
      .grant([](const Value& reply) { return Value::list({reply}); })
      .onOk([this](const Value&) { countExtraAwards(-1); })
      .then(std::move(done));
}

void BellQuiz::countExtraAwards(int more) {
  change([more](Value& details) { addToField(details, "extra_awards", more); });
}

MODEL(BellQuiz)

void openExtraAward(const Value& chooseAwards) {
  std::vector<BoardCell> cells;
  for (const Reward& reward : rewardsOf(chooseAwards)) {
    cells.push_back({.id = static_cast<int>(cells.size()) + 1, .reward = reward});
  }
  BellQuiz& quiz = model<BellQuiz>();
  openBoard(
      quiz,
      {.title = "ACTIVITY_1041_TEXT_1",
       .note = [] { return tr("LATERN_TIP_8"); },
       .window = "extra_award_wnd"},
      {.cells = [cells] { return cells; },
       .choose = [&quiz](const std::vector<int>& places,
                         Done done) { quiz.selectExternalAward(places.front(), std::move(done)); },
       .caption = "ACTIVITY_1041_TEXT_3",
       .incomplete = "LATERN_TIP_10",
       .closesAfter = true,
       .columns = std::min(static_cast<int>(cells.size()), 5)});
}

namespace {

// "subject_quiz": one question after the other. `idx` is the time of the day that they belong to,
// and the `callback` gets the activity's details at the end.
class AnswerWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    time_ = params["idx"].toInt();
    callback_ = params["callback"];
    answers_ = AnswerButton::addTo(*this, [this](int answer) { choose(answer); });
    follow(quiz_);
    countDown();
  }
  void willClose(const Value&) override { callback_(quiz_.details()); }

  // For a second after an answer, the window shows whether it was right.
  bool mayShowState() const override { return !isLocked_; }
  void showState() override {
    question_ = quiz_.question();
    setTexts({{"right_num", quiz_.right(time_)},
              {"answer_num",
               format("%'d/%'d", BellQuiz::questions - quiz_.answered(time_), BellQuiz::questions)},
              {"question", tables::subject->subject(question_)}});
    for (int place = 1; place <= std::ssize(answers_); ++place) {
      answerAt(place).show(tables::subject->answers(question_, place));
    }
  }

 private:
  AnswerButton& answerAt(int place) { return *answers_[static_cast<size_t>(place - 1)]; }

  // -- Answering

  void choose(int answer) {
    if (std::exchange(isLocked_, true)) return;
    answerAt(answer).mark(AnswerButton::Chosen);
    const bool isRight = tables::subject->correct(question_) == answer;
    quiz_.answerQuestion(
        answer, ifOk(
                    [this, answer, isRight](const Value& reply) {
                      answerAt(answer).mark(isRight ? AnswerButton::Right : AnswerButton::Wrong);
                      toast(whatItBrought(reply["award"]));
                      after(1, [this, extra = reply["external_award"]] { goOn(extra); });
                    },
                    [this] {
                      isLocked_ = false;
                      showState();
                    }));
  }

  static std::string whatItBrought(const Value& award) {
    std::vector<std::string> parts;
    for (const Value& part : award) {
      const Value& item = part["item"];
      const std::string name =
          item.text() == "mana" ? tr("COIN") : tables::item->name(item.integer());
      parts.push_back(name + countText(part["num"].integer(), "X"));
    }
    return joinText(parts, ",");
  }

  void goOn(const Value& extraAward) {
    if (quiz_.answered(time_) < BellQuiz::questions) {
      isLocked_ = false;
      return showState();
    }
    if (!extraAward.empty()) return endWith(extraAward);
    toast(tr("LATERN_TIP_11"));
    after(1.5, [this] { close(); });
  }

  void endWith(const Value& extraAward) {
    if (!extraAward.empty()) openExtraAward(extraAward);
    close();
  }

  // -- The half hour

  void countDown() {
    const int64_t end = quiz_.end(time_);
    if (end <= serverTime().getServerTime()) return endTime();
    countdown("left_time", end, {.format = timeText, .ended = [this] { endTime(); }});
  }

  static std::string timeText(int64_t seconds) {
    return format("%02d%s%02d%s", seconds / 60, tr("UNIT_MINUTE"), seconds % 60, tr("UNIT_SECOND"));
  }

  // The same quiz of the next day may have begun in the meantime.
  void endTime() {
    quiz_.openSubject(always([this](const Value& reply) {
      const int64_t now = serverTime().getServerTime();
      if (BellQuiz::runningTime(reply, now) == time_) return countDown();
      endWith(reply["external_award"]);
    }));
  }

  BellQuiz& quiz_ = model<BellQuiz>();
  std::vector<Ref<AnswerButton>> answers_;
  int time_ = 0, question_ = 0;
  bool isLocked_ = false;
  Value callback_;
};
WINDOW(AnswerWindow)

// -- Its page

bool isUnanswered(const Value& details, int64_t now) {
  const int time = BellQuiz::runningTime(details, now);
  return time != 0 && entryAt(details["subject_status"], time).integer() < BellQuiz::questions;
}

const Registered<Activity> bellTowerQuiz{
    {.id = Activities::Quiz,
     .entries = {{.text = "QUIZ_ANSWER",
                  .feature = "subject_quiz",
                  .hasNews =
                      [](const ActivityFacts& facts) {
                        return facts["extra_awards"].integer() > 0 ||
                               isUnanswered(facts.record["details"], facts.now);
                      }},
                 {.feature = "new_text_rule",
                  .isInfoOnly = true,
                  .params = {{"title_name", "LANTERN_RULE_TITLE"}, {"rule", "LATERN_RULE_TEXT"}}}},
     .status = [](const Value& details) {
       if (!details.has("open_time")) return std::string();
       const int64_t now = serverTime().getServerTime();
       if (isUnanswered(details, now)) return tr("QUIZ_NOW");
       const std::optional<int64_t> bell = BellQuiz::nextBell(details, now);
       if (bell) return tr("QUIZ_NEXT", date("%H:%M", *bell));
       return tr(model<BellQuiz>().isPlayedTomorrow() ? "QUIZ_TOMORROW" : "QUIZ_LAST_BELL");
     }}};

// An award that is still to be chosen comes first.
void enterQuiz(const Value& params, const Value& reply) {
  if (!reply["external_award"].empty()) return openExtraAward(reply["external_award"]);
  const Value& details = model<BellQuiz>().details();
  const int64_t now = serverTime().getServerTime();
  const int time = BellQuiz::runningTime(details, now);
  if (time == 0) return toast(tr("QUIZ_NOT_NOW"));
  if (!isUnanswered(details, now)) return toast(tr("LATERN_TIP_11"));
  openWindow("subject_quiz", {{"idx", time}, {"callback", params["callback"]}});
}
const Registered<Feature> quizAnswers{
    {.name = "subject_quiz",
     .load = [](Done done) { model<BellQuiz>().openSubject(std::move(done)); },
     .open = enterQuiz}};

}  // namespace
}  // namespace vyn
