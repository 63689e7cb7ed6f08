#include "base/tables/item.h"
#include "engine/scene/input.h"
#include "game/ui/dialogs/board.h"
#include "game/ui/dialogs/claim_list.h"
#include "game/ui/dialogs/count_dialog.h"
#include "game/ui/dialogs/exchange_shop.h"
#include "game/ui/rewards/reward_rule_window.h"
#include "game/ui/window.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

struct PrizeTable : ConfigTable {
  Column<int> range{this, "range"};
  Bands bands{&range};
  PrizeTable() { parse("test_prize"); }
};

class PrizeRuleWindow : public RewardRuleWindow {
  void layout(const Value& params) override {
    const PrizeTable table;
    auto prizes = [](int id) { return std::vector<Reward>{{50001013, 10 - id}}; };
    addOwnRank("You are 5th.", prizes(table.bands.getID(params["rank"].toInt())));
    addBands(table.bands, prizes, {.max = 3, .ownRank = params["rank"].toInt()});
  }
};
WINDOW(PrizeRuleWindow)

class Dialogs : public PlayedGame {
 protected:
  Dialogs() {
    const std::string folder = freshTestFolder();
    std::vector<std::string> folders = files().searchFolders();
    folders.insert(folders.begin(), folder);
    files().setSearchFolders(folders);
    writeFile(folder + "tables/test/extra/window.test.tsv",
              "win_name\tclass\tres\tkind\n"
              "stall\tBaseWindow\twindows/dialogs/exchange_shop\tdialog\n"
              "milestones\tBaseWindow\twindows/dialogs/claim_list\tdialog\n"
              "prizes\tPrizeRuleWindow\twindows/messages/rule\tdialog\n");
    writeFile(folder + "tables/test/extra/test_prize.tsv", "id\trange\n1\t1\n2\t2\n3\t10\n4\t50\n");
    logIn();
  }

  std::string typed() { return node("count/count").as<EditBox>()->text(); }
  std::string takeToast() {
    const std::string message = isOpen("toast") ? text("toast/message") : "";
    closeWindow("toast", {.immediately = true});
    return message;
  }
  // Gives a node of a cell a name by which it can be tapped.
  std::string inCell(const char* cell, const char* name) {
    const std::string unique = std::string(cell) + "_" + name;
    if (Ref<Node> found = node(cell)->find(name)) found->setName(unique);
    return unique;
  }

  ExchangeShop stall() {
    return {.goods = [this] { return goods; },
            .money = "stamp",
            .balance = [this] { return Value(coins); },
            .buy =
                [this](const Goods& wanted, int count, Done done) {
                  if (isRefused) return done(error::ERROR);
                  coins -= wanted.price * count;
                  goods[static_cast<size_t>(wanted.id - 1)].bought += count;
                  done();
                }};
  }

  static constexpr int ticket = 50001013;
  std::vector<Goods> goods{{.id = 1, .reward = {ticket, 5}, .price = 30, .limit = 2},
                           {.id = 2, .reward = {ticket, 1}, .price = 50}};
  int64_t coins = 100;
  bool isRefused = false;
};

TEST_F(Dialogs, ACountStaysBetweenItsBoundsAndPricesFollow) {
  std::vector<int> chosen;
  askCount(*owner, {.item = ticket, .max = [] { return 3; }, .price = 20},
           [&](int count) { chosen.push_back(count); });
  passTime(0.5);
  EXPECT_EQ(text("price"), "20");
  tap("plus");
  EXPECT_EQ(text("price"), "40");
  tap("max");
  EXPECT_EQ(typed(), "3");
  EXPECT_FALSE(node("plus").as<Button>()->isEnabled());
  tap("minus");
  tap("ok");
  EXPECT_EQ(chosen, std::vector{2});
}

TEST_F(Dialogs, ATypedCountIsBroughtIntoItsRange) {
  askCount(*owner, {.start = 10, .min = 10, .step = 5, .max = 52}, [](int) {});
  passTime(0.5);
  for (auto [written, shown] :
       {std::pair("27", "25"), {"9999999", "50"}, {"3", "10"}, {"-20", "10"}, {"x", "10"}}) {
    const Ref<EditBox> box = node("count/count").as<EditBox>();
    box->setText("");
    box->edit();
    for (const char* letter = written; *letter; ++letter) input().textEntered({letter, 1});
    input().edit(nullptr);
    EXPECT_EQ(typed(), shown) << written;
  }
}

