#include "base/text/localizer.h"
#include "engine/widgets/check_box.h"
#include "game/events/anniversaries/fourth/painting/paint_grid.h"
#include "game/events/anniversaries/fourth/painting/painters.h"
#include "game/events/anniversaries/fourth/painting/painting_board.h"
#include "game/state/backpack/item_count.h"
#include "game/ui/preloaded.h"
#include "game/ui/window.h"

namespace vyn {
namespace {

using Cell = CellPicture::Cell;

constexpr int pictures = FourthAnniPaintingTable::pictures, ownDrawing = pictures + 1, eraser = 0;
const std::string folder = "windows/anniversary4th/painting/";

// Six pictures are filled cell by cell, one after the other. Then the player draws one of their
// own, which others visit.
class FourthAnniPaintingWindow : public Preloaded<> {
 public:
  void willOpen(const Value&) override {
    follow(board_);
    follow(selfPlayer());
    tab_ = stage();
    addTabs();
    addPalette(*this, "btn_erase", [this](int color) {
      color_ = color;
      showHint();
    });
    addChest();
    addDrawingButtons();
    addOthersButtons();
    node<PaintGrid>("blocks")->onCell([this](Cell cell) { tapped(cell); });
    onTap("close", [this] { leave(); }, {.sound = "ui_close_window"});
  }

  void reloadState(Done loaded) override { board_.loadBoard(std::move(loaded)); }

  void showState() override {
    takeDrawing();
    showSheet();
    showChest();
    for (int color = 1; color <= CellPicture::colors; ++color) {
      setTexts({{"color_num" + std::to_string(color), countText(paintLeft(color))}});
    }
    const bool isOwn = tab_ == ownDrawing;
    setTexts({{"vote_num", board_.votes()}});
    showHint();
    setShown({{"btn_erase", isOwn}, {"btn_clear", isOwn}, {"btn_vote", isOwn}, {"hiding", isOwn}});
    node<CheckBox>("btn_hide")->setOn(board_.isHidden());
  }

 private:
  int stage() const { return board_.stage(); }
  bool isFinished(int picture) const { return picture < stage(); }

  void showHint() {
    const int missing = tab_ == stage() ? paintMissing(color_) : 0;
    std::string hint = tr(tab_ == ownDrawing ? "FOURTH_ANNI_PAINT_TIP6" : "FOURTH_ANNI_PAINT_TIP5");
    if (missing > 0) {
      const std::string& letter = label("color_des" + std::to_string(color_))->text();
      hint += " " + tr("FOURTH_ANNI_PAINT_MISSING", letter, missing);
    }
    setTexts({{"talk_content", hint}});
  }

  // -- The sheets

  void addTabs() {
    TabBar& bar = *tabs("pages");
    bar.look.size = {86, 46};
    bar.look.gap = 5;
    std::vector<std::string> titles;
    for (int picture = 1; picture <= pictures; ++picture) titles.push_back(std::to_string(picture));
    titles.push_back(tr("FOURTH_ANNI_PAINT_OWN"));
    bar.setTabs(titles, [this](size_t tab) {
      tab_ = static_cast<int>(tab) + 1;
      showState();
    });
    bar.setGuard([this](size_t tab) {
      const bool isOpen = tab < pictures || stage() == ownDrawing;
      if (!isOpen) toast(tr("FOURTH_ANNI_PAINT_TXT19"));
      return isOpen;
    });
    bar.highlight(static_cast<size_t>(tab_ - 1));
  }

  void showSheet() {
    const bool isOwn = tab_ == ownDrawing;
    setShown({{"bg", !isOwn}, {"bg7", isOwn}});
    if (!isOwn) {
      const char* look = isFinished(tab_) ? "_2.png" : "_1.png";
      picture("bg")->setPicture(folder + "bg" + std::to_string(tab_) + look);
    }
    showCells();
  }

