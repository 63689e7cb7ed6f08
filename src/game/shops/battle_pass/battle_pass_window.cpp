#include "base/text/localizer.h"
#include "base/windows/tied.h"
#include "game/home/home_button.h"
#include "game/shops/battle_pass/battle_pass.h"
#include "game/shops/battle_pass/pass_rules.h"
#include "game/shops/shop/shop.h"
#include "game/state/player/redmark.h"
#include "game/state/player/summon_hero_params.h"
#include "game/tasks/missions/task.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/rewards/dimmed.h"
#include "game/ui/rewards/merge_duplicates.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/ShopType.h"
#include "names/event.h"
#include "names/redmark.h"

namespace vyn {
namespace {

// First presents a hero, if there is one, then the list.
void showPassAwards(const Value& awards) {
  auto showList = [awards] { openWindow("battle_pass_get_reward", mergeDuplicates(awards)); };
  const Value hero = summonHeroParams(awards);
  const Ref<BaseWindow> show = hero ? openWindow("summon_hero", hero) : Ref<BaseWindow>();
  if (!show) return showList();
  show->events().listen(event::SUMMON_HERO_CLOSE, model<BattlePass>(),
                        [showList](const Event&) { showList(); });
}

// The window "battle_pass_main": the level, both tracks of rewards, and the ways to more points.
class BattlePassMainWindow : public BaseWindow {
 public:
  void willOpen(const Value&) override {
    addTopSidebar(*this, barWithPassRules());
    barWidth_ = node("bar")->contentSize().width;
    onTap("btn_shop", [this] { openShop(); });
    onTap("btn_reward_view", [this] { openWindow("battle_pass_reward_view"); });
    onTap("btn_add", [this] { openMissions(); });
    onTap("btn_buy_point", [this] { openWindow("battle_pass_buy_point"); });
    onTap("btn_level_up", [this] { openWindow("battle_pass_buy_senior"); });
    follow(pass_);
    showState();  // the list has to be there to be scrolled

    const int claimed = pass_.isBuySenior()
                            ? std::min(pass_.getNormalLevel(), pass_.getSeniorLevel())
                            : pass_.getNormalLevel();
    list("list")->scrollToEntry(
        std::clamp(levelToIndex(claimed), 1, std::max(getListShowNum(), 1)) - 1);
    list("list")->onScroll(tied(*this, [this] { previewWhatFollows(); }));
    previewWhatFollows();
  }

  void showState() override {
    const std::string pattern = tr("BATTLE_PASS_TEXT_3");
    const Period running = season_.at(serverTime().getServerTime());
    setTexts({{"txt_time",
               tr("BATTLE_PASS_TEXT_1", date(pattern, running.start), date(pattern, running.end))},
              {"txt_lv", pass_.getLevel()},
              {"txt_point", tr("BATTLE_PASS_TEXT_2", pass_.getPoint(), season_.pointsPerLevel)}});
    fillBar(*picture("bar"), barWidth_,
            float(pass_.getPoint()) / float(std::max(season_.pointsPerLevel, 1)));
    showRedPoint(*node("btn_add"),
                 model<Redmark>().isRedmark(FunctionID::ID_BATTLE_PASS,
                                            redmark::BATTLE_PASS_MISSION_COMPLETE));
    updateSenior();
  }

  void updateSenior() {
    setShown({{"lock", !pass_.isBuySenior()}});
    setTexts(
        {{"btn_level_up", tr(pass_.isBuySenior() ? "BATTLE_PASS_TEXT_18" : "BATTLE_PASS_TEXT_7")}});
    list("list")->showCount(getListShowNum(), [this](LayoutHost& cell, size_t index) {
      const int level = indexToLevel(static_cast<int>(index) + 1);
      showReward(cell, level, false);
      showReward(cell, level, true);
    });
  }

 private:
  // -- The list has each level up to the loop's start, and then only those whose rewards recur

  int loopRange() const { return std::max(season_.loopRange, 1); }
  int indexToLevel(int index) const {
    const int start = season_.loopStart();
    return index <= start ? index : start + (index - start) * loopRange();
  }
  int levelToIndex(int level) const {
    const int start = season_.loopStart();
    return level <= start ? level : start + (level - start) / loopRange();
  }
  int getListShowNum() const {
    const int start = std::max(season_.loopStart(), 0);
    return pass_.getLevel() < start ? start : levelToIndex(pass_.getLevel()) + 1;
  }

