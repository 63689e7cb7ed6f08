#include "game/ui/rewards/item_desc.h"

#include "names/ItemType.h"
#include "tests/fakes/custom_tables.h"

namespace vyn {
namespace {

using ItemDescTest = CustomTables;

TEST_F(ItemDescTest, ItemsSayWhatTheyAreFor) {
  write("misc", "key value\npartner_table_init_id 100\n");
  write("attr", "id name\n4 Strength\n5 Attack\n");
  write("partner", "id name ini_star\n101 Wren 2\n");
  write("super_partner", "id name\n7 Titan\n");
  for (const char* others : {"pet", "monster", "activity_partner"}) write(others, "id\n");
  write("translation",
        "name translation\n"
        "BACKPACK_STONE_DESC %d-call-%s-(%s)\n"
        "BACKPACK_SUPER_STONE_DESC call-%s\n"
        "FRAGMENT_DESC1 %d-make-%s\n"
        "EFFECT_HERO For\n"
        "COLON :\n");
  struct {
    int type;
    std::string cells, text;
  } items[] = {{ItemType::EQUIPMENT, "First Second 5 12 12 ~ ~ ~", "First"},
               {ItemType::EQUIPMENT, "~ Second 5 12 12 ~ ~ ~", "Second"},
               {ItemType::EQUIPMENT, "~ ~ 5|4 12|0.5 1|1 ~ ~ ~", "Strength+0.5\nAttack+12"},
               {ItemType::STONE, "~ ~ ~ ~ ~ 101 ~ ~", "30-call-Wren-(Wren)"},
               {ItemType::STONE, "~ ~ ~ ~ ~ 7 ~ ~", "call-Titan"},
               {ItemType::REEL_FRAGMENT, "~ ~ ~ ~ ~ ~ 20 1", "20-make-Item1"},
               {ItemType::BOOK, "~ ~ ~ ~ ~ ~ ~ ~", "For:"},
               {ItemType::CONSUMABLES, "~ ~ ~ ~ ~ ~ ~ ~", ""}};
  std::string table =
      "id name type desc1 desc2 attr_ids attr_values attr_battle partner_id item_num "
      "compose_item\n";
  int id = 0;
  for (const auto& item : items) {
    const std::string number = std::to_string(++id);
    table += number + " Item" + number + " " + std::to_string(item.type) + " " + item.cells + "\n";
  }
  write("item", table);
  id = 0;
  for (const auto& item : items) EXPECT_EQ(getItemDesc(++id), item.text) << id;
  EXPECT_EQ(getItemDesc(99), "");
}

}  // namespace
}  // namespace vyn
