#include "base/node_limits.h"
#include "base/pictures/effect.h"
#include "engine/core/random.h"
#include "game/battle/results/end_window.h"
#include "game/guide/guide_window.h"
#include "game/state/player/bottom_marks.h"
#include "game/state/progress/story_data.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"
#include "names/GuideStoryType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Ways to get stronger, by the numbers that openAdvice() takes.
struct Advice {
  int clickID, function;
  const char* picture;
};
constexpr Advice raiseHeroes{1, FunctionID::ID_HERO, "girls_up"};
constexpr Advice advices[] = {raiseHeroes,
                              {2, FunctionID::ID_HERO, "skill_up"},
                              {3, FunctionID::ID_SUMMON, "summon_girls"},
                              {4, FunctionID::ID_PET, "pet_up"},
                              {5, FunctionID::ID_PRACTICE, "practice_girls"},
                              {6, FunctionID::ID_FUMO, "fumo"}};

// The window "battle_lose". Its params, besides those of every end window:
//
//   is_timeout
//   roundResults   the stars of a match's rounds so far
//   hint           a text above the advice, in place of the default
//   reason         why the fight was lost, when stronger heroes wouldn't have helped: no advice
//   goesOn         of a match's round: whether another follows
//   isWatched      the fight was over before, so there is nothing to advise
class BattleLoseWindow : public BattleEndWindow {
 public:
  void willOpen(const Value& params) override {
    params_ = params;
    putOwnSideFirst(params["location"]);
    addBlockLayer({.closes = false});
    const bool isTimeOut = static_cast<bool>(params["is_timeout"]);
    if (const Ref<SpineEffect> star = addEffects("lose")) {
      star->play({}, false, {}, isTimeOut ? "texiao02" : "texiao01");
    }
    after(0.25, [this, isTimeOut] { popTitle(isTimeOut ? "time_over" : "battle_lose"); });
    backgroundAction(0.2, 0, 0.2);
    setUpButtons(!traits().hidesLoseData);
    after(1.23, [this] { showButtons(0.2); });
    after(1.43, [this] { enableButtons(); });
    showRounds(params["roundResults"]);
    if (traits().hasEqualHeroes) setTexts({{"txt_hint", tr("DEFEAT_EQUAL_HEROES")}});
    if (params["hint"]) setTexts({{"txt_hint", params["hint"]}});
    const std::string instead = textInsteadOfAdvice(params);
    if (instead.empty()) return addItemEvent();
    label("txt_hint")->setText(instead);
    node("word_back")->setPosition(640, 360);
    after(0.53, [this] { fadeInAll(*node("word_back"), 0.13); });
  }

  void didOpen(const Value&) override { playGuide(); }

  // The guide points to the way back once. The advice can still be tapped.
  void playGuide() override {
    if (guideStep() != GuideStoryType::GUIDE_PET_TWO) return;
    showGuideWnd(*node("btn_return"), {.hand = Side::Left, .allowsOtherTaps = true});
    StoryData::get().setGuideID(GuideStoryType::GUIDE_PET_THREE);
    StoryData::get().persist();
  }

 private:
  void showRounds(const Value& stars) {
    for (int round = 1; round <= decorationCount(static_cast<int64_t>(stars.size())); ++round) {
      const bool isWon = stars[round - 1].toInt() > 0;
      Sprite& mark = background()->add(make<Sprite>(isWon ? "images/battle/super_arena_1.png"
                                                          : "images/battle/super_arena_2.png"));
      mark.setName("round_" + std::to_string(round));
      mark.setAnchor(0.5f, 0.5f);
      mark.setPosition(static_cast<float>(120 + 70 * round), 550);
    }
  }

  // Advice leads home, which is no way out of a match.
  static std::string textInsteadOfAdvice(const Value& params) {
    if (params.has("goesOn")) {
      const std::string rounds = roundsText(params["roundResults"]);
      return (rounds.empty() ? "" : rounds + "\n") +
             tr(params["goesOn"] ? "DEFEAT_GOES_ON" : "DEFEAT_MATCH_OVER");
    }
    return params["isWatched"] ? tr("DEFEAT_WATCHED") : params["reason"].text();
  }

  static std::string roundsText(const Value& stars) {
    std::vector<std::string> rounds;
    for (const Value& star : stars) {
      rounds.push_back(
          tr(star.toInt() > 0 ? "DEFEAT_ROUND_WON" : "DEFEAT_ROUND_LOST", rounds.size() + 1));
    }
    return joinText(rounds, "     ");
  }

  void addItemEvent() {
    std::vector<Advice> open;
    for (const Advice& advice : advices) {
      if (selfPlayer().isFuncOpen(advice.function)) open.push_back(advice);
    }
    std::vector<Advice> shown = dice().draw(open, 2);
    // What can be done at once is always among them.
    const bool raisesHeroes = model<BottomMarks>().hasHeroNews();
    if (raisesHeroes && !shown.empty() && shown.back().clickID != raiseHeroes.clickID) {
      shown.front() = raiseHeroes;
    }
    int panel = 0;
    for (const Advice& advice : shown) showAdvice(++panel, advice);
    if (panel > 0) after(0.53, [this] { fadeInAll(*node("word_back"), 0.13); });
  }

  void showAdvice(int panel, const Advice& advice) {
    const std::string n = std::to_string(panel), id = std::to_string(advice.clickID);
    picture("img_option" + n)
        ->setPicture(std::string("windows/battle/battle_lose/") + advice.picture + ".png");
    label("txt_option" + n)->setText(tr("DEFEAT_TEXT_HEADLINE" + id));
    label("txt_desc" + n)->setText(tr("DEFEAT_TEXT_EXPLAIN" + id));
    Node& option = *node("option" + n);
    onTap(option, [this, clickID = advice.clickID] {
      events().send({event::BATTLE_END_BACK_TO_MAIN, {{"click_id", clickID}}});
    });
    const float way = panel == 1 ? 1 : -1;
    option.setPosition(option.position() - Point{735 * way, 0});
    option.run(sequence(delay(0.2), show(), moveBy(0.1, {740 * way, 0}),
                        moveBy(0.13, {-10 * way, 0}), moveBy(0.33, {5 * way, 0})));
  }
};
WINDOW(BattleLoseWindow)

}  // namespace
}  // namespace vyn
