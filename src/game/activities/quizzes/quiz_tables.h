#pragma once

#include "base/data/config_table.h"
#include "game/activities/centre/activity_fields.h"

// Questions, each with four answers. The right one is given by its number, 1 to 4.
namespace vyn {

struct QuestionTable : ConfigTable {
  NumberedColumn<std::string> answers{this, "ans_", 4};

 protected:
  explicit QuestionTable(const std::string& file) { parse(file); }
};

// Fennick's Test Paper.
struct ActivityTextPaperQuizTable : QuestionTable {
  Column<std::string> question{this, "question"};
  Column<int> answer{this, "answer"};
  ActivityTextPaperQuizTable() : QuestionTable("activity_text_paper_quiz") {}

  // The fourth for any number that isn't 1 to 3.
  const std::string& getAnswer(int id, int number) const {
    return answers(id, number >= 1 && number <= 3 ? number : 4);
  }
  // How many answers are right. `paper` is the base_info of the details.
  int countRight(const Value& paper) const {
    int count = 0;
    for (int place = 1; place <= std::ssize(paper["quiz_ans"]); ++place) {
      const int right = answer(entryAt(paper["quiz_ids"], place).integer());
      count += right != 0 && entryAt(paper["quiz_ans"], place).toInt() == right;
    }
    return count;
  }
};
TABLE(ActivityTextPaperQuizTable, activityTextPaperQuiz)

// The Bell-Tower Quiz.
struct SubjectTable : QuestionTable {
  Column<std::string> subject{this, "subject"};
  Column<int> correct{this, "correct_ans"};
  Column<int> correctReward{this, "correct_reward"}, wrongReward{this, "wrong_reward"};  // gold
  SubjectTable() : QuestionTable("subject") {}
};
TABLE(SubjectTable, subject)

}  // namespace vyn
