// The three lists from which the player goes to another's garden.

#include "game/campus/garden/garden.h"
#include "game/guild/members/self_guild.h"
#include "game/social/friends/social_system.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

class GardenVisitList : public BaseWindow {
 protected:
  std::function<void()> visitTo(const Value& player) {
    return [this, id = player["player_id"]] {
      model<Garden>().visit(id, ifOk([this] {
                              close();
                              vyn::openAnew("garden");
                            }));
    };
  }

  // A row whose face leads to that player's garden.
  void showVisitable(LayoutHost& cell, const Value& player, const std::string& region = {}) {
    setPlayerInfoContainer(cell, player, {.region = region, .opensCard = false});
    cell.onTap("avtar_container", visitTo(player), {.limit = {unlimited, 5}, .sound = "none"});
  }
};

// {visit_type}: 2 lists the guild, any other the friends.
class GardenFriendListWindow : public GardenVisitList {
  void willOpen(const Value& params) override {
    const bool isGuild = params["visit_type"].toInt() == 2;
    label("title")->setText(tr(isGuild ? "GARDEN_GUILD" : "GARDEN_FRIENDS"));
    Value::List people =
        (isGuild ? model<SelfGuild>().members : model<SocialSystem>().friendlist).items();
    std::erase_if(people, [](const Value& one) {
      return one["player_id"].integer() == selfPlayer().playerID;
    });
    std::ranges::stable_sort(people, std::greater(), [](const Value& one) {
      return std::pair(one["is_online"].integer(), one["last_time"].integer());
    });
    list("people")->show(people, [this](LayoutHost& cell, const Value& player) {
      setPlayerInfoContainer(cell, player);
      cell.onTap("visit_btn", visitTo(player));
    });
  }
};

// {data}: what others did in the player's garden.
class GardenLogWindow : public Preloaded<GardenVisitList> {
  void willOpen(const Value& params) override { log_ = params["data"]; }
  void reloadState(Done loaded) override {
    model<Garden>().loadLog(ifOk([this, loaded](const Value& reply) {
      log_ = reply["log_list"];
      loaded();
    }));
  }
  void showState() override {
    list("entries")->show(log_.items(), [this](LayoutHost& cell, const Value& entry) {
      const bool picked = entry["log_type"].toInt() == 1;
      const std::string& flower = tables::activityGardenFlower->name(entry["seed_id"].integer());
      showVisitable(cell, entry["np_info"]);
      cell.setShown({{"hand", picked}, {"water", !picked}});
      cell.setTexts({{"time", date("%Y-%m-%d  %X", entry["time"].integer())},
                     {"deed", tr(picked ? "GARDEN_LOG_TEXT4" : "GARDEN_LOG_TEXT1")},
                     {"land", tr("GARDEN_TIP_TITLE_TEXT", entry["field_id"].integer())},
                     {"flower", tr(picked ? "GARDEN_LOG_TEXT2" : "GARDEN_LOG_TEXT3", flower)}});
      Point at = cell.node("name_txt")->position();
      for (const char* name : {"name_txt", "deed", "land", "flower"}) {
        cell.node(name)->setPosition(at);
        at.x += cell.node(name)->contentSize().width + 5;
      }
    });
  }

  Value log_;
};

// {rank_info, self_info}
class GardenRankWindow : public Preloaded<GardenVisitList> {
  void willOpen(const Value& params) override { ranks_ = params; }
  void reloadState(Done loaded) override {
    model<Garden>().loadRank(ifOk([this, loaded](const Value& reply) {
      ranks_ = reply;
      loaded();
    }));
  }
  void showState() override {
    const int own = ranks_["self_info"]["rank"].toInt();
    setTexts({{"my_rank", own > 0 ? num2ThousandsStr(own) : tr("NO_RANK_TEXT")},
              {"my_score", own > 0 ? ranks_["self_info"]["score"].integer() : 0}});
    list("ranks")->show(
        ranks_["rank_info"].items(), [this](LayoutHost& cell, const Value& player, size_t index) {
          const size_t rank = index + 1;
          const bool hasMedal = rank <= 3;
          showVisitable(cell, player, "region_txt");
          cell.setTexts({{"score", player["score"].integer()}, {"rank", rank}});
          cell.setShown({{"rank", !hasMedal}, {"medal", hasMedal}, {"best", hasMedal}});
          if (hasMedal)
            cell.picture("medal")->setPicture(format("windows/common/rank/%d.png", rank));
        });
  }

  Value ranks_;
};

}  // namespace

WINDOW(GardenFriendListWindow)
WINDOW(GardenLogWindow)
WINDOW(GardenRankWindow)

}  // namespace vyn
