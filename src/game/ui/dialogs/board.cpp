#include "game/ui/dialogs/board.h"

#include "base/pictures/star_row.h"
#include "game/ui/rewards/dimmed.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

// A board and what is chosen on it. Cells and requests share it.
class Choice : public std::enable_shared_from_this<Choice> {
 public:
  explicit Choice(Board board) : board_(std::move(board)), chosen_(board_.chosen) { renew(); }

  void show(ReadyWindow& window) {
    window_ = &window;
    renew();
    const Ref<CellList> list = window.list("cells");
    list->setCell(board_.cell);
    list->setColumns(board_.columns);
    list->show(cells_, [self = shared_from_this()](LayoutHost& cell, const BoardCell& shown) {
      self->fill(cell, shown);
    });
  }

  bool mayAgree() const { return isComplete() || !board_.incomplete.empty(); }
  std::string preview() const { return board_.preview(chosen_); }

  void agree() {
    if (!isComplete()) return toast(tr(board_.incomplete));
    board_.choose(chosen_, window_->ifOk([self = shared_from_this()] {
      if (self->board_.closesAfter) return self->window_->close();
      self->chosen_.clear();
      self->window_->showState();
    }));
  }

 private:
  void renew() {
    cells_ = board_.cells();
    std::erase_if(chosen_, [this](int id) { return !mayChoose(id); });
  }
  bool isComplete() const { return std::ssize(chosen_) >= board_.min; }
  size_t count(int id) const { return static_cast<size_t>(std::ranges::count(chosen_, id)); }
  bool mayChoose(int id) const {
    const auto cell = std::ranges::find(cells_, id, &BoardCell::id);
    return cell != cells_.end() && cell->lock.empty() && !cell->isDone;
  }

  // A long name may take the note's line, too.
  static void spreadName(Label& name) {
    if (name.drawnFontSize() >= name.fontSize()) return;
    name.setAnchor(0.5f, 1);
    name.setPosition(name.position() + Point{0, 14});
    name.setShrinkWidth(0);
    name.setWrapWidth(148);
    name.setAlign(Align::Center);
    name.setFontSize(18);
  }

  void fill(LayoutHost& cell, const BoardCell& shown) {
    const size_t chosen = count(shown.id);
    const bool hasReward = shown.reward.id != 0 || !shown.reward.picture.empty();
    cell.node("icon")->removeAllChildren();
    if (hasReward) {
      showRewards(*cell.node("icon"), {shown.reward});
    }
    if (shown.stars > 0) setItemStarOnTop(*cell.node("icon"), shown.stars);
    const std::string name =
        !shown.name.empty() || shown.reward.id == 0 ? shown.name : shown.reward.name();
    cell.setTexts({{"name", name},
                   {"note", shown.note},
                   {"times", format("%'d/%'d", static_cast<int>(chosen), shown.max)}});
    if (shown.note.empty()) spreadName(*cell.label("name"));
    cell.setShown({{"chosen", chosen > 0},
                   {"times", chosen > 0 && shown.max > 1},
                   {"lock", !shown.lock.empty()},
                   {"done", shown.isDone}});
    if (!shown.lock.empty()) cell.node("icon")->setOpacity(110);
    setDimmed(*cell.node("icon"), shown.isDone);
    cell.onTap(cell, [self = shared_from_this(), shown] { self->tap(shown); },
               {.scale = PressScale()});
    if (board_.decorate) board_.decorate(cell, shown);
  }

  void tap(const BoardCell& cell) {
    if (!cell.lock.empty()) return toast(cell.lock);
    if (cell.isDone) return;
    if (board_.tap) {
      const auto draw = [self = shared_from_this()] { self->window_->showState(); };
      return board_.tap(cell, window_->ifOk(draw));
    }
    if (!board_.choose) return;
    if (count(cell.id) >= static_cast<size_t>(cell.max)) {
      if (board_.max > 1) std::erase(chosen_, cell.id);  // a single choice is only moved
    } else {
      chosen_.push_back(cell.id);
      if (std::ssize(chosen_) > board_.max) chosen_.erase(chosen_.begin());
    }
    window_->showState();
  }

  const Board board_;
  std::vector<BoardCell> cells_;
  std::vector<int> chosen_;  // oldest first
  ReadyWindow* window_ = nullptr;
};

}  // namespace

Ref<BaseWindow> openBoard(Object& asker, ReadyFrame frame, Board board) {
  tieTo(Tie(asker), board.cells, board.tap, board.choose, board.preview, board.decorate);
  const bool chooses = !board.tap && board.choose, hasPreview = static_cast<bool>(board.preview);
  const bool closesAfter = board.closesAfter;
  const std::string caption = board.caption;
  const auto choice = std::make_shared<Choice>(std::move(board));
  if (chooses) {
    frame.buttons.push_back({.caption = caption,
                             .action = [choice] { choice->agree(); },
                             .isEnabled = [choice] { return choice->mayAgree(); }});
  }
  if (hasPreview) frame.note = [choice] { return choice->preview(); };
  const Ref<BaseWindow> window = openReady(asker, std::move(frame), "board", "cells",
                                           [choice](ReadyWindow& window) { choice->show(window); });
  if (window && closesAfter) window->closeWhenStale();
  return window;
}

}  // namespace vyn
