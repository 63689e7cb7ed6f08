#include "base/data/lists.h"
#include "base/pictures/placing.h"
#include "base/storage/database.h"
#include "base/storage/settings.h"
#include "base/tables/misc.h"
#include "base/widgets/chosen_tab.h"
#include "base/windows/add_layout.h"
#include "engine/widgets/check_box.h"
#include "game/home/bars/bottom_window.h"
#include "game/home/help/faq_tables.h"
#include "game/home/home_button.h"
#include "game/ui/window.h"
#include "names/FunctionID.h"

namespace vyn {

// The window "faq": what a player may want and the ways there, the handbook, and whom to write to.
class FAQWindow : public BaseWindow {
  // The last two lie behind the first two.
  enum View { Goals = 1, Groups, Contact, Ways, Pages };

  void willOpen(const Value&) override {
    for (View tab : {Goals, Groups, Contact}) {
      onTap(format("tag%d", static_cast<int>(tab)), [this, tab] { show(tab); });
    }
    onTap("return_goals", [this] { show(Goals); }, {.sound = "none"});
    onTap("return_groups", [this] { show(Groups); }, {.sound = "none"});
    onTap("front", [this] { showPage(itemPage_ - 1); });
    onTap("next", [this] { showPage(itemPage_ + 1); });
    for (const char* figure : {"npc", "small_npc"}) {
      onTap(figure, [this] { speak(); }, {.scale = PressScale::times(0.97f)});
    }
    speak();
    addSwitch();
    show(Goals);
  }

  void speak() {
    const std::vector<std::string> sentences = split(tr("FAQ_SENTENCE"), '#');
    const int count = static_cast<int>(sentences.size());
    npcSpeakIndex_ = std::max(randomIndex(npcSpeakIndex_, count), 1);
    const std::string& sentence = nth(sentences, npcSpeakIndex_);
    setTexts({{"npc_talk", sentence}, {"small_talk", sentence}});
  }

  void addSwitch() {
    const Ref<CheckBox> box = node<CheckBox>("switch");
    box->setOn(db::record<Settings>().getShowFAQ() == 1);
    box->onChange([](bool on) {
      db::record<Settings>().setShowFAQ(on);
      withWindow<MainSceneBottomWindow>("main_scene_bottom",
                                        [](auto& bottom) { bottom.updateFaqBtnShow(); });
    });
  }

  void show(View view) {
    if (std::exchange(state_, view) == view) return;
    setShown({{"left1", view <= Contact},
              {"left2", view == Ways},
              {"left3", view == Pages},
              {"speaker", view != Pages},
              {"right_scroll", view != Contact && view != Pages},
              {"front", false},
              {"next", false}});
    for (View tab : {Goals, Groups, Contact}) {
      showChosen(*button(format("tag%d", static_cast<int>(tab))), tab == view);
    }
    node("right")->removeAllChildren();
    if (view == Goals) showGoals();
    if (view == Groups) showGroups();
    if (view == Contact) showContact();
  }

  CellList& emptyList(const char* cell, int columns) {
    CellList& rows = *list("right_scroll");
    rows.clear();
    rows.setColumns(columns);
    rows.setCell(cell);
    return rows;
  }

  // -- Goals

  void showGoals() {
    const FAQGuideCellTable& goals = *tables::faqGuideCell;
    emptyList("windows/faq/guide_cell", 3)
        .showCount(goals.size(), [&, this](LayoutHost& cell, size_t i) {
          const int goal = goals.getOrder(static_cast<int>(i) + 1);
          cell.setTexts({{"txt_goal", goals.getName(goal)},
                         {"txt_desc", joinText(split(goals.getContent(goal)), "\n")}});
          displaySpriteOnContainer(make<Sprite>(goals.getIcon(goal)), *cell.node("img_pos"));
          cell.onTap("card", [this, goal] { showWays(goal); },
                     {.swallow = false, .limit = {unlimited, 20}});
        });
  }

  void showWays(int goal) {
    show(Ways);
    setTexts({{"goal_title", tables::faqGuideCell->getName(goal)}});
    auto fill = [](LayoutHost& cell, int way) {
      const FAQGuideItemTable& ways = *tables::faqGuideItem;
      cell.setTexts({{"title", ways.getName(way)}, {"desc", ways.getContent(way)}});
      cell.setShown({{"btn", ways.getFunctionId(way) >= 0 && !ways.getWindowName(way).empty()}});
      cell.onTap("btn", [way] { jump(way); });
    };
    emptyList("windows/faq/guide_item", 1).show(tables::faqGuideCell->itemsOf(goal), fill);
  }

