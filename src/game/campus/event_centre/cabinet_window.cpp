// The cabinet, in which heroes study the skills of books, one at a time.

#include "base/tables/hero.h"
#include "base/tables/item.h"
#include "base/text/localizer.h"
#include "engine/widgets/gauge.h"
#include "game/campus/event_centre/building_window.h"
#include "game/state/backpack/item_count.h"
#include "names/BookType.h"
#include "names/event.h"

namespace vyn {
namespace {

// Its param `id` names the book to begin with.
class JunkChestWindow : public BuildingWindow {
 public:
  JunkChestWindow() : BuildingWindow({.type = EventCentreBuildingType::CABINET}) {}

 private:
  static constexpr int shelves[] = {BookType::WORKING, BookType::PIECE, BookType::OVER,
                                    BookType::CREATS, BookType::UNCOLLECTED};

  void willOpen(const Value& params) override {
    label("title")->setText(tables::eventCentreTable->name(type()));
    std::vector<std::string> titles;
    for (size_t i = 1; i <= std::size(shelves); ++i)
      titles.push_back(tr(format("CABINET_SHELF_%d", i)));
    tabs("shelves")->setTabs(titles, [this](size_t tab) {
      shelf_ = shelves[tab];
      book_ = 0;
      showBooks();
    });
    onTap("compose_btn", [this] { getBook(); });
    onTap("study_speed_btn", [this] { speedUpStudy(); });
    onTap("study_stop_btn", [this] {
      confirm(tr("CABINET_GIVE_UP"), [this] { giveUp(); }, {{"until", centre_.study.end()}});
    });
    book_ = params["id"].toInt();
    runUpgradeCycle();
    showStudy();
    serverTime().every(1, *this, [this] { showStudy(); });
  }

  // A hero's books may be open below this window.
  void willClose(const Value&) override { dispatchEvent(event::UPDATE_HERO_BOOK); }

  void showLevel() override { showBooks(); }

  // Pages are found, and made into books, in windows over it.
  void showState() override {
    centre_.sortBook();
    showBooks();
  }

  // The chosen book stays in sight when it moves to another shelf.
  void showBooks() {
    if (centre_.allBooks.contains(book_)) {
      shelf_ = centre_.allBooks[book_].type;
    } else {
      book_ = nth(centre_.booksOf(shelf_), 1);
    }
    tabs("shelves")->highlight(static_cast<size_t>(std::ranges::find(shelves, shelf_) - shelves));
    list("books")->show(centre_.booksOf(shelf_), [this](LayoutHost& cell, int book) {
      setItemBorder(*cell.node("icon"), book, {.gray = itemCount(book) == 0});
      cell.setTexts(
          {{"name", books_.name(book)}, {"stars", tr("CABINET_STARS", books_.star(book))}});
      cell.setShown({{"chosen", book == book_}});
      cell.onTap("container",
                 [this, book] {
                   book_ = book;
                   showBooks();
                 },
                 {.scale = PressScale()});
    });
    showBook();
  }

  void showBook() {
    const int piece = books_.piece(book_);
    setShown({{"book", book_ != 0}, {"pieces", itemCount(book_) == 0 && piece != 0}});
    setTexts({{"book_desc", books_.desc(book_)},
              {"piece_count", tr("CABINET_PIECES", itemCount(piece), tables::item->itemNum(piece))},
              {"compose_btn", tr(canCompose() ? "CABINET_COMPOSE" : "CABINET_FIND")}});
    list("skills")->show(books_.skillId(book_), [this](LayoutHost& cell, int skill) {
      const int level = centre_.skillLevel(skill), top = books_.star(book_);
      setSpriteBorder(*cell.node("icon"), skills_.icon(skill), {.quality = 1, .gray = level == 0});
      cell.setTexts({{"name", format("%s %d/%d", skills_.name(skill), level, top)},
                     {"desc", tables::hero->name(skills_.partner(skill)) + ": " +
                                  bookSkillText(skill, level)}});
      cell.setShown(
          {{"next", level < top && itemCount(book_) > 0 && skill != centre_.curLearnSkill}});
      if (level >= top) return;
      const auto seconds = static_cast<double>(bookStudySeconds(lev(), skill, level + 1));
      cell.setTexts({{"time", secondsToString1(seconds)}});
      showCentreAmounts(*cell.node("cost"), bookStudyCost(skill, level + 1),
                        {.kind = AmountRow::Cost});
      cell.onTap("learn_btn", [this, skill] { learn(skill); });
    });
  }

