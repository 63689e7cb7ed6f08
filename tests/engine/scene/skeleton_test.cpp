#include "engine/scene/skeleton.h"
#include "engine/files/paths.h"

#include <gtest/gtest.h>
#include <filesystem>

#include "engine/core/fence.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/graphics/picture_file.h"
#include "engine/graphics/screen.h"
#include "engine/scene/director.h"
#include "engine/scene/figure_prefetch.h"

namespace engine {
namespace {

// An upper and a lower arm, each 10 long, that hang on a body at 0,20.
constexpr const char* arms = R"({
  "bones": [{"name": "body", "at": [0, 20]},
            {"name": "upper", "in": "body", "scale": [2, 2]},
            {"name": "lower", "in": "upper", "at": [10, 0]}],
  "slots": [{"name": "hand", "bone": "lower", "picture": "open"},
            {"name": "sleeve", "bone": "upper", "picture": "cloth"}],
  "animations": {
    "wave": {"length": 2, "cycle": true,
      "bones": {"upper": {"turn": [[0, 0], [1, -90, "linear"]]}},
      "slots": {"hand": {"picture": [[0, "open"], [0.5, "fist"]], "alpha": [[0, 1], [1, 0, "step"]],
                         "depth": [[0, 0], [1.5, 2]]}},
      "events": [[1, "hit"], [0, "begin"]]},
    "jump": {"bones": {"body": {"move": [[0, 0, 0], [0.5, 0, 30, "out"], [1, 0, 0, "in"]],
                                "scale": [[0, 1], [1, 3, "linear"]]}}},
    "nod": {"length": 0.5, "events": [[0.5, "nodded"]]}
  }})";
constexpr const char* atlas = R"(
# parts of one picture
picture arms.png
open 0 0 8 4 0 2
fist 8 0 4 4 0 2
cloth 0 4 8 8 4 4
)";

class SkeletonTest : public testing::Test {
 protected:
  void SetUp() override {
    folder =
        (std::filesystem::temp_directory_path() / ("figures" + std::to_string(getpid()))).string() +
        "/";
    files().setSearchFolders({folder});
    write("arms.json", arms);
    write("arms.atlas", atlas);
    ASSERT_TRUE(
        writePicture(folder + "arms.png", {16, 16, std::vector<uint8_t>(16 * 16 * 4, 255)}));
    scene = make<Scene>();
    director().replaceScene(scene);
    director().advance(0);
  }
  void TearDown() override {
    scene = nullptr;
    endRun();
    std::filesystem::remove_all(folder);
  }
  void write(const std::string& name, const std::string& text) {
    ASSERT_TRUE(writeFile(folder + name, text));
  }
  Skeleton& figure(float scale = 1) {
    Skeleton& added = scene->add(make<Skeleton>("arms", scale));
    added.onEvent([this](const std::string& event) { log += event + " "; });
    added.onComplete([this] { log += "end "; });
    return added;
  }
  void advance(double seconds) { director().advance(seconds); }
  static void expectAt(Point point, float x, float y) { expectNear(point, {x, y}, 1e-3f); }
  static void expectNear(Point point, Point wanted, float tolerance) {
    EXPECT_NEAR(point.x, wanted.x, tolerance);
    EXPECT_NEAR(point.y, wanted.y, tolerance);
  }

  std::string folder, log;
  Ref<Scene> scene;
};

TEST_F(SkeletonTest, PrefetchedFiguresAreThoseOfTheFiles) {
  write("broken.json", "{");
  prefetchFigures({{"broken.json", "arms.atlas"}, {"arms.json", "arms.atlas"}});
  Skeleton& early = figure();
  EXPECT_EQ(early.animations(), (std::vector<std::string>{"jump", "nod", "wave"}));
  const int before = errorCount();
  scene->add(make<Skeleton>("broken.json", "arms.atlas", 1));
  EXPECT_EQ(errorCount(), before + 1);
}

TEST_F(SkeletonTest, BonesFollowTheirParents) {
  Skeleton& one = figure(0.5f);
  expectAt(one.bonePosition("lower"), 10, 10);  // (20 to the right, 20 up) at half the size
  expectAt(one.bonePosition("tail"), 0, 0);
  EXPECT_FALSE(one.hasBone("tail"));
  one.play("wave", true);
  advance(1);
  expectAt(one.bonePosition("lower"), 0, 20);  // a quarter turn against the clock: it points up
  one.updateTo(0.5);
  expectAt(one.bonePosition("lower"), 7.0711f, 17.0711f);
  one.setFlippedX(true);
  expectAt(one.bonePosition("lower"), -7.0711f, 17.0711f);
  advance(1.5);  // the cycle is closed: back at the first key
  expectAt(one.bonePosition("lower"), -10, 10);
}

TEST_F(SkeletonTest, MovesAndScalesKeepToTheirWay) {
  Skeleton& one = figure();
  one.play("jump", false);
  advance(0.25);
  expectAt(one.bonePosition("body"), 0, 42.5f);  // three quarters of the height in half of the time
  expectAt(one.bonePosition("lower"), 30, 42.5f);
  advance(5);
  expectAt(one.bonePosition("lower"), 60, 20);  // the last pose stays
  EXPECT_EQ(one.duration("jump"), 1);
  EXPECT_EQ(one.animations(), (std::vector<std::string>{"jump", "nod", "wave"}));
}