  // Each feature loads what it needs.
  static void jump(int way) {
    const int function = tables::faqGuideItem->getFunctionId(way);
    if (function == FunctionID::MISSION) return openFeature("task");
    if (function != 0 && !isFuncOpen(function)) return toast(tr("FUNCTION_OPEN_TIP_OTHER"));
    if (function == FunctionID::ID_MARCH) return openFeature("march");
    if (function == FunctionID::ID_HUNQI) return openFeature("hunqi_campaign");
    openFeature(tables::faqGuideItem->getWindowName(way));
  }

  // -- The handbook

  using Group = FAQPediaTable::Group;

  void showGroups() {
    auto fill = [this](LayoutHost& cell, const Group& group) {
      cell.setTexts({{"lev_txt", group.name}, {"info_txt", group.summary}});
      cell.onTap("btn", [this, group] { showGroup(group); });
    };
    emptyList("windows/faq/pedia_cell", 1).show(tables::faqPedia->groups(), fill);
  }

  void showGroup(const Group& group) {
    show(Pages);
    setTexts({{"group_title", group.name}});
    itemId_ = group.entries.front();
    list("scroll")->show(group.entries, [this](LayoutHost& cell, int entry) {
      cell.setTexts({{"btn", tables::faqPedia->getName(entry)}});
      showChosen(*cell.button("btn"), entry == itemId_);
      cell.onTap("btn", [this, entry] { showEntry(entry); });
    });
    list("scroll")->scrollTo(0);
    showPage(1);
  }

  void showEntry(int entry) {
    if (std::exchange(itemId_, entry) == entry) return;
    list("scroll")->refresh();
    showPage(1);
  }

  // Two of the entry's pages lie open side by side.
  void showPage(int page) {
    constexpr int picturePage = 1;
    const FAQPediaTable& book = *tables::faqPedia;
    const std::vector<int>& kinds = book.getTypes(itemId_);
    const int count = static_cast<int>(kinds.size());
    itemPage_ = page;
    setShown({{"front", page > 1}, {"next", 2 * page < count}});
    node("right")->removeAllChildren();
    for (int number = 2 * page - 1; number <= std::min(2 * page, count); ++number) {
      const std::string content = nth(book.getContents(itemId_), number);
      BaseNode& leaf =
          addLayout(*node("right"), "windows/faq/pedia_item" + std::to_string(nth(kinds, number)));
      leaf.setPosition(number % 2 ? 0 : node("right")->contentSize().width / 2, 0);
      if (nth(kinds, number) == picturePage) {
        showPicturePage(leaf, book.getName(itemId_), content);
      } else if (leaf.contentView()) {
        leaf.setTexts({{"txt", std::string(7, ' ') + content}});
      }
    }
  }

  static void showPicturePage(LayoutHost& leaf, const std::string& title,
                              const std::string& picture) {
    leaf.setTexts({{"title", title}});
    const Point middle = leaf.node("title")->position();
    const Point aside{10 * static_cast<float>(title.size()) + 30, 0};
    leaf.node("title_maohao1")->setPosition(middle - aside);
    leaf.node("title_maohao2")->setPosition(middle + aside);
    addPicture(*leaf.node("img_pos"), picture, {0.5f, 0.5f}, {0, 0});
  }

  void showContact() {
    constexpr size_t lines = 6;
    BaseNode& sheet = addLayout(*node("right"), "windows/faq/info_wnd");
    const Value contacts = tables::misc->getValue("contact_us");
    for (size_t i = 0; i < lines; ++i) {
      sheet.label("txt" + std::to_string(i + 1))->setText(contacts[i].text());
    }
  }

  int state_ = 0, npcSpeakIndex_ = 0, itemId_ = 0, itemPage_ = 1;
};
WINDOW(FAQWindow)

static const Registered<HomeButton> faqButton{
    {.id = "faq",
     .bar = HomeBar::Bottom,
     .order = 900,
     .text = "FAQ_TIP1",
     .picture = "images/icon/function/help.png",
     .isShown = [] { return db::record<Settings>().getShowFAQ() == 1; }}};

}  // namespace vyn
