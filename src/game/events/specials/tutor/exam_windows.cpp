#include "base/names/constants.h"
#include "game/activities/centre/award_list.h"
#include "game/events/common/loaded_ranking.h"
#include "game/events/specials/tutor/sit_exam.h"
#include "game/events/specials/tutor/tutor.h"
#include "game/events/specials/tutor/tutor_tables.h"
#include "game/modes/campaign/stage_view.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/icons/hero_icon.h"
#include "game/ui/icons/narrow_name.h"
#include "game/ui/window.h"
#include "names/ShopType.h"

namespace vyn {
namespace {

const ActivityTutorCampaignTable& table() { return *tables::activityTutorCampaign; }

// -- "tutor_sub": the choice between the exams and their hard form, the books, shop and ranks.

class TutorSubWindow : public BaseWindow {
  void willOpen(const Value&) override {
    addTopSidebar(
        *this,
        {.rule = "TUTOR_RULE", .ruleTitle = "TUTOR_TITLE", .money = {{.money = "tutor_coin"}}});
    node("normal_figure")->add(makeMonsterFigure(80193101, 1.25f));
    node("hard_figure")->add(makeMonsterFigure(80193501, 1.15f));
    onTap("btn_normal", [this] { enter(TutorMode::NORMAL); });
    onTap("btn_hard", [this] { enter(TutorMode::HARD); });
    onTap("btn_book", [this] { openBooks(); });
    onTap("btn_shop", [] { openFeature("shop", {{"shop_type", ShopType::TUTOR}}); });
    onTap("btn_rank", [this] { openRank(); });
    follow(tutor_);
  }

  void showState() override {
    const auto passed = [this](int mode) {
      const auto isPassed = [&](int id) {
        return exams::starOf(tutor_.campaignInfo(id), mode) > 0;
      };
      return tr("TUTOR_PASSED", std::ranges::count_if(table().ids(), isPassed),
                table().ids().size());
    };
    setTexts({{"normal_passed", passed(TutorMode::NORMAL)},
              {"hard_passed", passed(TutorMode::HARD)},
              {"score", tutor_.score()}});
    Tutor::updateIcon(*picture("book"));
  }

  void enter(int mode) {
    tutor_.setMode(mode);
    openFeature("tutor_exam");
  }

  void openBooks() {
    ExchangeShop desk = shopOfSteps(tutor_.activity, "tutor_books", "crystal");
    desk.caption = "ACTIVITY_BUY";
    openShop(*this,
             {.title = "TUTOR_BOOKS",
              .note = [] { return tr("TUTOR_BOOKS_TIP"); },
              .follows = &tutor_,
              .window = "tutor_books"},
             desk);
  }

  void openRank() {
    openLoadedRanking(
        *this, {.title = "RANKING_LIST", .window = "tutor_rank"},
        [this](Done done) { tutor_.tutorInfo(std::move(done)); },
        [this](const Value& reply) {
          return rankingFromReply(reply, "score", tr("TUTOR_SCORE"), tutor_.score());
        });
  }

  Tutor& tutor_ = model<Tutor>();
};
WINDOW(TutorSubWindow)

// -- "tutor_exam": all exams of the chosen mode.

class TutorExamWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const bool isHard = tutor_.getMode() == TutorMode::HARD;
    addTopSidebar(*this, {.title = tr(isHard ? "TUTOR_HARD" : "TUTOR_NORMAL")});
    follow(tutor_);
  }

  void showState() override {
    list("exams")->show(table().ids(), [this](LayoutHost& cell, int id) { showExam(cell, id); });
  }

  void showExam(LayoutHost& cell, int id) {
    const Value exam = tutor_.campaignInfo(id);
    const int mode = tutor_.getMode(), left = exams::triesLeft(exam);
    const bool isOpen = exams::isOpen(tutor_.campaignInfos(), id, mode);
    cell.setTexts({{"name", table().campaignName(id)},
                   {"text", table().campaignText(id)},
                   {"tries", left > 0 ? tr("TUTOR_TRIES", left) : tr("TUTOR_NO_TRIES")}});
    cell.picture("picture")->setPicture(table().campaignBackground(id));
    justSetAvatar(table().campaignDisplay(id), *cell.node("teacher"));
    showRewards(*cell.node("prize"), {{table().itemDisplay(id), 1}});
    showStars(cell, exams::starOf(exam, mode));
    cell.setShown({{"lock", !isOpen}, {"tries", isOpen}});
    cell.onTap(cell, [this, exam, isOpen] {
      if (!isOpen) {
        return toast(
            tr(tutor_.getMode() == TutorMode::HARD ? "TUTOR_LOCKED_HARD" : "TUTOR_LOCKED"));
      }
      openWindow("tutor_exam_detail", {{"data", exam}, {"mode", tutor_.getMode()}});
    });
  }

  Tutor& tutor_ = model<Tutor>();
};
WINDOW(TutorExamWindow)

// -- "tutor_exam_detail" {data: the exam's record, mode}: what waits in it, and who is lent for it.

class TutorExamDetailWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    campaign_ = params["data"]["campaign_id"].toInt();
    mode_ = params["mode"].toInt(tutor_.getMode());
    setTexts({{"title", table().campaignName(campaign_)},
              {"text", table().campaignText(campaign_)},
              {"level", tr("TUTOR_LEVEL", exams::levelOf(campaign_, mode_))},
              {"tutors", table().rentFuncDesc(campaign_)}});
    showEnemies();
    std::vector<Reward> prizes = rewardsOfGift(table().giftId(campaign_));
    prizes.push_back({exams::coin, exams::coins(campaign_, mode_)});
    showRewards(*node("prizes"), prizes, {.align = 0});
    onTap("btn_reset", [this] { reset(); });
    onTap("btn_start", [this] { sitExam(*this, campaign_); });
    follow(tutor_);
  }

  void showEnemies() {
    const bool isHard = mode_ == TutorMode::HARD;
    const std::vector<int>& monsters = table().monsterDisplay(campaign_);
    const std::vector<int> top(monsters.size(), exams::topLevel), five(monsters.size(), 5),
        best(monsters.size(), MAX_HERO_COLOR);
    vyn::showEnemies(*node("enemies"), {.monsters = monsters,
                                        .levels = isHard ? top : table().monsterLevel(campaign_),
                                        .colors = isHard ? best : table().monsterQuality(campaign_),
                                        .stars = isHard ? five : table().monsterStar(campaign_)});
  }

  void showState() override {
    const Value exam = tutor_.campaignInfo(campaign_);
    const int left = exams::triesLeft(exam), resets = exams::resetsADay - exam["resets"].toInt();
    setTexts({{"tries", tr("TUTOR_TRIES", left)}});
    button("btn_reset")->setEnabled(resets > 0 && left > 0);
    button("btn_start")->setEnabled(left > 0);
    list("heroes")->show(lentHeroes(campaign_, mode_), [](LayoutHost& cell, const Ref<Hero>& hero) {
      const int uses = hero->notes["useTime"].toInt();
      setAvatarBorderNewUI(*hero, *cell.node("avatar"), {.gray = uses < 1});
      writeNarrowName(*cell.label("name"), hero->getName());
      cell.setTexts({{"uses", uses > 0 ? tr("TUTOR_USES", uses) : tr("TUTOR_USED")}});
    });
  }

  void reset() {
    confirm(tr("TUTOR_RESET_ASK"), [this] { tutor_.tutorResetHero(campaign_); });
  }

  Tutor& tutor_ = model<Tutor>();
  int campaign_ = 0, mode_ = 0;
};
WINDOW(TutorExamDetailWindow)

}  // namespace
}  // namespace vyn
