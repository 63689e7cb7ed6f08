#include "base/names/window_names.h"
#include "base/text/progress.h"
#include "base/widgets/price_button.h"
#include "game/battle/modes/battle_params.h"
#include "game/events/minigames/flight/flappy/flappy_bird.h"
#include "game/events/minigames/flight/flappy/flappy_scene.h"
#include "game/events/minigames/flight/flappy/flappy_tables.h"
#include "game/home/restore.h"
#include "game/ui/dialogs/rank_window.h"
#include "game/ui/preloaded.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "names/ChargeState.h"
#include "names/ColorMode.h"
#include "names/RuleStyle.h"
#include "names/ui_align.h"

namespace vyn {
namespace {

// "flappy_bird_main": who flies, and the ways to all that belongs to the game.
class FlappyBirdMainWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(flappyBird_);
    setTexts({{"text_title", tr("FLAPPY_BIRD_TEXT_1")},
              {"text_mission", tr("FLAPPY_BIRD_TEXT_2")},
              {"text_rank", tr("FLAPPY_BIRD_TEXT_3")},
              {"text_score_1", tr("FLAPPY_BIRD_TEXT_16")},
              {"text_score_2", tr("FLAPPY_BIRD_TEXT_5")},
              {"text_start", tr("FLAPPY_BIRD_TEXT_6")},
              {"text_practice", tr("FLAPPY_BIRD_TEXT_7")}});
    setBtns();
    updateHeroSelect(flappyBird_.heroIndex);
    flappyBird_.flight.endInterrupted();
  }

  void showState() override {
    setTexts({{"text_left_times", tr("FLAPPY_BIRD_TEXT_8", flappyBird_.challengeTimes())},
              {"my_score", flappyBird_.rankInfo()["score"].integer()}});
    showRedPoint(*node("btn_mission"), flappyBird_.isMissionDue() || flappyBird_.isLevelDue());
    initHeros();
  }

  void setBtns() {
    onTap("return_btn", [this] { close(); }, {.sound = "ui_close_window"});
    onTap("btn_rule", [this] {
      openWindow("flappy_bird_rule", {{"title_name", "FLAPPY_BIRD_RULE_TITLE"},
                                      {"rule", "FLAPPY_BIRD_RULE_TEXT"},
                                      {"style", RuleStyle::YELLOW}});
    });
    onTap("btn_mission", [this] { openWindow("flappy_bird_mission"); });
    onTap("btn_rank", [this] {
      flappyBird_.getRankList(ifOk([this](const Value& list) {
        openWindow("flappy_bird_rank",
                   {{"data", {{"rank_info", list}, {"self_info", flappyBird_.rankInfo()}}}});
      }));
    });
    onTap("btn_start", [this] {
      flappyBird_.flight.next(always([this] { start(); }), always([this] { fly(false); }));
    });
    onTap("btn_practice", [this] { fly(true); });
  }

  void start() {
    if (flappyBird_.challengeTimes() < 1) return toast(tr("FLAPPY_BIRD_TEXT_17"));
    flappyBird_.startGame(flappyBird_.heroIndex, ifOk([this] { fly(false); }));
  }

  void fly(bool isPractice) {
    setReturnWindow("flappy_bird_main");
    director().pushScene(make<FlappyBirdScene>(
        Value{{"heroIndex", flappyBird_.heroIndex}, {"isPractice", isPractice}}));
  }

  void initHeros() {
    list("list_hero")
        ->show(tables::flappyBirdPartner->ids(), [this](LayoutHost& cell, int partner) {
          showPartner(cell, partner);
          cell.onTap(cell, [this, partner] { touchPartner(partner); });
        });
  }

