#include "base/models/model.h"

#include <gtest/gtest.h>

#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "names/ModelType.h"
#include "names/event.h"
#include "tests/fakes/folder.h"

namespace vyn {

std::vector<std::string> steps;

struct Purse : BaseModel {
  Purse() { steps.push_back("purse made"); }
  void onRegister() override {
    steps.push_back("purse registered");
    registerEvent(event::ECONOMY, [this](const Event& event) { gold = event.params().integer(); });
  }
  int64_t gold = 0;
};
MODEL(Purse)

struct Kiosk : BaseModel {
  Kiosk() {
    steps.push_back("kiosk begun");
    model<Purse>().gold = 5;
    steps.push_back("kiosk made");
  }
  void onRegister() override { self = &model<Kiosk>(); }
  Kiosk* self = nullptr;
};
MODEL(Kiosk)

struct Nameless : BaseModel {};

struct Selfish : BaseModel {
  Selfish() { model<Selfish>(); }
};
MODEL(Selfish)

namespace {

class ModelTest : public testing::Test {
 protected:
  void TearDown() override { endRun(); }
};

TEST_F(ModelTest, AModelIsMadeOnceAndCompleteBeforeTheOneThatNeedsIt) {
  steps.clear();
  EXPECT_EQ(&model<Kiosk>(), model<Kiosk>().self);
  EXPECT_EQ(model<Purse>().gold, 5);
  EXPECT_EQ(steps, (std::vector<std::string>{"kiosk begun", "purse made", "purse registered",
                                             "kiosk made"}));
}

TEST_F(ModelTest, ListenersEndWithTheirModel) {
  Ref<Purse> last(model<Purse>());
  dispatchEvent(event::ECONOMY, {{"params", 7}});
  EXPECT_EQ(last->gold, 7);

  ModelManager::get().reset();
  EXPECT_NE(&model<Purse>(), last.get());
  last = nullptr;
  dispatchEvent(event::ECONOMY, {{"params", 8}});
  EXPECT_EQ(model<Purse>().gold, 8);
}

TEST_F(ModelTest, IsKnownByANumberToo) {
  std::string folder = freshTestFolder();
  files().setSearchFolders({folder});
  writeFile(folder + "tables/model_define.tsv", "id\tname\n13\tKiosk\n14\tBazaar\n");
  EXPECT_EQ(&ModelManager::get().loadModel(ModelType::SHOP), &model<Kiosk>());
  EXPECT_THROW(ModelManager::get().loadModel(ModelType::MARKET), Error);
  EXPECT_THROW(ModelManager::get().loadModel(ModelType::ARENA), Error);
}

TEST_F(ModelTest, AModelThatNeedsItselfWhileItIsMadeIsRefused) {
  EXPECT_THROW(model<Selfish>(), Error);
  EXPECT_THROW(model<Selfish>(), Error);
}

TEST_F(ModelTest, AnUnregisteredClassIsNamed) {
  try {
    model<Nameless>();
    FAIL();
  } catch (const Error& error) {
    EXPECT_STREQ(error.what(), "no model was registered for the class vyn::Nameless");
  }
}

}  // namespace
}  // namespace vyn
