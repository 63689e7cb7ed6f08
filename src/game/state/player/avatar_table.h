#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The faces that players show each other, and the frames around them. A row's id is also that of
// the item that brings it; its icon number names the picture.
struct AvatarTable : ConfigTable {
  Column<std::string> name_{this, "name"}, description_{this, "description"};
  Column<int> avatar_type_{this, "avatar_type"};  // of Kind
  Column<int> type_{this, "type"};                // how a player comes to own it
  Column<int> partner_id_{this, "partner_id"};    // the hero or the skin that it shows
  Column<int> icon_{this, "icon"};
  Column<int> vip_level_{this, "vip_level"};
  Column<int> value1_{this, "value1"}, value2_{this, "value2"};  // its price before and now
  Column<int> is_show_{this, "is_show"};                         // 1: also to those who lack it
  Column<int> getAvatarTime{this, "time", -1};                   // days that it lasts
  Column<bool> isActive{this, "active_avatar"};                  // it moves
  Column<std::string> iconJson{this, "icon_json"};
  Column<bool> noTurn{this, "no_turn"};  // never mirrored
  enum Kind { Face = 1, Frame };
  AvatarTable();

  // The rows by how players get them. Those of heroes are found by the hero's table id.
  std::vector<int> base_avatar, specil_avatar, avatar_frame;
  std::map<int, int> hero_avatar, awaken_avatar;

  // The face whose picture has this number: players are known by that number, not by the row.
  int rowOfIcon(int icon) const;

 private:
  Index<int> byIcon_{&icon_};
};

// The plates that players earn and wear under their names.
struct TitleSystemTable : ConfigTable {
  Column<std::string> name{this, "name"}, desc{this, "desc"};
  Column<int> type{this, "type"};
  Column<std::string> bg{this, "bg_img", "0"};
  Column<std::string> textImg{this, "text_img", "0"};  // begins the names of numbered texts
  Column<int> time{this, "time"};
  Column<int> isShow{this, "is_show"};
  Column<int> isDynamic{this, "is_dynamic"};  // 1: it moves
  Column<std::string> dynamicPath{this, "dynamic_path"};
  TitleSystemTable() { parse("title_system"); }

  const std::vector<int>& getIDs() const { return shown_(1); }

 private:
  Index<int> shown_{&isShow};
};

TABLE(AvatarTable, avatar)
TABLE(TitleSystemTable, titleSystemTable)

}  // namespace vyn
