#include "base/data/config_table.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <filesystem>

#include "base/data/bands.h"
#include "engine/core/fence.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace vyn {
namespace {
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Tables that a test writes itself.
class ConfigTableTest : public testing::Test {
 protected:
  ConfigTableTest() {
    engine::files().setSearchFolders({folder_});
    engine::onError(
        [this](const std::string& sentence, const std::string&) { mistakes_.push_back(sentence); });
  }
  ~ConfigTableTest() override {
    engine::onError(nullptr);
    engine::endRun();
  }

  void write(const std::string& name, const std::string& text) {
    ASSERT_TRUE(engine::writeFile(folder_ + "tables/" + name, text));
  }

  std::vector<std::string> mistakes_;

 private:
  std::string folder_ = engine::freshTestFolder();
};

struct FruitTable : ConfigTable {
  Column<int> price{this, "price", 7};
  Column<std::string> name{this, "name", "?"};
  Column<std::string> rhyme{this, "rhyme", lines};
  Column<double> weight{this, "weight", 1, dividedBy<10000>};
  Column<bool> sweet{this, "sweet"};
  Column<std::vector<int>> seeds{this, "seeds"};
  Column<std::vector<int>> days{this, "days", {}, separatedBy<','>};
  Column<std::vector<std::vector<int>>> boxes{this, "boxes"};
  Column<std::optional<int>> rank{this, "rank"};
  Column<engine::Color> color{this, "color"};
  NumberedColumn<int> team{this, "team", 2};
  Index<bool> bySweetness{&sweet};
  FruitTable() { parse("fruit"); }
};

constexpr const char* fruits =
    "# What the garden grows\n"
    "id\tname\tprice\trhyme\tweight\tsweet\tseeds\tdays\tboxes\trank\tcolor\tteam1\tteam2\n"
    "12\tapple\t3\tred::round|good\t2500\t1\t1|x||3\t4,5\t1,2|3\t4\tff000080\t8\t9\n"
    "\n"
    "7\tplum\t\t\t\t2\t\t\t\t\t\t\t\n"
    "9\tpear";

TEST_F(ConfigTableTest, CellsReadAsTheirColumnSays) {
  write("fruit.tsv", fruits);
  FruitTable table;
  EXPECT_EQ(table.price(12), 3);
  EXPECT_EQ(table.rhyme(12), "red\nround\ngood");
  EXPECT_EQ(table.weight(12), 0.25);
  EXPECT_TRUE(table.sweet(12));
  EXPECT_THAT(table.seeds(12), ElementsAre(1, 3));
  EXPECT_THAT(table.days(12), ElementsAre(4, 5));
  EXPECT_THAT(table.boxes(12), ElementsAre(ElementsAre(1, 2), ElementsAre(3)));
  EXPECT_EQ(table.rank(12), 4);
  EXPECT_EQ(table.color(12), (engine::Color{255, 0, 0, 128}));
  EXPECT_EQ(table.team(12, 2), 9);
  EXPECT_THAT(table.ids(), ElementsAre(12, 7, 9));
  EXPECT_THAT(table.bySweetness(false), ElementsAre(7, 9));
  EXPECT_THAT(mistakes_, IsEmpty());
}

TEST_F(ConfigTableTest, WhatIsMissingReadsAsTheDefault) {
  write("fruit.tsv", fruits);
  FruitTable table;
  // An empty cell, a cell that the line leaves out, and a row that isn't there.
  for (int id : {7, 9, 1000}) {
    EXPECT_EQ(table.price(id), 7) << id;
    EXPECT_EQ(table.weight(id), 1) << id;
    EXPECT_FALSE(table.sweet(id)) << id;
    EXPECT_FALSE(table.rank(id)) << id;
    EXPECT_THAT(table.seeds(id), IsEmpty()) << id;
    EXPECT_EQ(table.team(id, 1), 0) << id;
  }
  EXPECT_EQ(table.name(1000), "?");
  EXPECT_EQ(table.team(12, 3), 0);
  EXPECT_FALSE(table.has(1000));
}

TEST_F(ConfigTableTest, ALaterRowReplacesTheColumnsOfItsFile) {
  write("fruit.tsv", "id\tname\tprice\tsweet\n1\tapple\t3\t1\n2\tplum\t4\t1\n2\tmirabelle\t\t\n");
  write("shop/fruit.tsv", "id\tprice\n1\t5\n3\t6\n");
  FruitTable table;
  EXPECT_EQ(table.name(2), "mirabelle");
  EXPECT_EQ(table.price(2), 7);
  EXPECT_FALSE(table.sweet(2));
  EXPECT_EQ(table.name(1), "apple");
  EXPECT_EQ(table.price(1), 5);
  EXPECT_EQ(table.price(3), 6);
  EXPECT_THAT(table.ids(), ElementsAre(1, 2, 2, 1, 3));
  EXPECT_EQ(table.size(), 3);
}

TEST_F(ConfigTableTest, ErrorsAreReportedWithTheirPlaceAndTheRestIsRead) {
  write("fruit.tsv",
        "id\tprice\n"
        "1\t3\n"
        "x\t4\n"
        "3\t5\t6\n"
        "4\tdear\n"
        "5\t6\r\n");
  write("fruit.second.tsv", "name\tprice\nfig\t3\n");
  write("shop/fruit.tsv", "price\tid\n7\n");
  FruitTable table;
  EXPECT_THAT(table.ids(), ElementsAre(1, 4, 5));
  EXPECT_EQ(table.price(4), 7);
  EXPECT_EQ(table.price(5), 6);
  EXPECT_THAT(mistakes_,
              ElementsAre("tables/fruit.tsv, line 4 has 3 cells for 2 columns",
                          "tables/fruit.second.tsv, line 1 has no column 'id'",
                          "tables/fruit.tsv, line 3: 'x' isn't a valid value for 'id'",
                          "tables/shop/fruit.tsv, line 2: '' isn't a valid value for 'id'",
                          "tables/fruit.tsv, line 5: 'dear' isn't a valid value for 'price'"));
}

TEST_F(ConfigTableTest, ATableMayReadOneFileAfterAnotherUnderItsOwnNames) {
  struct StageTable : ConfigTable {
    Column<int> kind{this, "kind"}, floor{this, "floor"};
    StageTable() {
      parse("stage");
      parse("tower", "stage", {{"kind", "floor"}});
    }
  };
  write("stage.tsv", "id\tkind\n1\t2\n");
  write("tower.tsv", "stage\tkind\n1\t9\n5\t8\n");
  StageTable table;
  EXPECT_EQ(table.kind(1), 2);
  EXPECT_EQ(table.floor(1), 9);
  EXPECT_EQ(table.floor(5), 8);
}

TEST_F(ConfigTableTest, RowsWithOneKeyCanBeGathered) {
  struct BoxTable : ConfigTable {
    Column<int> items{this, "item"};
    BoxTable() { parse("box", "box"); }
  };
  write("box.tsv", "box\titem\n7\t1\n8\t2\n7\t3\n");
  BoxTable table;
  EXPECT_THAT(table.items.all(7), ElementsAre(1, 3));
  EXPECT_THAT(table.items.all(9), IsEmpty());
}

TEST_F(ConfigTableTest, ARankFallsIntoItsBand) {
  struct RewardTable : ConfigTable {
    Column<int> range{this, "range"};
    Bands bands{&range};
    RewardTable() { parse("reward"); }
  };
  write("reward.tsv", "id\trange\n1\t1\n2\t3\n3\t10\n5\t50\n");
  RewardTable table;
  int expected[] = {1, 2, 2, 3, 3, 0};
  int ranks[] = {1, 2, 3, 4, 10, 11};
  for (int i = 0; i < 6; ++i) EXPECT_EQ(table.bands.getID(ranks[i]), expected[i]) << ranks[i];
  EXPECT_THAT(table.bands.range(1), Pair(1, 1));
  EXPECT_THAT(table.bands.range(3), Pair(4, 10));
  EXPECT_EQ(table.bands.count(), 3);
}

struct OnceTable : ConfigTable {
  static inline int built = 0;
  Column<int> value{this, "value"};
  OnceTable() {
    ++built;
    parse("once");
    refuseRepeats("twice: %s");
  }
};
constinit Lazy<OnceTable> once;

TEST_F(ConfigTableTest, IsReadAtFirstUseAndTriedAgainAfterAFailure) {
  auto failure = [] {
    try {
      once->value(1);
    } catch (const Error& error) {
      return std::string(error.what());
    }
    return std::string();
  };
  OnceTable::built = 0;
  EXPECT_EQ(failure(), "the table 'once' is missing");
  write("once.tsv", "id\tvalue\n1\t5\n2\t6\n1\t7\n");
  EXPECT_EQ(once->value(1), 5);
  EXPECT_THAT(once->ids(), ElementsAre(1, 2));
  EXPECT_THAT(mistakes_, ElementsAre("twice: 1"));
  EXPECT_EQ(OnceTable::built, 2);
  engine::endRun();
  EXPECT_FALSE(once.built());
}

}  // namespace
}  // namespace vyn
