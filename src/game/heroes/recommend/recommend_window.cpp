#include "base/pictures/rank_label.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/add_layout.h"
#include "base/windows/rule_window.h"
#include "game/heroes/recommend/hero_recommend.h"
#include "game/heroes/recommend/recommend_views.h"
#include "game/ui/icons/card_picture.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/hero_model.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

using RankedHeroes = HeroRecommend::Ranking;

// The window "hero_recommend": the heroes as the server ranks them, overall and for each kind of
// fight. It shows what HeroRecommend has loaded.
class HeroRecommendWindow : public BaseWindow {
  enum Type { Total, Sub };
  static constexpr size_t onPodium = 3, perRow = 6, perGroup = 5, filters = 3;

  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] { openWindow("hero_recommend_rule"); }});
    showMenu();
    applyFilter();
    model<HeroRecommend>().onChange(*this, [this] {
      if (recommendType == Sub) applyFilter();  // only there it matters whom the player has
    });
  }

  // -- The menu: both types, and below the chosen one its filters

  void showMenu() {
    Node& menu = *node("sub_container");
    menu.removeAllChildren();
    float top = menu.contentSize().height;
    auto addEntry = [&](const char* layout, const std::string& title, bool isChosen, auto choose) {
      LayoutHost& entry = addPart(menu, layout);
      top -= entry.contentSize().height;
      entry.setPosition(0, top);
      entry.setTexts({{"entry", title}});
      showChosen(*entry.button("entry"), isChosen);
      onTap(*entry.node("entry"), choose, {.limit = {5, 5}, .sound = "ui_switch_page"});
    };
    for (Type type : {Total, Sub}) {
      addEntry("type_item", tr(type == Total ? "RECOMMEND_TOTAL_TEXT" : "RECOMMEND_SUB_TEXT"),
               type == recommendType, [this, type] { selectType(type); });
      if (type != recommendType || !isExtended) continue;
      const std::vector<std::string> names =
          split(tr(type == Total ? "RECOMMEND_MAIN_TYPES_TEXT" : "RECOMMEND_SUB_TYPES_TEXT"), '#');
      for (size_t filter = 0; filter < std::min(names.size(), filters); ++filter) {
        addEntry("sub_type_item", names[filter], filter == filterType,
                 [this, filter] { selectFilter(filter); });
      }
    }
  }

  void selectType(Type type) {
    isExtended = type != recommendType || !isExtended;
    if (std::exchange(recommendType, type) != type) {
      filterType = 0;
      applyFilter();
      list("scroll")->scrollTo(0);
    }
    showMenu();
  }

  void selectFilter(size_t filter) {
    if (std::exchange(filterType, filter) == filter) return;
    applyFilter();
    list("scroll")->scrollTo(0);
    showMenu();
  }

  void applyFilter() {
    const HeroRecommend& all = model<HeroRecommend>();
    if (recommendType == Total) {
      return showRanking(
          *std::array{&all.totalRankList, &all.notSxRankList, &all.sxRankList}[filterType]);
    }
    showGroups(*std::array{&all.totalSubRankList, &all.collectedSubRankList,
                           &all.unCollectedSubRankList}[filterType]);
  }

  // -- The lists

  static LayoutHost& addPart(Node& parent, const std::string& layout) {
    return addLayout(parent, "windows/hero_recommend/main/" + layout);
  }

  void showRanking(const RankedHeroes& heroes) {
    const size_t others = heroes.size() - std::min(heroes.size(), onPodium);
    list("scroll")->setRows(
        {.count = [others] { return 1 + (others + perRow - 1) / perRow; },
         .length = [](size_t row) { return row == 0 ? 330.f : 186.f; },
         .fill = [this, heroes](size_t row, const Ref<Node>&) { return makeRow(heroes, row); }});
  }

  Ref<Node> makeRow(const RankedHeroes& heroes, size_t row) const {
    const Ref<Node> line = make<Node>();
    const size_t first = row == 0 ? 0 : onPodium + (row - 1) * perRow;
    const size_t places = row == 0 ? onPodium : perRow;
    const float pitch = list("scroll")->contentSize().width / static_cast<float>(places);
    for (size_t place = 0; place < places && first + place < heroes.size(); ++place) {
      const HeroRecommend::Ranked& entry = heroes[first + place];
      const Ref<Hero> hero = Hero::uncollected(entry.table_id);
      LayoutHost& item = addPart(*line, row == 0 ? "top3_item" : "recommend_item");
      item.setAnchor(0.5f, 0);
      item.setPosition((static_cast<float>(place) + 0.5f) * pitch, 0);
      item.setTexts({{"name_txt", hero->getName()}, {"score_txt", entry.recommend_score}});
      setRankLabel(*item.node("rank_pos"), entry.rank, "middle");
      if (row == 0) {
        putOnPodium(item, *hero, place + 1);
      } else {
        setAvatarBorder(*hero, *item.node("icon_container"));
      }
      leadToRecommendDetail(item, *item.node("icon_container"), entry.table_id);
    }
    return line;
  }

  static void putOnPodium(LayoutHost& item, const Hero& hero, size_t place) {
    item.picture("circle")->setPicture(format("windows/hero_recommend/main/circle%d.png", place));
    item.node("model")->addChild(getHeroModel(hero));
    item.node("type_pos")->add(getHeroAttrIcon(hero.getTableID())).setAnchor(0.5f, 0.5f);
  }

  void showGroups(const std::map<int, RankedHeroes>& groups) {
    list("scroll")->show(groups, [this](LayoutHost& row, const auto& entry) {
      const auto& [group, heroes] = entry;
      showRecommendGroup(row, group, tables::heroRecommendType->nameIcon1(group));
      for (size_t place = 0; place < std::min(heroes.size(), perGroup); ++place) {
        BaseNode& cell = addLayout(*row.node("heroes"), "windows/hero_recommend/ranked_hero");
        cell.setPosition(static_cast<float>(place) * cell.contentSize().width, 0);
        showRankedHero(cell, heroes[place].table_id, heroes[place].rank);
      }
      row.setShown({{"nobody", heroes.empty()}, {"detail_btn", !heroes.empty()}});
      row.onTap("detail_btn", [this, entry] { openGroup(entry.first, entry.second); });
    });
  }

  void openGroup(int group, const RankedHeroes& heroes) {
    Value entries = Value::list();
    for (const auto& hero : heroes) entries.add({{"table_id", hero.table_id}, {"rank", hero.rank}});
    openWindow("hero_recommend_rank", {{"type", std::to_string(group)}, {"rank_data", entries}});
  }

  Type recommendType = Total;
  size_t filterType = 0;
  bool isExtended = true;
};
WINDOW(HeroRecommendWindow)

class HeroRecommendRuleWindow : public RuleWindow {
  void layout(const Value&) override {
    setTitle(tr("HERO_RECOMMEND_RULE_TITLE"));
    addText(tr("HERO_RECOMMEND_RULE_TEXT"));
  }
};
WINDOW(HeroRecommendRuleWindow)

}  // namespace
}  // namespace vyn