  void showPartner(LayoutHost& cell, int partner) {
    const auto& partners = *tables::flappyBirdPartner;
    const auto& skills = *tables::flappyBirdSkill;
    const int skill = partners.skill(partner), gamesLeft = gamesToUnlock(partner);
    const bool isUnlocked = flappyBird_.isUnlocked(partner);
    cell.setTexts({{"name", partners.name(partner)},
                   {"skill_name", skills.name(skill)},
                   {"skill_desc", skills.desc(skill)},
                   {"unlock_desc", gamesLeft > 0 ? format(partners.unlockDesc(partner), gamesLeft)
                                                 : tr("CHOCOLATE_CAMPAIGN_TIP2")}});
    setSpriteBorder(*cell.node("hero_node"), partners.avatar(partner), {.quality = 1});
    setSpriteBorder(*cell.node("skill_icon"), skills.icon(skill), {.skillStyle = true});
    cell.setShown({{"shadow", !isUnlocked},
                   {"lock", !isUnlocked},
                   {"unlock_desc", !isUnlocked},
                   {"skill_name", isUnlocked},
                   {"skill_desc", isUnlocked},
                   {"skill_icon", isUnlocked}});
    const bool isChosen = partner == flappyBird_.heroIndex;
    cell.node("bg_hero_choose")->setVisible(isChosen);
    for (const char* text : {"name", "skill_name"}) {
      cell.label(text)->setTextColor(isChosen ? Color{122, 66, 26} : Color{52, 62, 120});
    }
  }

  int gamesToUnlock(int partner) const {
    return nth(tables::flappyBirdPartner->unlockValue(partner), 1) - flappyBird_.playTimes();
  }

  void touchPartner(int partner) {
    if (flappyBird_.isUnlocked(partner)) return updateHeroSelect(partner);
    auto unlock = [this, partner] { flappyBird_.unlockHero(partner); };
    if (gamesToUnlock(partner) <= 0) return unlock();
    const int price = nth(tables::flappyBirdPartner->unlockValue(partner), 2);
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("FLAPPY_BIRD_TEXT_12", price),
           .colorMode = ColorMode::ACTIVITY,
           .settings = {{"align", ui_align::CENTER}}},
          unlock);
  }

  void updateHeroSelect(int partner) {
    flappyBird_.heroIndex = partner;
    initHeros();
    const Ref<Node> place = node("node_hero");
    place->removeAllChildren();
    place->add(make<Skeleton>(tables::flappyBirdPartner->model(partner))).play("fly", true);
  }

  FlappyBird& flappyBird_ = model<FlappyBird>();
};
WINDOW(FlappyBirdMainWindow)

const Registered<Feature> flappyBird{
    {.name = "flappy_bird_main", .load = [](Done done) { model<FlappyBird>().getInfo(done); }}};
const Registered<ReopenAfterBattle> flappyBirdAfterGame{
    {.names = {"flappy_bird_main"}, .load = [](Done done) { model<FlappyBird>().getInfo(done); }}};

// "flappy_bird_result": what the flight brought. Closing it leaves the scene.
class FlappyBirdResultWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    setTexts({{"game_over_text", tr("FLAPPY_BIRD_TEXT_1")},
              {"score_text", tr("FLAPPY_BIRD_TEXT_15")},
              {"score_txt", params["score"].integer()}});
  }
  void didClose(const Value&) override {
    if (const auto scene = director().runningScene().as<FlappyBirdScene>()) scene->leave();
  }
};
WINDOW(FlappyBirdResultWindow)

