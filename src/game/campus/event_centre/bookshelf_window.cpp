// The bookshelf, which makes all heroes stronger, and the tip on a book's skill.

#include "game/campus/event_centre/building_window.h"
#include "names/AttributeType.h"
#include "names/event.h"

namespace vyn {
namespace {

class BookShelfWindow : public BuildingWindow {
 public:
  BookShelfWindow()
      : BuildingWindow({.type = EventCentreBuildingType::BOOKSHELF, .checksCrystalsFirst = true}) {}

 private:
  void willOpen(const Value&) override {
    label("title")->setText(tables::eventCentreTable->name(type()));
    runUpgradeCycle();
    listen(event::REFRESH_MAGIC_RES, *this, [this](const Event&) { showLevel(); });
  }

  int topLevel() const override { return static_cast<int>(table_.size()); }

  void showLevel() override {
    const auto growth = [this](int attribute) {
      return "+" + Value(nth(table_.attribute(lev()), attribute)).text() + "%";
    };
    setTexts({{"strength", growth(AttributeType::STRENGTH)},
              {"wise", growth(AttributeType::WISE)},
              {"agile", growth(AttributeType::AGILE)},
              {"skill_limit", format("+%d", table_.upperLimit(lev()))},
              {"magic_exp", format("%s: %'d", tr("MAGIC_EXP"), selfPlayer().magicExp)}});
  }

  const EventCentreBookShelfTable& table_ = *tables::bookShelfTable;
};

// {id, lev}
class BookSkillTipWindow : public BaseWindow {
  void willOpen(const Value& params) override {
    constexpr float margins = 80;
    const int skill = params["id"].toInt();
    setTexts({{"name", tables::cabinetSkillTable->name(skill)},
              {"desc", bookSkillText(skill, params["lev"].toInt())}});
    const float text =
        std::max(label("desc")->contentSize().width, label("name")->contentSize().width);
    const Size size{text + margins, contentSize().height};
    node("container")->setContentSize(size);
    background()->setContentSize(size);
    setContentSize(size);
  }

  void didOpen(const Value&) override { closeOnAnyTap(*this); }
};

}  // namespace

WINDOW(BookShelfWindow)
WINDOW(BookSkillTipWindow)

}  // namespace vyn