  void showCells() {
    if (tab_ != stage()) return node<PaintGrid>("blocks")->show({});
    if (stage() == ownDrawing) return node<PaintGrid>("blocks")->show(drawing_);
    const CellPicture wanted = tables::fourthAnniPaintingTable->picture(stage());
    const CellPicture painted = paintedCells();
    CellPicture seen;
    for (int column = 1; column <= CellPicture::columns; ++column) {
      for (int row = 1; row <= CellPicture::rows; ++row) {
        const Cell cell{column, row};
        if (painted[cell] != 0 && sent_[cell] == 0) seen.paint(cell, wanted[cell]);
      }
    }
    node<PaintGrid>("blocks")->show(seen);
  }

  void tapped(Cell cell) {
    if (isFinished(tab_)) return;
    if (tab_ > stage()) return toast(tr("FOURTH_ANNI_PAINT_TXT23"));
    if (stage() == ownDrawing) return drawOwn(cell);
    paint(cell);
  }

  // -- The six pictures

  int paintLeft(int color) const {
    return static_cast<int>(std::min<int64_t>(itemCount(tables::paintingMisc->paintOf(color)),
                                              CellPicture::columns * CellPicture::rows));
  }

  // How many cells of this colour the picture still lacks.
  int paintMissing(int color) const {
    if (stage() == ownDrawing || color == eraser) return 0;
    const CellPicture wanted = tables::fourthAnniPaintingTable->picture(stage());
    const CellPicture painted = paintedCells();
    int missing = 0;
    for (int column = 1; column <= CellPicture::columns; ++column) {
      for (int row = 1; row <= CellPicture::rows; ++row) {
        missing += wanted[{column, row}] == color && painted[{column, row}] == 0;
      }
    }
    return missing;
  }

  // Also counts cells whose request is on its way.
  CellPicture paintedCells() const {
    CellPicture painted = CellPicture::ofMasks(board_.map());
    for (int column = 1; column <= CellPicture::columns; ++column) {
      for (int row = 1; row <= CellPicture::rows; ++row) {
        if (sent_[{column, row}] != 0) painted.paint({column, row}, 1);
      }
    }
    return painted;
  }

  void paint(Cell cell) {
    const CellPicture wanted = tables::fourthAnniPaintingTable->picture(stage());
    CellPicture painted = paintedCells();
    if (painted[cell] != 0) return;
    if (color_ == eraser || wanted[cell] != color_) return toast(tr("FOURTH_ANNI_PAINT_TIP1"));
    const int left = paintLeft(color_) - sent_.count(color_);
    if (left <= 0) return toast(tr("FOURTH_ANNI_PAINT_TIP3"));

    const std::vector<Cell> cells = fillFrom(cell, left, wanted, painted);
    for (const Cell& one : cells) sent_.paint(one, color_);
    const auto answered = [this, cells, picture = stage()] {
      for (const Cell& one : cells) sent_.paint(one, 0);
      showState();
      if (!isFinished(picture)) return;
      playSound("bell_ring");
      toast(tr("FOURTH_ANNI_PAINT_TIP2"));
    };
    board_.paint(cells, color_, always(answered));
  }

  // -- What a finished picture brings

  void addChest() {
    shaking_ = createEffect("skeletons/ui_effect/activity_anniversary_4th/painting_chest");
    if (shaking_) {
      node("chest_pos")->addChild(shaking_);
      shaking_->play({}, true);
    }
    onTap("btn_gift",
          [this] {
            if (!isFinished(tab_)) return;
            board_.claimGift(tab_, ifOk([this] { showState(); }));
          },
          {.press = [this] { previewChest(); }});
  }

  void previewChest() {
    if (isFinished(tab_)) return;
    const int gift = tables::fourthAnniPaintingGiftTable->getGift(tab_);
    openWindow("fourth_anni_award_items", {{"items", listOf(rewardsOfGift(gift))}});
  }

