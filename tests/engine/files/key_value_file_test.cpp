#include "engine/files/key_value_file.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/singleton.h"
#include "engine/device/host.h"
#include "engine/device/lazy_files.h"
#include "engine/device/user_defaults.h"
#include "engine/files/files.h"
#include "tests/fakes/folder.h"

namespace engine {
namespace {

class KeyValueFileTest : public testing::Test {
 protected:
  ~KeyValueFileTest() override { endRun(); }
  std::string path = freshTestFolder() + "texts";
};

TEST_F(KeyValueFileTest, KeepsWhatWasSaved) {
  const std::string odd("a tab\t, a line\n, a zero\0, a \\ and a \\n", 38);
  {
    KeyValueFile file(path);
    EXPECT_TRUE(file.isLost());
    file.set("odd", odd);
    file.set("empty", "");
    file.set(odd, "as a key");
    EXPECT_TRUE(file.rewrite());
    file.set("later", "1");
    file.set("later", "2");
    file.remove("odd");
    EXPECT_TRUE(file.save());
    file.set("unsaved", "x");
    EXPECT_EQ(file.text("unsaved"), "x");
  }
  KeyValueFile file(path);
  EXPECT_FALSE(file.isLost());
  EXPECT_EQ(file.text(odd), "as a key");
  EXPECT_TRUE(file.has("empty"));
  EXPECT_EQ(file.text("later"), "2");
  EXPECT_FALSE(file.has("odd"));
  EXPECT_FALSE(file.has("unsaved"));
}

TEST_F(KeyValueFileTest, ACutFileIsCalledLostUnlessAllThatWasFlushedIsThere) {
  {
    KeyValueFile file(path);
    for (int i = 0; i < 5; ++i) file.set("flushed" + std::to_string(i), "text");
    file.rewrite();
    file.set("added", "whole");
    file.save();
  }
  std::string bytes = *files().read(path);
  for (size_t length = 0; length < bytes.size(); ++length) {
    std::ofstream(path, std::ios::binary) << bytes.substr(0, length);
    KeyValueFile cut(path);
    bool whole = true;
    for (int i = 0; i < 5; ++i) whole = whole && cut.text("flushed" + std::to_string(i)) == "text";
    EXPECT_EQ(cut.isLost(), !whole) << length;
    EXPECT_EQ(cut.text("added"), "") << length;
    // What is added behind the cut is read again, and doesn't hide the loss.
    cut.set("next", "n");
    cut.save();
    KeyValueFile again(path);
    EXPECT_EQ(again.text("next"), "n") << length;
    EXPECT_EQ(again.isLost(), !whole) << length;
  }
  bytes[bytes.find("flushed2")] = '\0';
  writeFile(path, bytes);
  KeyValueFile spoiled(path);
  EXPECT_TRUE(spoiled.isLost());
  EXPECT_EQ(spoiled.text("added"), "whole");
}

TEST_F(KeyValueFileTest, ServesDefaultsAndTheIndexOfLazyFiles) {
  std::string folder = freshTestFolder();
  auto restart = [&] {
    endRun();
    setHost(std::make_unique<DesktopHost>(DesktopHost::Settings{.folder = folder}));
    lazyFileManager().init();
  };
  restart();
  EXPECT_TRUE(lazyFileManager().isLost());
  lazyFileManager().setStringForKeyNoFlush("__lazy__res___a.png", "{}");
  lazyFileManager().setStringForKeyNoFlush("__lazy__res___b.png", "{}");
  EXPECT_TRUE(lazyFileManager().flush());
  lazyFileManager().deleteValueForKeyNoFlush("__lazy__res___a.png");
  EXPECT_TRUE(lazyFileManager().tryFlush());
  userDefaults().setText("__version__", "1.2.3");
  userDefaults().setNumber("volume", 0.1);

  restart();
  EXPECT_FALSE(lazyFileManager().isLost());
  EXPECT_EQ(lazyFileManager().getStringForKey("__lazy__res___a.png"), "");
  EXPECT_EQ(lazyFileManager().getStringForKey("__lazy__res___b.png"), "{}");
  EXPECT_EQ(userDefaults().text("__version__"), "1.2.3");
  EXPECT_EQ(userDefaults().number("volume"), 0.1);
  EXPECT_EQ(userDefaults().number("absent", 7), 7);
}

}  // namespace
}  // namespace engine
