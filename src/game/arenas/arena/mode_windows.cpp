#include "base/tables/misc.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/scroll_view.h"
#include "game/arenas/arena/arena.h"
#include "game/arenas/arena/arena_mode.h"
#include "game/arenas/arena/arena_reward.h"
#include "game/arenas/common/rank_rule_window.h"
#include "game/battle/team/battle_starter.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/rewards/item_rows.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// Takes rank and modeType.
class ArenaModeRuleWindow : public RankRuleWindow {
  void layout(const Value& params) override {
    const int rank = params["rank"].toInt(), mode = params["modeType"].toInt();
    const Bands& bands = tables::arenaModeReward->bands;
    setTitle(tr("ARENA_RULE_WINDOW_TITLE"));
    addHeading(tr("ARENA_RULE_TEXT_2"));
    addOwnBand(bands, rank, dailyRewards);
    addHeading(tr("ARENA_MODE_RULE_TITLE", tables::arenaMode->title(mode)));
    addText(tables::arenaMode->rule(mode));
    addSection("ARENA_RULE_TEXT_7", "ARENA_RULE_TEXT_8");
    addRankBands(bands, rank, dailyRewards);
  }

  static std::vector<Reward> dailyRewards(int id) {
    const DailyPrizeTable& table = *tables::arenaModeReward;
    std::vector<Reward> rewards =
        getFormatItemsByIdNums(table.dailyItem(id), table.dailyItemNum(id));
    if (table.dailyMana(id) > 0) rewards.insert(rewards.begin(), {MANA_ICON, table.dailyMana(id)});
    return rewards;
  }
};
WINDOW(ArenaModeRuleWindow)

// Which mode comes when. Takes `infos`: mode, start_time and end_time of each.
class ArenaModeScheduleWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    std::vector<Value> coming;
    for (const Value& entry : params["infos"]) {
      if (entry["end_time"].integer() > serverTime().getServerTime()) coming.push_back(entry);
    }
    coming.push_back({{"mode", 0}});
    list("schedule")->show(coming, [this](LayoutHost& cell, const Value& entry) {
      fill(cell, entry);
    });
    showOpeningTip();
    describe(coming.front()["mode"].toInt());
  }

  void showOpeningTip() {
    constexpr float tipHeight = 30;
    const Arena& arena = model<Arena>();
    const int rank = tables::misc->arenaModeRank, fights = tables::misc->arenaModeTimes;
    std::string lacking;
    if (rank < arena.rank) lacking += tr("ARENA_MODE_OPEN_TIP2", rank, arena.rank, rank);
    if (arena.fightTimes < fights) {
      lacking += tr("ARENA_MODE_OPEN_TIP3", fights, arena.fightTimes, fights);
    }
    setTexts({{"open_tip", lacking.empty() ? "" : tr("ARENA_MODE_OPEN_TIP1") + lacking}});
    if (!lacking.empty()) return;
    for (const char* name : {"about", "desc_list"}) {
      const Size size = node(name)->contentSize();
      node(name)->setContentSize({size.width, size.height + tipHeight});
    }
    node("about")->setPosition(node("about")->position() - Point{0, tipHeight});
    node("about_top")->setPosition(node("about_top")->position() + Point{0, tipHeight});
  }

  static std::string pictureOf(const char* kind, int mode) {
    return format("windows/arena/mode/schedule/%s%d.png", kind,
                  tables::arenaMode->has(mode) ? mode : 0);
  }

  static std::string dateText(int64_t moment) {
    return date("%m" + tr("MONTH") + "%d" + tr("DAY") + " %H:%M", moment);
  }

  void fill(LayoutHost& cell, const Value& entry) {
    const int mode = entry["mode"].toInt();
    cell.picture("card")->setPicture(pictureOf("bg_item", mode));
    cell.setShown(
        {{"link", mode != 0},
         {"running", mode != 0 && serverTime().getServerTime() > entry["start_time"].integer()}});
    if (mode == 0) return;
    cell.setTexts({{"name", tables::arenaMode->title(mode)},
                   {"times", dateText(entry["start_time"].integer()) + "-\n" +
                                 dateText(entry["end_time"].integer())}});
    cell.onTap("card", [this, mode] { describe(mode); });
  }

  void describe(int mode) {
    picture("mode_sign")->setPicture(pictureOf("title", mode));
    setTexts({{"mode_title", tables::arenaMode->title(mode)},
              {"mode_desc", tables::arenaMode->description(mode)}});
    ScrollView& paper = *node<ScrollView>("desc_list");
    paper.setLength(std::max(paper.contentSize().height, label("mode_desc")->contentSize().height));
    paper.scrollTo(0);
    label("mode_desc")->setPosition(0, paper.length());
  }
};
WINDOW(ArenaModeScheduleWindow)

// Which of the `heros` leads. `callback` gets `params` with the chosen hero's id as leader_id.
class ArenaModeSelectLeadWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    constexpr float pitch = 130;
    float x = -pitch * static_cast<float>(params["heros"].size() - 1) / 2;
    int place = 0;
    for (const Value& entry : params["heros"]) {
      const Ref<Hero> hero = entry.as<Hero>();
      BaseNode& cell = addLayout(*node("heroes"), "windows/arena/mode/lead_item");
      cell.setName(format("hero%d", ++place));
      cell.setPosition(std::exchange(x, x + pitch) - cell.contentSize().width / 2, 0);
      writeNarrowName(*cell.label("name"), hero->getName());
      setAvatarBorderNewUI(*hero, *cell.node("icon"));
      cell.onTap("icon", [this, params, id = hero->getHeroID()] {
        hasChosen_ = true;
        close();
        params["callback"](Value(params["params"]).set("leader_id", id));
      });
    }
  }

  void willClose(const Value&) override {
    if (hasChosen_) return;
    for (const char* selection : {"arena_select_team", "arena_select_team_new"}) {
      withWindow<BattleStarter>(selection, [](BattleStarter& open) { open.battleBegan = false; });
    }
  }

  bool hasChosen_ = false;
};
WINDOW(ArenaModeSelectLeadWindow)

}  // namespace
}  // namespace vyn
