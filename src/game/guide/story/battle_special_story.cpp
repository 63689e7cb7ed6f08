#include "game/guide/story/story_tables.h"
#include "game/guide/story/talk_window.h"
#include "game/state/progress/campaign_tables.h"
#include "game/ui/window.h"
#include "names/event.h"
#include "names/mid.h"

namespace vyn {

// The window "battle_special_story": the story `story_id` over a battle, with choices. One may pick
// a guest for the fight, show a hero of the stage `campaign_id`, or take that hero along. As it
// closes it sends STORY_COMPLETE with its `story_state` and the chosen `assistID`. The battle's
// windows come back only with `is_reopen`.
class BattleSpecialStory : public TalkWindow {
  enum Choice { ASSIST = 1, CHECK, SUMMON };
  using Rows = BattleSpecialStoryTable;

  void willOpen(const Value& params) override {
    TalkWindow::willOpen(params);
    params_ = params;
    rows_ = readStory<Rows>(params["story_id"].toInt());
    addBlockLayer({.color = {20, 16, 40, 160}, .closes = false});
    showBattleWindows(false);
  }

  void willClose(const Value&) override {
    events().send({event::STORY_COMPLETE,
                   {{"state", params_["story_state"]}, {"params", {{"assistID", assistID_}}}}});
  }

  void didClose(const Value&) override {
    if (params_["is_reopen"]) showBattleWindows(true);
  }

  void nextPlay() override {
    // A row that waits without offering a choice would hold the battle for ever.
    if (playingIndex_ == Rows::waits && !node("mid")->children().empty()) return;
    if (!rows_ || !rows_->has(playingIndex_)) return onEnded();
    update(playingIndex_);
    playingIndex_ = rows_->nextID(playingIndex_);
    node("more")->setVisible(playingIndex_ != Rows::waits);
  }

  void update(int row) {
    showLine(withPlayerName(rows_->dialog(row)));
    const std::string &left = rows_->lImg(row), &right = rows_->rImg(row);
    const bool isCentred = rows_->position(row) == 1 && !left.empty();
    setPortrait(Middle, isCentred ? left : "");
    setPortrait(Left, isCentred ? "" : left);
    setPortrait(Right, isCentred ? "" : right);
    if (isCentred || (!left.empty() && !right.empty())) {
      showName(Nowhere, "");
    } else if (!left.empty() || !right.empty()) {
      showName(left.empty() ? Right : Left, speakerOf(rows_->name(row)));
    }
    const std::vector<int>& choices = rows_->chooseID(row);
    createSelect(nth(choices, 1) == -1 ? std::vector<int>() : choices);
  }

  void createSelect(const std::vector<int>& choices) {
    std::vector<std::string> captions;
    for (int row : choices) captions.push_back(rows_->choose(row));
    offer(captions, [this, choices](size_t choice) {
      btnTouchEvent(choices[choice], rows_->result(choices[choice]));
    });
  }

  void btnTouchEvent(int row, const std::vector<int>& result) {
    if (isAsking_) return;
    if (result.size() != 2) return goOnFrom(row);
    const int hero =
        nth(tables::campaign->storyDropPartner(params_["campaign_id"].toInt()), result[1]);
    if (result[0] == ASSIST) {
      assistID_ = result[1];
      goOnFrom(row);
    } else if (result[0] == CHECK && hero > 0) {
      const Ref<Hero> shown = Hero::uncollected(hero);
      shown->notes.set("isHideBorrow", true);
      openWindow("hero_attribute", shown);
    } else if (result[0] == SUMMON && hero > 0) {
      summon(hero, row);
    }
  }

  void summon(int hero, int row) {
    isAsking_ = true;
    auto take = [this, row](const Value& reply) {
      isAsking_ = !reply["story_drop_awards"].empty();
      if (!isAsking_) return;
      // The story goes on once the hero's show, which comes next, is over.
      after(0, [this, row] {
        selfPlayer().showRewards({}, always([this, row] {
                                   isAsking_ = false;
                                   goOnFrom(row);
                                 }));
      });
    };
    Ask(*this, mid::GET_STORY_DROP_PARTNER,
        {{"campaign_id", params_["campaign_id"]},
         {"campaign_type", params_["campaign_type"]},
         {"story_drop_partner", hero}})
        .grant("story_drop_awards")
        .then(ifOk(take, [this] { isAsking_ = false; }));
  }

  void goOnFrom(int choice) {
    playingIndex_ = rows_->nextID(choice);
    nextPlay();
  }

  Value params_, assistID_;
  std::unique_ptr<const Rows> rows_;
  int playingIndex_ = 1;  // the row that comes next
  bool isAsking_ = false;
};
WINDOW(BattleSpecialStory)

}  // namespace vyn