TEST_F(SkeletonTest, ASmoothWayHaltsOnlyWhereItTurnsBack) {
  write("way.json", R"({"bones": [{"name": "a"}], "animations": {"go": {"length": 4, "cycle": true,
      "bones": {"a": {"move": [[0.5, 0, 0], [1.5, 10, 5], [2.5, 20, 0], [3.5, 10, -5]]}}}}})");
  Skeleton& one = scene->add(make<Skeleton>("way.json", "arms.atlas", 1));
  one.play("go", true);
  auto at = [&](double time) {
    one.updateTo(time);
    return one.bonePosition("a");
  };
  auto speedAt = [&](double time) { return (at(time + 0.01) - at(time - 0.01)) * 50; };
  expectNear(speedAt(0.5), {0, 5}, 0.2f);
  expectNear(speedAt(1.5), {10, 0}, 0.2f);
  expectNear(speedAt(2.5), {0, -5}, 0.2f);
  expectNear(speedAt(3.5), {-10, 0}, 0.2f);
  expectNear(at(0), at(3.9999), 0.01f);  // it goes on into the next round
  EXPECT_LT(at(0).y, -1);
}

TEST_F(SkeletonTest, SlotsChangePictureOrderAndAlpha) {
  Skeleton& one = figure();
  one.play("wave", true);
  auto drawn = [&] {
    Canvas canvas({1280, 720});
    one.setPosition(100, 100);
    one.visit(canvas, {}, {});
    std::string parts;
    for (size_t i = 0; i < canvas.vertices().size(); i += 4) {
      const Vertex* corner = &canvas.vertices()[i];
      float width = (corner[1].at - corner[0].at).length();
      float height = (corner[2].at - corner[0].at).length();
      parts += height > 12 ? "cloth " : width > 12 ? "open " : "fist ";
    }
    return parts;
  };
  EXPECT_EQ(drawn(), "open cloth ");
  advance(0.6);
  EXPECT_EQ(drawn(), "fist cloth ");
  advance(0.6);
  EXPECT_EQ(drawn(), "cloth ");
  one.updateTo(1);
  EXPECT_EQ(one.figureBounds(), (Rect{-8, 12, 16, 16}));
}

TEST_F(SkeletonTest, CallsBackForEventsAndEndsInOrder) {
  Skeleton& one = figure();
  EXPECT_FALSE(one.play("dance", true));
  one.play("wave", false);
  one.queue("nod", true);
  advance(0.5);
  EXPECT_EQ(log, "begin ");
  advance(2.1);  // a long frame goes on into the next animation, and round it
  EXPECT_EQ(log, "begin hit end nodded end ");
  one.setTimeScale(10);
  one.pause();
  advance(1);
  one.resume();
  log.clear();
  advance(0.05);
  EXPECT_EQ(log, "nodded end ");
  one.clearTracks();
  advance(1);
  EXPECT_EQ(log, "nodded end ");
}

TEST_F(SkeletonTest, AHandlerThatStartsAnotherAnimationGetsNoOldEvents) {
  Skeleton& one = figure();
  one.play("wave", false);
  one.onEvent([&](const std::string& event) {
    log += event + " ";
    if (event != "hit") return;
    one.onComplete([this] { log += "jumped "; });
    one.play("jump", false);
  });
  advance(5);
  EXPECT_EQ(log, "begin hit ");
  advance(1);
  EXPECT_EQ(log, "begin hit jumped ");
}

TEST_F(SkeletonTest, AnimationsFlowIntoEachOtherAndLeaveTheirPose) {
  write("soft.json", R"({"like": "arms", "mix": 0.2,
                         "animations": {"snap": {"mix": 0, "length": 1}}})");
  Skeleton& one = scene->add(make<Skeleton>("soft.json", "arms.atlas", 1));
  one.play("jump", false);
  advance(0.5);
  expectAt(one.bonePosition("body"), 0, 50);
  // The usual way to change an animation. The new one still begins with the pose that was seen.
  one.setToSetupPose();
  one.clearTracks();
  one.play("nod", false);
  expectAt(one.bonePosition("body"), 0, 50);
  advance(0.1);
  expectAt(one.bonePosition("body"), 0, 35);
  advance(0.1);
  expectAt(one.bonePosition("body"), 0, 20);

  one.play("jump", false);
  one.updateTo(0.5);
  one.clearTracks();
  advance(1);
  expectAt(one.bonePosition("body"), 0, 50);
  one.setToSetupPose();
  expectAt(one.bonePosition("body"), 0, 20);

  one.play("jump", false);
  advance(0.5);
  one.play("snap", false);
  expectAt(one.bonePosition("body"), 0, 20);
}

