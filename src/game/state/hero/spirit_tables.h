#pragma once

#include "base/data/config_table.h"
#include "engine/core/value.h"
#include "game/state/attributes/rate_or_number.h"

namespace vyn {

// Spirit equipment, by the item's id.
struct SpiritEquipTable : ConfigTable {
  Column<int> from{this, "from"};         // its suit
  Column<int> modelId{this, "model_id"};  // its row in the spirit table
  SpiritEquipTable() { parse("spirit_equip", "item_id"); }
};

// What a piece of one slot and quality can do. An owned piece names its attributes by their
// positions in these lists, from 1.
struct SpiritTable : ConfigTable {
  Column<int> star{this, "star"};  // its quality, from 1 to 6
  Column<int> pos{this, "pos"};    // its slot, from 1 to 6
  Column<int> subNum{this, "sub_num"};
  Column<std::vector<int>> subNumRate{this, "sub_num_rate"};
  Column<std::vector<double>> subStrth{this, "sub_strth"}, aubValue{this, "aub_value"};
  Column<int> exp{this, "exp"};
  SpiritTable() { parse("spirit"); }

  int main(int id, int index) const { return nth(main_(id), index); }
  int mainIsP(int id, int index) const { return nth(mainIsP_(id), index); }  // 1: a percentage
  double mainValue(int id, int index) const { return nth(mainValue_(id), index); }
  double mainStrth(int id, int index) const { return nth(mainStrth_(id), index); }
  double mainTotalValue(int id, int index, int level) const {
    return mainValue(id, index) + level * mainStrth(id, index);
  }
  int sub(int id, int index) const { return nth(sub_(id), index); }
  int subIsP(int id, int index) const { return nth(subIsP_(id), index); }

 private:
  Column<std::vector<int>> main_{this, "main"}, mainIsP_{this, "main_is_p"};
  Column<std::vector<double>> mainValue_{this, "main_value"}, mainStrth_{this, "main_strth"};
  Column<std::vector<int>> sub_{this, "sub"}, subIsP_{this, "sub_is_p"};
};

// The suits, by HunqiSuitID.
struct SpiritSuitTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> attr2{this, "attr_2"};  // that two pieces raise
  Column<std::string> attr4Desc{this, "attr_4_desc"};
  // The share or the chance of what four pieces do in a fight, and the buff that they give.
  Column<double> attr4Rate{this, "attr_4_rate", 0, dividedBy<10000>};
  Column<int> attr4Buff{this, "attr_4_buff"};
  Column<std::vector<std::string>> campainDesc{this, "campain_desc"};
  SpiritSuitTable() { parse("spirit_suit"); }

  RateOrNumber attr2Value(int id) const { return {value_(id), isP_(id)}; }
  int getTotalNum() const { return static_cast<int>(ids().size()); }

 private:
  Column<double> value_{this, "attr_2_value"};
  Column<bool> isP_{this, "is_p"};
};

// The experience that strengthens a piece: for each star, a row for every level from 1 on.
struct SpiritStrthTable : ConfigTable {
  SpiritStrthTable();

  struct Level {
    int level = 0;
    int64_t exp = 0;  // towards the next
  };
  Level currentLevAndExp(int star, int64_t totalExp) const;
  int64_t exp(int star, int level) const;
  int64_t maxExp(int star, int level) const;  // with all levels below it

 private:
  Column<int64_t> exp_{this, "exp"};
  std::map<int, std::vector<int64_t>> totals_;  // by star
};

// The stages in which spirit equipment is won.
struct SpiritCampaignTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"}, title{this, "title"};
  Column<int> day{this, "day"}, level{this, "level"}, isOpen{this, "is_open"};
  Column<int> lastCampaign{this, "last_campaign"}, nextCampaign{this, "next_campaign"};
  Column<int> costType{this, "cost_type"};
  Column<int> winCostNum{this, "win_cost_num"}, loseCostNum{this, "lose_cost_num"};
  Column<int> model{this, "model"}, battle{this, "battle"};
  Column<double> scale{this, "scale"};
  Column<std::vector<int>> initDisplay{this, "init_display"};
  Column<int> displayType{this, "display_type"};
  Column<int> initDropbox{this, "init_dropbox"}, dropbox{this, "dropbox"};
  SpiritCampaignTable() { parse("spirit_campaign"); }

  int dayNum(int day) const { return static_cast<int>(ofDay_(day).size()); }
  // What can be won: a list of items for the display type 1, else a text.
  engine::Value display(int id) const { return shown(id, display_(id)); }
  engine::Value ruleDisplay(int id) const { return shown(id, ruleDisplay_(id)); }

 private:
  engine::Value shown(int id, const std::string& cell) const;

  Column<std::string> display_{this, "display"}, ruleDisplay_{this, "rule_display"};
  Index<int> ofDay_{&day};
};

TABLE(SpiritSuitTable, spiritSuit)
TABLE(SpiritStrthTable, spiritStrth)
TABLE(SpiritCampaignTable, spiritCampaign)
TABLE(SpiritEquipTable, spiritEquip)
TABLE(SpiritTable, spirit)

}  // namespace vyn
