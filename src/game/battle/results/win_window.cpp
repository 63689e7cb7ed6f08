#include <cmath>

#include "base/data/lists.h"
#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/battle/modes/fight.h"
#include "game/battle/results/end_window.h"
#include "game/battle/results/partner_cell.h"
#include "game/battle/results/student_exp.h"
#include "game/guide/guide_window.h"
#include "game/state/progress/campaign_tables.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/GuideStoryType.h"
#include "names/StatID.h"
#include "names/event.h"

namespace vyn {
namespace {

void showWonReward(Node& square, const Reward& reward) {
  reward.showIcon(square);
  addRewardTips(square, reward, {{"itemHeroList", itemHeroList(reward.id)}});
}

// The window "battle_win". Its params, besides those of every end window:
//
//   star, mana, items, spiritItems, star_crystal, tutorCoin   what was won (the player has it)
//   expBefore        {level, exp} by hero id, of those who have gained experience
//   favorDegreeUp    true by hero id
//   addExp           the player's experience; else what stageCost brings, or the stage's energy,
//                    times expMulti
//   location         0 when the player has fought as side B
//   thisRecordNum    the waves held in an endless defence; historyRecordNum is the best before
//   isAwakeSecond    it was an awakening's trial, of which no best is kept
//   data, guildItems  of a guild's boss: {totalHp, currentHp, totalHarm}, and what the guild gets
class BattleWinWindow : public BattleEndWindow {
  using Style = EndTraits::Style;
  static constexpr size_t maxStill = 6;  // more rewards lie in a list
  static constexpr float rewardStep = 118;

 public:
  void willOpen(const Value& params) override {
    params_ = params;
    putOwnSideFirst(params["location"]);
    const bool isPlainStage = tables::campaign->campaignType(params["campaignID"].toInt()) == 1;
    style_ = isPlainStage ? Style::Win : traits().style;
    addBlockLayer({.takesTouches = false, .closes = false});
    setUpButtons(!traits().hidesWinData);
    gatherRewards();
    playEffects();
    if (hasHeroRow()) {
      initPetAndHeros();
    } else {
      shortenBanner();
    }
    planSteps();
  }

  void playGuide() override {
    if (WindowManager::get().isWindowOpen("levelup")) return;
    StoryData& story = StoryData::get();
    auto goOn = [&story](int statID, int guideID) {
      selfPlayer().sendOperationLog(statID);
      story.setGuideID(guideID);
      story.persist();
    };
    auto point = [this] {
      showGuideWnd(*node("btn_return"), {.hand = Side::Left, .tip = {850, 250}});
    };
    switch (story.getGuideID()) {
      case GuideStoryType::GUIDE_CAMPAIGN_RESULT:
        return point();
      case GuideStoryType::GUIDE_FIGHT_2_SEVEN:
        point();
        return goOn(StatID::ID_FIGHT_2_7, GuideStoryType::GUIDE_FIGHT_2_END);
      case GuideStoryType::GUIDE_FIGHT_3_END:
        point();
        return goOn(StatID::ID_FIGHT_3_6, GuideStoryType::GUIDE_MISSION_START);
      case GuideStoryType::GUIDE_EQUIP_JINJIE_START:
        story.setGuideID(GuideStoryType::GUIDE_EQUIP_JINJIE_ONE);
        point();
        return goOn(StatID::ID_JINJIE_2, GuideStoryType::GUIDE_EQUIP_JINJIE_TWO);
      case GuideStoryType::GUIDE_FIGHT_4_END:
        openAnew("guide_only_dialog", {{"tipPosition", {{"x", 700}, {"y", 150}}},
                                       {"callback", [this] { playGuide(); }}});
        return goOn(StatID::ID_JINJIE_1, GuideStoryType::GUIDE_EQUIP_JINJIE_START);
    }
  }

  void willClose(const Value&) override { dispatchEvent(event::HERO_EQUIP_UPDATE); }

