#include <gmock/gmock.h>

#include <cmath>
#include <map>

#include "base/models/events.h"
#include "base/tables/gift.h"
#include "base/tables/media.h"
#include "base/tables/translation.h"
#include "engine/files/paths.h"
#include "engine/graphics/picture_file.h"
#include "engine/widgets/list_view.h"
#include "game/state/player/self_player.h"
#include "game/ui/icons/item_icon.h"
#include "game/ui/rewards/reward.h"
#include "game/ui/rewards/reward_row.h"
#include "names/event.h"
#include "tests/game/ui/icons/icon_test.h"

namespace vyn {
namespace {

constexpr int ticket = 50001013;

// This many kinds, the last of which is a ticket.
Value kinds(int count) {
  Value awards = Value::list();
  for (int i = 1; i <= count; ++i) awards.add({{"table_id", ticket - count + i}, {"item_num", i}});
  return awards;
}

class AwardWindowsTest : public IconTest {
 protected:
  float scrolled() { return node("list_award").as<ListView>()->scrolled(); }
};

TEST_F(AwardWindowsTest, TheFirstTapOnlyShowsAllLinesAndTheNextOneCloses) {
  for (double watched : {0, 5}) {
    open("alert_award", {{"awards", kinds(9)}});
    EXPECT_FLOAT_EQ(scrolled(), 0);
    passTime(watched);
    tap("skip");
    EXPECT_TRUE(isOpen("alert_award")) << watched;
    EXPECT_FLOAT_EQ(scrolled(), 9 * 80 - 250);
    tap("close");
    EXPECT_FALSE(isOpen("alert_award")) << watched;
  }
}

TEST_F(AwardWindowsTest, NotifiesItsOpenerBeforeOtherListeners) {
  std::string diary;
  Ref<Object> owner = make<Object>();
  listen(event::ALERT_AWARD_CLOSE, *owner, [&](const Event&) { diary += "all"; });
  Ref<BaseWindow> window =
      open("alert_award",
           {{"awards", kinds(1)}, {"type", "march"}, {"callback", [&] { diary += "opener "; }}});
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

TEST_F(AwardWindowsTest, SaysWhatWasGained) {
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

TEST_F(AwardWindowsTest, AddsUpRewardsOfOneKind) {
  const Value tickets{{"table_id", ticket}, {"item_num", 2}};
  const Value pieces = Value(tickets).set("to_stone", true);
  const Value hero{{"table_id", 10001013}, {"item_num", 1}, {"is_partner", true}};
  open("alert_award",
       {{"awards", Value::list({tickets,
                                {{"table_id", -1}, {"type", "mana"}, {"item_num", 50}},
                                hero,
                                {{"table_id", -1}, {"energy", 5}},
                                pieces,
                                {{"table_id", -1}, {"is_partner", false}, {"mana", 7}},
                                hero,
                                tickets})}});
  tap("skip");
  node("list_award")->setContentSize({530, 1000});
  std::vector<std::string> texts;
  for (const Ref<Node>& line : node("list_award").as<ListView>()->content().children()) {
    texts.push_back(line->find("text").as<Label>()->text());
  }
  EXPECT_THAT(texts, testing::UnorderedElementsAre("Sweep ticket X 4", "X 57", "Juno Quill X 1",
                                                   "X 5", "Sweep ticket X 2", "Juno Quill X 1"));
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

TEST_F(AwardWindowsTest, CrystalsOfAGiftHaveTheirPicture) {
  selfPlayer().showRewards(listOf({{CRYSTAL_ICON, 200}}));
  EXPECT_TRUE(shows(*node("list_award"), "images/icon/eco/icon_crystal.png"));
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

// Windows distinguish kinds of money by their picture alone.
TEST_F(AwardWindowsTest, NoOtherMoneyLooksLikeTheStarsOfInscriptions) {
  for (const char* star : {"degree_cer", "graduate_cer", "patent_cer"}) {
    for (int money : tables::asset->ids()) {
      EXPECT_NE(tables::asset->icon(money), tables::ecoType->getEcoPath(star)) << money;
    }
  }
}

// The picture's colours at the small size that it has in a price.
std::vector<double> seenSmall(const std::string& picture) {
  constexpr int side = 20;
  const engine::Pixels pixels = engine::readPicture(picturesFolder() + ("/" + picture));
  std::vector<double> seen(side * side * 3);
  for (int y = 0; y < pixels.height; ++y) {
    for (int x = 0; x < pixels.width; ++x) {
      const uint8_t* pixel = &pixels.bytes[4 * static_cast<size_t>(y * pixels.width + x)];
      const int cell = y * side / pixels.height * side + x * side / pixels.width;
      const double share = 1.0 * side * side / (pixels.width * pixels.height);
      for (int part = 0; part < 3; ++part) {
        seen[static_cast<size_t>(3 * cell + part)] +=
            share * (pixel[part] - 220) / 255 * pixel[3] / 255;
      }
    }
  }
  return seen;
}

TEST_F(AwardWindowsTest, EachMoneyIsRecognisableAtASmallSize) {
  std::map<std::string, std::vector<double>> money;
  for (int id : tables::ecoType->ids()) money[tables::ecoType->getEcoPathByID(id)];
  for (int id : tables::asset->ids()) money[tables::asset->transparentIcon(id)];
  for (auto& [picture, seen] : money) seen = seenSmall(picture);
  for (auto one = money.begin(); one != money.end(); ++one) {
    for (auto other = std::next(one); other != money.end(); ++other) {
      double difference = 0;
      for (size_t i = 0; i < one->second.size(); ++i) {
        difference += std::pow(one->second[i] - other->second[i], 2);
      }
      EXPECT_GT(std::sqrt(difference / static_cast<double>(one->second.size())), 0.075)
          << one->first << " " << other->first;
    }
  }
}

TEST_F(AwardWindowsTest, ALongListBuildsOnlyItsVisibleLines) {
  open("alert_award", {{"awards", kinds(20'000)}});
  tap("skip");
  const Ref<ListView> list = node("list_award").as<ListView>();
  EXPECT_LE(list->content().children().size(), 5u);
  EXPECT_TRUE(list->shown(19'999)->isShown());
  EXPECT_EQ(list->shown(19'999)->find("text").as<Label>()->text(), "Sweep ticket X 20,000");
  open("common_award", {{"awards", kinds(20'000)}});
  EXPECT_LE(node("item_container")->children().size(), 20u);
  const Ref<Node> letter = make<Node>();
  showRewards(*letter, rewardsOf(kinds(20'000)));
  EXPECT_LE(letter->children().front()->children().size(), 40u);
}

}  // namespace
}  // namespace vyn
