#pragma once

#include "base/tables/skeleton_files.h"
#include "names/MonsterAttribute.h"

// Monsters and skills under the column names that their files used to have. Fights read the hero
// table and the skill table; these are for files that are still in the old format.
namespace vyn {

struct DMonsterTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<double> hp{this, "hp"}, ad{this, "ad"}, ap{this, "ap"};
  Column<double> hujia{this, "hujia"}, mokang{this, "mokang"};
  Column<double> DHujia{this, "DHujia"}, DMokang{this, "DMokang"};
  Column<double> xixue{this, "xixue"}, cure{this, "cure"};
  Column<double> shanbi{this, "shanbi"}, mingzhong{this, "mingzhong"};
  Column<double> adBaoji{this, "ADBaoji"}, adBaijiharm{this, "ADBaijiHarm"};
  Column<double> apBaoji{this, "APBaoji"}, apBaojihHarm{this, "APBaojiHarm"};
  Column<double> reHp{this, "reHp"}, reMp{this, "reMp"};
  Column<double> DMp{this, "DMp"}, getMp{this, "getMp"};
  Column<double> speed{this, "speed"}, interval{this, "interval"}, distance{this, "distance"};
  Column<int> skill{this, "skill"}, buffSkill{this, "buffSkill"};
  Column<std::vector<int>> circle{this, "circle"};
  Column<int> modelId{this, "modelId"}, lv{this, "lv"};
  Column<double> scale{this, "scale"};

  DMonsterTable() { parse("monster"); }

  bool hasMonster(int id) const { return !name(id).empty(); }
  // By MonsterAttribute; only those that the row has.
  std::map<int, double> attributes(int id) const {
    std::map<int, double> found;
    for (int type = 1; type <= attributes_.count(); ++type) {
      if (attributes_(id, type)) found[type] = *attributes_(id, type);
    }
    return found;
  }

 private:
  using Type = MonsterAttribute;
  NumberedColumn<std::optional<double>> attributes_{this,
                                                    {{Type::HP, "hp"},
                                                     {Type::AD, "ad"},
                                                     {Type::AP, "ap"},
                                                     {Type::HUJIA, "hujia"},
                                                     {Type::MOKANG, "mokang"},
                                                     {Type::D_HUJIA, "DHujia"},
                                                     {Type::D_MOKANG, "DMokang"},
                                                     {Type::XIXUE, "xixue"},
                                                     {Type::SHANBI, "shanbi"},
                                                     {Type::MINGZHONG, "mingzhong"},
                                                     {Type::AD_BAOJI, "ADBaoji"},
                                                     {Type::AD_BAOJIHARM, "ADBaojiHarm"},
                                                     {Type::REHP, "reHp"},
                                                     {Type::REMP, "reMp"},
                                                     {Type::D_MP, "DMp"},
                                                     {Type::GETMP, "getMp"},
                                                     {Type::SPEED, "speed"},
                                                     {Type::INTERVAL, "interval"},
                                                     {Type::AP_BAOJI, "APBaoji"},
                                                     {Type::AP_BAOJIHARM, "APBaojiHarm"},
                                                     {Type::CURE, "cure"}}};
};

struct DSkillTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"}, skillType{this, "skillType"}, selectType{this, "selectType"};
  Column<double> pretime{this, "pretime"}, interval{this, "interval"};
  Column<std::optional<double>> timeout{this, "timeout"};
  Column<double> distance{this, "distance"}, scope{this, "scope"}, speed{this, "speed"};
  Column<int> beMiss{this, "beMiss"}, unitNum{this, "unitNum"}, lv{this, "lv"};
  Column<double> ad{this, "ad"}, ap{this, "ap"}, init{this, "init"};
  Column<double> reMP{this, "remp"}, xixue{this, "xixue"};
  Column<int> attackIndex{this, "attackIndex"}, hurtEffect{this, "hurtEffect"};
  Column<std::string> unitImage{this, "unitImage"}, unitEffect{this, "unitEffect"};
  SkeletonColumn effectResource{this, "json", "atlas"};
  Column<std::optional<int>> effectPlace{this, "effectPlace"};
  Column<std::string> sound{this, "sound"};

  DSkillTable() { parse("skill"); }

  bool hasSkill(int id) const { return !name(id).empty(); }
  std::vector<int> buffs(int id) const {
    std::vector<int> ids = buffs_(id);
    std::erase(ids, 0);
    return ids;
  }

 private:
  Column<std::vector<int>> buffs_{this, "buffs"};
};

}  // namespace vyn
