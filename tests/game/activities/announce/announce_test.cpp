#include <gtest/gtest.h>

#include "engine/widgets/list_view.h"
#include "game/home/main_scene.h"
#include "names/mid.h"
#include "tests/fixtures/played_game.h"

namespace vyn {
namespace {

class AnnounceTest : public PlayedGame {
 protected:
  size_t rows() { return node("content_list").as<ListView>()->content().children().size(); }
};

TEST_F(AnnounceTest, NewsAreReadFromHome) {
  logIn();
  director().replaceScene(make<MainScene>());
  passTime(0.6);
  tap("main_scene_left/announce");
  EXPECT_TRUE(isOpen("announce"));
  tap("announce/close_btn");

  server.on(mid::LOAD_ANNOUNCE, {{"contents", Value::list()}});
  tap("main_scene_left/announce");
  EXPECT_FALSE(isOpen("announce"));
  EXPECT_EQ(text("toast/message"), "No news today.");
}

TEST_F(AnnounceTest, EachPieceWithATitleHasATabAndAPage) {
  const Value untitled = {{"contents", Value::list({"lost"})}};
  const Value empty = {{"title", "Soon"}};
  const Value full = {{"title", "Now"},
                      {"url", "http://server/board.png"},
                      {"contents", Value::list({"one", "two"})}};
  open("announce", {{"contents", Value::list({untitled, empty, full})}});
  EXPECT_EQ(node("tabs")->children().size(), 2u);
  EXPECT_EQ(rows(), 3u) << "the first with a text, its picture on top";
  tap("1");
  EXPECT_EQ(rows(), 0u);
  tap("2");
  EXPECT_EQ(rows(), 3u);
}

}  // namespace
}  // namespace vyn