TEST_F(Dialogs, AnImpossibleCountIsExplainedAndNeverChosen) {
  int64_t max = 4;
  std::string refusal = "The bag is full";
  askCount(*owner, {.max = [&] { return max; }, .refusal = [&](int) { return refusal; }},
           [](int) { ADD_FAILURE(); });
  passTime(0.5);
  tap("ok");
  EXPECT_EQ(takeToast(), "The bag is full");
  refusal.clear();
  max = -2;
  tap("ok");
  EXPECT_EQ(takeToast(), "Choose at least one.");
  EXPECT_EQ(typed(), "0");
}

TEST_F(Dialogs, NoMoreCanBeBoughtThanTheBagHasRoomFor) {
  Backpack& bag = selfPlayer().getBackpack();
  const auto leave = [&](int room) {
    bag.setItemNumByID(ticket, tables::item->stack(ticket) - room);
    passTime(0.1);
  };
  leave(25);
  askCount(*owner, {.item = ticket, .each = 10, .price = 20}, [](int) { ADD_FAILURE(); });
  passTime(0.5);
  tap("max");
  EXPECT_EQ(typed(), "2");
  leave(9);
  EXPECT_EQ(typed(), "0") << "the bag has changed while the dialog was open";
  tap("ok");
  EXPECT_EQ(takeToast(), "Your bag holds no more of this.");
  leave(0);
  selfPlayer().crystal = 0;
  ExchangeShop shop = stall();
  shop.money = "crystal";
  offerGoods(*open("stall"), shop, 1);
  EXPECT_EQ(takeToast(), "Your bag holds no more of this.")
      << "a full bag is reported before missing crystals";
}

TEST_F(Dialogs, AShopAsksBuysAndRunsOut) {
  showExchangeShop(*open("stall"), stall());
  for (int purchase = 0; purchase < 2; ++purchase) {
    tap(inCell("cell_1", "buy"));
    EXPECT_THAT(text("common_alert/text"),
                testing::HasSubstr("Spend 30 stamps on Sweep ticket x5?"));
    tap("common_alert/right");
  }
  EXPECT_EQ(text("balance"), "40");
  EXPECT_EQ(text(inCell("cell_1", "limit")), "Bought 2/2");
  EXPECT_FALSE(node(inCell("cell_1", "buy")).as<Button>()->isEnabled());
  tap(inCell("cell_2", "buy"));
  EXPECT_EQ(takeToast(), "You can't afford that yet.");
}

TEST_F(Dialogs, AShopChecksInItsOwnOrderAndOnlyInItsTime) {
  const int64_t now = serverTime().getServerTime();
  const Ref<BaseWindow> window = open("stall");
  ExchangeShop shop = stall();
  shop.steps = {ExchangeShop::InPeriod, ExchangeShop::Question, ExchangeShop::Affordable};
  for (auto [period, refusal] : {std::pair(Period{now + 1, now + 9}, "This hasn't begun yet."),
                                 {Period{now - 9, now}, "This is over."},
                                 {Period{now, now + 9}, ""}}) {
    shop.period = period;
    offerGoods(*window, shop, 2);
    EXPECT_EQ(takeToast(), refusal);
  }
  passTime(0.5);
  coins = 49;
  tap("common_alert/right");
  EXPECT_EQ(takeToast(), "You can't afford that yet.");
}

TEST_F(Dialogs, AShopsCountDialogStaysUntilThePurchaseIsMade) {
  ExchangeShop shop = stall();
  shop.steps = {ExchangeShop::Count};
  showExchangeShop(*open("stall"), shop);
  tap(inCell("cell_1", "buy"));
  tap("max");
  EXPECT_EQ(typed(), "2") << "the limit allows fewer than the money";
  isRefused = true;
  tap("ok");
  EXPECT_TRUE(isOpen("count"));
  isRefused = false;
  tap("ok");
  EXPECT_FALSE(isOpen("count"));
  EXPECT_EQ(text("balance"), "40");
}

