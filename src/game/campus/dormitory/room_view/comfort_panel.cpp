#include "game/campus/dormitory/room_view/comfort_panel.h"

#include "base/tables/attr.h"
#include "game/ui/window.h"
#include "names/AttributeType.h"
#include "names/DormType.h"

namespace vyn {
namespace {

void showGrowth(LayoutHost& window, const ComfortLevel& level) {
  const std::pair<int, std::string> attributes[] = {{AttributeType::STRENGTH, "strength"},
                                                    {AttributeType::WISE, "wise"},
                                                    {AttributeType::AGILE, "agile"}};
  for (const auto& [type, name] : attributes) {
    auto textOf = [type = type](const std::vector<double>& growth) {
      return tables::attr->name(type) + "+" + engine::numberText(nth(growth, type)) + "%";
    };
    const std::string now = nth(level.growth, type) > 0 ? textOf(level.growth) : "";
    window.label(name + "_increase_txt")->setText(now);
    window.label("current_" + name + "_increase_txt")->setText(now);
    window.label("next_" + name + "_increase_txt")
        ->setText(type <= std::ssize(level.nextGrowth) ? textOf(level.nextGrowth) : "");
  }
}

}  // namespace

void updateComfortInfo(LayoutHost& window, const HouseRecord& house, int comfort) {
  const ComfortLevel level(house, comfort);
  const bool hasNext = level.nextComfort.has_value(), isExpanded = house.expansions() > 0;
  window.setTexts(
      {{"comfort_txt", comfort},
       {"current_comfort_txt", comfort},
       {"next_comfort_txt", hasNext ? num2ThousandsStr(*level.nextComfort) : ""},
       {"next_comfort_text",
        tr(level.needsExpansion ? "DORM_NEED_EXPAND_TEXT" : "DORM_NEXT_LEV_TEXT")},
       {"exp_increase_txt", tr("DORM_EXP_INCREASE_TXT", std::floor(loungeExp(comfort)))}});
  window.label("next_comfort_text")
      ->setTextColor(level.needsExpansion ? Color{255, 0, 0, 255} : Color{135, 97, 115, 255});
  window.picture("face_pos")->setPicture(comfortFace(level.face));
  window.setShown({{"exp_increase_txt", house.kind() == DormType::LOUNGE},
                   {"owner_bg_expand", isExpanded},
                   {"attr_bg_expand", isExpanded},
                   {"owner_bg", !isExpanded},
                   {"attr_bg", !isExpanded},
                   {"next_comfort_text", hasNext},
                   {"next_attr_grow_text", hasNext},
                   {"top_level_text", !hasNext},
                   {"arrow1", hasNext},
                   {"arrow2", hasNext}});
  showGrowth(window, level);
}

}  // namespace vyn
