#include "base/assets/asset_download.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "base/assets/preload.h"
#include "base/assets/silence_downloader.h"
#include "base/assets/silence_priority.h"
#include "base/tables/media.h"
#include "base/windows/loading_proxy.h"
#include "engine/device/host.h"
#include "tests/fakes/missing_files.h"
#include "tests/fixtures/game_test.h"

namespace vyn {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class AssetDownloadTest : public GameTest {
 protected:
  static AssetDownload& assets() { return AssetDownload::get(); }
  std::function<void()> note(const std::string& word) {
    return [this, word] { heard.push_back(word); };
  }
  // A table of the test's own, found before the game's.
  void ownTable(const std::string& name, const std::string& lines) {
    const std::string folder = host().writableFolder() + "own/";
    writeFile(folder + "tables/" + name + ".tsv", lines);
    std::vector<std::string> folders = engine::files().searchFolders();
    folders.insert(folders.begin(), folder);
    engine::files().setSearchFolders(folders);
  }

  MissingFiles files;
  std::vector<std::string> heard;
};

TEST_F(AssetDownloadTest, DownloadsOnlyWhatIsMissing) {
  files.add("images/a.png", "picture");
  std::vector<int> percents;
  assets().downloadFiles({"images/a.png", "images/here.png", "images/a.png"}, note("ready"),
                         [&](int percent) { percents.push_back(percent); });
  EXPECT_THAT(heard, IsEmpty());
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(heard, ElementsAre("ready"));
  EXPECT_EQ(percents.back(), 100);
  EXPECT_THAT(files.asked(), ElementsAre("a.png"));
  EXPECT_EQ(files.arrived("images/a.png"), "picture");
  EXPECT_TRUE(assets().isFileExist("images/a.png"));

  assets().downloadFiles({"images/a.png"}, note("at once"));
  EXPECT_THAT(heard, ElementsAre("ready", "at once"));
}

TEST_F(AssetDownloadTest, TheLatestRequestComesFirst) {
  std::vector<std::string> names;
  for (char letter = 'a'; letter <= 'm'; ++letter) {
    names.push_back(std::string(1, letter));
    files.add(names.back());
  }
  files.downloads->delay = 1;
  assets().downloadFiles(names, note("all"));
  EXPECT_EQ(files.asked().size(), 10u);
  assets().downloadFiles({"k"}, note("k"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(files.asked(), ElementsAre("k", "m", "l"));
  EXPECT_THAT(heard, UnorderedElementsAre("k", "all"));
}

TEST_F(AssetDownloadTest, RetriesWithGrowingPauses) {
  files.add("a");
  files.downloads->isOffline = true;
  assets().downloadFiles({"a"}, note("ready"));
  for (double pause : {1, 2, 4, 8, 16, 30, 30}) {
    passTime(0.1);
    EXPECT_THAT(files.asked(), ElementsAre("a"));
    passTime(pause - 0.2);
    EXPECT_THAT(files.asked(), IsEmpty()) << "in the pause of " << pause;
    passTime(0.1);
  }
  passTime(0.1);
  files.asked();
  EXPECT_THAT(heard, IsEmpty());

  // A new caller doesn't wait for the end of the pause.
  files.downloads->isOffline = false;
  assets().downloadFiles({"a"}, note("another"));
  EXPECT_THAT(files.asked(), ElementsAre("a"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(heard, ElementsAre("ready", "another"));
}

TEST_F(AssetDownloadTest, GoesOnWithoutWhatTheServerDoesNotHave) {
  files.add("a");
  files.add("b");
  files.corrupt("a");
  std::vector<int> percents;
  assets().downloadFiles({"a", "b"}, note("ready"),
                         [&](int percent) { percents.push_back(percent); });
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(heard, ElementsAre("ready"));
  EXPECT_THAT(files.asked(), ElementsAre("a", "b", "a", "a", "a", "a"));
  EXPECT_FALSE(std::ranges::is_sorted(percents))
      << "the progress falls back after a failed download";
  EXPECT_EQ(percents.back(), 100);
  EXPECT_EQ(files.arrived("a"), std::nullopt);

  // The next caller doesn't wait for long.
  assets().downloadFiles({"a"}, note("again"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(files.asked(), ElementsAre("a"));
  EXPECT_EQ(std::exchange(errors, {}).size(), 2u);
  files.add("a");
  assets().downloadFiles({"a"}, note("there"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_EQ(files.arrived("a"), "text");
}

TEST_F(AssetDownloadTest, RetriesUntilTheFileCanBeSaved) {
  files.add("a");
  const std::string place = versionUpdatePath() + "res/web/a";
  makeFolder(place + "/full");
  assets().downloadFiles({"a"}, note("ready"));
  passTime(60);
  EXPECT_THAT(heard, IsEmpty());
  std::filesystem::remove_all(place);
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(heard, ElementsAre("ready"));
}

TEST_F(AssetDownloadTest, NeverLeavesItsFolder) {
  files.add("../../../outside");
  assets().downloadFiles({"../../../outside"}, note("ready"));
  EXPECT_THAT(files.asked(), IsEmpty());
  EXPECT_THAT(heard, ElementsAre("ready"));
}

TEST_F(AssetDownloadTest, ALoadingSignIsShownWhileAFileIsMissing) {
  files.add("a");
  Ref<Node> parent = make<Node>();
  parent->setContentSize({300, 200});
  director().runningScene()->addChild(parent);
  assets().downloadResNoBlock({"a"}, *parent, note("shown"));
  const Ref<Node> text = parent->find("loading_text");
  EXPECT_EQ(text.as<Label>()->text(), "0%");
  EXPECT_NEAR(text->worldBounds().middle().x, 150, 1);
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(heard, ElementsAre("shown"));
  EXPECT_THAT(parent->children(), IsEmpty());

  files.add("a");
  assets().downloadResNoBlock({"a"}, *parent, note("never"));
  parent->removeFromParent();
  parent = nullptr;
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(heard, ElementsAre("shown"));
}

// -- Preloads

TEST_F(AssetDownloadTest, AWindowBringsItsFolders) {
  ownTable("preload_window", "win_name\tpath\ntoast\timages/toast|sound/ui\n7\timages/seven\n");
  for (const char* path : {"windows/messages/toast.layout", "windows/messages/deeper/not.png",
                           "images/toast/a.png", "sound/ui/b.mp3", "images/seven/c.png"}) {
    files.add(path);
  }
  preloadWindowsByName("new_loading", note("sign"));
  EXPECT_THAT(heard, ElementsAre("sign"));
  preloadWindowsByName("toast", note("toast"));
  EXPECT_EQ(LoadingProxy::get().count(), 1);
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(files.asked(), UnorderedElementsAre("toast.layout", "a.png", "b.mp3"));
  EXPECT_EQ(LoadingProxy::get().count(), 0);
  EXPECT_THAT(heard, ElementsAre("sign", "toast"));

  preloadActivitiesByTableID("7", note("seven"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(files.asked(), ElementsAre("c.png"));
}

TEST_F(AssetDownloadTest, AFightBringsEverybodyWhoTakesPart) {
  ownTable("model",
           "id\tjson\tatlas\tdeath_sound\n"
           "1\theroes/x/x.json\theroes/x/x.atlas\tsound/x/end.mp3\n"
           "2\theroes/x/y.json\theroes/x/y.atlas\t\n");
  ownTable("preload_skeletons", "hero_name\tpath\nx\teffects/glow\n");
  for (const char* path : {"heroes/x/x.json", "heroes/x/y.json", "sound/x/1.mp3",
                           "effects/glow.png", "images/map.png", "sound/battle.mp3"}) {
    files.add(path);
  }
  preloadBattleInfos({"sound/battle.mp3", ""}, {"images/map.png", "images/map.png"}, {1, 2, 99},
                     note("fight"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(files.asked(), UnorderedElementsAre("x.json", "y.json", "1.mp3", "glow.png",
                                                  "map.png", "battle.mp3"));
  EXPECT_THAT(heard, ElementsAre("fight"));
}

TEST_F(AssetDownloadTest, AHeroBringsItsFigureAndVoice) {
  constexpr int hero = 10001001;
  files.add(tables::model->resource(hero).skeleton);
  files.add(tables::model->deathSound(hero));
  preloadCharacters({hero}, note("hero"));
  ASSERT_TRUE(files.arriveAll());
  EXPECT_THAT(files.asked(), UnorderedElementsAre("wren.json", "falls.ogg"));
}

// -- In the background

class SilenceDownloaderTest : public AssetDownloadTest {
 protected:
  void offer(const std::vector<std::string>& paths) {
    Value list = Value::list();
    for (const std::string& path : paths) {
      files.add(path);
      list.add({{"path", "res/web/" + path}, {"size", 4}, {"force", 0}});
    }
    list.add({{"path", "res/web/shipped"}, {"size", 4}, {"force", 1}});
    files.add("unmarked");
    list.add({{"path", "res/web/unmarked"}, {"size", 4}});
    writeFile(versionUpdatePath() + "version.json", toJson(list));
  }
  static SilenceDownloader& silence() { return SilenceDownloader::get(); }
  static bool finish() {
    return playUntil([] { return silence().isFinished(); }, {}, 0.1);
  }
};

TEST_F(SilenceDownloaderTest, DownloadsTheRestByPriority) {
  ownTable("silence_priority",
           "version\tpath\ttype\tpriority\n"
           "us\tres/web/images/first\t1\t9\nother\tres/web/images/last\t1\t99\n");
  offer({"images/last", "skeletons/a", "sound/battle/b", "sound/c", "images/first"});
  silence().delaySilenceDownload();
  silence().delaySilenceDownload();
  passTime(9.9);
  EXPECT_THAT(files.asked(), IsEmpty());
  ASSERT_TRUE(finish());
  EXPECT_THAT(files.asked(), ElementsAre("first", "b", "c", "a", "last"));
  silence().silenceDownload();
  EXPECT_TRUE(assets().isFileExist("sound/c"));
  EXPECT_FALSE(assets().isFileExist("unmarked"));
}

TEST_F(SilenceDownloaderTest, SkipsAFileThatTheServerLacks) {
  offer({"sound/a", "images/b"});
  files.corrupt("sound/a");
  silence().silenceDownload();
  ASSERT_TRUE(finish());
  EXPECT_THAT(files.asked(), ElementsAre("a", "a", "a", "a", "a", "b"));
  EXPECT_FALSE(assets().isFileExist("sound/a"));
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);  // it is reported for the server's developers
}

TEST_F(SilenceDownloaderTest, GivesWayAndSharesItsDownload) {
  offer({"sound/a", "images/b"});
  files.add("images/large");
  files.downloads->delay = 3;
  silence().silenceDownload();
  ASSERT_TRUE(playUntil([&] { return !files.downloads->asked.empty(); }));
  assets().downloadFiles({"sound/a"}, note("a"));
  passTime(1);
  assets().downloadFiles({"images/large"}, note("large"));
  passTime(2.5);
  ASSERT_TRUE(playUntil([&] { return !heard.empty(); }));
  EXPECT_THAT(files.asked(), ElementsAre("a", "large"));
  ASSERT_TRUE(finish());
  EXPECT_THAT(heard, ElementsAre("a", "large"));
  EXPECT_THAT(files.asked(), ElementsAre("b"));
}

TEST(SilencePriority, ReadsItsPatterns) {
  struct {
    const char *pattern, *text;
    bool fits;
  } cases[] = {
      {"a/b%d+", "res/a/b12", true}, {"a/b%d+", "res/a/b", false},   {"x%.png$", "x.png", true},
      {"x%.png$", "xapng", false},   {"^res/.-/z", "res/a/z", true}, {"^web", "res/web", false},
      {"[%d_]x", "a_x", true},       {"[^%w]x", "ax", false},        {"hero_(a)", "hero_(a)", true},
      {"a%w?b", "a1b", true},        {"wild{2}", "wild{2}", true},   {"%-1", "a-1", true}};
  for (const auto& one : cases) {
    EXPECT_EQ(std::regex_search(one.text, readPattern(one.pattern)), one.fits)
        << one.pattern << " in " << one.text;
  }
}

}  // namespace
}  // namespace vyn