  bool canCompose() const {
    const int piece = books_.piece(book_);
    return itemCount(piece) > 0 && itemCount(piece) >= tables::item->itemNum(piece);
  }

  void getBook() {
    const int piece = books_.piece(book_);
    if (canCompose()) return openWindow("fragment_make", {{"itemID", piece}});
    openFeature("book_gain", {{"id", piece}});
  }

  // Why the skill can't be studied now; empty when it can.
  std::string refusal(int skill) const {
    if (centre_.study.isRunning()) return tr("CABINET_BUSY");
    if (books_.star(book_) > tables::cabinetTable->itemLevel(lev())) return tr("CABINET_TOO_LOW");
    const int hero = skills_.partner(skill);
    if (!selfPlayer().getHeroIgnoreAwaken(hero))
      return tr("CABINET_NO_HERO", tables::hero->name(hero));
    for (int before : skills_.lastSkill(skill)) {
      if (centre_.skillLevel(before) == 0) return tr("CABINET_LEARN_FIRST", skills_.name(before));
    }
    return canAfford(bookStudyCost(skill, centre_.skillLevel(skill) + 1)) ? ""
                                                                          : tr("CENTRE_TOO_DEAR");
  }

  void learn(int skill) {
    if (const std::string why = refusal(skill); !why.empty()) return toast(why);
    centre_.learnSkill(skill, ifOk([this] { showStudy(); }));
  }

  void giveUp() {
    centre_.giveUpLearnSkill(ifOk([this](const Value& reply) {
      showStudy();
      showCentreRefund(reply);
    }));
  }

  void speedUpStudy() {
    const int64_t price = EventCentre::getUpgradeCost(centre_.study.secondsLeft());
    offer(*this,
          {.cost = {{CRYSTAL_ICON, price}},
           .words = tr("CABINET_SPEED_UP", price),
           .until = centre_.study.end()},
          [this] { centre_.speedUpSkill(ifOk([this] { showStudy(); })); });
  }

  void showStudy() {
    const EventCentre::Work& study = centre_.study;
    setShown({{"study", study.isRunning()}});
    const auto left = static_cast<double>(std::max<int64_t>(study.secondsLeft(), 0));
    setTexts({{"study_name", skills_.name(centre_.curLearnSkill)},
              {"study_time", timeFormatAsHMS(left)}});
    node<Gauge>("study_bar")->setPercent(study.percentDone());
    if (shownStudy_ == centre_.curLearnSkill) return;
    shownStudy_ = centre_.curLearnSkill;
    showBooks();
    if (centre_.recentCompleteSkill != 0) centre_.confirmSkillUpgrade({});
  }

  const CabinetBookTable& books_ = *tables::cabinetBookTable;
  const CabinetSkillTable& skills_ = *tables::cabinetSkillTable;
  int shelf_ = BookType::WORKING, book_ = 0;
  std::optional<int> shownStudy_;
};

// The two notices of a study that has ended.
class JunkChestSkillUpWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const EventCentre& centre = model<EventCentre>();
    const int skill = centre.recentCompleteSkill, level = centre.skillLevel(skill);
    onTap("ok", [this] { close(); });
    if (skill == 0) return;
    setSpriteBorder(*node("icon"), tables::cabinetSkillTable->icon(skill), {.quality = 1});
    setTexts({{"title", tr("CABINET_SKILL_UP")},
              {"name", tables::cabinetSkillTable->name(skill) + " " + levelText(level)},
              {"desc", bookSkillText(skill, level)}});
  }
};

class JunkChestFinishBookWindow : public BaseWindow {
  void willOpen(const Value&) override {
    const int book = tables::cabinetSkillTable->skillbook(model<EventCentre>().recentCompleteSkill);
    onTap("ok", [this] { close(); });
    if (book == 0) return;
    setItemBorder(*node("icon"), book);
    setTexts({{"title", tr("CABINET_BOOK_FINISHED")},
              {"name", tables::cabinetBookTable->name(book)},
              {"desc", tr("CABINET_BOOK_FINISHED_TEXT")}});
  }
};

}  // namespace

WINDOW(JunkChestWindow)
WINDOW(JunkChestSkillUpWindow)
WINDOW(JunkChestFinishBookWindow)

}  // namespace vyn
