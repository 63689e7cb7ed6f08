#include "engine/scene/layout.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/core/fence.h"
#include "engine/graphics/picture_file.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"
#include "engine/widgets/check_box.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/slider.h"
#include "tests/engine/picture_folder.h"

namespace engine {
namespace {

class LayoutTest : public PictureFolder {};

TEST_F(LayoutTest, BuildsTheTreeOfTheIndents) {
  write("arena", R"(
# A comment
node background size 600,400
  node frame size 100%,50%-20 z 3 tag 7    # another
    node corner anchor 1,1
  text title$Text$shadow "Say \"hi\"\n#1" font 28 color #ff800080 at 50%,100%-40 scale 2 rotate 45

node second at 1, 2 hidden opacity 128 scale -1,1
)");
  Ref<Node> root = loadLayout("arena");
  EXPECT_EQ(root->contentSize(), (Size{600, 400}));
  EXPECT_EQ(root->children().size(), 2u);

  Ref<Node> background = root->childByName("background");
  Ref<Node> frame = background->childByName("frame");
  EXPECT_EQ(frame->contentSize(), (Size{600, 180}));
  EXPECT_EQ(frame->z(), 3);
  EXPECT_EQ(frame->tag(), 7);
  EXPECT_EQ(frame->childByName("corner")->position(), (Point{600, 180}));

  Ref<Label> title = background->childByName("title$Text$shadow").as<Label>();
  EXPECT_EQ(title->text(), "Say \"hi\"\n#1");
  EXPECT_EQ(title->fontSize(), 28);
  EXPECT_EQ(title->color(), (Color{255, 128, 0, 128}));
  EXPECT_EQ(title->position(), (Point{300, 360}));
  EXPECT_EQ(title->scaleY(), 2);
  EXPECT_EQ(title->rotation(), 45);

  Ref<Node> second = root->childByName("second");
  EXPECT_EQ(second->position(), (Point{1, 2}));
  EXPECT_FALSE(second->visible());
  EXPECT_EQ(second->opacity(), 128);
  EXPECT_EQ(second->scaleX(), -1);
  EXPECT_EQ(second->scaleY(), 1);
}

TEST_F(LayoutTest, ReportsEachErrorWithItsPlaceAndBuildsTheRest) {
  struct Case {
    const char *line, *message;
  };
  const Case cases[] = {
      {"nod x", "unknown kind of node \"nod\""},
      {"node", "a name has to follow the kind of node"},
      {"text \"Hello\"", "a name has to follow the kind of node"},
      {"node x \"Hello\"", "the kind node takes no text"},
      {"node x sise 1,2", "unknown setting \"sise\""},
      {"node x size 20", "size expects one more value after a comma, but nothing is there"},
      {"node x size 20 z 3", "size expects one more value after a comma, not \"z\""},
      {"node x at 5%%,1", "at expects lengths such as 20, 50% or 100%-20, not \"5%%\""},
      {"node x rotate much", "rotate expects a number, not \"much\""},
      {"node x opacity 256", "opacity expects a whole number from 0 to 255, not \"256\""},
      {"node x color red", "color expects a color such as #ff8800, not \"red\""},
      {"text x \"a", "a closing quote at the end of its text"},
      {"text x face a.ttf", "face expects a text in quotes, not \"a.ttf\""},
      {"text x \"a\" align up", "align expects one of left, center, right, not \"up\""},
      {"include x \"nowhere\"", "the layout nowhere is missing"},
      {"include x \"bad\"", "layout bad includes itself"},
  };
  for (const Case& each : cases) {
    forgetLayouts();
    write("bad", std::string("node first\n") + each.line + "\n  node below\nnode last\n");
    std::vector<std::string> messages;
    onError([&](const std::string& sentence, const std::string&) { messages.push_back(sentence); });
    testing::internal::CaptureStderr();
    Ref<Node> root = loadLayout("bad");
    testing::internal::GetCapturedStderr();
    onError({});
    EXPECT_EQ(messages.size(), 1u) << each.line;
    EXPECT_EQ(messages.front(), std::string("bad:2: ") + each.message);
    EXPECT_TRUE(root->find("below") && root->find("last")) << each.line;
  }
}

TEST_F(LayoutTest, TranslatesKeysInTheLanguageOfTheMoment) {
  write("hello", R"(text title "@HELLO")");
  std::string language = "en";
  setLayoutTranslator([&](std::string_view key) { return language + " " + std::string(key); });
  EXPECT_EQ(loadLayout("hello")->find("title").as<Label>()->text(), "en HELLO");
  language = "tw";
  EXPECT_EQ(loadLayout("hello")->find("title").as<Label>()->text(), "tw HELLO");
}

TEST_F(LayoutTest, ShowsPicturesAndColors) {
  writeWhite("panel.png", 10, 20);
  write("panel", R"(
color dim color #00000096 size 100%,100%
  picture plain "panel.png"
  picture frame "panel.png" size 300,200 slice 4,8 flip_x)");
  Ref<Node> dim = loadLayout("panel")->childByName("dim");
  EXPECT_EQ(dim->contentSize(), director().designSize());
  EXPECT_EQ(dim->opacity(), 150);
  EXPECT_EQ(dim->childByName("plain")->contentSize(), (Size{10, 20}));
  EXPECT_EQ(dim->childByName("plain")->position(), (Point{640, 360}));
  EXPECT_TRUE(dim->childByName("frame").as<Sprite>()->flippedX());
}

TEST_F(LayoutTest, HoldsWhatPlayersTouch) {
  for (const char* name : {"go-normal", "go-selected", "tick_off", "tick_on", "bar_back",
                           "bar_fill", "bar_thumb", "well"}) {
    writePicture(folder_ / (std::string(name) + ".png"), {60, 20, std::vector<uint8_t>(4800, 255)});
  }
  write("touched", R"(
node window size 600,400
  button go "go" size 200,60 slice 20,8 disabled
  check tick "tick" on
  slider amount "bar" size 300,40 range 1,9 value 5
  edit name "well.png" size 300,40 slice 8 hint "Name" hint_color #888888 font 20 max 14 numbers
  scroll texts size 300,200 length 500
    node first at 0,100%
  list heroes size 300,200 horizontal columns 2)");
  const int before = errorCount();
  Ref<Node> window = loadLayout("touched");
  EXPECT_EQ(errorCount(), before);
  EXPECT_FALSE(window->find("go").as<Button>()->isEnabled());
  EXPECT_TRUE(window->find("tick").as<CheckBox>()->isOn());
  EXPECT_EQ(window->find("amount").as<Slider>()->value(), 5);
  EXPECT_EQ(window->find("name")->contentSize(), (Size{300, 40}));
  EXPECT_EQ(window->find("first")->position().y, 500);
  EXPECT_EQ(window->find("texts").as<ScrollView>()->lastPosition(), 300);
  EXPECT_EQ(window->find("heroes").as<ListView>()->direction(), Direction::Horizontal);
}

TEST_F(LayoutTest, PutsOneLayoutIntoAnother) {
  write("cell", "node container size 80,90\n  node icon");
  write("list", "node list size 400,400\n  include first \"cell\" anchor 1,0");
  Ref<Node> first = loadLayout("list")->find("first");
  EXPECT_EQ(first->contentSize(), (Size{80, 90}));
  EXPECT_EQ(first->position(), (Point{400, 0}));
  EXPECT_TRUE(first->find("icon"));
}

}  // namespace
}  // namespace engine
