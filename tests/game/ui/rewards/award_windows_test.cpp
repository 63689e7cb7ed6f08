#include "base/models/events.h"
#include "base/tables/translation.h"
#include "engine/widgets/list_view.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/reward.h"
#include "names/event.h"
#include "tests/fixtures/played_game.h"
#include "tests/game/ui/icons/icon_test.h"

namespace vyn {
namespace {

constexpr int ticket = 50001013;

Value tickets(int count) {
  Value awards = Value::list();
  for (int i = 1; i <= count; ++i) awards.add({{"table_id", ticket}, {"item_num", i}});
  return awards;
}

class AwardWindowsTest : public IconTest {
 protected:
  float scrolled() { return node("list_award").as<ListView>()->scrolled(); }
};

TEST_F(AwardWindowsTest, TheFirstTapOnlyShowsAllLinesAndTheNextOneCloses) {
  for (double watched : {0, 5}) {
    open("alert_award", {{"awards", tickets(9)}});
    EXPECT_FLOAT_EQ(scrolled(), 0);
    passTime(watched);
    tap("skip");
    EXPECT_TRUE(isOpen("alert_award")) << watched;
    EXPECT_FLOAT_EQ(scrolled(), 9 * 80 - 250);
    tap("close");
    EXPECT_FALSE(isOpen("alert_award")) << watched;
  }
}

TEST_F(AwardWindowsTest, TellsItsOpenerBeforeEverybodyElse) {
  std::string diary;
  Ref<Object> owner = make<Object>();
  listen(event::ALERT_AWARD_CLOSE, *owner, [&](const Event&) { diary += "all"; });
  Ref<BaseWindow> window =
      open("alert_award",
           {{"awards", tickets(1)}, {"type", "march"}, {"callback", [&] { diary += "opener "; }}});
  window->events().listen(event::GOT_MARCH_AWARD, *owner, [&](const Event&) { diary += "march "; });
  closeWindow("alert_award");
  passTime(1);
  EXPECT_EQ(diary, "march opener all");
}

struct Case {
  const char* name;
  Value award;
  const char* text;
  const char* title;
};

TEST_F(AwardWindowsTest, SaysWhatWasGot) {
  const Case cases[] = {
      {"", {{"table_id", ticket}, {"item_num", 3}}, "Sweep ticket X 3", "title_get_award"},
      {"FUMO_RESTORE_NAME",
       {{"table_id", -1}, {"item_num", 50}, {"type", "mana"}},
       "X 50",
       "title_get_item"},
      {"", {{"table_id", 0}, {"exp", 70}}, "Team experience X 70", "title_get_award"},
      {"", {{"table_id", 50061002}, {"spirit_id", 4}}, "Flame", "title_get_award"},
      {"",
       {{"table_id", 10001013}, {"item_num", 1}, {"is_partner", true}, {"exp", 40}},
       "Juno",
       "title_get_award"},
      {"INSCRIPTION_REDO_TITLE",
       {{"table_id", ticket}, {"item_num", 1}},
       "Sweep ticket X 1",
       "title_redo"},
  };
  for (const Case& one : cases) {
    open("alert_award", {{"awards", Value::list({one.award})}, {"name", tr(one.name)}});
    EXPECT_EQ(text("alert_award/text").substr(0, std::strlen(one.text)), one.text);
    EXPECT_TRUE(isShown(std::string("alert_award/") + one.title)) << one.title;
    closeWindow("alert_award", {.immediately = true});
  }
}

TEST_F(AwardWindowsTest, GiftTipsListMoneyAndThenItems) {
  open("gift_tips", {{"gift_id", 1}});
  const auto& lines = node("item_container")->children();
  std::vector<std::string> texts;
  for (const Ref<Node>& line : lines) {
    if (Ref<Label> label = line->childByName("text").as<Label>()) texts.push_back(label->text());
  }
  EXPECT_EQ(texts,
            (std::vector<std::string>{"X 20", "X 5,000", "Skill book X 1", "Sweep ticket X 10"}));
}

TEST_F(AwardWindowsTest, MoneyIsNeverTakenForCrystals) {
  open("alert_award",
       {{"awards", Value::list({{{"table_id", -1}, {"item_num", 120}, {"energy", 120}},
                                {{"table_id", -1}, {"item_num", 3}, {"shells", 3}}})}});
  EXPECT_TRUE(shows(*node("list_award"), "images/icon/eco/icon_energy.png"));
  EXPECT_FALSE(shows(*node("list_award"), "images/icon/zuanshi3.png"));
}

TEST_F(AwardWindowsTest, MoneyIsNamedByItsTypeOrByAField) {
  const std::vector<std::pair<Value, Reward>> cases{
      {{{"table_id", -1}, {"type", "mana"}, {"item_num", 50}}, {MANA_ICON, 50}},
      {{{"table_id", -1}, {"mana", 50}}, {MANA_ICON, 50}},
      {{{"crystal", 7}, {"item_num", 7}}, {CRYSTAL_ICON, 7}},
      {{{"table_id", -1}, {"item_num", 7}}, {CRYSTAL_ICON, 7}},
      {{{"table_id", ticket}, {"item_num", 2}, {"exp", 4}}, {ticket, 2}}};
  for (const auto& [entry, expected] : cases) {
    const Reward reward = rewardsOf(Value::list({entry})).at(0);
    EXPECT_EQ(reward.id, expected.id) << toJson(entry);
    EXPECT_EQ(reward.count, expected.count) << toJson(entry);
  }
}

TEST_F(AwardWindowsTest, OfALongListOnlyWhatIsSeenIsBuilt) {
  open("alert_award", {{"awards", tickets(20'000)}});
  tap("skip");
  const Ref<ListView> list = node("list_award").as<ListView>();
  EXPECT_LE(list->content().children().size(), 5u);
  EXPECT_TRUE(list->shown(19'999)->isShown());
  EXPECT_EQ(list->shown(19'999)->find("text").as<Label>()->text(), "Sweep ticket X 20,000");
  open("common_award", {{"awards", tickets(20'000)}});
  EXPECT_LE(node("item_container")->children().size(), 20u);
}

}  // namespace
}  // namespace vyn
