#pragma once

#include "base/data/config_table.h"

namespace vyn {

struct Reward;

// How strong the sides of a fight between friends are.
struct FriendFightMode {
  enum { OwnStrength = 0, EqualFooting = 2 };
};

// How much more a student learns in fights as the intimacy with the teacher grows.
struct TeacherExpTable : ConfigTable {
  Column<int> relation{this, "relation"};  // the intimacy that the row needs
  TeacherExpTable() {
    parse("teacher_exp");
    if (!ids().empty()) maxId = std::ranges::max(ids());
  }
  double exp(int id) const { return percent_(id) / 100; }
  // The factor of the highest row that is reached; 1 when none is, and for a student who has
  // outgrown teachers.
  double ratioAt(int64_t intimacy, int64_t studentsLevel) const {
    constexpr int endLevel = 90;
    for (int id = maxId; id >= 1 && studentsLevel < endLevel; --id) {
      if (has(id) && relation(id) <= intimacy) return exp(id);
    }
    return 1;
  }
  int maxId = 0;

 private:
  Column<double> percent_{this, "exp"};
};
TABLE(TeacherExpTable, teacherExp)

// What a student (type 1) and a teacher (type 2) are rewarded for.
struct TeacherMissionTable : ConfigTable {
  enum Measure { Intimacy = 1, FightsWon, StudentLevel, Exam };
  Column<std::string> desc{this, "desc"};
  Column<int> type{this, "type"}, gift{this, "gift"}, condition{this, "condition"};
  Column<int> openLev{this, "lev"};
  Column<int> extraInfo{this, "extra_info"};  // the Measure of its condition
  Column<int> isHide{this, "is_hide"};
  TeacherMissionTable() { parse("teacher_mission"); }
};
TABLE(TeacherMissionTable, teacherMission)

// The rewards for friends who came back when they were called.
struct FriendRecallTable : ConfigTable {
  enum Type { Returned = 1, Level, HeroGain, ChargeGain };
  Column<std::string> desc{this, "desc"};
  Column<int> crystal{this, "crystal"}, gift{this, "gift"}, type{this, "type"};
  Column<int> condition{this, "condition", 1};
  Index<int> getIdsByType{&type};
  FriendRecallTable() { parse("friend_recall"); }
  std::vector<Reward> rewards(int id) const;
};
TABLE(FriendRecallTable, friendRecall)

// What friendship coins buy.
struct FriendShopItemTable : ConfigTable {
  Column<int> gift{this, "gift_id"}, sellType{this, "sell_type"}, price{this, "sell_price"};
  Column<int> showItem{this, "show_item"};
  FriendShopItemTable() { parse("friend_shop_item"); }
};
TABLE(FriendShopItemTable, friendShopItem)

// Projects that players fund together, with spirit stones.
struct IndiegogoTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"}, subclass{this, "subclass"}, iconID{this, "icon_id"};
  Column<int> issueStone{this, "issue_stone"}, participationStone{this, "participation_stone"};
  Column<int> achieveStone{this, "achieve_stone"};
  Column<int> issueAward{this, "issue_award"}, issueAwardNum{this, "issue_award_num"};
  Column<int> participationAward{this, "participation_award"};
  Column<int> participationAwardNum{this, "participation_award_num"};
  Column<int> time{this, "time"};  // seconds in which the stones must come together
  IndiegogoTable() { parse("indiegogo"); }
};
TABLE(IndiegogoTable, indiegogo)

namespace deed {
inline constexpr std::string_view projectJoined = "project_joined";  // or begun
}

}  // namespace vyn
