#pragma once

#include <optional>

#include "base/data/config_table.h"

namespace vyn {

// What the player and a hero do together, once for each level of favour.
struct LibraryActTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> dialog{this, "dialog"}, amour{this, "amour"};
  LibraryActTable() { parse("library_act"); }
};

// The pictures behind the home screen and behind the heroes' rooms, from 1 without a gap.
struct LibraryBGTable : ConfigTable {
  static constexpr int free = 0, timeLimited = 2;  // any other limit: has to be bought

  Column<std::string> name{this, "name"};
  Column<std::string> getBG{this, "background"};
  Column<int> getLimit{this, "limit"};
  Column<int64_t> getTime{this, "finish_time"};  // until which it is lent
  Column<int> getEffect{this, "effect", 1};
  Column<int> price{this, "crystal"};
  LibraryBGTable() { parse("library_background"); }

  const std::vector<int>& getIDs() const { return ids(); }
};

// Memories: pictures that heroes and their skins unlock, from 1 without a gap.
struct LibraryCGTable : ConfigTable {
  enum Needs { Skin = 1, HeroInAnyForm = 2, ThatVeryHero = 3 };

  Column<std::string> getName{this, "name"}, getContent{this, "content"}, getCG{this, "cg"};
  Column<std::vector<int>> getUnlockIDs{this, "unlock"}, getUnlockTypes{this, "unlock_type"};
  Column<std::optional<int>> getItem{this, "item"};
  Column<int> getNum{this, "num"};
  LibraryCGTable() { parse("library_cg"); }

  const std::vector<int>& getIDs() const { return ids(); }
};

// When a hero is ready for a talk, by the talk's type in its DialogueTable.
struct LibraryDialogConfigTable : ConfigTable {
  enum Opens { WithFavor = 1, WithMarriage = 2 };

  Column<std::optional<int>> getType{this, "type"}, getOpenCondition{this, "open_condition"};
  Column<std::string> getDesc{this, "desc"};
  LibraryDialogConfigTable() { parse("library_dialog_config"); }

  int getTotalNum() const { return static_cast<int>(size()); }
};

struct LibraryDiaryTable : ConfigTable {
  Column<std::string> words{this, "content"};  // with a place for the hero's name
  LibraryDiaryTable() { parse("library_diary"); }
};

// The meals of a hero: what each costs, and how likely it does good.
struct LibraryFeedCostTable : ConfigTable {
  Column<int> costType{this, "cost_type"}, cost{this, "cost"};  // of currencyType
  Column<std::vector<double>> initRate{this, "init_rate"};      // by the row of the attribute
  Column<double> rateChangeStep{this, "rate_change_step"};
  LibraryFeedCostTable() { parse("library_feed_cost"); }

  int getCostTypeNums() const { return static_cast<int>(size()); }
};

// What is written down of the time with a hero.
struct LibraryHeroLogTable : ConfigTable {
  Column<std::optional<int>> getLogType{this, "log_type"}, getCondition{this, "condition"};
  Column<std::optional<int>> openDialog{this, "open_dialog"}, openDiary{this, "open_diary"};
  Column<std::optional<int>> gift{this, "gift"};
  LibraryHeroLogTable() { parse("library_hero_log", "sub_id"); }
};

// What heroes ask of the player.
struct LibraryMissionTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<int> difficulty{this, "difficulty", 1};
  Column<int> type{this, "type"}, req{this, "req"}, amour{this, "amour"};
  Column<int> openLev{this, "open_lev"};
  LibraryMissionTable() { parse("library_mission"); }
};

// The talks of the school's stories. The thousands of a talk's id are its story.
struct LibraryTalkTable : ConfigTable {
  Column<std::string> getChapterName{this, "chapter_name"}, getTalkName{this, "talk_name"};
  // A condition consists of the entries at the same place in all three.
  Column<std::vector<int>> getUnlockConditionTypes{this, "unlock"};
  Column<std::vector<int>> getUnlockHero{this, "unlock_hero"}, getUnlockParam{this, "unlock_param"};
  Column<int> item{this, "item"}, itemNum{this, "item_num"};
  Column<int> gold{this, "gold"}, diamond{this, "diamond"};
  LibraryTalkTable() {
    parse("library_talk", "talk_id");
    for (int talk : ids()) stories_[talk / 1000].push_back(talk);
  }

  const std::vector<int>& getTalkIdsByIdPrefix(int story) const { return lookUp(stories_, story); }
  const std::string& getChapterNameByIdPrefix(int story) const {
    return getChapterName(nth(getTalkIdsByIdPrefix(story), 1));
  }
  int getStoryTotalNum() const { return static_cast<int>(stories_.size()); }

 private:
  std::map<int, std::vector<int>> stories_;
};

// All that one hero has to say, line by line. The lines of one type are a talk. It is parsed where
// it is needed, for the hero's id before awakening.
struct DialogueTable : ConfigTable {
  static constexpr int greetingLine = 0;
  enum Talk { Marriage = 10, LikedGift = 17, PlainGift = 18, DislikedGift = 19 };
  enum Speaker { TheHero = 1, ThePlayer = 2 };

  Column<std::string> getTitle{this, "title"}, getDialog{this, "dialog"};
  Column<std::optional<int>> type{this, "type"}, typeId{this, "type_id"};
  Column<std::optional<int>> people{this, "people"}, getExpression{this, "expression"};
  // A line may offer answers. These three are lists: what the player can say, where each answer
  // leads, and the favour that it brings the first time. A line without answers leads to the next
  // one unless it names another; 0 ends the talk.
  Column<std::string> buttonChoose{this, "button_choose"}, getAmour{this, "amour"};
  Column<std::vector<int>> turnId{this, "turn_id"};
  Column<std::optional<int>> isReward{this, "is_reward"};
  explicit DialogueTable(int hero) {
    parse(std::to_string(hero));
    for (int line : ids()) {
      if (type(line)) talks_[*type(line)].push_back(line);
    }
  }

  const std::vector<int>& getIdListByIdType(int talk) const { return lookUp(talks_, talk); }
  std::optional<int> getFirstIdByType(int talk) const {
    return talks_.contains(talk) ? std::optional(talks_.at(talk).front()) : std::nullopt;
  }
  const std::string& getTitleByIdType(int talk) const {
    return getTitle(getFirstIdByType(talk).value_or(-1));
  }
  int getDialogTotalNum() const { return static_cast<int>(talks_.size()); }

 private:
  std::map<int, std::vector<int>> talks_;
};

TABLE(LibraryActTable, libraryAct)
TABLE(LibraryBGTable, libraryBG)
TABLE(LibraryCGTable, libraryCG)
TABLE(LibraryDialogConfigTable, libraryDialogConfig)
TABLE(LibraryDiaryTable, libraryDiary)
TABLE(LibraryFeedCostTable, libraryFeedCost)
TABLE(LibraryHeroLogTable, libraryHeroLog)
TABLE(LibraryMissionTable, libraryMission)
TABLE(LibraryTalkTable, libraryTalkTable)

}  // namespace vyn