  void didClose(const Value&) override {
    StoryData& story = StoryData::get();
    if (story.getGuideID() <= GuideStoryType::GUIDE_EQUIP_START) {
      story.setGuideID(GuideStoryType::GUIDE_EQUIP_START);
      story.persist();
    }
    const int guideID = story.getGuideID();
    if (guideID == GuideStoryType::GUIDE_EQUIP_START ||
        guideID == GuideStoryType::GUIDE_EQUIP_JINJIE_TWO) {
      dispatchEvent(event::PLAY_GUIDE, {{"params", {{"guide_id", guideID}}}});
    }
  }

 private:
  static bool isGuideDue() {
    using Step = GuideStoryType;
    constexpr int steps[] = {Step::GUIDE_CAMPAIGN_RESULT, Step::GUIDE_FIGHT_2_SEVEN,
                             Step::GUIDE_FIGHT_3_END, Step::GUIDE_FIGHT_4_END,
                             Step::GUIDE_EQUIP_JINJIE_START};
    return isInTable(steps, StoryData::get().getGuideID());
  }

  bool hasHeroRow() const { return style_ == Style::Stars || style_ == Style::Win; }

  void onReturnButton() override {
    if (guideStep() == GuideStoryType::GUIDE_CAMPAIGN_RESULT) {
      selfPlayer().sendOperationLog(StatID::ID_CLICK_CAMPAIGN_END);
    }
    clickReturnButton();
  }

  // Sixty steps make a second.
  void planSteps() {
    auto atStep = [this](int step, std::function<void()> action) {
      after(step / 60.0, std::move(action));
    };
    backgroundAction(0.16, 0.06, 0.26);
    if (hasHeroRow()) atStep(8, [this] { heroRun(); });
    switch (style_) {
      case Style::Stars:
        atStep(12, [this] { playStarAction(); });
        break;
      case Style::Win:
        atStep(14, [this] { popTitle("win"); });
        break;
      case Style::BattleFinish:
        atStep(16, [this] { popTitle("battle_end"); });
        break;
      case Style::ChallengeFinish:
        atStep(16, [this] { popTitle("challenge_end"); });
        break;
    }
    atStep(26, [this] {
      if (style_ == Style::BattleFinish) return guildContainerShowUp();
      wordBackShowUp();
    });
    atStep(29, [this] { rewardItemsAction(); });
    // Time to look at the rewards before the guide speaks.
    constexpr int timeToLook = 107;
    const int wait = isGuideDue() ? timeToLook : 0;
    atStep(55 + wait, [this] { showButtons(0.3); });
    atStep(64 + wait, [this] {
      enableButtons();
      playGuide();
    });
  }

  // -- The title

  void playEffects() {
    if (traits().hidesEffects) return;
    addLastingEffect("win_confetti", *node("confetti"));
    const Ref<SpineEffect> star = addEffects("win");
    if (!star) return;
    constexpr const char* entrances[] = {"texiao02", "texiao01", "texiao03", "texiao04"};
    const char* rest = hasHeroRow() ? "texiao05" : "texiao06";
    star->play([star = star.get(), rest] { star->play({}, true, {}, rest); }, false, {},
               entrances[static_cast<int>(style_)]);
  }

  void playStarAction() {
    const int stars = std::min(params_["star"].toInt(), 3);
    // A fight without stars must not look like one that has missed them all.
    if (stars <= 0) return popTitle("battle_end");
    fadeInAll(*node("star_places"), 0.1);
    for (int number = 1; number <= stars; ++number) {
      Node& star = *node("star_title")->childByName(std::to_string(number));
      star.setRotation(180);
      star.setScale(1.5f);
      star.run(sequence(delay(0.1 * (number - 1)), show(),
                        together(rotateBy(0.2, -180), scaleTo(0.2, 1)), scaleTo(0.1, 0.9f),
                        scaleTo(0.13, 1.1f), scaleTo(0.2, 1),
                        call([number] { playSound("battle_star_" + std::to_string(number)); })));
    }
  }

  void shortenBanner() {
    auto lift = [this](const char* name, float height) {
      node(name)->setPosition(node(name)->position() + Point{0, height});
    };
    node("back")->setContentSize({node("back")->contentSize().width, 326});
    for (const char* name : {"back_up", "effect_layer", "titles"}) lift(name, -60);
    lift("back_down", 60);
    for (const char* name : {"btn_return", "btn_data", "btn_replay"}) lift(name, 50);
    if (style_ == Style::ChallengeFinish) lift("word_back", -20);
    if (style_ == Style::BattleFinish) lift("item_scroll", 60);
  }

