#include "server/answers/activities/map_fights.h"

#include "base/tables/gift.h"
#include "base/tables/item.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/state/player/player_table.h"
#include "server/answers/guild/lending.h"
#include "server/answers/modes/stages.h"
#include "server/answers/social/classes.h"
#include "server/deeds.h"
#include "server/fights.h"

namespace server {
namespace {

bool ownsSkin(const Value& player, int skin) {
  const std::string model = std::to_string(vyn::tables::item->skinModel(skin));
  return itemCount(player, skin) > 0 ||
         std::ranges::any_of(player["heros"],
                             [&](const Value& hero) { return hero["skin_ids"].has(model); });
}

// Rounds up with the probability of the fraction, so the average stays exact.
int64_t rounded(double amount) {
  const auto whole = static_cast<int64_t>(amount);
  return whole + (engine::dice().real() < amount - static_cast<double>(whole) ? 1 : 0);
}

// As much as the campaign's stages with such enemies give.
int heroExpOf(const vyn::MapStageTable& table, int stage) {
  const std::vector<int>& levels = table.monsterLevel(stage);
  return levels.empty() ? 0 : table.winCost(stage) * levels.back() * 3;
}

}  // namespace

void MapStages::pay(Value& player, int stage, int64_t cost) const {
  if (cost > 0) server::pay(player, table.money(stage), cost);
}

double MapStages::bonus(const Value& player) const {
  const std::vector<int> all = vyn::tables::misc->getValue(skins).integers();
  const auto owned = std::ranges::count_if(all, [&](int skin) { return ownsSkin(player, skin); });
  return 1 + static_cast<double>(owned) * vyn::tables::misc->getValue(skinAdd).number();
}

std::vector<Gift> MapStages::drops(const Value& player, int stage, bool isFirstWin) const {
  std::vector<Gift> fallen;
  for (int i = 0; isFirstWin && i < std::ssize(table.firstDisplay(stage)); ++i) {
    const int count = vyn::nth(table.firstNumber(stage), i + 1);
    fallen.push_back({table.firstDisplay(stage)[static_cast<size_t>(i)], std::max(count, 1)});
  }
  // A story stage gives its gift only once.
  const bool isStory = table.campaignType(stage) == vyn::ActivityCampaignType::STORY;
  if (table.dropGiftId(stage) > 0 && (isFirstWin || !isStory)) {
    for (const Gift& gift : unwrapGift(player, table.dropGiftId(stage))) {
      fallen.push_back({gift.item, rounded(static_cast<double>(gift.count) * bonus(player))});
    }
  }
  const std::vector<int> items = vyn::tables::dropbox->itemIDs(table.dropbox(stage));
  if (items.empty()) return fallen;
  const int drawn = engine::dice().whole(0, static_cast<int>(items.size()) - 1);
  const int count = vyn::tables::dropbox->itemNums(table.dropbox(stage))[drawn];
  fallen.push_back({items[drawn], rounded(count * bonus(player))});
  return fallen;
}

Value MapStages::fight(Value& player, const Value& request, bool isFirstWin) const {
  const int stage = request["campaign_id"].toInt(), star = claimedStar(request["star"]);
  const int cost = star > 0 ? table.winCost(stage) : table.loseCost(stage);
  pay(player, stage, cost);
  payRent(player, request);
  Value team = request;
  if (!team.has("formation")) team.set("formation", request["partner_ids"]);
  const BegunFight fought = fightFromResult(player, {type, stage, team, {.allowsRent = true}});
  Value reply = settleFight(player, fought, star);
  if (star == 0) return reply;
  gainExp(player, studentsExp(player, cost, vyn::expForEnergy(player["lev"].toInt())));
  std::vector<Gift> gifts = drops(player, stage, isFirstWin);
  std::ranges::copy(expPotionsFor(heroExpOf(table, stage)), std::back_inserter(gifts));
  Value gained = Value::list();
  for (const Gift& gift : gifts) {
    const Value award = grantReward(player, gift);
    gained.add(listsAwards ? award : Value{{"item_id", gift.item}, {"item_num", gift.count}});
  }
  return reply.set(listsAwards ? "awards" : "items", gained);
}

Value MapStages::sweep(Value& player, int stage, int times) const {
  takeItem(player, sweepItem, times);
  pay(player, stage, int64_t{table.winCost(stage)} * times);
  Value reply{{"spent", {{"item_id", sweepItem}, {"item_num", times}}}};
  for (int i = 0; i < times; ++i) {
    const int exp =
        studentsExp(player, table.winCost(stage), vyn::expForEnergy(player["lev"].toInt()));
    gainExp(player, exp);
    Value awards = Value::list();
    for (const Gift& gift : drops(player, stage, false)) awards.add(grantReward(player, gift));
    reply.edit("sweeps").add({{"awards", awards}, {"mana", 0}, {"exp", exp}});
  }
  reply.set("bonus", grant(player, expPotionsFor(heroExpOf(table, stage) * times)));
  countFights(player, type, stage, times, times);
  return reply;
}

}  // namespace server
