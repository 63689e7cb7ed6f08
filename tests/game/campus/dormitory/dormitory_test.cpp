#include "engine/scene/input.h"
#include "game/campus/dormitory/dorm.h"
#include "game/campus/dormitory/room_view/room_item.h"
#include "game/state/hero/hero.h"
#include "game/state/hero/teams/teams.h"
#include "game/state/player/self_player.h"
#include "names/AttributeType.h"
#include "tests/fixtures/veteran_test.h"

namespace vyn {
namespace {
using namespace std::string_literals;

class DormitoryTest : public VeteranTest {
 protected:
  static const Value& savedFloor() { return model<Dorm>().houseDetail.record[0]; }
  // Drags one thing by this many cells of the floor, at any zoom.
  void dragCells(std::string_view place, RoomCoord cells) {
    drag(place, getPiexlPosition(cells, DormPanelType::Floor) *
                    node("centre_pos")->children()[0]->scaleX());
  }
};

TEST_F(DormitoryTest, AVeteranFurnishesARoomAndFindsItAfterARestart) {
  walkTo("floor_view");
  play("empty_room_1, furniture_btn, scroll[3]/icon_container, furniture_50160004");
  dragCells("circle", {-3, -2});
  play("confirm_btn, class_scroll[2]/container, scroll[3]/icon_container, furniture_50160013");
  dragCells("circle", {-2, -1});
  play("all_select_icon, scroll[2]/icon_container, furniture_50160002, flip_btn, save_btn");
  play("owner_touch_btn, list[1]/face, sure_btn, common_alert/right, type edit_container Snug");
  const Value saved = savedFloor();
  EXPECT_EQ(saved["50160004#4#5#0"].text(), "50160004#4#5#0|50160013#1#1#0");
  EXPECT_TRUE(saved.has("50160002#7#7#1"));
  const int64_t heroID = model<Dorm>().houseInfo.partner_infos[0]["partner_id"].integer();
  auto growth = [heroID] {
    return selfPlayer().getHeroByID(heroID)->getHouseAttrGrowthByType(AttributeType::STRENGTH);
  };
  EXPECT_DOUBLE_EQ(growth(), 0.005);

  restart();
  walkTo("floor_view");
  play("full_room_1");
  EXPECT_EQ(savedFloor(), saved);
  EXPECT_EQ(text("comfort_txt"), "170");
  EXPECT_EQ(text("dorm_room/name_txt"), "Snug");
  EXPECT_DOUBLE_EQ(growth(), 0.005);
  play("owner_touch_btn");
  EXPECT_FALSE(isOpen("dorm_room_select_hero"));
}

TEST_F(DormitoryTest, EscapeAsksBeforeItDropsWhatWasFurnished) {
  walkTo("dorm_room");
  play("furniture_btn, scroll[2]/icon_container");
  input().keyPressed(Key::Back);
  play("wait 1, common_alert/left");
  EXPECT_TRUE(isShown("save_btn"));
  input().keyPressed(Key::Back);
  play("wait 1, common_alert/right");
  EXPECT_TRUE(isShown("furniture_btn"));
  play("furniture_btn");
  input().keyPressed(Key::Back);
  play("wait 1");
  EXPECT_TRUE(isShown("furniture_btn")) << "nothing was changed since";
}

TEST_F(DormitoryTest, APieceThatTheServerRefusesIsSelected) {
  walkTo("dorm_room");
  play("furniture_btn, scroll[2]/icon_container");
  const Value bag = player()["items"];
  player().set("items", Value::list());
  play("save_btn");
  player().set("items", bag);
  EXPECT_TRUE(isShown("circle"));
  play("wait 3, delete_btn, save_btn");
  EXPECT_TRUE(isShown("furniture_btn"));
}

TEST_F(DormitoryTest, AResidentIsCarriedToBedAndPulledOutAgain) {
  walkTo("dorm_room.villa");
  play("owner_touch_btn, list[2]/face, sure_btn, common_alert/right");
  const Ref<Node> wren = node("resident_11001001");
  const RoomCoord at = wren->parent()->parent().as<DormRoomItem>()->attrs().coord;
  dragCells("resident_11001001", {10 - at.x, 10 - at.y});
  ASSERT_FALSE(wren->isShown());
  dragCells("furniture_50160002", {-8, -8});
  EXPECT_TRUE(wren->isShown());
}

TEST_F(DormitoryTest, AnExpansionEndsByTheServersClock) {
  walkTo("dorm_room_expand");
  play("sure_btn, until dorm_room_expand_wating 12, wait 1, sleep 5h, wait 4");
  EXPECT_FALSE(isOpen("dorm_room_expand_wating"));
  EXPECT_EQ(model<Dorm>().houseSize, (AreaSize{17, 17, 6}));
}

TEST_F(DormitoryTest, FurnitureIsMadeFromScrapsAndMaterials) {
  walkTo("produce_confirm");
  play("btn_ok");
  EXPECT_LT(selfPlayer().glue, 60);
}

TEST_F(DormitoryTest, TheBoardAndTheHeartsComePageByPage) {
  walkTo("dorm_message_board");
  EXPECT_TRUE(isShown("scroll[1]/best"));
  play("next_comment, next_comment");
  EXPECT_EQ(text("page_txt"), "3/3");
  for (int left = 3; left > 0; --left) play("scroll[1]/btn_del, common_alert/right");
  EXPECT_EQ(text("page_txt"), "2/2");

  walkTo("dorm_praise");
  for (int i = 0; i < 6; ++i) drag("dorm_praise/list", {0, 400});
  EXPECT_GT(model<Dorm>().praiseList.size(), 10u);
}

TEST_F(DormitoryTest, GuestsOfARoomDontRepeatEachOther) {
  for (const char* board : {"dorm_message_board", "dorm_message_board.visit"}) {
    walkTo(board);
    std::set<std::string> said;
    for (const char* guest : {"scroll[1]", "scroll[2]", "scroll[3]"}) {
      said.insert(text(guest + "/text_content"s));
    }
    EXPECT_EQ(said.size(), 3u) << board;
  }
}

TEST_F(DormitoryTest, ARingLiftsAPieceOffItsTableAndTheNextTapPutsItDown) {
  walkTo("dorm_room");
  play("furniture_btn, furniture_50160013");
  dragCells("circle", {3, -3});
  play("furniture_50160011");
  dragCells("circle", {-1, 0});
  play("save_btn");
  EXPECT_TRUE(savedFloor().has("50160013#10#4#0")) << toJson(savedFloor());
  EXPECT_TRUE(savedFloor().has("50160011#11#2#0"));
}

TEST_F(DormitoryTest, UnknownFurnitureOutlastsAnEditAndTheServersCheck) {
  const std::string tree = "50160011#12#2#0", root = "77#1#1#0", onIt = root + "|50160013#1#1#0";
  Value& floor = player().edit("houses").edit(size_t{2}).edit("record").edit(size_t{0});
  floor.set(root, onIt).set(onIt, "").set("junk", "junk").set(tree + "|78#2#1#0", tree);
  walkTo("dorm_room");
  play("furniture_btn, furniture_50160011");
  dragCells("circle", {-2, 0});
  play("save_btn");
  restart();
  walkTo("dorm_room");
  EXPECT_EQ(savedFloor()[root].text(), onIt);
  for (const std::string& key : {onIt, "junk"s, "50160011#10#2#0|78#2#1#0"s}) {
    EXPECT_TRUE(savedFloor().has(key)) << key << toJson(savedFloor());
  }
}

TEST_F(DormitoryTest, AHeroFetchedOutOfTheLoungeKeepsItsHours) {
  walkTo("dorm_room");
  const int64_t id = model<Dorm>().getLoungeHouseInfo()->partner_infos[0]["partner_id"].integer();
  const int64_t before = selfPlayer().getHeroByID(id)->getExp();
  play("owner_touch_btn, list[12]/face, sure_btn, common_alert/right");
  EXPECT_GT(selfPlayer().getHeroByID(id)->getExp(), before);
}

TEST_F(DormitoryTest, WhatTheDresserLacksIsMadeAndPutOn) {
  walkTo("item_compose.dresser");
  play("compose_btn, wait 2, dorm_equip_confirm/button");
  EXPECT_FALSE(isOpen("item_compose"));
  EXPECT_FALSE(node("pos2/green_plus"));
  EXPECT_FALSE(node("pos2/white_plus"));
}

TEST_F(DormitoryTest, AVisitFromTheRankingLeadsBackToIt) {
  walkTo("dorm.from_ranking");
  EXPECT_FALSE(model<Dorm>().isSelfDorm());
  play("dorm/close, rank_list[2]/visit_btn, dorm/close, new_rank_list/close");
  EXPECT_TRUE(model<Dorm>().isSelfDorm());
}

TEST_F(DormitoryTest, LeavingAVisitLeadsHome) {
  walkTo("dorm.visit");
  play("btn_normal, invisable_room_3");
  EXPECT_FALSE(isOpen("dorm_room"));
  play("floor_view/close, dorm/close");
  EXPECT_TRUE(isOpen("dorm"));
  EXPECT_TRUE(model<Dorm>().isSelfDorm());
}

TEST_F(DormitoryTest, TheFirstChosenHeroIsAtTheDresser) {
  walkTo("dorm_room_select_hero");
  std::vector<Ref<Hero>> heroes = selfPlayer().getHeros();
  std::ranges::sort(heroes, heroNormalSort);
  const Value before = model<Dorm>().houseInfo.partner_infos;
  const auto tapResident = [&](size_t place) {
    const auto hero = std::ranges::find(heroes, before[place]["partner_id"].integer(),
                                        [](const Ref<Hero>& one) { return one->getHeroID(); });
    tap(format("list[%d]/face", static_cast<int>(hero - heroes.begin()) + 1));
  };
  for (size_t place : {0, 1, 0}) tapResident(place);  // the first moves out, and in again
  play("sure_btn, @OK, wait 1");
  EXPECT_EQ(text("owner_name_txt"),
            selfPlayer().getHeroByID(before[2]["partner_id"].integer())->getName());
}

}  // namespace
}  // namespace vyn
