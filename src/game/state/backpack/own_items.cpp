#include "game/state/backpack/own_items.h"

#include "base/requests/push.h"
#include "base/tables/item.h"
#include "game/state/player/self_player.h"
#include "names/mid.h"

namespace vyn {
namespace {

const OnPush bagAtLogin{Push::LoginPart, mid::LOAD_BACKPACK,
                        [](const Value& reply) { selfPlayer().applyBackpack(reply); }};

int itemOf(const Value& amount) { return amount["item_id"].toInt(); }

auto applyBreach(const Value& params) {
  return [heroID = params["partner_id"].integer()](const Value& reply) {
    if (Ref<Hero> hero = selfPlayer().getHero(heroID)) hero->setEvoInfo(reply["evo_info"]);
  };
}

}  // namespace

void OwnItems::applyBackpack(const Value& reply) {
  backpack_sort_type = reply["sort_type"].toInt();
  backpackOnce_.setLoaded();
  backpack_.populate(reply);
}

void OwnItems::saveFilterType(int sortType) {
  Ask(player_, mid::BACKPACK_SORT_TYPE, {{"sort_type", sortType}})
      .quiet()  // sent on the way back to home, where nobody waits for it
      .noRetryPrompt()
      .onOk([this, sortType](const Value&) { backpack_sort_type = sortType; });
}

void OwnItems::use(int mid, const Value& params, Done done) {
  Ask request(player_, mid, params);
  for (const Value& amount : params.has("items") ? params["items"] : Value::list({params})) {
    request.spend(itemOf(amount), amount["item_num"].integer());
  }
  request.then(std::move(done));
}

void OwnItems::sellItem(const Value& amount, Done done) {
  use(mid::SELL_ITEM, amount, done.onlyOk());
}

void OwnItems::sellItems(const Value& params, Done done) {
  use(mid::SELL_ITEMS, params, done.onlyOk());
}

void OwnItems::useMagicItems(const Value& params, Done done) {
  use(mid::USE_MAGIC_ITEMS, params, done.onlyOk());
}

void OwnItems::useEnergyItem(const Value& amount, Done done) {
  use(mid::USE_ENERGY_ITEM, amount, done);
}

void OwnItems::useSkillPointItem(const Value& amount, Done done) {
  use(mid::USE_SKILL_POINT_ITEM, amount, done);
}

void OwnItems::addPartnerExp(const Value& amount, Done done) {
  // The reply corrects a count that was too high.
  auto correct = [this, done](int code, const Value& reply) {
    if (reply.has("item_id")) {
      backpack_.setItemNumByID(reply["item_id"].toInt(), reply["total_num"].integer());
    }
    done(code, reply);
  };
  use(mid::USE_EXP_ITEM, amount, {player_, correct});
}

void OwnItems::addPartnerExps(const Value& params, Done done) {
  use(mid::USE_EXP_ITEMS, params, done);
}

void OwnItems::makeItem(const Value& amount, Done done) {
  const int item = itemOf(amount);
  const int64_t count = amount["item_num"].integer(1);
  Ask request(player_, mid::COMPOSE_ITEM, amount);
  int position = 0;
  for (int material : tables::item->compose(item)) {
    request.spend(material, nth(tables::item->composeNum(item), ++position) * count);
  }
  request.onOk([this, item, count](const Value&) { backpack_.addItem(item, count); })
      .then(done.onlyOk());
}

void OwnItems::openActItem(const Value& params, Done done) {
  Ask(player_, mid::OPEN_ACT_ITEM, params).spend(itemOf(params), 1).then(done);
}

void OwnItems::breachStoneAdd(const Value& params, Done done) {
  Ask(player_, mid::BREACH_STONE_ADD, params)
      .spend(params["cost_item"].toInt(), params["add_num"].integer())
      .onOk(applyBreach(params))
      .then(done);
}

void OwnItems::breachStoneEvolve(const Value& params, Done done) {
  Ask(player_, mid::BREACH_STONE_EVOLVE, params).onOk(applyBreach(params)).then(done);
}

void OwnItems::sellRunes(const std::vector<int>& runeIDs, Done done) {
  Ask(player_, mid::SELL_RUNES, {{"rune_ids", runeIDs}}).then(done);
}

}  // namespace vyn
