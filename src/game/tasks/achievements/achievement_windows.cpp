#include "base/pictures/effect.h"
#include "base/pictures/sprite_loader.h"
#include "base/text/progress.h"
#include "base/widgets/chosen_tab.h"
#include "game/home/home_button.h"
#include "game/tasks/achievements/achievement.h"
#include "game/tasks/rank_list/rank_list.h"
#include "game/ui/icons/level_badge.h"
#include "game/ui/icons/player_icon.h"
#include "game/ui/icons/player_look.h"
#include "game/ui/window.h"
#include "names/DefaultImageType.h"
#include "names/RankType.h"
#include "names/SubRankType.h"

namespace vyn {
namespace {

const std::string achievementEffects = "skeletons/ui_effect/achievement/";

std::string createFinishedTimeString(int64_t time) {
  return date("%Y.%m.%d", time) + " " + tr("WILL_GET");
}

// Not yet playing.
Ref<SpineEffect> placeEffect(const std::string& path, Node& parent, Point at = {},
                             float scale = 1) {
  Ref<SpineEffect> effect = createEffect(path, scale);
  if (!effect) return {};
  effect->setName("iconEffect");
  effect->setPosition(at);
  parent.addChild(effect);
  return effect;
}

void addEffect(const std::string& path, Node& parent, Point at, float scale = 1) {
  if (const Ref<SpineEffect> effect = placeEffect(path, parent, at, scale)) effect->play({}, true);
}

Node& addCup(Node& place, int id, int tier, bool isWon, float scale) {
  Node& cup = place.add(make<SpriteLoader>(tables::achievement->iconOfTier(id, tier),
                                           DefaultImageType::ACHIEVEMENT_ICON,
                                           SpriteLoader::Settings{.gray = !isWon}));
  cup.setScale(scale);
  return cup;
}

// Shows a cup in its place. From silver on, it sparkles.
void showCup(Node& place, int id, int tier, bool isWon, float scale) {
  addCup(place, id, tier, isWon, scale).setAnchor(0.5f, 0);
  if (!isWon || tier < 2 || tier > 3) return;
  addEffect(achievementEffects + (tier == 3 ? "achievement_cup_gold" : "achievement_cup_silver"),
            place, {0, 85});
}

// The window "achievement": the level with its chest, and the cups. The model has to be loaded.
// Its param `callback` is called after each award, and when it closes.
class AchievementWindow : public BaseWindow {
 public:
  void willOpen(const Value& params) override {
    callback_ = params["callback"];
    barWidth_ = node("progress_bar")->contentSize().width;
    onTap("all_btn", [this] { filter(false); });
    onTap("not_get_btn", [this] { filter(true); });
    onTap("view_all_awards_btn", [this] { openWindow("achievement_award"); });
    onTap("get_award_btn", [this] { takeAward(); });
    onTap("box_get_award", [this] { takeAward(); }, {.swallow = false});
    onTap("flag", [this] { openRanking(); });
    node("node_partner")
        ->addChild(
            make<EffectLoader>("skeletons/cards/10001001/10001001", EffectLoader::HomeCard, 0.5f));
    filter(false);
    follow(model_);
  }
  void willClose(const Value&) override {
    model_.updateAchievementRedMark();
    callback_();
  }

  bool mayShowState() const override { return !isOpeningChest_; }
  void showState() override {
    updateLeftContainer();
    showCups();
  }

 private:
  void filter(bool onlyUnfinished) {
    isOnlyShowUnfinish_ = onlyUnfinished;
    showChosen(*button("all_btn"), !onlyUnfinished);
    showChosen(*button("not_get_btn"), onlyUnfinished);
    showCups();
    list("main_container")->scrollTo(0);
  }

  void showCups() {
    list("main_container")
        ->show(
            isOnlyShowUnfinish_ ? model_.unfinishList() : model_.achieveList,
            [this](LayoutHost& cell, const AchievementRecord& record) { showOne(cell, record); });
  }

  void showOne(LayoutHost& cell, const AchievementRecord& record) {
    const int tier = Achievement::getLatestIndex(record.complete_time);
    const bool isWon = tier > 0;
    cell.setTexts({{"name_txt", tables::achievement->name(record.achieve_id)},
                   {"progress_txt", createFinishedTimeString(nth(record.complete_time, tier))}});
    cell.setShown({{"light", isWon},
                   {"progress_txt", isWon},
                   {"achieve_name_bg", isWon},
                   {"achieve_name_bg2", !isWon},
                   {"progress_txt_not", !isWon}});
    showCup(*cell.node("icon_pos"), record.achieve_id, std::max(tier, 1), isWon, 0.5f);
    cell.onTap(cell,
               [this, record] {
                 openWindow("achievement_detail", {{"data", record.toParams()}});
               },
               {.scale = PressScale()});
  }

