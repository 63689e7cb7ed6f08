#include "game/arenas/academy/academy_widgets.h"

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "engine/widgets/gauge.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/window.h"
#include "names/DistanceType.h"

namespace vyn {

void showRecruitingPoints(LayoutHost& window) {
  const AcademyArena::Points& points = model<AcademyArena>().playerInfo;
  window.setTexts(
      {{"summon_point", format("%'d/%'d", points.summonPoint, tables::misc->academySpUpper)},
       {"agility_point", points.agilityPoint},
       {"agility_point_inc", format("(-%d)", points.sxNum)}});
}

void showRecruitHealth(Node& slot, int tableID) {
  const AcademyRecruit& recruit = lookUp(model<AcademyArena>().recruitHeros, tableID);
  if (!recruit.isHealthKnown) return;
  const double share = recruit.totalHp > 0 ? std::max(recruit.hp, 1.0) / recruit.totalHp : 0;
  slot.find("hp_bar").as<engine::Gauge>()->setPercent(static_cast<float>(share * 100));
}

void showRecruits(LayoutHost& row, const std::vector<int>& tableIDs) {
  int position = 0;
  for (int id : tableIDs) {
    if (position == MAX_TEAM_MEMBER_NUM) return;
    const std::string number = std::to_string(++position);
    setAvatarBorder(*AcademyArena::newAcademyHero(id), *row.node("hero" + number));
    row.node("hp" + number)->setVisible(true);
    showRecruitHealth(*row.node("hp" + number), id);
  }
}

void setNamedTabs(LayoutHost& window, std::string_view barName, const std::vector<NamedTab>& tabs,
                  std::function<void(size_t tab)> show) {
  TabBar& bar = *window.tabs(barName);
  std::vector<std::string> titles;
  for (const NamedTab& tab : tabs) titles.push_back(tr(tab.text));
  bar.setTabs(titles, [&bar, show = std::move(show)](size_t chosen) {
    for (size_t i = 0; i < bar.tabs().size(); ++i) bar.tabs()[i]->touch().setEnabled(i != chosen);
    show(chosen);
  });
  for (size_t i = 0; i < tabs.size(); ++i) bar.tabs()[i]->setName(tabs[i].name);
  bar.choose(0);
}

void setRowFilters(LayoutHost& window, std::vector<int> tableIDs,
                   std::function<void(const std::vector<int>& tableIDs)> show) {
  setNamedTabs(window, "filters",
               {{"all_btn", "ALL_BUTTON"},
                {"qian_btn", "QIANPAI_BUTTON"},
                {"zhong_btn", "ZHONGPAI_BUTTON"},
                {"hou_btn", "HOUPAI_BUTTON"}},
               [all = std::move(tableIDs), show = std::move(show)](size_t tab) {
                 const int row = DistanceType::ALL + static_cast<int>(tab);
                 std::vector<int> fitting = all;
                 std::erase_if(fitting, [row](int id) {
                   return row != DistanceType::ALL && tables::hero->distanceType(id) != row;
                 });
                 show(fitting);
               });
  TabBar& bar = *window.tabs("filters");
  for (size_t i = 0; i < bar.tabs().size(); ++i) {
    bar.tabs()[i]->onTap([&bar, i] { bar.choose(i); }, {.sound = "ui_switch_page"});
  }
}

}  // namespace vyn
