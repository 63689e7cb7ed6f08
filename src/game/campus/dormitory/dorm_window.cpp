#include "base/windows/music.h"
#include "game/campus/dormitory/dorm.h"
#include "game/guild/members/self_guild.h"
#include "game/home/home_button.h"
#include "game/state/hero/hero.h"
#include "game/tasks/rank_list/rank_list.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/RankType.h"
#include "names/SubRankType.h"

namespace vyn {
namespace {

// It may outlive the window that asks for it.
void openComfortRanking() {
  RankList& ranks = model<RankList>();
  ranks.loadRankList({SubRankType::DORM_COMFORT_RANK}, true, doneIfOk(ranks, [&ranks] {
                       openWindow("new_rank_list", {{"rank_type", RankType::Dorm},
                                                    {"sub_type", SubRankType::DORM_COMFORT_RANK},
                                                    {"rankData", ranks.getRankList()}});
                     }));
}

// The grounds of a dormitory: a building for each kind of house, and the lounge.
class DormWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    playMusic(*this, "dorm_bg_music");
    for (const DormBuilding& building : dormBuildings) setUpBuilding(building);
    onTap("btn_lounge", [this] { dorm_.toLoungeHouse(); }, {.scale = PressScale::times(0.97f)});
    onTap("btn_myhouse", [this] { openWindow("my_house"); });
    onTap("btn_rank", openComfortRanking);
    onTap("btn_rule", [this] {
      openWindow("text_rule", {{"rule", "DORM_RULE_TEXT"}, {"title_name", "DORM_RULE_TITLE"}});
    });
    onTap("close", [this, isRank = static_cast<bool>(params["isrank"])] { leave(isRank); },
          {.sound = "ui_close_window"});
    setUpVisits();

    const Value& host = dorm_.dormPlayerInfo;
    setShown({{"house_name_bg", !isSelfDorm_}});
    setTexts({{"owner", host[host.has("player_name") ? "player_name" : "name"].text() +
                            tr("DORM_OWNER_NAME")}});
    if (dorm_.checkDormOpen(FunctionID::ID_DORM_VILLA)) return;
    setShown({{"btn_myhouse", false}});
    for (const char* name : {"visit_container", "btn_visit"}) {
      node(name)->setPosition(node(name)->position() - Point{0, 143});
    }
  }

 private:
  // One that isn't open yet only lights up under the finger.
  void setUpBuilding(const DormBuilding& building) {
    constexpr float reach = 30;
    const std::string name = building.name;
    const bool isOpen = dorm_.checkDormOpen(building.function);
    setShown({{"btn_" + name, isOpen}, {name + "_touch", !isOpen}});
    onTap("btn_" + name,
          [this, kind = building.kind] {
            openWindow("floor_view", {{"floorType", kind}});
          },
          {.scale = PressScale::times(0.97f)});
    TouchArea& locked = node(name + "_touch")->touch();
    locked.setSwallow(false);
    locked.listen([this, name](Touch& touch) {
      const bool isDown = touch.phase == Touch::Phase::Began || touch.phase == Touch::Phase::Moved;
      setShown({{name + "_building", isDown && std::max(touch.reach.x, touch.reach.y) <= reach}});
    });
  }

  void setUpVisits() {
    onTap("btn_visit", [this] {
      setShown({{"visit_container", !node("visit_container")->visible()}});
    });
    onTap("btn_visit_random", [this] { dorm_.visitRandomHouse(); });
    onTap("btn_visit_friend", [this] {
      openWindow("dorm_friend_list", {{"visit_type", DormVisit::Friends}});
    });
    onTap("btn_visit_guild", [this] {
      model<SelfGuild>().loadTeam(ifOk([this] {
        if (model<SelfGuild>().members.empty()) return toast(tr("GUILD_CHAT_ALERT"));
        openWindow("dorm_friend_list", {{"visit_type", DormVisit::Guild}});
      }));
    });
  }

  void leave(bool toRanking) {
    // The ranking comes last, or the player's own dormitory would open over it.
    auto left = [toRanking](int code, const Value&) {
      if (code != error::OK) vyn::closeWindow("dorm");
      if (toRanking) openComfortRanking();
    };
    if (!isSelfDorm_ && dorm_.willOpenSelfRoom) return dorm_.getHouseList({}, {dorm_, left});
    dorm_.setOpenSelfRoom(false);
    close();
    if (toRanking) openComfortRanking();
  }

  Dorm& dorm_ = model<Dorm>();
  const bool isSelfDorm_ = dorm_.isSelfDorm();
};
WINDOW(DormWindow)

const Registered<Feature> dormFeature{
    {.name = "dorm",
     .function = FunctionID::ID_DORM_NORMAL,
     .open = [](const Value& params, const Value&) { model<Dorm>().getHouseList(params); }}};

const Registered<Feature> heroHouseFeature{
    {.name = "hero_house", .open = [](const Value& params, const Value&) {
       model<Dorm>().toHeroHouse(*params["hero"].as<Hero>());
     }}};

const Registered<HomeButton> dormButton{{.id = "dorm",
                                         .place = "dormitory",
                                         .text = "DORM_TITLE",
                                         .picture = "images/icon/function/dormitory.png",
                                         .function = FunctionID::ID_DORM_NORMAL}};

}  // namespace
}  // namespace vyn
