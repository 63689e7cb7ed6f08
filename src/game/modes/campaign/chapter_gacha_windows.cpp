#include "base/names/window_names.h"
#include "base/tables/atlas.h"
#include "game/activities/centre/activity_fields.h"
#include "game/activities/centre/activity_list.h"
#include "game/activities/draws/capsule_window.h"
#include "game/modes/campaign/map_page.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/world_map.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"
#include "names/Activities.h"

namespace vyn {
namespace {

// For a player who has never bought crystals: the gift for a first purchase while it is available,
// else the shop.
void offerFirstCharge() {
  ActivityList& list = activityList();
  const auto shop = [] { openFeature(WindowName::vipRecharge); };
  const auto choose = [&list, shop] {
    const Value& unlimited = list.getActivityInfo(Activities::FirstRecharge);
    Value offer = list.getActivityInfo(Activities::FirstStoreAward);
    offer.set("hasUnlimitGift", unlimited["details"]["is_awarded"]);
    offer.set("UnlimitTableId", unlimited["table_id"]);
    const bool isWaiting =
        hasValue(offer["details"]["is_awarded"], 0) || hasValue(offer["hasUnlimitGift"], 0);
    if (!isWaiting || !openWindow("firststore_new", offer)) shop();
  };
  list.loadSingleActivity(Activities::FirstStoreAward,
                          {list, [&list, shop, choose] {
                             const Value& offer = list.getActivityInfo(Activities::FirstStoreAward);
                             if (!offer.has("details") || offer["is_open"].toInt() != 1)
                               return shop();
                             list.loadSingleActivity(Activities::FirstRecharge, {list, choose});
                           }});
}

// The machine that hides in a chapter {chapter}. Each turn of its knob draws a prize.
class ChapterGachaWindow : public Preloaded<> {
  void willOpen(const Value& params) override {
    chapter_ = params["chapter"].toInt();
    addBlockLayer(
        {.color = {0, 0, 0, 200}, .closes = false, .touchEnded = [this] { endAction(); }});
    onTap("block", [this] { endAction(); }, {.sound = "none"});
    onTap("gacha_btn", [this] { drawPrize(); });
    onTap("click_node", [this] { showPrizes(); });
    onTap("close_block", [this] { close(); }, {.sound = "ui_close_window"});
    label("left_times")->setFont(tables::bmfont->font("battle_float_yellow"));
    label("left_times")->setFontSize(44);
    node("container")->setVisible(false);
    playOnce(*this, "chapter_event/guide_large_egg", {600, 65}, 50,
             [this] { node("container")->setVisible(true); });
  }

  void reloadState(Done loaded) override { model<WorldMap>().loadWorldMap(loaded); }
  bool mayShowState() const override { return !node("block")->visible(); }
  void showState() override { showChances(); }

  void willClose(const Value&) override {
    if (chapter_ <= 1 && hasDrawn_ && selfPlayer().charge <= 0) offerFirstCharge();
  }

  const ChapterEvent& gacha() const { return lookUp(model<WorldMap>().chapterEvents, chapter_); }

  void showChances() {
    const int missing = tables::chapter->eventEnergyNeed(chapter_) - gacha().cost;
    setTexts({{"left_times", gacha().left_times}, {"more", tr("CHAPTER_GACHA_MORE", missing)}});
  }

  void showPrizes() {
    std::vector<BoardCell> prizes;
    for (const Reward& prize : rewardsOf(tables::chapter->rewardDisplay(chapter_),
                                         tables::chapter->rewardDisplayNums(chapter_))) {
      prizes.push_back({.id = static_cast<int>(prizes.size()) + 1, .reward = prize});
    }
    openBoard(*this, {.title = "CHAPTER_GACHA_PRIZES", .window = "chapter_gacha_collection"},
              {.cells = [prizes] { return prizes; }});
  }

  void drawPrize() {
    if (gacha().left_times <= 0) return toast(tr("CHAPTER_NO_GACHA_CHANCE_TIP"));
    hasDrawn_ = true;
    model<WorldMap>().drawGacha(chapter_, ifOk([this](const Value& reply) {
                                  updateChapter();
                                  showChances();
                                  award_ = reply["awards"][0];
                                  if (award_) turn();
                                }));
  }

  void turn() {
    const Action squash =
        on(node("machine"),
           sequence(scaleTo(0.2, 1.1f, 0.9f), scaleTo(0.3, 0.95f, 1.05f), scaleTo(0.1, 1)));
    const Action fall = on(node("gacha_ball"),
                           sequence(show(), together(moveBy(0.66, {0, -99}), rotateBy(0.66, 330))));
    node("block")->setVisible(true);
    node("gacha_btn")
        ->run(sequence(rotateBy(0.9, 180), squash, rotateBy(0.9, 180), delay(0.2),
                       together(squash, fall), delay(0.6), call([this] { endAction(); })));
  }

  // Also a tap anywhere ends the turning.
  void endAction() {
    if (!award_) return;
    node("gacha_btn")->stopActions();
    node("gacha_btn")->setRotation(0);
    node("machine")->setScale(1);
    node("gacha_ball")->setPosition(128, 131);
    node("gacha_ball")->setRotation(0);
    setShown({{"gacha_ball", false}, {"block", false}});
    openWindow("chapter_gacha_award", {{"awards", Value::list({std::exchange(award_, {})})}});
  }

  int chapter_ = 0;
  bool hasDrawn_ = false;
  Value award_;  // in the bag already, and still to be shown
};
WINDOW(ChapterGachaWindow)

}  // namespace
}  // namespace vyn
