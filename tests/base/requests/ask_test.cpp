#include "base/requests/ask.h"

#include <gtest/gtest.h>

#include "base/models/model.h"
#include "base/requests/load_once.h"
#include "base/time/server_time.h"
#include "engine/core/singleton.h"
#include "engine/files/files.h"
#include "engine/files/paths.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"
#include "tests/fakes/fake_server.h"

namespace vyn {

// A model with the usual kinds of requests.
struct Bag : BaseModel {
  int64_t mana = 0;
  std::string trials;
  LoadOnce loadTrials{*this, mid::LOAD_TRIAL_INFOS,
                      [this](const Value& reply) { trials = reply["name"].text(); }};

  void sell(Done done) {
    ask(mid::SELL_ITEM, {{"item_id", 7}})
        .spend(7, 2)
        .accept(30001)
        .onOk([this](const Value& reply) { update(mana, reply["mana"]); })
        .then(std::move(done));
  }
  Request<int, int> swap{*this,
                         mid::EXCHANGE_ITEM,
                         {"item_id", "num"},
                         grants,
                         [](Ask& ask, int item, int count) { ask.spend(item, count); },
                         [this](const Value& reply) { update(mana, reply["mana"]); }};
};
MODEL(Bag)

namespace {

// How many of item 7 the player still has.
int64_t left() { return selfPlayer().getBackpack().getItemNumByID(7); }

class AskTest : public testing::Test {
 protected:
  void SetUp() override {
    files().setSearchFolders({engine::contentFolder()});
    selfPlayer().getBackpack().populate(
        {{"list", Value::list({{{"table_id", 7}, {"item_num", 5}}})}});
  }
  void TearDown() override { endRun(); }

  Done tell() {
    return {*window, [this](int code, const Value&) { codes.push_back(code); }};
  }

  Ref<Node> window = make<Node>();
  std::vector<int> codes;
  FakeServer server;
};

using Codes = std::vector<int>;

TEST_F(AskTest, AReplyIsAppliedBeforeTheCallback) {
  server.on(mid::SELL_ITEM, {{"mana", 40}});
  int64_t seen = 0;
  model<Bag>().sell({*window, [&] { seen = model<Bag>().mana; }});
  EXPECT_EQ(server.lastParams()["item_id"].integer(), 7);
  server.answer();
  EXPECT_EQ(seen, 40);
  EXPECT_EQ(left(), 3);
}

TEST_F(AskTest, ARefusalChangesNothing) {
  server.on(mid::SELL_ITEM, {{"error_code", 12}, {"mana", 40}});
  model<Bag>().sell(tell());
  model<Bag>().sell(tell().onlyOk());
  server.answer();
  EXPECT_EQ(codes, (Codes{error::ERROR}));
  EXPECT_EQ(model<Bag>().mana, 0);
  EXPECT_EQ(left(), 5);

  server.on(mid::SELL_ITEM, {{"error_code", 30001}, {"mana", 40}});
  model<Bag>().sell(tell().onlyOk());
  server.answer();
  EXPECT_EQ(codes, (Codes{error::ERROR, error::OK}));
  EXPECT_EQ(model<Bag>().mana, 40);
}

TEST_F(AskTest, TheReplyIsAppliedBeforeAForwardedCallback) {
  int64_t taken = 0;
  const Done loaded = tell().after(*window, [&](const Value& reply) {
    EXPECT_TRUE(codes.empty());
    taken = reply["mana"].integer();
  });
  server.on(mid::SELL_ITEM, {{"mana", 40}});
  model<Bag>().sell(loaded);
  server.answer();
  server.on(mid::SELL_ITEM, {{"error_code", 12}, {"mana", 50}});
  model<Bag>().sell(loaded);
  server.answer();
  EXPECT_EQ(taken, 40);
  EXPECT_EQ(codes, (Codes{error::OK, error::ERROR}));
}

TEST_F(AskTest, AModelIsUpdatedThoughTheWindowHasClosed) {
  server.on(mid::SELL_ITEM, {{"mana", 40}});
  model<Bag>().sell(tell());
  window = nullptr;
  server.answer();
  EXPECT_TRUE(codes.empty());
  EXPECT_EQ(model<Bag>().mana, 40);

  model<Bag>().sell({});
  ModelManager::get().reset();
  server.answer();
  EXPECT_EQ(model<Bag>().mana, 0);
}

TEST_F(AskTest, CostsAndRewardsAreBookedThoughTheAskerIsGone) {
  constexpr int ticket = 50001013;
  const auto tickets = [] { return selfPlayer().getBackpack().getItemNumByID(ticket); };
  server.on(mid::EXCHANGE_ITEM,
            {{"mana", 40}, {"awards", Value::list({{{"table_id", ticket}, {"item_num", 3}}})}});
  model<Bag>().swap(7, 2, tell());
  EXPECT_EQ(server.lastParams()["num"].integer(), 2);
  server.answer();
  EXPECT_EQ(codes, (Codes{error::OK}));
  EXPECT_EQ(model<Bag>().mana, 40);
  EXPECT_EQ(left(), 3);
  EXPECT_EQ(tickets(), 3);

  // Servers also name an item as item_id, and a single thing stands without a list.
  server.on(mid::SUMMON_HERO, {{"reward", {{"item_id", ticket}, {"item_num", 1}}}});
  Ask(*window, mid::SUMMON_HERO).spend(7, 1).grant("reward", Show::ByCaller).then(tell());
  window = nullptr;
  server.answer();
  EXPECT_EQ(codes, (Codes{error::OK}));
  EXPECT_EQ(left(), 2);
  EXPECT_EQ(tickets(), 4);

  // The player who is logged in now isn't the one who paid.
  model<Bag>().swap(7, 1);
  ModelManager::get().reset();
  server.answer();
  EXPECT_EQ(tickets(), 0);
}

TEST_F(AskTest, AnExceptionInTheStatementSendsNothing) {
  auto breakOff = []() -> Done { throw Error("no target"); };
  EXPECT_THROW(Ask(*window, mid::SELL_ITEM).then(breakOff()), Error);
  EXPECT_TRUE(server.mids().empty());
}

TEST_F(AskTest, OneRequestServesAllCallers) {
  server.on(mid::LOAD_TRIAL_INFOS, HttpReply{.status = 500, .body = "{}"});
  LoadOnce& trials = model<Bag>().loadTrials;
  trials.load(tell());
  server.answer();
  EXPECT_EQ(codes, (Codes{error::ERROR}));

  server.on(mid::LOAD_TRIAL_INFOS, {{"name", "tower"}});
  trials.load(tell());
  trials.load(tell());
  server.answer();
  trials.load(tell());
  EXPECT_EQ(codes, (Codes{error::ERROR, error::OK, error::OK, error::OK}));
  EXPECT_EQ(server.mids().size(), 2u);
  EXPECT_EQ(model<Bag>().trials, "tower");
}

TEST_F(AskTest, LoadsAgainWhatHasChanged) {
  LoadOnce& trials = model<Bag>().loadTrials;
  trials.load();
  trials.forget();  // the reply that is under way may be older than the change
  server.answer();
  EXPECT_FALSE(trials.isLoaded());

  trials.load();
  server.answer();
  EXPECT_TRUE(trials.isLoaded());
  serverTime().resetServerTime(1000);
  trials.keepUntil(1002);
  EXPECT_TRUE(trials.isLoaded());
  serverTime().resetServerTime(1002);
  EXPECT_FALSE(trials.isLoaded());
}

}  // namespace
}  // namespace vyn