// "flappy_bird_mission": what the day asks for, and the levels that its points reach.
class FlappyBirdMissionWindow : public BaseWindow {
  void willOpen(const Value&) override {
    follow(flappyBird_);
    setTexts({{"text_title", tr("FLAPPY_BIRD_TEXT_9")},
              {"text_one_key_get", tr("FLAPPY_BIRD_TEXT_13")},
              {"text_jinjie_unlock", tr("FLAPPY_BIRD_TEXT_14")},
              {"text_buy_level", tr("BEACH_DETAIL_TXT_1")},
              {"level_txt", tr("BEACH_DETAIL_TXT_4")},
              {"point_word_txt", tr("BEACH_DETAIL_TXT_5")}});
    tabs("pages")->setTabs(
        {tr("FLAPPY_BIRD_TEXT_10"), tr("FLAPPY_BIRD_TEXT_11")}, [this](size_t page) {
          setShown({{"daily_container", page == 0}, {"pass_container", page == 1}});
        });
    tabs("pages")->choose(0);
    onTap("btn_one_key_get", [this] { flappyBird_.getPointAward(); });
    onTap("btn_buy_level", [this] {
      buyNextLevel(*this, track_, flappyBird_.place().points,
                   [this](int points) { flappyBird_.buyPoint(points, ifOk([] {})); });
    });
    onTap("btn_jinjie_unlock", [this] {
      close([] { openFeature(WindowName::vipRecharge, {{"chargeState", ChargeState::giftbag}}); });
    });
  }

  void showState() override {
    showPointTrack(*this, track_, flappyBird_.place(), "pass_list", "btn_jinjie_unlock");
    showPriceOfLevel(*node<PriceButton>("btn_buy_level"), track_, flappyBird_.place().points);
    showRedPoint(tabs("pages")->tab(0), flappyBird_.isMissionDue());
    showRedPoint(tabs("pages")->tab(1), flappyBird_.isLevelDue());
    setDull(*button("btn_one_key_get"), !flappyBird_.isLevelDue());
    std::vector<FlappyBird::Mission> open = flappyBird_.missions();
    std::erase_if(open, [](const FlappyBird::Mission& mission) { return mission.isAwarded; });
    list("daily_list")->show(open, [this](LayoutHost& cell, const FlappyBird::Mission& mission) {
      showMission(cell, mission);
    });
  }

  void showMission(LayoutHost& cell, const FlappyBird::Mission& mission) {
    const auto& missions = *tables::flappyBirdMission;
    cell.setTexts({{"name", missions.name(mission.id)},
                   {"desc", missions.desc(mission.id)},
                   {"score_num", missions.point(mission.id)},
                   {"progress", progressText(mission.count, missions.taskNum(mission.id))}});
    setSpriteBorder(*cell.node("icon"), missions.icon(mission.id), {.quality = 1});
    cell.node("can_award")->setVisible(mission.isDone());
    if (mission.isDone()) {
      cell.onTap(cell, [this, id = mission.id] { flappyBird_.getAward(id); });
    }
  }

  FlappyBird& flappyBird_ = model<FlappyBird>();
  const PointTrack track_ = flappyTrack();
};
WINDOW(FlappyBirdMissionWindow)

// "flappy_bird_rank": `data` has the players by rank, and the player's own rank.
class FlappyBirdRankWindow : public Preloaded<RankWindow> {
  void willOpen(const Value& params) override {
    players_ = params["data"]["rank_info"];
    setTexts({{"txt_title", tr("FLAPPY_BIRD_TEXT_3")}});
  }
  void reloadState(Done loaded) override {
    flappyBird_.getRankList(ifOk([this, loaded](const Value& list) {
      players_ = list;
      loaded();
    }));
  }
  void showState() override {
    const Value& own = flappyBird_.rankInfo();
    showRanking({.players = players_,
                 .person = "player_info",
                 .score = "score",
                 .scoreTitle = tr("JIFEN_TIP"),
                 .own = {{"rank", own["self_rank"].integer()}, {"score", own["score"].integer()}}});
  }

  FlappyBird& flappyBird_ = model<FlappyBird>();
  Value players_;
};
WINDOW(FlappyBirdRankWindow)

// "flappy_bird_rule": the rules, and what the ranks win.
class FlappyBirdRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    RuleWindow::layout(params);
    addHeading(tr("RANK_AWARD"));
    addRankGifts(*tables::flappyBirdAward);
  }
};
WINDOW(FlappyBirdRuleWindow)

}  // namespace
}  // namespace vyn
