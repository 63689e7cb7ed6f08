#include "base/windows/tab_bar.h"
#include "engine/label.h"
#include "game/common/rank_window.h"
#include "game/home/home_button.h"
#include "game/icons/hero_icon.h"
#include "game/rank_list/rank_list.h"

namespace vyn {
namespace {

// The window "new_rank_list": a tab for each ranking of `rankData`, which RankList makes, or of the
// general list. It begins with the ranking `sub_type` if it is told one.
class RankListWindow : public RankWindow {
 public:
  void willOpen(const Value& params) override {
    addBlockLayer();
    std::vector<std::string> titles;
    size_t first = 0;
    const Value categories =
        params.has("rankData") ? params["rankData"] : model<RankList>().getRankList();
    for (const auto& [type, category] : categories.fields()) {
      for (const Value& ranking : category["subList"]) {
        if (ranking["sub_type"] == params["sub_type"]) first = rankings_.size();
        rankings_.push_back(ranking);
        titles.push_back(ranking["title"].text());
      }
    }
    node<TabBar>("rankings")->setTabs(titles, [this](size_t tab) { show(tab); });
    if (!rankings_.empty()) node<TabBar>("rankings")->choose(first);
  }

 private:
  void show(size_t tab) {
    const Value& ranking = rankings_[tab];
    label("title")->setText(ranking["title"].text());
    label("info")->setText(ranking["info_text"].text());
    const int subType = static_cast<int>(ranking["sub_type"].integer());
    model<RankList>().loadRankList({subType}, false,
                                   {*this, [this, tab, subType] {
                                      // Another tab may have been tapped meanwhile.
                                      if (node<TabBar>("rankings")->chosen() == tab) fill(subType);
                                    }});
  }

  void fill(int subType) {
    const Value ranking = model<RankList>().getRankInfoByType(subType);
    const Value& own = ranking["myRank"];
    const bool hasScore = ranking["rankList"][0].has("score");
    showRanking({.players = ranking["rankList"],
                 .score = "score",
                 .scoreTitle = hasScore ? ranking["title"].text() : "",
                 .own = own});
    label("my_name")->setText(own["name"].text());
    showEmblem(*node("my_icon"), own);
  }

  // In some rankings stand guilds.
  void fillRow(LayoutHost& row, const Value& ranked, int) override {
    for (const char* name : {"level_bg", "lev_txt"}) row.node(name)->setVisible(ranked.has("lev"));
    if (ranked.has("icon")) showEmblem(*row.node("avtar_container"), ranked);
  }

  static void showEmblem(Node& place, const Value& guild) {
    place.removeAllChildren();
    if (guild.has("icon")) setTeamBorder(guild["icon"].text(), place);
  }

  std::vector<Value> rankings_;
};

WINDOW(RankListWindow)

const Registered<HomeButton> homeButton{{.id = "new_rank_list",
                                         .bar = HomeBar::Left,
                                         .order = 70,
                                         .text = "HOME_RANKS",
                                         .picture = "images/icon/function/ranks.png"}};

}  // namespace
}  // namespace vyn
