#pragma once

#include "base/data/config_table.h"
#include "engine/core/geometry.h"

namespace vyn {

// What a skin brings, by the skin's item.
struct SkinSkillTable : ConfigTable {
  Column<int> getHeroID{this, "hero"};    // whom it fits
  Column<int> getSkillID{this, "skill"};  // 0 without a skill
  Column<int> getSkinNum{this, "skin_numb"};
  Column<int> getModelID{this, "model"};  // heroes know their skins by this id
  Column<std::vector<int>> getModelIDs{this, "modelids"};
  Column<std::optional<int>> getRareLev{this, "rare"};  // from 1, which isn't marked
  SkinSkillTable() { parse("skin_skill", "skin_id"); }
  const std::vector<int>& getSkinID() const { return ids(); }
};

// The animated cards, by the model that they show.
struct SkinDynamicTable : ConfigTable {
  Column<int> partnerID{this, "partner_id"};
  Column<std::optional<int>> cost{this, "diamond"}, num{this, "num"};  // to unlock it
  Column<std::string> path{this, "path"};
  Column<float> homeCardScale{this, "scaling_homecard", 1};
  Column<float> smallCardScale{this, "scaling_smallcard", 1};
  Column<float> oldSmallCardScale{this, "scaling_oldsmallcard", 1};
  SkinDynamicTable() { parse("skin_dynamic", "model_id"); }
  const std::vector<int>& getIds() const { return ids(); }

  // Places are members of SkinDynamicPosType.
  float cardScale(int model, int place) const {
    return place == 6 ? bigCardScale_(model).value_or(cardScale_(model)) : cardScale_(model);
  }
  engine::Point pos(int model, int place) const {
    const std::vector<double>& at = places_(model, place);
    return {static_cast<float>(nth(at, 1)), static_cast<float>(nth(at, 2))};
  }

 private:
  Column<float> cardScale_{this, "scaling_card", 1};
  Column<std::optional<float>> bigCardScale_{this, "scaling_bigcard"};
  NumberedColumn<std::vector<double>> places_{this, "location", 7};
};

// Where a figure stands on a screen of its own.
struct CardPlaceTable : ConfigTable {
  Column<float> x{this, "x"}, y{this, "y"};
  explicit CardPlaceTable(const std::string& name) { parse(name); }
};
// By the hero's table id.
struct HomeCardTable : CardPlaceTable {
  Column<bool> isShowBeforeLoading{this, "is_show_before_loading"};
  HomeCardTable() : CardPlaceTable("home_card") {}
  const std::vector<int>& beforeLoadingIds() const { return shown_(true); }

 private:
  Index<bool> shown_{&isShowBeforeLoading};
};
struct SkinCardTable : CardPlaceTable {
  SkinCardTable() : CardPlaceTable("skin_home_card") {}
};

TABLE(HomeCardTable, homeCard)
TABLE(SkinCardTable, skinCard)
TABLE(SkinSkillTable, skinSkill)
TABLE(SkinDynamicTable, skinDynamic)

}  // namespace vyn
