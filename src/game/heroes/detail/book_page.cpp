#include "base/pictures/star_row.h"
#include "base/tables/item.h"
#include "game/heroes/detail/hero_main_window.h"
#include "game/state/attributes/book_tables.h"
#include "game/state/attributes/cabinet_book_table.h"
#include "game/state/backpack/item_count.h"

namespace vyn {
namespace {

// The cabinet's books that teach the hero something: those that the player has, then the others.
class BookPage : public HeroPage {
 public:
  explicit BookPage(HeroMainWindow& screen)
      : HeroPage(screen, "windows/hero/detail/books", HeroPart::Books) {}

 private:
  void refresh(unsigned) override {
    std::map<int, std::vector<int>> skillsOfBooks;
    for (int skill : tables::cabinetSkillTable->partnerSkills(hero().getFirstTableID())) {
      const int book = tables::cabinetSkillTable->skillbook(skill);
      if (books_.isHide(book) != 1) skillsOfBooks[book].push_back(skill);
    }
    std::vector<Ref<Node>> rows;
    for (bool isOwned : {true, false}) {
      bool hasHeading = false;
      for (const auto& [book, skills] : skillsOfBooks) {
        if ((itemCount(book) > 0) != isOwned) continue;
        if (!std::exchange(hasHeading, true)) {
          const Ref<BaseNode> heading = loadCell("windows/hero/book/book_title");
          heading->label("title")->setText(tr(isOwned ? "HERO_MAIN_TEXT_25" : "HERO_MAIN_TEXT_26"));
          rows.push_back(heading);
        }
        const Ref<BaseNode> row = loadCell("windows/hero/book/book_item");
        row->label("book_name")->setText(books_.name(book));
        setItemBorder(*row->node("border"), book, {.gray = !isOwned});
        addStars(*row->node("stars"), {.count = std::min(books_.star(book), 6), .y = 0});
        if (isOwned) {
          showOwned(*row, book, skills);
        } else {
          showMissing(*row, book);
        }
        rows.push_back(row);
      }
    }
    showRows(*node<ListView>("book_scroll"), std::move(rows));
  }

  void showOwned(BaseNode& row, int book, const std::vector<int>& skills) {
    int learned = 0;
    for (int position = 0; int skill : skills) {
      const int level = hero().skillBook()[std::to_string(skill)].toInt();
      learned += level;
      const Ref<Node> place = row.nodeByName("skill_node" + std::to_string(++position));
      if (!place) continue;
      setSpriteBorder(*place, tables::cabinetSkillTable->icon(skill),
                      {.quality = 1, .gray = level == 0});
      addTips(*place, "book_skill_tip", {{"id", skill}, {"lev", level}});
      place->touch().setSwallow(true);
    }
    const int all = books_.star(book) * static_cast<int>(skills.size());
    row.label("skills_text")->setText(format("%'d/%'d", learned, all));
    row.node("learned")->setVisible(true);

    constexpr int other = 0, unfinished = 1, finished = 3;
    const int kind = books_.type(book) != CabinetBookTable::skillBook ? other
                     : learned == all                                 ? finished
                                                                      : unfinished;
    leadTo(row, "junk_chest", {{"id", book}, {"bookType", kind}});
  }

  void showMissing(BaseNode& row, int book) {
    if (books_.type(book) == CabinetBookTable::creatureBook) return;
    const int piece = books_.piece(book), needed = tables::item->itemNum(piece);
    row.node("bar_container")->setVisible(true);
    row.label("bar_text")->setText(format("%'d/%'d", itemCount(piece), needed));
    fillGauge(row, "loading_bar", static_cast<double>(itemCount(piece)), needed);
    leadTo(row, "book_gain", {{"id", piece}});
  }

  void leadTo(Node& row, const char* feature, const Value& params) {
    onTap(row, [=] { openFeature(feature, params); }, {.scale = PressScale()});
  }

  const CabinetBookTable& books_ = *tables::cabinetBookTable;
};

}  // namespace

Ref<HeroPage> makeBookPage(HeroMainWindow& screen) { return make<BookPage>(screen); }

}  // namespace vyn
