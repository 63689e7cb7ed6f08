#pragma once

#include <map>
#include <unordered_map>

#include "base/data/config_table.h"

namespace vyn {

// Everything that a player can own besides heroes: equipment, pieces, books, keys, skins.
struct ItemTable : ConfigTable {
  // A value for each attribute (AttributeType).
  using Attributes = std::map<int, double>;

  // -- What it is
  Column<std::string> name{this, "name"};
  Column<std::string> desc1{this, "desc1"}, desc2{this, "desc2"};
  Column<std::string> icon{this, "icon"};
  Column<std::string> transparentIcon{this, "transparent_icon"};
  Column<std::string> smallIcon{this, "small_icon"};
  Column<int> type{this, "type"};         // of ItemType
  Column<int> subType{this, "sub_type"};  // of ConsumeItemType
  Column<int> quality{this, "quality"};
  Column<int> level{this, "level"};
  Column<int> level_visible{this, "level_visible"};
  Column<int> stack{this, "stack", 9999};  // the most that a bag holds; 0 is no limit
  // What is too much comes by mail, or with 0 not at all: nobody needs a second one.
  Column<int> stackMail{this, "stack_exceed_mail", 1};
  Column<int> isEquipment{this, "is_equipment"};
  Column<bool> isScreen{this, "is_screen"};
  Column<std::vector<int>> gainType{this, "gain_type"};  // where it comes from
  Column<std::vector<int>> map{this, "map"};

  // -- What it is worth
  Column<int> mana{this, "mana"};
  Column<int> crystal{this, "crystal"};
  Column<int> priceMana{this, "price_mana"};
  Column<int> priceCrystal{this, "price_crystal"};
  Column<int> energy{this, "energy"};  // or skill points, that drinking it brings
  Column<int> exp{this, "exp"};
  Column<int> proficiency{this, "proficiency"};
  Column<int> glue{this, "glue"};
  Column<int> magicEnergy{this, "magic_energy"};
  Column<int> magicDust{this, "magic_dust"};
  Column<int> magicLiquid{this, "magic_liquid"};
  Column<int> fatigue{this, "fatigue"};  // that a pet loses by drinking it
  Column<int> getAmour{this, "amour"};   // favour that a hero feels for it

  // -- Making, taking apart and changing
  Column<int> composeMana{this, "compose_mana"};
  Column<int> composeItem{this, "compose_item"};
  Column<int> itemNum{this, "item_num"};
  Column<std::vector<int>> compose{this, "compose"}, composeNum{this, "compose_num"};
  Column<std::vector<int>> resolveResType{this, "resolve_res_type"};
  Column<std::vector<int>> resolveResNum{this, "resolve_res_num"};
  Column<int> resolveEnergy{this, "resolve_energy"};
  Column<std::vector<int>> makeResType{this, "make_res_type"};
  Column<std::vector<int>> makeResNum{this, "make_res_num"};
  Column<int> makeTime{this, "make_time"};
  Column<std::vector<int>> canExchangeItem{this, "can_exchange_item"};
  Column<std::vector<int>> exchangeNeedItem{this, "exchange_item"};
  Column<std::vector<int>> exchangeNeedItemNum{this, "exchange_num"};
  Column<std::vector<int>> gifts{this, "gifts", zeroIsNone};  // that using it gives

  // -- Attributes and enchanting
  Column<std::vector<int>> attrIds{this, "attr_ids"};
  Column<std::vector<double>> attrValues{this, "attr_values"};
  NumberedColumn<std::vector<double>> fumoValues{this, "fumo_value", 5};  // of each level
  Column<std::vector<int>> fumo{this, "fumo"};
  Column<double> fumoMana{this, "fumo_mana"};  // gold for a point of enchanting energy
  Column<int> moneng{this, "moneng"};          // enchanting energy that it gives

  // -- Awakening, skins, inscriptions, pets
  Column<int> isAwakenItem{this, "is_awaken_item"};
  Column<int> isAwakenPiece{this, "is_awaken_piece"};
  Column<int> isAwakeTwiceItem{this, "is_bloodline_item"};
  Column<int> isDeleteAwakePiece{this, "delete_piece"};
  Column<int> awakePiece{this, "awaken_piece"};
  Column<int> awakeCompose{this, "awaken_equip"};
  Column<int> heroID{this, "partner_id"};
  Column<int> petID{this, "pet_id"};
  Column<int> skinModel{this, "skin_model"};
  Column<int> skinPartner{this, "skin_partner"};
  Column<int> skinLastTime{this, "skin_last_time"};
  Column<int> inscriptId{this, "inscript_id"};
  Column<int> inscriptSuitId{this, "inscript_suit_id"};
  Column<int> stylePet{this, "style_pet"};
  Column<int> skillId{this, "skill_id"};

  ItemTable();

  const Attributes& attrs(int id) const { return attributes(id).values; }
  const Attributes& attrsBattle(int id) const { return attributes(id).inBattle; }
  // What each enchanting level adds, and what all levels up to it have added. Levels count from 1.
  const Attributes& fumoValuesByKey(int id, int level) const {
    return nth(attributes(id).enchanting, level);
  }
  const Attributes& fumoValuesByLevel(int id, int level) const {
    return nth(attributes(id).enchantingUpTo, level);
  }
  int fumoLevels(int id) const { return static_cast<int>(attributes(id).enchanting.size()); }

  // Faces, frames, essences and spirit gear are kept elsewhere.
  bool liesInBag(int id) const;
  // How many more fit into a bag that already holds `held` of them.
  int64_t room(int id, int64_t held) const;
  // The gifts of which the player chooses one.
  std::vector<int> chooseGift(int id) const;
  // What can be made from a material.
  const std::vector<int>& canCompose(int material) const { return lookUp(madeFrom_, material); }
  const std::vector<int>& getItemsByTypes(int type) const { return ofType_(type); }
  // The heroes who wear it in one of their colours.
  std::vector<int> hero(int id) const;
  // What pets drink: first against fatigue, then for experience, the weakest in front.
  const std::vector<int>& getPetUseItems() const { return petDrinks_; }

 private:
  struct AllAttributes {
    Attributes values, inBattle;
    std::vector<Attributes> enchanting, enchantingUpTo;
  };
  const AllAttributes& attributes(int id) const { return lookUp(attributes_, id); }
  void readAttributes(int id);
  void findPetDrinks();

  Index<int> ofType_{&type};
  Column<std::vector<double>> battleValues_{this, "attr_battle"};
  Column<std::string> giftsCell_{this, "gifts"};
  Column<std::vector<int>> chooseGift_{this, "one_in_more", zeroIsNone};
  std::unordered_map<int, AllAttributes> attributes_;  // of those that have some
  std::unordered_map<int, std::vector<int>> madeFrom_;
  std::vector<int> petDrinks_;
};

// The names of the item kinds.
struct ItemTypeTable : ConfigTable {
  Column<std::string> name{this, "name"};
  Column<int> type{this, "type"};
  Column<int> show{this, "show"};
  ItemTypeTable() { parse("item_type"); }
};

struct ItemSubtypeTable : ConfigTable {
  Column<std::string> name{this, "name"};
  ItemSubtypeTable() { parse("item_subtype"); }
};

TABLE(ItemTable, item)
TABLE(ItemTypeTable, itemType)
TABLE(ItemSubtypeTable, itemSubtype)

}  // namespace vyn
