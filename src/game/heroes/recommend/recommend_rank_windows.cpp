#include "base/pictures/rank_label.h"
#include "game/heroes/recommend/recommend_views.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// The window "hero_recommend_rank": all heroes (`rank_data`) of one group (`type`).
class HeroRecommendRankWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::string& group = tables::heroRecommendType->name(params["type"].toInt());
    setTexts({{"title_txt", tr("RECOMMEND_RANK_TITLE_TEXT", group)}});
    list("scroll")->show(params["rank_data"].items(), [](LayoutHost& cell, const Value& hero) {
      showRankedHero(cell, hero["table_id"].toInt(), hero["rank"].toInt());
    });
  }
};
WINDOW(HeroRecommendRankWindow)

// The window "hero_recommend_player_rank": who has the strongest of a `hero` (`rank_list`), and
// where the player stands among them (`my_rank`).
class HeroRecommendPlayerRankWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const Ref<Hero> hero = params["hero"].as<Hero>();
    if (!hero) return close();
    const int rank = params["my_rank"]["rank"].toInt();
    setTexts({{"title_txt", tr("RECOMMEND_PLAYER_RANK_TEXT", hero->getName())},
              {"rank_text", tr("RANKING") + ":"},
              {"rank_txt", rank > 0 ? Value(rank) : "-"},
              {"zhandouli_txt", forceOf(params["my_rank"])}});
    list("scroll")->show(
        params["rank_list"].items(), [](LayoutHost& row, const Value& player, size_t index) {
          setPlayerInfoContainer(row, player, {.region = "region_txt", .opensCard = false});
          setRankLabel(*row.node("rank_pos"), static_cast<int>(index) + 1, "middle");
          row.setTexts({{"zhandouli_txt", forceOf(player)}});
        });
  }
};
WINDOW(HeroRecommendPlayerRankWindow)

}  // namespace
}  // namespace vyn
