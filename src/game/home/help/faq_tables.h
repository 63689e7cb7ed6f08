#pragma once

#include <map>

#include "base/data/config_table.h"

// What the game's help says. Its texts are shown as they stand.
namespace vyn {

// What a player may want. The next table has the ways to each goal: `num` rows for the first one,
// then those for the second, and so on.
struct FAQGuideCellTable : ConfigTable {
  Column<std::string> getName{this, "name"}, getContent{this, "content"}, getIcon{this, "icon"};
  Column<int> getNum{this, "num"};
  FAQGuideCellTable() { parse("guide_love"); }

  int getOrder(int position) const { return nth(atPosition_(position), 1); }  // who is shown there
  std::vector<int> itemsOf(int id) const;

 private:
  Column<int> order_{this, "order"};
  Index<int> atPosition_{&order_};
};

// A way to a goal, and the window where it begins.
struct FAQGuideItemTable : ConfigTable {
  Column<std::string> getName{this, "name"}, getContent{this, "content"};
  Column<int> getFunctionId{this, "function_id"};  // has to be open; below 0 nothing leads there
  Column<std::string> getWindowName{this, "windows_name"};
  FAQGuideItemTable() { parse("guide_guide_3"); }
};

// The handbook. An entry has pages, each of a kind: 1 is a picture, any other a text.
struct FAQPediaTable : ConfigTable {
  Column<std::string> getName{this, "name"};
  Column<int> getLev{this, "start_level"};  // the last level of its group
  Column<std::vector<int>> getTypes{this, "type"};
  Column<std::vector<std::string>> getContents{this, "content"};
  FAQPediaTable() { parse("guide_page"); }

  // Entries of one level that follow each other. The last two are the words and the explanations.
  struct Group {
    std::string name;
    std::vector<int> entries = {};
    std::string summary = {};
  };
  std::vector<Group> groups() const;
};

// Questions that players type, with their answers.
struct EnFaqTable : ConfigTable {
  Column<std::string> question{this, "question"};
  Column<std::vector<std::string>> key{this, "key"};  // phrases by which it is found
  Column<std::vector<int>> relation{this, "relation"};
  EnFaqTable();

  std::string answer(int id) const;
  // The questions of which a phrase occurs in the text, which has to be in lower case.
  std::vector<int> getIdByWords(std::string_view text) const;
  const std::vector<int>& recommends() const { return recommended_(1); }

 private:
  Column<std::vector<std::string>> answer_{this, "answer"};
  Column<int> recommend_{this, "recommend"};
  Index<int> recommended_{&recommend_};
  std::map<std::vector<std::string>, int> phrases_;  // by their words
};

TABLE(FAQGuideCellTable, faqGuideCell)
TABLE(FAQGuideItemTable, faqGuideItem)
TABLE(FAQPediaTable, faqPedia)
TABLE(EnFaqTable, enFaq)

}  // namespace vyn
