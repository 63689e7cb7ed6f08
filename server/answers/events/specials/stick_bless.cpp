// The Sticker Album.

#include "game/events/specials/stick_blessing/stick_bless.h"

#include <map>

#include "engine/core/random.h"
#include "game/activities/centre/activity_fields.h"
#include "names/NoticeType.h"
#include "server/answers/activities/activity_rounds.h"
#include "server/answers/activities/ranked.h"
#include "server/answers/activities/steps.h"
#include "server/belongings.h"
#include "server/crowd.h"

namespace server {
namespace {

using vyn::Activities, vyn::mid;
namespace stickers = vyn::stickers;

constexpr int rarest = 3;

Value newPage() {
  Value page = Value::list();
  for (int id : vyn::tables::activitySticker->ids()) {
    page.add({{"id", id}, {"num", 0}, {"is_ban", 0}});
  }
  return page;
}

const Registered<ServedActivity> album{
    {.id = Activities::StickBless,
     .begin = [](const Value&, World&) -> Value {
       return {{"base_info", {{"points", 0}, {"total", 0}}},
               {"sticker_list", newPage()},
               {"set_awards", stickers::noSets()},
               {"buy_times", std::vector<int>(vyn::tables::activityStickerShop->ids().size())}};
     },
     .tellClaim =
         [](Value& reply, const vyn::AwardStep&, const Value& details) {
           reply.set("base_info", details["base_info"]).set("buy_times", details["buy_times"]);
         }}};
const Registered<ServedActivity> ranks{rankPrizes<Activities::StickBless>()};

void tellOfLuckiest(World& world, const Value& person) {
  world.push(
      world.player["region"].toInt(), mid::WORLD_NOTICE,
      {{"notice_type", vyn::NoticeType::STICK_BLESS},
       {"params", {{"player_name", person["player_name"]}, {"region", world.player["region"]}}}});
}
const Registered<EachSecond> luckOfOthers{{[](Value&, World& world) {
  const Crowd others{.seed = Activities::StickBless, .perHour = 3};
  for (const Crowd::Deed& luck : others.latest(world.now() - 1, world.now(), 1)) {
    if (isActivityPlayable(world, Activities::StickBless)) tellOfLuckiest(world, luck.person());
  }
}}};

std::vector<double> weightsOf(const Value& page) {
  constexpr double byRarity[] = {0, 10, 4, 1};
  std::vector<double> weights;
  for (const Value& sticker : page) {
    const int rarity = vyn::tables::activitySticker->rarity(sticker["id"].integer());
    weights.push_back(stickers::isBanned(sticker) ? 0 : byRarity[std::clamp(rarity, 1, rarest)]);
  }
  return weights;
}

ANSWER(mid::STICK_BLESS_WORD) {
  const int times = request["times"].toInt();
  Value page = playableDetails(world, Activities::StickBless)["sticker_list"];
  if (times != 1 && times != 10) throw Refusal{notPossible};
  takeItem(player, vyn::tables::misc->activityStickerItem, stickers::costOf(times));
  const vyn::ActivityStickerTable& table = *vyn::tables::activitySticker;
  const std::vector<double> weights = weightsOf(page);
  std::vector<int> stuck;
  std::map<int, int64_t> brought;
  int64_t points = 0;
  for (int i = 0; i < times; ++i) {
    Value& sticker = page.edit(engine::dice().weighted(weights));
    const int id = sticker["id"].toInt();
    sticker.set("num", sticker["num"].integer() + 1);
    stuck.push_back(id);
    brought[table.itemID(id)] += table.itemNum(id);
    points += table.point(id);
    if (table.rarity(id) == rarest) tellOfLuckiest(world, player);
  }
  std::vector<Gift> gifts;
  for (const auto& [item, count] : brought) gifts.push_back({item, count});
  const Value awards = grant(player, gifts);
  Value& details = playableDetails(world, Activities::StickBless);
  details.set("sticker_list", page);
  vyn::addToField(details, "base_info.points", points);
  vyn::addToField(details, "base_info.total", points);
  return {{"awards", awards}, {"stickers", stuck}, {"base_info", details["base_info"]}};
}

ANSWER(mid::STICK_BLESS_BAN) {
  Value& details = playableDetails(world, Activities::StickBless);
  const Value& page = details["sticker_list"];
  const int place = request["idx"].toInt() - 1;
  if (!page[place] || stickers::isBanned(page[place]) || stickers::bansLeft(page) < 1) {
    throw Refusal{notPossible};
  }
  details.edit("sticker_list").edit(static_cast<size_t>(place)).set("is_ban", 1);
  return {{"base_info", details["base_info"]}};
}

// Whole sets of this page that weren't claimed.
Value payForSets(World& world) {
  Value awards = Value::list();
  const Value record = activityRecord(world, Activities::StickBless);
  for (const vyn::AwardStep& step : stepsOf(record, world.player, world.now())) {
    if (step.state() != vyn::AwardStep::Ready || !step.isFree() || step.isDaily) continue;
    for (const Value& award : take(world, Activities::StickBless, step, {})) awards.add(award);
  }
  return awards;
}

ANSWER(mid::STICK_BLESS_RESET) {
  const Value page = playableDetails(world, Activities::StickBless)["sticker_list"];
  if (const int price = stickers::resetCost(page)) pay(player, "crystal", price);
  const Value awards = payForSets(world);
  Value& details = playableDetails(world, Activities::StickBless);
  details.set("sticker_list", newPage()).set("set_awards", stickers::noSets());
  return {{"base_info", details["base_info"]},
          {"sticker_list", details["sticker_list"]},
          {"awards", awards}};
}

ANSWER(mid::STICK_BLESS_BUY) {
  playableDetails(world, Activities::StickBless);
  const std::vector<Gift> sheets{
      {vyn::tables::misc->activityStickerItem, vyn::tables::misc->activityStickerBuyNum}};
  requireRoom(player, sheets);
  pay(player, "crystal", vyn::tables::misc->activityStickerBuyCost);
  grant(player, sheets);
  return Value::record();
}

ANSWER(mid::STICK_BLESS_RANK) { return ranksNow(world, Activities::StickBless); }

}  // namespace
}  // namespace server
