#include "base/names/constants.h"
#include "base/pictures/placing.h"
#include "engine/graphics/material.h"
#include "game/battle/team/rent_heroes.h"
#include "game/home/home_button.h"
#include "game/home/restore.h"
#include "game/modes/march/march.h"
#include "game/modes/march/march_tables.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/FunctionID.h"
#include "names/SelectTeamType.h"
#include "names/ShopType.h"

namespace vyn {
namespace {

// They are the player's already.
void showMarchRewards(const Value& rewards) {
  if (!rewards.empty()) openWindow("alert_award", {{"awards", rewards}, {"type", "march"}});
}

// The road, with a box behind each stage.
class MarchWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(*this, {.onRule = [this] {
      openWindow("guide_march_graphic", {{"pageNum", 3}});
    }});
    onTap("restart", [this] { offerRestart(); });
    onTap("sweep", [this] { sweep(); });
    onTap("shop", [] { openFeature("shop", {{"shop_type", ShopType::MARCH}}); });
    onTap("extra_chest", [this] { openExtraChest(); });
    follow(march_);
    if (!march_.mapInfo) march_.loadMarchInfo();
  }

  void showState() override {
    const Value& info = march_.mapInfo;
    setTexts({{"progress", tr("MARCH_PROGRESS", march_.lastDoneStage, marchStages)},
              {"drinks", tr("MARCH_DRINKS", info["power_drink"].toInt())},
              {"restart", tr("MARCH_RESTART") + countOf(info["left_restarts"])}});
    setShown({{"sweep", info["sweep_to"].toInt(marchStages) > info["passed_stage"].toInt()},
              {"extra_chest", march_.isGetExtraAward == 0},
              {"extra_mark", march_.isOpenExtraChest}});
    node("road")->removeAllChildren();
    if (!info) return;
    for (int stage : road_.ids()) addStage(stage);
  }

  static std::string countOf(const Value& left) {
    return left.isNothing() ? "" : format(" (%d)", left.toInt());
  }

  void addStage(int stage) {
    const int current = march_.getCurrentStage();
    Node& road = *node("road");
    Sprite& isle =
        addPicture(road, road_.icon(stage), {0.5f, 0.5f}, {road_.x(stage), road_.y(stage)});
    isle.setScale(0.8f);
    isle.setName(format("stage_%d", stage));
    Label& number = isle.add(createLabel(std::to_string(stage), "outlined"));
    number.setFontSize(36);
    number.setPosition(100, 40);
    onTap(isle, [this, stage] { fight(stage); });
    if (stage > current) isle.setMaterial(Material::gray(1));
    if (stage < current) return;

    Sprite& box =
        addPicture(road, "images/maps/chest.png", {0.5f, 0.5f}, {road_.bx(stage), road_.by(stage)});
    box.setScale(0.65f);
    box.setName(format("box_%d", stage));
    onTap(box, [this, stage] { openBox(stage); });
    if (stage != current) return;
    const Point next = march_.stageDone ? box.position() : isle.position() + Point{0, 30};
    addPicture(road, "images/maps/pointer.png", {0.5f, 0}, next + Point{0, 30}, 1)
        .run(forever(sequence(moveBy(0.5, {0, 10}), moveBy(0.5, {0, -10}))));
  }

  void fight(int stage) {
    if (stage <= march_.lastDoneStage) return toast(tr("MARCH_STAGE_WON"));
    if (stage != march_.getCurrentStage()) return toast(tr("MARCH_NOT_REACHED"));
    selectTeamWithRent(*this, {{"type", SelectTeamType::WOUNDED},
                               {"campaignType", CampaignType::MARCH},
                               {"campaignID", stage},
                               {"battleID", MapBattleID::MARCH[stage]},
                               {"wounds", march_.getHeroStatus()},
                               {"enemies", march_.getEnemy(stage)["heroes"]}});
  }

  void openBox(int stage) {
    if (stage != march_.getCurrentStage() || !march_.stageDone) {
      return openWindow("gift_award", {{"awards", march_.rewards[stage - 1]}});
    }
    march_.openBox(ifOk([](const Value& reply) { showMarchRewards(reply["rewards"]); }));
  }

  void openExtraChest() {
    if (!march_.isOpenExtraChest) return toast(tr("MARCH_EXTRA_CLOSED", marchExtraChestStage));
    openWindow("chest_gain_wnd", {{"passedStage", march_.lastDoneStage}});
  }

  void sweep() {
    const Value& last = march_.mapInfo["sweep_to"];
    const std::string question =
        last.isNothing() ? tr("MARCH_SWEEP_ANY") : tr("MARCH_SWEEP_QUESTION", last.toInt());
    confirm(question, [this] {
      march_.sweep(ifOk([](const Value& reply) {
        Value all = Value::list();
        for (const Value& ofStage : reply["award"]) {
          for (const Value& reward : ofStage) all.add(reward);
        }
        showMarchRewards(all);
      }));
    });
  }

  void offerRestart() {
    if (march_.mapInfo["left_restarts"].toInt(1) <= 0) return toast(tr("MARCH_NO_RESTART"));
    confirm(tr("MARCH_RESTART_QUESTION"), [this] { march_.restart({}); });
  }

  March& march_ = model<March>();
  const MarchRoadTable& road_ = *tables::marchRoad;
};
WINDOW(MarchWindow)

// Announces the extra chest {passedStage}; a tap on it leads there.
class ChestGainWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const std::string figure = "skeletons/ui_effect/effect_baoxiang/baoxiang01";
    node("chest_effect_pos")
        ->add(make<SpineEffect>(figure + ".json", figure + ".atlas", 1))
        .play({}, true);
    onTap("background", [this, stage = params["passedStage"]] {
      if (model<March>().isGetExtraAward != 0) return;
      vyn::openWindow("open_chest_wnd", {{"passedStage", stage}});
      close();
    });
  }
};
WINDOW(ChestGainWindow)

// The extra chest holds more with each stage {passedStage}, so the player may also wait.
class OpenChestWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"desc", tr("MARCH_EXTRA_TEXT", params["passedStage"].toInt())}});
    onTap("open", [this] {
      model<March>().openExtraChest(ifOk([this](const Value& reply) {
        showMarchRewards(reply["rewards"]);
        close();
      }));
    });
  }
};
WINDOW(OpenChestWindow)

const Registered<Feature> wayToMarch{
    {.name = "march", .function = FunctionID::ID_MARCH, .load = [](Done done) {
       if (model<March>().mapInfo) return done();
       model<March>().loadMarchInfo(done);
     }}};
const Registered<HomeButton> marchButton{{.id = "march",
                                          .place = "trials",
                                          .order = 10,
                                          .text = "MARCH_TITLE",
                                          .picture = "images/icon/function/march.png",
                                          .function = FunctionID::ID_MARCH,
                                          .hasNews = [] { return model<March>().hasNews(); }}};
const Registered<ReopenAfterBattle> marchAfterBattle{{.names = {"march"}, .order = 7}};

}  // namespace
}  // namespace vyn