TEST_F(SkeletonTest, ATranslucentFigureDoesNotShowWhatItsPartsHide) {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  std::unique_ptr<Screen> screen;
  try {
    screen = std::make_unique<Screen>(40, 40);
  } catch (const Error& error) {
    GTEST_SKIP() << error.what();
  }
  write("two.json",
        R"({"bones": [{"name": "a"}], "slots": [{"name": "behind", "bone": "a", "picture": "cloth"},
                                                            {"name": "front", "bone": "a", "picture": "open"}]})");
  write("two.atlas", atlas);
  Ref<Skeleton> figure = make<Skeleton>("two");
  figure->setPosition(20, 20);
  for (int opacity : {255, 100}) {
    figure->setOpacity(static_cast<uint8_t>(opacity));
    figure->visit(screen->canvas(), {}, {});
    Pixels pixels = screen->pixels();
    auto brightness = [&](int x, int y) {
      return pixels.bytes[static_cast<size_t>((39 - y) * 40 + x) * 4];
    };
    EXPECT_NEAR(brightness(18, 20), opacity, 1);  // the cloth alone
    EXPECT_NEAR(brightness(22, 20), opacity, 1);  // with the hand over it
    EXPECT_EQ(brightness(35, 20), 0);
  }
  figure = nullptr;
}

TEST_F(SkeletonTest, AFigureCanBeLikeAnother) {
  write(
      "long.json",
      R"({"like": "arms", "bones": [{"name": "lower", "at": [30, 0]}, {"name": "tip", "in": "lower"}],
                         "animations": {"nod": {"length": 9}}})");
  write("long.atlas", atlas);
  Ref<Skeleton> other = make<Skeleton>("long");
  expectAt(other->bonePosition("tip"), 60, 20);
  EXPECT_EQ(other->duration("nod"), 9);
  EXPECT_EQ(other->duration("wave"), 2);
}

TEST_F(SkeletonTest, AMissingOrBrokenFileIsReportedAndLeavesAnEmptyFigure) {
  write("round.json", R"({"like": "round"})");
  write("text.json", "bones:");
  write("limb.json", R"({"bones": [{"name": "a", "in": "b"}]})");
  write(
      "keys.json",
      R"({"bones": [{"name": "a"}], "animations": {"x": {"bones": {"a": {"turn": [[0, 1, "soon"]]}}}}})");
  write("picture.atlas", "picture lost.png\n");
  write("line.atlas", "picture arms.png\nhead 1 2 3\n");
  for (auto [skeleton, atlasFile, message] : std::initializer_list<std::array<const char*, 3>>{
           {"nowhere.json", "arms.atlas", "nowhere.json: the file is missing"},
           {"arms.json", "nowhere.atlas", "nowhere.atlas: the file is missing"},
           {"round.json", "arms.atlas", "round.json: the files named by \"like\" form a circle"},
           {"text.json", "arms.atlas", "text.json: not valid JSON"},
           {"limb.json", "arms.atlas", "limb.json: there is no bone \"b\""},
           {"keys.json", "arms.atlas", "keys.json: unknown easing \"soon\""},
           {"arms.json", "picture.atlas", "lost.png: the picture is missing"},
           {"arms.json", "line.atlas",
            "line.atlas: line 2 doesn't describe a part of a picture"}}) {
    int before = errorCount();
    testing::internal::CaptureStderr();
    Skeleton& empty = scene->add(make<Skeleton>(skeleton, atlasFile, 1));
    EXPECT_NE(testing::internal::GetCapturedStderr().find(message), std::string::npos) << message;
    EXPECT_EQ(errorCount(), before + 1);
    EXPECT_FALSE(empty.play("idle", true));
    advance(0.1);
    EXPECT_TRUE(empty.figureBounds().empty());
  }
}

// What the game is given: each atlas stands for a figure or an effect.
TEST(Figures, AreWholeAndCanDoWhatTheGameAsksOfThem) {
  files().setSearchFolders({engine::contentFolder(), engine::picturesFolder()});
  director().setContentScale(2);
  int before = errorCount(), heroes = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::contentFolder())) {
    if (entry.path().extension() != ".atlas") continue;
    std::string path =
        std::filesystem::relative(entry.path(), engine::contentFolder()).replace_extension();
    SCOPED_TRACE(path);
    Ref<Skeleton> figure = make<Skeleton>(path);
    EXPECT_FALSE(figure->animations().empty());
    if (!path.starts_with("skeletons/heroes/") && !path.starts_with("skeletons/monsters/")) {
      continue;
    }
    ++heroes;
    for (const char* animation : {"idle", "run", "gongji01", "gongji02", "gongji03", "hurt", "dead",
                                  "win", "rest", "look", "treasure", "summon", "change"}) {
      EXPECT_TRUE(figure->hasAnimation(animation)) << animation;
    }
    for (const char* bone :
         {"Pleft", "Pright", "Phead", "Pchest", "Pshouji", "Pfoot", "Pattack01", "Pattack03"}) {
      EXPECT_TRUE(figure->hasBone(bone)) << bone;
    }
  }
  EXPECT_EQ(errorCount(), before);
  EXPECT_GE(heroes, 12);
  endRun();
}

}  // namespace
}  // namespace engine
