#include <algorithm>

#include "base/names/constants.h"
#include "base/tables/hero.h"
#include "base/tables/hero_ids.h"
#include "base/tables/misc.h"
#include "engine/core/random.h"
#include "game/heroes/summon/summon_tables.h"
#include "names/FunctionID.h"
#include "names/NoticeType.h"
#include "names/SummonType.h"
#include "names/SystemBroadcast.h"
#include "names/mid.h"
#include "server/answers/social/chat.h"
#include "server/clamp_to_now.h"
#include "server/deeds.h"
#include "server/growth.h"
#include "server/veteran.h"

namespace server {
using engine::dice;
using vyn::mid, vyn::SummonOrder, vyn::SummonType;

namespace {

constexpr int cocoa = 50001001;  // comes along with every summon

// The server's record of a hero in either form; nothing for one that the player lacks.
const Value& ownedForm(const Value& player, int tableID) {
  static const Value none;
  const auto found = std::ranges::find(player["heros"], tableID, [](const Value& hero) {
    return vyn::getOriginHeroId(hero["table_id"].toInt());
  });
  return found == player["heros"].end() ? none : *found;
}

// The more stars, the rarer.
int drawHero(const std::vector<int>& heroes) {
  std::vector<double> weights;
  for (int hero : heroes) weights.push_back(1.0 / vyn::tables::hero->initialStar(hero));
  return heroes[dice().weighted(weights)];
}

Value grantPieces(Value& player, int hero, int min, int max) {
  return grant(player, {{vyn::tables::hero->stoneID(hero), dice().whole(min, max)}})[0];
}

// A row of the pool; of one kind alone, when that is promised.
Value drawFrom(Value& player, int pool, std::string_view promised) {
  const vyn::SummonDropTable& drops = *vyn::tables::summonDrop;
  const std::vector<int>& rows = drops.ofSummon(pool);
  std::vector<double> weights;
  for (int row : rows) {
    weights.push_back(promised.empty() || drops.what(row) == promised ? drops.weight(row) : 0);
  }
  const int row = rows[dice().weighted(weights)];
  const std::vector<int>& heroes = vyn::tables::summonListShow->herolist(pool);
  if (drops.what(row) == "hero") return grantHero(player, drawHero(heroes));
  if (drops.what(row) == "pieces") {
    return grantPieces(player, drawHero(heroes), drops.min(row), drops.max(row));
  }
  return grant(player, {{drops.item(row), dice().whole(drops.min(row), drops.max(row))}})[0];
}

// The first summon from each lantern brings a new hero. Every tenth draw of a summon is sure to
// bring a hero, or pieces in the summon for gold.
Value drawMany(Value& player, int pool, int draws) {
  Value results = Value::list();
  const std::string called = "lantern_called_" + std::to_string(pool);
  std::vector<int> strangers = vyn::tables::summonListShow->herolist(pool);
  std::erase_if(strangers, [&](int hero) { return static_cast<bool>(ownedForm(player, hero)); });
  if (const int promised = player["first_calls"][std::to_string(pool)].toInt();
      promised && !ownedForm(player, promised)) {
    strangers = {promised};
  }
  if (!player[called] && !strangers.empty()) results.add(grantHero(player, drawHero(strangers)));
  player.set(called, true);
  const char* promise = pool == SummonType::Mana ? "pieces" : "hero";
  for (int draw = static_cast<int>(results.size()) + 1; draw <= draws; ++draw) {
    results.add(drawFrom(player, pool, draw % 10 == 0 ? promise : ""));
  }
  return results;
}

// The heroes take turns: one for the week, two for the day, and one to wish for.
struct Featured {
  int main = 0, wished = 0;
  std::vector<int> second = {};
};
Featured featuredAt(int64_t now) {
  const std::vector<int>& heroes = vyn::tables::summonListShow->herolist(SummonType::Crystal);
  const int64_t day = dayOf(now), week = weekOfDay(day);
  const int64_t rare = 5, others = std::ssize(heroes) - rare;  // the list begins with the rarest
  if (others < 1) return {};                                   // a cut list features nobody
  return {heroes[week % rare],
          heroes[(week + 2) % rare],
          {heroes[rare + day % others], heroes[rare + (day + 4) % others]}};
}

Featured openFeatured(int64_t now) {
  const Featured featured = featuredAt(now);
  if (featured.second.empty()) throw Refusal{notPossible};
  return featured;
}

Value drawFeatured(Value& player, int main, const std::vector<int>& second, int draws) {
  Value results = Value::list();
  results.add(dice().chance(0.08) ? grantHero(player, main) : grantPieces(player, main, 3, 5));
  for (int draw = 2; draw <= draws; ++draw) {
    results.add(grantPieces(player, dice().drawOne(second), 1, 3));
  }
  return results;
}

void tellOfRareHeroes(World& world, const Value& results) {
  for (const Value& result : results) {
    if (!result["is_partner"] || !vyn::tables::hero->isSX(result["table_id"].toInt())) continue;
    tellRegion(world, vyn::SystemBroadcast::SXHERO, {{"partner_id", result["table_id"]}});
  }
}

const AsTimePasses freeSummonsComeBack{[](Value& player, int64_t now) {
  for (const char* last : {"mana_free_time", "crystal_free_time"}) clampToNow(player, last, now);
}};

// When the last free summon was; 0 once the next one is there.
int64_t lastFree(const Value& player, int type, int64_t now) {
  const bool isGold = type == SummonType::Mana;
  const int64_t last = player[isGold ? "mana_free_time" : "crystal_free_time"].integer();
  const double pause = isGold ? vyn::tables::misc->freeManaSummonDuration
                              : vyn::tables::misc->freeCrystalSummonDuration;
  return now - last >= pause ? 0 : last;
}

Value freeSummons(const Value& player, int64_t now) {
  return {{"mana_free_time", lastFree(player, SummonType::Mana, now)},
          {"crystal_free_time", lastFree(player, SummonType::Crystal, now)},
          {"mana_free_num", player["mana_free_num"]}};
}

void useFreeSummon(Value& player, int type, int64_t now) {
  if (lastFree(player, type, now) != 0) throw Refusal{notPossible};
  if (type == SummonType::Crystal) return void(player.set("crystal_free_time", now));
  const int left = player["mana_free_num"].toInt();
  if (left < 1) throw Refusal{notPossible};
  player.set("mana_free_num", left - 1).set("mana_free_time", now);
}

// Takes the price, and begins the reply.
Value payFor(Value& player, const SummonOrder& order) {
  pay(player, order.takesGold() ? "mana" : "crystal", order.price());
  if (order.ticket() != 0) takeItem(player, order.ticket(), 1);
  const bool isFeatured = order.type == SummonType::Stone || order.type == SummonType::Magic;
  const int calls = isFeatured ? 1 : order.draws();
  countDeed(player, {.name = deed::summoned, .kind = order.type, .count = calls});
  grant(player, {{cocoa, calls}});
  const int coins = calls * (order.takesGold() ? 2 : 20);
  earn(player, "summon_coin", coins);
  return {{"reward", {{"item_id", cocoa}, {"item_num", calls}}}, {"summon_coin", coins}};
}

}  // namespace

DAILY_RESET("mana_free_num") { return 5; }

ANSWER(mid::LOAD_SUMMON_INFO) {
  const Featured featured = featuredAt(world.now());
  return freeSummons(player, world.now())
      .set("main_ids", featured.main ? Value::list({featured.main}) : Value::list())
      .set("second_ids", featured.second)
      .set("partner_id", featured.main)
      .set("directional_show_id", featured.wished);
}

ANSWER(mid::SUMMON_HERO) {
  const SummonOrder order{request["summon_type"].toInt(), request["summon_index"].toInt()};
  if (order.draws() == 0 || order.type == SummonType::Magic) throw Refusal{notPossible};
  const bool hasFreeOnes = order.type == SummonType::Mana || order.type == SummonType::Crystal;
  if (hasFreeOnes && order.index == SummonType::Free)
    useFreeSummon(player, order.type, world.now());
  Value reply = payFor(player, order);
  if (order.type == SummonType::Stone) {
    const Featured featured = openFeatured(world.now());
    reply.set("result", drawFeatured(player, featured.main, featured.second, order.draws()));
  } else {
    const int pool = order.takesGold() ? SummonType::Mana : SummonType::Crystal;
    reply.set("result", drawMany(player, pool, order.draws()));
  }
  tellOfRareHeroes(world, reply["result"]);
  return reply.set("summon_info", freeSummons(player, world.now()));
}

ANSWER(mid::MAGIC_SUMMON_BUY) {
  const SummonOrder order{SummonType::Magic, SummonType::Single};
  const int wished = openFeatured(world.now()).wished;
  if (request["table_id"].toInt() != wished) throw Refusal{notPossible};
  Value reply = payFor(player, order);
  reply.set("result", drawFeatured(player, wished, {wished}, order.draws()));
  tellOfRareHeroes(world, reply["result"]);
  return reply;
}

// The player needs all heroes that it is made of, one of them with all stars, and keeps them.
ANSWER(mid::SUMMON_SUPER_HERO) {
  const int id = request["table_id"].toInt();
  const std::vector<int>& makers = vyn::tables::hero->materialHero(id);
  auto stars = [&](int hero) { return ownedForm(player, hero)["star"].toInt(); };
  if (!isInTable(openFunctions(player), vyn::FunctionID::ID_SUPER_PARTNER) ||
      ownedForm(player, id) || isInTable(makers, 0, stars) ||
      !isInTable(makers, vyn::MAX_STAR_LEVEL, stars)) {
    throw Refusal{notPossible};
  }
  countDeed(player, {.name = deed::summoned, .id = id});
  tellWorld(world, vyn::NoticeType::SUPER_PARTNER, {{"table_id", id}});
  return {{"partner_info", grantHero(player, id)}};
}

PREPARATION(summoned_before) { player.set("lantern_called_1", true).set("lantern_called_2", true); }

}  // namespace server