  void showChest() {
    const bool isPicture = tab_ <= pictures;
    const bool isClaimed = isPicture && board_.isAwarded(tab_);
    const bool isWaiting = isPicture && !isClaimed && isFinished(tab_);
    setShown({{"btn_gift", isPicture && !isClaimed},
              {"chest_pos", isWaiting},
              {"gift_open", isClaimed},
              {"chest_txt", isPicture}});
    node("btn_gift")->setOpacity(isWaiting ? 0 : 255);
  }

  // -- The player's own drawing

  // Keeps changes that aren't saved yet.
  void takeDrawing() {
    if (stage() != ownDrawing) return;
    const CellPicture kept = CellPicture::ofMap(board_.map());
    if (drawing_ == saved_) drawing_ = kept;
    saved_ = kept;
  }

  void drawOwn(Cell cell) {
    drawing_.paint(cell, color_);
    showCells();
  }

  void addDrawingButtons() {
    onTap("btn_clear", [this] {
      confirm(tr("FOURTH_ANNI_PAINT_TXT18"), [this] {
        drawing_ = {};
        showCells();
      });
    });
    onTap("btn_vote", [this] { openWindow("fourth_anni_paint_vote", ownEntry()); });
    node<CheckBox>("btn_hide")->onChange([this](bool hides) {
      board_.hide(hides ? 1 : 0,
                  ifOk(
                      [this, hides] {
                        toast(tr(hides ? "FOURTH_ANNI_PAINT_TXT21" : "FOURTH_ANNI_PAINT_TXT22"));
                        showState();
                      },
                      [this] { showState(); }));
    });
  }

  Value ownEntry() const {
    constexpr int usualFace = 110001001;
    const SelfPlayer& self = selfPlayer();
    return {{"vote_num", board_.votes()},
            {"player_id", self.playerID},
            {"player_info",
             {{"player_name", self.playerName},
              {"lev", self.lev},
              {"avatar_id", self.avatarId != 0 ? self.avatarId : usualFace},
              {"avatar_frame_id", self.avatarFrame},
              {"conquer_lev", self.conquerLev},
              {"conquer_loop_id", self.conquerLoopID}}}};
  }

  // The window stays open if the drawing can't be saved.
  void leave() {
    if (stage() != ownDrawing || drawing_ == saved_) return close();
    const auto save = [this] { board_.save(drawing_.asMap(), ifOk([this] { close(); })); };
    confirm(tr("FOURTH_ANNI_PAINT_TIP4"), save,
            {{"lcallback", [this] { close(); }},
             {"leftName", tr("FOURTH_ANNI_PAINT_DROP")},
             {"rightName", tr("FOURTH_ANNI_PAINT_KEEP")}});
  }

  // -- Other painters

  void addOthersButtons() {
    onTap("btn_rank", [this] { openPainterRanks(*this); });
    onTap("btn_random_visit", [this] {
      Ask(*this, mid::FOURTH_ANNI_PAINT_VISIT_LIST).then(ifOk([this](const Value& reply) {
        openSomePainters(*this, reply);
      }));
    });
    onTap("btn_visit", [this] { openWindow("fourth_anni_paint_search"); });
    onTap("rule_btn", [this] {
      openWindow("fourth_anni_paint_rule", {{"rule", "FOURTH_ANNI_PAINT_RULE_TEXT"},
                                            {"title_name", "FOURTH_ANNI_PAINT_RULE_TITLE"}});
    });
  }

  PaintingBoard& board_ = model<PaintingBoard>();
  Ref<SpineEffect> shaking_;
  int tab_ = 1;                  // a picture, or the player's own drawing
  int color_ = 1;                // a colour, or the eraser
  CellPicture sent_;             // with their colours, until the server has answered
  CellPicture drawing_, saved_;  // the player's own
};

WINDOW(FourthAnniPaintingWindow)

}  // namespace
}  // namespace vyn
