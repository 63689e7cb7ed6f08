#include "base/figures/hero_animation.h"
#include "base/tables/hero.h"
#include "base/tables/misc.h"
#include "game/coop/occult/occult_tables.h"
#include "game/coop/occult/occult_windows.h"
#include "game/home/home_button.h"
#include "game/home/main_scene.h"
#include "game/home/restore.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"

namespace vyn {
namespace {

// "occult" {chapter}: the chapters, of which each opens when the one before has been crossed and
// the player has its level.
class OccultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    addTopSidebar(*this, {.rule = "OCCULT_RULE", .ruleTitle = "OCCULT_TITLE"});
    onTap("btn_create", [this] { createRoom(); });
    onTap("btn_sweep", [this] { sweep(); });
    std::vector<std::string> names;
    int latest = 1;
    for (int chapter = 1; chapter <= chapters_.chapterCount(); ++chapter) {
      names.push_back(chapters_.chapterName(chapter));
      if (isReached(chapter)) latest = chapter;
    }
    tabs("chapters")->look.size = {250, 58};
    tabs("chapters")->setTabs(names, [this](size_t tab) { show(static_cast<int>(tab) + 1); });
    const int asked = params["chapter"].toInt();
    tabs("chapters")->choose(static_cast<size_t>((chapters_.has(asked) ? asked : latest) - 1));
  }

  // The game may have ended while the room was gathering.
  void didOpen(const Value&) override {
    if (occult_.getRoomID() != 0 && !occult_.isDirectedToMap()) openWindow("occult_prepare");
  }

  // Empty for one that is open.
  std::string whyLocked(int chapter) const {
    if (chapter > 1 && occult_.getChapterTopScore(chapter - 1) <= 0) return tr("OCCULT_LOCKED");
    const int level = chapters_.openLevel(chapter);
    return selfPlayer().lev < level ? tr("OCCULT_FROM_LEVEL", level) : "";
  }
  bool isReached(int chapter) const { return whyLocked(chapter).empty(); }

  void show(int chapter) {
    chapter_ = chapter;
    const int64_t best = occult_.getChapterTopScore(chapter);
    picture("map")->setPicture(chapters_.campaignMap(chapter));
    setTexts({{"name", chapters_.chapterName(chapter)},
              {"des", chapters_.chapterDes(chapter)},
              {"foes", tables::hero->level(chapters_.tableID(chapter))},
              {"locked", whyLocked(chapter)},
              {"best", best > 0 ? Value(best) : "-"}});
    setShown({{"ways", isReached(chapter)}, {"locked", !isReached(chapter)}});

    node("master")->removeAllChildren();
    const int modelID = chapters_.chapterModel(chapter);
    node("master")
        ->add(make<HeroAnimation>(chapters_.tableID(chapter), modelID,
                                  tables::model->uiScale(modelID)))
        .idle();

    std::vector<Reward> rewards{{MANA_ICON, chapters_.mana(chapter)}};
    const std::vector<int>& items = chapters_.item(chapter);
    for (int item : chapters_.itemDisplay(chapter)) {
      const auto position = static_cast<int>(std::ranges::find(items, item) - items.begin()) + 1;
      rewards.push_back({item, nth(chapters_.itemNum(chapter), position)});
    }
    for (int item : occult_.getAwakeAwardsItem(chapter)) rewards.push_back({item});
    showRewards(*node("rewards"), rewards, {.align = 0});
  }

  void showState() override {
    setTexts(
        {{"tickets", format("%'d/%'d", selfPlayer().occultTicket, tables::misc->creatsTicketMax)}});
  }

  static bool requireTicket() {
    if (selfPlayer().occultTicket <= 0) toast(tr("OCCULT_NO_TICKET"));
    return selfPlayer().occultTicket > 0;
  }

  void createRoom() {
    if (!requireTicket()) return;
    occult_.createRoom({{"chapter_id", chapter_}}, ifOk([this] { openWindow("occult_prepare"); }));
  }

