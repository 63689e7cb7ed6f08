#include "base/model.h"

#include <gtest/gtest.h>

#include "engine/one.h"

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

struct Shop : BaseModel {
  Shop() {
    steps.push_back("shop begun");
    model<Purse>().gold = 5;
    steps.push_back("shop made");
  }
  void onRegister() override { self = &model<Shop>(); }
  Shop* self = nullptr;
};
MODEL(Shop)

struct Nameless : BaseModel {};

namespace {

class ModelTest : public testing::Test {
 protected:
  void TearDown() override { endRun(); }
};

TEST_F(ModelTest, AModelIsMadeOnceAndCompleteBeforeTheOneThatNeedsIt) {
  steps.clear();
  EXPECT_EQ(&model<Shop>(), model<Shop>().self);
  EXPECT_EQ(model<Purse>().gold, 5);
  EXPECT_EQ(steps, (std::vector<std::string>{"shop begun", "purse made", "purse registered",
                                             "shop made"}));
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