  void updateLeftContainer() {
    const Achievement::BaseInfo& info = model_.baseInfo;
    const AchievementLevelTable& levels = *tables::achievementLevel;
    const int next = levels.pointCondition(info.point_level + 1);
    const int target = next != 0 ? next : levels.pointCondition(info.point_level);
    setTexts({{"lev_pos", info.point_level},
              {"level_name", levels.levelName(info.point_level)},
              {"main_rank_pos", info.rank},
              {"points_txt", progressText(info.total_points, target)}});
    fillBar(*picture("progress_bar"), barWidth_,
            target > 0 ? std::min(1.f, float(info.total_points) / float(target)) : 0);

    const bool isDue = model_.getCanAwardLev() > 0;
    const bool isTaken = nth(info.award_status, model_.getShowAwardLev()) == LevelAward::TAKEN;
    setShown({{"box_close", !isDue && !isTaken},
              {"box_open", !isDue && isTaken},
              {"box_get_award", isDue}});
    button("get_award_btn")->setEnabled(isDue);
    node("effect_pos")->removeAllChildren();
    if (isDue) playChest("texiao01", {});
  }

  // In a loop, unless something follows.
  void playChest(const char* animation, std::function<void()> then) {
    const Ref<SpineEffect> chest =
        placeEffect(achievementEffects + "chest_new", *node("effect_pos"));
    if (chest) return chest->play(then, !then, {}, animation);
    if (then) then();
  }

  void takeAward() {
    const Done show = ifOk([this](const Value& reply) {
      callback_();
      const Value& first = reply["awards"][0];
      if (first.has("table_id")) return playOpenEffect(first);
      updateLeftContainer();
    });
    model_.getAchievementAward({}, show.after(model_, [&model = model_](const Value& reply) {
      update(model.baseInfo.award_status, reply["award_status"]);
      model.updateAchievementRedMark();
    }));
  }

  void playOpenEffect(const Value& award) {
    lockWhileOpening(true);
    button("get_award_btn")->setEnabled(false);
    setShown({{"box_close", false}, {"box_get_award", false}});
    node("effect_pos")->removeAllChildren();
    addEffect(achievementEffects + "achievement_baoxiang_spin", *node("effect_pos"), {0, 10});
    playChest("texiao02", [this, award] {
      Node& icon = node("effect_pos")->add(make<Node>());
      icon.setContentSize({85, 85});
      icon.setAnchor(0.5f, 0.5f);
      icon.setPosition(0, 10);
      setItemBorder(icon, award["table_id"].toInt(), {.num = award["item_num"].integer()});
      icon.setScale(0);
      icon.run(scaleTo(1, 1));
      after(2, [this] {
        lockWhileOpening(false);
        updateLeftContainer();
      });
    });
  }

  void lockWhileOpening(bool isLocked) {
    isOpeningChest_ = isLocked;
    for (const char* name : {"all_btn", "not_get_btn", "view_all_awards_btn"}) {
      button(name)->setEnabled(!isLocked);
    }
  }

  void openRanking() {
    model<RankList>().loadRankList({SubRankType::ACHIEVEMENT_POINT}, true, ifOk([this] {
                                     openWindow("new_rank_list",
                                                {{"rank_type", RankType::Achievement},
                                                 {"sub_type", SubRankType::ACHIEVEMENT_POINT},
                                                 {"rankData", model<RankList>().getRankList()}});
                                   }));
  }

  Achievement& model_ = model<Achievement>();
  Value callback_;
  float barWidth_ = 0;
  bool isOnlyShowUnfinish_ = false, isOpeningChest_ = false;
};
WINDOW(AchievementWindow)

// The window "achievement_award": what each level brings, with the claimed ones at the end.
class AchievementAwardWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const std::vector<int> status = model<Achievement>().baseInfo.award_status;
    std::vector<int> levels;
    for (int lev = 2; lev <= std::ssize(status); ++lev) levels.push_back(lev);
    std::rotate(levels.begin(),
                std::ranges::find_if(
                    levels, [&](int lev) { return nth(status, lev) != LevelAward::TAKEN; }),
                levels.end());
    list("scroll")->show(
        levels, [status](LayoutHost& cell, int lev) { show(cell, lev, nth(status, lev)); });
  }

  static void show(LayoutHost& cell, int lev, int status) {
    const AchievementLevelTable& table = *tables::achievementLevel;
    cell.setTexts({{"name_txt", table.levelName(lev)}, {"desc_txt", table.desc(lev)}});
    setCircleClip(*cell.node("icon"), table.icon(lev));
    cell.setShown({{"not_get_text", status == LevelAward::NOT_REACHED},
                   {"achieved_text", status == LevelAward::DUE},
                   {"have_gotten_text", status == LevelAward::TAKEN},
                   {"not_open_text", !table.hasAward(lev)}});
    if (!table.hasAward(lev)) return;
    setItemAndAddTips(*cell.node("award_item"), table.items(lev)[0], nth(table.itemNums(lev), 1));
  }
};
WINDOW(AchievementAwardWindow)