  void sweep() {
    if (occult_.getChapterTopScore(chapter_) <= 0) return toast(tr("OCCULT_CROSS_FIRST"));
    if (!requireTicket()) return;
    confirm(tr("OCCULT_SWEEP_QUESTION", std::lround(100 * tables::misc->creatsSweepRewardRate)),
            [this] {
              occult_.sweep({{"chapter_id", chapter_}},
                            occult_.applying(ifOk([this] { showState(); })));
            });
  }

  Occult& occult_ = model<Occult>();
  const CreatsChapterSelectTable& chapters_ = *tables::creatsChapterSelect;
  int chapter_ = 1;
};
WINDOW(OccultWindow)

struct OccultInviteWindow : RoomInviteWindow {
  OccultInviteWindow() : RoomInviteWindow(model<Occult>()) {}
};
WINDOW(OccultInviteWindow)

class OccultPrepareWindow : public RoomPrepareWindow {
 public:
  OccultPrepareWindow() : RoomPrepareWindow(model<Occult>(), "occult_invite") {}

 private:
  void willOpen(const Value& params) override {
    RoomPrepareWindow::willOpen(params);
    setTexts({{"title", tables::creatsChapterSelect->chapterName(occult_.chapter())}});
  }
  int places() const override { return std::clamp(occult_.roomInfo["room_size"].toInt(), 1, 6); }
  void start() override { occult_.startChallenge(occult_.applying()); }

  Occult& occult_ = model<Occult>();
};
WINDOW(OccultPrepareWindow)

// "occult_battle_result" {chapter_id, progress, points, is_sweep, is_beaten, awards}. The player
// has the awards already.
class OccultBattleResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const double progress = std::clamp(params["progress"].number(), 0.0, 1.0);
    const char* failure = params["is_beaten"] ? "OCCULT_BEATEN" : "OCCULT_TIME_UP";
    const char* title = progress >= 1 ? "OCCULT_CROSSED" : failure;
    // Adds up equal items: a hoard that was left lying may hold the same as the chapter brings.
    const std::vector<Reward> rewards = countItems(params["awards"]);
    setTexts({{"title", tr(params["is_sweep"] ? "OCCULT_SWEPT" : title)},
              {"name", tables::creatsChapterSelect->chapterName(params["chapter_id"].toInt())},
              {"progress", format("%d%%", std::lround(100 * progress))},
              {"points", params["points"].integer() > 0 ? params["points"] : "-"}});
    setShown({{"nothing", rewards.empty()}});
    showRewards(*node("rewards"), rewards);
    onTap("btn_ok", [this] { close(); });
  }
};
WINDOW(OccultBattleResultWindow)

// -- The ways in, and back

const Registered<Feature> occultFeature{{.name = "occult",
                                         .function = FunctionID::ID_OCCULT,
                                         .open = [](const Value& params, const Value&) {
                                           model<Occult>().openOccultWindow(
                                               params["chapter"].toInt());
                                         }}};

const Registered<HomeButton> occultButton{{.id = "occult",
                                           .place = "wonders",
                                           .order = 70,
                                           .text = "OCCULT_TITLE",
                                           .picture = "images/icon/function/occult.png",
                                           .function = FunctionID::ID_OCCULT,
                                           .hasNews = [] {
                                             return model<Occult>().hasAwardWaiting() ||
                                                    selfPlayer().occultTicket >=
                                                        tables::misc->creatsTicketMax;
                                           }}};

const Registered<ReopenAfterBattle> occultRestore{
    {.names = {"occult_sub_map"}, .open = [](auto&, auto&) {
       openWindow(model<Occult>().isDirectedToMap() ? "occult_sub_map" : "occult");
       model<Occult>().subMapEnded();
     }}};

const Registered<WhenHome> occultNews{{WhenHome::News, [] {
                                         model<Occult>().enterPendingMap();
                                         model<Occult>().handleInvite();
                                       }}};

}  // namespace
}  // namespace vyn