  // -- The winners

  float rowWay() const { return 90 * static_cast<float>(cells_.size()) + 700; }

  void initPetAndHeros() {
    for (const char* list : {"petA", "fighterA"}) {
      for (const Value& entry : params_[list]) {
        const Ref<FighterHandle> fighter = entry.as<FighterHandle>();
        const Ref<Unit> unit = (fighter ? fighter->hero() : entry).as<Unit>();
        if (unit) cells_.push_back(make<PartnerCell>(unit, params_));
      }
    }
    Node& row = *node("hero_pos");
    row.setPosition(row.position() - Point{rowWay(), 0});
    float x = 90 - 90 * static_cast<float>(cells_.size());
    for (const Ref<PartnerCell>& cell : cells_) {
      cell->setName("partner_" + std::to_string(row.children().size() + 1));
      cell->setPosition(std::exchange(x, x + 180), 0);
      row.addChild(cell);
    }
  }

  void heroRun() {
    node("hero_pos")->run(sequence(show(), moveBy(0.4, {rowWay(), 0}), call([this] {
                                     for (const Ref<PartnerCell>& cell : cells_) cell->arrive();
                                   })));
  }

  // -- The panels

  StudentExp playerExp() const {
    const bool isTold = params_.has("addExp");
    const int energy = isTold || traits().hidesStageExp
                           ? 0
                           : tables::campaign->energyCost(params_["campaignID"].toInt());
    StudentExp gained = getStudentExp(params_["stageCost"].toInt(energy),
                                      params_["expMulti"].toInt(selfPlayer().getExpMulti()));
    if (isTold) gained.exp = params_["addExp"].integer();
    return gained;
  }

  void wordBackShowUp() {
    const StudentExp gained = playerExp();
    setTexts({{"txt_exp", countText(gained.exp, "+")},
              {"txt_exp_student", gained.bonus > 0 ? countText(gained.bonus, "+") : ""},
              {"txt_mana", countText(params_["mana"].integer(), "+")},
              {"txt_lv", selfPlayer().lev}});
    const Node& exp = *node("txt_exp");
    node("txt_exp_student")->setPosition(exp.bounds().right() + 4, exp.position().y);
    if (gained.bonus <= 0) {
      for (const char* name : {"txt_exp_tab", "txt_exp"}) {
        node(name)->setPosition(node(name)->position() + Point{16, 0});
      }
    }
    spreadWords();
    fadeInAll(*node("word_back"), 0.26);
    if (params_.has("thisRecordNum")) showWaveRecord();
  }

  // They stand in the middle of their plate, with equal gaps.
  void spreadWords() {
    constexpr float gap = 54, coin = 44;  // the coin is in front of its number
    struct Group {
      std::vector<const char*> names;
      float before = 0;
    };
    const std::vector<Group> groups{{{"txt_lv_tab", "txt_lv"}},
                                    {{"txt_exp_tab", "txt_exp", "txt_exp_student"}},
                                    {{"txt_mana"}, coin}};
    float width = -gap;
    std::vector<Ref<Node>> moved;
    for (const Group& group : groups) {
      const float left = node(group.names.front())->bounds().x - group.before;
      const float shift = width + gap - left;
      for (const char* name : group.names) {
        Node& word = *moved.emplace_back(node(name));
        word.setPosition(word.position() + Point{shift, 0});
        if (word.contentSize().width > 0) width = std::max(width, word.bounds().right());
      }
    }
    const float start = (node("word_back")->contentSize().width - width) / 2;
    for (const Ref<Node>& word : moved) word->setPosition(word->position() + Point{start, 0});
  }