  void showReward(LayoutHost& cell, int level, bool senior) {
    const std::string track = senior ? "senior_" : "normal_";
    const Reward reward = tables::battlePassReward->getItem(level, senior);
    cell.node(track + "container")->setVisible(reward.id != 0);
    if (reward.id == 0) return;
    const bool isOwned = !senior || pass_.isBuySenior();
    const bool isTaken =
        isOwned && level <= (senior ? pass_.getSeniorLevel() : pass_.getNormalLevel());
    const bool isDue = isOwned && !isTaken && level <= pass_.getLevel();
    cell.setTexts({{track + "lv", levelText(level, "LV.")}});
    cell.setShown({{track + "mask", isTaken}, {track + "lv", !isDue}, {track + "btn", isDue}});
    setItemAndAddTips(*cell.node(track + "item"), reward.id, reward.count);
    setDimmed(*cell.node(track + "item"), isTaken);
    cell.onTap(track + "btn", [this] { claim(); });
  }

  void claim() {
    const Done redraw{*this, [this] { updateSenior(); }};
    pass_.getAward({}, doneIfOk(pass_, [redraw](const Value& reply) {
                     showPassAwards(reply["awards"]);
                     redraw();
                   }));
  }

  // -- The next core reward beyond the cells that are seen

  int getNextImportantItem(int level) const {
    const BattlePassRewardTable& table = *tables::battlePassReward;
    const int top = season_.topLevel;
    for (int next = level + 1; next <= top; ++next) {
      if (table.isImportant(next) == 1) return next;
    }
    const bool recurs = level >= top && table.isImportant(top) == 1 && level <= pass_.getLevel();
    return recurs ? top + ((level - top) / loopRange() + 1) * loopRange() : 0;
  }

  void previewWhatFollows() {
    const CellList& cells = *list("list");
    const float end = cells.scrolled() + cells.contentSize().width;
    int last = 0;
    while (last < getListShowNum() && cells.startOf(last) < end) ++last;
    const int level = getNextImportantItem(indexToLevel(last));
    if (std::exchange(previewed_, level) != level) updateImportantItem(level);
  }

  void updateImportantItem(int level) {
    for (bool senior : {false, true}) {
      const std::string track = senior ? "senior" : "normal";
      const Reward reward = tables::battlePassReward->getItem(level, senior);
      Node& icon = *node(track + "_core_icon");
      icon.removeAllChildren();
      setTexts({{"txt_" + track + "_core_lv", reward.id ? levelText(level, "LV.") : ""}});
      if (reward.id) setItemAndAddTips(icon, reward.id, reward.count);
    }
  }

  // -- The ways out

  void openShop() {
    model<Shop>().loadShopList(
        {}, always([this] {
          openWindow("battle_pass_shop", {{"shop_type", ShopType::BATTLE_PASS_SHOP}});
        }));
  }

  void openMissions() {
    model<Task>().loadTaskByType(TaskType::CHALLENGE, ifOk([this] {
                                   model<Task>().setCurTaskType(TaskType::CHALLENGE);
                                   vyn::openWindow("task");
                                   close();
                                 }));
  }

  BattlePass& pass_ = model<BattlePass>();
  const PassSeason& season_ = *tables::passSeason;
  float barWidth_ = 0;
  int previewed_ = -1;
};
WINDOW(BattlePassMainWindow)

const Registered<Feature> passFeature{
    {.name = "battle_pass_main",
     .function = FunctionID::ID_BATTLE_PASS,
     .refusal = [] { return model<BattlePass>().isOpen() ? "" : tr("BATTLE_PASS_OVER"); },
     .load = [](Done done) { model<BattlePass>().loadInfo(done); }}};

const Registered<HomeButton> passButton{{.id = "battle_pass_main",
                                         .bar = HomeBar::Right,
                                         .order = 30,
                                         .text = "BATTLE_PASS_TITLE",
                                         .picture = "images/icon/function/battle_pass.png",
                                         .function = FunctionID::ID_BATTLE_PASS,
                                         .isShown = [] { return model<BattlePass>().isOpen(); },
                                         .hasNews =
                                             [] {
                                               return model<BattlePass>().isRedMarkShow() ||
                                                      model<Redmark>().isRedmark(
                                                          FunctionID::ID_BATTLE_PASS);
                                             }}};

}  // namespace
}  // namespace vyn
