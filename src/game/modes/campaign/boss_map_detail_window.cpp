#include "base/text/format.h"
#include "game/battle/team/rent_heroes.h"
#include "game/guide/guide_window.h"
#include "game/modes/campaign/stage_view.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/state/progress/world_map.h"
#include "game/ui/window.h"
#include "names/CampaignType.h"
#include "names/GuideStoryType.h"
#include "names/SelectTeamType.h"
#include "names/event.h"

namespace vyn {
namespace {

// The boss that hides in a chapter, with its wounds and the tries that are left. It opens with
// {chapter, chapter_type}.
class BossMapDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    chapter_ = params["chapter"].toInt();
    chapterType_ = params["chapter_type"];
    addBlockLayer({.closes = false});
    listen(event::GUIDE_WINODW_CLOSE, *this, [this](const Event&) { playGuide(); });
    setTexts(
        {{"txt_desc", chapters_.hideBossMesc(chapter_)}, {"title_pos", chapters_.name(chapter_)}});
    list("panel_equip")->show(chapters_.rewardDisplay(chapter_), [](LayoutHost& cell, int item) {
      setItemAndAddTips(*cell.node("icon"), item);
    });
    updateLayout(lookUp(model<WorldMap>().chapterEvents, chapter_));
    showStageModel(*node("model_container"), chapters_.hideSmallBg(chapter_),
                   chapters_.eventBossId(chapter_), 1.6f);
    onTap("start", [this] {
      closeWindow("guide");
      startChapterBossBattle();
    });
  }

  void didOpen(const Value&) override { playGuide(); }

  void updateLayout(const ChapterEvent& boss) {
    const double harm = boss.record > 0 ? 100.0 * boss.val / boss.record : 0;
    const double percent = std::clamp(harm, 0.1, 100.0);
    setTexts({{"left_times_txt", boss.left_times},
              {"tips_txt2", format("%'d/%'d", boss.cost, chapters_.eventEnergyNeed(chapter_))},
              {"progress_txt", format("%.1f%%", percent)}});
    fillBar(*node("progress_bar"), percent / 100);
    button("start")->setEnabled(boss.left_times > 0);
    for (const auto& [first, second] :
         {std::pair{"tips_txt1", "tips_txt2"}, std::pair{"tips_txt2", "tips_txt3"}}) {
      const Node& before = *node(first);
      node(second)->setPosition(before.position() + Point{before.contentSize().width + 10, 0});
    }
  }

  void startChapterBossBattle() {
    selectTeamWithRent(*this, {{"type", SelectTeamType::CHAPTER_BOSS},
                               {"battleID", chapters_.eventBattleId(chapter_)},
                               {"campaignType", CampaignType::CHAPTER_BOSS},
                               {"chapter", chapter_},
                               {"chapterType", chapterType_}});
  }

  // The end of each step starts the next.
  void playGuide() override {
    const int step = guideStep();
    if (step < GuideStoryType::GUIDE_CHAPTER_BOSS_START ||
        step >= GuideStoryType::GUIDE_CHAPTER_BOSS_END) {
      return;
    }
    Ref<Node> target = node("start");
    Point tip{920, 250};
    if (step == GuideStoryType::GUIDE_CHAPTER_BOSS_START) {
      target = list("panel_equip")->cell(0);
      tip = {920, 350};
    } else if (step == GuideStoryType::GUIDE_CHAPTER_BOSS_ONE) {
      target = node("tips_txt2");
      tip = {500, 150};
    }
    StoryData::get().setGuideID(step + 1, true);
    // The touch that ends a step saves it. The last step has none, so it is saved here.
    if (step + 1 == GuideStoryType::GUIDE_CHAPTER_BOSS_END) StoryData::get().persist();
    if (target) showGuideWnd(*target, {.hand = Side::Left, .tip = tip, .mirrored = true});
  }

  const ChapterTable& chapters_ = *tables::chapter;
  int chapter_ = 0;
  Value chapterType_;
};
WINDOW(BossMapDetailWindow)

}  // namespace
}  // namespace vyn
