#pragma once

#include "base/data/config_table.h"

namespace vyn {

// The sixteen fish of the reef. Anglers catch them, and in the Reef League they fight each other.
struct ActivityFishTable : ConfigTable {
  static constexpr int count = 16;
  static constexpr int mimic = 5;  // fights in the form of another one

  Column<std::string> name{this, "name"}, desc{this, "desc"}, desc2{this, "desc2"};
  Column<int> rarity{this, "rarity"};                       // a quality from 1 to 6
  Column<double> minW{this, "min_w"}, maxW{this, "max_w"};  // what a caught one weighs, in kg
  Column<int> price{this, "price"}, exp{this, "exp"};       // fishing coins and experience for one

  Column<int> hp{this, "hp"}, atk{this, "atk"}, def{this, "def"}, spd{this, "spd"};
  Column<double> crt{this, "crt"}, evd{this, "evd"};  // in percent
  // How strong it looks, and how strong it is: the odds between two fish are as the sixth powers of
  // their scores.
  Column<int> defScore{this, "def_score"}, atkScore{this, "atk_score"};
  Column<double> score{this, "score"};

  Column<std::string> leiming{this, "leiming"};  // its way of fighting, a row of fish_kind
  Column<std::string> skill{this, "skill"}, skillDesc{this, "skill_desc"};
  // Its figure, and the glow around it when its skill begins: a skeleton, its scale and place.
  Column<std::string> model{this, "model"};
  Column<double> scale{this, "scale"};
  Column<std::string> buffTexiao{this, "buff_texiao"};
  Column<std::vector<double>> buffTiaozheng{this, "buff_tiaozheng"};

  ActivityFishTable() { parse("activity_fish"); }

  // The attribute as fighters use it, by FishAttributeType: chances are shares of 1 here.
  double attr(int id, int type) const;
};
TABLE(ActivityFishTable, activityFish)

// How the kinds of fish fight. Shares are of 1.
struct FishKindTable : ConfigTable {
  // The fish whose form it is, and its two moves: rows of fish_move.
  Column<int> fish{this, "fish"}, blow{this, "blow"}, skill{this, "skill"};
  // What it always does: returns a share of each blow's damage, hardens with each blow that it
  // takes, heals a share of its health when it acts, strikes back at once, and comes back once.
  Column<double> thorns{this, "thorns"}, harden{this, "harden"}, regrow{this, "regrow"};
  Column<double> counter{this, "counter"}, revive{this, "revive"};
  FishKindTable() { parseNamed("fish_kind", "leiming"); }
};
TABLE(FishKindTable, fishKind)

// The moves of the fish: a usual blow and a special skill for each kind.
struct FishMoveTable : ConfigTable {
  Column<double> harm{this, "harm"};  // of the attacker's attack, for each bite
  Column<int> bites{this, "bites", 1};
  Column<double> spread{this, "spread", 0.25};  // how far the damage varies
  Column<double> pierce{this, "pierce"};        // of the armour
  Column<double> scent{this, "scent"};          // more damage, the more health the other has lost
  Column<double> drain{this, "drain"};          // of the damage, back as health
  Column<double> heal{this, "heal"}, shield{this, "shield"};  // of its own full health
  // Lasting: more attack, more speed, more dodging for itself; less attack for the other.
  Column<double> fury{this, "fury"}, haste{this, "haste"}, slip{this, "slip"},
      weaken{this, "weaken"};
  Column<double> stun{this, "stun"};      // the chance that the other misses its next turn
  Column<double> poison{this, "poison"};  // of the other's full health, before each of its turns
  Column<int> doses{this, "doses"};       // for this many turns
  FishMoveTable() { parse("fish_move"); }
};
TABLE(FishMoveTable, fishMove)

// What is said during a fight, by its case: sentences, of which one is drawn.
struct ActivityFishBattleTextTable : ConfigTable {
  Column<std::vector<std::string>> getDesc{this, "desc", separatedBy<'@'>};
  ActivityFishBattleTextTable() { parseNamed("activity_fish_battle_text", "case"); }
};
TABLE(ActivityFishBattleTextTable, activityFishBattleText)

}  // namespace vyn