TEST_F(Dialogs, OnlyWhatIsReachedCanBeClaimedAndOnlyOnce) {
  std::vector<Claim> rows{{1, "Far", 3, 10}, {2, "Near", 3, 3}};
  showClaims(*open("milestones"), {.rows = [&] { return rows; },
                                   .claim =
                                       [&](const Claim& row, Done done) {
                                         rows[static_cast<size_t>(row.id - 1)].isClaimed = true;
                                         done();
                                       },
                                   .notYetTip = "TIP",
                                   .readyFirst = true});
  EXPECT_EQ(text(inCell("cell_2", "progress")), "3/10");
  tap(inCell("cell_2", "claim"));
  EXPECT_EQ(takeToast(), "Note");
  tap(inCell("cell_1", "claim"));
  EXPECT_FALSE(rows[0].isClaimed);
  EXPECT_EQ(text(inCell("cell_2", "claim")), "Claimed");
  EXPECT_FALSE(node(inCell("cell_2", "claim")).as<Button>()->isEnabled());
}

TEST_F(Dialogs, ABoardReturnsTheChoiceInOrderAndDropsTheOldest) {
  std::vector<int> made;
  openBoard(*owner, {.title = "EXCHANGE"},
            {.cells =
                 [] {
                   return std::vector<BoardCell>{{.id = 1, .max = 2}, {2}, {3}};
                 },
             .min = 2,
             .max = 2,
             .choose =
                 [&](const std::vector<int>& ids, Done done) {
                   made = ids;
                   done();
                 }});
  passTime(0.5);
  tap("cell_3");
  EXPECT_FALSE(node("button_1").as<Button>()->isEnabled());
  for (const char* cell : {"cell_2", "cell_1", "cell_1"}) tap(cell);
  tap("button_1");
  EXPECT_EQ(made, (std::vector{1, 1}));
  EXPECT_FALSE(node("button_1").as<Button>()->isEnabled()) << "the next choice starts empty";
}

TEST_F(Dialogs, AReadyWindowClosesWithoutItsAsker) {
  Ref<Node> asker = make<Node>();
  openShop(*asker, {.title = "EXCHANGE", .note = [&] { return std::to_string(coins); }}, stall());
  passTime(0.5);
  EXPECT_EQ(text("note"), "100");
  asker = {};
  tap(inCell("cell_1", "buy"));
  EXPECT_FALSE(isOpen("common_alert"));
  withWindow<ReadyWindow>("exchange_shop", [](ReadyWindow& shop) { shop.showState(); });
  passTime(0.5);
  EXPECT_FALSE(isOpen("exchange_shop"));
}

TEST_F(Dialogs, RulesShowTheBandsAndTheirRewardsExplainThemselves) {
  open("prizes", {{"rank", 5}});
  passTime(0.1);
  std::vector<std::string> titles;
  for (const Ref<Node>& row : node("detail_container").as<ListView>()->content().children()) {
    const Ref<BaseNode> band = row.as<BaseNode>();
    if (!band) continue;
    titles.push_back(band->label("title")->text() + (band->node("ground")->visible() ? "" : "*"));
  }
  EXPECT_THAT(titles, testing::ElementsAre("*", "Rank 1", "Rank 2", "Ranks 3 to 10*"));
  input().touchBegan(1, node("reward_1")->worldBounds().middle());
  EXPECT_TRUE(isOpen("new_item_tips"));
  input().touchCancelled(1);
}

TEST_F(GameTest, AnAlertCallsBackOnce) {
  std::string answers;
  open("alert", {{"message", Value::list({"Go on?"})},
                 {"callback", [&](const Value& yes) { answers += yes ? "yes" : "no"; }}});
  tap("no");
  EXPECT_EQ(answers, "no");
  EXPECT_FALSE(isOpen("alert"));
}

TEST_F(Dialogs, RulesHaveAParagraphForEachLine) {
  open("go_hiking_rule",
       {{"title_name", "TIP"}, {"rule", "NETWORK_DELAY"}, {"giftIds", Value::list({1, 2})}});
  passTime(0.1);
  EXPECT_EQ(text("title_text"), "Note");
  EXPECT_EQ(node("detail_container")->children()[0]->children().size(), 4u);
}

}  // namespace
}  // namespace vyn
