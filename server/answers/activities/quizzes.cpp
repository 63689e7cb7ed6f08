// The quizzes: the questions, what is right, and what it pays.

#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/quizzes/bell_quiz.h"
#include "game/activities/quizzes/quiz_tables.h"
#include "names/NoticeType.h"
#include "names/mid.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/prize_announcer.h"
#include "server/belongings.h"
#include "server/mail.h"
#include "server/veteran.h"

namespace server {
using vyn::Activities;
using vyn::BellQuiz;
using vyn::mid;

namespace {

// -- The Bell-Tower Quiz

constexpr int64_t bells[] = {7 * 3600 + 1800, 15 * 3600};  // seconds of the game's day

void hangBells(Value& details, World& world) {
  Value opened = Value::list();
  for (int64_t bell : bells) opened.add(startOfDay(dayOf(world.now())) + bell);
  const size_t count = BellQuiz::questions * std::size(bells);
  details.set("open_time", opened)
      .set("question_ids", engine::dice().draw(vyn::tables::subject->ids(), count))
      .set("subject_status", Value::List(std::size(bells), 0))
      .set("ans_status", Value::List(std::size(bells), 0));
}

// The question of the running quiz, else of the day's next one, or of the last when all are over.
int questionIndex(const Value& details, int64_t now) {
  int time = BellQuiz::runningTime(details, now);
  if (time == 0)
    time = now < details["open_time"][0].integer() ? 1 : static_cast<int>(std::size(bells));
  return (time - 1) * BellQuiz::questions + vyn::entryAt(details["subject_status"], time).toInt() +
         1;
}

// From these, one can be chosen after the last question.
Value extraAwards() {
  const std::vector<int> items = vyn::tables::misc->getValue("quiz_extra_items").integers();
  const std::vector<int> counts = vyn::tables::misc->getValue("quiz_extra_nums").integers();
  Value awards = Value::list();
  for (size_t i = 0; i < std::min(items.size(), counts.size()); ++i) {
    awards.add({{"table_id", items[i]}, {"item_num", counts[i]}});
  }
  return awards;
}

const Registered<ServedActivity> bellTowerQuiz{
    {.id = Activities::Quiz,
     .begin = [](const Value&, World& world) -> Value {
       Value details{{"extra_awards", 0}};
       hangBells(details, world);
       return details;
     },
     .newDay = [](Value& details, const Value&, World& world) { hangBells(details, world); },
     .tell =
         [](Value& details, const Value&, World& world) {
           details.set("question_index", questionIndex(details, world.now()));
         },
     // A player who hasn't chosen gets the first ones.
     .end =
         [](const Value& details, Value& player) {
           const int64_t left = details["extra_awards"].integer();
           if (left == 0) return;
           const Value first = extraAwards()[0];
           sendMail(player,
                    {.title = "The Bell-Tower Quiz",
                     .content = "You answered everything, but hadn't chosen your extra reward yet.",
                     .items = {{first["table_id"].toInt(), first["item_num"].integer() * left}}});
         }}};

// Announces the bell and makes clients reload their activities, once their clocks are there, too.
const Registered<EachSecond> ringing{{[](Value& player, World& world) {
  const Value& round = keptRound(player, Activities::Quiz);
  const Value& rung = round["details"]["open_time"];
  constexpr int64_t clocksLag = 2;
  if (!isInTable(rung, Value(world.now() - clocksLag))) return;
  if (!isActivityPlayable(world, Activities::Quiz)) return;
  announcePrize(world, Activities::Quiz, player, Value::record());
  world.pushNotice(vyn::NoticeType::OPEN_SERVER);
}}};

ANSWER(mid::ACTIVITY_OPEN_SUBJECT) {
  const Value& details = activityDetails(world, Activities::Quiz);
  Value reply{{"open_time", details["open_time"]}};
  if (details["extra_awards"].integer() > 0) reply.set("external_award", extraAwards());
  return reply;
}

ANSWER(mid::ACTIVITY_ANSWER_QUESTION) {
  Value& details = playableDetails(world, Activities::Quiz);
  const int time = BellQuiz::runningTime(details, world.now());
  const std::string place = std::to_string(time);
  if (time == 0 ||
      vyn::fieldAt(details, "subject_status." + place).toInt() >= BellQuiz::questions) {
    throw Refusal{notPossible};
  }
  const auto& subjects = *vyn::tables::subject;
  const int question =
      vyn::nth(details["question_ids"].integers(), questionIndex(details, world.now()));
  const bool isRight = request["ans_id"].toInt() == subjects.correct(question);
  const int gold = isRight ? subjects.correctReward(question) : subjects.wrongReward(question);
  earn(player, "mana", gold);
  vyn::addToField(details, "subject_status." + place, 1);
  if (isRight) vyn::addToField(details, "ans_status." + place, 1);
  Value reply{{"award", Value::list({{{"item", "mana"}, {"num", gold}}})},
              {"subject_info", detailsNow(world, Activities::Quiz,
                                          {"question_index", "question_ids", "open_time",
                                           "subject_status", "ans_status"})}};
  if (vyn::fieldAt(details, "subject_status." + place).toInt() == BellQuiz::questions) {
    vyn::addToField(details, "extra_awards", 1);
    reply.set("external_award", extraAwards());
  }
  return reply;
}

ANSWER(mid::ACTIVITY_SELECT_AWARD) {
  Value& details = activityDetails(world, Activities::Quiz);
  const Value award = vyn::entryAt(extraAwards(), request["index"].integer());
  if (!award || details["extra_awards"].integer() < 1) throw Refusal{notPossible};
  vyn::addToField(details, "extra_awards", -1);
  return grantReward(player, {award["table_id"].toInt(), award["item_num"].integer()});
}

PREPARATION(quiz_choice) { activityDetails(world, Activities::Quiz).set("extra_awards", 1); }

// -- Fennick's Test Paper

int questionsOfPaper() { return vyn::tables::misc->activityTestPaperNum; }

void handOutPaper(Value& details) {
  const auto count = static_cast<size_t>(questionsOfPaper());
  details.set("base_info",
              {{"quiz_count", 1},
               {"quiz_ids", engine::dice().draw(vyn::tables::activityTextPaperQuiz->ids(), count)},
               {"quiz_ans", Value::list()}});
}

const Registered<ServedActivity> testPaper{
    {.id = Activities::TextPaperQuiz,
     .begin = [](const Value&, World&) -> Value {
       Value details;
       handOutPaper(details);
       return details;
     },
     .newDay = [](Value& details, const Value&, World&) { handOutPaper(details); },
     // A finished paper has no open question.
     .tell =
         [](Value& details, const Value&, World&) {
           if (details["base_info"]["quiz_count"].integer() > questionsOfPaper())
             vyn::setField(details, "base_info.quiz_count", 0);
         }}};

ANSWER(mid::TEXT_PAPER_QUIZ_ANSWER) {
  Value& info = playableDetails(world, Activities::TextPaperQuiz).edit("base_info");
  const int question = info["quiz_count"].toInt(), answer = request["answer_id"].toInt();
  if (question < 1 || question > questionsOfPaper() || answer < 1 || answer > 4) {
    throw Refusal{notPossible};
  }
  info.edit("quiz_ans").add(answer);
  info.set("quiz_count", question + 1);
  if (question < questionsOfPaper()) return {{"base_info", info}};
  const int64_t gold = vyn::tables::activityTextPaperQuiz->countRight(info) *
                       vyn::tables::misc->getValue("test_paper_gold").integer();
  earn(player, "mana", gold);
  return {{"base_info", info}, {"awards", Value::list({{{"mana", gold}}})}};
}

}  // namespace
}  // namespace server
