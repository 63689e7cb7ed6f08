#include "base/windows/add_layout.h"
#include "base/windows/features.h"
#include "game/guild/members/guild_hall.h"
#include "game/home/home_button.h"
#include "game/tasks/rank_list/rank_list.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/SubRankType.h"

namespace vyn {
namespace {

// The window "new_rank_list": a tab for each ranking of `rankData`, which RankList makes, or of the
// general list. It begins with the ranking `sub_type`, or else the category `rank_type`.
class RankListWindow : public Preloaded<RankWindow> {
 public:
  void willOpen(const Value& params) override {
    std::vector<std::string> titles;
    size_t first = 0;
    // An opener without categories hasn't loaded anything, so the stored rankings may be days old.
    if (!params.has("rankData")) model<RankList>().clearRealTimeInfo(true);
    const Value categories =
        params.has("rankData") ? params["rankData"] : model<RankList>().getRankList();
    for (const auto& [type, category] : categories.fields()) {
      if (category["type"] == params["rank_type"]) first = titles.size();
      for (const Value& ranking : category["subList"]) {
        if (ranking["sub_type"] == params["sub_type"]) first = titles.size();
        titles.push_back(ranking["title"].text());
        subTypes_.push_back(ranking["sub_type"].toInt());
      }
    }
    TabBar& bar = *tabs("rankings");
    bar.setTabs(titles, [this](size_t tab) { show(subTypes_[tab]); });
    bar.setLoader([this](size_t tab, const Done& loaded) {
      model<RankList>().loadRankList({subTypes_[tab]}, false, loaded);
    });
    if (titles.empty()) return;
    bar.choose(first);
    const float below = (static_cast<float>(first) + 1.5f) * (bar.look.size.height + bar.look.gap);
    bar.scrollTo(std::max(below - bar.contentSize().height, 0.f));
  }

  void reloadState(Done loaded) override {
    model<RankList>().clearRealTimeInfo(true);
    if (const auto tab = tabs("rankings")->chosen()) tabs("rankings")->choose(*tab);
    loaded();
  }
  void showState() override {}  // each ranking is shown as it comes

 private:
  void show(int subType) {
    offersVisits_ = subType == SubRankType::DORM_COMFORT_RANK;
    const Value ranking = model<RankList>().getRankInfoByType(subType);
    const Value& own = ranking["myRank"];
    setTexts({{"title", ranking["title"]},
              {"info", ranking["info_text"]},
              {"my_name", own["name"].text()}});
    showEmblem(*node("my_icon"), own);
    showRanking({.players = ranking["rankList"],
                 .score = "score",
                 .scoreTitle = ranking["score_title"].text(),
                 .own = own});
    list("rank_list")->scrollTo(0);
  }

  // Some rankings list guilds, and those of achievements and wars open their own cards.
  void fillRow(LayoutHost& row, const Value& ranked, int rank) override {
    for (const char* name : {"level_bg", "lev_txt"}) row.node(name)->setVisible(ranked.has("lev"));
    if (ranked.has("icon")) showEmblem(*row.node("avtar_container"), ranked);
    if (offersVisits_ && ranked["player_id"].integer() != selfPlayer().playerID) {
      offerVisit(row, ranked);
    }
    if (ranked.has("guild_rank")) offerGuildCard(row, ranked);
    if (ranked.has("kill_num")) offerWarCard(row, ranked, rank);
    if (!ranked.has("point_level")) return;
    const Value card{{"level", ranked["lev"]},
                     {"rank", rank},
                     {"avatarID", ranked["avatar_id"]},
                     {"avatarFrameID", ranked["avatar_frame_id"]},
                     {"playerName", ranked["player_name"]},
                     {"regionName", ranked["region_name"]},
                     {"region", ranked["region"]},
                     {"achievementLevel", ranked["point_level"]},
                     {"conquer_lev", ranked["conquer_lev"]},
                     {"conquer_loop_id", ranked["conquer_loop_id"]}};
    row.onTap(row, [this, card] { openWindow("achievement_rank_info", card); },
              {.scale = PressScale()});
  }

  void offerGuildCard(LayoutHost& row, const Value& guild) {
    row.onTap(row,
              [this, guild] {
                openWindow("guild_detail", {{"guild_info", guild}});
              },
              {.scale = PressScale()});
  }

  void offerWarCard(LayoutHost& row, const Value& fighter, int rank) {
    Value card = fighter;
    card.set("name", fighter["player_name"]).set("level", fighter["lev"]).set("rank", rank);
    card.set("coin_num", fighter["guild_war_coin"]);
    row.onTap(row, [this, card] { openWindow("guild_war_rank_info", card); },
              {.scale = PressScale()});
  }

  static void offerVisit(LayoutHost& row, const Value& host) {
    BaseNode& offer = addLayout(*row.node("row"), "windows/rank_list/visit");
    offer.onTap("visit_btn", [host] {
      openFeature("dorm", {{"host_id", host["player_id"]}, {"host_info", host}, {"isrank", true}});
    });
  }

  static void showEmblem(Node& place, const Value& guild) {
    place.removeAllChildren();
    if (guild.has("icon")) showGuildIcon(place, guild["icon"].text());
  }

  std::vector<int> subTypes_;  // by tab
  bool offersVisits_ = false;
};

WINDOW(RankListWindow)

const Registered<HomeButton> homeButton{{.id = "new_rank_list",
                                         .bar = HomeBar::Left,
                                         .order = 70,
                                         .text = "HOME_RANKS",
                                         .picture = "images/icon/function/ranks.png"}};

}  // namespace
}  // namespace vyn
