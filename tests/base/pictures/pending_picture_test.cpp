#include <gtest/gtest.h>
#include <filesystem>

#include "base/pictures/effect.h"
#include "base/pictures/online_image.h"
#include "base/pictures/sprite_loader.h"
#include "engine/device/host.h"
#include "engine/graphics/picture_file.h"
#include "tests/fakes/missing_files.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

constexpr const char* hero = "images/cards/10001001.png";

class PendingPictureTest : public GameTest {};

TEST_F(PendingPictureTest, APictureThatIsThereIsShownAtOnce) {
  int loaded = 0;
  Ref<Node> slot = make<Node>();
  slot->setContentSize({219, 100});
  auto card = make<SpriteLoader>(
      hero, DefaultImageType::HERO_CARD,
      SpriteLoader::Settings{.fitNode = slot, .onLoaded = [&](SpriteLoader&) { ++loaded; }});
  EXPECT_EQ(loaded, 1);
  EXPECT_EQ(card->contentSize(), (Size{435, 665}));
  EXPECT_FLOAT_EQ(card->scaleX(), 0.5);  // three units narrower than the node
  EXPECT_TRUE(card->children().empty());
}

TEST_F(PendingPictureTest, APlaceholderStandsInUntilTheFileHasCome) {
  MissingFiles files;
  files.add(hero);
  auto card = make<SpriteLoader>(hero, DefaultImageType::AVATAR);
  const Size before = card->contentSize();
  card->setPercent(42);
  EXPECT_EQ(card->childByName("progress").as<Label>()->text(), "42%");
  ASSERT_TRUE(files.arriveAll());
  EXPECT_FALSE(card->childByName("progress"));
  EXPECT_NE(card->contentSize(), before);

  // A loader that is gone by then changes nothing.
  files.add(hero);
  make<SpriteLoader>(hero, DefaultImageType::AVATAR);
  ASSERT_TRUE(files.arriveAll());
}

TEST_F(PendingPictureTest, AnEffectAsksForItsThreeFiles) {
  MissingFiles files;
  const std::string path = "skeletons/title_system/night_sky";
  for (const char* ending : {".json", ".atlas", ".png"}) files.add(path + ending);
  auto title = make<EffectLoader>(path, EffectLoader::PlayerTitle);
  EXPECT_EQ(files.asked(),
            (std::vector<std::string>{"night_sky.json", "night_sky.atlas", "night_sky.png"}));
  EXPECT_FALSE(title->children().front().as<SpineEffect>());
  ASSERT_TRUE(files.arriveAll());
  EXPECT_TRUE(title->children().front().as<SpineEffect>());
}

TEST_F(PendingPictureTest, APictureThatNobodyHasIsReplaced) {
  auto face = make<SpriteLoader>("images/avatars/none.png", DefaultImageType::AVATAR);
  EXPECT_EQ(face->contentSize(), (Size{120, 120}));
  ASSERT_EQ(errors.size(), 1u);
  EXPECT_TRUE(errors.front().starts_with("images/avatars/none.png: the picture is missing"));
  errors.clear();
}

TEST_F(PendingPictureTest, AnEffectCallsBackOnceWhenItHits) {
  auto effect = createEffect("skeletons/heroes/wren/wren");
  director().runningScene()->addChild(effect);
  int hits = 0;
  effect->play([&] { ++hits; }, true, {}, "gongji01");
  passTime(0.4);
  EXPECT_EQ(hits, 1);
  passTime(2);
  EXPECT_EQ(hits, 1);
  effect->play([&] { ++hits; }, false, {}, "no such track");
  EXPECT_EQ(hits, 2);
}

class OnlineImageTest : public PendingPictureTest {
 protected:
  OnlineImageTest() {
    auto network = std::make_unique<FakeDownloader>();
    network_ = network.get();
    setFileDownloader(std::move(network));
    const std::string file = host().writableFolder() + "white.png";
    writePicture(file, {4, 4, std::vector<uint8_t>(64, 255)});
    white_ = engine::files().read(file).value();
  }
  Ref<OnlineImageSprite> show(const std::string& url, const std::string& md5 = "") {
    auto image = make<OnlineImageSprite>(hero, url, Point(), md5);
    passTime(0.1);
    return image;
  }

  FakeDownloader* network_;
  std::string white_;
};

TEST_F(OnlineImageTest, AddressesKeepTheirSchemeAndTheirOwnFile) {
  const std::string folder = host().writableFolder() + "online_pictures/";
  struct {
    const char *url, *asked;
  } cases[] = {{"https://news.example/a/cover.png", "https://news.example/a/cover.png"},
               {"http://news.example/b/cover.png", "http://news.example/b/cover.png"},
               {"news.example/../../cover.png", "http://news.example/../../cover.png"}};
  std::set<std::string> paths;
  for (auto [url, asked] : cases) {
    network_->files[asked] = white_;
    auto image = show(url);
    EXPECT_EQ(network_->asked.back().url, asked);
    EXPECT_EQ(std::filesystem::path(image->getImagePath()).parent_path() / "", folder);
    EXPECT_TRUE(image->isExist());
    EXPECT_EQ(image->contentSize(), (Size{435, 665}));
    EXPECT_EQ(image->pictureSize(), (Size{2, 2}));
    paths.insert(image->getImagePath());
  }
  EXPECT_EQ(paths.size(), 3u);
}

TEST_F(OnlineImageTest, APictureIsFetchedOnceAndOnlyIfItIsOne) {
  const std::string url = "https://news.example/cover.png";
  network_->files[url] = "<html>busy</html>";
  EXPECT_FALSE(show(url)->isExist());
  network_->files[url] = white_;
  auto first = make<OnlineImageSprite>(hero, url), second = make<OnlineImageSprite>(hero, url);
  passTime(0.1);
  EXPECT_EQ(network_->asked.size(), 2u);
  EXPECT_EQ(first->pictureSize(), second->pictureSize());
  show(url);
  EXPECT_EQ(network_->asked.size(), 2u);
  EXPECT_FALSE(show(url, "another sum")->isExist());
  EXPECT_EQ(network_->asked.size(), 3u);
}

}  // namespace
}  // namespace vyn
