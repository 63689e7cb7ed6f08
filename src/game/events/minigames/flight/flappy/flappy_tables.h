#pragma once

#include "base/data/bands.h"
#include "game/events/common/point_track_table.h"

namespace vyn {

// Who can fly.
struct FlappyBirdPartnerTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::vector<int>> unlockType{this, "unlock_type"};
  // The games played that unlock the partner for free, and its price in crystals before that.
  Column<std::vector<int>> unlockValue{this, "unlock_value"};
  Column<std::string> unlockDesc{this, "unlock_desc"};  // takes the games still to play
  Column<std::string> avatar{this, "avatar"};
  Column<std::string> model{this, "model"};  // the figure: fly, click, die01 and die02
  Column<double> scale{this, "scale"};
  Column<std::vector<double>> offset{this, "center_shift"};
  Column<std::vector<double>> collisionSize{this, "collision_size"};
  Column<int> skill{this, "skill"};
  FlappyBirdPartnerTable() { parse("activity_flappy_partner"); }
};
TABLE(FlappyBirdPartnerTable, flappyBirdPartner)

// What they can do. Times are frames, thirty a second. What the buff does depends on the partner.
struct FlappyBirdSkillTable : ConfigTable {
  Column<std::string> name{this, "skill_name"};
  Column<std::string> desc{this, "skill_desc"};
  Column<std::string> buff{this, "buff"};  // the path of two effects, without their "1" and "2"
  Column<std::vector<double>> buffScale{this, "buff_scale"};
  Column<std::vector<double>> buffOffset{this, "buff_shift"};  // x and y of the one, and the other
  Column<int> buffTime{this, "buff_time"};
  Column<int> skillCD{this, "skill_cd"};
  Column<std::string> icon{this, "skill_icon"};
  Column<std::string> buttonPic{this, "skill_button"};
  FlappyBirdSkillTable() { parse("activity_flappy_skill", "skill_id"); }
};
TABLE(FlappyBirdSkillTable, flappyBirdSkill)

// What earns points on a day.
struct FlappyBirdMissionTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<std::string> desc{this, "desc"};
  Column<std::string> taskReq{this, "task_req"};
  Column<int> taskNum{this, "task_num"};
  Column<int> point{this, "point"};
  Column<std::string> icon{this, "mission_icon"};
  FlappyBirdMissionTable() { parse("activity_flappy_mission"); }
};
TABLE(FlappyBirdMissionTable, flappyBirdMission)

// The levels that the points reach; the second gifts are for holders of the pass.
struct FlappyBirdGiftTable : PointTrackTable {
  FlappyBirdGiftTable() : PointTrackTable("activity_flappy_gift") {}
};
TABLE(FlappyBirdGiftTable, flappyBirdGift)
PointTrack flappyTrack();

// The final prizes of the ranking, by the last rank of each band.
struct FlappyBirdAwardTable : ConfigTable {
  Column<int> range{this, "range"};
  Column<int> gift{this, "gift"};
  Bands bands{&range};
  FlappyBirdAwardTable() { parse("activity_flappy_rank"); }
};
TABLE(FlappyBirdAwardTable, flappyBirdAward)

}  // namespace vyn