  void showWaveRecord() {
    const int waves = params_["thisRecordNum"].toInt(), best = params_["historyRecordNum"].toInt();
    const char* words = params_["isAwakeSecond"] ? "BATTLE_WIN_WAVES"
                        : best == 0 && waves > 0 ? "BATTLE_WIN_WAVES_FIRST"
                        : waves > best           ? "BATTLE_WIN_WAVES_RECORD"
                                                 : "BATTLE_WIN_WAVES_BEST";
    setTexts({{"txt_record", tr(words, waves, best)}});
    fadeInAll(*node("wave_record"), 0.26);
  }

  void guildContainerShowUp() {
    const Value& data = params_["data"];
    const double totalHp = data["totalHp"].number(), harm = data["totalHarm"].number();
    const double hundredths = std::round(shareOf(harm * 10000, totalHp));
    setTexts({{"label_guanjiajindu", format("+%0.2f%%", hundredths / 100)},
              {"label_total_harm", Value(std::floor(harm)).integer()},
              {"label_guild_mana", params_["mana"].integer()}});
    node<Gauge>("bar")->setPercent(
        static_cast<float>(100 * shareOf(totalHp - data["currentHp"].number(), totalHp)));
    if (!params_["guildItems"].empty()) {
      openWindow("battle_award_items",
                 {{"items", params_["guildItems"]},
                  {"labels", Value::list({tr("GUILD_AWARD_TITLE"), tr("GUILD_AWARD_TOP"),
                                          tr("GUILD_AWARD_BOTTOM")})}});
    }
    fadeInAll(*node("guild_container"), 0.26);
  }

  // -- The rewards

  void gatherRewards() {
    constexpr int tutorCoin = -39;
    rewards_ = countItems(params_["items"]);
    for (const auto& [id, key] :
         {std::pair<int, const char*>{CRYSTAL_ICON, "star_crystal"}, {tutorCoin, "tutorCoin"}}) {
      if (params_[key].integer() > 0) rewards_.push_back({id, params_[key].integer()});
    }
    for (const Value& record : params_["spiritItems"]) {
      rewards_.push_back({.id = record["table_id"].toInt(), .count = 1, .spirit = record});
    }
  }

  // They pop up in one spot and fan out; then a list with all of them takes their place.
  void rewardItemsAction() {
    Node& area = *node(style_ == Style::ChallengeFinish ? "unlimit_item_scroll" : "item_scroll");
    const Size size = area.contentSize();
    const size_t count = std::min(rewards_.size(), maxStill);
    const bool hasList = rewards_.size() > maxStill;
    for (size_t i = 0; i < count; ++i) {
      Node& icon = area.add(make<Node>());
      icon.setName("reward_" + std::to_string(i + 1));
      icon.setContentSize({size.height, size.height});
      icon.setAnchor(0.5f, 0.5f);
      icon.setPosition(size.width / 2, size.height / 2);
      icon.setRotation(180);
      showWonReward(icon, rewards_[i]);
      icon.touch().setEnabled(false);
      const float way = (static_cast<float>(i) - static_cast<float>(count - 1) / 2) * rewardStep;
      icon.run(sequence(together(rotateBy(0.2, -180), scaleTo(0.2, 0.9f)), scaleTo(0.13, 1.1f),
                        scaleTo(0.23, 1), moveBy(0.3, {way, 0}),
                        hasList ? sequence(delay(0.01), removeSelf())
                                : call([&icon] { icon.touch().setEnabled(true); })));
    }
    if (hasList) after(0.87, [this, &area] { showRewardList(area); });
  }

  void showRewardList(Node& area) {
    const Ref<CellList> all = list("reward_list");
    all->setPosition(area.position());
    all->setVisible(true);
    all->show(rewards_, [](LayoutHost& cell, const Reward& reward) {
      showWonReward(*cell.node("icon"), reward);
    });
    const double seconds = std::min(0.2 * static_cast<double>(rewards_.size() - maxStill), 6.0);
    all->touch().setEnabled(false);
    all->scrollTo(all->lastPosition(), seconds);
    after(seconds, [all] { all->touch().setEnabled(true); });
  }

  Style style_ = Style::Stars;
  std::vector<Reward> rewards_;
  std::vector<Ref<PartnerCell>> cells_;
};
WINDOW(BattleWinWindow)

}  // namespace
}  // namespace vyn