// The window "achievement_detail": the tiers of the record `data`.
class AchievementDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const AchievementRecord record = AchievementRecord::from(params["data"]);
    const AchievementTable& table = *tables::achievement;
    const int id = record.achieve_id;
    setTexts({{"title", table.name(id)}, {"words_txt", table.tip(id)}});
    setShown({{"only_one", table.stamp(id) == 1}});
    list("tiers")->show(
        record.complete_time, [=, &table](LayoutHost& cell, int64_t time, size_t index) {
          const int tier = static_cast<int>(index) + 1, target = nth(table.condition(id), tier);
          const bool isWon = time > 0;
          cell.setTexts(
              {{"name_txt", table.name(id)},
               {"points_txt", nth(table.points(id), tier)},
               {"desc_pos", format(table.desc(id), target)},
               {"progress_txt", isWon ? createFinishedTimeString(time)
                                      : format("(%s)", progressText(record.progress, target))}});
          cell.label("progress_txt")
              ->setTextColor(isWon ? Color{77, 191, 58, 255} : Color{95, 112, 121, 255});
          cell.setShown({{"select", isWon}, {"won_back", isWon}});
          showCup(*cell.node("icon_pos"), id, tier, isWon, 0.45f);
        });
  }
};
WINDOW(AchievementDetailWindow)

// The window "achievement_get": the new achievements `ids`, one with each tap, and then those that
// have come in the meantime.
class AchievementGettingWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    ids_ = params["ids"].integers();
    addBlockLayer(
        {.color = {0, 0, 0, 200}, .closes = false, .touchEnded = [this] { updateToNextPiece(); }});
    onTap("piece", [this] { updateToNextPiece(); }, {.scale = PressScale(), .sound = "none"});
    updateToNextPiece();
  }

  void updateToNextPiece() {
    if (index_ == ids_.size()) {
      ids_ = std::exchange(model<Achievement>().newAchievementIds, {});
      index_ = 0;
    }
    if (index_ < ids_.size()) return show(ids_[index_++]);
    playCloseSound();
    close();
  }

  void show(int id) {
    const int tier = std::max(model<Achievement>().getLatestIndexById(id), 1);
    Node &graph = *node("graph_pos"), &behind = *node("effect_pos");
    graph.removeAllChildren();
    behind.removeAllChildren();
    setTexts({{"desc_txt", tr("GET_NEW_ACHIEVEMENT", tables::achievement->name(id))}});
    Node& cup = addCup(graph, id, tier, true, 0.5f);
    cup.setAnchor(0.5f, 0.5f);
    cup.run(scaleTo(1, 1));
    if (const auto burst =
            placeEffect("skeletons/ui_effect/effect_redpacket/effect_redpacket3", behind)) {
      burst->play();
      burst->run(scaleTo(0.5, 2));
    }
    if (tier == 3) addEffect(achievementEffects + "achievement_cup_gold_star", graph, {0, 40}, 2);
    if (tier == 2)
      addEffect(achievementEffects + "achievement_cup_silver_circle", graph, {0, 40}, 2);
  }

  // Some may have come while the window was closing.
  void didClose(const Value&) override { model<Achievement>().handleNewAchievements(); }

  std::vector<int> ids_;
  size_t index_ = 0;
};
WINDOW(AchievementGettingWindow)

// The window "achievement_rank_info": one player of the ranking.
class AchievementRankInfoWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    const int level = params["achievementLevel"].toInt();
    setTexts({{"player_name_txt", params["playerName"].text()},
              {"lev_txt", params["level"].toInt()},
              {"achievement_lev_txt", level},
              {"achievement_title_txt", tables::achievementLevel->levelName(level)},
              {"region_txt", params["regionName"].text() + "(S" + params["region"].text() + ")"}});
    if (const int conquered = params["conquer_lev"].toInt(); conquered > 0) {
      setConquerLev(label("lev_txt"), node("dengjiquan"),
                    {.conquerLev = conquered, .loopID = params["conquer_loop_id"].toInt(1)});
    }
    setPlayerAvatar(*node("avatar"), {.avatarId = params["avatarID"].toInt(),
                                      .avatarFrameId = params["avatarFrameID"].toInt()});
    addBlockLayer({.color = {0, 0, 0, 0}});
  }
};
WINDOW(AchievementRankInfoWindow)

const Registered<Feature> achievementFeature{{.name = "achievement", .load = [](Done done) {
                                                model<Achievement>().loadAchievementInfo({}, done);
                                              }}};

const Registered<HomeButton> achievementButton{
    {.id = "achievement",
     .bar = HomeBar::Left,
     .order = 60,
     .text = "ACHIEVEMENT_TITLE",
     .picture = "images/icon/function/achievements.png",
     .hasNews = [] { return model<Achievement>().hasRedMark(); }}};

}  // namespace
}  // namespace vyn
